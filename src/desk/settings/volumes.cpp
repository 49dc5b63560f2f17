/*
 * Builds the rows for music and sounds from one table of functions, so both share the same code
 * and differ by their entry. A press on a row flips its switch, and a move of its slider sets the
 * volume. Either way Show then reads everything back from SoundSwitches and redraws both rows, so
 * the rows hold widgets and no values of their own.
 */
#include "desk/settings/volumes.h"

#include "device/sound_switches.h"
#include "engine/data/text.h"
#include "home/home_bootstrap.h"
#include "kit/button.h"
#include "kit/home_audio.h"

using engine::Anchor;
using engine::Color;
using ui::TopLeft;

namespace desk_settings {

namespace {

constexpr Color Green = Color::Hex(0x5cb822), On = Color::Hex(0x7fe04a), Off{0.95f, 0.3f, 0.26f};

struct Sounding {
    const char *caption, *icon;
    bool (*isOn)();
    void (*set)(bool);
    float (*volume)();
    void (*setVolume)(float);
};
// Matched to `rows` by index, so the two must have the same length and order.
constexpr Sounding Both[] = {{"Music", "DeskHome/Music", SoundSwitches::MusicIsOn, SoundSwitches::SetMusic,
                              SoundSwitches::MusicVolume, SoundSwitches::SetMusicVolume},
                             {"Sounds", "DeskHome/Sounds", SoundSwitches::SoundIsOn, SoundSwitches::SetSound,
                              SoundSwitches::SoundVolume, SoundSwitches::SetSoundVolume}};

} // namespace

void Volumes::AddTo(Ref<Object> panel, float top)
{
    for (size_t i = 0; i < rows.size(); ++i) {
        // Refers into the constant table, which lasts as long as the program; that is why the
        // handlers below may keep `what` after the loop has ended.
        const Sounding& what = Both[i];
        const auto row = AddRow(panel, what.caption, top + RowStep * float(i));
        // Cuts the caption from 198 to 130 wide, so it ends at 150, before the slider's start at
        // 174.
        ui::Put(*row->Find("CAPTION"), TopLeft{20, 12, 130, 44}); // the slider is near
        const auto button = row->Add<ui::Button>();
        button->transition = ui::Button::Transition::None;
        button->OnClick([this, &what] {
            what.set(!what.isOn());
            Show();
            // Whoever came without music hears the home's now.
            if (const auto home = engine::FindFirst<PoolAppBootstrap>())
                HomeAudio::PlayHomeOpeningThemeOnceV1043(home->Owner());
        });
        kit::AddClickSound(*row);
        const auto made = ui::Build(
            row,
            {{"SLIDER", ui::Empty{}, TopLeft{174, 14, 248, 40}},
             {"PERCENT", ui::Label{"", 21, ui::Bold, Color::Hex(0xb4d1fb), Anchor::MiddleRight},
              TopLeft{432, 18, 64, 32}},
             {"STATE", ui::Label{"", 27, ui::Bold, On, Anchor::MiddleRight}.ShrinksTo(14), TopLeft{508, 16, 68, 36}},
             {"ICON", ui::Fitted(what.icon), TopLeft{588, 13, 42, 42}}});
        // `made` follows the order of the list above: slider, percent, state, icon. Reordering the
        // list means changing these indices.
        rows[i] = {made[0]->Add<DeskSlider>(
                       [this, &what](float share) {
                           what.setVolume(share);
                           Show();
                       },
                       Green),
                   made[1]->Get<ui::Text>(), made[2]->Get<ui::Text>(), made[3]->Get<ui::Image>()};
    }
    // Waits until both rows are filled, since Show goes through all of them.
    Show();
}

void Volumes::Show()
{
    for (size_t i = 0; i < rows.size(); ++i) {
        const bool on = Both[i].isOn();
        // The volume is shown even while the switch is off, so the level that will return stays
        // visible.
        rows[i].slider->Show(Both[i].volume());
        // Halves go to the even number: a volume of 0.125 reads 12%, and 0.375 reads 38%.
        rows[i].percent->SetValue(std::to_string(engine::RoundToEven(Both[i].volume() * 100)) + "%");
        rows[i].state->SetValue(on ? "ON" : "OFF");
        rows[i].state->color = on ? On : Off;
        rows[i].icon->color = on ? engine::White : Color(1, 1, 1, 0.35f);
    }
}

} // namespace desk_settings
