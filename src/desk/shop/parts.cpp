/*
 * Makes the pieces that the shop's pages share: words, shadows, keys, prices, cues and tables.
 * Words and keys are recipes that run when ui::Build applies them to an object, so they carry
 * copies of what they were given. The Add functions build under a parent at once, and those that
 * show a product leave its picture to shop::ShowProduct, with a function that fits the picture to
 * its place.
 */
#include "desk/shop/parts.h"

#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "shop/cue_animation.h"
#include "shop/product_art.h"
#include "shop/remote_art.h"
#include "shop/shop_parts.h"

#include <algorithm>

using engine::Anchor;
using engine::Assets;
using engine::Color;
using engine::Sprite;
using engine::Vec2;

namespace classic {

namespace {

constexpr Color Ink{0, 0.02f, 0.08f, 0.75f};
constexpr float ShadowRoom = 24; // around what casts it, in the picture

// Drawn for cards this large. What is alive or was sent by the server has no other picture than everywhere.
Ref<Sprite> LargePicture(const ShopProduct& cue)
{
    // The large picture is passed over for cues that move, were sent by the server or come from an
    // author's folder. These, and cues without a large picture, get the one from shop::PictureOf.
    const bool isOwn = !VantrelGlobalAtlasAnimator::IsAlive(cue.id) && !PoolRemoteCueAssets::TryGetSprite(cue.id);
    const bool isTried = cue.visualPath.starts_with(FolderArt); // its own folder has its picture
    const auto large = isOwn && !isTried ? Assets::Sprite("VantrelGlobalV392/Cues/" + cue.id) : Ref<Sprite>{};
    return large ? large : shop::PictureOf(cue);
}

} // namespace

ui::Made Words(std::string text, float size, const Color& color, Anchor alignment, int fitFrom)
{
    // Everything is captured by value, since this runs after the caller's arguments may be gone.
    return {[=](Object& object) {
        static const auto black = engine::Font::Get("VRXFonts/VRXBarBlack");
        const auto label = object.Add<ui::Text>();
        label->font = black;
        label->fontSize = int(size);
        label->color = color;
        label->alignment = alignment;
        label->overflowsDown = true;
        label->isTarget = false;
        // A `fitFrom` of 0 keeps the size fixed. Otherwise letters range from `fitFrom` to `size`,
        // so they shrink for long words but don't grow beyond what was asked.
        label->bestFit = fitFrom > 0;
        label->bestFitMin = fitFrom;
        label->bestFitMax = int(size);
        label->SetValue(text);
        const auto shadow = object.Add<ui::Shadow>();
        shadow->color = Ink;
        shadow->offset = {1.2f, -1.5f};
    }};
}

ui::Piece Shadow(const ui::Centre& of, float lower)
{
    // The picture has a soft rim of 24 on each side, so it must be 48 larger than what casts the
    // shadow. One 100 by 50 gets a picture of 148 by 98.
    return {"SHADOW", ui::Sliced(Art + "VRXBlue Shadow"),
            ui::Centre{of.x, of.y - lower, of.w + 2 * ShadowRoom, of.h + 2 * ShadowRoom}};
}

ui::Made Key(Plate plate, std::function<void()> press)
{
    // In the order of Plate, whose value picks the picture. A new plate needs its entry at the
    // same position.
    constexpr const char* Plates[] = {"Buying currency button Default", "VRXBlue Select Button", "Selling button_2",
                                      "VRXBlue Locked Button"};
    return {[key = PictureKey(Art + Plates[size_t(plate)], std::move(press))](Object& object) {
        // Must run first, as it adds the image whose type is set below.
        key.make(object);
        object.Get<ui::Image>()->type = ui::Image::Type::Sliced;
    }};
}

ui::Made Key(Plate plate, std::string caption, float letters, std::function<void()> press)
{
    return {[=, key = Key(plate, std::move(press))](Object& object) {
        key.make(object);
        ui::Build(&object,
                  {"CAPTION", Words(caption, letters, engine::White, Anchor::MiddleCenter, 8), ui::Fill{6, 0, 6, 0}});
    }};
}

ui::Made PictureKey(const std::string& picture, std::function<void()> press)
{
    // Picture and press are copied into the recipe. What the press itself refers to must live as
    // long as the button.
    return {[=](Object& object) {
        object.Add<ui::Image>()->sprite = Assets::Sprite(picture);
        object.Add<ui::Button>()->OnClick(press);
        kit::AddClickSound(object);
    }};
}

ui::Made Close(std::function<void()> press) { return PictureKey(Art + "Exit  Page button", std::move(press)); }

void AddPair(Ref<Object> parent, const std::string& picture, const std::string& words, float icon, float letters,
             const Color& tint)
{
    constexpr float Gap = 7;
    const auto made = ui::Build(
        parent, {{"ICON", ui::Fitted(picture, tint), ui::Centre{}},
                 {"WORDS", Words(words, letters, tint, Anchor::MiddleLeft), ui::Centre{0, 0, 0, letters * 1.5f}}});
    // The words are measured first, then both are placed so that the whole is centred. An icon of
    // 30 and words of 61 make 30 + 7 + 63 = 100: the icon's middle comes to -35 and that of the
    // words to 18.5.
    const float width = made[1]->Get<ui::Text>()->PreferredWidth() + 2, left = -(icon + Gap + width) / 2;
    ui::Put(*made[0], ui::Centre{left + icon / 2, 0, icon, icon});
    ui::Put(*made[1], ui::Centre{left + icon + Gap + width / 2, 0, width, letters * 1.5f});
}

void AddPrice(Ref<Object> parent, bool isGold, const std::string& amount, float coin, float letters, const Color& tint)
{
    const std::string marks = "vantrelglobal/Texture2D/";
    AddPair(parent, marks + (isGold ? "Gold_Symbol" : "Coins Symbol"), amount, coin, letters, tint);
}

Ref<Object> AddCue(Ref<Object> parent, std::string name, const std::string& cueId, Vec2 butt, float length)
{
    // Shares of the length, so that the soft shape grows with the cue. A cue of 600 gets a shape
    // 40 wide, with 8 to spare at each end.
    constexpr float Wide = 80.0f / 1200, Room = 16.0f / 1200; // of the soft shape, in lengths of the cue
    const auto cue = ui::Build(parent, {std::move(name), ui::Empty{}, ui::Centre{0, 0, length * Wide, length}});
    // The pivot goes to the lower end, so that the position is the butt's and a turn swings the
    // cue around it.
    cue->transform.SetPivot({0.5f, 0});
    cue->transform.SetAnchoredPosition(butt);
    const auto soft = [&](Vec2 aside) {
        // Starts below the butt by the spare room and reaches as far beyond the tip: for a cue of
        // 600 from -8 to 608.
        return ui::Exactly{
            {0.5f, 0}, {0.5f, 0}, {0.5f, 0}, aside - Vec2(0, length * Room), {length * Wide, length * (1 + 2 * Room)}};
    };
    const std::string shape = "VantrelGlobalV392/Cues/Soft";
    const auto made =
        ui::Build(cue, {{"SHADOW", ui::Picture{shape, Color(0, 0.01f, 0.03f, 0.75f)}, soft({9, -3})},
                        {"GLOW", ui::Picture{shape, Color(1, 0.94f, 0.58f, 0)}, soft({0, 0})},
                        {"CUE", ui::Box{}, ui::Exactly{{0.5f, 0}, {0.5f, 0}, {0.5f, 0}, {0, 0}, {0, length}}}});
    const auto fit = [length](ui::Image& image, Vec2 size) {
        // Each picture is brought to the cue's length and keeps its proportions: 100 by 2000
        // becomes 30 by 600. The lower limit of 1 avoids a division by zero for a picture without
        // height.
        image.Owner().transform.SetSize({size.x * length / std::max(size.y, 1.0f), length});
    };
    // The third piece is the cue itself. Its box has no width until `fit` gives it one.
    shop::ShowProduct(made[2]->Get<ui::Image>(), cueId, fit, LargePicture);
    return cue;
}

void AddTable(Ref<Object> parent, const std::string& printId, const ui::Centre& place)
{
    const std::string table = "OriginalVideoUI/LevelPairs/Pair_01_02_";
    // The order matters: the print lies on the cloth and below the frame, and `made[2]` below
    // counts on it. The shadow is cast by something 16 smaller than the table, so its rim reaches
    // 16 beyond each side instead of 24.
    const auto made =
        ui::Build(parent, {Shadow({place.x, place.y, place.w - 16, place.h - 16}, 9),
                           {"TABLE PREVIEW FELT V184", ui::Picture{table + "Table"}, place},
                           {"TABLE PREVIEW PRINT V184", ui::Box{},
                            ui::Centre{place.x, place.y + place.h * 0.012f, place.w * 0.7f, place.h * 0.62f}},
                           {"TABLE PREVIEW FRAME V184", ui::Picture{table + "TableFrame"}, place}});
    const auto print = made[2]->Get<ui::Image>();
    print->keepAspect = true;
    // The aspect is kept within the box, so no size is set here. The print stays slightly clear to
    // let the cloth show through.
    shop::ShowProduct(print, printId, [](ui::Image& image, Vec2) { image.color.a = 0.92f; });
}

} // namespace classic
