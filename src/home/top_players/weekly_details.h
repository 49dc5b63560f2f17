#pragma once

#include "engine/ui/build.h"
#include "wire/rankings.h"

#include <functional>

// What a place among the three best of the week will be paid, and who holds it now. It follows the server while it is
// open.
class WeeklyRewardDetails final : public engine::Component {
public:
    static engine::Ref<WeeklyRewardDetails> Open(engine::Ref<engine::Object> window, int rank,
                                                 std::function<void()> viewRanking);

    WeeklyRewardDetails(int rank, std::function<void()> viewRanking) : rank(rank), viewRanking(std::move(viewRanking))
    {
    }
    // The name stands there until the server has told the place's holder.
    void Show(const WeeklyState& state, const std::string& otherwise);
    void Awake() override;

private:
    void Close();
    void ShowPrizes(int64_t coins, int64_t gold);

    const int rank;
    std::function<void()> viewRanking;
    engine::Ref<engine::Object> prizes;
    engine::Ref<ui::Text> terms, name, id, status;
};

// The holder of a place; none until the server has told.
const WeeklyLeader* FindLeader(const WeeklyState& state, int rank);
