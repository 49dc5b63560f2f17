#pragma once

#include "device/account_session.h"
#include "device/game_api.h"
#include "device/wallet.h"
#include "engine/data/text.h"

#include <algorithm>
#include <functional>
#include <string>

// What cues and prints have in common when they ask the game server: one question at a time, and a result in any case.
namespace shop {

template <class Result>
using Done = std::function<void(const Result&)>;

template <class Result>
Result Fail(std::string_view reason)
{
    Result result;
    result.error = engine::IsBlank(reason) ? "SERVER ERROR" : std::string(engine::Trim(reason));
    return result;
}

template <class Result>
Result ReadResult(const GameApi::Answer& answer)
{
    if (!answer.error.empty())
        return Fail<Result>(answer.error == GameApi::NotVerified ? "AUTH TOKEN FAILED" : answer.error);
    auto read = engine::FromJson<Result>(answer.body);
    if (!read) return Fail<Result>("");
    if (answer.isSuccess && read->ok) return std::move(*read);
    read->ok = false;
    read->error = Fail<Result>(read->error).error;
    return std::move(*read); // a refusal, too, tells what the account has
}

// `apply` runs for a success only, and may turn it into a failure.
template <class Result>
void Ask(bool& busy, const std::string& path, const std::string& json, std::function<void(Result&)> apply,
         Done<Result> done)
{
    const auto answer = [&busy, done](const Result& result) {
        busy = false;
        if (done) done(result);
    };
    if (!VantrelSocialAuthRuntime::HasAuthenticatedSession()) return answer(Fail<Result>("LOGIN REQUIRED"));
    busy = true;
    GameApi::Ask(
        json.empty() ? "GET" : "POST", path, json,
        [=, &busy](const GameApi::Answer& reply) {
            busy = false; // now, for whoever hears of a new balance may throw
            Result result = ReadResult<Result>(reply);
            if (result.ok) apply(result);
            answer(result);
        },
        [=] { answer(Fail<Result>("ACCOUNT CHANGED - SYNC AGAIN")); });
}

template <class Result>
void ApplyBalances(const Result& result)
{
    if (result.coins) PoolCurrency64::SetCoins(std::max<int64_t>(*result.coins, 0), false);
    if (result.gold) PoolCurrency64::SetGold(std::max<int64_t>(*result.gold, 0), false);
}

} // namespace shop
