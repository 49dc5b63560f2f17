#pragma once

#include "server/accounts/accounts.h"
#include "server/accounts/catalog.h"
#include "wire/sign_in.h"

#include <map>
#include <optional>
#include <string>

namespace server {

// Who a request comes from: the account, and the sign-in on one device by which it was reached.
struct Identity {
    std::string userId, signIn;
    int64_t signedInMs = 0;
};

// Sign-ins, their tokens, and one-use tickets for the socket. A refresh token stays valid until it is signed out, for
// phones keep the first one; ID tokens carry a signature and live for an hour, tickets for half a minute. No token is
// stored in the clear, none is logged.
class SignIns {
public:
    SignIns(Database& database, Accounts& accounts, const Catalog& catalog, Clock& clock, bool testNames);

    std::optional<ResponseBody> Exchange(const ExchangeBody& google);
    std::optional<ResponseBody> Refresh(const RefreshBody& body);
    std::string End(const RefreshBody& body); // which sign-in that was

    std::optional<Identity> Check(std::string_view idToken);

    static constexpr int TicketMs = 30'000; // so long a ticket is good
    std::string NewTicket(const Identity& identity);
    std::optional<Identity> Redeem(std::string_view ticket);

private:
    struct Ticket {
        Identity identity;
        int64_t expiresMs;
    };
    Account EnterByTestName(const std::string& name);
    ResponseBody Describe(const Account& account, const std::string& signIn);
    std::optional<Identity> Stored(std::string_view signIn);
    std::string Signature(std::string_view text) const;

    Database& database;
    Accounts& accounts;
    const Catalog& catalog;
    Clock& clock;
    bool testNames;
    std::string key;
    std::map<std::string, Ticket, std::less<>> tickets; // by their hash
};

} // namespace server
