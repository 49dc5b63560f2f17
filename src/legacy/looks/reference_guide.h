#pragma once

#include "match/core/match_types.h"

// An earlier aim guide: a fading line to the first contact, the ghost ball, a dashed line on to the cushion, and two
// smooth arrows, of which the cue ball's bends with the spin. It shows whenever today's would, which is hidden.
class ReferenceAimGuide final : public engine::Component {
public:
    static constexpr int Order = 31000; // after the match has aimed

    explicit ReferenceAimGuide(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;

    // How a ball leaves a contact with the given spin, x to the right and y on top.
    static Vec2 ApplySpinToDirection(Vec2 base, Vec2 shot, Vec2 spin);

private:
    struct SmoothArrow {
        Ref<SpriteRenderer> stem, tip;
        void Set(Vec2 start, Vec2 direction, float length, float radius) const;
        void SetVisible(bool on) const;
    };
    Ref<SpriteRenderer> Add(const char* name, Ref<Sprite> sprite, const Color& color, int order) const;
    void SetLine(SpriteRenderer& line, Vec2 from, Vec2 direction, float length, float width) const;
    void SetVisible(bool on) const;
    void UpdateGuide();

    GameRebuildBootstrap& match;
    Ref<Object> root;
    Ref<SpriteRenderer> cueLine, targetLine, dashes, ghost;
    SmoothArrow cueArrow, targetArrow;
};
