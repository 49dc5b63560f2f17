#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/core/math.h"

#include <string>
#include <vector>

// A moment after a match has opened it gives the small icons beside the player's star and the chat's control some air,
// where there are any: that is on the first level. On all levels it writes down where the row's stars and cups stand.
class VRXTopHudIconLayoutV2 final : public engine::Component {
public:
    static constexpr int KeptReports = 5;
    static void Bootstrap();
    void OnEnable() override;

private:
    engine::Routine ResolveAndApply();
    void Resolve();
    void ReportCups(const engine::Rect& playerStar, const engine::Rect& opponentStar);
    void MoveLeftUtilities(const engine::Rect& star);
    void MoveChat(const engine::Rect& star);
    void WriteReport();

    std::vector<std::string> report;
    engine::Subscription loaded;
};
