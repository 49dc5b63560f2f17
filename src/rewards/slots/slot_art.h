#pragma once

#include "engine/graphics/texture.h"
#include "wire/slots.h"

#include <string>

enum class SGWSlotVariantV1 : uint8_t { Standard, Golden, Super };

inline const SlotGame& GameOf(SGWSlotVariantV1 machine) { return SlotGames[size_t(machine)]; }

// What the machines look like.
struct SGWSlotArtworkV1 {
    static std::string Path(const std::string& name) { return "SlotsGoldenWheel/OriginalTour/" + name; }
    static engine::Ref<engine::Sprite> Symbol(SGWSlotVariantV1 machine, int id); // an unknown id: the nearest one
    static std::string NameOf(SGWSlotVariantV1 machine, int id);                 // "HORSE SHOE"
};
