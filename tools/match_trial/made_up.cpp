#include "made_up.h"

#include "changed_phone.h"
#include "engine/data/pieces.h"

#include <boost/json.hpp>

namespace {

namespace json = boost::json;

// Those that end a match for good are left out.
constexpr const char* Words[] = {message::Aim,
                                 message::Aim,
                                 message::Shot,
                                 message::ShotState,
                                 message::ShotState,
                                 message::ShotState,
                                 message::BotsHandOff,
                                 message::Chat,
                                 message::HandOff,
                                 message::Result,
                                 message::Resume,
                                 message::Ready,
                                 message::Cue,
                                 message::OwnTrophies,
                                 message::Avatar,
                                 message::Print,
                                 message::AskForBestAvatars,
                                 message::FacebookId,
                                 message::Search,
                                 message::QuickMatch,
                                 message::PlayBot,
                                 message::OwnHistory,
                                 message::AskForBest,
                                 message::Ping};
constexpr const char* Requests[] = {request::Cups,        request::JoinCup, request::SitDown,
                                    request::CaromStroke, request::Watch,   request::League,
                                    request::JoinLeague,  request::Rematch, request::AnswerRematch};
const std::vector<std::string> Values =
    engine::Split("1e39 -1e39 1e308 1e-45 9e9 0 -1 8 99 -0.5 0.001 1000 -1000 2147483647 -2147483648 null "
                  "true [] {} \"\" \"x\" [1e39,1,1,1,1,1] [0,0,1,0.5,0,1]",
                  ' ');

template <class List>
const auto& AnyOf(ChangedPhone& phone, const List& list)
{
    return list[size_t(phone.Draw(int(std::size(list))))];
}

void Collect(json::value& from, std::vector<json::value*>& values)
{
    if (json::array* const list = from.if_array())
        for (json::value& item : *list) Collect(item, values);
    if (json::object* const object = from.if_object())
        for (auto& field : *object) {
            values.push_back(&field.value());
            Collect(field.value(), values);
        }
}

std::string Spoil(ChangedPhone& phone, const std::string& text)
{
    json::value told = json::parse(text);
    for (int times = 1 + phone.Draw(5); times > 0; --times) {
        std::vector<json::value*> values;
        Collect(told, values);
        *values[size_t(phone.Draw(int(values.size())))] = json::parse(AnyOf(phone, Values));
    }
    return json::serialize(told);
}

} // namespace

void SayMadeUp(ChangedPhone& phone, int words)
{
    for (; words > 0; --words) {
        PoolOnlinePacket packet = phone.Packet(AnyOf(phone, Words));
        if (phone.Draw(8) == 0) packet.fromSeat = 1 - packet.fromSeat;
        packet.idshoot = phone.Draw(2) ? phone.LastStroke() : phone.heard.idshoot;
        packet.seq = phone.Draw(1000);
        packet.aimX = packet.aimY = 0.7f;
        packet.power = packet.spinX = packet.cueX = packet.cueY = 0.5f;
        packet.blackPocket = packet.turnSeat = packet.winnerSeat = phone.Draw(2);
        packet.cueBallPlacementV1165 = packet.cueBallPlacementConfirmedV1165 = phone.Draw(2);
        packet.cueId = packet.cueResource = packet.tablePrintId = packet.avatarType = packet.avatarBase = "made up";
        packet.avatarPayload = Spoil(phone, R"({"version":700,"photoUrl":"x","skin":1,"hair":2,"base":"x"})");
        packet.message = packet.reason = reason::Finished;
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
    phone.SendText(std::string(R"({"id":1,"event":")") + AnyOf(phone, Requests) + R"(","data":)" +
                   Spoil(phone, engine::ToJson(request)) + "}");
}
