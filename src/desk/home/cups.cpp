#include "desk/home/cups.h"

#include "desk/home/places.h"
#include "engine/input/input.h"
#include "tournaments/cups/overlay.h"

using engine::Input;
using engine::Vec2;

void DeskCups::Awake()
{
    const engine::Ref<engine::Object> place(&Owner());
    place->Add<ui::RectMask>();
    ground = ui::Build(place, {"GROUND", ui::Picture{.path = "DeskHome/Ground", .isTarget = true}, ui::Centre{}});
    ground->SetActive(false);
    LegendTournamentUI::StandOn(place);
}

bool DeskCups::IsHeadTapped() const
{
    if (!Input::PointerWentUp()) return false;
    const Vec2 pointer = Input::PointerPosition();
    if (ui::ScreenToLocal(screen, pointer).y < screen.transform.LocalRect().h / 2 - desk::HeadHeight) return false;
    const auto hits = ui::HitsAt(pointer); // a window may lie over it
    return hits.empty() || hits.front()->IsBelow(screen);
}

void DeskCups::Update()
{
    const bool isShown = LegendTournamentUI::IsShown();
    if (isShown && !ground->IsActive()) scroll->SetNormalized({0, 1});
    ground->SetActive(isShown);
    if (!isShown) return;
    // The page moves, the ground doesn't.
    ground->transform.SetSizeDelta(screen.transform.LocalRect().Size());
    ground->transform.SetAnchoredPosition(ui::ScreenToLocal(Owner(), Vec2(screen.transform.PointToWorld({0, 0, 0}))));
    if (IsHeadTapped()) LegendTournamentUI::CloseShared();
}
