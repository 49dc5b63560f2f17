#include "phone.h"
#include "wire/packet.h"
#include "wire/shop.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>

namespace asio = boost::asio;

// Each of these once brought coins, a win, or an opponent's end. That none does any more shows in the books.
void Phone::Cheat()
{
    ++trial.cheats;
    PoolOnlinePacket packet;
    switch (trial.random() % 5) {
    case 0: // the other is ready already: he was paid the whole prize
        packet.type = "gameWin";
        packet.giveup = true;
        packet.reason = "MATCH FOUND CANCEL";
        Send(packet);
        return;
    case 1: // the fee is spent before it is taken
        asio::co_spawn(trial.io, BuyCue(), asio::detached);
        return;
    case 2: // before any stroke, or on the other's turn
        Send("ready");
        packet.type = "gameWin";
        packet.winnerSeat = packet.winnerID = match.seat;
        for (int i = 0; i < 3; ++i) Send(packet);
        return;
    case 3: // a table of a megabyte for the other phone
        packet.type = "shot";
        packet.idshoot = name + std::to_string(trial.random());
        packet.stateJson.assign(900'000, 'x');
        Send("ready");
        Send(packet);
        return;
    default: // a second seat
        Ask("joinWeeklyLeague");
        Ask("joinTournament", {.cup = "super8"});
        return;
    }
}

asio::awaitable<void> Phone::BuyCue()
{
    const auto self = shared_from_this();
    try {
        for (const char* trade : {"sell", "purchase"}) {
            const auto result = engine::FromJson<CueResult>(
                co_await Post(std::string("/api/game/cues/") + trade, R"({"cueId":"cue_maple"})"));
            if (result && result->ok) spent += result->price - result->refund;
        }
    } catch (const std::exception&) {
        isUnsure = true; // it may have been carried out
    }
}
