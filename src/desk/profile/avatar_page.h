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
    void EditPart(const std::string& part); // of what is worn; another than the wanted one when that isn't
    void Say(std::string_view status);

private:
    std::array<engine::Ref<engine::Object>, 3> keys, pages;
    engine::Ref<EditPage> editor;
    engine::Ref<ui::Text> status;
};
