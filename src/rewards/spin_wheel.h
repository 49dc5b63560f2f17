#pragma once

#include "engine/ui/build.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

// The window of the daily spin: a wheel of 36 prizes whose lower part is seen, a pointer under it, and one button. It
// knows nothing of the server.
class VRXDailySpinViewV1 final : public engine::Component {
public:
    static constexpr int SegmentCount = 36;
    struct Sector {
        std::string text;
        bool isGold = false;
    };

    VRXDailySpinViewV1(std::function<void()> spin, std::function<void()> close)
        : spin(std::move(spin)), close(std::move(close))
    {
    }
    void Awake() override;
    void Update() override;

    void SetSectors(const std::vector<Sector>& sectors);
    void SetStatus(const std::string& text, bool maySpin);
    void RestAt(int index);
    void AnimateToSegment(int index, std::function<void()> done);
    const engine::Object& PrizeSign() const { return signs[size_t(won < 0 ? 0 : won)]->Owner(); }
    bool IsTurning() const { return turnStart >= 0; }
    static float TurnTo(int index, float from); // where the wheel ends: five turns on, then the prize

private:
    void BuildWheel(engine::Ref<engine::Object> window);
    void Press();
    void LightPrize() const;

    std::function<void()> spin, close, done;
    engine::Ref<engine::Object> wheel;
    engine::Ref<ui::Button> button;
    engine::Ref<ui::Text> status;
    std::array<engine::Ref<ui::Text>, SegmentCount> labels;
    std::array<engine::Ref<ui::Image>, SegmentCount> signs;
    float angle = 0, from = 0, to = 0, turnStart = -1, wonAt = -100, refusedAt = -100;
    bool canSpin = true;
    int won = -1;
};
