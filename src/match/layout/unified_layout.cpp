#include "match/layout/unified_layout.h"

#include "device/doors.h"
#include "engine/data/text.h"
#include "engine/storage/files.h"
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"
#include "match/core/table_physics.h"
#include "match/hud/hud_build.h"
#include "match/layout/design_layout.h"
#include "match/layout/inspector_layout.h"
#include "match/layout/layer_stack.h"
#include "match/layout/packaged_record.h"
#include "match/layout/piece_keys.h"
#include "match/layout/piece_look.h"
#include "match/layout/saved_record.h"
#include "table/rules/levels.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <span>

using Kind = UnifiedLayout::Kind;

namespace {

constexpr const char* AddedRoots[]{"RUNTIME ADDED IMAGES - F2 EDITOR", "USER DESIGN OBJECTS"}; // by kind

// A picture that an author has put into the folder of the game's files. It stays loaded as long as the game runs.
Ref<Sprite> OwnImage(const std::string& path)
{
    static std::map<std::string, Ref<Sprite>> loaded;
    const auto [entry, isNew] = loaded.try_emplace(path);
    if (!isNew) return entry->second;
    if (const auto bytes = engine::Files::Read(path))
        if (const auto texture = engine::Texture::Decode(std::as_bytes(std::span(*bytes)), 4096, path))
            entry->second = Sprite::Create(texture, {}, path);
    return entry->second;
}

} // namespace

std::string UnifiedLayout::LevelFolder(int level)
{
    char name[16];
    std::snprintf(name, sizeof name, "Level_%02d/", rules::NearestVenue(level));
    return name;
}

std::string UnifiedLayout::LayoutPath(int level)
{
    return std::string(IsPhone() ? "UnifiedMobileEditorLayouts/" : "UnifiedEditorLayouts/") + LevelFolder(level) +
           "UnifiedEditorLayout.json";
}

UnifiedLayout::LayoutFile UnifiedLayout::Load(int level, Kind kind)
{
    if (kind == Kind::Design) return DesignLayout::Load(level);
    auto file = ReadSaved<LayoutFile>(LayoutPath(level));
    const bool isEmptied = !file && engine::Files::Exists(LayoutPath(level)); // all stands as it is built
    if (!file && !isEmptied)
        file = ReadPackaged<LayoutFile>("VRXUnifiedMobileDefaults/Levels/" + LevelFolder(level) + "UnifiedEditorLayout",
                                        {}, "VANTREL V255 EDITOR LOAD: ");
    engine::LogInfo("VRX_UI_V9_F10_LOADED=MOBILE level=" + std::to_string(level) +
                    " hasLayout=" + (file ? "True" : "False"));
    LayoutFile found = file.value_or(LayoutFile{});
    found.level = level;
    return found;
}

bool UnifiedLayout::Save(const LayoutFile& file, Kind kind)
{
    if (kind == Kind::Design) return DesignLayout::Save(file);
    return engine::Files::Write(LayoutPath(file.level), engine::ToJson(file, engine::JsonStyle::Indented));
}

// Authors' tools write the path of a picture as it lay among their sources.
Ref<Sprite> UnifiedLayout::LoadSpriteFromSavedPath(std::string_view saved)
{
    if (saved.empty()) return {};
    if (saved.starts_with(OwnImages)) return OwnImage(std::string(saved));
    std::string path(saved);
    std::ranges::replace(path, '\\', '/');
    if (const size_t dot = path.rfind('.'); dot != path.npos && path.find('/', dot) == path.npos) path.resize(dot);
    const std::string lower = engine::ToLower(path);
    if (lower.starts_with("assets/"))
        if (const auto mirrored = engine::Assets::Sprite("VantrelWebAssetMirror/" + path)) return mirrored;
    const size_t packaged = lower.find("resources/");
    return packaged == lower.npos ? Ref<Sprite>{} : engine::Assets::Sprite(path.substr(packaged + 10));
}

std::vector<VantrelGameplayLayoutControllerV26::Piece> VantrelGameplayLayoutControllerV26::Pieces(Kind kind)
{
    std::vector<Piece> pieces;
    const auto keyOf = [kind](const Object& piece, std::string_view type) {
        return kind == Kind::Design ? DesignLayout::KeyOf(piece) : BuildKey(piece, type);
    };
    for (const auto& picture : engine::FindAll<SpriteRenderer>(true)) {
        const Object& object = picture->Owner();
        const auto group = object.Parent();
        // The table stands where its balls roll, and added pictures have entries of their own.
        const bool isOther = group && (group->Name() == AddedRoots[0] || group->Name() == AddedRoots[1] ||
                                       group->Name().starts_with("NEW TABLE SYSTEM"));
        if (!isOther && object.Layer() != HudBuild::HiddenLayer &&
            RuntimeEditorOwnership::GetOwner(object) == RuntimeEditorOwnership::Owner::F10)
            pieces.push_back({&picture->Owner(), keyOf(object, "SpriteRenderer")});
    }
    if (kind == Kind::Pieces)
        for (const auto& pocket : engine::FindAll<VRXPocketAnchor>())
            pieces.push_back({&pocket->Owner(), keyOf(pocket->Owner(), "CircleCollider2D")});
    // A piece of the interface moves as a whole: what lies inside another picture goes with it, except in a design.
    for (const auto& graphic : engine::FindAll<ui::Graphic>(true)) {
        Object& object = graphic->Owner();
        const auto above = object.Parent();
        if (above && (kind == Kind::Design || !above->GetAbove<ui::Graphic>()) && object.GetAbove<ui::Canvas>())
            pieces.push_back({&object, keyOf(object, "RectTransform")});
    }
    return pieces;
}

Ref<Object> VantrelGameplayLayoutControllerV26::AddedImages(Kind kind)
{
    const char* name = AddedRoots[size_t(kind)];
    const auto root = Owner().Find(name);
    return root ? root : Object::Create(name, &Owner());
}

void UnifiedLayout::Give(const ElementState& s, const Ref<Object>& piece, PoseOverlay& places)
{
    LocalPose from = places.Built(*piece);
    if (s.x && s.builtX) from.position.x = *s.builtX;
    if (s.y && s.builtY) from.position.y = *s.builtY;
    if (s.sx && s.builtSx) from.scale.x = *s.builtSx;
    if (s.sy && s.builtSy) from.scale.y = *s.builtSy;
    if (s.rz && s.builtRz) from.rotation = engine::TurnZ(*s.builtRz);
    LocalPose wanted = from;
    wanted.position = {s.x.value_or(from.position.x), s.y.value_or(from.position.y), s.z.value_or(from.position.z)};
    wanted.scale = {s.sx.value_or(from.scale.x), s.sy.value_or(from.scale.y), s.sz.value_or(from.scale.z)};
    if (wanted.scale.z == 0) wanted.scale.z = 1;
    if (s.times) wanted.scale *= Vec3(*s.times, *s.times, 1);
    if (s.rz) wanted.rotation = engine::TurnZ(*s.rz);
    places.Place(piece, wanted, from);

    if (const auto picture = piece->Get<SpriteRenderer>()) {
        if (s.sortingLayerId.value_or(OwnLayer) != OwnLayer) picture->sortingLayer = *s.sortingLayerId;
        if (s.sortingOrder) picture->SetSortingOrder(*s.sortingOrder);
        if (s.alpha) picture->color.a = engine::Clamp01(*s.alpha);
        if (s.visible) picture->forcedOff = !*s.visible; // the game itself switches it on and off
        if (s.flipX) picture->flipX = *s.flipX;
        if (s.flipY) picture->flipY = *s.flipY;
    } else if (s.alpha || s.visible) {
        PieceLook::Fading fading = PieceLook::FadingOf(*piece);
        if (s.visible) fading.isHidden = !*s.visible;
        // Earlier files call a hidden one quite clear, too.
        if (s.alpha && (*s.alpha > 0 || !fading.isHidden)) fading.opacity = engine::Clamp01(*s.alpha);
        PieceLook::Fade(*piece, fading);
    }
    PieceLook::Show(*piece, {s.imagePath, s.pressedImagePath, s.text, s.textSize});
    if (!piece->transform.IsRect()) return;
    if (const Rect now = piece->transform.LocalRect(); s.width || s.height)
        piece->transform.SetSizeDelta(piece->transform.SizeDelta() +
                                      Vec2(s.width.value_or(now.w) - now.w, s.height.value_or(now.h) - now.h));
    if (s.siblingIndex) piece->SetSiblingIndex(std::clamp(*s.siblingIndex, 0, int(piece->Parent()->ChildCount()) - 1));
    if (const auto image = piece->Get<ui::Image>(); image && s.preserveAspect) image->keepAspect = *s.preserveAspect;
    constexpr auto LastAnchor = int(engine::Anchor::LowerRight);
    if (const auto text = piece->Get<ui::Text>(); text && s.textAlignment >= 0 && *s.textAlignment <= LastAnchor)
        text->alignment = engine::Anchor(*s.textAlignment);
}

Ref<Object> UnifiedLayout::AddImage(const Ref<Object>& root, const AddedImageState& s)
{
    const auto sprite = UnifiedLayout::LoadSpriteFromSavedPath(s.imagePath);
    if (!sprite) return {};
    const auto object = Object::Create(s.id.empty() ? "Added_Image" : s.id, root);
    LocalPose{{s.x, s.y, s.z}, engine::TurnZ(s.rz), {s.sx, s.sy, s.sz == 0 ? 1 : s.sz}}.Give(*object);
    const auto picture = object->Add<SpriteRenderer>();
    picture->sprite = sprite;
    if (s.sortingLayerId != OwnLayer) picture->sortingLayer = s.sortingLayerId;
    picture->SetSortingOrder(s.sortingOrder);
    picture->color.a = engine::Clamp01(s.alpha);
    picture->forcedOff = !s.visible;
    picture->flipX = s.flipX;
    picture->flipY = s.flipY;
    PieceLook::Show(*object, {.picture = s.imagePath, .pressedPicture = s.pressedImagePath});
    return object;
}

bool VantrelGameplayLayoutControllerV26::Save(const UnifiedLayout::LayoutFile& file, Kind kind)
{
    if (!UnifiedLayout::Save(file, kind)) return false;
    files[size_t(kind)] = file;
    return true;
}

std::vector<VantrelGameplayLayoutControllerV26::Entry> VantrelGameplayLayoutControllerV26::Entries(Kind kind)
{
    std::vector<Entry> entries;
    auto& elements = files[size_t(kind)].elements;
    if (elements.empty()) return entries;
    const auto pieces = Pieces(kind);
    const StatesByKey states(elements, pieces);
    for (const Piece& piece : pieces)
        if (auto* state = states.Find(piece.key)) {
            state->key = piece.key;
            entries.push_back({state, piece.object});
        }
    return entries;
}

void VantrelGameplayLayoutControllerV26::ApplyFile(Kind kind)
{
    const UnifiedLayout::LayoutFile& file = files[size_t(kind)] = UnifiedLayout::Load(level, kind);
    for (const Entry& entry : Entries(kind)) UnifiedLayout::Give(*entry.state, entry.piece, places);
    for (const auto& image : file.addedImages) UnifiedLayout::AddImage(AddedImages(kind), image);
}

void VantrelGameplayLayoutControllerV26::ApplyAll()
{
    isApplied = true;
    ApplyFile(Kind::Pieces);
    ApplyFile(Kind::Design);
    VantrelGameplayInspectorBridgeV1::ApplyPackagedLayout(level, places);
    RuntimeEditorGlobalLayers::ApplySaved(level);
}

void VantrelGameplayLayoutControllerV26::LateUpdate()
{
    if (!isApplied) ApplyAll();
    places.Apply();
}
