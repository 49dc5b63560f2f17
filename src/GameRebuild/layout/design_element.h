#pragma once

#include "GameRebuild/match/match_types.h"

// Marks a piece of the match screen that a level's layout may place anew. A piece is known by where it was built, so it
// has the same id in every match, also after a move.
class RuntimeDesignElement final : public engine::Component {
public:
    void Awake() override { designId = BuildHierarchyId(Owner()); }

    const std::string& DesignId() const { return designId; } // scene:Root#0/Strip#2/Timer#1
    void SetVisualSize(Vec2 size); // of its picture, in world units; a mirrored one stays mirrored

private:
    static std::string BuildHierarchyId(const Object& object);
    std::string designId;
};
