#include "app/startup.h"

#include "app/errand_news.h"
#include "app/required_update.h"
#include "app/scene_bridge.h"
#include "app/server_news.h"
#include "app/updates/update_client.h"
#include "avatars/account_avatars.h"
#include "avatars/avatar_inventory.h"
#include "device/level_access.h"
#include "device/level_scenes.h"
#include "device/prefs.h"
#include "device/profile_stats.h"
#include "device/remote_level_economy.h"
#include "device/visual_settings.h"
#include "languages/language_selector.h"
#include "match/cosmetics/effect_shaders.h"
#include "match/hud/match_cover.h"
#include "match/layout/calibration_seeds.h"
#include "match/online/open_watchdog.h"
#include "match/presentation/number_pins.h"
#include "rewards/earlier_claims.h"
#include "settings/frame_rate.h"
#include "shop/celebration_inventory.h"
#include "shop/cue_shop_server.h"
#include "shop/owned_cue_art.h"

using engine::Stage;

std::vector<engine::StartupHook> StartupHooks()
{
    return {
        {Stage::Registration, PoolLevelAccessRequirements::ResetWinnerSessionV182},
        {Stage::Registration, PoolAvatarAccountPrefsV1::Install},
        {Stage::Registration, TakeOverEarlierClaims},
        {Stage::Registration, AddEffectShaders},

        {Stage::BeforeFirstScene, PoolRuntimeVisualSettingsV1044::ApplyBeforeSceneLoad},
        {Stage::BeforeFirstScene, VRXAndroidKeepScreenAwakeV1::Boot},
        {Stage::BeforeFirstScene, VRXAndroidBatteryPrefsSeedV10::Load},
        {Stage::BeforeFirstScene, VRXAndroidTablePoseSeedV9::InstallBeforeGameplayAwake},
        {Stage::BeforeFirstScene, PoolSceneBridge::Install},
        {Stage::BeforeFirstScene, PoolLevelEconomyRemoteV6::Install},
        {Stage::BeforeFirstScene, LevelSelectionBridge::Install},
        {Stage::BeforeFirstScene, MatchCover::Install},

        {Stage::AfterFirstScene, VRXPrefsFlushRunnerV1::Ensure},
        {Stage::AfterFirstScene, ShowServerNews},
        {Stage::AfterFirstScene, VRXRequiredUpdateV204::Install},
        {Stage::AfterFirstScene, VRXNativeUpdateClientV178::Boot},
        {Stage::AfterFirstScene, VantrelGlobalLanguageSelectorV172::Install},
        {Stage::AfterFirstScene, PoolCueShopServerBridgeV72::Install},
        {Stage::AfterFirstScene, PoolCelebrationServerBridge::Install},
        {Stage::AfterFirstScene, PoolAvatarShopServerBridgeV1::Install},
        {Stage::AfterFirstScene, TellErrands},
        {Stage::AfterFirstScene, PoolOwnedCueAutoLoadV1::Install},
        {Stage::AfterFirstScene, VRXV34MiniFpsPingHud::InstallOnce},
        {Stage::AfterFirstScene, VRXMatchOpenWatchdogV1::Install},
        {Stage::AfterFirstScene, PoolDonorNumberPreviewV1053::Boot},
        {Stage::AfterFirstScene, ReferenceActivityTrackerV1::StartReferenceActivityTrackingV1},
    };
}
