#include "server/rewards/slots.h"

#include "wire/refusals.h"

#include <algorithm>

namespace server {

namespace {

constexpr double SecondsToLand = 30;
constexpr size_t LongestId = 64;
constexpr int64_t ReelsMs = 1000, AheadMs = 10'000; // reels turn longer, but answers get lost and come late

const RemoteSlotsConfig& RulesOfAll() { return RemoteSlotsConfig::BuiltIn(); }

const SlotGame* FindGame(std::string_view key)
{
    const auto found =
        std::find_if(SlotGames.begin(), SlotGames.end(), [&](const SlotGame& g) { return g.key == key; });
    return found == SlotGames.end() ? nullptr : &*found;
}

int64_t& BalanceFor(const SlotGame& game, Account& account) { return game.usesGold ? account.gold : account.coins; }

std::optional<RefusalCode> WhyNot(const SlotSpinRequest& request, const SlotGame* game, Account& account)
{
    const RemoteSlotsBet& bets = RulesOfAll().bet;
    if (!game || request.requestId.empty() || request.requestId.size() > LongestId) return RefusalCode("unavailable");
    if (request.bet < bets.min || request.bet > bets.max || request.bet % bets.step != 0)
        return RefusalCode("invalid_bet");
    if (BalanceFor(*game, account) >= request.bet) return {};
    return game->usesGold ? RefusalCode("need_gold") : RefusalCode("need_coins");
}

} // namespace

RemoteSlotsAnswer Slots::Rules(std::string_view game) const
{
    if (!FindGame(game)) return {};
    return {true, RulesOfAll()};
}

// Each symbol by its weight. One spin in two would win nothing at all; these are drawn once more.
SlotGrid Slots::Draw()
{
    std::vector<int> weights;
    for (const RemoteSlotsSymbol& symbol : RulesOfAll().symbols) weights.push_back(symbol.weight);
    std::discrete_distribution<int> symbol(weights.begin(), weights.end());
    SlotGrid grid(9);
    for (int attempt = 0; attempt < 2; ++attempt) {
        for (int& place : grid) place = symbol(random);
        if (!WinningLines(grid).empty()) break;
    }
    return grid;
}

ServerSpinAnswer Slots::Spin(const std::string& userId, const SlotSpinRequest& request, bool isWrittenDown)
{
    const SlotGame* game = FindGame(request.game);
    ServerSpinAnswer answer;
    accounts.Change(userId, [&](Account& account) {
        if (const auto before = winnings.Find(userId, request.requestId)) {
            answer = engine::FromJson<ServerSpinAnswer>(before->answer).record.value_or(ServerSpinAnswer{});
            if (game && answer.ok) answer.balance = BalanceFor(*game, account);
            return;
        }
        if (const auto why = WhyNot(request, game, account)) {
            answer.error = *why;
            return;
        }
        const int64_t now = clock.Now();
        const int64_t turnUntil = now + clock.Until(account.reelsTurnUntilMs, AheadMs) + ReelsMs;
        if (turnUntil > now + AheadMs) {
            answer.error = RefusalCode("too_soon");
            return;
        }
        account.reelsTurnUntilMs = turnUntil;
        const Account before = account;
        int64_t& balance = BalanceFor(*game, account);
        const SlotGrid grid = Draw();
        answer = {true, request.requestId, game->key, game->Currency(), request.bet};
        answer.payout = SlotPayout(RulesOfAll(), request.bet, grid);
        answer.balanceBefore = balance;
        answer.balance = balance -= request.bet;
        answer.grid = grid;
        answer.config = RulesOfAll();
        const std::string name = game->name;
        if (isWrittenDown) history.AddChange("Bet in " + name, before, account);
        winnings.Keep(userId, request.requestId,
                      {game->usesGold ? 0 : answer.payout, game->usesGold ? answer.payout : 0, engine::ToJson(answer),
                       isWrittenDown ? name : ""},
                      SecondsToLand);
    });
    return answer;
}

ServerClaimAnswer Slots::Claim(const std::string& userId, const std::string& spinId)
{
    const auto winning = winnings.Find(userId, spinId);
    const auto spin = engine::FromJson<ServerSpinAnswer>(winning ? winning->answer : "");
    const SlotGame* game = spin ? FindGame(spin->game) : nullptr;
    if (!game) return {.error = RefusalCode("unknown_spin")};
    winnings.Pay(userId, spinId);
    Account account = accounts.Find(userId).value();
    return {true, spinId, game->key, game->Currency(), spin->payout, spin->payout, BalanceFor(*game, account)};
}

} // namespace server
