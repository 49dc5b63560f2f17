#include "desk/credits.h"

#include "engine/graphics/shapes.h"
#include "engine/ui/appear.h"
#include "engine/ui/build.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/plate.h"

using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

constexpr const char* Name = "VRX ORIGINAL CREDITS V11";
constexpr float CardWidth = 330, CardHeight = 400, CardGap = 28;
constexpr int Columns = 4;
constexpr Color Night{0.016f, 0.094f, 0.067f, 0.96f}, Card = Color::Hex(0x0e3c2c), Quiet = Color::Hex(0xa8c4b8);

constexpr struct {
    const char *name, *role, *portrait;
} Members[] = {{"Ines Falk", "Game design", "Female/Freya"},       {"Jonah Reed", "Balls and physics", "Male/Adam"},
               {"Amara Osei", "Art direction", "Female/Alma"},     {"Mateo Cruz", "Rooms and tables", "Male/Marco"},
               {"Yuki Arai", "Interface", "Female/Hana"},          {"Elias Brandt", "Servers", "Male/Elias"},
               {"Leila Nasser", "Sound and music", "Female/Dina"}, {"Sam Whitlock", "Quality", "Male/Oscar"}};

} // namespace

bool VRXOriginalCreditsOverlayV11::IsOpen() { return bool(engine::FindObject(Name)); }

void VRXOriginalCreditsOverlayV11::Show()
{
    if (IsOpen()) return;
    const Ref<Object> root =
        &ui::CreateCanvas(Name, ui::Canvas::Scaling::Expand, {1920, 1080}, kit::layer::Credits)->Owner();
    const auto close = [root] { engine::Destroy(root); };
    kit::OnBack(*root, close);
    const auto dim = ui::Build(root, {"DIM", ui::Press{"", "", close}, ui::Fill{}});
    dim->Get<ui::Image>()->color = Night;
    dim->Get<ui::Button>()->transition = ui::Button::Transition::None;
    ui::Cover(*dim);
    for (int i = 0; i < int(std::size(Members)); ++i) {
        const auto& [name, role, portrait] = Members[i];
        const float x = (float(i % Columns) - 1.5f) * (CardWidth + CardGap),
                    y = (0.5f - float(i / Columns)) * (CardHeight + CardGap);
        const auto card =
            ui::Build(dim, {std::string("CARD ") + name, ui::Box{Card}, ui::Centre{x, y, CardWidth, CardHeight}});
        card->Get<ui::Image>()->sprite = engine::RoundedBox(18);
        card->Get<ui::Image>()->type = ui::Image::Type::Sliced;
        const auto corners = ui::Build(card, {"CORNERS", ui::Box{}, ui::Centre{0, 38, 290, 290}});
        corners->Get<ui::Image>()->sprite = engine::RoundedBox(14);
        corners->Get<ui::Image>()->type = ui::Image::Type::Sliced;
        corners->Add<ui::ShapeMask>()->showsImage = false;
        ui::Build(corners, {"PORTRAIT", ui::Fitted(std::string("Select/") + portrait), ui::Fill{}});
        const auto who =
            ui::Build(card, {"NAME", ui::Label{name, 31, ui::Bold}, ui::Centre{0, -136, CardWidth - 24, 38}});
        who->Get<ui::Text>()->foreign = true;
        ui::Build(card,
                  {"ROLE", ui::Label{role, 22, false, Quiet}.ShrinksTo(12), ui::Centre{0, -170, CardWidth - 24, 28}});
    }
}

engine::Ref<engine::Object> AddHelpButton(const engine::Ref<engine::Object>& parent, const char* name,
                                          const ui::Centre& place, std::function<bool()> isFree)
{
    const auto show = [isFree = std::move(isFree)] {
        if (!isFree || isFree()) VRXOriginalCreditsOverlayV11::Show();
    };
    const auto button = ui::Build(parent, {name, kit::Button("?", show, kit::Style::Plain, 36), place});
    // As the pictures of the round ones beside it.
    kit::Dress(*button, {.radius = place.w / 2,
                         .colors = {{0, engine::Color::Hex(0x5a616c)},
                                    {0.5f, engine::Color::Hex(0x2a2e35)},
                                    {1, engine::Color::Hex(0x17191d)}},
                         .rim = engine::Color::Hex(0x0a0b0d),
                         .rimWidth = 1.2f,
                         .light = 1,
                         .gloss = 0.25f});
    return button;
}
