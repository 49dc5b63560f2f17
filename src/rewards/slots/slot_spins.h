#pragma once

#include "engine/core/object.h"
#include "wire/slots.h"

#include <functional>
#include <optional>
#include <string>

// Spins at the game server, which alone draws, books and pays: also a win that nobody claims.
class SlotSpins {
public:
    static void FetchRules(const SlotGame& game, std::function<void(std::optional<RemoteSlotsConfig>)> done);
    // Without a spin the text tells why there is none, or none yet: then `done` runs once more, however late. Until it
    // has, no other bet is made.
    using Done = std::function<void(const ServerSpinAnswer*, const std::string& why)>;
    static void Spin(const SlotGame& game, int64_t bet, engine::Ref<engine::Object> who, Done done);
    // The reels stand: pay. Nobody waits when the page is closed: then the player hears of his win wherever he is. Else
    // `heard` tells by an empty text that it is paid, and first, when that takes long, why it isn't yet.
    static void Claim(const std::string& spinId, engine::Ref<engine::Object> who,
                      std::function<void(const std::string& why)> heard = {});
};
