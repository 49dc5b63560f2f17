#include "rewards/reward_words.h"

#include "engine/data/record.h"
#include "engine/data/text.h"
#include "wire/refusals.h"

namespace {

struct Reason {
    std::string message, error;
    RECORD(Reason, message, error)
};

} // namespace

std::string WhyNot(const GameApi::Answer& answer)
{
    if (!answer.error.empty()) return answer.error;
    const auto told = engine::FromJson<Reason>(answer.body);
    if (told && !engine::IsBlank(told->message)) return told->message;
    return InWords(told ? told->error : "", &Refusal::rewards, "SERVER ERROR");
}

std::string Received(int64_t amount, std::string_view sign)
{
    return "You just <color=#3B9B1B>received</color> " + std::string(sign) + " " + engine::Grouped(amount) + ".";
}

std::string LostBet(int64_t amount, std::string_view sign)
{
    return "You just <color=#BC4A24>bet</color> " + std::string(sign) + " " + engine::Grouped(amount) + ".";
}

std::string GotCue(const std::string& name) { return "You got the " + name + " cue!"; }

std::string ClaimedDay(int day) { return "Reward for day " + std::to_string(day) + " claimed"; }
