#pragma once

#include "editing/frame.h"
#include "match/layout/layer_stack.h"
#include "match/layout/piece_look.h"
#include "match/layout/pose_overlay.h"

#include <deque>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// Something that an author may place: a piece of the interface, or a picture in the world.
struct LayoutElement {
    Ref<Object> object;
    std::string key;
    Words label;
    tool::Icon icon = tool::Icon::Picture;
    bool isGroup = false; // chosen in the list: on the screen what lies in it is pressed
};

// What an author may change of it besides its place.
struct ElementLook {
    float opacity = 1;
    bool isHidden = false, flipX = false, flipY = false;
    PieceLook::Wanted other;        // pictures and words instead of the game's
    int order = -1, alignment = -1; // among its siblings, and of its words; -1: the editor doesn't change them
    bool isDeleted = false;         // an added picture, until the editor closes: so it can come back
    bool operator==(const ElementLook&) const = default;
};

// The hands of every editor that places things: list, picking, dragging, eight handles, arrows, wheel, layers, lock,
// reset and undo. An editor derives from it, names its elements, adds its fields, and writes its file.
class LayoutEditing : public EditorFrame {
public:
    // Locks are kept under the prefix.
    LayoutEditing(Words title, std::string lockPrefix);
    void Start() override;
    void Update() override;
    bool Save() override;
    bool HasChanges() const override;
    bool WorksOn(const Object& screen) const override;

protected:
    virtual std::vector<LayoutElement> Elements() = 0;
    virtual bool Write(const std::vector<LayoutElement>& changed) = 0; // to its file, whole or not at all
    virtual void Fields(Column&, const LayoutElement&) {}
    // For an editor whose screen places things anew all the time.
    virtual void Place(const LayoutElement& element, const LocalPose& pose) { pose.Give(*element.object); }
    virtual LocalPose Built(const LayoutElement& element) const; // what a reset gives back
    virtual std::optional<ElementLook> LookOf(const LayoutElement&) const { return {}; }
    virtual void Dress(const LayoutElement&, const ElementLook&) {}
    virtual ElementLook BuiltLook(const LayoutElement& element) const;
    // As the game dresses it, without what an earlier edit has changed.
    virtual std::optional<ElementLook> LookToday(const LayoutElement& element) const { return LookOf(element); }
    virtual bool IsLockedInFile(const LayoutElement&) const { return false; } // until this device says otherwise
    virtual bool HasLayers(const LayoutElement&) const { return false; }
    enum class Layer { Back, Down, Up, Front };
    virtual void MoveLayer(const LayoutElement&, Layer) {}
    virtual void MoveNextTo(const LayoutElement&, const LayoutElement& /*other*/, bool /*isAbove*/) {}
    // What lies over what, where moving one element moves others too.
    using Layers = RuntimeEditorGlobalLayers;
    virtual Layers::Stack StackNow() const { return {}; }
    virtual void GiveStack(const Layers::Stack&) {}
    virtual void ResetMore(const LayoutElement&) {} // of an element: what is neither place nor look
    // Another element that goes along when the author's hands move or size this one, and where to.
    virtual std::optional<LayoutElement> CompanionOf(const LayoutElement&) const { return {}; }
    virtual LocalPose Follow(const LocalPose& companion, const LocalPose& /*from*/, const LocalPose& /*to*/) const
    {
        return companion;
    }
    // What else can be turned here, written down as a whole: it goes back with the steps.
    virtual std::string Values() const { return {}; }
    virtual void GiveValues(const std::string&) {}
    // With all elements that aren't locked.
    virtual void ResetValues(const std::vector<LayoutElement>& /*free*/) {}
    virtual Rect BoxOf(const LayoutElement& element) const; // on the game's screen
    virtual bool OnlyMoves() const { return false; }        // its elements are points: nothing to size or turn
    virtual float ArrowStep(bool isFar) const;              // pixels of the game
    virtual bool CanSnap() const { return false; }          // offers a grid to drag by
    virtual bool CanFade() const { return true; }           // its file holds how clear an element is
    virtual int MenuRows() const { return 0; }              // more of them in the menu at the mouse
    virtual void DrawMenuRows(Column&) {}

    void Collect(); // the elements anew; what was changed of the old ones is kept
    const LayoutElement* Selected() const;
    void Select(const std::string& key);
    void Wear(const ElementLook& look); // by the chosen element
    void Remember();                    // before the chosen one changes, for undo
    void MarkChanged(const LayoutElement& element);
    bool IsLocked(const LayoutElement& element) const;

    void TabChanged() override { Collect(); }
    void DrawList(Column& column) override;
    void DrawProperties(Column& column) override;
    void DrawOverGame() override;
    void DrawMenu() override;
    bool ClosesPart() override { return std::exchange(menu, std::nullopt).has_value(); }
    Keys OwnKeys() const override;
    void Pressed(Vec2 at) override;
    void Dragged(Vec2 at) override;
    void Released() override;

private:
    struct State {
        LayoutElement element;
        LocalPose pose;
        std::optional<ElementLook> look;
        bool operator==(const State& other) const { return pose == other.pose && look == other.look; }
    };
    struct Step { // how things were before it
        std::vector<State> states;
        Layers::Stack stack;
        std::string values;
        int tab = 0;
        std::string chosen{}; // when it was a single element's
    };
    State AsItIs(const LayoutElement& element) const;
    State AsBuilt(const LayoutElement& element) const;
    const State* Opened(const LayoutElement& element) const;
    void Restore(const State& state);
    void GoBackToLastSave();
    void ResetAll();
    static Vec2 InUnitsOf(const Object& object, Vec2 pixels); // a way on the screen, as the object's place counts
    bool IsSeen(const LayoutElement& element) const;
    bool PickAt(Vec2 pointer); // chooses what lies there
    bool HoldsChosen(Vec2 pointer) const;
    void PutNextTo(int other); // the chosen element
    void OpenMenu(Vec2 onPage);
    void ToggleLock();
    void Reset(const LayoutElement& element);
    void Remember(const std::vector<LayoutElement>& before);
    Step StepNow() const;
    void Keep(Step step);
    void FollowValues(); // in each frame: a slider that is held makes one step
    void GoBack(std::deque<Step>& from, std::deque<Step>& to);
    void DrawGrid();
    void DrawSnapping(Column& column);
    void Give(const LocalPose& pose);
    Vec2 WayBack(const LayoutElement& element) const;    // onto the screen, in pixels
    void GiveAround(const LocalPose& pose, Vec2 middle); // which stays
    void MoveBy(Vec2 pixels);
    void MoveToMiddle();
    void ScaleBy(Vec2 times);
    void TurnBy(float degrees);
    void Pull(Vec2 pointer);
    void TurnTo(Vec2 pointer);
    Vec2 TurnHandle() const; // on the page
    void HandleKeys();
    void HandleWheel();
    void DrawPlace(Column& column, const LayoutElement& element);
    void DrawLook(Column& column, const LayoutElement& element);
    void DrawLayers(Column& column, const LayoutElement& element);

    std::vector<LayoutElement> elements, changed;
    std::vector<State> opened; // as they stood when the editor first saw them
    std::deque<Step> undo, redo;
    std::vector<State> sinceSave; // each element as it was when the last save was made
    std::string values, savedValues;
    enum class NextTo : uint8_t { None, Above, Below } nextTo = NextTo::None; // of the element that is pressed next
    bool showsGrid = false, snaps = true;
    int snapStep = 1; // units of the element's parent
    int selected = -1;
    std::string lockPrefix, search;

    // The gesture under way: which edges it pulls, -1 to 1 in each direction; none of them moves the whole.
    bool isHeld = false, isRemembered = false, isTurning = false;
    Vec2 edges{0, 0}, grip{0, 0};
    LocalPose poseAtGrip;
    Rect boxAtGrip;

    std::optional<gui::Rect> menu; // at the mouse
    Column::State menuState;
    float x = 0, y = 0, width = 0, height = 0, turn = 0, opacity = 0; // the fields, in percent or the element's units
};
