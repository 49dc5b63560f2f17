#include "tournaments/hint.h"

#include "device/doors.h"
#include "engine/ui/canvas.h"
#include "kit/hover.h"
#include "kit/window.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::Vec2;

namespace cups {

namespace {

constexpr float Letters = 20, Margin = 14, Height = 38, Above = 8;

class Hint final : public engine::Component {
public:
    explicit Hint(std::string words) : words(std::move(words)) {}

    void Update() override
    {
        const bool isOver = IsUnderMouse(Owner());
        if (isOver == bool(bubble)) return;
        isOver ? Show() : engine::Destroy(bubble);
    }
    void OnDisable() override
    {
        if (bubble) engine::Destroy(bubble);
    }

private:
    // On the canvas itself: lists and carousels would cut it off.
    void Show()
    {
        Ref<Object> canvas(&Owner());
        while (canvas->Parent()) canvas = canvas->Parent();
        const engine::Rect own = Owner().transform.LocalRect();
        const auto above = Owner().transform.PointToWorld({own.x + own.w / 2, own.y + own.h, 0});
        const Vec2 top = ui::ScreenToLocal(*canvas, Vec2(above));
        bubble = kit::Board(canvas, "HINT", {0, 0, Height, Height}, Color::Hex(0xf6f6f0));
        const auto text =
            ui::Build(bubble, {"WORDS", ui::Label{words, Letters, ui::Bold, Color::Hex(0x222222)}, ui::Fill{}})
                ->Get<ui::Text>();
        text->wraps = false;
        const float width = text->PreferredWidth() + 2 * Margin, room = canvas->transform.LocalRect().w / 2 - Margin;
        const float x = std::clamp(top.x, width / 2 - room, std::max(room - width / 2, width / 2 - room));
        ui::Put(*bubble, ui::Centre{x, top.y + Above + Height / 2, width, Height});
    }

    std::string words;
    Ref<Object> bubble;
};

} // namespace

void AddHint(Object& object, std::string words)
{
    if (!IsPhone() && !words.empty()) object.Add<Hint>(std::move(words));
}

} // namespace cups
