#pragma once

#include "match/core/match_types.h"

// The drop shadow of one piece of the aim guide: it copies its source late in every frame.
class AimSpriteShadow final : public engine::Component {
public:
    static constexpr int Order = 32760; // after the guide has been laid out

    static Ref<AimSpriteShadow> Attach(const Ref<SpriteRenderer>& source);
    void LateUpdate() override;

    bool RailReflection = false; // behind an arrow that shows a rebound the shadow is fainter and trails it

private:
    Ref<SpriteRenderer> source, shadow;
};
