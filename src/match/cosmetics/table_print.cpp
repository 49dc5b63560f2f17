/*
 * Chooses which print lies on the cloth, and has it woven into a picture at the place saved for
 * the level. Update picks the id by whose turn it is and calls Follow when the id changes or half
 * a second has gone by. Follow reads the place, asks Woven for the picture and shows it or hides
 * the renderer.
 */
#include "match/cosmetics/table_print.h"

#include "device/prefs.h"
#include "engine/core/time.h"
#include "engine/graphics/picture_memory.h"
#include "engine/storage/preferences.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/cosmetics/video_print.h"
#include "match/layout/pose_overlay.h"
#include "match/online/online_session.h"
#include "match/presentation/match_scene.h"
#include "match/replay/recorder.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "shop/print_inventory.h"
#include "shop/shop_catalog.h"
#include "shop/video_link.h"

#include <cmath>

namespace {

constexpr float LookAgainSeconds = 0.5f, Faintness = 0.4f;

std::string OwnPrint()
{
    const std::string chosen = PrintsOnDevice::Selected();
    if (chosen.empty() || PrintsOnDevice::IsOwned(chosen)) return chosen;
    PrintsOnDevice::Select(""); // or it would be on by itself when it is bought again
    return "";
}

} // namespace

void VantrelTablePrintSelectorV1::Awake()
{
    // Two objects under the cloth: this one is drawn, while the other only carries the place. The
    // place goes into the woven picture, not into this object's pose.
    print = Object::Create(PrintName, &match.scene.tableSurface->Owner())->Add<SpriteRenderer>();
    print->SetSortingOrder(match.scene.tableSurface->SortingOrder() + 1);
    print->color = engine::White.WithAlpha(Faintness);
    print->SetEnabled(false);
    place = Object::Create(PlaceName, &match.scene.tableSurface->Owner());
    LoadPlace();
    for (const auto& layer : {match.scene.tableSurface, match.scene.tableFrame})
        if (layer) pixelsForPockets.push_back(engine::PictureMemory::Hold(*layer->sprite->Picture()));
}

static std::string KeyOfPlace(int level, const char* value)
{
    return "VRX_TABLE_PRINT_PLACE_L" + std::to_string(level) + "_" + value;
}

void VantrelTablePrintSelectorV1::LoadPlace()
{
    // A level with nothing saved gets the middle, no turn, full size and full opacity.
    const auto saved = [&](const char* value, float usual) {
        return engine::Preferences::GetFloat(KeyOfPlace(match.currentGameLevel, value), usual);
    };
    LocalPose{{saved("X", 0), saved("Y", 0), 0}, engine::TurnZ(saved("TURN", 0)), {saved("W", 1), saved("H", 1), 1}}
        .Give(*place);
    opacity = engine::Clamp01(saved("ALPHA", 1));
}

void VantrelTablePrintSelectorV1::SavePlace() const
{
    // Read through Place, so what is saved is already within the limits on scale. The names must
    // match those in LoadPlace.
    const PrintPlace now = Place();
    for (const auto& [value, amount] : {std::pair("X", now.moved.x),
                                        {"Y", now.moved.y},
                                        {"TURN", now.turn},
                                        {"W", now.times.x},
                                        {"H", now.times.y},
                                        {"ALPHA", opacity}})
        VRXPrefsV1::SetFloat(KeyOfPlace(match.currentGameLevel, value), amount);
    VRXPrefsV1::Save();
}

PrintPlace VantrelTablePrintSelectorV1::Place() const
{
    const LocalPose pose = LocalPose::Of(*place);
    // Only the amount is limited and the sign is put back, so a mirrored print stays mirrored: a
    // scale of (-0.001, 30) becomes (-0.02, 20).
    const Vec2 scale(pose.scale), times = glm::clamp(glm::abs(scale), Vec2(0.02f), Vec2(20));
    return {Vec2(pose.position), {std::copysign(times.x, scale.x), std::copysign(times.y, scale.y)}, pose.Turn()};
}

void VantrelTablePrintSelectorV1::Follow()
{
    // Must come before Woven, which weaves for appliedPlace.
    appliedPlace = Place();
    const auto woven = Woven(appliedId);
    print->sprite = woven.get();
    print->SetEnabled(bool(woven));
    if (woven) match.replayTvRecorderV23->Keep(woven);
}

void VantrelTablePrintSelectorV1::Update()
{
    // Gives way to the film as that fades in: at full opacity and a film share of 0.25 the alpha
    // is 0.4 * 0.75 = 0.3.
    print->color.a = Faintness * opacity * (1 - VRXVipVideoPrint::Share());
    const bool isOnline = match.online.OnlineGameplaySessionActiveV1();
    std::string shown = OwnPrint(), next = isOnline ? PoolOnlineRuntime::Ensure()->match.opponent.tablePrintId : "";
    // Next is the print of whoever is not at the table, so both change places on the opponent's
    // turn.
    if (isOnline && match.currentTurn == MatchTurn::Opponent) std::swap(shown, next);
    if (shown.empty()) shown = previewed;
    const float now = engine::Time::Unscaled();
    // A new id acts at once. The same id is still followed every half second, which is how a moved
    // place object comes to show.
    if (shown == appliedId && now < nextLookAt) return;
    nextLookAt = now + LookAgainSeconds;
    appliedId = shown;
    Follow();
    Woven(next); // so that no turn begins with a halt
}

std::shared_ptr<Sprite> VantrelTablePrintSelectorV1::Woven(const std::string& id) const
{
    const ShopProduct* product = VantrelGlobalShopCatalog::Find(id);
    // Anything else gives null, and Follow then hides the renderer.
    const bool isPrint = product && product->IsTablePrint() && product->enabled &&
                         product->id != VRXVipVideoPrintSettings::ProductId; // a film has no picture of its own
    return isPrint ? WovenPrint(*product, *match.scene.tableSurface->sprite, appliedPlace) : nullptr;
}
