#include "desk/home/global_scale.h"

#include "engine/data/text.h"
#include "match/layout/packaged_record.h"

#include <cmath>

VRXHomeGlobalScaleAllV1 VRXHomeGlobalScaleAllV1::Accepted(const VRXHomeGlobalScaleAllV1& packaged)
{
    constexpr float Smallest = 0.65f, Largest = 1.8f, Furthest = 500;
    const float scale = packaged.scaleMultiplier, offset = packaged.verticalOffset;
    if (packaged.version != 1 || !(scale >= Smallest && scale <= Largest)) return {};
    return {.scaleMultiplier = scale, .verticalOffset = std::abs(offset) <= Furthest ? offset : 0};
}

void VRXHomeGlobalScaleAllV1::Install()
{
    constexpr const char* Config = "VRX_HOME_SCALE_ALL_V1_CONFIG: ";
    const auto packaged = ReadPackaged<VRXHomeGlobalScaleAllV1>("VRXHomeGlobalScaleAllV1", "", Config);
    const auto used = Accepted(packaged.value_or(VRXHomeGlobalScaleAllV1{}));
    engine::LogInfo(Config + engine::UpToDecimals(used.scaleMultiplier, 2) + ", " +
                    engine::UpToDecimals(used.verticalOffset, 1) + " up");
}
