#pragma once

#include "engine/core/component.h"
#include "engine/core/object.h"
#include "engine/graphics/texture.h"

// The daily spin: once a day the game server gives one of 36 prizes, and the wheel turns to it.
class VRXDailySpinControllerV1 final : public engine::Component {
public:
    static engine::Ref<engine::Object> Open(); // on a canvas of its own, which closing destroys
    static engine::Ref<engine::Sprite> Icon(); // for the button that opens it
    static bool IsOpen();
    static bool IsSpinFree(); // asked in each frame while somebody wants to know
    void OnApplicationFocus(bool hasFocus) override;
    void Awake() override;
    void Update() override;

private:
    void Spin();
    void Turn(int index, int64_t coins); // to the prize

    std::string trouble; // why the last spin didn't turn the wheel
    int64_t wonCoins = 0;
    bool isAsking = false;
};
