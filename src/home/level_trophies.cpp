#include "home/level_trophies.h"

#include "device/trophy_store.h"
#include "engine/storage/assets.h"
#include "lobby/room_pictures.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/home_layout.h"
#include "kit/window.h"

#include <algorithm>

using engine::Assets;
using engine::Color;
using engine::Object;
using engine::Ref;
using home::At;
using Data = VRXTrophyDataV12;
using Store = VRXTrophyStoreV12;

namespace {

constexpr int OverTheHome = 32620, TilesInRow = 5;
constexpr Color PanelColor = Color::Hex(0x0d1b2e), CardColor = Color::Hex(0x1e3045), EarnedColor = Color::Hex(0x3b3320),
                ChosenColor = Color::Hex(0x605638), Gold = Color::Hex(0xffd77e), SoftText = Color::Hex(0xc3d7e7),
                TabColor = Color::Hex(0x243a53), ChosenTab = Color::Hex(0x704f22), PlaqueInk = Color::Hex(0x1f1609);
const std::string Art = "VRXTrophies/Art/";
constexpr const char* Hint = "Tap a cup to see its requirement.";

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

ui::Label Words(const std::string& text, float size, const Color& color = engine::White, bool bold = ui::Bold,
                engine::Anchor alignment = engine::Anchor::MiddleCenter)
{
    return {text, size, bold, color, alignment, {}, std::max(11, int(size) - 9)};
}

} // namespace

void VRXMobileLevelTrophiesV1::Open(int level)
{
    auto panel = engine::FindFirst<VRXMobileLevelTrophiesV1>();
    if (!panel) {
        const auto canvas = ui::CreateCanvas("VRX MOBILE LEVEL TROPHIES V1", ui::Canvas::Scaling::Expand,
                                             {home::Width, home::Height}, OverTheHome);
        panel = canvas->Owner().Add<VRXMobileLevelTrophiesV1>();
    }
    panel->SelectLevel(level);
}

void VRXMobileLevelTrophiesV1::Awake()
{
    const Ref<Object> canvas(&Owner());
    const auto shield = kit::Shield(canvas, "TOUCH SHIELD", {0, 0.015f, 0.04f, 0.94f});
    const auto rim = kit::Board(canvas, "RIM", {0, 0, 1246, 742}, {0.66f, 0.52f, 0.26f});
    const auto panel = kit::Board(rim, "MOBILE TROPHIES PANEL", {0, 0, 1242, 738}, PanelColor);
    const auto made = ui::Build(
        panel,
        {{"LEVEL WEB TROPHY STAND", ui::Picture{"", {}, true}, At(105, 81, 88, 102)},
         {"LEVEL WEB TROPHY PLAQUE", Words("", 13, PlaqueInk), At(105, 114, 70, 17)},
         {"TITLE", Words("LEVEL TROPHIES", 42, Gold, ui::Bold, engine::Anchor::MiddleLeft), At(389, 78, 450, 61)},
         {"SELECTED LEVEL", Words("", 29), At(735, 78, 190, 58)},
         {"TROPHY COUNT", Words("", 27, Gold), At(975, 78, 290, 58)},
         {"LEVEL TROPHY GRID", ui::Empty{}, At(640, 482, 1170, 408)},
         {"SELECTED TROPHY DESCRIPTION", Words("", 23, Color::Hex(0xf2e1ba), false), At(640, 717, 1120, 49)}});
    stand = made[0]->Get<ui::Image>();
    plaque = made[1]->Get<ui::Text>();
    levelText = made[3]->Get<ui::Text>();
    count = made[4]->Get<ui::Text>();
    grid = made[5];
    description = made[6]->Get<ui::Text>();
    ui::Build(panel, {{"TROPHY TABS HINT", Words("Choose a level", 20, SoftText, false), At(640, 126, 500, 28)},
                      {"TROPHIES HELP", Words("Tap any cup to see how to earn it", 19, SoftText, false),
                       At(640, 267, 700, 27)}});
    ui::Build(panel, {"CLOSE TROPHIES", kit::Cross([canvas] { ui::Vanish(canvas); }), At(1196, 76, 60, 60)});
    BuildTabs(panel);
    changed = Store::Changed.Subscribe([this] { SelectLevel(level); });
    kit::OnBack(*canvas, [canvas] { ui::Vanish(canvas); });
    ui::Appear(*shield, *rim);
}

void VRXMobileLevelTrophiesV1::BuildTabs(Ref<Object> panel)
{
    for (int i = 0; i < int(tabs.size()); ++i) {
        const std::string name = "LEVEL " + std::to_string(i + 1) + " TROPHY TAB";
        const auto place = At(127 + 146.5f * float(i % 8), 166 + 57 * float(i / 8), 132, 51);
        const auto tab = kit::Board(panel, name, place, TabColor, true);
        tab->Add<ui::Button>()->OnClick([this, i] { SelectLevel(i + 1); });
        kit::AddClickSound(*tab);
        const auto made = ui::Build(tab, {{"WEB TROPHY STAR", ui::Picture{}, ui::Centre{-32, 0, 44, 42}},
                                          {"LEVEL NUMBER", Words(TwoDigits(i + 1), 24), ui::Centre{20, 0, 60, 40}}});
        tabs[size_t(i)] = {tab->Get<ui::Image>(), made[0]->Get<ui::Image>(), made[1]->Get<ui::Text>()};
        tabs[size_t(i)].star->color = engine::White;
    }
}

void VRXMobileLevelTrophiesV1::SelectLevel(int wanted)
{
    level = std::clamp(wanted, 1, int(tabs.size()));
    levelText->SetValue("LEVEL " + TwoDigits(level));
    count->SetValue(home::EarnedTrophies(level) + " COLLECTED");
    home::ShowTrophyStand(*stand, *plaque, level);
    stand->color = engine::White;
    for (int i = 0; i < int(tabs.size()); ++i) {
        const bool chosen = i + 1 == level;
        tabs[size_t(i)].back->color = chosen ? ChosenTab : TabColor;
        tabs[size_t(i)].number->color = chosen ? Gold : engine::White;
        tabs[size_t(i)].star->sprite = Assets::Sprite(chosen ? "vantrelglobal/Texture2D/tab_yellow_star"
                                                             : "vantrelglobal/Texture2D/tab_white_star");
    }
    RebuildLevelTrophies();
}

void VRXMobileLevelTrophiesV1::RebuildLevelTrophies()
{
    for (const auto& old : grid->Children()) engine::Destroy(old);
    tiles.clear();
    std::vector<std::string> pictures;
    for (const VRXTrophyDefV12& trophy : Data::ForLevel(level)) pictures.push_back(Art + trophy.Art);
    Assets::LoadAhead(pictures); // all at once
    for (int i = 0; i < Data::PlaqueTotal(level); ++i) AddTile(i);
    description->SetValue(Hint);
}

void VRXMobileLevelTrophiesV1::AddTile(int index)
{
    const VRXTrophyDefV12& trophy = Data::ForLevel(level)[size_t(index)];
    const bool earned = Store::IsEarned(level, trophy.Id);
    const ui::Centre place{233 * float(index % TilesInRow - 2), 135 - 137 * float(index / TilesInRow), 218, 123};
    const auto tile = kit::Board(grid, "CUP " + trophy.Id, place, earned ? EarnedColor : CardColor, true);
    tile->Add<ui::Button>()->OnClick([this, index] { ShowDescription(index); });
    kit::AddClickSound(*tile);
    const std::string state = earned ? "COLLECTED" : "+" + Data::FormatCoins(trophy.Coins) + " C";
    ui::Build(tile,
              {{"WEB TROPHY ART", ui::Picture{Art + trophy.Art, engine::White.WithAlpha(earned ? 1 : 0.57f), true},
                ui::Centre{-64, 0, 84, 100}},
               {"TROPHY NAME", Words(trophy.Id, 20), ui::Centre{42, 17, 126, 61}},
               {"TROPHY STATE", Words(state, 18, earned ? Gold : SoftText, false), ui::Centre{42, -37, 126, 33}}});
    tiles.push_back({&trophy, tile->Get<ui::Image>()});
}

void VRXMobileLevelTrophiesV1::ShowDescription(int index)
{
    for (const Tile& tile : tiles) tile.back->color = Store::IsEarned(level, tile.trophy->Id) ? EarnedColor : CardColor;
    tiles[size_t(index)].back->color = ChosenColor;
    const VRXTrophyDefV12& trophy = *tiles[size_t(index)].trophy;
    description->SetValue(trophy.Id + ": " + trophy.Description);
}
