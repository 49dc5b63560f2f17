#include "kit/line.h"

#include "kit/looks.h"
#include "languages/reading_order.h"

#include <algorithm>

using engine::Object;
using engine::Ref;

namespace kit {

Ref<Object> AddLine(Ref<Object> parent, std::string name, const ui::Place& place, const std::vector<Part>& parts,
                    float gap)
{
    const auto line = ui::Build(parent, {std::move(name), ui::Empty{}, place});
    line->Add<ReadingOrder>();
    const float pixel = SheetPixel(*line), room = line->transform.LocalRect().w;
    float factor = pixel, needed = gap * float(parts.size() - 1) * pixel;
    std::vector<Ref<Object>> made;
    const auto widthOf = [&](size_t i) {
        if (const auto text = made[i]->Get<ui::Text>()) return text->PreferredWidth() + 1;
        const engine::Vec2 size = made[i]->Get<ui::Image>()->sprite->Pixels().Size();
        return parts[i].size * factor * size.x / size.y;
    };
    for (const Part& part : parts) {
        if (part.picture.empty()) {
            const ui::Label label{part.text, std::round(part.size * factor), ui::Bold, part.color};
            made.push_back(ui::Build(line, {part.name, label, ui::Centre{}}));
            made.back()->Get<ui::Text>()->meaning = part.meaning;
        } else {
            made.push_back(ui::Build(line, {part.name, ui::Picture{part.picture, part.color, true}, ui::Centre{}}));
        }
        needed += widthOf(made.size() - 1) + part.before * pixel;
    }
    if (needed > room) {
        factor *= room / needed;
        for (size_t i = 0; i < parts.size(); ++i)
            if (const auto text = made[i]->Get<ui::Text>()) text->fontSize = int(parts[i].size * factor);
        needed = room;
    }
    float x = -needed / 2;
    for (size_t i = 0; i < parts.size(); ++i) {
        const float width = widthOf(i);
        x += parts[i].before * factor;
        ui::Put(*made[i],
                ui::Centre{x + width / 2, 0, width, parts[i].size * factor * (parts[i].picture.empty() ? 1.5f : 1)});
        if (parts[i].picture.empty()) ShadeLetters(*made[i]);
        x += width + gap * factor;
    }
    return line;
}

} // namespace kit
