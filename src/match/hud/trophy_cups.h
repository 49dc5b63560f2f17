#pragma once

#include "engine/core/event.h"
#include "engine/ui/widgets.h"
#include "match/core/match_panel.h"
#include "match/panels/trophy_list.h"
#include "wire/trophies.h"

#include <vector>

class TrophyToast;

// At each side's end of the top row stands a grey cup, until the side earns a trophy: then a golden one for each. A tap
// lists them. On screens too narrow for that the cups stand at the screen's edges, above whatever else stands there.
class VRXTrophyMatchUiV12 final : public engine::Component, public MatchPanel {
public:
    struct Stand {
        Rect first; // cup, on the match's page
        float room, direction;
    };

    explicit VRXTrophyMatchUiV12(GameRebuildBootstrap& match) : MatchPanel(match), match(match), list(match) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    bool BlocksMobileInputV23() const { return list.IsOpen(); }
    bool IsOpen() const override { return BlocksMobileInputV23(); }
    bool ShowsTrophy() const; // in the middle of the table
    const Object& FirstCup(MatchTurn side) const { return rows[side].grey->Owner(); }
    static float LowerAtEdges(); // how far the rest makes room for them, in world units

private:
    struct Row {
        Ref<Object> button; // as wide as all cups
        Ref<ui::Image> grey;
        std::vector<Ref<ui::Image>> gold;
    };
    void OnAwarded(MatchTurn side, const VRXTrophyDefV12& trophy, bool isNew);
    void PlaceCups(MatchTurn side);

    GameRebuildBootstrap& match;
    TrophyList list;
    Ref<TrophyToast> toast;
    Ref<Object> canvas;
    PerSide<Row> rows;
    PerSide<Stand> besideTheNames;
    engine::Subscription awarded;
};
