#include "server/shop/sales.h"

#include "server/rewards/royal_pass.h"
#include "wire/errand.h"
#include "wire/level_economy.h"
#include "wire/refusals.h"

#include <algorithm>

namespace server {

namespace {

// What every answer tells, whatever was dealt in.
template <class Result, class Outcome>
Result Tell(const Outcome& outcome)
{
    Result result;
    result.ok = outcome.error.empty();
    result.error = outcome.error;
    result.coins = outcome.account.coins;
    result.gold = outcome.account.gold;
    result.winner = outcome.account.winner;
    result.price = outcome.price;
    result.currency = outcome.currency;
    if constexpr (requires { result.refund; }) result.refund = outcome.refund;
    return result;
}

} // namespace

const Sales::Shelf Sales::Cues{"cue", StarterCue, "cue", &Account::ownedCues, &Account::selectedCue};
const Sales::Shelf Sales::Prints{"print", "", "table print", &Account::ownedPrints, &Account::selectedPrint};
const Sales::Shelf Sales::AvatarItems{"avatar", "", "avatar", &Account::ownedAvatars, &Account::selectedAvatar};

void Sales::Pay(const Product& product, Outcome& outcome)
{
    Account& account = outcome.account;
    const bool isGold = IsGold(product.currency);
    int64_t& balance = isGold ? account.gold : account.coins;
    if (!product.enabled || !product.purchasable || product.price < 0)
        outcome.error = RefusalCode("UNAVAILABLE");
    else if (AccountLevelOf(account.winner, account.coins) < product.fromRank)
        outcome.error = RefusalCode("RANK ").text + std::to_string(product.fromRank);
    else if (balance < product.price)
        outcome.error = isGold ? RefusalCode("NEED GOLD") : RefusalCode("NEED COINS");
    if (!outcome.error.empty()) return;
    balance -= product.price;
    outcome.price += product.price;
    outcome.currency = isGold ? "GOLD" : "COINS";
    outcome.payments.push_back({product.skin, isGold ? GoldCurrency : CoinCurrency, -int64_t(product.price)});
}

void Sales::Buy(const Shelf& shelf, const Product& product, Outcome& outcome)
{
    auto& owned = outcome.account.*shelf.owned;
    if (Owns(owned, product.id))
        outcome.error = RefusalCode("ALREADY OWNED");
    else
        Pay(product, outcome);
    if (outcome.error.empty()) owned.push_back(product.id);
}

void Sales::Sell(const Shelf& shelf, const Product& product, Outcome& outcome)
{
    Account& account = outcome.account;
    if (product.id == shelf.starter) {
        outcome.error = RefusalCode("STARTER CUE");
        return;
    }
    outcome.refund = std::max(product.hasSellPrice ? product.sellPrice : product.price / 2, 0);
    outcome.currency = "COINS";
    account.coins += outcome.refund;
    outcome.payments.push_back({product.skin, CoinCurrency, outcome.refund});
    std::erase(account.*shelf.owned, product.id);
    if (account.*shelf.selected == product.id) account.*shelf.selected = shelf.starter;
}

void Sales::DoOne(const Shelf& shelf, std::string_view operation, const std::string& id, Outcome& outcome) const
{
    const Product* product = catalog.Find(id);
    if (!product || product->group != shelf.group)
        outcome.error = RefusalCode("UNAVAILABLE");
    else if (operation == "purchase")
        Buy(shelf, *product, outcome);
    else if (!Owns(outcome.account.*shelf.owned, id))
        outcome.error = RefusalCode("NOT OWNED");
    else if (operation == "sell")
        Sell(shelf, *product, outcome);
    else
        outcome.account.*shelf.selected = id;
}

void Sales::WriteDown(const std::string& kind, const Outcome& outcome)
{
    for (const auto& [product, currency, amount] : outcome.payments) {
        if (amount == 0) continue;
        const std::string message = (amount < 0 ? "Bought " : "Sold ") + kind + " " + product;
        history.Add(outcome.account.userId, currency, amount, message);
    }
}

Sales::Outcome Sales::Do(const Shelf& shelf, const std::string& userId, std::string_view operation,
                         const std::vector<std::string>& ids)
{
    Outcome outcome;
    accounts.Change(userId, [&](Account& account) {
        outcome.account = account;
        if (operation == "inventory") return;
        if (ids.empty()) outcome.error = RefusalCode("UNAVAILABLE");
        for (const std::string& id : ids)
            if (outcome.error.empty()) DoOne(shelf, operation, id, outcome);
        if (!outcome.error.empty()) {
            outcome.account = account;
            return;
        }
        account = outcome.account;
        WriteDown(shelf.name, outcome);
    });
    return outcome;
}

CueResult Sales::Cue(const std::string& userId, std::string_view operation, const std::string& id)
{
    const Outcome outcome = Do(Cues, userId, operation, {id});
    auto result = Tell<CueResult>(outcome);
    result.ownedCueIds = outcome.account.ownedCues;
    result.selectedCueId = outcome.account.selectedCue;
    return result;
}

CueResult Sales::Recharge(const std::string& userId, const RechargeRequest& wanted)
{
    const Product* cue = catalog.Find(wanted.cueId);
    const bool isPack = wanted.pack <= LargestRechargePack && wanted.shots > 0 && wanted.shots <= wanted.pack;
    CueResult result;
    accounts.Change(userId, [&](Account& account) {
        const int full = !cue ? 0 : cue->hasChargePrice ? cue->chargePrice : cue->price;
        const bool isPaid = !wanted.requestId.empty() && wanted.requestId == account.lastRecharge;
        const bool isVoid = !isPaid && (wanted.settles || wanted.requestId == account.voidRecharge);
        const int price = isPack && !isPaid ? RechargePrice(std::max(full, 0), wanted.pack, wanted.shots) : 0;
        if (isVoid)
            result.error = RefusalCode(VoidErrand);
        else if (!cue || !isPack)
            result.error = RefusalCode("UNAVAILABLE");
        else if (!Owns(account.ownedCues, wanted.cueId))
            result.error = RefusalCode("NOT OWNED");
        else if (account.coins < price)
            result.error = RefusalCode("NEED COINS");
        if (isVoid) account.voidRecharge = wanted.requestId;
        if (result.error.empty()) {
            account.coins -= price;
            account.lastRecharge = wanted.requestId;
            if (price > 0) history.Add(userId, CoinCurrency, -price, "Recharged cue " + cue->skin);
            result.ok = true;
            result.price = price;
            result.shots = wanted.shots;
        }
        result.coins = account.coins;
    });
    return result;
}

PrintResult Sales::Print(const std::string& userId, std::string_view operation, const std::string& id)
{
    const Outcome outcome = Do(Prints, userId, operation, {id});
    auto result = Tell<PrintResult>(outcome);
    result.ownedPrintIds = outcome.account.ownedPrints;
    result.selectedPrintId = outcome.account.selectedPrint;
    return result;
}

AvatarResult Sales::Avatars(const std::string& userId, std::string_view operation, const std::vector<std::string>& ids)
{
    const Outcome outcome = Do(AvatarItems, userId, operation, ids);
    auto result = Tell<AvatarResult>(outcome);
    if (!result.ok) result.error = RefusalCode("avatar_unavailable");
    if (const Refusal* const refusal = FindRefusal(outcome.error)) result.error = refusal->code;
    result.ownedAvatarIds = outcome.account.ownedAvatars;
    result.selectedAvatarId = outcome.account.selectedAvatar;
    return result;
}

CelebrationResult Sales::Celebration(const std::string& userId, std::string_view operation, const std::string& id)
{
    Outcome outcome;
    int64_t left = 0;
    const Product* product = catalog.Find(id);
    accounts.Change(userId, [&](Account& account) {
        outcome.account = account;
        auto& all = outcome.account.celebrations;
        const auto owned = std::find_if(all.begin(), all.end(), [&](const auto& item) { return item.id == id; });
        if (!product || product->group != "celebration")
            outcome.error = RefusalCode("UNAVAILABLE");
        else if (operation == "purchase")
            Pay(*product, outcome);
        else if (owned == all.end())
            outcome.error = RefusalCode("NOT OWNED");
        if (!outcome.error.empty()) return;
        if (operation == "purchase") {
            left = AddOne(all, id);
        } else {
            left = --owned->quantity;
            if (left <= 0) all.erase(owned);
        }
        if (operation == "use") RoyalPass::Note(outcome.account, RoyalPass::Deed::CueOrEffect, 1, clock.Now());
        account = outcome.account;
        WriteDown("celebration", outcome);
    });
    auto result = Tell<CelebrationResult>(outcome);
    result.celebrationId = id;
    result.quantity = left;
    return result;
}

} // namespace server
