#pragma once

#include "match/core/match_types.h"
#include "match/cues/bot_cue.h"
#include "match/cues/chalk_puff.h"

// The cue behind the cue ball: it points along the aim, draws back with the power and thrusts at the stroke. While the
// player's own cue is not in play it stands at the left edge.
class CueOnTable {
public:
    explicit CueOnTable(GameRebuildBootstrap& match) : match(match) {}

    void CreateCueVisual();
    void UpdateCueVisual(bool canAim);
    void HoldForStroke(); // also where nobody saw it aim, as when another device strikes at once
    float CueToBall() const { return cueToBall; }
    Ref<Sprite> PictureOf(MatchTurn side) { return PictureFor(side, CueOf(side)); }
    BotCue botCue;

private:
    std::string CueOf(MatchTurn side);
    Ref<Sprite> PictureFor(MatchTurn side, const std::string& cueId);
    void ApplySelectedCueSpriteToGameplay();
    void UpdateCueStand(bool isInHand);
    void PlaceOnTable(bool striking);
    float FollowThrough(float pixel);

    GameRebuildBootstrap& match;
    Ref<SpriteRenderer> cue, shadow, stand;
    PerSide<Ref<Sprite>> lastPicture;
    std::string stillOf; // the cue in play
    Ref<Sprite> still;   // its picture while it doesn't live
    ChalkPuff chalk;
    float shownPull = 0, cueToBall = 0, createdAt = 0, arrivedAt = -100;
    Vec2 strikePoint{0, 0}; // where the cue ball lay
    float strikePower = 0, followed = 0;
    bool isFollowing = false;
};
