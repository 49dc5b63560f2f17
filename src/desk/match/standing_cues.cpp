#include "desk/match/standing_cues.h"

#include "GameRebuild/cues/cue_on_table.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"

namespace {

constexpr PerSide<ui::TopLeft> Places{{231, 196, 26, 650}, {1663, 196, 26, 650}};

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
