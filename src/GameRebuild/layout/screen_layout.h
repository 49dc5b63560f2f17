#pragma once

#include "GameRebuild/layout/unified_layout.h"

// Where a screen's layout is kept: in a file, or as a value of the settings. Until an author has saved one, what comes
// with the game counts.
struct LayoutStore {
    const char* name;
    bool isSetting = false;
    const char* packaged = nullptr;
    bool operator==(const LayoutStore&) const = default;
};

// The name by which layouts know an object whose own one tells what it shows just then. With a whole one goes all that
// lies in it.
struct LayoutName final : engine::Component {
    explicit LayoutName(std::string name, bool isWhole = false) : name(std::move(name)), isWhole(isWhole) {}
    const std::string name;
    const bool isWhole;
};

// Keeps the pieces of a screen where its author has put them, whatever the screen itself does with them. Made with the
// screen. Without a saved layout it costs nothing.
class ScreenLayout final : public engine::Component {
public:
    static constexpr int Order = 32000; // after all that places pieces
    static constexpr LayoutStore Home{"VantrelLayouts/HomeInspectorLayout.json"},
        Profile{"Vantrel/ProfileUI/ProfilePageLayout.json"}, TopPlayers{"Vantrel/TopPlayersLayout.json"},
        MatchTopPlayers{"Vantrel/MatchTopPlayersLayout.json"}, PlayerCard{"Vantrel/ProfileUI/ProfileCardLayout.json"},
        Summary{"Vantrel/MatchStats/FinalMatchSummaryLayout.json"}, Recharge{"Vantrel/RechargeLayout.json"},
        League{"Vantrel/Home/WeeklyLeagueManualLayout_V378.json"},
        Shop{"VRX_SHOP_REFERENCE_LAYOUT_V1", true, "VantrelInspectorDefaults/ReferenceShopLayout"};
    explicit ScreenLayout(const LayoutStore& store) : store(store) {}
    void Awake() override;
    void LateUpdate() override;
    bool Save(const UnifiedLayout::LayoutFile& changed);

    struct Piece {
        Ref<Object> object;
        std::string key; // names from below the screen down; a later one of the same names ends with "#2"
    };
    std::vector<Piece> Pieces() const;
    // Where the screen itself has put it. What moves a piece to and fro begins there.
    static LocalPose Built(const Object& piece);

    const LayoutStore store;
    PoseOverlay places;
    UnifiedLayout::LayoutFile file;

private:
    std::vector<Ref<Object>> placed; // by their entries: pages come and go
};
