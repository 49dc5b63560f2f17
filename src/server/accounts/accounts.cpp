#include "server/accounts/accounts.h"

#include "engine/data/digest.h"
#include "engine/data/text.h"
#include "server/accounts/avatars.h"
#include "wire/facebook_id.h"
#include "wire/shop.h"

#include <algorithm>
#include <random>

namespace server {

namespace {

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

std::vector<PoolCelebrationInventoryItem> OfEach(const std::vector<std::string>& ids, int64_t quantity)
{
    std::vector<PoolCelebrationInventoryItem> items;
    for (const std::string& id : ids) items.push_back({id, quantity});
    return items;
}

int64_t AddOne(std::vector<PoolCelebrationInventoryItem>& celebrations, const std::string& id)
{
    auto owned =
        std::find_if(celebrations.begin(), celebrations.end(), [&](const auto& item) { return item.id == id; });
    if (owned == celebrations.end()) owned = celebrations.insert(celebrations.end(), {id, 0});
    return ++owned->quantity;
}

std::string OneLine(std::string_view told, size_t longest)
{
    std::string line(told);
    std::replace_if(
        line.begin(), line.end(), [](char c) { return static_cast<unsigned char>(c) < ' ' || c == '\x7f'; }, ' ');
    return std::string(engine::CutUtf16(engine::Trim(line), longest));
}

PlayerProfile Checked(PlayerProfile told)
{
    for (const engine::Field& field : PlayerProfile::RecordFields()) {
        std::string& text = *engine::FieldNamed<std::string>(told, field.name);
        if (text != PlayerProfile::TakenBack) text = OneLine(text);
    }
    const std::string& id = told.facebookId;
    if (id != PlayerProfile::TakenBack && !IsFacebookId(id)) told.facebookId.clear();
    return told;
}

bool Owns(const std::vector<std::string>& list, std::string_view id)
{
    return std::find(list.begin(), list.end(), id) != list.end();
}

Accounts::Accounts(Database& database, Clock& clock) : database(database), clock(clock)
{
    // Files of earlier versions hold the photos within the avatars.
    std::vector<std::pair<std::string, std::string>> whole;
    for (auto rows = database.Select("SELECT user_id, payload FROM avatars WHERE length(payload) > ?1",
                                     int64_t(LongestPayload));
         rows.Next();)
        whole.emplace_back(rows.Text(0), rows.Text(1));
    for (const auto& [userId, payload] : whole)
        if (!KeepAvatar(userId, payload)) KeepAvatar(userId, "");
}

std::set<std::string> Accounts::Banned()
{
    std::set<std::string> ids;
    for (auto rows = database.Select("SELECT user_id FROM accounts WHERE json_extract(record, '$.banned')");
         rows.Next();)
        ids.insert(rows.Text(0));
    return ids;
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

std::string Accounts::AvatarOf(std::string_view userId)
{
    auto rows = database.Select("SELECT payload FROM avatars WHERE user_id = ?1", userId);
    return rows.Next() ? rows.Text(0) : "";
}

std::optional<std::string> Accounts::KeepAvatar(std::string_view userId, const std::string& told)
{
    const auto avatar = told.empty() ? Avatar{} : ReadAvatar(told);
    if (!avatar || avatar->payload == AvatarOf(userId)) return avatar ? std::optional(avatar->payload) : std::nullopt;
    Transaction transaction(database);
    if (!avatar->photo.empty()) KeepPhoto(userId, avatar->photoDigest, avatar->photo);
    database.Run("INSERT INTO avatars (user_id, payload) VALUES (?1, ?2) "
                 "ON CONFLICT (user_id) DO UPDATE SET payload = excluded.payload",
                 userId, avatar->payload);
    transaction.Commit();
    return avatar->payload;
}

// The last ones stay as well: a list that is shown somewhere may still name them.
void Accounts::KeepPhoto(std::string_view userId, const std::string& digest, const std::string& file)
{
    constexpr int64_t Kept = 3;
    database.Run("INSERT OR REPLACE INTO photos (user_id, digest, file) VALUES (?1, ?2, ?3)", userId, digest,
                 engine::Base64(file));
    database.Run("DELETE FROM photos WHERE user_id = ?1 AND id NOT IN "
                 "(SELECT id FROM photos WHERE user_id = ?1 ORDER BY id DESC LIMIT ?2)",
                 userId, Kept);
}

std::optional<std::string> Accounts::Photo(std::string_view digest)
{
    auto rows = database.Select("SELECT file FROM photos WHERE digest = ?1 LIMIT 1", digest);
    return rows.Next() ? engine::FromBase64(rows.Text(0)) : std::nullopt;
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
        OfEach({"vrx_fx_grand_fireworks_v1", "vrx_fx_rainbow_ribbon_v1", "vrx_fx_star_confetti_v1"}, 3);
    return account;
}

void Accounts::Save(const Account& account)
{
    database.Run("INSERT INTO accounts (user_id, public_id, sign_in_name, record) VALUES (?1, ?2, ?3, ?4) "
                 "ON CONFLICT (user_id) DO UPDATE SET record = excluded.record",
                 account.userId, account.publicId, account.signInName, engine::ToJson(account));
}

} // namespace server
