#include "GameRebuild/online/motion_report.h"

#include "engine/data/log_parts.h"
#include "engine/data/text.h"

#include <algorithm>
#include <cmath>

namespace {

std::string Milliseconds(double seconds) { return engine::Decimals(1000 * seconds, 0); }

} // namespace

void MotionReport::NotePicture(double now)
{
    if (received++ > 0) longestGap = std::max(longestGap, now - lastReceivedAt);
    lastReceivedAt = now;
}

void MotionReport::NoteDrop(const PoolOnlineBallState& ball, bool isSound)
{
    ++drops;
    const auto isFinite = [](float value) { return std::isfinite(value); };
    if (isSound)
        ++soundDrops;
    else if (!ball.active || ball.simulated)
        ++wrongFlags;
    else if (!std::ranges::all_of(ball.pocketVisualV18, isFinite))
        ++notFinite;
    else
        ++(PocketVisual::Read(ball) ? offPocket : outOfRange);
}

void MotionReport::Write(double startLead) const
{
    engine::LogInfo({"[VRX_V190_RX] received=", received, " accepted=", accepted, " pocketSamples=", drops,
                     " pocketValid=", soundDrops, " pocketAppliedRenderFrames=", shownDrops,
                     " maxGapMs=", Milliseconds(longestGap), " maxFrameMs=", Milliseconds(longestFrame),
                     " emptyBufferMs=", Milliseconds(starved)});
    engine::LogInfo({"[VRX_V191_RX] rejectFlags=", wrongFlags, " rejectFinite=", notFinite, " rejectRange=", outOfRange,
                     " rejectGeometry=", offPocket, " sourceGapMs=", Milliseconds(longestSourceGap),
                     " arrivalExcessMs=", Milliseconds(mostLate), " lowLeadMs=", Milliseconds(lowLead),
                     " startLeadMs=", Milliseconds(startLead)});
}
