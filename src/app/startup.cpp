#include "app/startup.h"

#include "GameRebuild/hud/frame_rate.h"
#include "GameRebuild/hud/top_row_layout.h"
#include "GameRebuild/layout/calibration_seeds.h"
#include "GameRebuild/online/open_watchdog.h"
#include "GameRebuild/presentation/number_pins.h"
#include "Localization/language_selector.h"
#include "app/level_access.h"
#include "app/level_scenes.h"
#include "app/prefs.h"
#include "app/remote_level_economy.h"
#include "app/required_update.h"
#include "app/server_news.h"
#include "app/updates/update_client.h"
#include "home/match_cover.h"
#include "profile/profile_stats.h"
#include "settings/visual_settings.h"
#include "shop/cue_shop_server.h"
#include "shop/owned_cue_art.h"

using engine::Stage;

std::vector<engine::StartupHook> StartupHooks()
{
    return {
        {Stage::Registration, PoolLevelAccessRequirements::ResetWinnerSessionV182},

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
        {Stage::AfterFirstScene, PoolOwnedCueAutoLoadV1::Install},
        {Stage::AfterFirstScene, VRXV34MiniFpsPingHud::InstallOnce},
        {Stage::AfterFirstScene, VRXMatchOpenWatchdogV1::Install},
        {Stage::AfterFirstScene, PoolDonorNumberPreviewV1053::Boot},
        {Stage::AfterFirstScene, VRXTopHudIconLayoutV2::Bootstrap},
        {Stage::AfterFirstScene, ReferenceActivityTrackerV1::StartReferenceActivityTrackingV1},
    };
}
