#include "rewards/coin_flight.h"

#include "engine/core/time.h"
#include "kit/home_audio.h"

#include <random>

using engine::Time;
using engine::Vec2;

namespace {

constexpr float Stagger = 0.06f, FlightSeconds = 0.7f, LabelAfter = 0.56f, Size = 40;

float Scatter()
{
    static std::minstd_rand random{std::random_device{}()};
    return std::uniform_real_distribution<float>(-18, 18)(random);
}

} // namespace

void CoinFlight::Fly(const Cargo& cargo)
{
    for (int i = 0; i < cargo.count; ++i)
        StartRoutine(FlyOne(cargo, cargo.delay + Stagger * float(i), cargo.isHeard && i == 0));
    if (!cargo.label.empty()) StartRoutine(FloatLabel(cargo));
}

engine::Routine CoinFlight::FlyOne(Cargo cargo, float delay, bool isHeard)
{
    co_await engine::ScaledSeconds(delay);
    const auto coin = ui::Build(&Owner(), {"Win Coin", ui::Fitted(cargo.picture), ui::Centre{0, 0, Size, Size}});
    const engine::OnExit land([coin] { engine::Destroy(coin); });
    const Vec2 from = cargo.from + Vec2(Scatter(), Scatter()), way = cargo.to - from;
    const float length = std::max(glm::length(way), 1.0f);
    const Vec2 bend = (from + cargo.to) / 2.0f + Vec2(-way.y, way.x) / length * std::min(0.35f * length, 140.0f);
    for (float t = 0; t < 1; t += Time::Delta() / FlightSeconds) {
        const float s = engine::SmoothStep(0, 1, t);
        coin->transform.SetAnchoredPosition(from * ((1 - s) * (1 - s)) + bend * (2 * s * (1 - s)) + cargo.to * (s * s));
        coin->transform.SetLocalScale(1 - 0.25f * s);
        co_await engine::NextFrame();
    }
    if (isHeard) HomeAudio::PlayHomeSfxV1043("coinsAdded");
}

engine::Routine CoinFlight::FloatLabel(Cargo cargo)
{
    co_await engine::ScaledSeconds(cargo.delay + LabelAfter);
    const auto label =
        ui::Build(&Owner(), {"Win Label", ui::Label{cargo.label, 34, ui::Bold}, ui::Centre{0, 0, 240, 50}});
    const engine::OnExit fade([label] { engine::Destroy(label); });
    const auto rim = label->Add<ui::Shadow>();
    rim->outline = true;
    rim->color = engine::Black;
    rim->offset = {2, -2};
    for (float age = 0; age < 1; age += Time::Delta()) {
        label->transform.SetAnchoredPosition(cargo.labelAt + Vec2(0, 40 * age));
        label->Get<ui::Text>()->color = cargo.color.WithAlpha(1 - age * age);
        co_await engine::NextFrame();
    }
}
