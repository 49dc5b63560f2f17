#pragma once

#include "Online/match/matchmaking.h"
#include "Online/match/online_match.h"
#include "Online/match/tournament_match.h"
#include "Online/session/account_sync.h"
#include "Online/session/connection.h"
#include "Online/session/history_sync.h"
#include "Online/session/ranking_sync.h"
#include "Online/session/tournament_channel.h"
#include "Online/session/trophy_sync.h"
#include "engine/core/object.h"

// Everything between this game and the game server. One component for the whole process; inside, each subject is a
// room of its own, as in the match controller.
class PoolOnlineRuntime final : public engine::Component,
                                public AccountSync,
                                public HistorySync,
                                public RankingSync,
                                public TrophySync,
                                public Matchmaking,
                                public OnlineMatch,
                                public TournamentChannel,
                                public TournamentMatch {
public:
    static engine::Ref<PoolOnlineRuntime> Ensure();

    PoolOnlineRuntime();
    void Update() override;

    GameConnection connection;

    // What the server tells unasked. Whoever shows it listens: this room opens no windows.
    engine::Event<const std::string&, int64_t> LobbyWaiting; // levels where somebody waits, and when it was so
    engine::Event<> UpdateRequired;                          // this game is too old for the server

private:
    void Dispatch(const std::string& text);
    engine::Subscription ready, lost, received;
};
