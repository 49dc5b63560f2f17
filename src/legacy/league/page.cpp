#include "legacy/league/page.h"

#include "GameRebuild/layout/screen_layout.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/match/match_events.h"
#include "Online/online_runtime.h"
#include "Online/session/player_identity.h"
#include "Online/session/tournament_channel.h"
#include "app/doors.h"
#include "app/level_scenes.h"
#include "app/match_request.h"
#include "app/pref_keys.h"
#include "app/prefs.h"
#include "author/tools/choices.h"
#include "desk/home/places.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/plate.h"
#include "legacy/league/local_league.h"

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
                Later = Color::Hex(0xffbe78);

bool startedHere = false; // the match that is being built

class LocalLeaguePage final : public engine::Component {
public:
    void Awake() override;
    void Update() override;

private:
    void Render();
    void Press();
    void Register();
    void Play();
    void Tell(const std::string& words, const Color& color);

    std::array<Ref<ui::Text>, 7> values;
    std::array<Ref<ui::Text>, 5> table;
    Ref<ui::Text> status;
    Ref<Object> bar;
    bool isPaying = false;
    double nextRefresh = 0;
};

void LocalLeaguePage::Awake()
{
    constexpr float Width = desk::LeagueFacts.w, Margin = 24, Step = 32;
    const Ref<Object> page(&Owner());
    kit::Dress(*page, {23, {{0, Color::Hex(0x0e1a30)}, {1, Color::Hex(0x060b16)}}, Value.WithAlpha(0.4f), 1.6f});
    const auto line = [&](std::string name, std::string text, float y, Anchor side, const Color& color) {
        const ui::Label label{std::move(text), 21, ui::Bold, color, side, {}, 13};
        return ui::Build(page, {std::move(name), label, TopLeft{Margin, y, Width - 2 * Margin, Step}})->Get<ui::Text>();
    };
    constexpr std::array Labels{"Remaining Time:", "Total Prize Money:", "80% Payout Pool:", "This Week:", "Matches:",
                                "Score:",          "Wins / Losses:"};
    for (size_t i = 0; i < Labels.size(); ++i) {
        const float y = 16 + Step * float(i);
        line(Labels[i], Labels[i], y, Anchor::MiddleLeft, engine::White);
        values[i] = line(std::string(Labels[i]) + " VALUE", "", y, Anchor::MiddleRight, Value);
    }
    line("TITLE", "LEADERBOARD - TOP 5", 256, Anchor::MiddleCenter, engine::White);
    for (size_t i = 0; i < table.size(); ++i)
        table[i] = line("PLACE", "", 290 + 28 * float(i), Anchor::MiddleLeft, engine::White);
    table[0]->foreign = true;
    status = line("STATUS", "", 440, Anchor::MiddleCenter, engine::White);
    bar = kit::AddKey(page, "REGISTER PLAY BAR", "", ui::Centre{0, -240, Width - 2 * Margin, 66}, 26,
                      [this] { Press(); });
    page->Add<ScreenLayout>(ScreenLayout::League);
    Render();
}

void LocalLeaguePage::Update()
{
    constexpr double RefreshEvery = 0.25;
    if (engine::Time::Real() < nextRefresh) return;
    nextRefresh = engine::Time::Real() + RefreshEvery;
    Render();
}

void LocalLeaguePage::Render()
{
    const bool isIn = League::IsRegistered();
    const int played = League::MatchesPlayed(), wins = League::Wins();
    const std::array<std::string, 7> shown{League::TimeLeft(),
                                           "G " + std::to_string(isIn ? League::EntryFeeGold : 0),
                                           "G " + std::to_string(League::PrizeGold()),
                                           League::RuleName(League::RuleLevel(League::Today())),
                                           std::to_string(played) + " / " + std::to_string(League::MaxMatchesPerWeek),
                                           std::to_string(League::Score()),
                                           std::to_string(wins) + " / " + std::to_string(played - wins)};
    for (size_t i = 0; i < shown.size(); ++i) values[i]->SetValue(shown[i]);
    for (const auto& place : table) place->SetValue("--"); // nobody else plays on this device
    table[0]->SetValue("--.  " + engine::Preferences::GetString(prefs::PlayerName, "Player") + "  [" +
                       engine::ToUpper(PlayerIdentity::ShownCountry().code) + "]   " + shown[5]);
    kit::SetCaption(*bar, isIn ? "PLAY" : "REGISTER FOR  G " + std::to_string(League::EntryFeeGold));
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
    const auto finish = [self = Ref<LocalLeaguePage>(this)](const std::string& trouble) {
        if (trouble.empty()) League::Register();
        if (!self) return;
        self->isPaying = false;
        self->Tell(trouble.empty() ? "Registered successfully." : trouble, trouble.empty() ? Good : Bad);
        self->Render();
    };
    const auto online = PoolOnlineRuntime::Ensure();
    online->tournaments.EnsureLegendTournamentAccount([=](bool isReady, const std::string& reason) {
        if (!isReady) return finish(reason);
        online->tournaments.SendLegendTournamentRequest(
            "enterDeviceLeague", "{}", [=](const std::string&, const std::string& error) { finish(error); });
    });
}

void LocalLeaguePage::Play()
{
    if (const std::string trouble = League::BeginMatch(); !trouble.empty()) return Tell(trouble, Later);
    const int level = League::RuleLevel(League::Today());
    MatchRequest{}.Write(); // against the computer, whoever played here before
    VRXPrefsV1::SetInt(prefs::MatchControlMode, !League::UsesAimAssist(level));
    VRXPrefsV1::SetInt(prefs::LeagueReturn, 1);
    startedHere = LaunchLevelScene(level);
}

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
            const auto home = build(app);
            Show(Choices::Looks().Chosen(Row) == 1);
            return home;
        };
    Doors::matchBuilt.Always([](GameRebuildBootstrap& match) {
        if (!std::exchange(startedHere, false)) return;
        match.events.matchOver.Always(
            [](MatchTurn winner, const std::string&) { League::RecordMatchResult(winner == MatchTurn::Player); });
    });
}
