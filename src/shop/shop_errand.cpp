#include "shop/shop_errand.h"

#include "engine/data/text.h"
#include "wire/refusals.h"

static_assert(IsRefusal(GameApi::NoAnswer) && IsRefusal(GameApi::NotSignedIn) && IsRefusal(GameApi::NotVerified) &&
                  IsRefusal(Errands::StillAsking),
              "what the phone says itself has words in each window, too");

ShopAnswer shop::ReadAnswer(const GameApi::Answer& answer)
{
    auto read = engine::FromJson<ShopAnswer>(answer.body);
    ShopAnswer result = read ? std::move(*read) : ShopAnswer{};
    result.ok = result.ok && answer.isSuccess;
    if (!answer.error.empty()) result.error = answer.error;
    result.error = InWords(result.error, &Refusal::shop, result.error);
    if (!result.ok && engine::IsBlank(result.error)) result.error = "SERVER ERROR";
    return result;
}

// Only what the server said itself is told as its words.
std::string shop::ReasonOf(const std::string& error)
{
    if (error == Errands::StillAsking || error == GameApi::NoAnswer) return error;
    return "SERVER: " + error;
}

void shop::Send(const std::string& address, const std::string& json, engine::Ref<engine::Object> who, const Done& done)
{
    Errands::Send(address, json, who, [done](const GameApi::Answer& answer) { done(ReadAnswer(answer)); });
}

void shop::Ask(const std::string& address, const std::string& json,
               const std::function<void(const ShopAnswer&, const std::string& body)>& done)
{
    GameApi::Ask(
        json.empty() ? "GET" : "POST", address, json,
        [done](const GameApi::Answer& answer) { done(ReadAnswer(answer), answer.body); },
        [done] {
            done(ReadAnswer({{}, GameApi::OtherAccount}), {});
        });
}
