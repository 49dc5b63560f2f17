#pragma once

#include "GameRebuild/match/match_types.h"
#include "engine/ui/widgets.h"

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
    CueFan(GameRebuildBootstrap& match, CuesOfSide cues) : match(match), cues(std::move(cues)) {}
    static bool IsAnyOpen(); // until it has swung back

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void PressAt(Vec2 screen);

private:
    enum class State : uint8_t { Closed, Opening, Open, Closing };

    void Open();
    void Close();
    void Finish();
    void ShowTab();
    void LayCues();
    void AddCue(const std::string& id, float angle);
    void ShowCues();
    void Turn();
    int CueAt(Vec2 screen) const; // -1: none
    float Side() const { return cues.isAtRight ? -1.0f : 1.0f; }

    struct Cue {
        std::string id;
        float angle; // from the tab's edge of the wheel, in degrees
        Ref<Object> object, glow;
    };
    GameRebuildBootstrap& match;
    CuesOfSide cues;
    std::vector<std::string> listed;
    std::vector<Cue> shown;
    Ref<Object> screen, veil, fan, tabArm, tab;
    State state = State::Closed;
    float since = 0, turned = 0; // degrees
    Vec2 pivot{0, 0};            // on the screen, from the lower left
};
