#pragma once

#include "match/core/match_types.h"

#include <string>
#include <vector>

// The order in which a match's pictures are drawn, as authors have arranged it for a level. What is arranged on level 1
// holds on every other level too, and wins there.
struct RuntimeEditorGlobalLayers {
    static void ApplySaved(int level);
    static void SaveAll(int level);

    // All that take part, bottom to top.
    static std::vector<Ref<SpriteRenderer>> GetLayerableRenderers();
    // These save. No other picture changes its place among what doesn't take part, such as the balls.
    static void MoveOne(const Ref<SpriteRenderer>& selected, int direction, int level);
    static void MoveExtreme(const Ref<SpriteRenderer>& selected, bool toFront, int level);
    static void PlaceRelative(const Ref<SpriteRenderer>& selected, const SpriteRenderer& other, bool above, int level);

    // For whoever takes moves back. These save too.
    struct Place {
        Ref<SpriteRenderer> picture;
        int layer = 0, order = 0;
        bool operator==(const Place&) const = default;
    };
    using Stack = std::vector<Place>;
    static Stack Now();
    static void Give(const Stack& stack, int level);
    static void Reset(const Ref<SpriteRenderer>& picture, int level); // to where the game has built it

    static std::string PrefKey(int level); // of the setting that keeps it
    static std::string GetStableKey(const Object& object);
};
