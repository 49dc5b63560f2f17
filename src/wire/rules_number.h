#pragma once

// The server plays each stroke once more, so both ends must roll balls, rack them and judge alike. Raise this by one
// with whatever makes a stroke end otherwise, be it a last digit: `table/physics`, `table/rules`, a rack or a table's
// measures. Games that tell a lower number are then asked to update.
inline constexpr int RulesNumber = 1;
