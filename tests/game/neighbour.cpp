#include "game/neighbour.h"

#include "engine/data/log.h"
#include "wire/rematch.h"

using std::chrono::milliseconds;

void Neighbour::Ask(const std::string& event, const TournamentRequest& request)
{
    phone.Write(R"({"id":1,"event":")" + event + R"(","data":)" + engine::ToJson(request) + "}");
}

void Neighbour::Hear(const std::string& text)
{
    const auto packet = engine::FromJson<PoolOnlinePacket>(text);
    if (packet && packet->type == "statusMatch" && packet->status == "getInfo") {
        phone.TakeSeat(*packet);
        phone.Send("ready");
        isPlaying = true;
        played = packet->matchId;
    }
    if (packet && packet->status == "endMatch") {
        isPlaying = false;
        searched = 0;
    }
    const std::string invitation = R"("friendlyRematchInvitation","data":)";
    const size_t at = text.find(invitation);
    if (at == text.npos) return;
    const size_t begin = at + invitation.size();
    const auto told = engine::FromJson<RematchInvitation>(text.substr(begin, text.size() - begin - 1));
    if (told) Ask("respondFriendlyRematch", {.id = told->id, .accept = !fingers.IsIn(3)});
}

void Neighbour::Chat()
{
    PoolOnlinePacket said = Player::Packet("msg");
    said.val = "Well played!";
    phone.Send(said);
}

void Neighbour::GiveUp()
{
    PoolOnlinePacket end = Player::Packet("gameWin");
    end.giveup = true;
    end.reason = "GIVE UP";
    phone.Send(end);
}

void Neighbour::Listen(int level)
{
    if (!phone.IsConnected()) return;
    while (const auto text = phone.Read()) Hear(*text);
    if (!isPlaying && searched != level) phone.Search(searched = level);
}

void Neighbour::Act()
{
    if (!phone.IsConnected()) {
        phone.patience = std::chrono::minutes(1);
        phone.Enter("rich Ben");
        phone.patience = milliseconds(1);
        searched = 0;
    }
    struct Deed {
        const char* name;
        std::function<void()> act;
    };
    const Deed deeds[] = {{"chats", [this] { Chat(); }},
                          {"gives up", [this] { GiveUp(); }},
                          {"wants a rematch", [this] { Ask("requestFriendlyRematch", {.sourceMatchId = played}); }},
                          {"has no link", [this] { phone.Cut(); }},
                          {"waits", [] {}}};
    const Deed& deed = deeds[fingers.Below(int(std::size(deeds)))];
    engine::LogInfo("FINGERS: the neighbour " + std::string(deed.name));
    deed.act();
}
