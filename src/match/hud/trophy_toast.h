#pragma once

#include "engine/ui/build.h"
#include "match/core/match_types.h"
#include "wire/trophies.h"

#include <deque>
#include <vector>

// Shows the player what he has just earned, a little later, so that the shot is over. Several come one after the other.
class TrophyToast final : public engine::Component {
public:
    explicit TrophyToast(int level) : level(level) {}
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    void ShowSoon(const VRXTrophyDefV12& trophy);
    bool IsShown() const { return shownAt >= 0; }
    // Over the table, above the table of figures, or nowhere for the moment.
    enum class Room : uint8_t { Table, AboveFigures, None } room = Room::Table;

private:
    void Show(const VRXTrophyDefV12& trophy);

    struct Pending {
        float showAt;
        const VRXTrophyDefV12* trophy;
    };
    struct Piece {
        Ref<Object> object;
        ui::Centre tall, wide; // wide above the figures
    };
    int level;
    std::deque<Pending> pending;
    std::vector<Piece> pieces;
    Ref<Object> canvas, card;
    Ref<ui::CanvasGroup> group;
    Ref<ui::Image> art;
    Ref<ui::Text> name, description, coins;
    float shownAt = -1;
};
