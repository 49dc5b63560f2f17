#pragma once

#include "engine/core/math_records.h"
#include "match/layout/pose_overlay.h"

#include <map>
#include <string>

// The snooker venue's own places: what its packaged file lists stands moved, turned or sized from wherever the game has
// it.
class VRXMobileLevel15SceneLivePoseV3520 final : public engine::Component {
public:
    static constexpr int Order = 32000; // after all that places things
    static constexpr int Level = 15;

    struct PoseEntry {
        std::string key; // "design:" and a piece's id, or "path:" and the names from the root down
        bool move = false, rotate = false, scale = false;
        Vec3 positionOffset{0, 0, 0};
        float rotationOffsetZ = 0;
        Vec3 scaleRatio{1, 1, 1};
        RECORD(PoseEntry, key, move, rotate, scale, positionOffset, rotationOffsetZ, scaleRatio)
    };
    struct PoseFile {
        int level = Level;
        std::string mode = "MOBILE";
        std::vector<PoseEntry> elements;
        RECORD(PoseFile, level, mode, elements)
    };

    void Awake() override;
    void LateUpdate() override;

    static std::string KeyOf(const Object& object);

private:
    void ResolveMissing();

    struct Pose {
        PoseOverlay::Change change;
        Ref<Object> object{}; // empty until it is found, and again when it has gone
    };
    std::map<std::string, Pose> poses; // by key
    PoseOverlay places;
    float nextResolveTime = 0;
};
