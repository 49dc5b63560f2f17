#include "made_up.h"

#include "changed_phone.h"

#include <iterator>

namespace {

// Those that end a match for good are left out.
constexpr const char* Words[] = {"movestick",
                                 "movestick",
                                 "shot",
                                 "shotState",
                                 "shotState",
                                 "shotState",
                                 "botTurn",
                                 "msg",
                                 "switchPlayer",
                                 "gameWin",
                                 "resumeMatch",
                                 "ready",
                                 "cueUpdate",
                                 "trophySync",
                                 "avatarUpdate",
                                 "tablePrintUpdate",
                                 "topAvatarRequest",
                                 "facebookProfileUpdate",
                                 "joinMatch",
                                 "quickMatch",
                                 "playBot",
                                 "profileHistorySync",
                                 "leaderboardRequest",
                                 "ping"};

constexpr const char* Requests[] = {"getTournaments",      "joinTournament",         "tournamentCaromReady",
                                    "tournamentCaromShot", "watchTournamentMatch",   "getWeeklyLeague",
                                    "joinWeeklyLeague",    "requestFriendlyRematch", "respondFriendlyRematch"};

constexpr const char* Values[] = {"1e39",
                                  "-1e39",
                                  "1e308",
                                  "1e-45",
                                  "9e9",
                                  "0",
                                  "-1",
                                  "8",
                                  "99",
                                  "-0.5",
                                  "0.001",
                                  "1000",
                                  "-1000",
                                  "2147483647",
                                  "-2147483648",
                                  "null",
                                  "true",
                                  "[]",
                                  "{}",
                                  "\"\"",
                                  "\"x\"",
                                  "[1e39,1,1,1,1,1]",
                                  "[0,0,1,0.5,0,1]"};

size_t EndOfValue(const std::string& text, size_t from)
{
    int depth = 0;
    bool isText = false;
    for (size_t at = from; at < text.size(); ++at) {
        const char c = text[at];
        if (c == '\\') {
            ++at;
            continue;
        }
        if (c == '"') isText = !isText;
        if (isText) continue;
        if (c == '[' || c == '{') ++depth;
        if ((c == ']' || c == '}') && --depth < 0) return at;
        if (c == ',' && depth == 0) return at;
    }
    return text.size();
}

std::string Spoil(ChangedPhone& phone, std::string json)
{
    for (int times = 1 + phone.Draw(5); times > 0; --times) {
        std::vector<size_t> values;
        for (size_t i = 0; i + 1 < json.size(); ++i)
            if (json[i] == '"' && json[i + 1] == ':') values.push_back(i + 2);
        const size_t from = values[size_t(phone.Draw(int(values.size())))], to = EndOfValue(json, from);
        json.replace(from, to - from, Values[phone.Draw(std::size(Values))]);
    }
    return json;
}

} // namespace

void SayMadeUp(ChangedPhone& phone, int words)
{
    for (; words > 0; --words) {
        PoolOnlinePacket packet = phone.Packet(Words[phone.Draw(std::size(Words))]);
        if (phone.Draw(8) == 0) packet.fromSeat = 1 - packet.fromSeat;
        packet.idshoot = phone.Draw(2) ? phone.LastStroke() : phone.heard.idshoot;
        packet.seq = phone.Draw(1000);
        packet.aimX = packet.aimY = 0.7f;
        packet.power = packet.spinX = packet.cueX = packet.cueY = 0.5f;
        packet.blackPocket = packet.turnSeat = packet.winnerSeat = phone.Draw(2);
        packet.cueBallPlacementV1165 = packet.cueBallPlacementConfirmedV1165 = phone.Draw(2);
        packet.cueId = packet.cueResource = packet.tablePrintId = packet.avatarType = packet.avatarBase = "made up";
        packet.avatarPayload = Spoil(phone, R"({"version":700,"photoUrl":"x","skin":1,"hair":2,"base":"x"})");
        packet.message = packet.reason = "FINISHED";
        packet.historyRows = {"{}", "made up"};
        packet.profile.facebookId = "100";
        ChangedPhone::State table = phone.Table();
        table.motionVersionV124 = 1;
        table.motionSequenceV124 = packet.seq;
        table.motionShotIdV124 = packet.idshoot;
        packet.stateJson = engine::ToJson(table);
        if (phone.Draw(4)) packet.stateJson = Spoil(phone, packet.stateJson);
        phone.SendText(phone.Draw(2) ? ToShortJson(packet) : Spoil(phone, ToShortJson(packet)));
    }
}

void AskMadeUp(ChangedPhone& phone)
{
    const TournamentRequest request{.cup = "carom8", .angle = 1, .power = 0.5f, .sequence = phone.sequence};
    phone.SendText(std::string(R"({"id":1,"event":")") + Requests[phone.Draw(std::size(Requests))] + R"(","data":)" +
                   Spoil(phone, engine::ToJson(request)) + "}");
}
