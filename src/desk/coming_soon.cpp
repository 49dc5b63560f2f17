/*
 * Puts a short notice on a canvas of its own, which fades and then destroys itself. Show first
 * removes a notice that is still there, so a new title starts with its full time.
 */
#include "desk/coming_soon.h"

#include "engine/core/time.h"
#include "engine/ui/build.h"
#include "kit/layers.h"
#include "kit/looks.h"

using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

// Used both to create the canvas and to find the former one, so the two must share it.
constexpr const char* Name = "VRX TOPBAR COMING SOON V11D";
constexpr float Seconds = 1.8f, FadeSeconds = 0.35f;

class Note final : public engine::Component {
public:
    void Awake() override { endsAt = engine::Time::Unscaled() + Seconds; }
    void Update() override
    {
        // Unscaled time lets the notice run out even while the game's time is slowed or stopped.
        const float left = endsAt - engine::Time::Unscaled();
        if (left <= 0) return engine::Destroy(Ref<Object>(&Owner()));
        // Stays at 1 for the first 1.45 seconds, as larger quotients are clamped; with 0.175
        // seconds left it is 0.5.
        Owner().Get<ui::CanvasGroup>()->alpha = engine::Clamp01(left / FadeSeconds);
    }

private:
    float endsAt = 0;
};

} // namespace

void VRXTopBarComingSoonV11::Show(const std::string& title)
{
    if (const auto last = engine::FindObject(Name)) engine::Destroy(last);
    const Ref<Object> root =
        &ui::CreateCanvas(Name, ui::Canvas::Scaling::Expand, {1920, 1080}, kit::layer::ComingSoon)->Owner();
    const auto group = root->Add<ui::CanvasGroup>();
    // Touches go through to what lies below, so the notice doesn't hold up the player.
    group->interactable = group->blocksTouches = false;
    const auto box = ui::Build(
        root, {"BOX",
               ui::Box{},
               ui::Centre{0, 0, 520, 170},
               {{"TITLE", ui::Label{title, 44, ui::Bold}.ShrinksTo(20), ui::Centre{0, 32, 488, 60}},
                {"TEXT", ui::Label{"Coming soon", 44, ui::Bold}.ShrinksTo(20), ui::Centre{0, -26, 488, 60}}}});
    kit::Dress(*box, kit::looks::Card);
    root->Add<Note>();
}
