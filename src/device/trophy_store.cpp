#include "device/trophy_store.h"

#include "device/player_identity.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "engine/core/per_run.h"
#include "engine/storage/preferences.h"
#include "wire/trophies.h"

#include <algorithm>
#include <charconv>

engine::Event<> VRXTrophyStoreV12::Changed;

namespace {

constexpr int64_t MostSecondsAhead = 300;

CloudStateV1 earned;
const engine::PerRun run(earned);

template <class Number>
Number ToNumber(std::string_view text)
{
    Number value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

bool IsOffered(const CloudEntryV1& entry) { return VRXTrophyDataV12::Get(entry.level, entry.id) != nullptr; }

// Entries of the form "level|id|seconds", joined by ";". One that this version doesn't know is kept for those that do.
std::vector<CloudEntryV1> ReadEntries(std::string_view text)
{
    std::vector<CloudEntryV1> entries;
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(';'));
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        const size_t first = piece.find('|'), last = piece.rfind('|');
        if (first == last) continue;
        entries.push_back({ToNumber<int>(piece.substr(0, first)),
                           std::string(piece.substr(first + 1, last - first - 1)),
                           std::max<int64_t>(ToNumber<int64_t>(piece.substr(last + 1)), 1)});
    }
    return entries;
}

std::vector<CloudEntryV1>& Load()
{
    const std::string uid = PlayerIdentity::Id();
    if (uid != earned.uid)
        earned = {uid, ReadEntries(engine::Preferences::GetString(PlayerIdentity::AccountKey(prefs::Trophies)))};
    return earned.entries;
}

void Save()
{
    std::string text;
    for (const CloudEntryV1& entry : earned.entries)
        text +=
            (text.empty() ? "" : ";") + std::to_string(entry.level) + "|" + entry.id + "|" + std::to_string(entry.at);
    VRXPrefsV1::SetString(PlayerIdentity::AccountKey(prefs::Trophies), text);
    VRXPrefsV1::Save();
    VRXTrophyStoreV12::Changed.Raise();
}

CloudEntryV1* Find(int level, std::string_view id)
{
    auto& entries = Load();
    const auto found = std::find_if(entries.begin(), entries.end(),
                                    [=](const CloudEntryV1& e) { return e.level == level && e.id == id; });
    return found == entries.end() ? nullptr : &*found;
}

} // namespace

bool VRXTrophyStoreV12::IsEarned(int level, std::string_view id) { return Find(level, id) != nullptr; }

int64_t VRXTrophyStoreV12::EarnedAt(int level, std::string_view id)
{
    const CloudEntryV1* const entry = Find(level, id);
    return entry ? entry->at : 0;
}

int VRXTrophyStoreV12::CountForLevel(int level)
{
    const auto& entries = Load();
    return int(std::count_if(entries.begin(), entries.end(),
                             [=](const CloudEntryV1& e) { return e.level == level && IsOffered(e); }));
}

bool VRXTrophyStoreV12::Award(int level, const std::string& id, int64_t at)
{
    if (Find(level, id) || earned.uid.empty()) return false;
    earned.entries.push_back({level, id, at});
    Save();
    return true;
}

std::string VRXTrophyStoreV12::ExportCloudV1()
{
    Load();
    CloudStateV1 sorted = earned;
    std::erase_if(sorted.entries, [](const CloudEntryV1& e) { return !IsOffered(e); });
    std::sort(sorted.entries.begin(), sorted.entries.end(), [](const CloudEntryV1& a, const CloudEntryV1& b) {
        return std::tie(a.level, a.id) < std::tie(b.level, b.id);
    });
    return engine::ToJson(sorted);
}

bool VRXTrophyStoreV12::MergeCloudV1(const std::string& json, int64_t now)
{
    Load();
    const auto state = engine::FromJson<CloudStateV1>(json);
    if (!state || earned.uid.empty() || state->uid != earned.uid || state->entries.size() > MostTrophies) return false;
    const int64_t latest = now + MostSecondsAhead;
    for (const CloudEntryV1& entry : state->entries)
        if (!IsOffered(entry) || entry.at < 1 || entry.at > latest) return false;
    bool isNew = false;
    for (const CloudEntryV1& entry : state->entries) {
        CloudEntryV1* known = Find(entry.level, entry.id);
        if (known && known->at <= entry.at) continue;
        isNew = true;
        if (known)
            known->at = entry.at;
        else
            earned.entries.push_back(entry);
    }
    if (isNew) Save();
    return true;
}
