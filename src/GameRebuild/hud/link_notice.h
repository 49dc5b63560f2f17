#pragma once

#include "GameRebuild/match/match_types.h"

// Tells that the game server can't be reached just now. The match goes on as soon as it can.
class LinkNotice final : public engine::Component {
public:
    void OnGui() override;
};
