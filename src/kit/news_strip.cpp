#include "kit/news_strip.h"

#include "engine/core/per_run.h"
#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shapes.h"
#include "engine/ui/build.h"
#include "engine/ui/canvas.h"
#include "engine/ui/painter.h"
#include "kit/layers.h"
#include "kit/room_at_edge.h"
#include "kit/window.h"

#include <deque>
#include <vector>

namespace kit {

namespace {

constexpr float Seconds = 4.5f, Letters = 27, Margins = 44;
constexpr float Height = 34, FromEdge = 3; // below the tallest windows
constexpr engine::Color Ink{0.03f, 0.05f, 0.085f, 0.94f}, Gold{0.86f, 0.68f, 0.3f};

std::deque<std::string> told;
struct Standing {
    engine::Ref<Object> who;
    std::function<std::string()> says;
};
std::vector<Standing> standing;
float firstUntil = 0;
bool isHidden = false;
engine::Ref<NewsStrip> strip;
const engine::PerRun run(told, standing, firstUntil, isHidden, strip);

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
    std::erase_if(standing, [](const Standing& news) { return !news.who; });
    for (const Standing& news : standing)
        if (std::string text = news.says(); !text.empty()) return text;
    return {};
}

} // namespace

void NewsStrip::Tell(std::string text)
{
    Ensure();
    told.push_back(std::move(text));
}

void NewsStrip::ForgetTold()
{
    told.clear();
    firstUntil = 0;
}

void NewsStrip::Stand(engine::Ref<Object> who, std::function<std::string()> says)
{
    Ensure();
    standing.push_back({who, std::move(says)});
}

void NewsStrip::Hide(bool on)
{
    isHidden = on;
    if (strip && strip->screen) strip->screen->SetActive(!on);
}

engine::Rect NewsStrip::Place() { return strip && strip->plate ? ui::ScreenBox(*strip->plate) : engine::Rect{}; }

void NewsStrip::Update()
{
    constexpr float LookAgainSeconds = 0.3f; // another window may have opened
    const std::string text = Now();
    const bool isNew = text != shown;
    if (isNew) Show(text);
    if (!screen || (!isNew && engine::Time::Unscaled() < lookAgainAt)) return;
    lookAgainAt = engine::Time::Unscaled() + LookAgainSeconds;
    FindRoom();
}

void NewsStrip::Show(const std::string& text)
{
    shown = text;
    if (text.empty()) return engine::Destroy(std::exchange(screen, nullptr)); // no fading picture gets into a film
    if (!screen) {
        screen = NewScreen("NEWS", layer::News);
        screen->KeepAcrossLoads();
        screen->SetActive(!isHidden);
        plate = ui::Build(screen, {"NEWS GROUND",
                                   ui::Box{Ink},
                                   ui::Exactly{{0.5f, 0}, {0.5f, 0}, {0.5f, 0}, {0, FromEdge}, {0, Height}},
                                   {{"NEWS TEXT", ui::Label{"", Letters, ui::Bold, Gold}, ui::Fill{}}}});
        const auto ground = plate->Get<ui::Image>();
        ground->sprite = engine::RoundedBox(int(Height / 2));
        ground->type = ui::Image::Type::Sliced; // in any width
    }
    const auto words = plate->Find("NEWS TEXT")->Get<ui::Text>();
    words->SetValue(text); // in its place: one that counts changes each second
    plate->transform.SetSizeDelta({words->PreferredWidth() + Margins, Height});
}

void NewsStrip::FindRoom()
{
    const auto canvas = screen->Get<ui::Canvas>();
    if (ui::Canvas::Overlays().back() != canvas) // a window of the same layer has opened since
        for (const int layer : {layer::News - 1, int(layer::News)}) canvas->SetSortingOrder(layer);
    const float pixels = canvas->ScaleFactor();
    const engine::Rect place = RoomAtEdge(*screen, ui::ScreenBox(*plate), FromEdge * pixels);
    const engine::Vec2 middle(float(engine::Screen::Width()) / 2, float(engine::Screen::Height()) / 2);
    const bool isAbove = place.y > middle.y;
    const engine::Vec2 edge(0.5f, isAbove ? 1 : 0); // it stays there when the screen is unfolded
    ui::Put(*plate, ui::Exactly{edge,
                                edge,
                                edge,
                                {(place.Center().x - middle.x) / pixels, isAbove ? -FromEdge : FromEdge},
                                plate->transform.SizeDelta()});
}

} // namespace kit
