#pragma once

#include "match/layout/layout_format.h"
#include "match/layout/screen_keys.h"

// Where a screen's layout is kept: in a file, as one setting, or as many that begin with the name. Until an author has
// saved one, what comes with the game counts.
struct LayoutStore {
    const char* name;
    const LayoutFormat* format = &LayoutFormat::Usual;
    enum class In : uint8_t { File, Setting, Settings } in = In::File;
    const char* packaged = nullptr;
    // By its letters: each source that names a store may have its own copy of them.
    bool operator==(const LayoutStore& other) const { return std::string_view(name) == other.name; }
};

// Keeps the pieces of a screen where its author has put them, whatever the screen itself does with them. Made with the
// screen. Without a saved layout it costs nothing.
class ScreenLayout final : public engine::Component {
public:
    static constexpr int Order = 32000; // after all that places pieces
    using In = LayoutStore::In;
    static constexpr LayoutStore Home{"VantrelLayouts/HomeInspectorLayout.json", &LayoutFormat::Home},
        Profile{"VRK_PROFILE_LAYOUT_V482_", &LayoutFormat::Profile, In::Settings},
        AvatarPage{"VRK_AVATAR_PAGE_LAYOUT_V498_", &LayoutFormat::Avatar, In::Settings},
        Recharge{"VRX_RECHARGE_EDITOR_V489_", &LayoutFormat::Recharge, In::Settings},
        TopPlayers{"Vantrel/TopPlayersLayout.json", &LayoutFormat::TopPlayers},
        MatchTopPlayers{"Vantrel/MatchTopPlayersLayout.json"},
        PlayerCard{"Vantrel/ProfileUI/ProfileCardLayout.json", &LayoutFormat::Card},
        Summary{"Vantrel/MatchStats/FinalMatchSummaryLayout.json", &LayoutFormat::Summary},
        League{"Vantrel/Home/WeeklyLeagueManualLayout_V378.json", &LayoutFormat::League},
        Shop{"VRX_SHOP_REFERENCE_LAYOUT_V1", &LayoutFormat::Shop, In::Setting,
             "VantrelInspectorDefaults/ReferenceShopLayout"};
    explicit ScreenLayout(const LayoutStore& store) : store(store) {}
    void Awake() override;
    void LateUpdate() override;
    bool Save(const UnifiedLayout::LayoutFile& changed);

    struct Piece {
        Ref<Object> object;
        std::string key;   // names from below the screen down; a later one of the same names ends with "#2"
                           // among settings the last name alone: LABEL_COINS
        std::string given; // what the layout's file calls it
        bool isGroup = false;
    };
    std::vector<Piece> Pieces() const;
    // Where the screen itself has put it. What moves a piece to and fro begins there.
    static LocalPose Built(const Object& piece);

    const LayoutStore store;
    PoseOverlay places;
    UnifiedLayout::LayoutFile file;

private:
    std::string KeyOf(const Object& piece) const;
    void Take(size_t entry, const Piece& piece);

    std::vector<Ref<Object>> placed; // by their entries: pages come and go
};
