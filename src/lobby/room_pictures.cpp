#include "lobby/room_pictures.h"

#include "device/level_scenes.h"
#include "device/trophy_store.h"
#include "engine/storage/assets.h"
#include "wire/trophies.h"

using engine::Assets;

namespace home {

std::string PathOfRoom(int level) { return "VRXMobileApkTour16V355052/" + RoomNameOf(level); }

engine::Ref<engine::Sprite> AimSignOf(int level)
{
    return Assets::Sprite(PathOfRoom(level) + (level % 2 ? "_MenuSign_01" : "_MenuSign_02"));
}

std::string EarnedTrophies(int level)
{
    return std::to_string(VRXTrophyStoreV12::CountForLevel(level)) + " / " +
           std::to_string(VRXTrophyDataV12::PlaqueTotal(level));
}

void ShowTrophyStand(ui::Image& stand, ui::Text& plaque, int level)
{
    stand.sprite = Assets::Sprite("PoolUI/TourCarousel/DonorExact/Props/Stand_" +
                                  std::to_string(VRXTrophyDataV12::StandKey(level)));
    plaque.SetValue(EarnedTrophies(level));
}

} // namespace home
