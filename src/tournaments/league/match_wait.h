#pragma once

#include "lobby/match_search.h"

// The league's opponents are found by the server alone, which has the fee already: the phone waits, or gives up.
class LeagueMatchWait final : public ReferenceMatchWaitViewV178 {
public:
    using ReferenceMatchWaitViewV178::ReferenceMatchWaitViewV178;

    static bool IsDue(); // the server is asked for an opponent, looks for one, or has found him
    void Update() override;

private:
    Stakes AtStake() const override;
    void Begin() override;
    void End() override;
    std::string Status() const override { return "Looking for opponent..."; }
    bool MayCancel() const override;
    bool IsLooking() const override { return true; }
};
