#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class ChangedPhone;
struct Plan;

// What a changed phone does that no real one would. Each of these once cost the player opposite a turn, coins or the
// match, or might. Whoever thinks of another gives it a row in the table.
struct Trick {
    enum When : unsigned { AtSeat = 1, OwnTurn = 2, OthersTurn = 4, AtCarom = 8, InPlay = OwnTurn | OthersTurn };
    const char* name;
    unsigned when;
    std::function<void(ChangedPhone& phone)> play;
};
std::vector<const Trick*> TricksNamed(std::string_view names); // separated by commas; empty: one of them is unknown
std::string NamesOfTricks();

// Of a changed phone in that match, by their names; none: both are real games. `wanted` are tricks, "any" or "none", or
// empty: then the seed decides.
std::string DrawTricks(const Plan& plan, const std::string& wanted);
