#pragma once

#include "match/core/match_types.h"

// The room, the table and the camera that looks straight down on them.
class MatchScene {
public:
    explicit MatchScene(GameRebuildBootstrap& match) : match(match) {}

    void ConfigureCamera();
    void UpdateCameraFraming();
    void CreateTable(); // backdrop, cloth and frame of the level
    Vec2 TableSize() const;
    // Between places on the table and pixels from the screen's lower left.
    Vec2 ScreenToWorld(Vec2 screen) const;
    Vec2 WorldToScreen(Vec2 place) const;
    float PixelsPerUnit() const;

    // What stands beside the table keeps its place and size on the screen, wherever authors put the level's camera.
    // Points are given as the usual camera sees them.
    Vec2 ProjectAuthoredHudPoint(Vec2 point) const;
    float PreviewZoomRatio() const { return zoom; } // world units to one of the usual view

    Ref<SpriteRenderer> CreateSpriteVisual(Ref<Object> parent, const std::string& name, Ref<Sprite> sprite,
                                           Vec3 position, Vec2 worldSize, int sortingOrder) const;
    Ref<SpriteRenderer> tableSurface, tableFrame;

    // The level's own picture, else that of its pair of levels.
    static Ref<Sprite> LevelSprite(int level, const std::string& kind);
    static Ref<Sprite> TableSprite(int tableLevel, int level, const std::string& kind); // a cup may have its own
    static std::vector<std::string> LevelPicturePaths(int level);
    // The share of every table's pictures in which the cloth is whole and the frame is empty.
    static constexpr engine::Rect Cloth{0.128f, 0.209f, 0.744f, 0.631f};

private:
    engine::Rect UnderTheTable() const; // a share of the background

    GameRebuildBootstrap& match;
    Ref<SpriteRenderer> background;
    bool isTableUpright = true;
    Vec2 tablePlace{0, 0}, tableTimes{1, 1}; // how much larger than usual
    float farther = 1;
    Vec2 cameraPlace{0, 0}; // the level's own, and half the height that it sees
    float cameraSize = 1;
    float zoom = 1;
};
