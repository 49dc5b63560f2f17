#pragma once

#include "engine/ui/widgets.h"

#include <array>
#include <string>
#include <string_view>

class EditPage;

// Where players at a desk choose a face, place what it wears, and buy more of that: one page at a time.
class AvatarPage final : public engine::Component {
public:
    enum class AvatarMode : uint8_t { Select, Edit, Shop };

    void Awake() override;
    void SetAvatarMode(AvatarMode mode);
    bool LeaveShop(); // false when it isn't open
    void EditPart(); // of what is worn
    void Say(std::string_view status);

    std::string lastPutOn; // waits to be placed

private:
    std::array<engine::Ref<engine::Object>, 3> keys, pages;
    engine::Ref<EditPage> editor;
    engine::Ref<ui::Text> status;
};
