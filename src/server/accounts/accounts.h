#pragma once

#include "server/accounts/account.h"
#include "server/clock.h"
#include "server/store/database.h"

#include <functional>
#include <optional>
#include <set>
#include <stdexcept>

namespace server {

// The players' accounts on disk. Nothing is kept in memory: whoever changes an account reads it, changes it and writes
// it within one transaction, together with whatever must happen with it or not at all.
class Accounts {
public:
    Accounts(Database& database, Clock& clock);

    // The account of that name, made at its first sign-in.
    Account Enter(const std::string& signInName, const std::function<void(Account&)>& atFirst = {});
    void BeginAnew(const Account& account); // it keeps its ids, as the phone compares them
    std::optional<Account> Find(std::string_view userId);
    std::optional<Account> FindPublic(std::string_view publicId);
    std::set<std::string> Banned(); // their ids: they stand in no list
    std::optional<Account> FindName(std::string_view signInName);

    // The picture that a player has made of himself, as others are told it. Few look at it: so it stands beside the
    // record, and its photo beside both. What is no avatar changes nothing; an empty text takes it away.
    std::string AvatarOf(std::string_view userId);
    std::optional<std::string> KeepAvatar(std::string_view userId, const std::string& told); // as others are told it
    std::optional<std::string> Photo(std::string_view digest);

    template <class Edit>
    Account Change(std::string_view userId, Edit edit)
    {
        Transaction transaction(database);
        std::optional<Account> account = Find(userId);
        if (!account) throw std::runtime_error("no such account");
        edit(*account);
        Save(*account);
        transaction.Commit();
        return std::move(*account);
    }

    void OnceWritten(std::function<void()> then) { database.OnceWritten(std::move(then)); }

private:
    void KeepPhoto(std::string_view userId, const std::string& digest, const std::string& file);
    Account Create(const std::string& signInName);
    void Save(const Account& account);

    Database& database;
    Clock& clock;
};

} // namespace server
