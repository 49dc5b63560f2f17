#include "server/store/settings.h"

namespace server {

std::optional<std::string> ReadSetting(Database& database, std::string_view name)
{
    auto rows = database.Select("SELECT value FROM settings WHERE name = ?1", name);
    return rows.Next() ? std::optional(rows.Text(0)) : std::nullopt;
}

void KeepSetting(Database& database, std::string_view name, std::string_view value)
{
    database.Run("INSERT INTO settings (name, value) VALUES (?1, ?2) "
                 "ON CONFLICT (name) DO UPDATE SET value = excluded.value",
                 name, value);
}

} // namespace server
