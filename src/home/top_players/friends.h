#pragma once

#include "engine/core/event.h"

#include <string>
#include <string_view>
#include <vector>

// How this device's player stands to other accounts: friends, friends from his social network, and requests either way.
// Whoever carries them to a server listens to what he does; what a server tells is written down without asking it
// again.
class PoolTopPlayersFriendServiceV114W {
public:
    enum class Relationship { None, OutgoingPending, IncomingPending, Friend };
    static Relationship GetRelationship(std::string_view userId);
    static bool IsFriend(std::string_view userId) { return GetRelationship(userId) == Relationship::Friend; }

    // By the player.
    static void SendRequest(std::string_view userId);
    static void CancelOutgoing(std::string_view userId);
    static void AcceptIncoming(std::string_view userId);
    static void RejectIncoming(std::string_view userId);
    static void RemoveFriend(std::string_view userId);

    // By others, as a server tells it.
    static void ReceiveIncomingRequest(std::string_view userId);
    static void MarkAcceptedByRemote(std::string_view userId);
    static void SetAcceptedFriendIds(const std::vector<std::string>& ids);
    static void SetFacebookFriendIds(const std::vector<std::string>& ids);
    static void SetIncomingRequestIds(const std::vector<std::string>& ids);
    static void SetOutgoingRequestIds(const std::vector<std::string>& ids);

    static inline engine::Event<> Changed;
    static inline engine::Event<const std::string&, const std::string&> NetworkActionRequested; // "send", and whom
};
