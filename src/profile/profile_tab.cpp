/*
 * Fills the player info page: a grid of cells built from the table `Rows`, and beside it the
 * player's room with the avatar and two buttons. `Awake` builds everything once, and
 * `RefreshProfileData` then writes the current values into the texts four times a second while the
 * page is updated, and at once after a change of country. `values` runs parallel to `Rows`, so
 * both must keep the same order and length. Positions are given in pixels of the sheet from the
 * side where reading begins, and `Place` mirrors them for languages read from the right.
 */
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
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/looks.h"
#include "kit/surface.h"
#include "languages/language_selector.h"
#include "lobby/room_pictures.h"
#include "online/online_runtime.h"
#include "online/session/connection.h"
#include "profile/country_list.h"
#include "profile/facebook_dialog.h"
#include "profile/profile_sheet.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <cmath>

using engine::Color;
using engine::Object;
using engine::Preferences;
using engine::Ref;
using engine::Vec2;
using profile::Pixel;

namespace {

constexpr float CellWidth = 488, CellHeight = 111, ValueY = 76; // pixels of the sheet
constexpr Color Grey = Color::Hex(0x828282), LabelColor = Color::Hex(0xb4d1fb);
// These labels have names because rows are recognised by comparing the pointers, not the letters.
// The table and the comparisons must use the same constant; an equal text written out again might
// not match.
constexpr const char *LevelRow = "Level:", *CountryRow = "Current location:", *WinsRow = "Wins:",
                     *LossesRow = "Losses:";
const std::string Art = "vantrelglobal/Texture2D/";

// Arabic and Kurdish read the page from the right: what stands at the left goes there, and points the other way.
bool FromRight() { return VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl(); }
engine::Anchor Beginning() { return FromRight() ? engine::Anchor::MiddleRight : engine::Anchor::MiddleLeft; }
// `x` from where lines begin, in something that wide; `y` is the middle. All in pixels of the sheet.
ui::TopLeft Place(float x, float y, float w, float h, float room = CellWidth)
{
    // A label at x = 22, y = 31, 458 wide and 56 high gets its top at 31 - 28 = 3. Its left edge
    // is 22, or 488 - 22 - 458 = 8 when read from the right. `room` has to be the width of the
    // parent, or the mirrored place is off.
    return kit::Sheet{Pixel}(FromRight() ? room - x - w : x, y - h / 2, w, h);
}

std::string BeforeMoney(int64_t matches)
{
    const std::string count = engine::Grouped(matches);
    // The slash stands between the number of matches and the coins, which `RefreshMatchMoney` puts
    // behind it. Read from the right, the coins are on the left, and so is the slash.
    return FromRight() ? "/  " + count : count + "  /";
}

std::string EarnedTrophies() { return std::to_string(PoolPlayerCardStatsV1::BuildLocal().trophiesWon); }

// One line of the page: what it is called, the picture before the value, and the value now.
struct Row {
    const char *id, *label, *icon; // the first: for layouts, in every language
    // A plain function pointer, so the lambdas in the table can capture nothing and fetch the
    // value anew at each call.
    std::string (*value)();
};

std::string AccountAge()
{
    // Reckoned from the server's time, not from the device's clock.
    const std::string age = PoolRegistrationAgeV1::Format(PoolOnlineRuntime::Ensure()->connection.ServerNowMs());
    return age == PoolRegistrationAgeV1::Unknown ? "Recently" : age;
}

// The order decides the place on the page: even indices go into the first column, odd ones into
// the second. The account ID has to stay last, since `AddRows` knows it by its position.
const Row Rows[] = {
    {"NICKNAME", "Nick:", "", PlayerIdentity::Name},
    {"LEVEL", LevelRow, "", [] { return std::to_string(PoolAccountLevelProgression::ResolveAccountLevel()); }},
    {"WINNINGS", "Winnings:", "Winning symbol",
     [] { return engine::Grouped(PoolLevelAccessRequirements::GetWinnerBalance()); }},
    {"COINS", "Coins:", "Coins Symbol", [] { return engine::Grouped(PoolCurrency64::GetCoins()); }},
    {"GOLD", "Gold:", "Gold_Symbol", [] { return engine::Grouped(PoolCurrency64::GetGold()); }},
    {"BEST_SCORE", "Pocketed Balls:", "",
     [] { return engine::Grouped(PoolOnlinePottedTotalV16::ReadForCurrentAccount()); }},
    {"WINS", WinsRow, "", [] { return BeforeMoney(TransactionLedger::ReadAccountMatchStat("Wins")); }},
    {"LOSSES", LossesRow, "", [] { return BeforeMoney(TransactionLedger::ReadAccountMatchStat("Losses")); }},
    {"TROPHIES", "Trophies:", "Trohies", EarnedTrophies},
    {"COUNTRY", CountryRow, "", [] { return std::string(PlayerIdentity::ShownCountry().name); }},
    {"REGISTERED", "Registered:", "", AccountAge},
    {"TOTAL_TIME", "Total time spent:", "", ReferenceActivityTrackerV1::TotalTime},
    {"CONTINUOUS_DAYS", "Active days:", "", [] { return engine::Grouped(ReferenceActivityTrackerV1::ActiveDays()); }},
    {"ACCOUNT_ID", "ID:", "", EnsureAccountId},
};

} // namespace

void ProfileTab::Awake()
{
    // The rows come first because the refresh writes through `values` and `countryFlag`, which
    // they set.
    AddRows();
    AddPicture();
    RefreshProfileData();
}

// In pairs, as they are read.
void ProfileTab::AddRows()
{
    constexpr float Indent = 22, AfterIcon = 74;
    for (size_t i = 0; i < std::size(Rows); ++i) {
        const Row& row = Rows[i];
        const bool isCountry = row.label == CountryRow, isId = &row == std::end(Rows) - 1;
        const std::string id = row.id;
        // `i / 2` is a whole-number division and gives the line. The country, index 9, lands at x
        // = 24 + 502 = 526 and y = 218.5 + 4 * 122.5 = 708.5. The 1416 is the width of the window
        // in pixels of the sheet, 1106 / 0.78125, rounded.
        const Ref<Object> cell = ui::Build(
            &Owner(), {"CELL_" + id, ui::Empty{},
                       Place(24 + 502 * float(i % 2), 218.5f + 122.5f * float(i / 2), CellWidth, CellHeight, 1416)});
        kit::Look board = kit::looks::Board;
        board.colors = Color::Hex(0x0a1636).WithAlpha(0.66f);
        kit::Wear(*cell, board)->isTarget = false;
        const auto write = [&](std::string name, const std::string& text, float x, float y, float size, Color color) {
            return ui::Build(cell, {std::move(name), kit::Words(text, size, Beginning(), color),
                                    Place(x, y, CellWidth - x - 8, 56)})
                ->Get<ui::Text>();
        };
        write("LABEL_" + id, row.label, Indent, 31, 28, isId ? Grey : LabelColor);
        if (*row.icon) ui::Build(cell, {id + "_ICON", ui::Fitted(Art + row.icon), Place(Indent, ValueY, 40, 40)});
        // The level is written in a star instead of a line of text. Its text still goes into
        // `values` here, before the loop moves on, or the later values would slip into the wrong
        // cells.
        if (row.label == LevelRow) {
            values.push_back(AddLevelStar(cell));
            continue;
        }
        if (isCountry) AddCountrySelector(cell);
        // The country's name begins at 246, since the second arrow beside the flag reaches to 199
        // - 40 + 74 = 233. Other values begin after their icon, or at the indent when they have
        // none.
        values.push_back(write(id + "_VALUE", "",
                               isCountry   ? 246
                               : *row.icon ? AfterIcon
                                           : Indent,
                               ValueY, isCountry ? 34 : 38, isId ? Grey : engine::White));
        values.back()->foreign = row.value == PlayerIdentity::Name;
        // Has to follow the `push_back` above: `AddMatchMoney` takes the last of `values` as the
        // number of matches.
        if (row.label == WinsRow || row.label == LossesRow) AddMatchMoney(cell, row.label == WinsRow);
    }
}

engine::Ref<ui::Text> ProfileTab::AddLevelStar(Ref<Object> cell)
{
    const auto star = ui::Build(cell, {"LEVEL STAR", ui::Fitted(Art + "Level Start"), Place(366, 55, 104, 104)});
    return ui::Build(star, {"LEVEL VALUE", ui::Label{"", 42 * Pixel, ui::Bold, engine::Black}.ShrinksTo(20),
                            ui::Centre{0, -2, 62 * Pixel, 60 * Pixel}})
        ->Get<ui::Text>();
}

// The room in which the player plays, and the picture that others see.
void ProfileTab::AddPicture()
{
    constexpr float Width = 364;
    const auto room = ui::Build(&Owner(), {"ROOM", ui::Empty{}, Place(1028, 586, Width, 846, 1416)});
    // Picked once, while the page is built; the regular refresh leaves the room as it is.
    const int level = rules::NearestVenue(PoolLevelAccessRequirements::ResolveHighestPlayableLevel());
    // Light stays at 0.85 up to the middle of the picture, where the step is still 0, and then
    // falls smoothly: 0.575 at y = 0.75 and 0.3 at y = 1.
    const auto shade = [](Vec2 at) {
        const float light = engine::Lerp(0.85f, 0.3f, engine::SmoothStep(0, 1, (at.y - 0.5f) * 2));
        return Color(light, light, light);
    };
    kit::AddSurface(
        room, "ROOM PICTURE", ui::Fill{},
        {.picture = engine::Assets::Texture(home::PathOfRoom(level) + "_MenuImage"), .radius = 20, .light = shade});
    kit::AddRim(room, ui::Fill{}, 20, 3);

    // Inside the room its own width is passed for mirroring. The face has 28 pixels free on both
    // sides, 28 + 308 + 28 = 364, so it stays centred in either direction.
    const auto face =
        ui::Build(room, {"OPEN MY SAVED AVATAR", ui::Press{"", "", openAvatar}, Place(28, 182, 308, 308, Width)});
    kit::Wear(*face, {.radius = 18, .colors = Color::Hex(0x2a5bb0)});
    kit::AddClickSound(*face);
    // As wide as the rim drawn around the face below, so that the avatar ends where the rim
    // begins.
    constexpr float Inside = 5 * Pixel;
    PoolAvatarHudView::TryAttach(
        ui::Build(face, {"MY PROFILE LIVE SAVED AVATAR", ui::Empty{}, ui::Fill{Inside, Inside, Inside, Inside}}));
    kit::AddRim(face, ui::Fill{}, 18, 5);
    ui::Build(room, {{"CREATE YOUR AVATAR LINK",
                      kit::Button("Create your avatar", openAvatar, kit::Style::Blue, std::round(34 * Pixel)),
                      Place(24, 670, 316, 92, Width)},
                     {"FACEBOOK PROFILE SETTINGS BUTTON V1",
                      kit::Button(
                          "FACEBOOK PROFILE", [this] { FacebookDialog::Open(window); }, kit::Style::Dark,
                          std::round(32 * Pixel)),
                      Place(24, 776, 316, 92, Width)}});
}

void ProfileTab::AddCountrySelector(Ref<Object> cell)
{
    // The three keys lie side by side without overlapping: the first arrow from 15 to 89, the flag
    // from 91 to 157, the second arrow from 159 to 233.
    const auto flag = ui::Build(cell, {"COUNTRY PICKER", ui::Box{{}, ui::Touchable}, Place(91, 75, 66, 44)});
    // Kept for `RefreshProfileData`, which uses it without a check, so the table can't do without
    // its country row.
    countryFlag = flag->Get<ui::Image>();
    flag->Add<ui::Button>()->OnClick([this] { ToggleCountryDropdown(); });
    kit::AddClickSound(*flag);
    const auto arrow = [&](const char* name, float x, int by) {
        const auto key = ui::Build(
            cell, {name, ui::Press{"", "", [this, by] { StepCountry(by); }}, Place(x - 40, 75, 74, CellHeight / 2)});
        key->Get<ui::Image>()->color = engine::Clear;
        const auto picture = ui::Build(key, {"ARROW", ui::Picture{"VRXMobileApkTour16V355052/tutorialNextButton"},
                                             ui::Centre{0, 0, 68 * Pixel, 51 * Pixel}});
        // A negative scale turns the picture round. Read from the right, both arrows change sides
        // and direction, while `by` keeps its meaning: 1 is still the next country.
        picture->transform.SetLocalScale({FromRight() ? -float(by) : float(by), 1, 1});
        key->Get<ui::Button>()->graphic = picture->Get<ui::Image>();
        kit::AddClickSound(*key);
    };
    arrow("V14 ORIGINAL COUNTRY PREVIOUS", 55, -1);
    arrow("V14 ORIGINAL COUNTRY NEXT", 199, 1);
}

// Beside the flag, which closes it again.
void ProfileTab::ToggleCountryDropdown()
{
    // `countries` isn't reset here after a choice or a close, so this test relies on the handle
    // turning empty once its object is destroyed.
    if (countries) return countries->Close();
    // The list hangs on the window, not on this page, and is placed from the window's middle; read
    // from the right, it moves to the other side.
    countries =
        CountryList::Open(window, {FromRight() ? 344.0f : -344.0f, -40, 344, 470}, [this] { RefreshProfileData(); });
}

void ProfileTab::OnDisable()
{
    // As a child of the window, the list would otherwise stay open over the next tab.
    if (countries) countries->Close();
}

void ProfileTab::AddMatchMoney(Ref<Object> cell, bool won)
{
    const auto made = ui::Build(
        cell,
        {{won ? "WINS COINS ICON" : "LOSSES COINS ICON", ui::Fitted(Art + "Coins Symbol"), Place(0, ValueY, 40, 40)},
         {won ? "WINS COINS VALUE" : "LOSSES COINS VALUE",
          kit::Words("", 38, Beginning(), Color::Hex(won ? 0x2cac32 : 0xff6a55)), Place(0, ValueY, 300, 56)}});
    // `made` has the icon at 0 and the text at 1, while the struct wants number, amount and coin
    // in that order.
    matchMoney.push_back({won, values.back(), made[1]->Get<ui::Text>(), made[0]});
}

void ProfileTab::RefreshMatchMoney()
{
    const MatchMoneyStatsV3 totals = TransactionLedger::LoadMatchMoneyStatsV3();
    for (const MatchMoney& row : matchMoney) {
        row.amount->SetValue(row.won ? "+" + engine::Grouped(totals.wonNetCoins)
                                     : "-" + engine::Grouped(totals.lostNetCoins));
        // The measured width is in units of the canvas, and dividing by `Pixel` turns it into
        // pixels of the sheet. A number 100 pixels wide gives 22 + 100 + 10 = 132: the coin stands
        // there, and the amount begins at 178 with 488 - 132 - 54 = 302 left, which ends 8 short
        // of the cell's edge.
        const float end = 22 + row.count->PreferredWidth() / Pixel + 10;
        ui::Put(*row.coin, Place(end, ValueY, 40, 40));
        ui::Put(row.amount->Owner(), Place(end + 46, ValueY, CellWidth - end - 54, 56));
    }
}

void ProfileTab::StepCountry(int by)
{
    const auto all = PlayerIdentity::Countries();
    // Signed on purpose of the step back: from the first country it gives -1, which the clamp
    // below turns into 0 before the cast to `size_t`.
    const int index = int(&PlayerIdentity::ShownCountry() - all.data()) + by;
    // At either end the one that is shown is taken: a new player may mean it.
    PlayerIdentity::ChooseCountry(all[size_t(std::clamp(index, 0, int(all.size()) - 1))]);
    RefreshProfileData();
}

void ProfileTab::RefreshProfileData()
{
    // The numbers of matches must be written before `RefreshMatchMoney`, which measures them to
    // place the coins.
    for (size_t i = 0; i < values.size(); ++i) values[i]->SetValue(Rows[i].value());
    RefreshMatchMoney();
    ZQOriginalFlags::Show(*countryFlag, PlayerIdentity::ShownCountry().code);
    // The country may have been changed with the arrows while the list is open, so its colours are
    // brought up to date too.
    if (countries) countries->ShowChosen();
}

void ProfileTab::Update()
{
    // `OnEnable` sets `nextRefresh` to 0, so a page that is shown again is refreshed at its first
    // update and not up to a quarter of a second later.
    if (engine::Time::Unscaled() < nextRefresh) return;
    constexpr float RefreshEvery = 0.25f;
    nextRefresh = engine::Time::Unscaled() + RefreshEvery;
    RefreshProfileData();
}
