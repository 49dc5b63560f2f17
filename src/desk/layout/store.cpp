#include "desk/layout/store.h"

#include "device/doors.h"
#include "device/prefs.h"
#include "engine/data/log.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "engine/ui/canvas.h"
#include "match/layout/saved_record.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <cmath>

using engine::Preferences;

namespace {

constexpr const char *SaveKey = "VRK_TOUR_MANUAL_LAYOUT_V141_CLEAN_COMPOSITION",
                     *BackupKey = "VRK_TOUR_MANUAL_LAYOUT_V141_BACKUP_BEFORE_RESET",
                     *RecoveredKey = "VRK_V143_HOME_RESET_RECOVERY_APPLIED",
                     *PackagedPlaces = "VantrelWebMasterPrefsV6";

std::string LockKey(const char* what, int level)
{
    return std::string("VRX_V221_LEVEL_LAYOUT_") + what + (level < 10 ? "_0" : "_") + std::to_string(level);
}

struct PackagedPlace {
    std::string key, stringValue;
    RECORD(PackagedPlace, key, stringValue)
};
struct PackagedPlacesFile {
    std::vector<PackagedPlace> entries;
    RECORD(PackagedPlacesFile, entries)
};

// The home before this one had a page of its own, with a room higher than this whole page. Its places mean nothing
// here; what else its author has chosen stays.
bool IsOfOlderHome(const tour::LayoutData& layout) { return layout.levelCard.height > desk::Height; }
tour::LayoutData BringForward(const tour::LayoutData& old)
{
    tour::LayoutData now;
    now.greenHomeBackground = old.greenHomeBackground;
    now.dialogueCharactersPerSecond = old.dialogueCharactersPerSecond;
    now.dialogueStartDelay = old.dialogueStartDelay;
    now.tourScrollSensitivity = old.tourScrollSensitivity;
    for (const auto side : {&tour::LayoutData::previousLevelCard, &tour::LayoutData::nextLevelCard}) {
        (now.*side).blackShadow = (old.*side).blackShadow;
        (now.*side).dimStrength = (old.*side).dimStrength;
    }
    return now;
}

// What the game may be packaged with, for players who never placed anything.
std::string Packaged()
{
    const auto text = engine::Assets::Text(PackagedPlaces);
    const auto file = text ? engine::FromJson<PackagedPlacesFile>(*text) : engine::Result<PackagedPlacesFile>{};
    if (text && !file)
        engine::LogWarning("VANTREL V143: MasterPrefs recovery snapshot could not be read: " + file.error.message);
    if (!file) return {};
    for (const PackagedPlace& place : file->entries)
        if (place.key == SaveKey) return place.stringValue;
    return {};
}

} // namespace

const tour::LevelBadgeDialogueSettings& tour::LayoutData::Level(int level) const
{
    const LevelBadgeDialogueSettings* const all[] = {&level01, &level02, &level03, &level04, &level05, &level06,
                                                     &level07, &level08, &level09, &level10, &level11, &level12,
                                                     &level13, &level14, &level15, &level16};
    return *all[rules::NearestVenue(level) - 1];
}

tour::LevelBadgeDialogueSettings& tour::LayoutData::Level(int level)
{
    return const_cast<LevelBadgeDialogueSettings&>(std::as_const(*this).Level(level));
}

PoolTourManualLayout::PoolTourManualLayout() : autoSave(SaveKey) {}

void PoolTourManualLayout::Awake() { LoadSaved(); }

bool PoolTourManualLayout::Read(const std::string& text)
{
    auto read = engine::FromJson<LayoutData>(text);
    if (!read) {
        engine::LogWarning("VANTREL V143: Could not restore Home layout: " + read.error.message);
        return false;
    }
    layout = IsOfOlderHome(*read) ? BringForward(*read) : std::move(*read);
    layout.globalChatPanel.visible = false;
    return true;
}

void PoolTourManualLayout::LoadSaved()
{
    if (const std::string saved = Preferences::GetString(SaveKey); !saved.empty()) {
        if (!Read(saved)) KeepDamaged(SaveKey, saved);
    } else if (!Preferences::Has(SaveKey) && Preferences::GetInt(RecoveredKey) == 0 &&
               RestoreLastSettingsBeforeReset()) {
        return; // the first reset is taken back once, in case it was none
    }
    RestoreLockedLevels();
    autoSave.TakeAsSaved(layout);
}

bool PoolTourManualLayout::RestoreLastSettingsBeforeReset()
{
    std::string text = Preferences::GetString(BackupKey);
    if (text.empty()) text = Packaged();
    if (text.empty() || !Read(text)) return false;
    VRXPrefsV1::SetInt(RecoveredKey, 1);
    RestoreLockedLevels();
    SaveNow();
    ApplyNow();
    engine::LogInfo("VANTREL V143: Home layout restored from the last pre-reset/project snapshot.");
    return true;
}

void PoolTourManualLayout::ResetToDefaults()
{
    const std::string saved = Preferences::GetString(SaveKey);
    VRXPrefsV1::SetString(BackupKey, saved.empty() ? engine::ToJson(layout) : saved);
    VRXPrefsV1::DeleteKey(SaveKey);
    VRXPrefsV1::Save();
    layout = LayoutData{};
    RestoreLockedLevels();
    autoSave.TakeAsSaved(layout);
    ApplyNow();
}

void PoolTourManualLayout::LateUpdate()
{
    if (Launch::author) autoSave.SaveNowAndThen(layout);
}

bool PoolTourManualLayout::IsLevelLayoutLockedV221(int level)
{
    return Preferences::GetInt(LockKey("LOCK", level)) == 1;
}

void PoolTourManualLayout::SaveAndLockLevelLayoutV221(int level)
{
    VRXPrefsV1::SetString(LockKey("SNAPSHOT", level), engine::ToJson(layout.Level(level)));
    VRXPrefsV1::SetInt(LockKey("LOCK", level), 1);
    SaveNow();
    VRXPrefsV1::Save();
    engine::LogInfo("VANTREL V221: LEVEL " + std::to_string(level) + " SAVED + LOCKED.");
}

void PoolTourManualLayout::UnlockLevelLayoutV221(int level)
{
    VRXPrefsV1::SetInt(LockKey("LOCK", level), 0);
    VRXPrefsV1::Save();
    engine::LogInfo("VANTREL V221: LEVEL " + std::to_string(level) + " UNLOCKED.");
}

void PoolTourManualLayout::RestoreLockedLevels()
{
    for (int level = 1; level <= rules::VenueCount; ++level)
        if (IsLevelLayoutLockedV221(level))
            if (auto kept = engine::FromJson<tour::LevelBadgeDialogueSettings>(
                    Preferences::GetString(LockKey("SNAPSHOT", level))))
                layout.Level(level) = std::move(*kept);
}

void PoolTourManualLayout::Bind(std::string label, engine::Ref<engine::Object> object, Element LayoutData::*field)
{
    pieces.push_back({std::move(label), object, [field](LayoutData& data) -> Element& { return data.*field; }});
    Put(pieces.back());
}

std::vector<PoolTourManualLayout::Piece> PoolTourManualLayout::Pieces() const
{
    std::vector<Piece> all = pieces;
    all.insert(all.end(), room.begin(), room.end());
    return all;
}

bool PoolTourManualLayout::IsOfRoom(const engine::Object& piece) const
{
    return std::ranges::any_of(room, [&](const Piece& known) { return known.object == &piece; });
}

// What stands below the rooms can be lowered as a whole.
static float Lowered(const PoolTourManualLayout::Piece& piece, tour::LayoutData& data)
{
    return &piece.field(data) == &data.leaderboardPanel ? data.lowerSectionsOffsetY : 0;
}

// A piece keeps the size that it was built with, and is drawn larger or smaller: what stands in it goes along.
static LocalPose PoseOf(const PoolTourManualLayout::Piece& piece, tour::LayoutData& data)
{
    static tour::LayoutData usual;
    const tour::Element &wanted = piece.field(data), &built = piece.field(usual);
    return {{wanted.x + (wanted.width - piece.frame.x) / 2,
             (piece.frame.y - wanted.height) / 2 - wanted.y - Lowered(piece, data), 0},
            engine::TurnZ(-wanted.rotation),
            {std::max(wanted.width, 1.0f) / built.width, std::max(wanted.height, 1.0f) / built.height, 1}};
}

LocalPose PoolTourManualLayout::Built(const Piece& piece)
{
    static LayoutData usual;
    return PoseOf(piece, usual);
}

void PoolTourManualLayout::Put(const Piece& piece)
{
    const Element& wanted = piece.field(layout);
    PoseOf(piece, layout).Give(*piece.object);
    if (!piece.object->Get<ui::CanvasGroup>() && wanted.visible) return;
    const auto group = piece.object->GetOrAdd<ui::CanvasGroup>();
    group->alpha = wanted.visible ? 1 : 0;
    group->blocksTouches = wanted.visible;
}

void PoolTourManualLayout::Capture(const Piece& piece)
{
    static LayoutData usual;
    Element& now = piece.field(layout);
    const Element& built = piece.field(usual);
    const engine::Transform& at = piece.object->transform;
    const engine::Quat turn = at.LocalRotation();
    now.width = built.width * at.LocalScale().x;
    now.height = built.height * at.LocalScale().y;
    now.x = at.AnchoredPosition().x + (piece.frame.x - now.width) / 2;
    now.y = (piece.frame.y - now.height) / 2 - at.AnchoredPosition().y - Lowered(piece, layout);
    now.rotation = -2 * std::atan2(turn.z, turn.w) * engine::RadToDeg;
    Changed.Raise();
}

void PoolTourManualLayout::ApplyNow()
{
    for (const Piece& piece : Pieces())
        if (piece.object) Put(piece);
    Changed.Raise();
}

float PoolTourManualLayout::CalculateRequiredContentHeight()
{
    float end = 0;
    for (const Piece& piece : pieces)
        if (const Element& at = piece.field(layout); at.visible)
            end = std::max(end, at.y + at.height + Lowered(piece, layout));
    return std::max(layout.tourContentHeight, end + layout.freeOverlayBottomPadding);
}
