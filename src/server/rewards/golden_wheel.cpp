#include "server/rewards/golden_wheel.h"

#include "engine/data/digest.h"
#include "wire/refusals.h"

#include <algorithm>

namespace server {

namespace {

constexpr int SpinPrice = 20, GemsForCue = 5;
constexpr double SecondsToStop = 15;
constexpr std::array<int, WheelPrizes.size()> Weights{14, 16, 12, 10, 3, 5, 6, 12, 2, 10, 1, 9};
const std::string Ids = "wheel:", Name = "Golden Wheel";

} // namespace

const Product* GoldenWheel::NextCue(const Account& account) const
{
    for (const std::string& id : catalog.Ids("cue"))
        if (!Owns(account.ownedCues, id)) return catalog.Find(id);
    return nullptr;
}

// Who owns them all sees the last one, as his.
SGWWheelState GoldenWheel::Describe(const Account& account) const
{
    const Product* next = NextCue(account);
    return Describe(account, next ? next : catalog.Find(catalog.Ids("cue").back()));
}

SGWWheelState GoldenWheel::Describe(const Account& account, const Product* cue) const
{
    SGWWheelState state;
    state.ok = true;
    state.lastGem = state.sgem = account.wheelGems;
    state.gemsRequired = GemsForCue;
    state.spinAmount = SpinPrice;
    state.spinCurrency = "GOLD";
    state.targetOwned = Owns(account.ownedCues, cue->id);
    state.giftCue = !state.targetOwned && account.wheelGems >= GemsForCue;
    state.targetId = cue->id;
    if (!state.targetOwned) state.notOwned = cue->id;
    state.targetName = cue->skin;
    state.targetPrice = cue->price;
    state.targetCurrency = cue->currency;
    state.targetImage = cue->visualPath;
    state.targetPower = cue->power;
    state.targetSpin = cue->spin;
    state.targetAim = cue->aim;
    state.targetCharge = cue->chargePrice;
    return state;
}

SGWWheelState GoldenWheel::State(const std::string& userId)
{
    const Account account = accounts.Find(userId).value();
    return Describe(account);
}

// Gems are worth a cue, and nothing to a player who owns them all.
int GoldenWheel::Draw(bool withGems)
{
    auto weights = Weights;
    for (size_t i = 0; i < weights.size(); ++i)
        if (!withGems && WheelPrizes[i].kind == WheelPrize::Gems) weights[i] = 0;
    return std::discrete_distribution<int>(weights.begin(), weights.end())(random);
}

SGWWheelState GoldenWheel::Spin(const std::string& userId)
{
    int index = 0;
    std::string error;
    const Account account = accounts.Change(userId, [&](Account& a) {
        index = Draw(NextCue(a) != nullptr);
        const WheelPrize& prize = WheelPrizes[size_t(index)];
        if (a.gold < SpinPrice) error = RefusalCode("need_gold");
        if (!error.empty()) return;
        const Account before = a;
        a.gold -= SpinPrice;
        history.AddChange("Bet in " + Name, before, a);
        if (prize.kind == WheelPrize::Gems) a.wheelGems = std::min(a.wheelGems + prize.amount, GemsForCue);
        const Winning winning{prize.kind == WheelPrize::Coins ? prize.amount : 0,
                              prize.kind == WheelPrize::Gold ? prize.amount : 0, prize.name, Name};
        winnings.Keep(userId, Ids + engine::NewGuid(), winning, SecondsToStop);
    });
    SGWWheelState state = Describe(account);
    state.ok = error.empty();
    state.error = error;
    if (!state.ok) return state;
    state.index = index;
    state.prizeName = WheelPrizes[size_t(index)].name;
    sessions.PushAccount(userId);
    return state;
}

WheelClaim GoldenWheel::Claim(const std::string& userId)
{
    WheelClaim claim;
    for (const Winning& prize : winnings.PayAll(userId, Ids)) claim.prizes.push_back(prize.answer);
    sessions.PushAccount(userId);
    return claim;
}

// The answer still describes the cue that was given; the next question shows what comes after it.
SGWWheelState GoldenWheel::TakeCue(const std::string& userId)
{
    const Product* given = nullptr;
    const Account account = accounts.Change(userId, [&](Account& a) {
        const Product* cue = NextCue(a);
        if (!cue || a.wheelGems < GemsForCue) return;
        given = cue;
        a.ownedCues.push_back(cue->id);
        a.wheelGems = 0;
    });
    if (!given) return Describe(account);
    sessions.PushAccount(userId);
    SGWWheelState state = Describe(account, given);
    state.justGranted = true;
    return state;
}

} // namespace server
