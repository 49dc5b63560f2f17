#pragma once

#include "engine/data/record.h"
#include "match/layout/pose_overlay.h"

#include <climits>
#include <optional>
#include <string>

// Where the pieces of a level's match screen stand, as its authors have saved them. What an entry leaves out stays as
// the game has built it.
struct UnifiedLayout {
    struct ElementState {
        std::string key;
        std::optional<float> x, y, z, sx, sy, sz, rz;
        // How the game had it on the author's screen: on a screen of another shape, and before the game has sized and
        // turned it, it stands as far from there. Earlier files don't tell scale and turn.
        std::optional<float> builtX, builtY, builtSx, builtSy, builtRz;
        std::optional<int> sortingOrder, sortingLayerId;
        std::optional<float> alpha;
        std::optional<bool> visible, flipX, flipY;
        std::string imagePath, pressedImagePath, text;
        float textSize = 0; // 0, and no words: the game's own
        // Of a piece of the interface. Our editors stretch it instead of giving it another size.
        std::optional<float> width, height;
        std::optional<int> siblingIndex, textAlignment;
        std::optional<bool> locked; // against its author's own hands
        std::optional<bool> preserveAspect;
        std::optional<std::string> objectName;
        // The values that were told for other tools alone, as they were then: its author has left them to the game.
        std::optional<std::string> asBuilt;
        std::optional<bool> initialized;     // false: the entry says nothing
        std::optional<bool> hasSiblingIndex; // false: `siblingIndex` says nothing
        std::optional<std::string> view;     // the screen that the entry is for, where several share a file
        // Not in the record: how much larger than the game has it, and what the file calls it if not by its key.
        std::optional<float> times;
        std::optional<std::string> given;
        bool operator==(const ElementState&) const = default;
        RECORD(ElementState, key, x, y, z, sx, sy, sz, rz, builtX, builtY, builtSx, builtSy, builtRz, sortingOrder,
               sortingLayerId, alpha, visible, flipX, flipY, imagePath, pressedImagePath, text, textSize, width, height,
               siblingIndex, textAlignment, locked, preserveAspect, objectName, asBuilt, initialized, hasSiblingIndex,
               view)
    };
    static constexpr int OwnLayer = INT_MIN; // as `sortingLayerId`: the one that the picture has
    struct AddedImageState {
        std::string id, imagePath, pressedImagePath;
        float x = 0, y = 0, z = 0, sx = 1, sy = 1, sz = 1, rz = 0;
        int sortingOrder = 500, sortingLayerId = OwnLayer;
        float alpha = 1;
        bool visible = true, flipX = false, flipY = false;
        RECORD(AddedImageState, id, imagePath, x, y, z, sx, sy, sz, rz, sortingOrder, sortingLayerId, alpha, visible,
               flipX, flipY, pressedImagePath)
    };
    struct LayoutFile {
        std::string version = "287";
        int level = 0;
        std::vector<ElementState> elements;
        std::vector<AddedImageState> addedImages;
        RECORD(LayoutFile, version, level, elements, addedImages)
    };

    // Whole pieces are placed by one file of a level, what lies in them by a second one, which wins.
    enum class Kind : uint8_t { Pieces, Design };
    static std::string LevelFolder(int level);
    static std::string LayoutPath(int level);                    // of what authors have saved
    static LayoutFile Load(int level, Kind kind = Kind::Pieces); // saved, else packaged, else nothing
    static bool Save(const LayoutFile& file, Kind kind);         // for its level
    static void Give(const ElementState& state, const Ref<Object>& piece, PoseOverlay& places);
    static Ref<Object> AddImage(const Ref<Object>& root, const AddedImageState& state);
    static Ref<Sprite> LoadSpriteFromSavedPath(std::string_view path);
    static constexpr std::string_view OwnImages = "VantrelEditorImages/"; // an author's, among the game's files
};

// Puts the pieces of a match where its level's layout wants them, before the match is first seen and in each frame:
// many of them are placed anew by the game all the time.
class VantrelGameplayLayoutControllerV26 final : public engine::Component {
public:
    static constexpr int Order = 32000; // after all that places pieces
    static inline bool IsEditing = false;

    explicit VantrelGameplayLayoutControllerV26(int level) : level(level) {}
    void LateUpdate() override;

    struct Piece {
        Ref<Object> object;
        std::string key;
    };
    // Pictures and texts that a layout may place, in the world and over it.
    static std::vector<Piece> Pieces(UnifiedLayout::Kind kind = UnifiedLayout::Kind::Pieces);
    struct Entry {
        UnifiedLayout::ElementState* state;
        Ref<Object> piece;
    };
    // Of the file, each under the key that its piece has now: the match's first roots go, and those behind move up.
    std::vector<Entry> Entries(UnifiedLayout::Kind kind);
    Ref<Object> AddedImages(UnifiedLayout::Kind kind); // below it stand those that authors have added
    bool Save(const UnifiedLayout::LayoutFile& file, UnifiedLayout::Kind kind);

    const int level;
    PoseOverlay places;
    UnifiedLayout::LayoutFile files[2]; // by kind

private:
    void ApplyFile(UnifiedLayout::Kind kind);
    void ApplyAll();
    bool isApplied = false;
};
