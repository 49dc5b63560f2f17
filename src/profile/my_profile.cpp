#include "profile/my_profile.h"

#include "Online/online_runtime.h"
#include "Online/session/player_identity.h"
#include "Online/wire/level_economy.h"
#include "Online/wire/trophies.h"
#include "app/level_access.h"
#include "app/wallet.h"
#include "avatars/avatar_editor.h"
#include "avatars/avatar_view.h"
#include "avatars/flags.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/storage/preferences.h"
#include "home/account_level.h"
#include "home/home_layout.h"
#include "profile/facebook_dialog.h"
#include "profile/profile_stats.h"
#include "profile/trophy_store.h"
#include "settings/dark_panel.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Preferences;
using engine::Ref;
using Overlay = PoolMyProfileOverlay;

namespace {

constexpr int OverTheHome = 32050;
constexpr float Width = 1106, Height = 810, FirstRow = 290, RowStep = 43, LabelX = -430, ValueX = -60;
constexpr Color Gold = Color::Hex(0xecbe05), Grey = Color::Hex(0x828282);
constexpr const char* CountryRow = "Current location:";
const std::string Art = "vantrelglobal/Texture2D/";

std::string EarnedTrophies()
{
    int earned = 0, all = 0;
    for (int level = 1; level <= LevelCount; ++level) {
        earned += VRXTrophyStoreV12::CountForLevel(level);
        all += VRXTrophyDataV12::PlaqueTotal(level);
    }
    return std::to_string(earned) + "/" + std::to_string(all);
}

// One line of the page: what it is called, the picture before the value, and the value now.
struct Row {
    const char *label, *icon;
    std::string (*value)();
};
const Row Rows[] = {
    {"Nick:", "", PlayerIdentity::Name},
    {"Level:", "VRXTop Star", [] { return std::to_string(PoolAccountLevelProgression::ResolveAccountLevel()); }},
    {"Winnings:", "Winning symbol", [] { return engine::Grouped(PoolLevelAccessRequirements::GetWinnerBalance()); }},
    {"Coins:", "Coins Symbol", [] { return engine::Grouped(PoolCurrency64::GetCoins()); }},
    {"Gold:", "Gold_Symbol", [] { return engine::Grouped(PoolCurrency64::GetGold()); }},
    {"Best Score:", "", [] { return engine::Grouped(PoolOnlinePottedTotalV16::ReadForCurrentAccount()); }},
    {"Wins:", "", [] { return engine::Grouped(Preferences::GetInt("Vantrel.Profile.Player.Wins")); }},
    {"Losses:", "", [] { return engine::Grouped(Preferences::GetInt("Vantrel.Profile.Player.Losses")); }},
    {"Trophies:", "Trohies", EarnedTrophies},
    {CountryRow, "", [] { return std::string(PlayerIdentity::ShownCountry().name); }},
    {"Registered:", "",
     [] { return PoolRegistrationAgeV1::Format(PoolOnlineRuntime::Ensure()->connection.ServerNowMs()); }},
    {"Total time spent:", "", ReferenceActivityTrackerV1::TotalTime},
    {"Active days:", "", [] { return engine::Grouped(ReferenceActivityTrackerV1::ActiveDays()); }},
    {"ID:", "", [] { return Preferences::GetString("VRK_PLAYER_ACCOUNT_ID"); }},
};

} // namespace

Ref<Object> Overlay::OpenMyProfile()
{
    const auto canvas = ui::CreateCanvas("MY PROFILE - VANTREL GLOBAL V471", ui::Canvas::Scaling::MatchHeight,
                                         {1250, 1080}, OverTheHome);
    canvas->Owner().Add<Overlay>();
    return &canvas->Owner();
}

void Overlay::Awake()
{
    const Ref<Object> canvas(&Owner());
    ui::Build(canvas, {"PROFILE BLOCKER", ui::Box{{0, 0, 0, 0.6f}, true}, ui::Fill{}});
    root = ui::Build(canvas, {"VANTREL GLOBAL MY PROFILE ROOT", ui::Empty{}, ui::Centre{0, 0, Width, Height}});
    BuildFrame();
    const ui::Centre inside{0, -35, 1072, 640};
    profileContent = ui::Build(root, {"PLAYER INFO TAB", ui::Empty{}, inside});
    avatarContent = ui::Build(root, {"AVATAR TAB", ui::Empty{}, inside});
    BuildProfileTab();
    VRXAvatarPlusProfilePage::Attach(avatarContent);
    SetTab(ProfileTab::Profile);
    engine::Input::OpenScreen(this);
}

void Overlay::BuildFrame()
{
    dark::Board(root, "REFERENCE MY PROFILE FRAME RIM", {0, 0, Width + 4, Height + 4}, Color::Hex(0x33393b));
    dark::Board(root, "REFERENCE MY PROFILE FRAME", {0, 0, Width, Height}, Color::Hex(0x181919), true);
    ui::Build(root, {{"REFERENCE PROFILE TITLE", ui::Label{"My Profile", 27, ui::Bold}, ui::Centre{0, 376, 600, 40}},
                     {"REFERENCE NAVIGATION STRIP", ui::Box{Color::Hex(0x0f1111)}, ui::Centre{0, 322, 1072, 52}}});
    constexpr const char* Names[] = {"My Profile", "Avatar"};
    for (size_t i = 0; i < tabs.size(); ++i) {
        const auto label = ui::Build(root, {"TAB " + std::string(Names[i]), ui::Label{Names[i], 23, ui::Bold},
                                            ui::Centre{-440 + 150 * float(i), 322, 140, 48}});
        tabs[i] = label->Get<ui::Text>();
        tabs[i]->isTarget = true;
        label->Add<ui::Button>()->OnClick([this, i] { SetTab(ProfileTab(i)); });
        home::AddClickSound(*label);
    }
    dark::AddCloseKey(root, "EXIT PAGE", {518, 374, 48, 46}, 28, [this] { engine::Destroy(Ref<Object>(&Owner())); });
}

void Overlay::BuildProfileTab()
{
    float y = FirstRow;
    const auto write = [&](const std::string& text, float x, float width, Color color) {
        return ui::Build(profileContent,
                         {"ROW", ui::Label{text, 21, ui::Bold, color, engine::Anchor::MiddleLeft, {}, 14},
                          ui::Centre{x, y, width, 40}})
            ->Get<ui::Text>();
    };
    for (const Row& row : Rows) {
        const bool isCountry = row.label == CountryRow, isId = &row == std::end(Rows) - 1;
        write(row.label, LabelX, 180, isId ? Grey : engine::White);
        if (*row.icon)
            ui::Build(profileContent, {row.icon, ui::Picture{Art + row.icon, {}, true}, ui::Centre{-320, y, 28, 28}});
        if (isCountry) AddCountrySelector(y);
        const float indent = isCountry ? 140.0f : *row.icon ? 38.0f : 0.0f;
        values.push_back(write("", ValueX + indent, 550, isId ? Grey : engine::White));
        values.back()->foreign = row.value == PlayerIdentity::Name;
        y -= RowStep;
    }

    constexpr float PictureX = 400, PictureY = 190;
    const auto face =
        ui::Build(profileContent, {"OPEN MY SAVED AVATAR", ui::Press{"", "", [this] { SetTab(ProfileTab::Avatar); }},
                                   ui::Centre{PictureX, PictureY, 190, 190}});
    face->Get<ui::Image>()->color = engine::Clear;
    home::AddClickSound(*face);
    dark::Board(face, "AVATAR GROUND", {0, 0, 190, 190}, Color::Hex(0x16305c));
    PoolAvatarHudView::TryAttach(
        ui::Build(face, {"MY PROFILE LIVE SAVED AVATAR", ui::Empty{}, ui::Centre{0, 0, 178, 178}}));
    dark::AddKey(profileContent, "CREATE YOUR AVATAR LINK", "Choose your picture", {PictureX, 55, 210, 46}, 19,
                 [this] { SetTab(ProfileTab::Avatar); });
    dark::AddKey(profileContent, "FACEBOOK PROFILE SETTINGS BUTTON V1", "FACEBOOK PROFILE", {PictureX, -262, 210, 46},
                 19, [this] { FacebookDialog::Open(root); });
}

void Overlay::AddCountrySelector(float y)
{
    countryFlag = ui::Build(profileContent, {"COUNTRY FLAG", ui::Box{}, ui::Centre{-265, y, 36, 25}})->Get<ui::Image>();
    const auto arrow = [&](const char* name, const char* sign, float x, int by) {
        dark::AddKey(profileContent, name, sign, {x, y, 38, 38}, 22, [this, by] { StepCountry(by); });
    };
    arrow("V14 ORIGINAL COUNTRY PREVIOUS", "<", -314, -1);
    arrow("V14 ORIGINAL COUNTRY NEXT", ">", -216, 1);
}

void Overlay::StepCountry(int by)
{
    const auto all = PlayerIdentity::Countries();
    const int index = int(&PlayerIdentity::ShownCountry() - all.data()) + by;
    if (index < 0 || index >= int(all.size())) return;
    PlayerIdentity::ChooseCountry(all[size_t(index)]);
    RefreshProfileData();
}

void Overlay::SetTab(ProfileTab tab)
{
    profileContent->SetActive(tab == ProfileTab::Profile);
    avatarContent->SetActive(tab == ProfileTab::Avatar);
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->color = tab == ProfileTab(i) ? Gold : engine::White;
    RefreshProfileData();
}

void Overlay::RefreshProfileData()
{
    for (size_t i = 0; i < values.size(); ++i) values[i]->SetValue(Rows[i].value());
    ZQOriginalFlags::Show(*countryFlag, PlayerIdentity::ShownCountry().code);
}

void Overlay::Update()
{
    const auto canvas = Pose().LocalRect();
    root->transform.SetLocalScale(std::min(canvas.w / Width, canvas.h / Height) * 0.96f);
    if (engine::Input::TakeBack(this)) return engine::Destroy(Ref<Object>(&Owner()));
    if (engine::Time::Unscaled() < nextRefresh) return;
    constexpr float RefreshEvery = 0.25f;
    nextRefresh = engine::Time::Unscaled() + RefreshEvery;
    RefreshProfileData();
}

void Overlay::OnDestroy() { engine::Input::CloseScreen(this); }
