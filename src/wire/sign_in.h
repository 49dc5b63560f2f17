#pragma once

#include "engine/data/record.h"

#include <string>

// A Google token for the game's own: the first step of a sign-in.
struct ExchangeBody {
    std::string idToken, nonce;
    RECORD(ExchangeBody, idToken, nonce)
};

// Renews the ID token, or ends the sign-in.
struct RefreshBody {
    std::string refreshToken;
    RECORD(RefreshBody, refreshToken)
};

struct ResponseBody {
    bool ok = false;
    std::string provider, userId, displayName, email, photoURL, idToken, refreshToken;
    RECORD(ResponseBody, ok, provider, userId, displayName, email, photoURL, idToken, refreshToken)
};
