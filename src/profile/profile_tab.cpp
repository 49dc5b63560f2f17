#include "profile/profile_tab.h"

#include "avatars/avatar_view.h"
#include "device/account_level.h"
#include "device/card_stats.h"
#include "device/flags.h"
#include "device/level_access.h"
#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/profile_stats.h"
#include "device/transaction_ledger.h"
#include "device/wallet.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/window.h"
#include "languages/language_selector.h"
#include "online/online_runtime.h"
#include "online/session/connection.h"
#include "profile/country_list.h"
#include "profile/facebook_dialog.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Preferences;
using engine::Rect;
using engine::Ref;
using engine::Vec2;

namespace {

constexpr float LabelLeft = -520, LabelWidth = 165, ValueLeft = -335, CountryIndent = 150;
constexpr Color Grey = Color::Hex(0x828282);
constexpr const char *LevelRow = "Level:", *CountryRow = "Current location:", *WinsRow = "Wins:",
                     *LossesRow = "Losses:";
const std::string Art = "vantrelglobal/Texture2D/";

// Arabic and Kurdish read the page from the right: what stands at the left goes there, and points the other way.
float Side() { return VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl() ? -1 : 1; }
engine::Anchor Beginning() { return Side() < 0 ? engine::Anchor::MiddleRight : engine::Anchor::MiddleLeft; }

std::string BeforeMoney(int64_t matches)
{
    const std::string count = engine::Grouped(matches);
    return Side() < 0 ? "/  " + count : count + "  /";
}

std::string EarnedTrophies() { return std::to_string(PoolPlayerCardStatsV1::BuildLocal().trophiesWon); }

// One line of the page: what it is called, the picture before the value, and the value now.
struct Row {
    const char *id, *label, *icon; // the first: for layouts, in every language
    std::string (*value)();
};

std::string AccountAge()
{
    const std::string age = PoolRegistrationAgeV1::Format(PoolOnlineRuntime::Ensure()->connection.ServerNowMs());
    return age == PoolRegistrationAgeV1::Unknown ? "Recently" : age;
}

const Row Rows[] = {
    {"NICKNAME", "Nick:", "", PlayerIdentity::Name},
    {"LEVEL", LevelRow, "", [] { return std::to_string(PoolAccountLevelProgression::ResolveAccountLevel()); }},
    {"WINNINGS", "Winnings:", "Winning symbol",
     [] { return engine::Grouped(PoolLevelAccessRequirements::GetWinnerBalance()); }},
    {"COINS", "Coins:", "Coins Symbol", [] { return engine::Grouped(PoolCurrency64::GetCoins()); }},
    {"GOLD", "Gold:", "Gold_Symbol", [] { return engine::Grouped(PoolCurrency64::GetGold()); }},
    {"BEST_SCORE", "Best Score:", "",
     [] { return engine::Grouped(PoolOnlinePottedTotalV16::ReadForCurrentAccount()); }},
    {"WINS", WinsRow, "", [] { return BeforeMoney(TransactionLedger::ReadAccountMatchStat("Wins")); }},
    {"LOSSES", LossesRow, "", [] { return BeforeMoney(TransactionLedger::ReadAccountMatchStat("Losses")); }},
    {"TROPHIES", "Trophies:", "Trohies", EarnedTrophies},
    {"COUNTRY", CountryRow, "", [] { return std::string(PlayerIdentity::ShownCountry().name); }},
    {"REGISTERED", "Registered:", "", AccountAge},
    {"TOTAL_TIME", "Total time spent:", "", ReferenceActivityTrackerV1::TotalTime},
    {"CONTINUOUS_DAYS", "Active days:", "", [] { return engine::Grouped(ReferenceActivityTrackerV1::ActiveDays()); }},
    {"ID", "ID:", "", EnsureAccountId},
};

} // namespace

void ProfileTab::Awake()
{
    AddRows();
    AddPicture();
    RefreshProfileData();
}

void ProfileTab::AddRows()
{
    constexpr float Above = 25, Below = 13; // the middles of the first row and of what would follow the last
    const float height = Pose().LocalRect().h, step = (height - Above - Below) / float(std::size(Rows));
    float y = height / 2 - Above;
    const auto write = [&](std::string name, const std::string& text, float left, float width, Color color) {
        return ui::Build(&Owner(), {std::move(name), ui::Label{text, 21, ui::Bold, color, Beginning(), {}, 14},
                                    ui::Centre{Side() * (left + width / 2), y, width, 40}})
            ->Get<ui::Text>();
    };
    for (const Row& row : Rows) {
        const bool isCountry = row.label == CountryRow, isId = &row == std::end(Rows) - 1;
        const std::string id = row.id;
        write("LABEL_" + id, row.label, LabelLeft, LabelWidth, isId ? Grey : engine::White);
        if (*row.icon)
            ui::Build(&Owner(),
                      {id + "_ICON", ui::Picture{Art + row.icon, {}, true}, ui::Centre{Side() * -320, y, 28, 28}});
        if (row.label == LevelRow) {
            values.push_back(AddLevelStar(y));
            y -= step;
            continue;
        }
        if (isCountry) AddCountrySelector(y);
        const float indent = isCountry ? CountryIndent : *row.icon ? 38.0f : 0.0f;
        values.push_back(write(id + "_VALUE", "", ValueLeft + indent, 550, isId ? Grey : engine::White));
        if (isCountry) countryName = values.back();
        values.back()->foreign = row.value == PlayerIdentity::Name;
        if (row.label == WinsRow || row.label == LossesRow) AddMatchMoney(y, row.label == WinsRow);
        y -= step;
    }
}

engine::Ref<ui::Text> ProfileTab::AddLevelStar(float y)
{
    constexpr float Size = 54, X = -316;
    const auto star = ui::Build(
        &Owner(), {"LEVEL STAR",
                   ui::Picture{Art + "Level Start", {}, true},
                   ui::Centre{Side() * X, y, Size, Size},
                   {{"LEVEL VALUE", ui::Label{"", 21, ui::Bold, engine::Black, engine::Anchor::MiddleCenter, {}, 12},
                     ui::Centre{0, -2, 32, 30}}}});
    return star->Child(0)->Get<ui::Text>();
}

void ProfileTab::AddPicture()
{
    const Ref<Object> content(&Owner());
    const float height = Pose().LocalRect().h, pictureY = height / 2 - 130;
    const float pictureX = Side() * 400;
    const auto face = ui::Build(
        content, {"OPEN MY SAVED AVATAR", ui::Press{"", "", openAvatar}, ui::Centre{pictureX, pictureY, 190, 190}});
    face->Get<ui::Image>()->color = engine::Clear;
    kit::AddClickSound(*face);
    kit::Board(face, "AVATAR GROUND", {0, 0, 190, 190}, Color::Hex(0x16305c));
    PoolAvatarHudView::TryAttach(
        ui::Build(face, {"MY PROFILE LIVE SAVED AVATAR", ui::Empty{}, ui::Centre{0, 0, 178, 178}}));
    kit::AddKey(content, "CREATE YOUR AVATAR LINK", "Create your avatar", {pictureX, pictureY - 135, 210, 46}, 19,
                openAvatar);
    kit::AddKey(content, "FACEBOOK PROFILE SETTINGS BUTTON V1", "FACEBOOK PROFILE",
                {pictureX, 58 - height / 2, 210, 46}, 19, [this] { FacebookDialog::Open(window); });
}

void ProfileTab::AddCountrySelector(float y)
{
    const auto flag = ui::Build(&Owner(), {"COUNTRY PICKER", ui::Box{{}, true}, ui::Centre{Side() * -265, y, 40, 28}});
    countryFlag = flag->Get<ui::Image>();
    flag->Add<ui::Button>()->OnClick([this] { ToggleCountryDropdown(); });
    kit::AddClickSound(*flag);
    const auto arrow = [&](const char* name, const char* sign, float x, int by) {
        kit::AddKey(&Owner(), name, sign, {Side() * x, y, 38, 38}, 22, [this, by] { StepCountry(by); });
    };
    const bool turned = Side() < 0;
    arrow("V14 ORIGINAL COUNTRY PREVIOUS", turned ? ">" : "<", -314, -1);
    arrow("V14 ORIGINAL COUNTRY NEXT", turned ? "<" : ">", -216, 1);
}

// Beside the flag, which closes it again.
void ProfileTab::ToggleCountryDropdown()
{
    if (countries) return countries->Close();
    countries = CountryList::Open(window, {Side() * 112, -40, 344, 470}, [this] { RefreshProfileData(); });
}

void ProfileTab::OnDisable()
{
    if (countries) countries->Close();
}

void ProfileTab::AddMatchMoney(float y, bool won)
{
    const auto made =
        ui::Build(&Owner(), {{won ? "WINS COINS ICON" : "LOSSES COINS ICON",
                              ui::Picture{Art + "Coins Symbol", {}, true}, ui::Centre{0, y, 26, 26}},
                             {won ? "WINS COINS VALUE" : "LOSSES COINS VALUE",
                              ui::Label{"", 21, ui::Bold, Color::Hex(won ? 0x2cac32 : 0xd83a27), Beginning()},
                              ui::Centre{0, y, 300, 40}}});
    matchMoney.push_back({won, values.back(), made[1]->Get<ui::Text>(), made[0]});
}

void ProfileTab::RefreshMatchMoney()
{
    const MatchMoneyStatsV3 totals = TransactionLedger::LoadMatchMoneyStatsV3();
    for (const MatchMoney& row : matchMoney) {
        row.amount->SetValue(row.won ? "+" + engine::Grouped(totals.wonNetCoins)
                                     : "-" + engine::Grouped(totals.lostNetCoins));
        const Rect count = row.count->Owner().transform.LocalRect();
        const Vec2 middle = row.count->Owner().transform.AnchoredPosition();
        const float end = middle.x + Side() * (row.count->PreferredWidth() - count.w / 2);
        row.coin->transform.SetAnchoredPosition({end + Side() * 24, middle.y});
        row.amount->Owner().transform.SetAnchoredPosition({end + Side() * (44 + 150), middle.y});
    }
}

void ProfileTab::StepCountry(int by)
{
    const auto all = PlayerIdentity::Countries();
    const int index = int(&PlayerIdentity::ShownCountry() - all.data()) + by;
    // At either end the one that is shown is taken: a new player may mean it.
    PlayerIdentity::ChooseCountry(all[size_t(std::clamp(index, 0, int(all.size()) - 1))]);
    RefreshProfileData();
}

void ProfileTab::RefreshProfileData()
{
    for (size_t i = 0; i < values.size(); ++i) values[i]->SetValue(Rows[i].value());
    RefreshMatchMoney();
    // As wide as the word itself: so it stands beside its flag whichever way it is written.
    const float width = countryName->PreferredWidth() + 4;
    countryName->Pose().SetSize({width, 40});
    countryName->Pose().SetAnchoredPosition(
        {Side() * (ValueLeft + CountryIndent + width / 2), countryName->Pose().AnchoredPosition().y});
    ZQOriginalFlags::Show(*countryFlag, PlayerIdentity::ShownCountry().code);
    if (countries) countries->ShowChosen();
}

void ProfileTab::Update()
{
    if (engine::Time::Unscaled() < nextRefresh) return;
    constexpr float RefreshEvery = 0.25f;
    nextRefresh = engine::Time::Unscaled() + RefreshEvery;
    RefreshProfileData();
}
