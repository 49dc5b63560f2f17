#pragma once

#include "engine/core/event.h"
#include "wire/messages.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

class PoolOnlineRuntime;

// Cups and the weekly league talk to the server in questions, each answered once: by the server, by the end of the
// link, or by patience running out. What the server tells unasked reaches every listener. `data` is a record in JSON
// each time.
class TournamentChannel {
public:
    explicit TournamentChannel(PoolOnlineRuntime& online) : online(online) {}

    using Reply = std::function<void(const std::string& data, const std::string& error)>; // no error: empty
    void SendLegendTournamentRequest(const std::string& operation, const std::string& data, Reply reply);

    // Calls back as soon as the server has verified the account, or with the reason why it hasn't. The player's wish
    // takes the account back from another device; a look that repeats itself doesn't.
    using Ready = std::function<void(bool isReady, const std::string& reason)>;
    void EnsureLegendTournamentAccount(Ready ready, bool isWish = true);
    bool LegendTournamentAccountReady() const;
    std::string LegendTournamentPublicId() const; // by which cups know the player; empty when not ready

    engine::Event<const std::string&, const std::string&> LegendTournamentEvent; // its name and data
    engine::Event<bool, const std::string&> LegendTournamentConnectionChanged;   // ready, or why not

    bool TryHandleLegendTournamentEnvelope(const std::string& text); // false: an ordinary message
    void UpdateTournamentChannel();
    void NotifyLegendTournamentTransportClosed(const std::string& reason);

private:
    struct Question {
        std::string operation;
        double deadline;
        Reply reply;
    };
    struct Waiter {
        double deadline;
        Ready ready;
    };
    void AnswerWaiters(bool isReady, const std::string& reason);

    PoolOnlineRuntime& online;
    std::map<int64_t, Question> questions;
    std::vector<Waiter> waiters;
    int64_t lastId = 1'700'000'000;
    bool wasReady = false;
};
