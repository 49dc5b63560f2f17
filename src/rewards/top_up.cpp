#include "rewards/top_up.h"

#include "engine/ui/widgets.h"
#include "rewards/daily_spin.h"

void OpenTopUp(bool gold)
{
    if (gold && !VRXDailySpinControllerV1::IsOpen()) return void(VRXDailySpinControllerV1::Open());
    if (const auto freeCoins = engine::FindObject("VRX FREE COINS HOME BUTTON"); freeCoins && !gold)
        freeCoins->Get<ui::Button>()->Click();
}
