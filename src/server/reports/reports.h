#pragma once

#include "Online/wire/report.h"
#include "server/accounts/sign_ins.h"
#include "server/net/request.h"

namespace server {

// What players report of one another, kept for whoever looks after them.
class Reports {
public:
    Reports(Database& database, Accounts& accounts, SignIns& signIns, Clock& clock)
        : database(database), accounts(accounts), signIns(signIns), clock(clock)
    {
    }
    Reply Take(const ReportPostDataV134& report);

private:
    Database& database;
    Accounts& accounts;
    SignIns& signIns;
    Clock& clock;
};

} // namespace server
