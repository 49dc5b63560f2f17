#include "rewards/slots/slot_art.h"

#include "engine/storage/assets.h"

#include <algorithm>

namespace {

using Symbols = std::array<const char*, RemoteSlotsConfig::SymbolCount>;
constexpr struct {
    const char* prefix;
    Symbols symbols; // the rarest first
} Machines[] = {
    {"slotsReelIcon_", {"crown", "sevens", "bar", "horseShoe", "timeBomb", "balls", "gem", "clover", "dice"}},
    {"goldenSlotsReelIcon_",
     {"sheriffStar", "goldSack", "gems", "dynamite", "pickaxe", "hat", "boot", "cactus", "buffaloSkull"}},
    {"superSlotsIcon_",
     {"yacht", "ferrari", "ring", "cashCase", "necklace", "pocketWatch", "champagne", "martini", "sunglasses"}}};

} // namespace

engine::Ref<engine::Sprite> SGWSlotArtworkV1::Symbol(SGWSlotVariantV1 machine, int id)
{
    const auto& [prefix, symbols] = Machines[size_t(machine)];
    const auto place = size_t(std::clamp(id, 0, RemoteSlotsConfig::SymbolCount - 1));
    return engine::Assets::Sprite(Path(std::string(prefix) + symbols[place]));
}
