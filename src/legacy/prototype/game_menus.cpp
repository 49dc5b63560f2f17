/*
 * Builds the two overlay menus and takes them away again. No reference to an open menu is kept:
 * the screen's object name is the key by which later calls find it. In the settings window a press
 * first changes a stored setting, then Refresh reads the settings back into the buttons, so what
 * they show comes from the store and not from the press.
 */
#include "legacy/prototype/game_menus.h"

#include "device/level_scenes.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/sound_switches.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/window.h"

using engine::Object;
using engine::Ref;
using ui::Centre;

namespace {

constexpr const char *Settings = "GAME SETTINGS OVERLAY", *Pause = "LEVEL 1 PAUSE";

// Finds the buttons by the names ToggleGameSettings builds them under, so a name changed there
// must change here too. A stored mode of 1 marks Precise, and any other value marks Pro.
void Refresh(Ref<Object> panel)
{
    const auto isOn = [](bool on) { return std::string(on ? "On" : "Off"); };
    kit::SetCaption(*panel->Find("Sound Button"), "Sound: " + isOn(SoundSwitches::SoundIsOn()));
    kit::SetCaption(*panel->Find("Music Button"), "Music: " + isOn(SoundSwitches::MusicIsOn()));
    const bool isPrecise = engine::Preferences::GetInt(prefs::MatchControlMode) == 1;
    kit::SetChosen(*panel->Find("Pro Button"), !isPrecise);
    kit::SetChosen(*panel->Find("Precise Button"), isPrecise);
}

} // namespace

void ToggleGameSettings()
{
    // A second call while the window is open closes it and builds nothing.
    if (const auto open = engine::FindObject(Settings)) return ui::Vanish(open);
    const auto screen = kit::NewScreen(Settings, kit::layer::PrototypeMenu);
    const auto panel =
        kit::BuildWindow(screen, {.name = "Game Settings Panel", .title = "SETTINGS", .place = {0, 0, 598, 700}});
    // Wraps an action so that the captions follow it. The panel is captured by value because the
    // presses come long after this function has returned.
    const auto change = [panel](std::function<void()> what) {
        return [=] {
            what();
            Refresh(panel);
        };
    };
    const auto control = [&](int mode) {
        return change([mode] {
            VRXPrefsV1::SetInt(prefs::MatchControlMode, mode);
            VRXPrefsV1::Save();
        });
    };
    // The sound and music buttons start with empty captions, which the Refresh below fills in.
    ui::Build(panel,
              {{"Sound Button", kit::Button("", change([] { SoundSwitches::SetSound(!SoundSwitches::SoundIsOn()); })),
                Centre{0, 200, 488, 84}},
               {"Music Button", kit::Button("", change([] { SoundSwitches::SetMusic(!SoundSwitches::MusicIsOn()); })),
                Centre{0, 96, 488, 84}},
               {"Set controls", ui::Label{"Set controls", 30, false, {0.78f, 0.78f, 0.78f}}, Centre{0, 16, 365, 48}},
               {"Pro Button", kit::Button("Pro", control(0)), Centre{-125, -56, 238, 84}},
               {"Precise Button", kit::Button("Precise", control(1)), Centre{125, -56, 238, 84}},
               {"Give up Button",
                kit::Button(
                    "Give up", [] { PoolNavigation::GoLevels(); }, kit::Style::Danger),
                Centre{0, -230, 488, 92}}});
    Refresh(panel);
}

void OpenPauseMenu()
{
    // Unlike the settings, a second call leaves the open menu as it is.
    if (engine::FindObject(Pause)) return;
    const auto screen = kit::NewScreen(Pause, kit::layer::PrototypeMenu);
    const auto resume = [screen] { ui::Vanish(screen); };
    kit::BuildWindow(
        screen,
        {.name = "Pause Panel", .title = "GAME MENU", .place = {0, 0, 440, 330}, .close = resume, .hasCross = false},
        {{"Resume", kit::Button("Resume", resume, kit::Style::Go), Centre{0, 35, 300, 72}},
         {"Exit", kit::Button("Exit", [] { PoolNavigation::GoLevels(); }), Centre{0, -65, 300, 72}}});
}

void CloseGameMenus()
{
    // Either menu may be closed already; that one is skipped.
    for (const char* menu : {Settings, Pause})
        if (const auto open = engine::FindObject(menu)) ui::Vanish(open);
}
