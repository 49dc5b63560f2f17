#include "server/shop/sales.h"

#include "Online/wire/level_economy.h"

#include <algorithm>

namespace server {

const Sales::Shelf Sales::Cues{"cue", "cue_cornerPub", "cue", &Account::ownedCues, &Account::selectedCue};
const Sales::Shelf Sales::Prints{"print", "", "table print", &Account::ownedPrints, &Account::selectedPrint};

void Sales::Buy(const Shelf& shelf, const Product& product, Outcome& outcome)
{
    Account& account = outcome.account;
    const bool isGold = product.currency == "GOLD" || product.currency == "GCASH";
    int64_t& balance = isGold ? account.gold : account.coins;
    if (Owns(account.*shelf.owned, product.id))
        outcome.error = "ALREADY OWNED";
    else if (!product.enabled || !product.purchasable || product.price < 0)
        outcome.error = "UNAVAILABLE";
    else if (AccountLevelOf(account.winner, account.coins) < product.fromRank)
        outcome.error = "RANK " + std::to_string(product.fromRank);
    else if (balance < product.price)
        outcome.error = isGold ? "NEED GOLD" : "NEED COINS";
    if (!outcome.error.empty()) return;
    balance -= product.price;
    (account.*shelf.owned).push_back(product.id);
    outcome.price = product.price;
    outcome.currency = isGold ? "GOLD" : "COINS";
}

void Sales::Sell(const Shelf& shelf, const Product& product, Outcome& outcome)
{
    Account& account = outcome.account;
    if (product.id == shelf.starter) {
        outcome.error = "STARTER CUE";
        return;
    }
    outcome.refund = std::max(product.hasSellPrice ? product.sellPrice : product.price / 2, 0);
    outcome.currency = "COINS";
    account.coins += outcome.refund;
    std::erase(account.*shelf.owned, product.id);
    if (account.*shelf.selected == product.id) account.*shelf.selected = shelf.starter;
}

void Sales::WriteDown(const Shelf& shelf, const Product& product, const Outcome& outcome)
{
    const int64_t amount = int64_t(outcome.refund) - outcome.price;
    if (amount == 0) return;
    const std::string message = std::string(amount < 0 ? "Bought " : "Sold ") + shelf.name + " " + product.skin;
    history.Add(outcome.account.userId, outcome.currency == "GOLD" ? "G" : "C", amount, message);
}

Sales::Outcome Sales::Do(const Shelf& shelf, const std::string& userId, std::string_view operation,
                         const std::string& id)
{
    Outcome outcome;
    const Product* product = catalog.Find(id);
    if (operation != "inventory" && (!product || product->group != shelf.group)) outcome.error = "UNAVAILABLE";
    accounts.Change(userId, [&](Account& account) {
        outcome.account = account;
        if (operation == "inventory" || !outcome.error.empty()) return;
        if (operation == "purchase")
            Buy(shelf, *product, outcome);
        else if (!Owns(account.*shelf.owned, id))
            outcome.error = "NOT OWNED";
        else if (operation == "sell")
            Sell(shelf, *product, outcome);
        else
            outcome.account.*shelf.selected = id;
        if (!outcome.error.empty()) return;
        account = outcome.account;
        WriteDown(shelf, *product, outcome);
    });
    return outcome;
}

CueResult Sales::Cue(const std::string& userId, std::string_view operation, const std::string& id)
{
    const Outcome o = Do(Cues, userId, operation, id);
    return {o.error.empty(),       o.error, o.account.coins, o.account.gold, o.account.winner, o.account.ownedCues,
            o.account.selectedCue, o.price, o.refund,        o.currency};
}

PrintResult Sales::Print(const std::string& userId, std::string_view operation, const std::string& id)
{
    const Outcome o = Do(Prints, userId, operation, id);
    return {o.error.empty(),         o.error, o.account.coins, o.account.gold, o.account.winner, o.account.ownedPrints,
            o.account.selectedPrint, o.price, o.refund,        o.currency};
}

} // namespace server
