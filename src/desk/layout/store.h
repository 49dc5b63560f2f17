#pragma once

#include "desk/layout/auto_save.h"
#include "desk/layout/record.h"
#include "engine/core/event.h"
#include "engine/core/object.h"
#include "match/layout/pose_overlay.h"

#include <functional>
#include <string>
#include <vector>

// Keeps where authors have put the pieces of the home at a desk, and puts them there. A stored text that can't be read
// leaves a line in the log, and the home comes as it was built.
class PoolTourManualLayout final : public engine::Component {
public:
    using Element = tour::Element;
    using LayoutData = tour::LayoutData;

    PoolTourManualLayout();
    void Awake() override;
    void LateUpdate() override;

    // A piece of the page and its field. `frame` is the size of what its place counts in: the page, or a room.
    struct Piece {
        std::string label;
        engine::Ref<engine::Object> object;
        std::function<Element&(LayoutData&)> field;
        engine::Vec2 frame{desk::Width, desk::Height};
    };
    void Bind(std::string label, engine::Ref<engine::Object> object, Element LayoutData::*field);
    // The pieces of the room that is chosen now, in place of those of the room before.
    void BindRoom(std::vector<Piece> pieces) { room = std::move(pieces); }
    std::vector<Piece> Pieces() const;
    bool IsOfRoom(const engine::Object& piece) const;

    void Put(const Piece& piece); // where the record has it
    static LocalPose Built(const Piece& piece);
    void Capture(const Piece& piece); // into the record, from where it stands
    void ApplyNow();                  // all of them
    float CalculateRequiredContentHeight();

    void SaveNow() { autoSave.Save(layout); }
    void ResetToDefaults();
    bool RestoreLastSettingsBeforeReset();

    // A locked level's room comes as it was when it was locked, whatever happens to the record meanwhile.
    static bool IsLevelLayoutLockedV221(int level);
    void SaveAndLockLevelLayoutV221(int level);
    static void UnlockLevelLayoutV221(int level);

    LayoutData layout;
    engine::Event<> Changed; // those who place things by themselves do it again

private:
    void LoadSaved();
    bool Read(const std::string& text); // false: it can't be read, and nothing has changed
    void RestoreLockedLevels();

    std::vector<Piece> pieces, room;
    AutoSave autoSave;
};
