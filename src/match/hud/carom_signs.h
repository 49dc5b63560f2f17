#pragma once

#include "engine/ui/widgets.h"
#include "match/core/match_types.h"

class CaromTable;
class LegendTournamentCarom;

// What a carom table tells beside the players' names: under it whose turn it is and how far they play, or what went
// wrong; and the points, where a stroke earned them.
class CaromSigns final : public engine::Component {
public:
    static constexpr int Order = 31500; // after whatever moves the camera

    CaromSigns(GameRebuildBootstrap& match, const CaromTable& caromTable, LegendTournamentCarom& cup)
        : match(match), caromTable(caromTable), cup(&cup)
    {
    }
    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;
    void ShowPoints(Vec2 at, int points);

private:
    struct Points {
        Ref<ui::Text> text;
        Vec2 at;
        float since;
    };
    std::string WhatHappens() const;
    void WriteCaption();
    Vec2 OnCanvas(Vec2 world) const;

    GameRebuildBootstrap& match;
    const CaromTable& caromTable;
    Ref<LegendTournamentCarom> cup;
    Ref<Object> page, caption;
    Ref<ui::Text> words, target;
    Ref<ui::Image> plate, dot;
    std::string written;
    float writtenAt = -1;
    std::vector<Points> floating;
};
