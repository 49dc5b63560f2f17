#include "profile/my_profile.h"

#include "Online/online_runtime.h"
#include "Online/session/player_identity.h"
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
#include "profile/card_stats.h"
#include "profile/country_list.h"
#include "profile/facebook_dialog.h"
#include "profile/profile_stats.h"
#include "profile/transactions_tab.h"
#include "settings/dark_panel.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Preferences;
using engine::Rect;
using engine::Ref;
using engine::Vec2;
using Overlay = PoolMyProfileOverlay;

namespace {

constexpr int OverTheHome = 32050;
constexpr float Width = 1106, Height = 810, FirstRow = 295, RowStep = 43, LabelLeft = -520, LabelWidth = 165,
                ValueLeft = -335, CountryIndent = 150;
constexpr Color Gold = Color::Hex(0xecbe05), Grey = Color::Hex(0x828282);
constexpr const char *CountryRow = "Current location:", *WinsRow = "Wins:", *LossesRow = "Losses:";
const std::string Art = "vantrelglobal/Texture2D/";

std::string EarnedTrophies()
{
    const auto stats = PoolPlayerCardStatsV1::BuildLocal();
    return std::to_string(stats.trophiesWon) + "/" + std::to_string(stats.trophiesTotal);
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
    {WinsRow, "", [] { return engine::Grouped(TransactionLedger::ReadAccountMatchStat("Wins")) + "  /"; }},
    {LossesRow, "", [] { return engine::Grouped(TransactionLedger::ReadAccountMatchStat("Losses")) + "  /"; }},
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
    transactionsContent = ui::Build(root, {"TRANSACTIONS TAB", ui::Empty{}, inside});
    transactionsContent->SetActive(false);
    transactionsContent->Add<TransactionsTab>();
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
    constexpr const char* Names[] = {"My Profile", "Transactions", "Avatar"};
    for (size_t i = 0; i < tabs.size(); ++i) {
        const auto label = ui::Build(root, {"TAB " + std::string(Names[i]), ui::Label{Names[i], 23, ui::Bold},
                                            ui::Centre{-430 + 170 * float(i), 322, 160, 48}});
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
    const auto write = [&](const std::string& text, float left, float width, Color color) {
        return ui::Build(profileContent,
                         {"ROW", ui::Label{text, 21, ui::Bold, color, engine::Anchor::MiddleLeft, {}, 14},
                          ui::Centre{left + width / 2, y, width, 40}})
            ->Get<ui::Text>();
    };
    for (const Row& row : Rows) {
        const bool isCountry = row.label == CountryRow, isId = &row == std::end(Rows) - 1;
        write(row.label, LabelLeft, LabelWidth, isId ? Grey : engine::White);
        if (*row.icon)
            ui::Build(profileContent, {row.icon, ui::Picture{Art + row.icon, {}, true}, ui::Centre{-320, y, 28, 28}});
        if (isCountry) AddCountrySelector(y);
        const float indent = isCountry ? CountryIndent : *row.icon ? 38.0f : 0.0f;
        values.push_back(write("", ValueLeft + indent, 550, isId ? Grey : engine::White));
        if (isCountry) countryName = values.back();
        values.back()->foreign = row.value == PlayerIdentity::Name;
        if (row.label == WinsRow || row.label == LossesRow) AddMatchMoney(y, row.label == WinsRow);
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
    const auto flag = ui::Build(profileContent, {"COUNTRY FLAG", ui::Box{{}, true}, ui::Centre{-265, y, 40, 28}});
    countryFlag = flag->Get<ui::Image>();
    flag->Add<ui::Button>()->OnClick([this] {
        constexpr ui::Centre Place{-190, -40, 400, 470};
        CountryList::Open(root, Place, [this] { RefreshProfileData(); });
    });
    home::AddClickSound(*flag);
    const auto arrow = [&](const char* name, const char* sign, float x, int by) {
        dark::AddKey(profileContent, name, sign, {x, y, 38, 38}, 22, [this, by] { StepCountry(by); });
    };
    arrow("V14 ORIGINAL COUNTRY PREVIOUS", "<", -314, -1);
    arrow("V14 ORIGINAL COUNTRY NEXT", ">", -216, 1);
}

void Overlay::AddMatchMoney(float y, bool won)
{
    const auto made =
        ui::Build(profileContent,
                  {{"MATCH COINS ICON", ui::Picture{Art + "Coins Symbol", {}, true}, ui::Centre{0, y, 26, 26}},
                   {"MATCH COINS VALUE",
                    ui::Label{"", 21, ui::Bold, Color::Hex(won ? 0x2cac32 : 0xd83a27), engine::Anchor::MiddleLeft},
                    ui::Centre{0, y, 300, 40}}});
    matchMoney.push_back({won, values.back(), made[1]->Get<ui::Text>(), made[0]});
}

void Overlay::RefreshMatchMoney()
{
    const MatchMoneyStatsV3 totals = LoadMatchMoneyStatsV3();
    for (const MatchMoney& row : matchMoney) {
        row.amount->SetValue(row.won ? "+" + engine::Grouped(totals.wonNetCoins)
                                     : "-" + engine::Grouped(totals.lostNetCoins));
        const Rect count = row.count->Owner().transform.LocalRect();
        const Vec2 middle = row.count->Owner().transform.AnchoredPosition();
        const float end = middle.x - count.w / 2 + row.count->PreferredWidth();
        row.coin->transform.SetAnchoredPosition({end + 24, middle.y});
        row.amount->Owner().transform.SetAnchoredPosition({end + 44 + 150, middle.y});
    }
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
    transactionsContent->SetActive(tab == ProfileTab::Transactions);
    avatarContent->SetActive(tab == ProfileTab::Avatar);
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->color = tab == ProfileTab(i) ? Gold : engine::White;
    RefreshProfileData();
}

void Overlay::RefreshProfileData()
{
    for (size_t i = 0; i < values.size(); ++i) values[i]->SetValue(Rows[i].value());
    RefreshMatchMoney();
    // As wide as the word itself: so it stands beside its flag whichever way it is written.
    const float width = countryName->PreferredWidth() + 4;
    countryName->Pose().SetSize({width, 40});
    countryName->Pose().SetAnchoredPosition(
        {ValueLeft + CountryIndent + width / 2, countryName->Pose().AnchoredPosition().y});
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
