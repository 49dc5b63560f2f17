#include "rewards/royal_pass/pass_parts.h"

using engine::Object;
using engine::Ref;

namespace pass {

Ref<Object> AddPlate(Ref<Object> parent, const std::string& name, const ui::TopLeft& place, const kit::Look& look)
{
    const auto plate = ui::Build(parent, {name, ui::Box{}, place});
    kit::Wear(*plate, look);
    return plate;
}

Ref<ui::Text> AddWords(Ref<Object> parent, const std::string& name, const std::string& text, float size,
                       const engine::Color& color, const ui::TopLeft& place, engine::Anchor alignment, int least)
{
    const auto words =
        ui::Build(parent, {name, ui::Label{text, size, ui::Bold, color, alignment}.ShrinksTo(least), place});
    kit::ShadeLetters(*words);
    return words->Get<ui::Text>();
}

const RoyalPassDay* FindDay(const RoyalPassStatus& status, int day)
{
    for (const RoyalPassDay& known : status.days)
        if (known.day == day) return &known;
    return nullptr;
}

std::string MissionsLeft(const RoyalPassDay& day)
{
    const int left = day.MissionsLeft();
    return std::to_string(left) + (left == 1 ? " mission left" : " missions left");
}

bool IsOwnTier(const RoyalPassStatus& status, bool premium)
{
    return status.hasPass && status.tier == (premium ? "premium" : "basic");
}

} // namespace pass
