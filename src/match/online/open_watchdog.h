#pragma once

#include "engine/core/object.h"

#include <string>

// Looks after online matches whose scene came up without a table. After 25 s the scene is loaded once more, unless a
// stroke has been played already, and the server is told, with the errors that were logged meanwhile.
class VRXMatchOpenWatchdogV1 final : public engine::Component {
public:
    static void Install();
    static bool IsTableDrawn(); // and may be seen
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    void Watch();
    void NoteError(std::string_view text);
    engine::Routine SendReport(std::string recovered);

    int listener = 0, scene = -1, errorCount = 0;
    double sceneLoadedAt = -1;
    float nextCheck = 0;
    bool settled = false; // the table was seen, or its absence reported
    std::string reloadedMatchId, errors;
};
