#pragma once

#include "engine/graphics/texture.h"
#include "engine/ui/widgets.h"
#include "wire/watching.h"

#include <optional>

// The table of a match that somebody looks on at: cloth, balls and frame, in the pixels that the server counts in. A
// stroke's balls roll by the server's clock; what it only tells the end of, glides there.
class LiveTable final : public engine::Component {
public:
    explicit LiveTable(WatchedTable table) : state(std::move(table)) {}
    void Awake() override;

    static engine::Ref<engine::Sprite> Picture(const WatchedTable& table, const std::string& kind);
    void Fit(engine::Vec2 corner, engine::Vec2 room);
    void Lie(WatchedTable table) { state = std::move(table), shot.reset(); }
    void Roll(WatchedShot next); // unless it is older than the one that is shown
    void Follow(double serverNowMs);

private:
    struct Ball {
        engine::Ref<engine::Object> picture, shadow;
        std::optional<engine::Vec2> at; // none: it isn't to be seen
    };
    void Place(size_t ball, engine::Vec2 at, bool isAlive);
    bool ShowShot(double serverNowMs); // false: it is over

    WatchedTable state;
    std::optional<WatchedShot> shot;
    std::vector<Ball> balls;
};
