#pragma once

#include "server/matches/matches.h"

#include <functional>
#include <map>
#include <string>
#include <utility>

namespace server {

// The two of a finished match may play once more for nothing. An invitation stands for half a minute; who invites back
// meanwhile accepts. A bot never says no.
class Rematches {
public:
    Rematches(Sessions& sessions, Matches& matches, Accounts& accounts, Clock& clock);

    std::function<bool(const std::string& userId)> isBusy = [](const std::string&) { return false; }; // elsewhere

private:
    struct Invitation {
        std::string from, to;
        Match next; // as it will begin
    };
    std::string Invite(const std::string& userId, const std::string& matchId);
    std::string Answer(const std::string& userId, const std::string& id, bool accepts);
    std::string Withdraw(const std::string& userId, const std::string& id);
    void Close(const std::string& id, const char* status);
    bool IsFree(const std::string& userId) const { return !matches.IsPlaying(userId) && !isBusy(userId); }

    Sessions& sessions;
    Matches& matches;
    Accounts& accounts;
    Clock& clock;
    std::map<std::string, Invitation> open;
    std::map<std::pair<std::string, std::string>, int> invitations; // of today, by player and match
};

} // namespace server
