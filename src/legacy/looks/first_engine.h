#pragma once

#include "table/planner/planner.h"

// The first computer player's head. It knows the same kinds of shots as today's, takes any one of the first kind that
// there is, and looks neither at rules nor at what comes after.
class VantrelBotAiV23 : public bot::VantrelBotPlannerV23 {
public:
    void ForgetWhatCameLater(); // after the table was described

    const bot::Ghost& ChooseShot();
    float FinalPower(const bot::Ghost& shot) const; // 0.1 to 100

    double RandRange(double a, double b) { return RandIntD(a, b); }
    double Chance() { return Rand(); }
};
