#include "server/game_server.h"

#include "engine/data/log.h"
#include "server/addresses/groups.h"
#include "server/store/schema.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <sstream>

namespace server {

namespace {

std::string DatabaseFile(const std::string& folder)
{
    std::filesystem::create_directories(folder);
    return folder + "/server.db";
}

Database& Prepared(Database& database)
{
    PrepareTables(database);
    return database;
}

struct CommandLine {
    const char *words, *effect;
};
constexpr CommandLine Commands[] = {
    {"bots on|off", "seat bots, or let every search wait for a person"},
    {"start on|off", "off: matches are found but never announced as started"},
    {"update on|off", "on: every phone is told that it must be updated"},
    {"tickets on|off", "off: requests for a socket ticket get status 429"},
    {"hurry N", "cups wait so many times less, for players, rounds and the matches of bots"},
    {"week MINUTES", "a week of the league takes only so long"},
    {"win NAME", "end a player's match in his favour"},
    {"fee LEVEL COINS", "another entry fee for one level; phones show it within ten seconds"},
    {"build ID|all", "phones with another build are told to get the latest version"},
    {"delay MS", "hold every answer back for so long"},
    {"drop", "cut all links now"},
    {"drop NAME", "cut the link of one player"},
    {"ban NAME", "shut one player out; \"unban NAME\" lets him in again"},
    {"push NAME JSON", "send any message to one player"},
};

// The levels' prices, for those who are connected.
PoolOnlinePacket NewsOf(const Economy& economy)
{
    PoolOnlinePacket packet;
    packet.type = "levelEconomy";
    packet.val = engine::ToJson(economy.All());
    return packet;
}

} // namespace

GameServer::GameServer(const Place& place, Clock::Source time, Clock::Source steady)
    : database(DatabaseFile(place.data)), clock(std::move(time), std::move(steady)), catalog(place.assets),
      accounts(Prepared(database), clock), signIns(database, accounts, catalog, clock, place.testSignIn),
      economy(database), sessions(accounts, signIns, catalog, clock), history(database, sessions, clock),
      matches(database, accounts, catalog, economy, sessions, clock),
      cups(database, accounts, sessions, matches, history, clock),
      league(database, accounts, sessions, matches, history, clock), queue(accounts, economy, sessions, matches, clock),
      rematches(sessions, matches, accounts, clock), rankings(database, accounts, sessions, history, clock),
      claims(accounts, history, clock), trophies(accounts, sessions, history, clock),
      winnings(database, accounts, sessions, history, clock), slots(accounts, winnings, clock),
      wheel(accounts, catalog, sessions, winnings, history), pass(accounts, sessions, history, clock),
      levelRewards(accounts, sessions, history), sales(accounts, catalog, history, clock),
      reports(database, accounts, signIns, matches, clock), addresses(signIns, accounts)
{
    OpenSignIns(addresses, signIns, sessions, relay);
    OpenLists(addresses, economy, queue, rankings, clock, allowedBuild);
    OpenRewards(addresses, claims, slots, wheel, pass, levelRewards);
    OpenShop(addresses, sales, matches);
    OpenReports(addresses, reports, place.data + "/client-reports.txt");
    OpenFiles(addresses, accounts, place.assets, place.data + "/updates");

    sessions.arrived = [this](const std::string& userId, bool newLink) {
        matches.Arrived(userId, newLink);
        cups.Arrived(userId);
        if (newLink) sessions.Send(userId, NewsOf(economy));
    };
    sessions.left = [this](const std::string& userId) {
        matches.Left(userId);
        queue.Leave(userId);
        clock.In(0, [this, userId] { // tried again when the disk refuses: the fee comes back
            if (!sessions.IsOnline(userId)) league.StopSearch(userId);
        });
    };
    sessions.isPlaying = [this](const std::string& id) { return matches.IsPlaying(id) || cups.IsAtTable(id); };
    matches.stopSearches = [this](const std::string& userId) {
        queue.Leave(userId);
        league.StopSearch(userId);
    };
    queue.isBusy = [this](const std::string& id) { return cups.MayBeCalled(id) || league.IsSearching(id); };
    rematches.isBusy = queue.isBusy;
    cups.isBusy = [this](const std::string& id) { return league.IsSearching(id); };
    league.isBusy = [this](const std::string& id) { return cups.MayBeCalled(id); };
    auto rows = database.Select("SELECT value FROM settings WHERE name = 'latest_ms'");
    if (rows.Next()) clock.NeverBefore(std::strtoll(rows.Text(0).c_str(), nullptr, 10));
    RememberTime();
    clock.Every(10, [this] { RememberTime(); });
    database.WaitNoLongerThan(std::chrono::milliseconds(200));
}

// A machine whose clock was set back meanwhile must not make the stamps run backwards.
void GameServer::RememberTime()
{
    database.Run("INSERT INTO settings (name, value) VALUES ('latest_ms', ?1) "
                 "ON CONFLICT (name) DO UPDATE SET value = excluded.value",
                 std::to_string(clock.Now()));
}

Reply GameServer::Answer(const Request& request)
{
    if (ticketsOff && request.path.ends_with("/ws-ticket"))
        return {429, "{\"ok\":false,\"error\":\"too_many_requests\"}"};
    try {
        return addresses.Answer(request);
    } catch (const std::exception& e) {
        engine::LogError(request.path + " failed: " + e.what());
        return {500, "{\"ok\":false,\"error\":\"server_error\"}"};
    }
}

std::string GameServer::CommandHelp()
{
    std::string text;
    for (const CommandLine& command : Commands) {
        std::string words = command.words;
        words.resize(16, ' ');
        text += "  " + words + "  " + command.effect + "\n";
    }
    return text;
}

bool GameServer::Do(const std::string& line)
{
    std::istringstream words(line);
    std::string verb, object, rest;
    words >> verb >> object;
    std::getline(words >> std::ws, rest);

    const bool on = object == "on";
    const auto flip = [&](bool& setting, bool value) {
        if (on || object == "off") setting = value;
        return on || object == "off";
    };
    if (verb == "bots") return flip(queue.botsAllowed, on);
    if (verb == "start") return flip(matches.announceStart, on);
    if (verb == "update") return flip(sessions.demandUpdate, on);
    if (verb == "tickets") return flip(ticketsOff, !on);
    if (verb == "fee" && !rest.empty()) {
        if (!economy.SetFee(std::atoi(object.c_str()), std::atoll(rest.c_str()))) return false;
        sessions.SendToAll(NewsOf(economy));
        return true;
    }
    if (verb == "build" && !object.empty()) {
        allowedBuild = object == "all" ? "" : object;
        return true;
    }
    if (verb == "delay") {
        delayMs = std::atoi(object.c_str());
        return !object.empty();
    }
    if (verb == "hurry") {
        cups.haste = std::clamp(std::atoi(object.c_str()), 1, 100);
        return true;
    }
    if (verb == "week") {
        league.SetWeek(std::atoi(object.c_str()));
        return true;
    }
    if (verb == "drop" && object.empty()) {
        sessions.CloseAll();
        return true;
    }
    const auto account = accounts.FindName(verb == "push" || rest.empty() ? object : object + " " + rest);
    if (!account) return false;
    if (verb == "ban" || verb == "unban")
        accounts.Change(account->userId, [&](Account& a) { a.banned = verb == "ban"; });
    else if (verb == "push")
        sessions.PushText(account->userId, rest);
    else if (verb == "win")
        cups.EndInFavourOf(account->userId), matches.EndInFavourOf(account->userId); // he plays in one of them
    if (verb == "ban") sessions.PushEvent(account->userId, "accountBanned", "{}");
    if (verb == "drop" || verb == "ban") sessions.Drop(account->userId);
    return verb == "ban" || verb == "unban" || verb == "push" || verb == "drop" || verb == "win";
}

} // namespace server
