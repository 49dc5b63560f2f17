#include "kit/news_strip.h"

#include "engine/core/per_run.h"
#include "engine/core/time.h"
#include "kit/layers.h"
#include "kit/surface.h"
#include "kit/window.h"

#include <deque>
#include <vector>

namespace kit {

namespace {

constexpr float Seconds = 4.5f, Letters = 22, Height = 38, Margins = 44, FromEdge = 6;
constexpr engine::Color Ink{0.03f, 0.05f, 0.085f, 0.94f}, Gold{0.86f, 0.68f, 0.3f};

std::deque<std::string> told;
std::vector<std::function<std::string()>> standing;
float firstUntil = 0;
engine::Ref<NewsStrip> strip;
const engine::PerRun run(told, standing, firstUntil, strip);

void Ensure()
{
    if (strip) return;
    const auto object = Object::Create("NEWS STRIP");
    object->KeepAcrossLoads();
    strip = object->Add<NewsStrip>();
}

// What was told goes first: it is short.
std::string Now()
{
    if (!told.empty()) {
        if (firstUntil == 0) firstUntil = engine::Time::Unscaled() + Seconds;
        if (engine::Time::Unscaled() < firstUntil) return told.front();
        told.pop_front();
        firstUntil = 0;
        return Now();
    }
    for (const auto& says : standing)
        if (std::string text = says(); !text.empty()) return text;
    return {};
}

} // namespace

void NewsStrip::Tell(std::string text)
{
    Ensure();
    told.push_back(std::move(text));
}

void NewsStrip::Stand(std::function<std::string()> says)
{
    Ensure();
    standing.push_back(std::move(says));
}

void NewsStrip::Update()
{
    if (const std::string text = Now(); text != shown) Show(text);
}

void NewsStrip::Show(const std::string& text)
{
    shown = text;
    ui::Vanish(screen);
    if (text.empty()) return;
    screen = NewScreen("NEWS", layer::News);
    screen->KeepAcrossLoads();
    const auto plate = ui::Build(screen, {"NEWS GROUND", ui::Box{Ink},
                                          ui::Exactly{{0.5f, 0}, {0.5f, 0}, {0.5f, 0}, {0, FromEdge}, {0, Height}}});
    Wear(*plate, {.radius = Height / 2, .colors = Ink});
    const auto words = ui::Build(plate, {"NEWS TEXT", ui::Label{text, Letters, ui::Bold, Gold}, ui::Fill{}});
    plate->transform.SetSizeDelta({words->Get<ui::Text>()->PreferredWidth() + Margins, Height});
}

} // namespace kit
