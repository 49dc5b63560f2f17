#include "settings/frame_rate.h"

#include "app/required_update.h"
#include "device/doors.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"
#include "home/login_page.h"
#include "online/online_runtime.h"
#include "online/session/connection.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float RefreshInterval = 0.65f;
constexpr int Depth = -9000;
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

void VRXV34MiniFpsPingHud::OnGui()
{
    if (gui::Current() != gui::Event::Repaint || !IsPhone() || VRXRequiredUpdateV204::IsRequired()) return;
    if (!engine::FindFirst<LoginPage>()) return;
    gui::SetDepth(Depth);
    const auto width = float(engine::Screen::Width()), height = float(engine::Screen::Height());
    const float w = std::clamp(0.19f * width, 146.0f, 204.0f), h = std::clamp(0.052f * height, 29.0f, 38.0f);
    const gui::Rect box{width - w - std::max(7.0f, 0.008f * width), 0.18f * height, w, h};
    gui::Fill(box, {0.04f, 0.08f, 0.14f, 0.72f});
    engine::TextStyle style;
    style.size = std::clamp(std::nearbyint(0.025f * height), 11.0f, 15.0f);
    style.bold = true;
    style.wrap = false;
    style.color = engine::White;
    gui::Label(box, metricsText, style);
}
