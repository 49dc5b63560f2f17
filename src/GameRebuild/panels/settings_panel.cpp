#include "GameRebuild/panels/settings_panel.h"

#include "GameRebuild/hud/frame_rate.h"
#include "GameRebuild/hud/performance_info.h"
#include "GameRebuild/input/control_mode.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/match/shot_pacing.h"
#include "GameRebuild/panels/exit_popup.h"
#include "GameRebuild/presentation/match_page.h"
#include "Localization/language_names.h"
#include "Localization/language_selector.h"
#include "app/sound_switches.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"
#include "engine/input/input.h"

#include <algorithm>

using Pacing = PoolShotPacingSettingsV202;
using Mode = VRXMobileControlProV122565;
using Languages = VantrelGlobalLanguageSelectorV172;

namespace {

constexpr int Depth = -32740;

Vec2 ScreenSize() { return {float(engine::Screen::Width()), float(engine::Screen::Height())}; }

// Pixels a unit: everything keeps its proportions on every phone.
float Unit()
{
    const Vec2 screen = ScreenSize();
    return std::max(0.1f, std::min({screen.x / 1364, screen.y / 768, (screen.x - 24) / 460, (screen.y - 24) / 718}));
}

// A rectangle in units from a corner in pixels.
Rect At(Vec2 corner, float x, float y, float w, float h)
{
    const float s = Unit();
    return {corner.x + x * s, corner.y + y * s, w * s, h * s};
}
Rect Moved(const Rect& r, float x, float y) { return {r.x + x * Unit(), r.y + y * Unit(), r.w, r.h}; }
Rect Inner(const Rect& r, float x, float y, float less, float lessHeight)
{
    const float s = Unit();
    return {r.x + x * s, r.y + y * s, r.w - less * s, r.h - lessHeight * s};
}

Rect Hamburger() { return At({ScreenSize().x, MatchPage().Place({}).y}, -111, 18, 92, 70); }
Rect Panel()
{
    const Vec2 screen = ScreenSize();
    return At({screen.x, screen.y / 2}, -474, -359, 458, 718);
}
Rect PerformancePanel()
{
    const Rect panel = Panel();
    return At({panel.x, panel.y}, -404, 25, 394, 88);
}
Rect Picker()
{
    const Vec2 screen = ScreenSize();
    const float w = std::min(760 * Unit(), screen.x - 32), h = std::min(523 * Unit(), screen.y - 26);
    return {(screen.x - w) / 2, (screen.y - h) / 2, w, h};
}

// In the player's language, smaller where that one needs more room.
void Label(const Rect& rect, std::string_view text, float size, bool bold = false, int column = 0,
           const Color& color = engine::White)
{
    engine::TextStyle style;
    style.bestFitMin = 10;
    style.bestFitMax = std::max(10, int(std::round(size * Unit())));
    style.bold = bold;
    style.column = column;
    style.color = color;
    style.wrap = false;
    gui::Label(rect, Languages::LocalizeForExternalGui(text), style);
}

void DrawButton(const Rect& r, std::string_view text, float size, bool selected)
{
    gui::Rounded(Moved(r, 2, 5), {0, 0, 0, 0.72f});
    gui::Rounded(r, selected ? Color(0.17f, 0.52f, 0.27f) : Color(0.28f, 0.28f, 0.28f));
    gui::Rounded(Inner(r, 5, 6, 10, 11), selected ? Color(0.08f, 0.3f, 0.15f) : Color(0.13f, 0.13f, 0.13f));
    gui::Fill({r.x + 13 * Unit(), r.y + 4 * Unit(), r.w - 26 * Unit(), 1.5f * Unit()}, {0.74f, 0.74f, 0.74f, 0.44f});
    Label(Inner(r, 12, 0, 24, 0), text, size);
}

void DrawHamburger()
{
    const Rect b = Hamburger();
    gui::Rounded(Moved(b, 2, 5), {0, 0, 0, 0.72f});
    gui::Rounded(b, {0.36f, 0.31f, 0.28f});
    gui::Rounded(Inner(b, 3, 3, 6, 6), {0.18f, 0.15f, 0.13f});
    for (int bar = 0; bar < 3; ++bar) gui::Fill(At({b.x, b.y}, 23, 19 + 16 * float(bar), 46, 5), {0.92f, 0.92f, 0.92f});
}

void DrawClose(const Rect& r)
{
    gui::Rounded(Moved(r, 3, 5), {0, 0, 0, 0.76f});
    gui::Rounded(r, {0.45f, 0.08f, 0.065f});
    gui::Rounded(Inner(r, 4, 4, 8, 8), {0.39f, 0.025f, 0.02f});
    Label(r, "X", 47, true);
}

} // namespace

std::vector<OriginalSourceGameUtilityPanel::Control> OriginalSourceGameUtilityPanel::Controls()
{
    const Rect panel = Panel();
    const Vec2 corner(panel.x, panel.y);
    constexpr float Left = 34, Full = 390, Third = Full / 3, Half = 190;
    const auto on = [](const char* name, bool isOn) { return std::string(name) + (isOn ? "On" : "Off"); };
    const auto mode = [&](int which, const char* name, float column, float size) {
        return Control{At(corner, Left + Third * column, 389, Third, 70), name, size, Mode::Mode() == which,
                       [which] { Mode::SetMode(which); }};
    };
    const int language = Languages::MobileCurrentIndexV355015();
    RuntimePerformanceSettings& info = *match.performanceInfo;
    return {
        {At(corner, 367, 19, 73, 66), "X", 47, false, [this] { Close(); }},
        {At(corner, Left, 124, Full, 78), on("Sound: ", SoundSwitches::SoundIsOn()), 32, false,
         [] { SoundSwitches::SetSound(!SoundSwitches::SoundIsOn()); }},
        {At(corner, Left, 216, Full, 78), on("Music: ", SoundSwitches::MusicIsOn()), 32, false,
         [] { SoundSwitches::SetMusic(!SoundSwitches::MusicIsOn()); }},
        {At(corner, Left, 305, Full, 42), Pacing::Label(), 22, Pacing::Enabled(), Pacing::CycleMultiplier},
        mode(Mode::Pro, "Pro", 0, 27),
        mode(Mode::PlusPro, "+Pro", 1, 27),
        mode(Mode::Precise, "Precise", 2, 24),
        {At(corner, Left, 469, Half, 47), Mode::TapAimLabel(), 22, Mode::TapAimEnabled(), Mode::ToggleTapAim},
        {At(corner, Left + Full - Half, 469, Half, 47), Mode::DragAimLabel(), 22, Mode::DragAimEnabled(),
         Mode::ToggleDragAim},
        {At(corner, Left, 530, Full, 45), std::string("Language: ") + LanguageNames[size_t(language)] + "  v", 20,
         false, [this] { classicLanguagePickerOpenV355015 = true; }},
        {At(corner, Left, 625, Full, 66), "Give up", 33, false,
         [this] {
             Close();
             match.exitMatchPopupController->OpenPopup();
         }},
        {Inner(PerformancePanel(), 12, 36, 24, 44), info.IsShown() ? "PERFORMANCE INFO: ON" : "PERFORMANCE INFO: OFF",
         20, info.IsShown(), [&info] { info.SetPerformanceVisible(!info.IsShown()); }},
    };
}

std::vector<OriginalSourceGameUtilityPanel::Control> OriginalSourceGameUtilityPanel::Languages()
{
    const Rect q = Picker();
    const float s = Unit(), width = (q.w - 56 * s) / 3, height = (q.h - 119 * s) / 5;
    std::vector<Control> options{
        {At({q.x + q.w, q.y}, -66, 13, 45, 43), "X", 28, false, [this] { classicLanguagePickerOpenV355015 = false; }}};
    for (int i = 0; i < ::Languages::MobileLanguageCountV355015(); ++i) {
        const Rect place{q.x + 18 * s + (10 * s + width) * float(i % 3), q.y + 70 * s + (8 * s + height) * float(i / 3),
                         width, height};
        options.push_back(
            {place, LanguageNames[size_t(i)], 17, i == ::Languages::MobileCurrentIndexV355015(), [this, i] {
                 ::Languages::SetMobileLanguageByIndexV355015(i);
                 classicLanguagePickerOpenV355015 = false;
             }});
    }
    return options;
}

void OriginalSourceGameUtilityPanel::Open()
{
    settingsOpen = true;
    engine::Input::OpenScreen(this);
}

void OriginalSourceGameUtilityPanel::Close()
{
    settingsOpen = classicLanguagePickerOpenV355015 = false;
    engine::Input::CloseScreen(this);
}

void OriginalSourceGameUtilityPanel::OnDestroy() { engine::Input::CloseScreen(this); }

bool OriginalSourceGameUtilityPanel::HandlePointerPress(Vec2 screen)
{
    const Vec2 point(screen.x, ScreenSize().y - screen.y);
    if (!settingsOpen) {
        if (!Hamburger().Contains(point)) return false;
        Open();
        return true;
    }
    for (const Control& control : classicLanguagePickerOpenV355015 ? Languages() : Controls())
        if (control.place.Contains(point)) {
            control.press();
            break;
        }
    return true;
}

void OriginalSourceGameUtilityPanel::OnGui()
{
    gui::SetDepth(Depth);
    if (gui::Current() != gui::Event::Repaint || match.IsCovered()) return; // this lies over every canvas
    if (!settingsOpen && match.IsExclusiveGameplayUiOpen()) return;         // another panel has the screen
    if (!settingsOpen) return DrawHamburger();
    DrawPanel();
    if (classicLanguagePickerOpenV355015) DrawLanguages();
}

void OriginalSourceGameUtilityPanel::DrawPanel()
{
    const Rect panel = Panel();
    const Vec2 screen = ScreenSize(), corner(panel.x, panel.y);
    gui::Fill({0, 0, screen.x, screen.y}, {0, 0, 0, 0.5f});
    gui::Rounded(Moved(panel, 6, 8), {0, 0, 0, 0.64f});
    gui::Rounded(panel, {0.18f, 0.18f, 0.18f});
    gui::Rounded(Inner(panel, 5, 5, 10, 10), {0.125f, 0.125f, 0.125f});
    const Rect beside = PerformancePanel();
    gui::Rounded(beside, {0.125f, 0.125f, 0.125f});
    Label(Inner(beside, 12, 5, 24, 60), "PERFORMANCE INFO", 19, true);
    Label(At(corner, 35, 351, 388, 30), "Set controls", 25, false, 0, {0.67f, 0.67f, 0.67f});
    const Rect metrics = At(corner, 34, 579, 390, 38);
    gui::Rounded(metrics, {0.18f, 0.18f, 0.18f});
    Label(metrics, VRXV34MiniFpsPingHud::CurrentMetricsForSettingsV355015(), 20);

    const auto controls = Controls();
    DrawClose(controls.front().place);
    for (size_t i = 1; i < controls.size(); ++i)
        DrawButton(controls[i].place, controls[i].text, controls[i].size, controls[i].selected);
    const Rect language = At(corner, 34, 530, 390, 45);
    gui::DrawFitted(At({language.x + language.w, language.y}, -51, 6, 32, 32),
                    ::Languages::MobileLanguageFlagV355015(::Languages::MobileCurrentIndexV355015()));
}

void OriginalSourceGameUtilityPanel::DrawLanguages()
{
    const Rect q = Picker();
    const Vec2 screen = ScreenSize();
    const float s = Unit();
    gui::Fill({0, 0, screen.x, screen.y}, {0.015f, 0.015f, 0.015f, 0.83f});
    gui::Rounded(Moved(q, 6, 7), {0, 0, 0, 0.83f});
    gui::Rounded(q, {0.13f, 0.13f, 0.13f});
    Label({q.x + 25 * s, q.y + 10 * s, q.w - 115 * s, 49 * s}, "SELECT LANGUAGE", 27, true, -1);
    const auto options = Languages();
    gui::Rounded(options.front().place, {0.49f, 0.1f, 0.08f});
    Label(options.front().place, "X", 28, true);
    for (size_t i = 1; i < options.size(); ++i) {
        const Rect& r = options[i].place;
        gui::Rounded(r, options[i].selected ? Color(0.21f, 0.4f, 0.28f) : Color(0.24f, 0.24f, 0.24f));
        gui::DrawFitted({r.x + 9 * s, r.y + r.h / 2 - 19 * s, 38 * s, 38 * s},
                        ::Languages::MobileLanguageFlagV355015(int(i) - 1));
        Label({r.x + 53 * s, r.y, r.w - 57 * s, r.h}, options[i].text, 17, options[i].selected, -1);
    }
}
