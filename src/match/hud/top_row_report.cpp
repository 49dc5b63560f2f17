#include "match/hud/top_row_report.h"

#include "device/doors.h"
#include "engine/core/scenes.h"
#include "engine/data/clock.h"
#include "engine/data/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"
#include "engine/ui/painter.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/hud/hud_build.h"
#include "match/hud/trophy_cups.h"
#include "match/panels/chat_places.h"
#include "match/panels/skins_hud.h"

#include <algorithm>
#include <cstdio>

namespace {

const std::string Folder = "VRX_DIAGNOSTICS/", Prefix = "TOP_HUD_ICON_LAYOUT_V2_";

std::string RectText(const Rect& r)
{
    char text[80];
    std::snprintf(text, sizeof text, "(%.1f,%.1f,%.1f,%.1f)", r.x, r.y, r.w, r.h);
    return text;
}

// Pixels from the lower left.
Rect RectOf(const SpriteRenderer& sprite, const engine::Camera& camera)
{
    const engine::Bounds bounds = sprite.Bounds();
    const Vec2 low(camera.WorldToScreen(bounds.Min())), high(camera.WorldToScreen(bounds.Max()));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

std::string PlaceText(const Rect& at, const Rect& star)
{
    const Vec2 apart = at.Center() - star.Center();
    return " rect=" + RectText(at) + " fromStar=" + RectText({apart.x, apart.y, 0, 0}) + "\n";
}

// The small keys below the row: what the player shows at the left, the chat at the right.
std::string Keys(const GameRebuildBootstrap& match, const PerSide<Rect>& stars)
{
    std::string text;
    int count = 0;
    for (const Ref<Object>& key : match.skinsHud->Buttons())
        text += "LEFT_CLUSTER_" + std::to_string(count++) + "=" + key->Name() +
                PlaceText(ui::ScreenBox(*key), stars[MatchTurn::Player]);
    const Rect chat = chat_places::ToggleKey();
    const float unit = chat_places::Unit();
    const Rect onScreen{chat.x * unit, float(engine::Screen::Height()) - chat.Top() * unit, chat.w * unit,
                        chat.h * unit};
    return text + "LEFT_UTILITIES=KEPT\nCHAT=KEPT" + PlaceText(onScreen, stars[MatchTurn::Opponent]);
}

std::string StarsCupsAndKeys(const GameRebuildBootstrap& match)
{
    std::string text;
    PerSide<Rect> stars;
    for (const MatchTurn side : {MatchTurn::Player, MatchTurn::Opponent}) {
        const bool isPlayer = side == MatchTurn::Player;
        const Rect& star = stars[side] = RectOf(*match.hud.levelStar[side], *match.gameCamera);
        text += (isPlayer ? "PlayerStarRect=" : "OpponentStarRect=") + RectText(star) +
                (isPlayer ? "\nPLAYER" : "\nOPPONENT") + "_CUP=KEPT" +
                PlaceText(ui::ScreenBox(match.trophyUi->FirstCup(side)), star);
    }
    constexpr int BaseGame = 1; // the keys stand alike at all tables
    return text + (match.currentGameLevel == BaseGame ? Keys(match, stars)
                                                      : "NON_BASE_GAME=CUPS_ONLY_NO_OTHER_TOP_HUD_NUDGES\n");
}

void RemoveOldest()
{
    auto reports = engine::Files::List(Folder);
    std::erase_if(reports, [](const std::string& name) { return name.find(Prefix) == name.npos; });
    std::ranges::sort(reports); // by date
    for (int extra = int(reports.size()) - VRXTopHudIconLayoutV2::KeptReports, i = 0; i < extra; ++i)
        engine::Files::Remove(Folder + reports[size_t(i)]);
}

} // namespace

engine::Routine VRXTopHudIconLayoutV2::Report()
{
    co_await engine::Seconds(0.75f); // all stands in its place by then
    std::string text = "VRX TOP HUD ICON LAYOUT V2 RUNTIME RESOLVED\nScene=" + engine::Scenes::Active().name +
                       "\nScreen=" + std::to_string(engine::Screen::Width()) + "x" +
                       std::to_string(engine::Screen::Height()) + "\n";
    text += IsPhone() ? StarsCupsAndKeys(match) : "DESK=ALL_KEPT\n"; // the line above its table has icons of its own
    const std::string file = Folder + Prefix + engine::LocalTime("%Y%m%d_%H%M%S") + ".txt";
    if (!engine::Files::Write(file, text))
        co_return engine::LogWarning("VRX TOP HUD ICON LAYOUT V2 report failed: " + file + " could not be written.");
    engine::LogInfo("VRX TOP HUD ICON LAYOUT V2 report: " + engine::Files::FullPath(file));
    RemoveOldest();
}
