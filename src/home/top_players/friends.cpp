#include "home/top_players/friends.h"

#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <set>

using Friends = PoolTopPlayersFriendServiceV114W;
using engine::Preferences;

namespace {

constexpr const char *Incoming = "VRX.TopPlayers.IncomingFriendRequests.V114W",
                     *Outgoing = "VRX.TopPlayers.OutgoingFriendRequests.V114W";

struct IgnoringCase {
    bool operator()(const std::string& a, const std::string& b) const
    {
        return engine::ToLower(a) < engine::ToLower(b);
    }
};
using Ids = std::set<std::string, IgnoringCase>;

Ids Read(const char* key)
{
    const std::string all = Preferences::GetString(key);
    Ids ids;
    for (size_t from = 0; from <= all.size();) {
        const size_t to = std::min(all.find('|', from), all.size());
        if (const std::string id(engine::Trim(std::string_view(all).substr(from, to - from))); !id.empty())
            ids.insert(id);
        from = to + 1;
    }
    return ids;
}

void Write(const char* key, const Ids& ids)
{
    std::string all;
    for (const std::string& id : ids) all += (all.empty() ? "" : "|") + id;
    VRXPrefsV1::SetString(key, all);
}

void Replace(const char* key, const std::vector<std::string>& list)
{
    Ids ids;
    for (const std::string& id : list)
        if (!engine::IsBlank(id)) ids.emplace(engine::Trim(id));
    Write(key, ids);
    VRXPrefsV1::Save();
    Friends::Changed.Raise();
}

void Add(const char* key, const std::string& id)
{
    Ids ids = Read(key);
    if (ids.insert(id).second) Write(key, ids);
}

void Remove(const char* key, const std::string& id)
{
    Ids ids = Read(key);
    if (ids.erase(id) > 0) Write(key, ids);
}

bool IsSelf(std::string_view id)
{
    return engine::EqualIgnoringCase(id, Preferences::GetString(prefs::AccountId)) ||
           engine::EqualIgnoringCase(id, PlayerIdentity::Id());
}

bool MayAsk(const std::string& id) { return !id.empty() && !IsSelf(id) && !Friends::IsFriend(id); }

void Tell(const char* action, const std::string& id)
{
    VRXPrefsV1::Save();
    Friends::Changed.Raise();
    Friends::NetworkActionRequested.Raise(action, id);
}

} // namespace

Friends::Relationship Friends::GetRelationship(std::string_view userId)
{
    const std::string id(engine::Trim(userId));
    if (id.empty() || IsSelf(id)) return Relationship::None;
    const auto holds = [&](const char* key) { return Read(key).contains(id); };
    if (holds(prefs::FriendIds) || holds(prefs::FacebookFriendIds)) return Relationship::Friend;
    if (holds(Incoming)) return Relationship::IncomingPending;
    return holds(Outgoing) ? Relationship::OutgoingPending : Relationship::None;
}

void Friends::SendRequest(std::string_view userId)
{
    const std::string id(engine::Trim(userId));
    if (!MayAsk(id)) return;
    Remove(Incoming, id);
    Add(Outgoing, id);
    Tell("send", id);
}

void Friends::CancelOutgoing(std::string_view userId)
{
    const std::string id(engine::Trim(userId));
    if (id.empty()) return;
    Remove(Outgoing, id);
    Tell("cancel", id);
}

void Friends::AcceptIncoming(std::string_view userId)
{
    const std::string id(engine::Trim(userId));
    if (id.empty()) return;
    for (const char* key : {Incoming, Outgoing}) Remove(key, id);
    Add(prefs::FriendIds, id);
    Tell("accept", id);
}

void Friends::RejectIncoming(std::string_view userId)
{
    const std::string id(engine::Trim(userId));
    if (id.empty()) return;
    Remove(Incoming, id);
    Tell("reject", id);
}

// Who comes from the social network stays one.
void Friends::RemoveFriend(std::string_view userId)
{
    const std::string id(engine::Trim(userId));
    if (id.empty()) return;
    Remove(prefs::FriendIds, id);
    Tell("remove", id);
}

void Friends::ReceiveIncomingRequest(std::string_view userId)
{
    const std::string id(engine::Trim(userId));
    if (!MayAsk(id)) return;
    Remove(Outgoing, id);
    Add(Incoming, id);
    Changed.Raise();
}

void Friends::MarkAcceptedByRemote(std::string_view userId)
{
    const std::string id(engine::Trim(userId));
    if (id.empty()) return;
    for (const char* key : {Incoming, Outgoing}) Remove(key, id);
    Add(prefs::FriendIds, id);
    Changed.Raise();
}

void Friends::SetAcceptedFriendIds(const std::vector<std::string>& ids) { Replace(prefs::FriendIds, ids); }
void Friends::SetFacebookFriendIds(const std::vector<std::string>& ids) { Replace(prefs::FacebookFriendIds, ids); }
void Friends::SetIncomingRequestIds(const std::vector<std::string>& ids) { Replace(Incoming, ids); }
void Friends::SetOutgoingRequestIds(const std::vector<std::string>& ids) { Replace(Outgoing, ids); }
