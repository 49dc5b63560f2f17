#include "editing/frame.h"

#include "editing/keys.h"
#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"

#include <algorithm>

using engine::Color;
using engine::Input;
using engine::Time;
using gui::Rect;
using gui::Vec2;
namespace tone = gui::tone;

namespace {

constexpr int InFront = -40000;
constexpr float PageHeight = 1080, LeastUnit = 0.8f; // smaller letters nobody can read
constexpr float BarHeight = 56, KeysHeight = 32, ListWidth = 292, PropertiesWidth = 332, Gap = 8, ShelfHeight = 256;
constexpr float SaySeconds = 2, AppearSeconds = 0.15f, FadeSeconds = 0.3f;
constexpr Color Foot = Color::Hex(0x17191d), Amber = Color::Hex(0xffc46b), Green = Color::Hex(0x5fd08a),
                Red = Color::Hex(0xf07a6a);

} // namespace

EditorFrame::~EditorFrame()
{
    if (picture) engine::RenderTarget::Destroy(picture);
}

void EditorFrame::LayOut()
{
    screenHeight = float(engine::Screen::Height());
    unit = std::max(screenHeight / PageHeight, LeastUnit);
    width = float(engine::Screen::Width()) / unit;
    height = screenHeight / unit;
    const float bottom = height - KeysHeight - (HasShelf() ? ShelfHeight + Gap : Gap);
    view = panelsHidden ? Rect{0, 0, width, height}
                        : Rect{ListWidth + Gap, BarHeight + Gap, width - ListWidth - PropertiesWidth - 2 * Gap,
                               bottom - BarHeight - Gap};
    const Vec2 size = Vec2(width, height) * std::min(view.w / width, view.h / height);
    game = {view.x + (view.w - size.x) / 2 + moved.x, view.y + (view.h - size.y) / (HasShelf() ? 1.0f : 2.0f) + moved.y,
            size.x, size.y};
}

void EditorFrame::MoveView(Vec2 by)
{
    const Vec2 most = game.Size() * 0.75f;
    moved = glm::clamp(moved + by, -most, most);
}

void EditorFrame::HearViewKeys()
{
    const Vec2 mouse = Input::MousePosition() / Vec2(unit, -unit);
    if (Input::MiddleButtonIsHeld()) MoveView(mouse - mouseBefore);
    mouseBefore = mouse;
    if (Input::SomebodyTypes()) return;
    const float pages = float(Input::WentDown(engine::Key::PageUp)) - float(Input::WentDown(engine::Key::PageDown));
    if (pages != 0) MoveView({0, pages * game.h / 8});
    if (Input::WentDown(engine::Key::Home)) moved = {0, 0};
}

// All that the game and its interface have painted in this frame.
void EditorFrame::TakeGame()
{
    const int w = engine::Screen::Width(), h = engine::Screen::Height();
    if (!picture || picture->Width() != w || picture->Height() != h) {
        if (picture) {
            engine::RenderTarget::Destroy(picture);
            freeze.FitToScreen();
        }
        picture = engine::RenderTarget::Create(w, h);
    }
    gui::TakeScreen(*picture);
    gui::Fill({0, 0, width, height}, tone::Ground);
    gui::Draw(game, picture->Picture());
}

Vec2 EditorFrame::OnPage(Vec2 at) const
{
    const float scale = PagePerPixel();
    return {game.x + at.x * scale, game.Top() - at.y * scale};
}

Rect EditorFrame::OnPage(const Rect& box) const
{
    const Vec2 corner = OnPage(Vec2(box.x, box.y + box.h));
    return {corner.x, corner.y, box.w * PagePerPixel(), box.h * PagePerPixel()};
}

Vec2 EditorFrame::InGame(Vec2 page) const
{
    const float scale = PagePerPixel();
    return {(page.x - game.x) / scale, (game.Top() - page.y) / scale};
}

Vec2 EditorFrame::MouseInGame() const
{
    const Vec2 mouse = Input::MousePosition();
    return InGame({mouse.x / unit, (screenHeight - mouse.y) / unit});
}

bool EditorFrame::IsMouseOverGame() const
{
    const Vec2 mouse = Input::MousePosition();
    const Vec2 onPage(mouse.x / unit, (screenHeight - mouse.y) / unit);
    return game.Contains(onPage) && view.Contains(onPage) && gui::WindowsAt(mouse) <= 1; // this one
}

void EditorFrame::Say(Words words, Kind kind)
{
    said = std::move(words);
    saidKind = kind;
    saidAt = Time::Unscaled();
}

void EditorFrame::TellDiskIsFull()
{
    Say({"Not saved: the device may be full", "لم يتم الحفظ: قد تكون ذاكرة الجهاز ممتلئة"}, Kind::Refused);
}

void EditorFrame::DrawBar()
{
    gui::Fill({0, 0, width, BarHeight}, tone::Panel);
    gui::Fill({0, BarHeight - 1, width, 1}, tone::Line);
    tool::Draw(tool::Icon::Handles, {30, 28}, 28, tone::Accent);
    const float letters = tool::WidthOf(title.First(), 16) > 136 ? 13 : 16; // the badge stands beside it
    tool::Stacked({56, 0, 136, BarHeight}, title, letters, -1, tone::Words);
    if (const std::string badge = Badge(); !badge.empty()) {
        gui::Rounded({196, 14, 88, 28}, tone::Line, 5);
        gui::Rounded({197, 15, 86, 26}, tone::Field, 4);
        tool::Label({196, 14, 88, 28}, badge, 14, 0);
    }
    constexpr float Right = 324;
    const std::vector<Words> tabs = Tabs();
    const float tabWidth = std::min(196.0f, (width - ListWidth - Gap - Right) / std::max(float(tabs.size()), 1.0f));
    for (int i = 0; i < int(tabs.size()); ++i) {
        const Rect place{ListWidth + Gap + tabWidth * float(i), 0, tabWidth, BarHeight - 1};
        if (i == tab) {
            gui::Fill(place, tone::Raised);
            gui::Fill({place.x, BarHeight - 3, tabWidth, 3}, tone::Accent);
        }
        tool::Stacked(place, tabs[size_t(i)], 14.5f, 0, i == tab ? tone::Words : tone::Quiet);
        if (gui::Press(place) && i != tab) {
            tab = i;
            TabChanged();
        }
    }

    const Rect languages{width - Right, 13, 76, 30};
    gui::Rounded(languages, tone::Field, 6);
    gui::Rounded({languages.x + (Words::arabicFirst ? 38.0f : 2.0f), 15, 36, 26}, tone::Raised, 5);
    tool::Label({languages.x, 13, 38, 30}, "EN", 14, 0, Words::arabicFirst ? tone::Quiet : tone::Words, true);
    tool::Label({languages.x + 38, 13, 38, 30}, "ع", 14, 0, Words::arabicFirst ? tone::Words : tone::Quiet);
    if (gui::Press(languages)) Words::arabicFirst = !Words::arabicFirst;
    if (tool::Button({width - 236, 13, 132, 30}, {"Save", "حفظ"}, tool::Look::Main)) AuthorKeys::SaveWork();
    if (tool::Button({width - 92, 13, 76, 30}, {"Close", ""})) AuthorKeys::CloseEditor();
}

void EditorFrame::DrawKeys()
{
    const float top = height - KeysHeight;
    gui::Fill({0, top, width, KeysHeight}, Foot);
    gui::Fill({0, top, width, 1}, tone::Line);
    Keys keys{{"Tab", "hide panels"}};
    for (const auto& key : OwnKeys()) keys.push_back(key);
    keys.insert(keys.end(), {{"Ctrl S", "save"}, {"Esc", "close"}, {"Page, middle button", "view, Home back"}});
    float x = 16;
    for (const auto& [key, does] : keys) {
        const float chip = tool::WidthOf(key, 12.5f) + 16, words = tool::WidthOf(does, 13);
        if (x + chip + words > width - 170) break;
        gui::Rounded({x, top + 7, chip, 19}, tone::Line, 4);
        gui::Rounded({x + 1, top + 8, chip - 2, 17}, tone::Raised, 3);
        tool::Label({x, top + 7, chip, 19}, key, 12.5f, 0);
        x += chip + 7;
        tool::Label({x, top, words + 2, KeysHeight}, does, 13, -1, tone::Quiet);
        x += words + 18;
    }
    tool::Label({width - 176, top, 160, KeysHeight}, IsAtMatch() ? "Match stands still" : "Time stands still", 13, 1,
                Amber);
}

void EditorFrame::DrawToast()
{
    const float age = Time::Unscaled() - saidAt;
    if (age > SaySeconds) return;
    const float alpha = std::min({age / AppearSeconds, (SaySeconds - age) / FadeSeconds, 1.0f});
    const float room = std::min(tool::WidthOf(said.english, 15) + tool::WidthOf(said.arabic, 14) + 90, view.w);
    const Rect place{view.x + (view.w - room) / 2, view.Top() - 61, room, 42};
    gui::SetColor({1, 1, 1, alpha});
    const Color edge = saidKind == Kind::Done ? Green : Red;
    gui::Rounded(place, edge, 9);
    gui::Rounded({place.x + 1, place.y + 1, place.w - 2, place.h - 2}, tone::Panel, 8);
    if (saidKind == Kind::Done) tool::Draw(tool::Icon::Tick, {place.x + 24, place.y + 21}, 18, edge);
    tool::Pair({place.x + 44, place.y, place.w - 62, place.h}, said, 15);
    gui::SetColor(engine::White);
}

void EditorFrame::OnGui()
{
    gui::SetDepth(InFront);
    LayOut();
    gui::ScaleAround({unit, unit}, {0, 0});
    gui::KeepPointer({0, 0, width, height}); // the wheel too is nothing to what lies behind
    const bool isPainting = gui::Current() == gui::Event::Repaint;
    if (isPainting) HearViewKeys();
    if (!isPainting) DrawMenu();
    if (isPainting && (!panelsHidden || moved != Vec2(0, 0))) TakeGame();
    if (isPainting) DrawOverGame();
    if (!panelsHidden) {
        const float columns = height - BarHeight - KeysHeight;
        const Rect list{0, BarHeight, ListWidth, columns},
            properties{width - PropertiesWidth, BarHeight, PropertiesWidth, columns};
        gui::Fill(list, tone::Panel);
        gui::Fill(properties, tone::Panel);
        gui::Fill({list.Right() - 1, list.y, 1, list.h}, tone::Line);
        gui::Fill({properties.x, properties.y, 1, properties.h}, tone::Line);
        {
            Column column(list, listState);
            DrawList(column);
        }
        {
            Column column(properties, propertiesState);
            DrawProperties(column);
        }
        if (HasShelf())
            DrawShelf({ListWidth + Gap, height - KeysHeight - ShelfHeight,
                       width - ListWidth - PropertiesWidth - 2 * Gap, ShelfHeight});
        DrawBar();
        DrawKeys();
    }
    if (isPainting) {
        DrawMenu();
        return DrawToast();
    }

    // A gesture that began on the game goes on wherever the finger moves.
    const Vec2 at = InGame(gui::Pointer());
    if (gui::Current() == gui::Event::Down && !gui::IsUsed() && gui::Contains(game) && gui::Contains(view)) {
        isHeld = true;
        Pressed(at);
    } else if (isHeld && gui::Current() == gui::Event::Drag) {
        Dragged(at);
    } else if (isHeld && gui::Current() == gui::Event::Up) {
        isHeld = false;
        Released();
    }
    gui::Use(); // nothing behind is pressed
}
