#include "settings/frame_rate.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "online/online_runtime.h"
#include "online/session/connection.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float RefreshInterval = 0.65f;
std::string metricsText = "FPS: --  |  Ping: --";

} // namespace

void VRXV34MiniFpsPingHud::InstallOnce()
{
    const auto object = engine::Object::Create("VRX V34 Tiny FPS + Ping HUD");
    object->KeepAcrossLoads();
    object->Add<VRXV34MiniFpsPingHud>();
}

std::string VRXV34MiniFpsPingHud::CurrentMetricsForSettingsV355015() { return metricsText; }

void VRXV34MiniFpsPingHud::Update()
{
    if (engine::Time::UnscaledDelta() <= 0) return;
    ++frames;
    seconds += engine::Time::UnscaledDelta();
    if (seconds < RefreshInterval) return;
    const auto online = engine::FindFirst<PoolOnlineRuntime>();
    const float ping = online ? online->connection.PingMs() : -1;
    metricsText = "FPS: " + std::to_string(engine::RoundToEven(frames / double(seconds))) +
                  "  |  Ping: " + (ping < 0 ? "--" : std::to_string(engine::RoundToEven(ping)) + "ms");
    seconds = 0;
    frames = 0;
}
