#pragma once

#include "engine/core/event.h"
#include "wire/player_profile.h"

#include <deque>
#include <string>

namespace boost::json {
class object;
}
class PoolOnlineRuntime;
struct PoolOnlinePacket;

// What the server is told of this device's player: all of it with the hello, and later what he changes. A choice that
// the server hasn't heard is kept as such on the device (`Untold`), however long that takes.
class OwnNews {
public:
    explicit OwnNews(PoolOnlineRuntime& online);

    void AddTo(PoolOnlinePacket& hello);
    // The server has heard the hello. What the account lacks is marked in its profile as taken back, elsewhere: a
    // server that is older than a field doesn't speak of it.
    void HearWelcome(PoolOnlinePacket& welcome, const boost::json::object& text);
    void TellRest(); // what the hello couldn't tell

    void SendFacebookProfileUpdateV1(); // the number that stands on this device, or that there is none
    void TellNewAvatar();               // each frame
    void HearAnswers();                 // likewise
    void TellFaceAnew() { toldRevision = -1; }

private:
    struct Sent {
        const char* preference;
        std::string text;
        int number; // among the packets of this link
    };
    void TellNewCue();
    void Tell(const char* preference, const PoolOnlinePacket& packet);

    PoolOnlineRuntime& online;
    PlayerProfile toldProfile; // by the last hello, like the cue
    std::string toldCue;
    std::deque<Sent> sent;  // since then, and not answered yet
    std::string toldAvatar; // by all that may change in it
    int toldRevision = 0;
    double nextAvatarLook = 0;
    engine::Subscription cueEquipped;
};
