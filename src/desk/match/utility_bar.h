#pragma once

#include "engine/ui/build.h"
#include "match/core/match_types.h"

#include <array>

// Round buttons at the lower right of the table: help, settings and the full screen; the language's flag stands beside
// them. Authors drag them with Shift+F2, and they keep their places.
class DeskUtilityBar final : public engine::Component {
public:
    explicit DeskUtilityBar(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    struct Item {
        const char *name, *keyX, *keyY; // of its stored place
        Vec2 usual;                     // the local place that the keys count from
        Vec2 middle;                    // on a page of 1920 x 1080, y down
    };
    static const std::array<Item, 3> Items;
    static Vec2 PlaceOf(const Item& item); // always on the page
    static void Keep(const Item& item, Vec2 middle);
    static ui::Centre At(Vec2 middle);
    static inline bool IsEditing = false;

private:
    GameRebuildBootstrap& match;
    Ref<Object> screen, bar;
};
