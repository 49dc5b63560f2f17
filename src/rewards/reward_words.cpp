#include "rewards/reward_words.h"

#include "engine/data/record.h"
#include "engine/data/text.h"

namespace {

struct Refusal {
    std::string message, error;
    RECORD(Refusal, message, error)
};
constexpr std::pair<std::string_view, const char*> Known[] = {{"need_gold", "NOT ENOUGH GOLD"},
                                                              {"need_coins", "NOT ENOUGH COINS"},
                                                              {"game_disabled", "GAME IS OFF"},
                                                              {"account_banned", "ACCOUNT BLOCKED"},
                                                              {"auth_required", "PLEASE SIGN IN"}};

} // namespace

std::string WhyNot(const GameApi::Answer& answer)
{
    if (!answer.error.empty()) return answer.error;
    const auto told = engine::FromJson<Refusal>(answer.body);
    if (told && !engine::IsBlank(told->message)) return told->message;
    for (const auto& [error, text] : Known)
        if (told && told->error == error) return text;
    return "SERVER ERROR";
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
