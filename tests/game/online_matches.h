#pragma once

#include "game/at_home.h"

// Ann looks for an opponent at the first level. Ben, a script, may be the one she meets.
class OnlineMatches : public AtHome {
protected:
    void SetUp() override
    {
        AtHome::SetUp();
        Tap("APK PLAY WIN");
    }
    Ref<GameRebuildBootstrap> Meet(SocketPlayer& ben)
    {
        ben.Enter("rich Ben");
        ben.Search(1);
        ben.TakeSeat(ben.Await("statusMatch", "getInfo"));
        ben.Send("ready");
        return Table();
    }
    static void GiveUp(SocketPlayer& ben, const char* reason = "GIVE UP")
    {
        PoolOnlinePacket end = Player::Packet("gameWin");
        end.giveup = true;
        end.reason = reason;
        ben.Send(end);
    }
};
