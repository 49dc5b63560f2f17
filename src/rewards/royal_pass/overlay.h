#pragma once

#include "device/game_api.h"
#include "engine/ui/build.h"
#include "wire/royal_pass.h"

#include <array>
#include <functional>
#include <string>

// The seven-day pass over the whole screen: what each day brings, and what has to be done for it. The game server keeps
// all of it; the page shows its answer and claims days.
class RoyalPassOverlay final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(); // on a canvas of its own, which closing destroys
    // A reward waits, or a new day has brought missions that nobody has looked at.
    static void AskForNews(std::function<void(bool waits)> done);
    void Awake() override;
    void OnApplicationFocus(bool hasFocus) override;

private:
    void BuildHeader();
    void Refresh();
    void Take(const GameApi::Answer& answer); // the status
    void Claim(int day);
    void Rebuild();
    std::string Subtitle() const;
    void Close();

    RoyalPassStatus status;
    bool known = false, loading = false;
    std::pair<int, std::string> settled; // a day that was claimed, and why it wasn't paid
    int64_t won = 0;                     // seen to come once the window no longer covers the balance
    engine::Ref<engine::Object> panel, body, footer;
    engine::Ref<ui::Text> subtitle, progress, toast;
    std::array<engine::Ref<ui::Image>, 7> steps;
    std::array<engine::Ref<engine::Object>, 2> tabs;
    std::array<engine::Ref<ui::Image>, 2> underlines;
};
