#pragma once

#include "desk/settings/parts.h"
#include "desk/slider.h"

#include <array>

namespace desk_settings {

// Two rows, for music and for sounds: how loud each is, and whether it is heard at all. A press on the row changes
// that.
class Volumes {
public:
    void AddTo(Ref<Object> panel, float top);

private:
    struct Row {
        Ref<DeskSlider> slider;
        Ref<ui::Text> percent, state;
        Ref<ui::Image> icon;
    };
    void Show();
    std::array<Row, 2> rows;
};

} // namespace desk_settings
