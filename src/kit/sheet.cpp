#include "kit/sheet.h"

#include "kit/looks.h"

#include <algorithm>
#include <cmath>

namespace kit {

ui::Made Words(std::string text, float size, engine::Anchor alignment, const engine::Color& color)
{
    return {[=](engine::Object& object) {
        constexpr float Smallest = 26;
        const float pixel = SheetPixel(object);
        const auto words = object.Add<ui::Text>();
        words->SetValue(text);
        words->fontSize = words->bestFitMax = int(std::lround(size * pixel));
        words->bestFitMin = std::min(int(std::ceil(Smallest * pixel)), words->fontSize);
        words->bestFit = words->bold = words->overflowsDown = true;
        words->alignment = alignment;
        words->color = color;
        words->isTarget = false;
        ShadeLetters(object);
    }};
}

} // namespace kit
