#include "rewards/slots/slot_art.h"

#include "engine/data/text.h"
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

// "horseShoe"
std::string Word(SGWSlotVariantV1 machine, int id)
{
    return Machines[size_t(machine)].symbols[size_t(std::clamp(id, 0, RemoteSlotsConfig::SymbolCount - 1))];
}

} // namespace

engine::Ref<engine::Sprite> SGWSlotArtworkV1::Symbol(SGWSlotVariantV1 machine, int id)
{
    return engine::Assets::Sprite(Path(Machines[size_t(machine)].prefix + Word(machine, id)));
}

std::string SGWSlotArtworkV1::NameOf(SGWSlotVariantV1 machine, int id)
{
    std::string name;
    for (const char c : Word(machine, id)) {
        if (c >= 'A' && c <= 'Z') name += ' ';
        name += c;
    }
    return engine::ToUpper(name);
}
