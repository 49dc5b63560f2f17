#pragma once

#include "device/wallet.h"
#include "game/signed_in.h"
#include "server/socket_player.h"
#include "wire/rewards.h"

#include <string>
#include <utility>

// Ann, who can have everything, plays on this device, and has signed in on another one, too.
class TwoDevices : public SignedIn {
protected:
    using Balances = std::pair<int64_t, int64_t>; // coins and gold

    void SetUp() override
    {
        player = "rich Ann";
        SignedIn::SetUp();
        Connect();
        other.SignIn(player);
    }
    void SignInAs(const std::string& name)
    {
        SignOut();
        player = name;
        SignIn();
        Connect();
    }
    // By the server's own word to the other device.
    Balances Booked()
    {
        const auto told = engine::FromJson<FreeCoinsRecord>(
            other.Ask({"GET", "/api/game/free-coins/status", other.account.idToken, {}}).body);
        return {std::stoll(told->coinsAfter), std::stoll(told->goldAfter)};
    }
    static Balances Shown() { return {PoolCurrency64::GetCoins(), PoolCurrency64::GetGold()}; }
    static std::string TextOf(const char* name)
    {
        const auto text = engine::FindObject(name);
        return text ? text->Get<ui::Text>()->Value() : "";
    }
    static std::string News() { return TextOf("NEWS TEXT"); } // at the screen's edge

    SocketPlayer other{server};
};
