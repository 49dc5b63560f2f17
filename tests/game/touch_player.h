#pragma once

#include "engine/engine.h"
#include "match/core/game_rebuild_bootstrap.h"

#include <functional>
#include <memory>
#include <optional>

// A match scene as two people on one device open it, at a raised pace and without a picture.
struct OpenMatch {
    explicit OpenMatch(int level, const std::string& rack = {});
    ~OpenMatch();
    // From now on with a picture, and how bright it is there on average, 0 to 255. Pixels from the lower left.
    void Draw(int width, int height);
    float LightIn(const engine::Rect& place) const;
    std::unique_ptr<engine::Engine> engine;
    Ref<GameRebuildBootstrap> match;
};

// Plays as people do: looks where the balls lie, taps where the cue ball shall go, draws the power until it looks right
// and lets go.
class TouchPlayer {
public:
    TouchPlayer(engine::Engine& engine, GameRebuildBootstrap& match) : engine(engine), match(match) {}

    // For whoever lets something happen just then: "turn", "ball in hand", "aimed", "cue drawn", "stroke leaves".
    std::function<void(const char* moment)> reaches = [](const char*) {};
    std::function<void()> frame = [this] { engine.Step(); };

    void WaitForTurn(); // until the balls rest and the rules have spoken
    void TakeTurn();    // all that it takes, one stroke included; should the turn be lost meanwhile, the rest is left
    void PlaceCueBall();
    void Aim(Vec2 at);
    void TurnAim(float angle); // by dragging around the cue ball
    void Strike(float power);
    void CallPocket(int pocket);
    bool HitWrongBall(); // false: none lies free
    void StrikeAtCarom();
    void PotTooSoon(int ball) { hastyFor = ball; }

    Vec2 OnScreen(Vec2 world) const;
    void Press(int finger, Vec2 screen);
    void Move(int finger, Vec2 screen);
    void Release(int finger, Vec2 screen);

private:
    struct Shot {
        Vec2 aim{0, 0};
        int pocket = -1; // -1: only a safe contact
        float worth = -1;
    };
    void Frames(int count);
    bool HasLostTurn() const;
    Shot ChooseShot() const;
    bool IsWanted(const PrototypeBall& ball) const;
    bool IsClear(Vec2 from, Vec2 to, const PrototypeBall& target) const;

    engine::Engine& engine;
    GameRebuildBootstrap& match;
    const Ref<GameRebuildBootstrap> table{&match}; // it may be left while he plays
    std::optional<MatchTurn> side;                 // whose turn is being taken
    std::optional<int> hastyFor;                   // a ball that isn't on yet
    Vec2 wanted{1, 0};                             // where the next stroke shall go
};
