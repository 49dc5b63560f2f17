#include "desk/match/standing_cues.h"

#include "match/core/game_rebuild_bootstrap.h"
#include "match/cues/cue_on_table.h"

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
    for (const MatchTurn side : {MatchTurn::Player, MatchTurn::Opponent}) {
        const bool stands = side != match.currentTurn;
        if (stands) cues[side]->sprite = match.cue.PictureOf(side);
        cues[side]->SetEnabled(stands && cues[side]->sprite);
    }
}
