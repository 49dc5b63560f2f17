#include "device/remote_level_economy.h"

#include "device/account_session.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/server_address.h"
#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/net/http.h"
#include "engine/storage/preferences.h"
#include "table/rules/levels.h"
#include "wire/addresses.h"

#include <algorithm>

using Economy = PoolLevelEconomyRemoteV6;

namespace {

constexpr float TimeoutSeconds = 8;
constexpr const char* Path = address::LevelEconomy;

} // namespace

engine::Event<> Economy::Updated;

void Economy::Install()
{
    const auto object = engine::Object::Create("VRX LEVEL ECONOMY REMOTE V6");
    object->KeepAcrossLoads();
    object->Add<Economy>();
}

void Economy::Awake()
{
    engine::LogInfo("VRX LEVEL UI V10: BOOT source=Install");
    ApplyJson(engine::Preferences::GetString(prefs::LevelEconomy));
    signedIn = VantrelSocialAuthRuntime::LoginSucceeded.Subscribe(this, [this] { isDue = true; });
    StartRoutine(PollLoop());
}

const LevelRow* Economy::Find(int level)
{
    const auto found = levels.find(rules::NearestVenue(level));
    return found == levels.end() ? nullptr : &found->second;
}

bool Economy::ApplyJson(const std::string& json)
{
    const auto response = engine::FromJson<LevelResponse>(json);
    if (!response || !response->ok) return false;
    std::map<int, LevelRow> table;
    for (LevelRow row : response->levels) {
        if (!rules::IsVenue(row.level)) continue;
        row.entryCurrency = engine::EqualIgnoringCase(row.entryCurrency, "G") ? "G" : "C";
        row.entryCost = std::max<int64_t>(row.entryCost, 0);
        row.winnerCoins = std::max<int64_t>(row.winnerCoins, 0);
        row.winnerPoints = std::max(row.winnerPoints, 0);
        row.winnerRequired = std::max<int64_t>(row.winnerRequired, 0);
        table[row.level] = row;
    }
    if (table.empty()) return false;
    levels = std::move(table);
    Updated.Raise();
    return true;
}

engine::Routine Economy::PollLoop()
{
    for (;; co_await engine::Until([this] { return isDue || engine::Time::Real() >= nextPoll; })) {
        const bool wantsToKnow = std::exchange(isDue, false);
        nextPoll = engine::Time::Real() + PollSeconds;
        if (isToldByLink && !wantsToKnow) continue;
        bool isTold = false;
        for (const std::string& address : {GameServerAddress::Url(Path), GameServerAddress::SecondUrl(Path)})
            if (!isTold && !address.empty()) co_await Fetch(address, isTold);
        if (!isTold && levels.empty() && !std::exchange(hasWarned, true))
            engine::LogWarning("VRX LEVEL UI V10: NO CATALOGUE RECEIVED");
    }
}

engine::Routine Economy::Fetch(std::string address, bool& isTold)
{
    engine::HttpRequest request{"GET", address + "?v=" + std::to_string(engine::UnixMilliseconds() / 1000)};
    request.headers = {{"Cache-Control", "no-cache"}};
    request.timeoutSeconds = TimeoutSeconds;
    const engine::HttpTransfer transfer = engine::HttpTransfer::Start(std::move(request));
    co_await transfer.Done();
    const engine::HttpReply& reply = transfer.Reply();
    const bool isKnown = reply.Ok() && reply.body == engine::Preferences::GetString(prefs::LevelEconomy);
    isTold = isKnown || (reply.Ok() && ApplyJson(reply.body));
    if (isTold && !isKnown) {
        VRXPrefsV1::SetString(prefs::LevelEconomy, reply.body);
        VRXPrefsV1::Save();
    } else if (!isTold && reply.Ok()) {
        engine::LogWarning({"VRX LEVEL UI V10: JSON REJECTED url=", address, " bytes=", reply.body.size()});
    } else if (!isTold) {
        engine::LogWarning(
            {"VRX LEVEL UI V10: FETCH FAIL url=", address, " code=", reply.status, " error=", reply.error});
    }
}
