#pragma once

#include "engine/core/math_records.h"
#include "engine/core/object.h"

#include <map>
#include <string>
#include <vector>

// One thing on the home that stands elsewhere than the code puts it. Units of the home, y up.
struct VRXMobileHomeLayoutElementV355076 {
    std::string label;
    std::string path; // names below the stage; "NAME#1" is the second of that name; "@CARDS" and "@SIGNS" are five each
    float moveX = 0, moveY = 0, extraWidth = 0, extraHeight = 0, scaleX = 1, scaleY = 1;
    bool hasSavedPose = false; // then these count, instead of what the home gave it
    engine::Vec2 savedPosition{0, 0}, savedSize{0, 0};
    engine::Vec3 savedScale{1, 1, 1};

    bool HasChanges() const;
    RECORD(VRXMobileHomeLayoutElementV355076, label, path, moveX, moveY, extraWidth, extraHeight, scaleX, scaleY,
           hasSavedPose, savedPosition, savedSize, savedScale)
};
struct VRXMobileHomeLayoutSettingsV355076 {
    std::vector<VRXMobileHomeLayoutElementV355076> elements;
    RECORD(VRXMobileHomeLayoutSettingsV355076, elements)
};

// Places the home's elements as a packaged record says, so that its layout is tuned without touching code. It runs
// after everything that moves: what the home changes by itself, such as the running cards, becomes the new starting
// point of the pose.
class VRXMobileHomeLayoutControlsV355076 final : public engine::Component {
public:
    static constexpr int Order = 32000;
    static constexpr const char* AssetName = "VRXMobileHomeLayoutV355076";
    static constexpr const char* ApprovedAssetName = "VRXMobileHomeApprovedV355086"; // while that one places nothing

    void Awake() override;
    void LateUpdate() override;

    VRXMobileHomeLayoutSettingsV355076 settings;
    std::vector<engine::Ref<engine::Object>> Resolve(const std::string& path) const;

private:
    struct Pose {
        engine::Vec2 position{0, 0}, size{0, 0};
        engine::Vec3 scale{1, 1, 1};
    };
    struct ElementBinding {
        engine::Ref<engine::Object> rect;
        Pose base, last;
    };
    static void ApplyOne(ElementBinding& binding, const VRXMobileHomeLayoutElementV355076& element);

    std::map<std::string, std::vector<ElementBinding>> bindings; // by path
    float nextFindTime = 0;
};
