#pragma once

#include "match/core/match_types.h"
#include "match/core/table_layout.h"
#include "table/physics/table_axes.h"

#include <memory>

namespace physics {
class VRXTableWorld;
}

// The table that the balls run on. Its cushions lie exactly on the drawn ones, because both come from the same pixels:
// the world is built from where the cloth's picture stands, and again whenever that moves.
//
// Objects below this one mark the pockets and where balls start. Authors move those marks and keep that for the level.
class ManualTablePhysics final : public engine::Component {
public:
    explicit ManualTablePhysics(GameRebuildBootstrap& match);
    ~ManualTablePhysics() override;
    void Initialize(); // once the table's picture stands
    const physics::VRXTableWorld* TableWorld() const { return world.get(); }

    Vec2 SourcePixelToWorld(Vec2 pixel) const; // 1192 x 697, y down
    Vec2 WorldToSourcePixel(Vec2 position) const;
    bool IsOnCloth(Vec2 position) const; // rails and frame included
    Vec2 ClampBallCenterInsidePlayable(Vec2 position, float radius) const;

    // A snooker colour starts at the mark with its value. The D has marks of its own.
    enum Mark { CueStart, RackStart, YellowStart, GreenStart, BrownStart, DTop = 8, DCenter, DBottom };
    static Mark StartOf(int ballNumber);
    Vec2 MarkAt(Mark mark) const { return Vec2(marks[mark].object->transform.Position()); }
    Vec2 PrintedAt(Mark mark) const { return SourcePixelToWorld(marks[mark].printed); }
    Vec2 MovedFromPrint(Mark mark) const; // in pixels

    void LoadLayout(); // without one: the printed places
    bool SaveLayout();
    PhysicsLayoutFile& File() { return layout; } // as `SaveLayout` will write it
    Vec2 PocketMiddle(int pocket) const;
    void ReloadForWebPreviewV3();                 // and racks anew
    static inline bool IsGameViewEditing = false; // an author moves marks: the table takes no touches

    void FixedUpdate() override { SyncToTableVisualNow(); }
    void SyncToTableVisualNow();        // free while the cloth stands where it stood
    static constexpr int Order = -9001; // before the balls move

private:
    struct StartMark {
        Ref<Object> object;
        Vec2 printed; // in pixels
    };
    void CreateMarks();
    void PlacePocketMarks();
    void PutOnPrint(const StartMark& mark) const;
    void PlaceElements();
    void ApplyAllPoolBreakSpotsV152();

    GameRebuildBootstrap& match;
    int level = 1;
    physics::TableAxes axes;
    Rect area{}; // of the cloth's picture, along them
    std::unique_ptr<physics::VRXTableWorld> world;
    std::vector<StartMark> marks; // by `Mark`
    PhysicsLayoutFile layout;
};

// Marks a pocket's mouth, or the place in it where effects play.
struct VRXPocketAnchor final : engine::Component {
    int pocketIndex = -1;
    float radius = 0.1f;
};
