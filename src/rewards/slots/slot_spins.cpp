#include "rewards/slots/slot_spins.h"

#include "device/errands.h"
#include "engine/data/log.h"
#include "rewards/reward_words.h"
#include "wire/addresses.h"

namespace {

struct Wish {
    int64_t bet = 0;
    std::string game;
    RECORD(Wish, bet, game)
};

} // namespace

void SlotSpins::FetchRules(const SlotGame& game, std::function<void(std::optional<RemoteSlotsConfig>)> done)
{
    GameApi::Ask(
        "GET", std::string(address::SlotRules) + game.key, "",
        [done](const GameApi::Answer& answer) {
            const auto told = engine::FromJson<RemoteSlotsAnswer>(answer.body);
            if (!told && answer.isSuccess)
                engine::LogWarning("SGW SLOTS: bad dashboard settings: " + told.error.message);
            const bool isSound = told && told->config && told->config->IsSound();
            if (!isSound) engine::LogWarning("SGW SLOTS: dashboard settings not loaded, using the last known ones");
            done(isSound ? told->config : std::nullopt);
        },
        [done] { done({}); });
}

void SlotSpins::Spin(const SlotGame& game, int64_t bet, engine::Ref<engine::Object> who, Done done)
{
    const std::string wish = engine::ToJson(Wish{bet, game.key});
    for (const std::string& other : Errands::UnderWay(address::SpinSlots))
        if (other != wish) return done(nullptr, Errands::StillAsking);
    Errands::Send(address::SpinSlots, wish, who, [key = game.key, bet, done](const GameApi::Answer& answer) {
        const auto spin = engine::FromJson<ServerSpinAnswer>(answer.body);
        if (spin && spin->Answers({bet, key, spin->spinId}))
            done(&*spin, "");
        else
            done(nullptr, WhyNot(answer));
    });
}

void SlotSpins::Claim(const std::string& spinId, engine::Ref<engine::Object> who,
                      std::function<void(const std::string& why)> heard)
{
    Errands::Send(address::ClaimSlotWin, engine::ToJson(SlotClaimRequest{spinId}), who,
                  [heard](const GameApi::Answer& answer) {
                      if (answer.isSuccess || answer.error == Errands::StillAsking) heard(answer.error);
                  });
}
