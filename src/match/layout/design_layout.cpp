/*
 * Translates between the design file on disk and the layout that the match works with. Load takes
 * the level's own file or else the shared one, and turns its entries into either pieces of the
 * game or added pictures. Save goes the other way and writes the level's own file, never the
 * shared one. Between the two, IdOf and KeyOfId convert the names of pieces, and PathIn looks for
 * pictures whose stated path doesn't load.
 */
#include "match/layout/design_layout.h"

#include "device/prefs.h"
#include "engine/core/scenes.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "match/layout/piece_keys.h"
#include "match/layout/saved_record.h"

namespace {

constexpr std::string_view OfScene = "scene:", OfAuthor = "user:";
constexpr const char* SharedPath = "GameDesignLayouts/GameLayout.json"; // of all levels, once

// The optional fields keep "not stated" apart from zero: a piece without localX has no wish for
// its x, while 0 would move it there.
struct ElementState {
    std::string designId, objectName;
    bool userCreated = false, active = true, locked = false;
    std::optional<float> localX, localY, localZ, scaleX, scaleY, scaleZ, rotationZ;
    std::optional<int> sortingOrder;
    std::optional<bool> flipX, flipY;
    std::string resourceFolder, spriteName, assetPath;
    bool spriteOverride = false, pressedVisualEnabled = false;
    std::string pressedResourceFolder, pressedSpriteName, pressedAssetPath, text;
    float textCharacterSize = 0;
    std::optional<float> builtX, builtY, builtScaleX, builtScaleY, builtRotationZ;
    RECORD(ElementState, designId, objectName, userCreated, active, locked, localX, localY, localZ, scaleX, scaleY,
           scaleZ, rotationZ, sortingOrder, flipX, flipY, resourceFolder, spriteName, assetPath, spriteOverride,
           pressedVisualEnabled, pressedResourceFolder, pressedSpriteName, pressedAssetPath, text, textCharacterSize,
           builtX, builtY, builtScaleX, builtScaleY, builtRotationZ)
};

struct DesignFile {
    std::string version = "10";
    int gameplayLevel = 0, referenceWidth = 1920, referenceHeight = 1080;
    std::vector<ElementState> elements;
    RECORD(DesignFile, version, gameplayLevel, referenceWidth, referenceHeight, elements)
};

std::string PathOf(int level) { return "GameDesignLayouts/" + UnifiedLayout::LevelFolder(level) + "GameLayout.json"; }

// Without a slash rfind gives npos, and npos + 1 wraps to 0, so the folder is empty. StemOf relies
// on the same wrap to keep the whole name.
std::string FolderOf(const std::string& path) { return path.substr(0, path.rfind('/') + 1); }

// "UI/Spin_0.png" gives "Spin_0"; a name without a dot stays whole.
std::string StemOf(std::string_view path)
{
    path.remove_prefix(path.rfind('/') + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

// Of "Spin_0", a picture cut from a sheet, "Spin".
std::string SheetOf(const std::string& name)
{
    // The number needs an underscore before it and something before that: "Ball12" and "_0" stay
    // as they are, and so does a name of digits alone.
    const size_t last = name.find_last_not_of("0123456789");
    const bool isCut = last != name.npos && last > 0 && last + 1 < name.size() && name[last] == '_';
    return isCut ? name.substr(0, last) : name;
}

// Where a picture is found. Files of other tools may tell its folder and name alone, or a path that they have among
// their sources. One that is missing keeps its path: it may come back.
std::string PathIn(const std::string& folder, const std::string& name, const std::string& path)
{
    const auto loads = [](const std::string& at) { return bool(UnifiedLayout::LoadSpriteFromSavedPath(at)); };
    // A path that loads wins over folder and name. Own images are returned without a try, and
    // without a name there is nothing to search for.
    if (name.empty() || path.starts_with(UnifiedLayout::OwnImages) || loads(path)) return path;
    std::string missing = path;
    // The entry's own folder is tried first, so a picture of the same name in one of the general
    // folders can't displace it.
    for (std::string at : {folder.c_str(), "vantrelglobal/Texture2D", "OriginalGame", "OriginalVideoUI/Sprites",
                           "PoolUI/TourCarousel/ExactUI", "OriginalSourceUtility"}) {
        if (!at.empty() && !at.ends_with('/')) at += '/';
        // Folders may be told with or without "Resources/", in any case of letters; one without it
        // gets it in front. Folder "UI" thus becomes "Resources/UI/", and an empty one
        // "Resources/".
        if (engine::ToLower(at).find("resources/") == at.npos) at = "Resources/" + at;
        // "Spin_0" is tried as itself and then as "Spin"; "Spin" is tried as itself and then as
        // "Spin_0". A whole picture and the first one cut from it can so stand in for each other.
        for (const std::string& called : {name, SheetOf(name), SheetOf(name) + "_0"})
            if (loads(at + called)) return at + called;
        // With no path stated, the first place tried is what is kept: folder "UI" and name "Spin"
        // leave "Resources/UI/Spin".
        if (missing.empty()) missing = at + name;
    }
    return missing;
}

// "Game_Level_05|/HUD[0]/Timer[2]|" and "scene:HUD#0/Timer#2" name one piece.
std::string IdOf(std::string_view key)
{
    std::string id(OfScene);
    // The key must contain "|/": both characters are skipped along with the scene's name before
    // them. Of "HUD[0]/Timer[2]|" each "[" turns into "#", while "]" and the last "|" fall away.
    for (const char c : key.substr(key.find('|') + 2)) {
        if (c == '[') id += '#';
        if (c != '[' && c != ']' && c != '|') id += c;
    }
    return id;
}
std::string KeyOfId(std::string_view id)
{
    // An id doesn't hold the scene's name, so the key gets that of the active scene. Converting is
    // therefore bound to the scene that is active at the time.
    std::string key = engine::Scenes::Active().name + "|/";
    id.remove_prefix(OfScene.size());
    bool isNumber = false;
    for (const char c : id) {
        // A slash closes the bracket only while a number is being read, so one within a piece's
        // name adds no "]". In "HUD#0/Timer#2" the slash after 0 gives "HUD[0]/Timer[2", and the
        // return adds the last "]|".
        if (isNumber && c == '/') key += ']';
        isNumber = c == '#' || (isNumber && c != '/');
        key += c == '#' ? '[' : c;
    }
    return key + "]|";
}

// What the game's own pieces and an author's have in common.
template <class State>
ElementState PlacedAs(std::string id, std::string name, const State& s)
{
    // The picture is written twice, as a full path and as folder and name, so that PathIn can
    // search for it once the path no longer loads. An empty path leaves spriteOverride off, and
    // PieceFrom then asks for no picture.
    return {.designId = std::move(id),
            .objectName = std::move(name),
            .localX = s.x,
            .localY = s.y,
            .localZ = s.z,
            .scaleX = s.sx,
            .scaleY = s.sy,
            .scaleZ = s.sz,
            .rotationZ = s.rz,
            .sortingOrder = s.sortingOrder,
            .flipX = s.flipX,
            .flipY = s.flipY,
            .resourceFolder = FolderOf(s.imagePath),
            .spriteName = StemOf(s.imagePath),
            .assetPath = s.imagePath,
            .spriteOverride = !s.imagePath.empty(),
            .pressedVisualEnabled = !s.pressedImagePath.empty(),
            .pressedResourceFolder = FolderOf(s.pressedImagePath),
            .pressedSpriteName = StemOf(s.pressedImagePath),
            .pressedAssetPath = s.pressedImagePath};
}

std::string PressedPathIn(const ElementState& s)
{
    // The switch decides: with it off, a pressed picture named in the file is dropped.
    return s.pressedVisualEnabled ? PathIn(s.pressedResourceFolder, s.pressedSpriteName, s.pressedAssetPath) : "";
}

UnifiedLayout::AddedImageState AddedFrom(const ElementState& s)
{
    // The author's id is in objectName, where Save puts it; designId holds just a digest of it.
    // Missing scales become 1, since 0 would make the picture vanish.
    return {.id = s.objectName,
            .imagePath = PathIn(s.resourceFolder, s.spriteName, s.assetPath),
            .pressedImagePath = PressedPathIn(s),
            .x = s.localX.value_or(0),
            .y = s.localY.value_or(0),
            .z = s.localZ.value_or(0),
            .sx = s.scaleX.value_or(1),
            .sy = s.scaleY.value_or(1),
            .sz = s.scaleZ.value_or(1),
            .rz = s.rotationZ.value_or(0),
            .sortingOrder = s.sortingOrder.value_or(UnifiedLayout::AddedImageState().sortingOrder),
            .visible = s.active,
            .flipX = s.flipX.value_or(false),
            .flipY = s.flipY.value_or(false)};
}

UnifiedLayout::ElementState PieceFrom(const ElementState& s)
{
    return {.key = KeyOfId(s.designId),
            .x = s.localX,
            .y = s.localY,
            .z = s.localZ,
            .sx = s.scaleX,
            .sy = s.scaleY,
            .sz = s.scaleZ,
            .rz = s.rotationZ,
            .builtX = s.builtX,
            .builtY = s.builtY,
            .builtSx = s.builtScaleX,
            .builtSy = s.builtScaleY,
            .builtRz = s.builtRotationZ,
            .sortingOrder = s.sortingOrder,
            .visible = s.active ? std::optional<bool>{} : false, // the game itself shows and hides the others
            .flipX = s.flipX,
            .flipY = s.flipY,
            .imagePath = s.spriteOverride ? PathIn(s.resourceFolder, s.spriteName, s.assetPath) : "",
            .pressedImagePath = PressedPathIn(s),
            .text = s.text,
            .textSize = s.textCharacterSize,
            .locked = s.locked};
}

} // namespace

std::string DesignLayout::KeyOf(const Object& piece) { return BuildKey(piece, ""); }

UnifiedLayout::LayoutFile DesignLayout::Load(int level)
{
    UnifiedLayout::LayoutFile layout{.level = level};
    auto file = ReadSaved<DesignFile>(PathOf(level));
    // A level of 0 counts as not stated and passes. A file of another level ends the search with
    // an empty layout, and the shared file isn't tried.
    if (file && file->gameplayLevel > 0 && file->gameplayLevel != level) {
        engine::LogWarning(
            {"VANTREL V99: Ignored layout for Level ", file->gameplayLevel, " while current Level is ", level, "."});
        return layout;
    }
    const bool isShared = !file;
    if (isShared) file = ReadSaved<DesignFile>(SharedPath);
    if (!file) return layout;
    for (ElementState& state : file->elements) {
        const bool isBackground = engine::EqualIgnoringCase(state.objectName, "Original Gameplay Background");
        if (isShared && isBackground && state.spriteOverride) { // each venue has its own, and the size was the other's
            state.spriteOverride = false;
            state.scaleX = state.scaleY = {};
        }
        // userCreated decides before the id does. An entry that is neither an author's nor begins
        // with "scene:" is left out of the layout.
        if (state.userCreated)
            layout.addedImages.push_back(AddedFrom(state));
        else if (state.designId.starts_with(OfScene))
            layout.elements.push_back(PieceFrom(state));
    }
    return layout;
}

bool DesignLayout::Save(const UnifiedLayout::LayoutFile& layout)
{
    // The level goes into the file because Load compares it with the level asked for.
    DesignFile file{.gameplayLevel = layout.level};
    for (const UnifiedLayout::ElementState& s : layout.elements) {
        const std::string id = IdOf(s.key);
        // The name lies between the last slash and the last "#": "scene:HUD#0/Timer#2" gives
        // "Timer". A root has no slash, so its name starts right after "scene:".
        const size_t name = id.rfind('/') == id.npos ? OfScene.size() : id.rfind('/') + 1;
        ElementState& state = file.elements.emplace_back(PlacedAs(id, id.substr(name, id.rfind('#') - name), s));
        // A piece without a wish is written as active, and PieceFrom turns that back into no wish;
        // hidden pieces stay hidden through both.
        state.active = s.visible.value_or(true);
        state.locked = s.locked.value_or(false);
        state.text = s.text;
        state.textCharacterSize = s.textSize;
        state.builtX = s.builtX;
        state.builtY = s.builtY;
        state.builtScaleX = s.builtSx;
        state.builtScaleY = s.builtSy;
        state.builtRotationZ = s.builtRz;
    }
    for (const UnifiedLayout::AddedImageState& s : layout.addedImages) {
        // Derived from the author's id alone, so the same picture keeps its designId from one save
        // to the next, wherever it stands in the list.
        const std::string id = std::string(OfAuthor) + engine::Sha256::HexOf(s.id).substr(0, 32);
        ElementState& state = file.elements.emplace_back(PlacedAs(id, s.id, s));
        state.userCreated = true;
        state.active = s.visible;
    }
    const std::string path = PathOf(layout.level);
    // A failed write returns before the preference is set, so the mark isn't set for a layout that
    // didn't reach the disk.
    if (!engine::Files::Write(path, engine::ToJson(file, engine::JsonStyle::Indented))) return false;
    VRXPrefsV1::SetInt("VRX_V3447_F2_EXPLICIT_SAVE_L" + std::to_string(layout.level), 1);
    VRXPrefsV1::Save();
    engine::LogInfo(
        {"VANTREL V96 DESIGN EDITOR: Level ", layout.level, " layout saved ONLY to ", engine::Files::FullPath(path)});
    return true;
}
