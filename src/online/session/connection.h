#pragma once

#include "engine/core/event.h"
#include "engine/core/routine.h"
#include "engine/net/web_socket.h"

#include <memory>
#include <string>

struct PoolOnlinePacket;

// The one link to the game server. Opening takes a fresh ID token, a ticket that is good for one use, and the server's
// word that the ticket was right; only then is the link ready. It never reopens by itself: whoever needs it decides.
class GameConnection {
public:
    void Open(); // nothing when it is open or opening
    void Close();
    void Update();   // once a frame
    void CheckNow(); // whether it still carries anything; all that is sent asks so, except pictures of aim and balls
    bool IsReady() const { return ready; }
    bool Send(const PoolOnlinePacket& packet); // false: not ready, and the packet is gone
    bool SendText(const std::string& json);
    // Of the packets sent on this link, the server has had the first ArrivedCount(): it answered a ping after them.
    int SentCount() const { return sent; }
    int ArrivedCount() const { return arrived; }

    engine::Event<> Ready;
    engine::Event<std::string> Lost;            // why; also when an attempt failed
    engine::Event<const std::string&> Received; // one whole message

    float PingMs() const;                          // -1 without a recent answer
    double ServerNowMs() const;                    // 0 before the first stamp
    int64_t UnixNowMs() const;                     // the server's time, or the phone's before the first stamp
    void ObserveServerClock(int64_t serverTimeMs); // a message's stamp: it counts until the first answered ping
    double PongAt() const { return pongAt; }       // when the server has last answered, in real seconds
    double NotBefore() const { return notBefore; } // the server asked for patience until then, in real seconds

private:
    engine::Routine GetTicketAndConnect();
    void Drop();
    void Fail(const std::string& reason);
    void Take(const std::string& message);

    std::unique_ptr<engine::WebSocket> socket;
    engine::RoutineHandle preparing;
    std::string ticket;
    bool opening = false, ready = false;
    int sent = 0, sentBeforePing = 0, arrived = 0;
    double nextPingAt = 0, pingSentAt = 0, pongAt = 0, notBefore = 0;
    float roundTripMs = -1;
    double clockOffsetMs = 0; // local minus server
    bool hasClock = false, isClockExact = false;
};
