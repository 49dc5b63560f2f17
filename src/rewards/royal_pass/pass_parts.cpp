#include "rewards/royal_pass/pass_parts.h"

#include "engine/graphics/shapes.h"
#include "kit/button.h"

using engine::Object;
using engine::Ref;

namespace pass {

Ref<Object> AddPlate(Ref<Object> parent, const std::string& name, const engine::Color& color, const ui::TopLeft& place,
                     int corner)
{
    const auto plate = ui::Build(parent, {name, ui::Box{color}, place});
    plate->Get<ui::Image>()->sprite = engine::RoundedBox(corner);
    plate->Get<ui::Image>()->type = ui::Image::Type::Sliced;
    return plate;
}

Ref<ui::Text> AddWords(Ref<Object> parent, const std::string& name, const std::string& text, float size,
                       const engine::Color& color, const ui::TopLeft& place, engine::Anchor alignment)
{
    const ui::Label label{text, size, ui::Bold, color, alignment, {}, int(size * 2 / 3)};
    return ui::Build(parent, {name, label, place})->Get<ui::Text>();
}

Ref<ui::Button> AddButton(Ref<Object> parent, const std::string& name, const std::string& text, float size,
                          const engine::Color& color, const ui::TopLeft& place, std::function<void()> click)
{
    const auto plate = AddPlate(parent, name, color, place);
    plate->Get<ui::Image>()->isTarget = true;
    const auto button = plate->Add<ui::Button>();
    button->graphic = plate->Get<ui::Image>();
    button->OnClick(std::move(click));
    kit::AddClickSound(*plate);
    const engine::Color words = color.r > 0.6f ? DarkText : engine::White; // gold and white plates
    AddWords(plate, name + " TEXT", text, size, words, {6, 0, place.w - 12, place.h});
    return button;
}

const RoyalPassDay* FindDay(const RoyalPassStatus& status, int day)
{
    for (const RoyalPassDay& known : status.days)
        if (known.day == day) return &known;
    return nullptr;
}

bool IsOwnTier(const RoyalPassStatus& status, bool premium)
{
    return status.hasPass && status.tier == (premium ? "premium" : "basic");
}

} // namespace pass
