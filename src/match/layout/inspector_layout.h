#pragma once

#include "engine/core/math_records.h"
#include "match/layout/pose_overlay.h"

#include <optional>
#include <string>

// What is packaged for a level's marked pieces. It comes last and wins over what authors have saved.
struct VantrelGameplayInspectorBridgeV1 {
    struct ElementState {
        std::string designId, objectName; // by its id, else by its name
        std::optional<bool> active, locked;
        std::optional<Vec3> localPosition, localScale;
        std::optional<float> rotationZ;
        std::optional<int> sortingOrder;
        std::optional<bool> rendererEnabled;
        std::optional<float> alpha;
        std::optional<bool> flipX, flipY;
        std::optional<std::string> text;
        float textCharacterSize = 0;
        RECORD(ElementState, designId, objectName, active, locked, localPosition, localScale, rotationZ, sortingOrder,
               rendererEnabled, alpha, flipX, flipY, text, textCharacterSize)
    };
    struct LayoutFile {
        std::string version = "1";
        int level = 0;
        std::vector<ElementState> elements;
        RECORD(LayoutFile, version, level, elements)
    };
    static std::string InspectorResourcePath(int level);
    static void ApplyPackagedLayout(int level, PoseOverlay& places);
};
