#pragma once

#include "engine/ui/widgets.h"
#include "match/core/match_types.h"

#include <optional>

// A small card below the face that the mouse rests on: winnings, trophies, and that a click tells more. It is away
// while a button is held, and until the mouse has once been elsewhere: a match may open right below it.
class VRXAvatarHoverInfoDriverV1 final : public engine::Component {
public:
    static constexpr int Order = 32760;

    explicit VRXAvatarHoverInfoDriverV1(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    void Show(MatchTurn side, const Rect& face);

    GameRebuildBootstrap& match;
    Ref<ui::Canvas> canvas;
    Ref<Object> card;
    Ref<ui::Text> winnings, trophies;
    std::optional<MatchTurn> shownFor;
    bool armed = false;
};
