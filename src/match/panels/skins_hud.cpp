#include "match/panels/skins_hud.h"

#include "device/doors.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/ui/appear.h"
#include "engine/ui/build.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/looks.h"
#include "kit/window.h"
#include "match/core/frame_pass.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/fan/cue_fan.h"
#include "match/presentation/match_page.h"
#include "match/results/match_result.h"

#include <algorithm>

namespace {

constexpr float LookAgainSeconds = 0.4f;
constexpr Color Gold = Color::Hex(0xf3c763), Ink = Color::Hex(0x2b1c02), Quiet = Color::Hex(0xc7ccd9);

// On the match's page.
constexpr Vec2 PageSize{1965, 1080};
constexpr PhoneOrDesk<Rect> FirstButton{{86, 143, 84, 82}, {158, 78, 50, 48}};
constexpr PhoneOrDesk<Vec2> ButtonStep{{104, 0}, {0, 54}};
constexpr float Inset = 62;
constexpr size_t Columns = 8;
constexpr Vec2 CardSize{169, 143}, Pitch{195, 156}, BuySize{111, 109};
constexpr float Header = 140, LeastWidth = 720, SideMargin = 28, Foot = 91, BothStrips = 450;
constexpr PhoneOrDesk<float> MostHeight{920, 800}, MiddleY{598, 495}; // at a desk the chat's row lies below

// A gold rim with some light around it: this one is in use.
void AddGoldRim(const Ref<Object>& around, float radius)
{
    constexpr Color Nothing = Gold.WithAlpha(0);
    const auto add = [&](float outside, float width, float alpha) {
        const auto rim = ui::Build(around, {"RIM", ui::Box{}, ui::Fill{-outside, -outside, -outside, -outside}});
        kit::Dress(*rim, {radius + outside, {{0, Nothing}, {1, Nothing}}, Gold.WithAlpha(alpha), width});
    };
    add(8, 8, 0.14f);
    add(5, 5, 0.28f);
    add(2, 4, 1);
}

void ShowPicture(Object& picture, const VantrelSkinsHudV22::ItemV22& item)
{
    picture.SetActive(bool(item.picture));
    if (!item.picture) return;
    picture.Get<ui::Image>()->sprite = item.picture;
    if (!picture.Parent()->Get<ui::ShapeMask>()) return;
    const Vec2 size = item.picture->Size();
    const float scale = std::max(CardSize.x / size.x, CardSize.y / size.y); // no gap at the longer sides
    ui::Put(picture, ui::Centre{0, 0, size.x * scale, size.y * scale});
}

} // namespace

void VantrelSkinsHudV22::Awake() { buttonScreen = kit::NewScreen("SKINS BUTTONS", kit::layer::SkinsButtons, PageSize); }

void VantrelSkinsHudV22::OnDestroy()
{
    engine::Input::CloseScreen(this);
    if (buttonScreen) engine::Destroy(buttonScreen);
    if (window) engine::Destroy(window);
}

void VantrelSkinsHudV22::AddShelf(Shelf shelf)
{
    const size_t index = shelves.size();
    const auto button =
        ui::Build(buttonScreen,
                  {shelf.title + " Button", ui::Press{shelf.buttonPicture, "", [this, index] { OpenWindow(index); }},
                   ui::TopLeft{0, 0, FirstButton.phone.w, FirstButton.phone.h}});
    button->Get<ui::Image>()->type = ui::Image::Type::Simple;
    kit::AddClickSound(*button);
    const auto lit = ui::Build(button, {"LIT", ui::Empty{}, ui::Fill{}});
    AddGoldRim(lit, 14);
    lit->SetActive(false);
    buttons.push_back(button);
    shelves.push_back(std::move(shelf));
    PlaceButtons();
}

void VantrelSkinsHudV22::PlaceButtons()
{
    const MatchPage page;
    const float unit = buttonScreen->Get<ui::Canvas>()->ScaleFactor();
    for (size_t i = 0; i < shelves.size(); ++i) {
        const Rect& first = FirstButton.Here();
        const Vec2 way = ButtonStep.Here() * float(shelves[i].place) + shelves[i].moved;
        const Rect at = page.OnPage({first.x + way.x, first.y + way.y, first.w, first.h}, Inset);
        ui::Put(*buttons[i], ui::TopLeft{at.x / unit, at.y / unit, at.w / unit, at.h / unit});
    }
}

void VantrelSkinsHudV22::Update()
{
    const bool isFree =
        !match.result.IsMatchFinished() && !match.framePass.IsExclusiveGameplayUiOpen() && !CueFan::IsAnyOpen();
    buttonScreen->SetActive(isFree);
    if (isFree) PlaceButtons();
    if (!window) return;
    if (!isFree || engine::Input::TakeBack(this)) return CloseWindow();
    if (MatchPage().width != placedFor) PlaceWindow(); // the phone was unfolded
    FindMissingPictures();
}

bool VantrelSkinsHudV22::HandlePointerPress(Vec2 screen)
{
    return window || (buttonScreen->IsActive() && std::ranges::any_of(buttons, [&](const Ref<Object>& button) {
                          return ui::RectContains(*button, screen);
                      }));
}

// Between power bar and fine aim, which stand closer on squarer screens.
void VantrelSkinsHudV22::PlaceWindow()
{
    const MatchPage page;
    placedFor = page.width;
    const Vec2 size = panel->transform.SizeDelta();
    ui::Put(*panel, ui::Centre{-page.ViewCenterX() * MatchPage::UnitsPerWorldUnit, PageSize.y / 2 - MiddleY.Here(),
                               size.x, size.y});
    panel->transform.SetLocalScale(
        std::min({1.0f, MostHeight.Here() / (size.y + BuySize.y / 2), (page.width - BothStrips) / size.x}));
}

void VantrelSkinsHudV22::CloseWindow()
{
    if (!window) return;
    engine::Input::CloseScreen(this);
    buttons[openShelf]->Find("LIT")->SetActive(false);
    withoutPicture.clear();
    ui::Vanish(window);
}

void VantrelSkinsHudV22::OpenWindow(size_t index)
{
    if (window && openShelf == index) return;
    CloseWindow();
    const Shelf& shelf = shelves[index];
    const std::vector<ItemV22> items = shelf.CollectHudItemsV22();
    openShelf = index;
    buttons[index]->Find("LIT")->SetActive(true);
    engine::Input::OpenScreen(this);

    const size_t columns = std::min(items.size(), Columns), rows = (items.size() + Columns - 1) / Columns;
    const float width = std::max(LeastWidth, Pitch.x * float(columns) - (Pitch.x - CardSize.x) + 2 * SideMargin);
    const float height = Header + Pitch.y * float(std::max(rows, size_t(1))) + Foot;
    window = kit::NewScreen("SKINS WINDOW", kit::layer::SkinsWindow, PageSize);
    const auto veil = kit::Shield(window, "VEIL", Color(0.03f, 0.04f, 0.055f, 0.5f));
    veil->Add<ui::Button>()->transition = ui::Button::Transition::None;
    veil->Get<ui::Button>()->OnClick([this] { CloseWindow(); });
    panel = ui::Build(window, {shelf.title + " Window", ui::Box{{}, ui::Touchable}, ui::Centre{0, 0, width, height}});
    kit::DressWindow(panel, Header);
    PlaceWindow();
    ui::Build(panel, {{"TITLE", ui::Label{shelf.title, 56, ui::Bold, engine::White}.ShrinksTo(20),
                       ui::Centre{0, (height - Header) / 2, width - 220, Header}},
                      {"CLOSE", kit::Cross([this] { CloseWindow(); }),
                       ui::Centre{width / 2 - 50, (height - Header) / 2, 74, 74}}});

    if (items.empty())
        ui::Build(panel, {"EMPTY", ui::Label{shelf.whenEmpty, 36, false, Quiet}.ShrinksTo(20),
                          ui::Centre{0, (Foot - Header) / 2, width - 2 * SideMargin, Pitch.y}});
    for (size_t i = 0; i < items.size(); ++i) {
        const size_t row = i / Columns;
        const float x = (float(i % Columns) - float(columns - 1) / 2) * Pitch.x;
        const float y = height / 2 - Header - SideMargin - CardSize.y / 2 - Pitch.y * float(row);
        AddCard(panel, items[i], {x, y});
    }
    AddBuyMore(panel, -height / 2);
    ui::Appear(*veil, *panel, false); // the match's menu and chat stay free beside it
}

void VantrelSkinsHudV22::AddCard(Ref<Object> panel, const ItemV22& item, Vec2 at)
{
    const auto click = [this, shelf = openShelf, id = item.id] {
        if (shelves[shelf].HudItemClickedV22(id)) CloseWindow();
    };
    const auto card =
        ui::Build(panel, {item.id, ui::Press{"", "", click}, ui::Centre{at.x, at.y, CardSize.x, CardSize.y}});
    kit::Wear(*card, kit::looks::Box);
    kit::AddClickSound(*card);
    const float rim = item.isScene ? kit::looks::Box.rimWidth : 12;
    const auto opening = ui::Build(card, {"OPENING", ui::Empty{}, ui::Fill{rim, rim, rim, rim}});
    if (item.isScene) kit::CutRound(*opening, int(kit::looks::Box.radius - rim));
    const auto picture = ui::Build(opening, {"PICTURE", ui::Fitted(""), ui::Fill{}});
    picture->Get<ui::Image>()->color = engine::White;
    ShowPicture(*picture, item);
    if (!item.picture) withoutPicture.push_back({item.id, picture});
    if (item.isInUse) AddGoldRim(card, kit::looks::Box.radius);
    if (item.badge.empty()) return;
    const auto badge =
        ui::Build(card, {"BADGE", ui::Box{}, ui::Centre{CardSize.x / 2 - 43, CardSize.y / 2 - 28, 70, 42}});
    kit::Dress(*badge, {6, {{0, Color::Hex(0xffe08a)}, {1, Color::Hex(0xe0a52e)}}});
    ui::Build(badge, {"TEXT", ui::Label{item.badge, 35, ui::Bold, Ink}, ui::Fill{}});
}

void VantrelSkinsHudV22::AddBuyMore(Ref<Object> panel, float y)
{
    const auto buyMore = [this, shelf = openShelf] {
        CloseWindow();
        shelves[shelf].HudBuyMoreV22();
    };
    const auto buy =
        ui::Build(panel, {"BUY MORE", ui::Press{"vantrelglobal/Texture2D/Buy more prints button", "", buyMore},
                          ui::Centre{0, y, BuySize.x, BuySize.y}});
    buy->Get<ui::Image>()->type = ui::Image::Type::Simple;
    kit::AddClickSound(*buy);
}

// Pictures come from the web: a card shows its own as soon as it is there.
void VantrelSkinsHudV22::FindMissingPictures()
{
    if (withoutPicture.empty() || engine::Time::Unscaled() < nextLookAt) return;
    nextLookAt = engine::Time::Unscaled() + LookAgainSeconds;
    for (const ItemV22& item : shelves[openShelf].CollectHudItemsV22())
        std::erase_if(withoutPicture, [&](const Card& card) {
            if (card.id != item.id || !item.picture) return false;
            ShowPicture(*card.picture, item);
            return true;
        });
}
