#pragma once

#include "engine/ui/widgets.h"

#include <array>

// My Profile for players at a desk: what the phone shows, with more room between the rows, and an avatar page of its
// own.
class DeskProfile final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open();
    void Awake() override;

private:
    enum class Tab : uint8_t { Profile, Transactions, Avatar };
    void BuildFrame();
    void SetTab(Tab tab);

    engine::Ref<engine::Object> frame, underline;
    std::array<engine::Ref<engine::Object>, 3> contents;
    std::array<engine::Ref<ui::Text>, 3> tabs;
};
