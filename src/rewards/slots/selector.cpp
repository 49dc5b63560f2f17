#include "rewards/slots/selector.h"

#include "engine/storage/assets.h"
#include "engine/ui/appear.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "rewards/slots/slot_page.h"

using engine::Object;
using engine::Ref;

Ref<Object> SGWSlotSelectorV1::Open()
{
    const auto canvas =
        ui::CreateCanvas("SLOTS ORIGINAL TOUR SELECTOR", ui::Canvas::Scaling::Expand, {1364, 768}, kit::layer::Slots);
    canvas->Owner().Add<SGWSlotSelectorV1>();
    return &canvas->Owner();
}

void SGWSlotSelectorV1::Awake()
{
    engine::Assets::LoadAhead({SGWSlotArtworkV1::Path("backgroundSlotsOverlay"),
                               SGWSlotArtworkV1::Path("backgroundGoldenSlotsOverlay"),
                               SGWSlotArtworkV1::Path("backgroundSuperSlotsOverlay")}); // while the player chooses
    const Ref<Object> canvas(&Owner());
    const auto close = [canvas] { ui::Vanish(canvas); };
    kit::OnBack(*canvas, close);
    const auto blocker = ui::Build(canvas, {"Input Blocker", ui::Box{{0, 0, 0, 0.96f}, ui::Touchable}, ui::Fill{}});
    const auto machines = ui::Build(canvas, {"Machines", ui::Empty{}, ui::Fill{}});

    static constexpr struct {
        float x;
        const char *title, *art;
        SGWSlotVariantV1 machine;
    } Cards[] = {{-320, "Super Slots", "minigamesSuperSlots", SGWSlotVariantV1::Super},
                 {0, "Slots", "minigamesSlots", SGWSlotVariantV1::Standard},
                 {320, "Golden Slots", "minigamesGoldenSlots", SGWSlotVariantV1::Golden}};
    const auto addButton = [&](const ui::Piece& piece) {
        const auto button = ui::Build(machines, piece);
        button->Get<ui::Image>()->type = ui::Image::Type::Simple;
        kit::AddClickSound(*button);
        return button;
    };
    for (const auto& [x, title, art, machine] : Cards) {
        const auto open = [close, machine = machine] {
            close();
            SGWSlotPage::Open(machine);
        };
        const auto card =
            addButton({title,
                       ui::Press{SGWSlotArtworkV1::Path(art), "", open},
                       ui::Centre{x, 0, 175, 376},
                       {{"Title", ui::Label{title, 24, ui::Bold}.ShrinksTo(16), ui::Centre{0, -135, 148, 58}}}});
        card->transform.SetLocalScale(1.35f);
    }
    addButton(
        {"Close", ui::Press{SGWSlotArtworkV1::Path("gameMenuBackLeft"), "", close}, ui::Centre{-611, 333, 96, 74}});
    ui::Appear(*blocker, *machines);
}
