#pragma once

#include "engine/ui/build.h"
#include "rewards/slots/slot_art.h"
#include "rewards/slots/slot_places.h"

#include <functional>
#include <vector>

// Three reels of three symbols. A reel at rest shows three pictures; a turning one shows a strip instead, which runs
// down behind a window of its own and ends with the symbols that the server drew.
class SlotReels final : public engine::Component {
public:
    static constexpr int Reels = 3, Rows = 3;
    static int RowsTurned(int reel, float rowSpacing = SlotPlaces{}.rowSpacing); // the further right, the longer
    static float SoftBack(float u); // runs to 1 half-way, a little beyond, and back

    SlotReels(SGWSlotVariantV1 machine, const SlotPlaces& places) : machine(machine), places(places) {}
    const SlotPlaces& Places() const { return places; }
    void Awake() override;

    // `landed` hears of each reel as it stops, the left one first.
    engine::Routine Spin(SlotGrid grid, std::function<void(int reel)> landed);
    engine::Ref<ui::Image> Cell(int place) const { return cells[size_t(place)]; }
    engine::Ref<ui::Image> Halo(int place) const { return halos[size_t(place)]; }

private:
    static constexpr int StripLength = 5; // as many symbols as the window can show at once, and one that comes
    struct Strip {
        engine::Ref<engine::Object> window;
        std::array<engine::Ref<ui::Image>, StripLength> pictures;
    };
    engine::Routine Turn(int reel, SlotGrid grid, std::function<void(int reel)> landed);
    void Draw(const Strip& strip, const std::vector<int>& symbols, float distance, float speed) const;

    const SGWSlotVariantV1 machine;
    const SlotPlaces places;
    std::array<engine::Ref<engine::Sprite>, RemoteSlotsConfig::SymbolCount> art;
    std::array<engine::Ref<ui::Image>, size_t(Reels*Rows)> cells, halos;
    std::array<Strip, Reels> strips;
    std::array<int, 9> shown = places.first;
};
