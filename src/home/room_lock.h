#pragma once

#include "engine/ui/build.h"
#include "table/rules/levels.h"

#include <array>

// What a room asks for before one can play in it, on its card: a lock, and how many of the winner points and coins the
// player has. The room behind it loses its colours.
class RoomLock final : public engine::Component {
public:
    static int FirstLocked(); // beyond the last level: none
    static bool IsLocked(int level) { return level >= FirstLocked() && rules::IsVenue(level); }
    static bool IsShort(size_t balance, int level); // 0: winner points, 1: coins

    void Update() override;
    void Show(int level);     // with the balances of now
    void SetNear(float near); // 1: the card in the middle, the only one whose lock is seen
    bool IsLocked() const { return level > 0; }
    void Blink(); // what is short

    engine::Ref<engine::Material> pale; // for the pictures behind

private:
    struct Row {
        engine::Ref<ui::Text> figures;
        engine::Ref<engine::Object> filling;
    };
    void Build(); // when a room is locked for the first time
    void Write(bool warns);

    engine::Ref<engine::Object> plate;
    std::array<Row, 2> rows;
    int level = 0; // 0: open
    float blinksSince = -100;
};

// A warning flares up twice.
bool IsFlaring(float since);
