#pragma once

#include "desk/match/top_players_place.h"
#include "engine/ui/build.h"
#include "match/core/match_types.h"

#include <array>
#include <memory>
#include <optional>

class VantrelGlobalTopPlayersDonorV114;

// The match at a desk: one page that scrolls. The game stands in a frame on the home's ground, and below it are the
// best players. Whatever stands in the frame hangs on `page`, whose places are those of a window of 1920 x 1080.
class DeskMatchPage final : public engine::Component {
public:
    static constexpr int Order = -500; // who places something finds the page where it is in this frame

    static inline bool showsSixPlayers = false; // in place of five; authors look at it

    explicit DeskMatchPage(GameRebuildBootstrap& match) : match(match) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    Ref<Object> Page() const { return page; }
    void ShowTopPlayers(); // scrolls down to them
    TopPlayersPlace topPlayers = TopPlayersPlace::Saved();

private:
    void BuildGround();
    void PlaceGround();
    Color GroundAt(Vec2 pixel) const;
    void BuildKeys();
    void Scroll();
    void ScrollBy(float way);
    bool Pull(); // true while the page hangs on the mouse

    GameRebuildBootstrap& match;
    Ref<Object> ground, screen, page, keys;
    Ref<VantrelGlobalTopPlayersDonorV114> players;
    std::array<Ref<ui::RawImage>, 4> sides;   // of the frame, out to the window's edges
    std::array<Ref<ui::RawImage>, 4> corners; // ground again, outside the frame's round ones
    Ref<Object> edge;
    std::shared_ptr<void> groundPixels;
    std::optional<Vec2> pulledFrom;
    bool wasTableFree = false;
    float wanted = 0, speed = 0; // where the page goes, and how fast
};
