#pragma once

#include "server/accounts/accounts.h"
#include "server/history/history.h"
#include "wire/celebrations.h"
#include "wire/shop.h"

#include <string>
#include <vector>

namespace server {

// Sells cues, table prints, celebrations and what avatars wear, buys cues and prints back for coins, and remembers
// which one is in use. What was paid is written into the player's ledger. A refusal changes nothing.
class Sales {
public:
    Sales(Accounts& accounts, const Catalog& catalog, History& history, Clock& clock)
        : accounts(accounts), catalog(catalog), history(history), clock(clock)
    {
    }

    CueResult Cue(const std::string& userId, std::string_view operation, const std::string& id);
    CueResult Recharge(const std::string& userId, const RechargeRequest& wanted); // the charge itself is the device's
    PrintResult Print(const std::string& userId, std::string_view operation, const std::string& id);
    AvatarResult Avatars(const std::string& userId, std::string_view operation, const std::vector<std::string>& ids);
    CelebrationResult Celebration(const std::string& userId, std::string_view operation, const std::string& id);

private:
    // Which of an account's lists a product belongs to, and what takes the place of one that was sold.
    struct Shelf {
        const char *group, *starter, *name;
        std::vector<std::string> Account::*owned;
        std::string Account::*selected;
    };
    static const Shelf Cues, Prints, AvatarItems;

    struct Payment {
        std::string product;
        std::string_view currency;
        int64_t amount = 0; // what the account got
    };
    struct Outcome {
        Account account;
        std::string error; // for the player
        int price = 0, refund = 0;
        std::string currency;
        std::vector<Payment> payments;
    };
    // All of the products or none.
    Outcome Do(const Shelf& shelf, const std::string& userId, std::string_view operation,
               const std::vector<std::string>& ids);
    void DoOne(const Shelf& shelf, std::string_view operation, const std::string& id, Outcome& outcome) const;
    static void Pay(const Product& product, Outcome& outcome);
    static void Buy(const Shelf& shelf, const Product& product, Outcome& outcome);
    static void Sell(const Shelf& shelf, const Product& product, Outcome& outcome);
    void WriteDown(const std::string& kind, const Outcome& outcome);

    Accounts& accounts;
    const Catalog& catalog;
    History& history;
    Clock& clock;
};

} // namespace server
