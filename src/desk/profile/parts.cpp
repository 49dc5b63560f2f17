#include "desk/profile/parts.h"

#include "avatars/avatar_view.h"
#include "avatars/layer_stack.h"
#include "desk/profile/face.h"
#include "desk/profile/worn.h"
#include "desk/shop/parts.h"
#include "engine/graphics/shapes.h"
#include "kit/button.h"
#include "kit/hover.h"

#include <algorithm>

using engine::Anchor;

namespace profile_desk {

namespace {

constexpr Color Edge{1, 1, 1, 0.17f}, Ink{0, 0.02f, 0.08f, 0.6f}, Paper = Color::Hex(0x22303f);

struct Colors {
    uint32_t top, middle, bottom;
};
constexpr Colors Plates[] = {
    {0x23272d, 0x1c1f23, 0x15171a}, // Panel
    {0x101215, 0x0d0f11, 0x0b0c0e}, // Dark
    {0x3d434c, 0x31363d, 0x25292f}, // Card
    {0x9edc86, 0x75b364, 0x4c8a42}, // Chosen
    {0x3f7a46, 0x316137, 0x24492a}, // Owned
    {0x4a5c4a, 0x3a483b, 0x2a352b}, // Asleep
    {0x5cb2f5, 0x2a78d6, 0x1554b0}, // Blue
    {0xffd766, 0xf2a91c, 0xb86a06}, // Gold
    {0x7cbb32, 0x409306, 0x187501}, // Go
    {0xb0584a, 0x8a3428, 0x5e1d14}, // Leave
    {0x59616c, 0x3a4048, 0x24282e}, // Grey
    {0x07090c, 0x20242a, 0x3a4048}, // Track
};

class AvatarApart final : public engine::Component {
public:
    void Awake() override { view = Owner().Add<VRXAvatarPlusView>(); }
    void Update() override
    {
        if (std::exchange(seen, worn::Revision()) != worn::Revision()) view->Show(worn::Shown(), avatar_face::Picture);
    }

private:
    Ref<VRXAvatarPlusView> view;
    int seen = -1;
};

} // namespace

ui::Made Words(std::string text, float size, const Color& color, Anchor alignment)
{
    return {[=](Object& object) {
        const auto label = object.Add<ui::Text>();
        label->bold = true;
        label->fontSize = label->bestFitMax = int(size);
        label->bestFit = true;
        label->bestFitMin = int(size) / 2;
        label->overflowsDown = true;
        label->color = color;
        label->alignment = alignment;
        label->isTarget = false;
        label->SetValue(text);
        const auto shadow = object.Add<ui::Shadow>();
        shadow->color = Ink;
        shadow->offset = {1, -1.3f};
    }};
}

kit::Look LookOf(Plate plate, float radius)
{
    const auto& [top, middle, bottom] = Plates[size_t(plate)];
    return {radius, {{0, Color::Hex(top)}, {0.5f, Color::Hex(middle)}, {1, Color::Hex(bottom)}}, Edge, 1.2f};
}

void Dress(Object& object, Plate plate, float radius) { kit::Dress(object, LookOf(plate, radius)); }

ui::Piece Ground(std::string name, Plate plate, float radius, const ui::Centre& place)
{
    return {std::move(name),
            ui::Empty{},
            place,
            {classic::Shadow({0, 0, place.w, place.h}, 5),
             {"PLATE", ui::Made{[=](Object& object) { Dress(object, plate, radius); }}, ui::Fill{}}}};
}

Ref<Object> AddKey(Ref<Object> parent, const std::string& name, const std::string& caption, Plate plate,
                   const ui::Centre& place, float letters, std::function<void()> press)
{
    const auto key = ui::Build(parent, {name, ui::Box{{}, ui::Touchable}, place});
    Dress(*key, plate, std::min(12.0f, place.h * 0.3f));
    key->Add<ui::Button>()->OnClick(std::move(press));
    kit::AddClickSound(*key);
    ui::Build(key, {"CAPTION", Words(caption, letters), ui::Fill{8, 0, 8, 0}});
    return key;
}

Ref<Object> AddRoundKey(Ref<Object> parent, const std::string& picture, const ui::Centre& place,
                        std::function<void()> press)
{
    const auto key = ui::Build(parent, {picture, classic::PictureKey(Art + picture, std::move(press)), place});
    return key;
}

Ref<ui::Text> AddSpeechBubble(Ref<Object> parent, const std::string& name, const ui::Centre& place, float letters,
                              float tip)
{
    const std::string bubble = "vantrelglobal/Texture2D/VRXOrig speechBubble";
    const auto made =
        ui::Build(parent, {name,
                           ui::Empty{},
                           place,
                           {classic::Shadow({0, 0, place.w, place.h}, 5),
                            {"TIP", ui::Picture{bubble + "Tip"}, ui::Centre{-place.w / 2 - 9, tip, 34, 24}},
                            {"PAPER", ui::Sliced(bubble), ui::Fill{}},
                            {"TEXT", ui::Label{"", letters, ui::Bold, Paper, Anchor::MiddleLeft}.ShrinksTo(10),
                             ui::Fill{15, 10, 13, 10}}}});
    made->Find("TEXT")->Get<ui::Text>()->lineSpacing = 1.1f;
    made->Find("TIP")->transform.SetLocalRotation(engine::TurnZ(90));
    return made->Find("TEXT")->Get<ui::Text>();
}

Ref<Object> AddMedal(Ref<Object> parent, const std::string& name, const ui::Centre& place)
{
    constexpr float Ring = 4;
    static const auto disc = engine::RoundedGradient(256, 256, 128, engine::White, engine::White);
    const auto medal = ui::Build(parent, {name, ui::Empty{}, place});
    const auto clip = ui::Build(medal, {"ROUND CLIP", ui::Box{}, ui::Fill{Ring, Ring, Ring, Ring}});
    clip->Get<ui::Image>()->sprite = disc;
    clip->Add<ui::ShapeMask>();
    const auto made =
        ui::Build(clip, {{"STAGE", ui::Picture{Art + "Stage"}, ui::Fill{}}, {"FIGURE", ui::Empty{}, ui::Fill{}}});
    ui::Build(medal, {"RING", ui::Picture{Art + "Ring"}, ui::Fill{}});
    return made[1];
}

void AddAvatarMedal(Ref<Object> parent, const std::string& name, const ui::Centre& place)
{
    const auto medal = AddMedal(parent, name, place);
    if (!worn::isApart) return PoolAvatarHudView::TryAttach(medal);
    const auto figure = ui::Build(medal, {"AVATAR PLUS LAYERS", ui::Empty{}, ui::Centre{0, 0, 10, 10}});
    figure->transform.SetLocalScale(place.w / VRXAvatarPlusView::WindowSize);
    figure->Add<AvatarApart>();
}

void AddHotRim(Ref<Object> card)
{
    card->Add<ShownOnHover>(ui::Build(card, {"HOT RIM", ui::Sliced(Art + "Rim"), ui::Fill{-2, -2, -2, -2}}));
}

} // namespace profile_desk
