#include "server/matchmaking/rematches.h"

#include "engine/data/clock.h"
#include "engine/data/digest.h"
#include "wire/rematch.h"

#include <algorithm>

namespace server {

namespace {

constexpr double OpenSeconds = 30;
constexpr int MostInvitations = 5; // of one player after one match: each covers the other's screen

} // namespace

Rematches::Rematches(Sessions& sessions, Matches& matches, Accounts& accounts, Clock& clock)
    : sessions(sessions), matches(matches), accounts(accounts), clock(clock)
{
    sessions.OnRequest(request::Rematch, [this](const auto& userId, const TournamentRequest& request) {
        return Invite(userId, request.sourceMatchId);
    });
    sessions.OnRequest(request::AnswerRematch, [this](const auto& userId, const TournamentRequest& request) {
        return Answer(userId, request.id, request.accept);
    });
    sessions.OnRequest(request::WithdrawRematch, [this](const auto& userId, const TournamentRequest& request) {
        return Withdraw(userId, request.id);
    });
    clock.Every(engine::DayMs / 1000, [this] { invitations.clear(); });
}

std::string Rematches::Invite(const std::string& userId, const std::string& matchId)
{
    const auto played = matches.FindEnded(matchId);
    const int seat = played ? played->SeatOf(userId) : -1;
    if (seat < 0 || played->IsOfTournament()) return Sessions::Refusal("The match has expired.");
    if (!IsFree(userId)) return Sessions::Refusal("You are busy.");

    const Seat& other = played->seats[size_t(1 - seat)];
    const std::string id = "r" + engine::NewGuid();
    Invitation invitation{userId, other.userId, {}};
    invitation.next.id = NewMatchId();
    invitation.next.level = played->level;
    invitation.next.isRematch = true;
    invitation.next.seats = {{.userId = userId}, {.userId = other.userId, .bot = other.bot}};
    if (other.userId.empty()) {
        // The answer goes first.
        clock.In(0, [this, userId, next = std::move(invitation.next)] {
            if (IsFree(userId)) matches.Begin(next);
        });
        return engine::ToJson(RematchAnswer{id, status::Accepted});
    }
    if (!sessions.IsOnline(other.userId)) return Sessions::Refusal("The opponent is offline.");
    if (!IsFree(other.userId)) return Sessions::Refusal("The opponent is busy.");
    const auto mutual = std::find_if(open.begin(), open.end(), [&](const auto& entry) {
        return entry.second.from == other.userId && entry.second.to == userId;
    });
    if (mutual != open.end()) {
        const std::string known = mutual->first;
        Answer(userId, known, true);
        return engine::ToJson(RematchAnswer{known, status::Accepted});
    }
    const auto earlier = std::find_if(open.begin(), open.end(), [&](const auto& e) { return e.second.from == userId; });
    if (earlier != open.end()) {
        if (earlier->second.to == other.userId) return engine::ToJson(RematchAnswer{earlier->first, status::Waiting});
        Close(std::string(earlier->first), status::Expired);
    }
    if (++invitations[{userId, matchId}] > MostInvitations) return Sessions::Refusal("The match has expired.");
    open[id] = std::move(invitation);
    const auto account = accounts.Find(userId);
    sessions.PushEvent(other.userId, news::RematchOffered,
                       engine::ToJson(RematchInvitation{id, account ? account->displayName : "",
                                                        clock.Now() + int64_t(OpenSeconds * 1000)}));
    clock.In(OpenSeconds, [this, id] { Close(id, status::Expired); });
    return engine::ToJson(RematchAnswer{id, status::Waiting});
}

std::string Rematches::Answer(const std::string& userId, const std::string& id, bool accepts)
{
    const auto found = open.find(id);
    if (found == open.end() || found->second.to != userId) return Sessions::Refusal("The invitation has expired.");
    const Invitation invitation = found->second;
    const bool begins = accepts && IsFree(userId) && IsFree(invitation.from) && sessions.IsOnline(invitation.from);
    if (begins) matches.Begin(invitation.next); // while the disk refuses, the invitation stands
    Close(id, begins ? status::Accepted : accepts ? status::Expired : status::Declined);
    return "{}";
}

std::string Rematches::Withdraw(const std::string& userId, const std::string& id)
{
    const auto found = open.find(id);
    if (found != open.end() && found->second.from == userId) Close(id, status::Expired);
    return "{}";
}

void Rematches::Close(const std::string& id, const char* status)
{
    const auto found = open.find(id);
    if (found == open.end()) return;
    const Invitation invitation = std::move(found->second);
    open.erase(found);
    for (const std::string& userId : {invitation.from, invitation.to})
        sessions.PushEvent(userId, news::RematchAnswered, engine::ToJson(RematchAnswer{id, status}));
}

} // namespace server
