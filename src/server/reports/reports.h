#pragma once

#include "server/accounts/sign_ins.h"
#include "server/matches/matches.h"
#include "server/net/request.h"
#include "wire/report.h"

namespace server {

// What players report of those they have met at a table, kept for whoever looks after them.
class Reports {
public:
    Reports(Database& database, Accounts& accounts, SignIns& signIns, Matches& matches, Clock& clock)
        : database(database), accounts(accounts), signIns(signIns), matches(matches), clock(clock)
    {
    }
    Reply Take(const ReportPostDataV134& report);

private:
    Database& database;
    Accounts& accounts;
    SignIns& signIns;
    Matches& matches;
    Clock& clock;
};

} // namespace server
