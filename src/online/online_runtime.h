#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/ref.h"
#include "engine/core/rooms.h"

#include <string>

class AccountSync;
class GameConnection;
class HistorySync;
class Matchmaking;
class OnlineMatch;
class OwnNews;
class RankingSync;
class TournamentChannel;
class TournamentMatch;
class TrophySync;

// Everything between this game and the game server: one component for the whole process, and a door to each subject.
// Whoever speaks to one includes its header and no other. A new one is named twice here, and its header included where
// they are made.
class PoolOnlineRuntime final : public engine::Component {
    engine::Rooms rooms;
    template <class Room>
    Room& Make();

public:
    static engine::Ref<PoolOnlineRuntime> Ensure();

    PoolOnlineRuntime();
    ~PoolOnlineRuntime() override;
    void Update() override;

    GameConnection& connection = Make<GameConnection>();
    AccountSync& account = Make<AccountSync>();
    OwnNews& news = Make<OwnNews>();
    HistorySync& history = Make<HistorySync>();
    RankingSync& rankings = Make<RankingSync>();
    TrophySync& trophies = Make<TrophySync>();
    Matchmaking& search = Make<Matchmaking>();
    OnlineMatch& match = Make<OnlineMatch>();
    TournamentChannel& tournaments = Make<TournamentChannel>();
    TournamentMatch& cupMatch = Make<TournamentMatch>();

    // What the server tells unasked. Whoever shows it listens: this room opens no windows.
    engine::Event<const std::string&, int64_t> LobbyWaiting; // levels where somebody waits, and when it was so
    engine::Event<> UpdateRequired;                          // this game is too old for the server

private:
    void Dispatch(const std::string& text);
    engine::Subscription ready, lost, received;
};
