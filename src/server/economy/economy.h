#pragma once

#include "server/store/database.h"
#include "wire/level_economy.h"

namespace server {

// What each level asks for and pays. The built-in table counts until somebody sets another fee here; phones notice it
// within ten seconds.
class Economy {
public:
    explicit Economy(Database& database);

    const LevelRow& Of(int level) const;
    const LevelResponse& All() const { return table; }
    bool SetFee(int level, int64_t coins); // the winner gets it twice; false: no such level or fee

private:
    Database& database;
    LevelResponse table;
};

} // namespace server
