#include "server/accounts/accounts.h"

#include "engine/data/digest.h"

#include <algorithm>
#include <random>

namespace server {

namespace {

constexpr const char* StarterCue = "cue_cornerPub";

std::string NewPublicId()
{
    std::random_device random;
    return std::to_string(std::uniform_int_distribution<int>(100000000, 999999999)(random));
}

std::optional<Account> Read(Database::Rows rows)
{
    if (!rows.Next()) return std::nullopt;
    auto account = engine::FromJson<Account>(rows.Text(0));
    if (!account) throw std::runtime_error("damaged account record: " + account.error.message);
    return std::move(account.record);
}

} // namespace

std::vector<PoolCelebrationInventoryItem> Each(const std::vector<std::string>& ids, int64_t quantity)
{
    std::vector<PoolCelebrationInventoryItem> items;
    for (const std::string& id : ids) items.push_back({id, quantity});
    return items;
}

bool IsFacebookId(std::string_view id)
{
    return id.size() <= 20 && id.find_first_not_of("0123456789") == id.npos && id.find_first_not_of('0') != id.npos;
}

bool Owns(const std::vector<std::string>& list, std::string_view id)
{
    return std::find(list.begin(), list.end(), id) != list.end();
}

std::string JoinedByCommas(const std::vector<std::string>& list)
{
    std::string text;
    for (const std::string& entry : list) text += (text.empty() ? "" : ",") + entry;
    return text;
}

std::optional<Account> Accounts::Find(std::string_view userId)
{
    return Read(database.Select("SELECT record FROM accounts WHERE user_id = ?1", userId));
}

std::optional<Account> Accounts::FindPublic(std::string_view publicId)
{
    return Read(database.Select("SELECT record FROM accounts WHERE public_id = ?1", publicId));
}

std::optional<Account> Accounts::FindName(std::string_view name)
{
    return Read(database.Select("SELECT record FROM accounts WHERE sign_in_name = ?1", name));
}

std::string Accounts::Avatar(std::string_view userId)
{
    auto rows = database.Select("SELECT payload FROM avatars WHERE user_id = ?1", userId);
    return rows.Next() ? rows.Text(0) : "";
}

void Accounts::KeepAvatar(std::string_view userId, const std::string& payload)
{
    if (payload == Avatar(userId)) return;
    database.Run("INSERT INTO avatars (user_id, payload) VALUES (?1, ?2) "
                 "ON CONFLICT (user_id) DO UPDATE SET payload = excluded.payload",
                 userId, payload);
}

Account Accounts::Enter(const std::string& name, const std::function<void(Account&)>& atFirst)
{
    Transaction transaction(database);
    auto account = FindName(name);
    if (!account) {
        account = Create(name);
        if (atFirst) atFirst(*account);
        Save(*account);
    }
    transaction.Commit();
    return std::move(*account);
}

void Accounts::BeginAnew(const Account& account)
{
    Account fresh = Create(account.signInName);
    fresh.userId = account.userId;
    fresh.publicId = account.publicId;
    Save(fresh);
    KeepAvatar(fresh.userId, "");
}

Account Accounts::Create(const std::string& name)
{
    Account account;
    account.userId = engine::NewGuid();
    for (const int dash : {8, 13, 18, 23}) account.userId.insert(size_t(dash), "-");
    do {
        account.publicId = NewPublicId();
    } while (FindPublic(account.publicId));
    account.signInName = account.displayName = name;
    account.email = name + "@test.invalid";
    std::replace(account.email.begin(), account.email.end(), ' ', '.');
    account.registeredAtMs = clock.Now();
    account.ownedCues = {StarterCue};
    account.selectedCue = StarterCue;
    account.ownedPrints = {"print_wolf"};
    account.celebrations =
        Each({"vrx_fx_grand_fireworks_v1", "vrx_fx_rainbow_ribbon_v1", "vrx_fx_star_confetti_v1"}, 3);
    return account;
}

void Accounts::Save(const Account& account)
{
    database.Run("INSERT INTO accounts (user_id, public_id, sign_in_name, record) VALUES (?1, ?2, ?3, ?4) "
                 "ON CONFLICT (user_id) DO UPDATE SET record = excluded.record",
                 account.userId, account.publicId, account.signInName, engine::ToJson(account));
}

} // namespace server
