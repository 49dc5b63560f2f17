#include "tournaments/league/service.h"

#include "device/wallet.h"
#include "engine/core/time.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "online/session/connection.h"
#include "online/session/tournament_channel.h"

#include <algorithm>
#include <cstdio>

using engine::Time;
using Service = LegendWeeklyLeagueService;

namespace {

constexpr double PollEvery = 5;

PoolOnlineRuntime& Online() { return *PoolOnlineRuntime::Ensure(); }

} // namespace

engine::Ref<Service> Service::Ensure()
{
    static engine::Ref<Service> service;
    if (service) return service;
    const auto object = engine::Object::Create("Legend Weekly League - Server State");
    object->KeepAcrossLoads();
    return service = object->Add<Service>();
}

void Service::Awake()
{
    events = Online().tournaments.LegendTournamentEvent.Subscribe(this,
                                                                  [this](const std::string& event, const std::string&) {
                                                                      if (event == news::LeagueChanged) nextPoll = 0;
                                                                  });
}

void Service::SetRoomVisible(bool visible)
{
    roomVisible = visible;
    if (visible) Refresh();
}

void Service::SetBoardVisible(bool visible)
{
    boardVisible = visible;
    if (visible) Refresh();
}

std::string Service::LocalId() const { return Online().tournaments.LegendTournamentPublicId(); }

std::string Service::TimeLeft() const
{
    if (!data) return "—";
    const auto seconds = std::max<int64_t>(data->endsAt - Online().connection.UnixNowMs(), 0) / 1000;
    char text[40];
    std::snprintf(text, sizeof text, "%dd %02d:%02d:%02d", int(seconds / 86'400), int(seconds / 3600 % 24),
                  int(seconds / 60 % 60), int(seconds % 60));
    return text;
}

void Service::Update()
{
    if (searching && Online().match.IsWeeklyLeagueMatch()) {
        searching = false; // somebody has been found
        Changed.Raise();
    }
    if ((roomVisible || boardVisible || searching) && !busy && Time::Real() >= nextPoll) Refresh();
}

void Service::Ask(const std::string& operation, const std::string& payload, Done done, Done failed, bool isWish)
{
    nextPoll = Time::Real() + PollEvery;
    const auto send = [=](bool isReady, const std::string& reason) {
        if (!isReady) return failed(reason);
        Online().tournaments.SendLegendTournamentRequest(operation, payload,
                                                         [=](const std::string& answer, const std::string& error) {
                                                             return error.empty() ? done(answer) : failed(error);
                                                         });
    };
    Online().tournaments.EnsureLegendTournamentAccount(send, isWish);
}

// Looking neither locks the buttons nor overtakes a wish.
void Service::Refresh()
{
    if (asking) return;
    asking = true;
    Ask(
        request::League, R"({"limit":300,"sequence":)" + std::to_string(data ? data->edition : -1) + "}",
        [this](const std::string& answer) {
            asking = false;
            if (busy) return; // what was asked for meanwhile says more
            if (!Take(answer)) return Report("Invalid weekly league data.");
            Report(Time::Real() < wordsStayUntil ? status : "");
        },
        [this](const std::string& reason) {
            asking = false;
            Report(reason);
        },
        false);
}

bool Service::Take(const std::string& answer)
{
    auto league = engine::FromJson<WeeklyLeague>(answer);
    if (league && !league->rows && data && data->edition == league->edition) league->rows = data->rows;
    if (!league || !league->rows) return false;
    searching = league->searching;
    data = std::move(*league);
    return true;
}

void Service::Report(const std::string& trouble)
{
    status = trouble;
    Changed.Raise();
}

void Service::Act(const std::string& operation, Done done)
{
    busy = true;
    Report("");
    const auto finish = [this](const std::string& trouble) {
        busy = entering = false;
        nextPoll = 0;
        if (!trouble.empty()) wordsStayUntil = Time::Real() + PollEvery; // or the next look would wipe them at once
        Report(trouble);
    };
    Ask(
        operation, "{}",
        [=](const std::string& answer) {
            done(answer);
            finish("");
        },
        finish);
}

std::string Service::EntryStatus() const
{
    // Where another device has the account, this key is the wish that brings it back.
    const bool mayAsk = Online().tournaments.LegendTournamentAccountReady() || Online().account.IsSentAway();
    if (!data || !mayAsk) return "Connecting to Weekly League…";
    if (!data->enabled) return "Weekly League is disabled in Zuve Rade.";
    if (PoolCurrency64::GetCoins() < data->entryFee)
        return "Not enough Coins. Entry fee: " + std::to_string(data->entryFee) + ".";
    if (data->maxMatches > 0 && data->own && data->own->played >= data->maxMatches)
        return "Weekly match limit reached.";
    return "";
}

bool Service::CanEnter() const
{
    return !busy && !searching && !(data && data->playing) && !Online().match.HasActiveMatch() && EntryStatus().empty();
}

void Service::Enter()
{
    if (!CanEnter()) return;
    entering = true;
    Act(request::JoinLeague, [this](const std::string& answer) { Take(answer); });
}

void Service::CancelSearch()
{
    if (!searching || busy) return;
    searching = false; // should the server not agree, its next answer says so
    Act(request::LeaveLeague, [](const std::string&) {});
}
