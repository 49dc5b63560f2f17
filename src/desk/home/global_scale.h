#pragma once

#include "engine/data/record.h"

// A package may say how much larger the home shall be drawn. The home at a desk takes its size from the window, so the
// values are read, checked and reported, and nothing moves by them.
struct VRXHomeGlobalScaleAllV1 {
    int version = 1;
    float scaleMultiplier = 1.3f, verticalOffset = 0;
    RECORD(VRXHomeGlobalScaleAllV1, version, scaleMultiplier, verticalOffset)

    static VRXHomeGlobalScaleAllV1 Accepted(const VRXHomeGlobalScaleAllV1& packaged); // what can't be meant is as ever
    static void Install();
};
