#pragma once

#include "engine/ui/widgets.h"

// Says for a moment, also over the table that opens, that a quick match is played at a lower level than the chosen one.
class QuickMatchDrop final : public engine::Component {
public:
    static void Show(int from, int to);
    void Update() override;

private:
    engine::Ref<ui::Text> text;
    float shownAt = 0;
};
