/*
 * Copies the resting lower part of the drawn world into a render target and puts it back in later
 * frames. In each frame `ShowAgain` comes first: it compares the digests with the last frame's and
 * tells how many things the picture covers. When `KeepsAfter` is not 0, that many things are to be
 * drawn before `Keep` copies the surface. All state is static, so there is one picture for the
 * whole program.
 */
#include "engine/graphics/still_world.h"

#include "engine/core/clocks.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/touched.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr size_t Fewest = 2;     // to copy one thing is as much work as to draw it
constexpr int FramesToGrow = 20; // what has just come to rest may go on

} // namespace

Ref<RenderTarget> StillWorld::kept;
std::vector<uint64_t> StillWorld::last, StillWorld::shown;
double StillWorld::wantedAt = -1e9;
size_t StillWorld::keepsAfter = 0;
int StillWorld::growing = 0;
bool StillWorld::isPicture = false;
int StillWorld::shownOn = 0;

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
    shown.clear();
}

size_t StillWorld::ShowAgain(RenderTarget& surface, std::span<const uint64_t> digests)
{
    // The length of the common beginning: one changed digest makes all above it count as moving,
    // since they are drawn over it.
    const auto still = size_t(std::ranges::mismatch(last, digests).in1 - last.begin());
    last.assign(digests.begin(), digests.end());
    const bool isOther = kept && (kept->Width() != surface.Width() || kept->Height() != surface.Height());
    if (isOther || surface.Samples() > 1) Forget(); // a finer surface takes no picture
    const bool isHidden = Gpu::draws && !isPicture; // nothing was drawn when it was kept
    const bool holds = !shown.empty() && !isHidden && std::ranges::mismatch(shown, digests).in1 == shown.end();
    // With 3 things shown and 5 at rest, the picture stays in use for 20 such frames in a row; in
    // the 21st all is drawn and 5 are kept.
    growing = holds && still > shown.size() ? growing + 1 : 0;
    const bool keeps = surface.Samples() == 1 && still >= Fewest && (!holds || growing > FramesToGrow);
    keepsAfter = keeps ? still : 0;
    if (!holds || keeps) return 0;
    // Another surface has none of the picture yet, so the touched parts alone would not do.
    if (std::exchange(shownOn, surface.InstanceId()) != surface.InstanceId()) Touched::Everywhere();
    if (Gpu::draws)
        for (const Rect& part : Touched::Take()) surface.TakeFrom(*kept, part);
    return shown.size();
}

void StillWorld::Keep(const RenderTarget& surface)
{
    if (!kept) kept = RenderTarget::Create(surface.Width(), surface.Height());
    kept->TakeFrom(surface);
    if (Gpu::draws) Touched::Nowhere();
    shown.assign(last.begin(), last.begin() + std::ptrdiff_t(keepsAfter));
    isPicture = Gpu::draws;
}

} // namespace engine
