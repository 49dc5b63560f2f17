#include "GameRebuild/layout/unified_layout.h"

#include "GameRebuild/hud/hud_build.h"
#include "GameRebuild/layout/inspector_layout.h"
#include "GameRebuild/layout/layer_stack.h"
#include "GameRebuild/layout/packaged_record.h"
#include "GameRebuild/layout/piece_keys.h"
#include "GameRebuild/layout/saved_record.h"
#include "app/doors.h"
#include "engine/data/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"

#include <algorithm>
#include <cstdio>

namespace {

std::string LevelFolder(int level)
{
    char name[16];
    std::snprintf(name, sizeof name, "Level_%02d/", std::clamp(level, 1, 16));
    return name;
}

} // namespace

std::string UnifiedLayout::LayoutPath(int level)
{
    return std::string(IsPhone() ? "UnifiedMobileEditorLayouts/" : "UnifiedEditorLayouts/") + LevelFolder(level) +
           "UnifiedEditorLayout.json";
}

UnifiedLayout::LayoutFile UnifiedLayout::Load(int level)
{
    auto file = ReadSaved<LayoutFile>(LayoutPath(level));
    if (!file)
        file = ReadPackaged<LayoutFile>("VRXUnifiedMobileDefaults/Levels/" + LevelFolder(level) + "UnifiedEditorLayout",
                                        {}, "VANTREL V255 EDITOR LOAD: ");
    engine::LogInfo("VRX_UI_V9_F10_LOADED=MOBILE level=" + std::to_string(level) +
                    " hasLayout=" + (file ? "True" : "False"));
    LayoutFile found = file.value_or(LayoutFile{});
    found.level = level;
    return found;
}

// Authors' tools write the path of a picture as it lay among their sources.
Ref<Sprite> UnifiedLayout::LoadSpriteFromSavedPath(std::string_view saved)
{
    std::string path(saved);
    std::ranges::replace(path, '\\', '/');
    if (const size_t dot = path.rfind('.'); dot != path.npos && path.find('/', dot) == path.npos) path.resize(dot);
    const std::string lower = engine::ToLower(path);
    if (lower.starts_with("assets/"))
        if (const auto mirrored = engine::Assets::Sprite("VantrelWebAssetMirror/" + path)) return mirrored;
    const size_t packaged = lower.find("resources/");
    return packaged == lower.npos ? Ref<Sprite>{} : engine::Assets::Sprite(path.substr(packaged + 10));
}

std::vector<VantrelGameplayLayoutControllerV26::Piece> VantrelGameplayLayoutControllerV26::Pieces()
{
    std::vector<Piece> pieces;
    for (const auto& picture : engine::FindAll<SpriteRenderer>(true)) {
        const Object& object = picture->Owner();
        const auto group = object.Parent();
        // The table stands where its balls roll, and added pictures have entries of their own.
        const bool isOther = group && (group->Name() == AddedRootName || group->Name().starts_with("NEW TABLE SYSTEM"));
        if (!isOther && object.Layer() != HudBuild::HiddenLayer &&
            RuntimeEditorOwnership::GetOwner(object) == RuntimeEditorOwnership::Owner::F10)
            pieces.push_back({&picture->Owner(), BuildKey(object, "SpriteRenderer")});
    }
    // A piece of the interface moves as a whole: what lies inside another picture goes with it.
    for (const auto& graphic : engine::FindAll<ui::Graphic>(true)) {
        Object& object = graphic->Owner();
        const auto above = object.Parent();
        if (above && !above->GetAbove<ui::Graphic>() && object.GetAbove<ui::Canvas>())
            pieces.push_back({&object, BuildKey(object, "RectTransform")});
    }
    return pieces;
}

void VantrelGameplayLayoutControllerV26::ApplyState(const Piece& piece, const UnifiedLayout::ElementState& s)
{
    const LocalPose now = places.Built(*piece.object);
    LocalPose from = now, wanted = now;
    if (s.x && s.builtX) from.position.x = *s.builtX;
    if (s.y && s.builtY) from.position.y = *s.builtY;
    wanted.position = {s.x.value_or(from.position.x), s.y.value_or(from.position.y), s.z.value_or(now.position.z)};
    wanted.scale = {s.sx.value_or(now.scale.x), s.sy.value_or(now.scale.y), s.sz.value_or(now.scale.z)};
    if (wanted.scale.z == 0) wanted.scale.z = 1;
    if (s.rz) wanted.rotation = engine::TurnZ(*s.rz);
    places.Place(piece.object, wanted, from);

    if (const auto picture = piece.object->Get<SpriteRenderer>()) {
        if (s.sortingLayerId) picture->sortingLayer = *s.sortingLayerId;
        if (s.sortingOrder) picture->SetSortingOrder(*s.sortingOrder);
        if (s.alpha) picture->color.a = engine::Clamp01(*s.alpha);
        if (s.visible) picture->forcedOff = !*s.visible; // the game itself switches it on and off
        if (s.flipX) picture->flipX = *s.flipX;
        if (s.flipY) picture->flipY = *s.flipY;
        if (const auto other = UnifiedLayout::LoadSpriteFromSavedPath(s.imagePath)) picture->sprite = other;
    } else if (s.alpha || s.visible) {
        const auto group = piece.object->GetOrAdd<ui::CanvasGroup>();
        group->alpha = s.visible.value_or(true) ? engine::Clamp01(s.alpha.value_or(1)) : 0;
    }
}

void VantrelGameplayLayoutControllerV26::RestoreAddedImage(Ref<Object> root, const UnifiedLayout::AddedImageState& s)
{
    const auto sprite = UnifiedLayout::LoadSpriteFromSavedPath(s.imagePath);
    if (!sprite) return;
    const auto object = Object::Create(s.id.empty() ? "Added_Image" : s.id, root);
    LocalPose{{s.x, s.y, s.z}, engine::TurnZ(s.rz), {s.sx, s.sy, s.sz == 0 ? 1 : s.sz}}.Give(*object);
    const auto picture = object->Add<SpriteRenderer>();
    picture->sprite = sprite;
    picture->SetSortingOrder(s.sortingOrder);
    picture->color.a = engine::Clamp01(s.alpha);
    picture->SetEnabled(s.visible);
    picture->flipX = s.flipX;
    picture->flipY = s.flipY;
}

void VantrelGameplayLayoutControllerV26::ApplyAll()
{
    isApplied = true;
    file = UnifiedLayout::Load(level);
    if (!file.elements.empty()) {
        const StatesByKey states(file.elements);
        for (const Piece& piece : Pieces())
            if (const auto* state = states.Find(piece.key)) ApplyState(piece, *state);
    }
    if (!file.addedImages.empty()) {
        const auto root = Object::Create(AddedRootName, &Owner());
        for (const auto& image : file.addedImages) RestoreAddedImage(root, image);
    }
    VantrelGameplayInspectorBridgeV1::ApplyPackagedLayout(level, places);
    RuntimeEditorGlobalLayers::ApplySaved(level);
}

void VantrelGameplayLayoutControllerV26::LateUpdate()
{
    if (!isApplied) ApplyAll();
    places.Apply();
}
