#include "wire/slots.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr size_t MostLines = 3;
constexpr SlotLine Lines[] = {{0, 3, 6}, {1, 4, 7}, {2, 5, 8}, {0, 1, 2}, {3, 4, 5}, {6, 7, 8}, {0, 4, 8}, {2, 4, 6}};

const SlotGame* FindGame(const std::string& key)
{
    for (const SlotGame& game : SlotGames)
        if (key == game.key) return &game;
    return nullptr;
}

} // namespace

const RemoteSlotsConfig& RemoteSlotsConfig::BuiltIn()
{
    static const RemoteSlotsConfig rules{
        true,    {10, 100'000, 10, 10},
        500'000, 0.1f,
        0.05f,   {{1, 2}, {2, 1.8f}, {4, 1.7f}, {6, 1.6f}, {8, 1.5f}, {10, 1.4f}, {12, 1.3f}, {14, 1.2f}, {16, 1}}};
    return rules;
}

bool RemoteSlotsConfig::IsSound() const
{
    const auto isRate = [](float rate) { return rate >= 0 && rate <= 1; };
    const bool canBet = bet.min > 0 && bet.min <= bet.max && bet.max <= 1'000'000'000 && bet.step >= 1 &&
                        bet.step <= 1'000'000 && (bet.min + bet.step - 1) / bet.step * bet.step <= bet.max;
    return canBet && maxWin > 0 && maxWin <= 1e12 && isRate(winRate) && isRate(bigWinRate) &&
           symbols.size() == SymbolCount && std::all_of(symbols.begin(), symbols.end(), [](const RemoteSlotsSymbol& s) {
               return s.weight >= 1 && s.weight <= 1000 && s.multiplier >= 0 && s.multiplier <= 100;
           });
}

std::vector<SlotLine> WinningLines(const SlotGrid& grid)
{
    std::vector<SlotLine> wins;
    for (const SlotLine& line : Lines) {
        const auto at = [&](int place) { return grid[size_t(line[size_t(place)])]; };
        if (at(0) == at(1) && at(1) == at(2) && wins.size() < MostLines) wins.push_back(line);
    }
    return wins;
}

int64_t SlotPayout(const RemoteSlotsConfig& rules, int64_t bet, const SlotGrid& grid)
{
    int64_t hundredths = 0; // multipliers such as 1.8 are no exact floats
    for (const SlotLine& line : WinningLines(grid))
        hundredths += std::llround(rules.symbols[size_t(grid[size_t(line[0])])].multiplier * 100);
    return std::min(2 * bet * hundredths / 100, int64_t(rules.maxWin));
}

bool ServerSpinAnswer::Answers(const SlotSpinRequest& request) const
{
    const SlotGame* machine = FindGame(request.game);
    const bool isSame = ok && machine && spinId == request.requestId && game == request.game &&
                        currency == machine->Currency() && bet == request.bet;
    return isSame && config && config->IsSound() && payout >= 0 && double(payout) <= config->maxWin && balance >= 0 &&
           grid.size() == 9 && std::all_of(grid.begin(), grid.end(), [](int symbol) {
               return symbol >= 0 && symbol < RemoteSlotsConfig::SymbolCount;
           });
}
