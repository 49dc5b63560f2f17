#include "rewards/server_gift.h"

#include "device/account_session.h"
#include "device/errands.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "rewards/reward_words.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

using engine::Time;

namespace {

constexpr double LookEvery = 300, LookAfterTrouble = 60;

} // namespace

std::string ServerGift::TimeLeft() const
{
    const auto seconds = int(std::ceil(std::max(wait - (Time::Real() - toldAt), 0.0)));
    char text[24];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
    return text;
}

void ServerGift::Follow()
{
    const std::string& user = VantrelSocialAuthRuntime::Current().userId;
    const bool isNew = std::exchange(account, user) != user;
    // Whatever came of a claim, here or in an earlier run of the game: what was known is over.
    const bool isOver = isClaimed && !Errands::IsUnderWay(claim);
    isClaimed = Errands::IsUnderWay(claim);
    if (isNew || isOver) {
        known = false;
        nextLook = 0;
    }
    if (account.empty() || busy) return;
    // One second after the countdown; when the server itself was late, not so soon.
    const double pause = wait > 0 ? wait + 1 : LookAfterTrouble;
    const bool isDue = known && !canClaim && Time::Real() - toldAt >= pause;
    if (isDue || Time::Real() >= nextLook) Look();
}

void ServerGift::Look()
{
    busy = true;
    nextLook = Time::Real() + LookEvery;
    const auto look = [this](const GameApi::Answer& answer) {
        busy = false;
        const auto terms = read(answer.body);
        trouble = terms ? "" : WhyNot(answer);
        if (!terms) {
            nextLook = Time::Real() + LookAfterTrouble;
            return;
        }
        known = true;
        canClaim = terms->canClaim;
        toldAt = Time::Real();
        const auto now = engine::UnixMsFromUtcText(terms->now), next = engine::UnixMsFromUtcText(terms->next);
        wait = now && next ? double(*next - *now) / 1000 : 0; // the phone's own clock may be wrong
    };
    GameApi::Ask("GET", status, "", look, [this] { busy = false; });
}
