#include "rewards/server_gift.h"

#include "device/account_session.h"
#include "device/game_api.h"
#include "device/prefs.h"
#include "device/wallet.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/digest.h"
#include "engine/data/record.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

using engine::Time;

namespace {

constexpr double LookEvery = 300, LookAfterTrouble = 60, FirstRetry = 5;
constexpr int MostRetries = 3; // then the player must press

struct ClaimRequest {
    std::string requestId;
    RECORD(ClaimRequest, requestId)
};

// A balance that is missing or damaged changes nothing.
void SetBalance(const std::string& text, void (*set)(int64_t, bool))
{
    const std::string_view digits = engine::Trim(text);
    int64_t value = 0;
    const auto [end, trouble] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (trouble == std::errc() && end == digits.data() + digits.size() && value >= 0) set(value, false);
}

} // namespace

std::string ServerGift::PendingKey() const { return pendingKey + account; }

double ServerGift::SecondsLeft() const { return std::max(wait - (Time::Real() - toldAt), 0.0); }

std::string ServerGift::TimeLeft() const
{
    const auto seconds = int(std::ceil(SecondsLeft()));
    char text[24];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
    return text;
}

void ServerGift::Follow()
{
    const std::string& user = VantrelSocialAuthRuntime::Current().userId;
    if (user != account) {
        account = user;
        Forget();
        known = canClaim = busy = claiming = false;
        failures = 0;
        nextLook = 0;
    }
    if (account.empty() || busy) return;
    // One second after the countdown; when the server itself was late, not so soon.
    const double pause = wait > 0 ? wait + 1 : LookAfterTrouble;
    const bool isOver = known && !canClaim && Time::Real() - toldAt >= pause;
    if (isOver || Time::Real() >= nextLook) Look();
}

void ServerGift::Look()
{
    busy = true;
    nextLook = Time::Real() + LookEvery;
    const auto look = [this](const GameApi::Answer& answer) {
        busy = false;
        const Terms terms = Read(answer.body);
        if (!terms.ok) {
            nextLook = Time::Real() + LookAfterTrouble;
            return CouldNotLook(!terms.isAnswer ? answer.error : terms.trouble);
        }
        Apply(terms);
        const std::string pending = engine::Preferences::GetString(PendingKey());
        if (pending.empty()) return;
        if (terms.lastRequest != pending && canClaim) {
            if (failures < MostRetries) SendClaim(pending); // it never reached the server
            return;
        }
        if (terms.lastRequest == pending) FoundGiven();
        VRXPrefsV1::DeleteKey(PendingKey());
        VRXPrefsV1::Save();
    };
    GameApi::Ask("GET", address + "/status", "", look, [this] { busy = false; });
}

void ServerGift::Claim()
{
    if (busy || !canClaim) return;
    std::string id = engine::Preferences::GetString(PendingKey());
    if (id.empty()) {
        id = engine::NewGuid();
        VRXPrefsV1::SetString(PendingKey(), id);
        VRXPrefsV1::Flush();
    }
    failures = 0;
    SendClaim(id);
}

void ServerGift::SendClaim(const std::string& requestId)
{
    busy = claiming = true;
    const auto take = [this](const GameApi::Answer& answer) {
        busy = claiming = false;
        const Terms terms = Read(answer.body);
        const bool isGiven = terms.ok && terms.namesPrize;
        if (isGiven || terms.isTooEarly) {
            VRXPrefsV1::DeleteKey(PendingKey());
            Apply(terms);
        }
        if (isGiven) {
            failures = 0;
            return Won();
        }
        if (failures++ == 0) Failed(!terms.isAnswer ? answer.error : terms.trouble);
        nextLook = Time::Real() + FirstRetry * std::pow(3, failures);
    };
    GameApi::Ask("POST", address + claim, engine::ToJson(ClaimRequest{requestId}), take,
                 [this] { busy = claiming = false; });
}

void ServerGift::Apply(const Terms& terms)
{
    known = true;
    canClaim = terms.canClaim;
    toldAt = Time::Real();
    const auto now = engine::UnixMsFromUtcText(terms.now), next = engine::UnixMsFromUtcText(terms.next);
    wait = now && next ? double(*next - *now) / 1000 : 0; // the phone's own clock may be wrong
    SetBalance(terms.coins, PoolCurrency64::SetCoins);
    SetBalance(terms.gold, PoolCurrency64::SetGold);
    VRXPrefsV1::Save();
}
