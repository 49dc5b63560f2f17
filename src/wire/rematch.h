#pragma once

#include "engine/data/record.h"

#include <string>

// A free rematch between the two players of a finished match.

struct RematchInvitation {
    std::string id, name;  // who invites
    int64_t expiresAt = 0; // server time in ms
    RECORD(RematchInvitation, id, name, expiresAt)
};

// How an invitation stands: `status` is `Waiting`, `Accepted`, `Declined` or `Expired`.
struct RematchAnswer {
    std::string id, status;
    RECORD(RematchAnswer, id, status)
};
