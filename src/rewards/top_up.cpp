#include "rewards/top_up.h"

#include "kit/wallet_effects.h"
#include "rewards/daily_spin.h"
#include "rewards/free_coins.h"

void OpenTopUp(bool gold)
{
    if (!gold) return VRXFreeCoinsV1::Collect(VRXWalletDeltaFxV1::Tell);
    if (!VRXDailySpinControllerV1::IsOpen()) VRXDailySpinControllerV1::Open();
}
