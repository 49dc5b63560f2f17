#include "lobby/quick_match_drop.h"

#include "engine/core/time.h"
#include "engine/ui/build.h"
#include "kit/layers.h"

using engine::Clamp01;
using engine::Time;

namespace {

constexpr float Seconds = 1.7f, FadesFrom = 0.7f;

} // namespace

void QuickMatchDrop::Show(int from, int to)
{
    const auto canvas = ui::CreateCanvas("VRX QuickMatch Drop", ui::Canvas::Scaling::Expand, {1250, 1080},
                                         kit::layer::QuickMatchDrop, true);
    canvas->takesTouches = false;
    const auto drop = canvas->Owner().Add<QuickMatchDrop>();
    const std::string words = "LEVEL " + std::to_string(from) + "  →  " + std::to_string(to);
    const auto made = ui::Build(engine::Ref<engine::Object>(&canvas->Owner()),
                                {"txt", ui::Label{words, 72, ui::Bold, {1, 0.85f, 0.2f}},
                                 ui::Exactly{{0.5f, 0.62f}, {0.5f, 0.62f}, {0.5f, 0.5f}, {0, 0}, {1000, 180}}});
    const auto shadow = made->Add<ui::Shadow>();
    shadow->color = {0, 0, 0, 0.85f};
    shadow->offset = {3, -3};
    drop->text = made->Get<ui::Text>();
    drop->shownAt = Time::Unscaled();
    drop->Update();
}

void QuickMatchDrop::Update()
{
    const float t = (Time::Unscaled() - shownAt) / Seconds;
    if (t >= 1) return engine::Destroy(engine::Ref<engine::Object>(&Owner()));
    text->Pose().SetLocalScale(0.6f + 0.5f * Clamp01(3 * t));
    text->color.a = 1 - Clamp01((t - FadesFrom) / (1 - FadesFrom));
}
