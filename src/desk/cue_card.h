#pragma once

#include "engine/ui/widgets.h"

#include <string>

// Stands on whatever shows a cue at a desk: resting the mouse there opens the cue's card.
struct ShowsCue final : engine::Component {
    explicit ShowsCue(std::string cueId) : cueId(std::move(cueId)) {}
    std::string cueId;
};

// A card beside the cue under the mouse: how it aims, strikes and spins, and what a full battery costs.
class CuesHoverCardV593 final : public engine::Component {
public:
    static void Boot();
    void Awake() override;
    void LateUpdate() override;

private:
    std::string CueUnderMouse(engine::Rect& place) const;
    void Fill(const std::string& cueId);

    engine::Ref<ui::Canvas> canvas;
    engine::Ref<engine::Object> card;
    std::string shown;
};
