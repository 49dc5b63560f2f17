#pragma once

#include "device/errands.h"
#include "engine/data/record.h"

#include <functional>
#include <string>

// What came of a wish at the game server's counter. What the account has now is known on this device by then.
struct ShopAnswer {
    bool ok = false;
    std::string error;
    int price = 0, refund = 0, shots = 0;
    int64_t quantity = 0; // of a celebration
    RECORD(ShopAnswer, ok, error, price, refund, shots, quantity)
};

namespace shop {

using Done = std::function<void(const ShopAnswer&)>;

ShopAnswer ReadAnswer(const GameApi::Answer& answer);
std::string ReasonOf(const std::string& error); // as the player reads it

// A sale, a purchase, a use: once, however many answers get lost. `done` runs as `Errands` tells.
void Send(const std::string& address, const std::string& json, engine::Ref<engine::Object> who, const Done& done);
// A question, or a choice that the next one replaces. `done` runs once.
void Ask(const std::string& address, const std::string& json,
         const std::function<void(const ShopAnswer&, const std::string& body)>& done);

} // namespace shop
