#include "engine/graphics/still_world.h"

#include "engine/core/clocks.h"
#include "engine/graphics/gpu.h"

#include <utility>

namespace engine {

Ref<RenderTarget> StillWorld::kept;
uint64_t StillWorld::last = 0;
double StillWorld::wantedAt = -1e9;
bool StillWorld::isKept = false, StillWorld::isStill = false, StillWorld::isPicture = false;

void StillWorld::Want() { wantedAt = clocks.unscaled; }

bool StillWorld::IsWanted()
{
    constexpr double Lasts = 1;
    const double since = clocks.unscaled - wantedAt;
    const bool isWanted = since >= 0 && since < Lasts; // the next engine's clock begins anew
    if (!isWanted && kept) Forget();
    return isWanted;
}

void StillWorld::Forget()
{
    if (kept) RenderTarget::Destroy(kept);
    isKept = false;
}

bool StillWorld::ShowAgain(RenderTarget& surface, uint64_t digest)
{
    isStill = std::exchange(last, digest) == digest;
    if (Gpu::draws && !isPicture) isKept = false; // the window was hidden when it was kept
    isKept = isKept && isStill && kept && kept->Width() == surface.Width() && kept->Height() == surface.Height();
    if (isKept) surface.TakeFrom(*kept);
    return isKept;
}

// It is kept when it has stood still for a frame: what moves would only be copied in vain.
void StillWorld::Drawn(const RenderTarget& surface)
{
    if (!isStill || surface.Samples() > 1) return;
    if (kept && (kept->Width() != surface.Width() || kept->Height() != surface.Height())) Forget();
    if (!kept) kept = RenderTarget::Create(surface.Width(), surface.Height());
    kept->TakeFrom(surface);
    isKept = true;
    isPicture = Gpu::draws;
}

} // namespace engine
