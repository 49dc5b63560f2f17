#pragma once

#include "rewards/slots/reels.h"

#include <random>
#include <vector>

// What happens around the reels: dust when one lands, and lightning along a line that wins. Every spark is a picture
// that lives for a moment.
class SlotEffects final : public engine::Component {
public:
    SlotEffects(engine::Ref<engine::Object> stage, engine::Ref<SlotReels> reels) : stage(stage), reels(reels) {}
    void Awake() override;

    void Land(int reel);
    engine::Routine Strike(SlotLine line);

private:
    // Calls `draw` with the age of the effect, each frame for so long.
    template <class Draw>
    engine::Routine Play(float delay, float seconds, Draw draw);
    template <class Draw>
    void AddParticle(engine::Ref<engine::Sprite> sprite, float size, float delay, float seconds, Draw draw);

    void AddPuff(int reel, bool alongGround);
    void AddDust(int reel);
    void AddSparks(engine::Vec2 at);
    void LightUp(int place);
    engine::Routine Shake(float strength);
    engine::Routine Bolt(std::vector<engine::Vec2> corners);
    float Any(float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); }

    engine::Ref<engine::Object> stage;
    engine::Ref<SlotReels> reels;
    engine::Ref<ui::Image> flash;
    engine::RoutineHandle shaking;
    std::minstd_rand random{std::random_device{}()};
};
