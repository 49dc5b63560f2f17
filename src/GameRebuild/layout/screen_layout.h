#pragma once

#include "GameRebuild/layout/unified_layout.h"

// Keeps the pieces of a screen where its author has put them, whatever the screen itself does with them. Made with the
// screen. Without a saved file it costs nothing.
class ScreenLayout final : public engine::Component {
public:
    static constexpr int Order = 32000; // after all that places pieces
    static constexpr const char *Home = "VantrelLayouts/HomeInspectorLayout.json",
                                *Profile = "Vantrel/ProfileUI/ProfilePageLayout.json",
                                *TopPlayers = "Vantrel/TopPlayersLayout.json",
                                *League = "Vantrel/Home/WeeklyLeagueManualLayout_V378.json";
    explicit ScreenLayout(std::string path) : path(std::move(path)) {}
    void Awake() override;
    void LateUpdate() override;

    struct Piece {
        Ref<Object> object;
        std::string key; // names from below the screen down; a later one of the same names ends with "#2"
    };
    std::vector<Piece> Pieces() const;

    const std::string path;
    PoseOverlay places;
    UnifiedLayout::LayoutFile file;

private:
    std::vector<Ref<Object>> placed; // by their entries: pages come and go
};
