#include "home/pass_button.h"

#include "engine/core/time.h"
#include "engine/graphics/shapes.h"
#include "engine/ui/build.h"
#include "kit/button.h"
#include "rewards/royal_pass/overlay.h"

#include <utility>

namespace {

constexpr float LookEvery = 60;
constexpr engine::Color Gold{1, 0.76f, 0.22f}, Navy{0.055f, 0.12f, 0.26f}, Words{1, 0.88f, 0.48f};

void MakeRound(engine::Object& plate, int corner)
{
    plate.Get<ui::Image>()->sprite = engine::RoundedBox(corner);
    plate.Get<ui::Image>()->type = ui::Image::Type::Sliced;
}

} // namespace

void PassButton::Awake()
{
    const auto plate = ui::Build(
        &Owner(),
        {"ROYAL GOLD PLATE",
         ui::Press{"", "", [this] { page = RoyalPassOverlay::Open(); }},
         ui::Fill{},
         {{"ROYAL NAVY INSET", ui::Box{Navy}, ui::Fill{3, 3, 3, 3}},
          {"ROYAL CROWN EMBLEM", ui::Fitted("RariviZavevivarav/royal8-emblem-hd"), ui::Centre{-95, 0, 70, 70}},
          {"LABEL", ui::Label{"Royale Pass", 33, ui::Bold, Words}.ShrinksTo(20), ui::Fill{81, 0, 12, 0}},
          {"BADGE", ui::Fitted("vantrelglobal/Texture2D/VRXOrig exclamationMark"), ui::Centre{129, 39, 50, 50}}}});
    badge = plate->Child(3);
    badge->Get<ui::Image>()->isTarget = true; // it stands out from the plate
    MakeRound(*plate, 16);
    MakeRound(*plate->Child(0), 13);
    plate->Get<ui::Image>()->color = Gold;
    badge->SetActive(false);
    kit::AddClickSound(*plate);
}

void PassButton::Update()
{
    const bool hasClosed = std::exchange(wasOpen, bool(page)) && !page;
    if (!hasClosed && engine::Time::Unscaled() < nextLook) return;
    nextLook = engine::Time::Unscaled() + LookEvery;
    RoyalPassOverlay::AskForNews([badge = badge](bool waits) {
        if (badge) badge->SetActive(waits);
    });
}
