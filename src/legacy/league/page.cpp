/*
 * Puts a page for the device's own league over the server's league facts in the home, as a choice
 * among the looks. The page redraws itself from WeeklyLeagueRuntime, and its one key either
 * registers, with the fee booked by the server, or starts a match. While it lives it also feeds
 * the home's play row and greeting through static fields. Play leaves startedHere behind for the
 * match being built, and the listener added at the end of the file uses it to bring the result
 * back to the league.
 */
#include "legacy/league/page.h"

#include "avatars/avatar_packet.h"
#include "desk/home/host.h"
#include "desk/home/places.h"
#include "desk/home/play_row.h"
#include "device/doors.h"
#include "device/level_scenes.h"
#include "device/match_request.h"
#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "editing/choices.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/plate.h"
#include "legacy/league/local_league.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/match_events.h"
#include "match/layout/screen_layout.h"
#include "online/online_runtime.h"
#include "online/session/tournament_channel.h"

#include <array>

using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using ui::TopLeft;
using League = WeeklyLeagueRuntime;

namespace {

constexpr const char *Row = "League page", *Facts = "LEAGUE FACTS", *Own = "LOCAL LEAGUE";
constexpr Color Value = Color::Hex(0x5faeff), Good = Color::Hex(0x8cff9b), Bad = Color::Hex(0xff9b87),
                Later = Color::Hex(0xffbe78), Calm = Color::Hex(0xe1eeff);

bool startedHere = false; // the match that is being built

class LocalLeaguePage final : public engine::Component {
public:
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void Render();
    void Press();
    void Register();
    void Play();
    void Tell(const std::string& words, const Color& color);
    void TellWhatNext();

    // In the order of Labels in Awake and of shown in Render; a change to one needs the same
    // change in the others.
    std::array<Ref<ui::Text>, 7> values;
    std::array<Ref<ui::Text>, 5> table;
    Ref<ui::Text> rank, registered, status;
    Ref<Object> bar;
    // True from the request until the server's answer; Press does nothing meanwhile, so a double
    // press sends one request.
    bool isPaying = false;
    double nextRefresh = 0;
};

void LocalLeaguePage::Awake()
{
    constexpr float Width = desk::LeagueFacts.w, Margin = 24, Step = 28, PlaceStep = 25;
    const Ref<Object> page(&Owner());
    kit::Dress(*page, {23, {{0, Color::Hex(0x0e1a30)}, {1, Color::Hex(0x060b16)}}, Value.WithAlpha(0.4f), 1.6f});
    const auto line = [&](std::string name, std::string text, float y, Anchor side, const Color& color) {
        const auto label = ui::Label{std::move(text), 21, ui::Bold, color, side}.ShrinksTo(13);
        return ui::Build(page, {std::move(name), label, TopLeft{Margin, y, Width - 2 * Margin, Step}})->Get<ui::Text>();
    };
    constexpr std::array Labels{"Remaining Time:", "Total Prize Money:", "80% Payout Pool:", "This Week:", "Matches:",
                                "Score:",          "Wins / Losses:"};
    // A label and its value fill the same rectangle, one aligned left and the other right. The
    // seven rows start at 12, 40 and so on to 180 and end at 208, just above the separator.
    for (size_t i = 0; i < Labels.size(); ++i) {
        const float y = 12 + Step * float(i);
        line(Labels[i], Labels[i], y, Anchor::MiddleLeft, engine::White);
        values[i] = line(std::string(Labels[i]) + " VALUE", "", y, Anchor::MiddleRight, Value);
    }
    ui::Build(page, {"SEPARATOR", ui::Box{engine::White.WithAlpha(0.1f)}, TopLeft{Margin, 211, Width - 2 * Margin, 2}});
    line("TITLE", "LEADERBOARD - TOP 5", 216, Anchor::MiddleCenter, engine::White);
    const auto places =
        ui::Build(page, {"PLACES", ui::Empty{}, TopLeft{0, 245, Width, PlaceStep * float(table.size())}});
    places->Add<LayoutName>("PLACES");
    for (size_t i = 0; i < table.size(); ++i) {
        table[i] = line("PLACE", "", PlaceStep * float(i), Anchor::MiddleLeft, engine::White);
        // The line was built as a child of the page. Keeping its local pose makes its y count from
        // the top of PLACES, so the third row lands at 245 + 50 = 295.
        table[i]->Owner().SetParent(places, Object::Keep::LocalPose);
    }
    table[0]->foreign = true;
    const auto pair = [&](const char* label, float y) {
        line(label, label, y, Anchor::MiddleLeft, engine::White);
        return line(std::string(label) + " VALUE", "", y, Anchor::MiddleRight, Value);
    };
    rank = pair("Rank:", 374);
    registered = pair("Registered:", 400);
    status = line("STATUS", "", 431, Anchor::MiddleCenter, engine::White);
    // Twice the height that line gives, as the messages can be longer than one row.
    ui::Put(status->Owner(), TopLeft{Margin, 431, Width - 2 * Margin, 56});
    status->fontSize = 18;
    bar = kit::AddKey(page, "REGISTER PLAY BAR", "", ui::Centre{0, -240, Width - 2 * Margin, 66}, 26,
                      [this] { Press(); });
    page->Add<ScreenLayout>(ScreenLayout::League);
    TellWhatNext();
    // Comes last, because it writes into the texts and the key built above, whose caption is still
    // empty.
    Render();
}

void LocalLeaguePage::OnDestroy()
{
    DeskHost::leagueGreeting = nullptr;
    // The play row holds a function that points to this page, so it has to be dropped before the
    // page is gone.
    DeskPlayRow::ownLeague = {};
}

void LocalLeaguePage::TellWhatNext()
{
    Tell(League::IsRegistered() ? "Registered • Weekly score: " + std::to_string(League::Score())
                                : "Register once for the current week, then your 70-match schedule becomes active.",
         Calm);
}

void LocalLeaguePage::Update()
{
    // Often enough for the seconds of the remaining time, and it also picks up a new week without
    // being told.
    constexpr double RefreshEvery = 0.25;
    if (engine::Time::Real() < nextRefresh) return;
    nextRefresh = engine::Time::Real() + RefreshEvery;
    Render();
}

void LocalLeaguePage::Render()
{
    const bool isIn = League::IsRegistered();
    const int played = League::MatchesPlayed(), wins = League::Wins();
    // The one fee is the whole prize money: once registered the page shows 500 and 500 * 80 / 100
    // = 400, before that 0 and 0.
    const std::array<std::string, 7> shown{League::TimeLeft(),
                                           "G " + std::to_string(isIn ? League::EntryFeeGold : 0),
                                           "G " + std::to_string(League::PrizeGold()),
                                           League::RuleName(League::RuleLevel(League::Today())),
                                           std::to_string(played) + " / " + std::to_string(League::MaxMatchesPerWeek),
                                           std::to_string(League::Score()),
                                           std::to_string(wins) + " / " + std::to_string(played - wins)};
    for (size_t i = 0; i < shown.size(); ++i) values[i]->SetValue(shown[i]);
    for (const auto& place : table) place->SetValue("--"); // nobody else plays on this device
    // Replaces the dashes just written to the first row; shown[5] is the score.
    table[0]->SetValue("--.  " + engine::Preferences::GetString(prefs::PlayerName, "Player") + "  [" +
                       engine::ToUpper(PlayerIdentity::ShownCountry().code) + "]   " + shown[5]);
    rank->SetValue("--"); // against whom?
    registered->SetValue(isIn ? "1" : "0");
    const int ready = League::MatchesReady();
    kit::SetCaption(*bar, isIn ? "PLAY WEEKLY MATCH  •  " + std::to_string(ready) + " READY"
                               : "REGISTER FOR  G " + std::to_string(League::EntryFeeGold));
    // Before registration the key has to work whatever is ready, since it registers. It is not
    // locked during a payment; Press ignores it then.
    bar->Get<ui::Button>()->interactable = !isIn || ready > 0;
    // Set again at each refresh, so that the caption follows the registration; the row's key does
    // the same as the bar.
    DeskPlayRow::ownLeague = {isIn ? "PLAY" : "REGISTER", [this] { Press(); }};
    DeskHost::leagueGreeting =
        isIn ? "You're registered for this week's League. Press PLAY to start your next Weekly Match."
             : "Hello. Ready to play in the Vantrel Global Weekly League? Register for G 500 to play.";
}

void LocalLeaguePage::Tell(const std::string& words, const Color& color)
{
    status->SetValue(words);
    status->color = color;
}

void LocalLeaguePage::Press()
{
    if (isPaying) return;
    League::IsRegistered() ? Play() : Register();
    Render();
}

// The server books the fee, once a week: an answer that gets lost costs nothing when he asks again.
void LocalLeaguePage::Register()
{
    isPaying = true;
    // The answer may come after the page was closed, so the page is held by a Ref that can be
    // tested instead of by a bare pointer.
    const auto finish = [self = Ref<LocalLeaguePage>(this)](const std::string& trouble) {
        // Stands ahead of the test for the page: once the fee is booked the registration must be
        // stored, even if the page is gone.
        if (trouble.empty()) League::Register();
        if (!self) return;
        self->isPaying = false;
        self->Tell(trouble.empty() ? "Registered successfully." : trouble, trouble.empty() ? Good : Bad);
        self->Render();
    };
    const auto online = PoolOnlineRuntime::Ensure();
    // The account comes first and the fee only after it. Both ways end in finish, which allows
    // presses again.
    online->tournaments.EnsureLegendTournamentAccount([=](bool isReady, const std::string& reason) {
        if (!isReady) return finish(reason);
        online->tournaments.SendLegendTournamentRequest(
            request::EnterDeviceLeague, "{}", [=](const std::string&, const std::string& error) { finish(error); });
    });
}

void LocalLeaguePage::Play()
{
    // Asked before any setting of the match is written, so a refusal leaves them all as they were.
    if (const std::string trouble = League::BeginMatch(); !trouble.empty()) return Tell(trouble, Later);
    const int level = League::RuleLevel(League::Today());
    MatchRequest::WriteAgainstComputer();
    PoolAvatarSyncBridge::SetOpponentPayload("");
    // Odd levels have aim assist and store 0, even ones store 1: level 3 gives 0, level 4 gives 1.
    VRXPrefsV1::SetInt(prefs::MatchControlMode, !League::UsesAimAssist(level));
    VRXPrefsV1::SetInt(prefs::LeagueReturn, 1);
    startedHere = LaunchLevelScene(level);
}

// Goes by what it finds in each room, so calling it again with the same choice builds no second
// page. The server's facts are only hidden and can come back; the own page is destroyed, which
// also clears its static fields.
void Show(bool own)
{
    for (const auto& room : engine::FindObjects("DESK LEAGUE", true)) {
        if (const auto facts = room->Find(Facts)) facts->SetActive(!own);
        const auto there = room->Find(Own);
        if (own && !there)
            ui::Build(room, {Own, ui::Box{}, ui::Centre(desk::LeagueFacts)})->Add<LocalLeaguePage>();
        else if (!own && there)
            engine::Destroy(there);
    }
}

} // namespace

void AddLeagueLook()
{
    Choice page{Row, "صفحة الدوري", {"Server", "This device"}, [] {
                    return !engine::FindObjects("DESK LEAGUE", true).empty();
                }};
    page.set = [](int which) { Show(which == 1); };
    Choices::Looks().Add(page);

    if (const auto build = Doors::buildHome)
        Doors::buildHome = [build](PoolAppBootstrap& app) { // the choice holds for the next home, too
            // The earlier builder runs first, because Show can only change rooms that already
            // stand.
            const auto home = build(app);
            Show(Choices::Looks().Chosen(Row) == 1);
            return home;
        };
    Doors::matchBuilt.Always([](GameRebuildBootstrap& match) {
        // This runs for each match that is built. Taking the mark and clearing it in one go gives
        // the listener to the match that Play started and keeps a later one from inheriting it.
        if (!std::exchange(startedHere, false)) return;
        // Whatever winner is not the player counts as a loss.
        match.events.matchOver.Always(
            [](MatchTurn winner, const std::string&) { League::RecordMatchResult(winner == MatchTurn::Player); });
    });
}
