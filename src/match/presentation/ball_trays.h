#pragma once

#include "match/core/match_types.h"

#include <optional>
#include <vector>

// The potted balls of each side, in upright glass tubes left and right of the table. A tube springs open for its first
// ball; a ball fades in at the top and rolls down to those below. It counts for its side from the moment it is potted,
// and shows once it has dropped.
class BallTrays {
public:
    explicit BallTrays(GameRebuildBootstrap& match) : match(match) {}

    void CreateTrays();
    std::optional<MatchTurn> TrayOf(int number) const; // none for a ball without a place in one
    void ShowDroppedBalls();                           // as the books have them, but for those that still drop
    void UpdateTrays();

private:
    struct TrayBall {
        int number;
        bool wasHeldBack; // such a ball drops in from above, and the next one waits until it lies
        float age = 0;    // seconds since its turn came
        bool isAtRest = false;
        Ref<engine::MeshRenderer> sphere;
    };
    struct Tube {
        Ref<SpriteRenderer> glass;
        Vec3 scale{1, 1, 1};
        float openFor = -1; // seconds; below 0: closed
        Vec2 built{0, 0};   // where it stands when authors leave it there
    };
    void Refresh(MatchTurn side);
    void UpdateTube(Tube& tube, bool hasBalls) const;
    bool UpdateBall(TrayBall& ball, size_t slot, float x, Vec2 moved); // whether it lies in its place
    GameRebuildBootstrap& match;
    PerSide<std::vector<TrayBall>> balls;
    PerSide<Tube> tubes;
};
