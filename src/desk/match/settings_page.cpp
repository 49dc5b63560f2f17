#include "desk/match/settings_page.h"

#include "GameRebuild/input/control_mode.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/match/shot_pacing.h"
#include "GameRebuild/panels/exit_popup.h"
#include "GameRebuild/panels/settings_panel.h"
#include "app/sound_switches.h"
#include "engine/core/easing.h"
#include "engine/core/time.h"
#include "engine/data/log.h"
#include "engine/graphics/shapes.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"
#include "home/home_audio.h"
#include "settings/visual_settings.h"

using Control = VRXMobileControlProV122565;
using Pacing = PoolShotPacingSettingsV202;
using Quality = PoolRuntimeVisualSettingsV1044;

namespace {

constexpr int PageOrder = 32550;
constexpr float OpenSeconds = 0.18f, FirstScale = 0.96f;
// On a page of 1920 x 1080: the panel grows out of the gear below it.
constexpr Rect Panel{1040, 294, 720, 632};
constexpr Vec2 Row{660, 68};
constexpr float FirstRow = 126, RowStep = 80, ButtonGap = 8;
constexpr Color Top = Color::Hex(0x1f3d80), Bottom = Color::Hex(0x0d1c3e), Inset{0.03f, 0.07f, 0.17f, 0.75f};

Ref<Sprite> Plate(const Color& top, const Color& bottom, float radius, int width, int height)
{
    return engine::RoundedGradient(width, height, radius, top, bottom);
}

} // namespace

void DeskSettingsPage::Awake()
{
    match.originalSourceGameUtilityPanel->Open(); // the table takes no touches
    openedAt = engine::Time::Unscaled();
    const auto canvas =
        ui::CreateCanvas("ORIGINAL SETTINGS SCREEN V11E", ui::Canvas::Scaling::Expand, {1920, 1080}, PageOrder);
    screen = Ref<Object>(&canvas->Owner());
    const auto close = [this] { match.originalSourceGameUtilityPanel->Close(); };
    const auto shade = ui::Build(screen, {"SHADE", ui::Press{"", "", close}, ui::Fill{}});
    shade->Get<ui::Image>()->color = {0, 0, 0, 0.5f};
    shade->Get<ui::Button>()->transition = ui::Button::Transition::None;

    // Its pivot is the gear, out of which it opens.
    const auto page = ui::Build(screen, {"PAGE", ui::Empty{}, ui::Centre{0, 0, 1920, 1080}});
    panel = ui::Build(
        page, {"ORIGINAL SETTINGS PANEL V11E", ui::Box{engine::White, true},
               ui::Exactly{{0, 1}, {0, 1}, {0.88f, 0}, {Panel.x + 0.88f * Panel.w, -Panel.Top()}, Panel.Size()}});
    panel->Get<ui::Image>()->sprite = Plate(Top, Bottom, 18, int(Panel.w), int(Panel.h));
    ui::Build(panel, {{"TITLE", ui::Label{"Settings", 34, ui::Bold}, ui::Centre{0, 274, 400, 50}},
                      {"LINE", ui::Box{{0.6f, 0.75f, 1, 0.25f}}, ui::Centre{0, 244, 660, 1.5f}},
                      {"ORIGINAL SETTINGS EXIT V11E", ui::Press{"vantrelglobal/Texture2D/Exit  Page button", "", close},
                       ui::Centre{322, 276, 44, 44}}});

    const auto onOff = [](bool (*isOn)(), void (*set)(bool)) {
        return std::vector<Option>{{"OFF", [=] { return !isOn(); }, [=] { set(false); }, {}},
                                   {"ON", isOn, [=] { set(true); }, {}}};
    };
    AddRow(0, "Music", onOff(SoundSwitches::MusicIsOn, SoundSwitches::SetMusic));
    AddRow(1, "Sounds", onOff(SoundSwitches::SoundIsOn, SoundSwitches::SetSound));
    std::vector<Option> qualities;
    for (int preset = 0; preset < int(Quality::PresetNames.size()); ++preset)
        qualities.push_back({Quality::PresetNames[size_t(preset)],
                             [preset] { return Quality::GetQualityPreset() == preset; },
                             [preset] { Quality::SetQualityPreset(preset); },
                             {}});
    AddRow(2, "Rendering Quality", std::move(qualities));
    const auto control = [](int mode) {
        return [mode] {
            Control::SetMode(mode);
            engine::LogInfo(std::string("V122.56.20 Control Pro = ") + (Control::Enabled() ? "ON" : "OFF"));
        };
    };
    AddRow(3, "Control Pro",
           {{"OFF", [] { return !Control::Enabled(); }, control(Control::Precise), {}},
            {"ON", Control::Enabled, control(Control::Pro), {}}});
    std::vector<Option> stops;
    for (const int times : {1, 2, 5})
        stops.push_back({"x" + std::to_string(times),
                         [times] { return Pacing::Multiplier() == times; },
                         [times] { Pacing::SaveMultiplier(times); },
                         {}});
    AddRow(4, "Fast ball stop", std::move(stops));

    const auto leave = ui::Build(panel, {"LEAVE",
                                         ui::Press{"", "Leave match",
                                                   [this, close] {
                                                       close();
                                                       match.exitMatchPopupController->OpenPopup();
                                                   },
                                                   27},
                                         ui::Centre{0, -240, 320, 68}});
    leave->Get<ui::Image>()->color = engine::White;
    leave->Get<ui::Image>()->sprite = Plate(Color::Hex(0xff8a5c), Color::Hex(0xa91e09), 12, 320, 68);
    Refresh();
}

void DeskSettingsPage::AddRow(int row, const char* caption, std::vector<Option> choices)
{
    const float y = Panel.h / 2 - FirstRow - RowStep * float(row);
    const auto frame = ui::Build(
        panel, {"ORIGINAL SETTINGS ROW V11E " + std::to_string(row), ui::Box{Inset}, ui::Centre{0, y, Row.x, Row.y}});
    const auto inset = frame->Get<ui::Image>();
    inset->sprite = engine::RoundedBox(12);
    inset->type = ui::Image::Type::Sliced;
    ui::Build(frame, {"ORIGINAL SETTINGS LABEL V11E " + std::to_string(row),
                      ui::Label{caption, 26, ui::Bold, engine::White, engine::Anchor::MiddleLeft},
                      ui::Centre{-194, 0, 236, 44}});
    constexpr float width = 98;
    constexpr float last = Row.x / 2 - 14 - width / 2;
    for (size_t i = 0; i < choices.size(); ++i) {
        Option& option = choices[i];
        const float x = last - (width + ButtonGap) * float(choices.size() - 1 - i);
        option.button = ui::Build(frame, {caption + (" " + option.caption),
                                          ui::Press{"", option.caption,
                                                    [this, choose = option.choose] {
                                                        choose();
                                                        HomeAudio::PlayHomeSfxV1043("MouseClick");
                                                        Refresh();
                                                    },
                                                    21},
                                          ui::Centre{x, 0, width, 42}});
        option.button->Get<ui::Image>()->color = engine::White;
        options.push_back(option);
    }
}

void DeskSettingsPage::Refresh()
{
    static const auto chosen = Plate(Color::Hex(0x7cbb32), Color::Hex(0x187501), 8, 98, 42),
                      other = Plate(Color::Hex(0x3a4d7a), Color::Hex(0x1b2748), 8, 98, 42);
    for (const Option& option : options) option.button->Get<ui::Image>()->sprite = option.isChosen() ? chosen : other;
}

void DeskSettingsPage::Update()
{
    const float t = engine::Clamp01((engine::Time::Unscaled() - openedAt) / OpenSeconds);
    panel->transform.SetLocalScale(engine::Lerp(FirstScale, 1, engine::EaseOutCubic(t)));
    if (!match.originalSourceGameUtilityPanel->IsSettingsOpen()) engine::Destroy(Ref<engine::Component>(this));
}

void DeskSettingsPage::OnDestroy()
{
    if (screen) engine::Destroy(screen);
}
