#pragma once

#include "server/store/database.h"

namespace server {

// Makes the tables that are missing. Accounts and matches are stored as whole records in JSON: a field added later
// starts with its initial value, and no table has to be rebuilt.
void PrepareTables(Database& database);

} // namespace server
