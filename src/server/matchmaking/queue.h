#pragma once

#include "server/matches/matches.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace server {

// Who waits for an opponent, on which level. Two who wait on the same one play each other; a bot sits down when the
// phone asks for it.
class Queue {
public:
    Queue(Accounts& accounts, const Economy& economy, Sessions& sessions, Matches& matches);

    void Leave(const std::string& userId);

    std::map<int, int> WaitingByLevel() const;

    bool botsAllowed = true;
    std::function<bool(const std::string& userId)> isBusy = [](const std::string&) { return false; }; // in a cup

private:
    struct Waiting {
        std::string userId;
        int level;
    };
    void Join(const std::string& userId, const PoolOnlinePacket& packet);
    void AskForBot(const std::string& userId);
    void JoinAnyone(const std::string& userId);
    void Cancel(const std::string& userId);
    Waiting* Find(const std::string& userId);
    void Answer(const std::string& userId, const char* status);
    void TellLevels(); // to everybody, when the set of levels with somebody waiting has changed

    Accounts& accounts;
    const Economy& economy;
    Sessions& sessions;
    Matches& matches;
    std::vector<Waiting> waiting; // the longest first
    std::string toldLevels;
};

} // namespace server
