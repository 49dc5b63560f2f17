#pragma once

#include "match/core/match_types.h"

#include <memory>

class BallVisual;

// What lies over one ball that sinks into a pocket. Gone with whoever owns it.
struct PocketClothCoverV1 {
    PocketClothCoverV1() = default;
    PocketClothCoverV1(const PocketClothCoverV1&) = delete;
    ~PocketClothCoverV1() { Release(); }
    void Release();

    Ref<Object> Root;
    std::shared_ptr<Sprite> BakedSprite; // with its picture; the replay keeps it longer
};

// Lets a ball slide under the cloth. The table is flat, so a piece of cloth is laid over the ball: baked from the
// cloth's picture around the pocket, with the print that lies in it, open where the hole is and where the frame covers
// the cloth. The pixels come from the pictures' copies in memory, never from the graphics card.
class PocketCover {
public:
    explicit PocketCover(GameRebuildBootstrap& match) : match(match) {}

    // `mouth` is the hole's middle, `inside` where the ball comes to rest under the cloth.
    void EnterPocketUnderClothV1(BallVisual& ball, PocketClothCoverV1& cover, Vec2 mouth, Vec2 inside) const;
    // Leaves the cover empty where no cloth is.
    void CreatePocketBakedCoverV1(PocketClothCoverV1& cover, Vec2 mouth, Vec2 inside) const;

    static constexpr int CoverOrder = 16; // over a ball under the cloth, below those that play

private:
    GameRebuildBootstrap& match;
};
