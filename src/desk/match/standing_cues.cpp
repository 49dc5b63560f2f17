#include "desk/match/standing_cues.h"

#include "match/core/game_rebuild_bootstrap.h"
#include "match/cues/cue_on_table.h"
#include "match/fan/cue_fan.h"

namespace {

// Twice as wide as a cue, whose picture has room for its glow.
constexpr PerSide<ui::TopLeft> Places{{218, 196, 52, 650}, {1650, 196, 52, 650}};

} // namespace

void DeskStandingCues::Awake()
{
    for (const MatchTurn side : {MatchTurn::Player, MatchTurn::Opponent}) {
        cues[side] = ui::Build(page, {"STANDING CUE", ui::Box{}, Places[side]})->Get<ui::Image>();
        cues[side]->keepAspect = true;
        cues[side]->SetEnabled(false);
    }
}

void DeskStandingCues::LateUpdate()
{
    const auto fan = CueFan::Opened(); // it lies where the cue of its side stands
    for (const MatchTurn side : {MatchTurn::Player, MatchTurn::Opponent}) {
        const bool stands = side != match.currentTurn;
        if (stands) cues[side]->sprite = match.cue.PictureOf(side);
        const bool isUnderFan = fan && fan->IsAtRight() == (side == MatchTurn::Opponent);
        cues[side]->SetEnabled(stands && !isUnderFan && cues[side]->sprite);
    }
}
