#pragma once

#include "engine/ui/build.h"
#include "table/rules/levels.h"

#include <array>
#include <string>
#include <vector>

struct VRXTrophyDefV12;

// The trophies of all sixteen levels, a page each behind its star. A cloud tells how to earn the one under the mouse.
class VRXTrophiesWindowV12 final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(int level); // the open window turns to it

    void Awake() override;
    void Update() override;

    static std::string Ago(int64_t unixSeconds);

private:
    void Select(int level);
    void AddCard(const VRXTrophyDefV12& trophy, int place);
    void ShowTip();

    struct Tab {
        engine::Ref<ui::Image> star;
        engine::Ref<ui::Text> number;
    };
    struct Card {
        engine::Ref<engine::Object> root;
        const VRXTrophyDefV12* trophy;
    };
    std::array<Tab, rules::VenueCount> tabs;
    std::vector<Card> cards;
    engine::Ref<engine::Object> panel, grid, tip;
    engine::Ref<ui::CanvasGroup> tipFade;
    engine::Ref<ui::Text> tipText;
    engine::Subscription changed;
    const VRXTrophyDefV12* told = nullptr; // what the cloud speaks of
    int selected = 1;
};
