#pragma once

#include "Online/wire/league.h"
#include "Online/wire/packet.h"
#include "engine/core/event.h"
#include "shop/cue_database.h"

#include <deque>
#include <optional>
#include <string>

class PoolOnlineRuntime;

// The table that an online match is played on, as the wire sees it. Seats are the server's, 0 and 1.
class OnlineTable {
public:
    virtual ~OnlineTable() = default;
    virtual bool AreBallsRolling() = 0;
    virtual void ApplyRemoteAim(const PoolOnlinePacket& packet) = 0;
    virtual void ApplyRemoteShot(const PoolOnlinePacket& packet) = 0;
    // A turn began `secondsAgo`; `table` is how the balls lie then, or empty.
    virtual void ApplyTurn(int seat, double secondsAgo, const std::string& table) = 0;
    virtual void ApplyResult(int winnerSeat, const std::string& reason, const std::string& table) = 0;
};

// The match that the server has seated this player in. Whoever shoots decides: he sends his aim, his stroke, and how
// the table lies afterwards; the other side plays the stroke with the same physics and then takes over that table.
// Against a server's bot this device plays both sides. The server keeps the time and has the last word on the result.
class OnlineMatch {
public:
    explicit OnlineMatch(PoolOnlineRuntime& online) : online(online) {}

    struct Opponent {
        bool isBot = false;
        int skillPercent = -1, level = 1;
        std::string name, cueId;
        CueStats cue;
        std::string tablePrintId;
        std::string id, country;
        int64_t winnerPoints = 0;
        int matchesWon = 0, matchesLost = 0, bestScore = 0;
    };
    Opponent opponent;
    std::string matchId;
    std::string legendActiveTournament, LegendTournamentDefinition; // of a cup or league: the running one and its kind
    bool IsFriendlyRematchV181 = false;                             // without fee and prize
    int matchLevel = 1, localSeat = 0, currentTurnSeat = 0;
    bool matchStarted = false;
    bool HasActiveMatch() const { return !matchId.empty(); }
    bool IsLegendTournamentMatch() const { return HasActiveMatch() && !legendActiveTournament.empty(); }
    bool IsWeeklyLeagueMatch() const { return HasActiveMatch() && LegendTournamentDefinition == WeeklyLeagueCup; }
    void TakeSeat(const PoolOnlinePacket& found);
    bool IsLocalTurn() const { return currentTurnSeat == localSeat; }
    bool IsLinkLost() const;

    void BindTable(OnlineTable* newTable); // none: the table is gone
    void PublishAim(const PoolOnlinePacket& aim);
    void PublishShot(PoolOnlinePacket shot, const std::string& table);
    void PublishTurn(int nextSeat, const std::string& table); // after a stroke, or when the time ran out
    void PublishPrint(const std::string& tablePrintId);       // this player's, chosen anew
    void ReportResult(int winnerSeat, const std::string& reason, const std::string& table);
    bool HasReportedResult() const { return result.has_value(); }
    void GiveUp(const std::string& reason);
    void SendChat(const std::string& text); // waits while the link is lost
    engine::Event<const std::string&> ChatReceived;
    void EndSessionLocal();

    void UpdateOnlineMatch();
    bool HandleMatchMessage(const PoolOnlinePacket& packet); // false: not of a match

private:
    PoolOnlinePacket Packet(const char* type) const;
    void Resume(const PoolOnlinePacket& packet);
    void ChangeOpponentCue(const PoolOnlinePacket& packet);
    void StartMatch(const PoolOnlinePacket& packet);
    void SetTurn(int seat);
    bool IsForNow(const PoolOnlinePacket& packet);
    void Apply(const PoolOnlinePacket& packet);
    double SecondsSince(int64_t serverTimeMs) const;
    void Reconnect();
    void Resend();

    PoolOnlineRuntime& online;
    OnlineTable* table = nullptr;
    std::deque<PoolOnlinePacket> waiting; // until the table is there and its balls rest
    std::deque<std::string> unsentChats;
    std::string shotId, lastRemoteShot;
    int shots = 0;
    PoolOnlinePacket lastAim;
    double nextAimAt = 0;
    // What the server must not miss: repeated until something later shows that it arrived.
    std::optional<PoolOnlinePacket> handOff, result, ready;
    double resendAt = 0;
    int resends = 0;
    bool resuming = false;
};
