#pragma once

#include "engine/data/record.h"

#include <optional>
#include <string>
#include <vector>

// Authors may pack places of their own for the balls of a rack. Phones and server read the same files of the package,
// so that a match begins alike for all of them.

struct LayoutPlace {
    float x = 0, y = 0;
    RECORD(LayoutPlace, x, y)
};

// The rack's apex on the two 9-ball levels, on a table of the size and place below, y up.
struct NineBallRackLayoutV1169 {
    static constexpr const char* Name = "NineBallRackLayoutV1169";
    static constexpr LayoutPlace TableMiddle{0, -0.16f}, TableSize{10.18f, 5.92f};

    std::string version = "116.9";
    bool level11Set = false, level12Set = false;
    LayoutPlace level11{2.35f, -0.16f}, level12{2.35f, -0.16f};
    RECORD(NineBallRackLayoutV1169, version, level11Set, level11, level12Set, level12)

    // Elsewhere balls would stand in the rails.
    static constexpr bool HasRoom(LayoutPlace apex)
    {
        return apex.x >= -4.06f && apex.x <= 3.28f && apex.y >= -1.91f && apex.y <= 1.59f;
    }
    // As a share of the table's picture, y down; none: where the cloth has it printed.
    std::optional<LayoutPlace> ApexOf(int level) const
    {
        const LayoutPlace apex = level == 11 ? level11 : level12;
        if (!(level == 11 ? level11Set : level12Set) || !HasRoom(apex)) return std::nullopt;
        return LayoutPlace{0.5f + (apex.x - TableMiddle.x) / TableSize.x,
                           0.5f - (apex.y - TableMiddle.y) / TableSize.y};
    }
};

// Where a snooker table's balls start, in the world in which it stands.
struct SnookerStarts {
    struct Start {
        std::string name;
        float localX = 0, localY = 0;
        RECORD(Start, name, localX, localY)
    };
    std::vector<Start> elements;
    RECORD(SnookerStarts, elements)

    static std::string PathOf(int level) // of an asset
    {
        return "VantrelWebDefaults/Levels/Level_" + std::to_string(level) + "/TablePhysicsLayout";
    }
    static constexpr const char* NameOf(int ball)
    {
        constexpr const char* Colours[] = {"START - Snooker Yellow", "START - Snooker Green", "START - Snooker Brown",
                                           "START - Snooker Blue",   "START - Snooker Pink",  "START - Snooker Black"};
        return ball == 0 ? "START - Cue Ball" : ball > 200 ? Colours[ball - 202] : "START - Rack Break";
    }

    // The marks of the D, from top to bottom, and whose places they have unless authors move them.
    struct Limit {
        const char* name;
        int ball;
    };
    static constexpr Limit LimitsOfD[]{
        {"LIMIT - Snooker D Top", 203}, {"LIMIT - Snooker D Center", 204}, {"LIMIT - Snooker D Bottom", 202}};
    static constexpr float LeastD = 0.1f; // world units across; a smaller one is the printed one
};
