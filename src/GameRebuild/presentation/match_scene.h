#pragma once

#include "GameRebuild/match/match_types.h"

// The room, the table and the camera that looks straight down on them.
class MatchScene {
public:
    explicit MatchScene(GameRebuildBootstrap& match) : match(match) {}

    void ConfigureCamera();
    void UpdateCameraFraming();
    void CreateTable(); // backdrop, cloth and frame of the level
    Vec2 TableSize() const { return {8.915426f, 5.2131313f}; }
    Vec2 ScreenToWorld(Vec2 screen) const;

    Ref<SpriteRenderer> CreateSpriteVisual(Ref<Object> parent, const std::string& name, Ref<Sprite> sprite,
                                           Vec3 position, Vec2 worldSize, int sortingOrder) const;
    Ref<SpriteRenderer> tableSurface, tableFrame;

    // The level's own picture, else that of its pair of levels.
    static Ref<Sprite> LevelSprite(int level, const std::string& kind);
    static std::vector<std::string> LevelPicturePaths(int level);

private:
    GameRebuildBootstrap& match;
    Ref<SpriteRenderer> background;
};
