#pragma once

#include "engine/ui/widgets.h"
#include "match/fan/fan_layout.h"

#include <functional>
#include <string>
#include <vector>

// Whose cues a fan shows, and what a press on one does.
struct CuesOfSide {
    bool isAtRight = false;
    std::function<std::vector<std::string>()> list; // ids; without any there is no tab
    std::function<std::string()> inUse;
    std::function<void(const std::string& cueId)> choose;
    std::function<void(Object& cue, const std::string& cueId)> dress = nullptr; // adds to a cue's picture
    bool followsMouse = false;                                                  // the cue under it comes forward
};

// A tab beside the table, and the fan of cues that swings out of it on a wheel while the table turns dark. The next
// press takes a cue or none, and closes the fan.
class CueFan final : public engine::Component {
public:
    CueFan(GameRebuildBootstrap& match, CuesOfSide cues) : layout(cues.isAtRight), match(match), cues(std::move(cues))
    {
    }
    static bool IsAnyOpen(); // until it has swung back
    static Ref<CueFan> Opened();

    // The one that an author arranges: it opens by itself, and stays open until he takes another or none.
    static inline Ref<CueFan> arranged;
    FanLayout layout;
    bool showsClosedTab = false; // to the author
    bool IsAtRight() const { return cues.isAtRight; }
    const std::vector<std::string>& Listed() const { return listed; }
    Ref<Object> Raised() const { return raised < 0 ? Ref<Object>{} : shown[size_t(raised)].object; } // by the mouse

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void PressAt(Vec2 screen);
    void Take(const std::string& cueId); // none: it only closes

private:
    enum class State : uint8_t { Closed, Opening, Open, Closing };

    void Open();
    void Close();
    void Finish();
    void ShowTab();
    void LayCues();
    void AddCue(const std::string& id);
    void ShowCues();
    void Turn();
    FanFit Fit() const; // to the screen as it is now
    // A way across the screen, in the turned axes of the fan and of the tab's arm.
    Vec2 OnFan(Vec2 way) const { return Vec2(engine::TurnZ(Side() * turned) * Vec3(way, 0)); }
    Vec2 OnArm(Vec2 way) const { return ShowsTabClosed() ? way : OnFan(way); }
    bool ShowsTabClosed() const { return isArranged && showsClosedTab; }
    int CueAt(Vec2 screen) const; // -1: none
    float Side() const { return cues.isAtRight ? -1.0f : 1.0f; }

    struct Cue {
        std::string id;
        float angle; // from the tab's edge of the wheel, in degrees
        Ref<Object> arm, object, glow;
    };
    GameRebuildBootstrap& match;
    CuesOfSide cues;
    std::vector<std::string> listed;
    std::vector<Cue> shown;
    Ref<Object> screen, veil, view, fan, wheel, sticks, tabArm, tab;
    State state = State::Closed;
    bool isArranged = false;
    float since = 0;
    float out = 0;      // 0 closed, 1 open
    float aside = 0;    // 1: the closed tab has the place of the control beside it
    float turned = 0;   // degrees
    float drawnFan = 0; // degrees that the wheel is drawn for
    int raised = -1;    // the cue under the mouse, which lies over the others
    Vec2 pivot{0, 0};   // on the screen, from the lower left
};
