#include "server/rewards/level_rewards.h"

#include "wire/level_economy.h"

namespace server {

namespace {

const std::vector<LevelReward>& Plan()
{
    static const std::vector<LevelReward> plan{
        {3, 100},
        {5, 500, 0, {"cue_flagESP", "cue_flagBRA"}},
        {7, 1000, 50},
        {8, 2500, 0, {"cue_eightBall", "cue_star"}},
        {10, 5000, 100},
        {12, 0, 0, {"cue_flagDEU", "cue_flagFRA", "cue_flagITA"}},
        {15, 25'000, 250},
        {16, 50'000, 0, {"cue_heart3"}},
        {20, 75'000, 300},
        {25, 100'000, 0, {"cue_copper"}},
        {30, 150'000, 400},
        {40, 250'000, 0, {"cue_jade"}},
        {50, 500'000, 600},
        {75, 1'000'000, 1000},
        {100, 5'000'000, 2500, {"cue_arcaneMoon"}},
    };
    return plan;
}

void Give(Account& account, const LevelReward& reward)
{
    account.coins += reward.coins;
    account.gold += reward.gold;
    for (const std::string& cue : reward.cues)
        if (!Owns(account.ownedCues, cue)) account.ownedCues.push_back(cue);
}

} // namespace

LevelRewardsStatus LevelRewards::Status(const std::string& userId)
{
    LevelRewardsStatus status{.ok = true};
    bool gave = false;
    const Account account = accounts.Change(userId, [&](Account& a) {
        status.level = AccountLevelOf(a.winner, a.coins); // before the gifts: their coins must not bring the next one
        const Account before = a;
        for (const LevelReward& reward : Plan()) {
            if (reward.level > status.level || reward.level <= a.rewardedLevel) continue;
            Give(a, reward);
            a.rewardedLevel = reward.level;
            gave = true;
        }
        history.AddChange("Level Rewards", before, a);
    });
    for (LevelReward reward : Plan()) {
        reward.received = reward.level <= account.rewardedLevel;
        status.rewards.push_back(std::move(reward));
    }
    if (gave) sessions.PushAccount(userId);
    return status;
}

} // namespace server
