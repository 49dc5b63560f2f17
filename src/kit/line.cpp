#include "kit/line.h"

#include "kit/looks.h"
#include "languages/reading_order.h"

#include <algorithm>
#include <cmath>

using engine::Object;
using engine::Ref;

namespace kit {

Ref<Object> AddLine(Ref<Object> parent, std::string name, const ui::Place& place, const std::vector<Part>& parts,
                    float gap)
{
    constexpr float SmallestLetters = 26, Step = 0.04f, SmallestFactor = 0.5f;
    const auto line = ui::Build(parent, {std::move(name), ui::Empty{}, place});
    line->Add<ReadingOrder>();
    const float pixel = SheetPixel(*line), room = line->transform.LocalRect().w;
    std::vector<Ref<Object>> made;
    for (const Part& part : parts) {
        if (part.picture.empty()) {
            made.push_back(ui::Build(line, {part.name, ui::Label{part.text, 1, ui::Bold, part.color}, ui::Centre{}}));
            const auto text = made.back()->Get<ui::Text>();
            text->meaning = part.meaning;
            text->bestFit = true; // as large as told here, and no smaller
            text->wraps = false;
            ShadeLetters(*made.back());
        } else {
            made.push_back(ui::Build(line, {part.name, ui::Fitted(part.picture, part.color), ui::Centre{}}));
        }
    }
    // All of it as large as told, or so many times smaller; letters stay as large as one can read.
    const auto layOut = [&](float factor) {
        std::vector<float> widths;
        float needed = gap * factor * pixel * float(parts.size() - 1);
        for (size_t i = 0; i < parts.size(); ++i) {
            const float size = parts[i].size * factor;
            if (const auto text = made[i]->Get<ui::Text>()) {
                const float letters = std::max(size, std::min(SmallestLetters, parts[i].size));
                text->fontSize = text->bestFitMin = text->bestFitMax = int(std::lround(letters * pixel));
                widths.push_back(text->PreferredWidth() + 1);
            } else {
                const auto sprite = made[i]->Get<ui::Image>()->sprite;
                const engine::Vec2 picture = sprite ? sprite->Pixels().Size() : engine::Vec2(1, 1);
                widths.push_back(size * pixel * picture.x / picture.y);
            }
            needed += widths.back() + parts[i].before * factor * pixel;
        }
        if (needed > room && factor > SmallestFactor) return false;
        float x = -needed / 2;
        for (size_t i = 0; i < parts.size(); ++i) {
            x += parts[i].before * factor * pixel;
            const float height = parts[i].size * pixel * (parts[i].picture.empty() ? 1.5f : factor);
            ui::Put(*made[i], ui::Centre{x + widths[i] / 2, 0, widths[i], height});
            x += widths[i] + gap * factor * pixel;
        }
        return true;
    };
    for (float factor = 1; !layOut(factor);) factor -= Step;
    return line;
}

} // namespace kit
