#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/ref.h"

#include <memory>
#include <string>

class AccountSync;
class GameConnection;
class HistorySync;
class Matchmaking;
class OnlineMatch;
class RankingSync;
class TournamentChannel;
class TournamentMatch;
class TrophySync;

// Everything between this game and the game server: one component for the whole process, and a door to each subject.
// Whoever speaks to one includes its header and no other.
class PoolOnlineRuntime final : public engine::Component {
    struct Rooms;
    std::unique_ptr<Rooms> rooms;

public:
    static engine::Ref<PoolOnlineRuntime> Ensure();

    PoolOnlineRuntime();
    ~PoolOnlineRuntime() override;
    void Update() override;

    GameConnection& connection;
    AccountSync& account;
    HistorySync& history;
    RankingSync& rankings;
    TrophySync& trophies;
    Matchmaking& search;
    OnlineMatch& match;
    TournamentChannel& tournaments;
    TournamentMatch& cupMatch;

    // What the server tells unasked. Whoever shows it listens: this room opens no windows.
    engine::Event<const std::string&, int64_t> LobbyWaiting; // levels where somebody waits, and when it was so
    engine::Event<> UpdateRequired;                          // this game is too old for the server

private:
    void Dispatch(const std::string& text);
    engine::Subscription ready, lost, received;
};
