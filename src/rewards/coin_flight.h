#pragma once

#include "engine/ui/build.h"

#include <string>

// What a prize looks like on its way: coins or gems fly from where they were won to where they are counted, and the
// amount rises there. Stands on a layer above the rest of its screen.
class CoinFlight final : public engine::Component {
public:
    static constexpr engine::Color Won{0.45f, 0.95f, 0.45f}, Spent{1, 0.42f, 0.35f};
    static constexpr engine::Vec2 BesideCounter{70, -40};

    struct Cargo {
        std::string picture;
        int count = 8;
        engine::Vec2 from{0, 0}, to{0, 0};
        std::string label = {}; // none: no number
        engine::Vec2 labelAt{0, 0};
        engine::Color color = Won;
        bool isHeard = false; // when the first one arrives
        float delay = 0;
    };
    void Fly(const Cargo& cargo);

private:
    engine::Routine FlyOne(Cargo cargo, float delay, bool isHeard);
    engine::Routine FloatLabel(Cargo cargo);
};
