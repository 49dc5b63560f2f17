#pragma once

#include "match/core/match_types.h"

#include <optional>

// Marks a piece of the match screen that a level's layout may place anew. A piece is known by where it was built, so it
// has the same id in every match, also after a move. It remembers how it was built (its baseline), and where the layout
// has put it (its anchor).
class RuntimeDesignElement final : public engine::Component {
public:
    void Awake() override { designId = BuildHierarchyId(Owner()); }
    void Start() override { CaptureBaseline(); }

    const std::string& DesignId() const { return designId; } // scene:Root#0/Strip#2/Timer#1
    bool locked = false;           // against authors' hands, and against what a venue's own poses would do to it
    void SetVisualSize(Vec2 size); // of its picture, in world units; a mirrored one stays mirrored

    void CaptureBaseline();
    void ResetToBaseline();
    void SyncRuntimeAnchorFromCurrent() { runtimeAnchorLocalPosition = Pose().LocalPosition(); }
    Vec3 GetRuntimeAnchorWorldPosition() const;

    // Its own picture's or canvas's. The group of all cues counts as its topmost one, and moves as a whole.
    int GetSortingOrder() const;
    void SetSortingOrder(int order);

private:
    struct Baseline {
        Vec3 position, scale;
        engine::Quat rotation;
        int sortingOrder;
        bool active;
        Ref<Sprite> sprite{};
        Color color{};
        std::string text{};
        float characterSize = 0;
    };
    static std::string BuildHierarchyId(const Object& object);
    std::vector<Ref<SpriteRenderer>> CuesOfGroup() const;

    std::string designId;
    std::optional<Baseline> baseline;
    Vec3 runtimeAnchorLocalPosition{0, 0, 0};
};
