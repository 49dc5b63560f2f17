#pragma once

#include "engine/ui/widgets.h"

#include <array>
#include <string_view>

// Where players at a desk choose a face, and place what it wears: one page at a time.
class AvatarPage final : public engine::Component {
public:
    enum class AvatarMode : uint8_t { Select, Edit };

    void Awake() override;
    void SetAvatarMode(AvatarMode mode);
    void Say(std::string_view status);

private:
    std::array<engine::Ref<engine::Object>, 2> keys, pages;
    engine::Ref<ui::Text> status;
};
