#include "server/matches/matches.h"

#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "wire/packet.h"

#include <algorithm>

namespace server {

namespace {

constexpr size_t LongestTable = 16 << 10, LongestStrokeId = 128;

} // namespace

Matches::Matches(Database& database, Accounts& accounts, const Catalog& catalog, const Economy& economy,
                 Sessions& sessions, Clock& clock, const std::string& assets)
    : referee(assets), database(database), accounts(accounts), catalog(catalog), economy(economy), sessions(sessions),
      clock(clock)
{
    using Call = void (Matches::*)(const std::string&, const PoolOnlinePacket&);
    static constexpr std::pair<const char*, Call> Calls[] = {
        {message::Ready, &Matches::Ready},
        {message::Aim, &Matches::MoveStick},
        {message::Shot, &Matches::Shot},
        {message::ShotState, &Matches::ShotState},
        {message::HandOff, &Matches::HearWord},
        {message::BotsHandOff, &Matches::HearWord}, // from the phone that plays against it
        {message::Chat, &Matches::Chat},
        {message::Result, &Matches::GameWin},
        {message::Resume, &Matches::Resume},
    };
    for (const auto& [type, call] : Calls)
        sessions.On(type, [this, call = call](const std::string& userId, const PoolOnlinePacket& packet) {
            (this->*call)(userId, packet);
        });
    static constexpr std::pair<const char*, Call> Looks[] = {
        {message::Cue, &Matches::ChangeCue},
        {message::Print, &Matches::ChangePrint},
        {message::Avatar, &Matches::ChangeAvatar},
        {message::FacebookId, &Matches::ChangeFacebookId},
    };
    for (const auto& [type, call] : Looks)
        sessions.On(type, [this, call = call](const std::string& userId, const PoolOnlinePacket& packet) {
            try {
                (this->*call)(userId, packet);
            } catch (...) { // else his phone would take the next answered ping for a yes
                PoolOnlinePacket again;
                again.type = message::TellAgain;
                again.status = packet.type;
                this->sessions.Send(userId, again);
                throw;
            }
        });
    sessions.feeBeingTaken = [this](const std::string& userId) { return FeeBeingTaken(userId); };
    sessions.heard = [this](const std::string& userId) { Heard(userId); };
    TakeUpStored();
    clock.In(60, [this] { ForgetOld(); }); // when its cup has heard of a match that ended last
    clock.Every(3600, [this] { ForgetOld(); });
}

std::string NewMatchId() { return "m" + engine::NewGuid(); }

std::string StrokeUnderWay(const Match& match) { return match.stroke.empty() ? "" : match.shots.back(); }

// A stroke and its end share one id, and phones send both again when they are in doubt.
bool IsNew(std::vector<std::string>& seen, const std::string& id)
{
    constexpr size_t Remembered = 64;
    if (id.empty() || std::ranges::find(seen, id) != seen.end()) return false;
    if (seen.size() == Remembered) seen.erase(seen.begin());
    seen.push_back(id);
    return true;
}

PoolOnlinePacket MatchPacket(const Match& match, const char* type)
{
    PoolOnlinePacket packet;
    packet.type = type;
    packet.matchId = packet.match_id = match.id; // some readers look at one of them, some at the other
    return packet;
}

Matches::Live* Matches::FindLive(const std::string& id)
{
    const auto found = live.find(id);
    return found == live.end() ? nullptr : found->second.get();
}

Matches::Live* Matches::LiveOf(const std::string& userId)
{
    const auto found = seated.find(userId);
    return found == seated.end() ? nullptr : FindLive(found->second);
}

const Match* Matches::MatchOf(const std::string& userId) const
{
    const auto found = seated.find(userId);
    return found == seated.end() ? nullptr : &live.at(found->second)->match;
}

// The match that a packet speaks of, if its sender really sits there. A real table is far shorter than the limit, and a
// stream of long ones would throw the other player out.
std::optional<Matches::Sender> Matches::FindSender(const std::string& userId, const PoolOnlinePacket& packet)
{
    Live* of = LiveOf(userId);
    if (packet.stateJson.size() > LongestTable || packet.idshoot.size() > LongestStrokeId) return std::nullopt;
    if (!of || (packet.matchId != of->match.id && packet.match_id != of->match.id)) return std::nullopt;
    return Sender{*of, of->match.SeatOf(userId)};
}

std::optional<Match> Matches::FindStored(const std::string& id)
{
    auto rows = database.Select("SELECT record FROM matches WHERE id = ?1", id);
    if (!rows.Next()) return std::nullopt;
    return std::move(engine::FromJson<Match>(rows.Text(0)).record);
}

std::optional<Match> Matches::FindEnded(const std::string& id)
{
    auto match = FindStored(id);
    return match && match->endedMs > 0 ? std::move(match) : std::nullopt;
}

void Matches::Save(const Match& match)
{
    database.Run("INSERT INTO matches (id, ended_ms, record) VALUES (?1, ?2, ?3) "
                 "ON CONFLICT (id) DO UPDATE SET ended_ms = excluded.ended_ms, record = excluded.record",
                 match.id, match.endedMs, engine::ToJson(match));
}

// During play the match goes on in memory when the disk refuses: the next hand-off is written with all before it.
void Matches::SaveTurn(const Match& match)
{
    try {
        Save(match);
    } catch (const std::exception& e) {
        engine::LogError(std::string("a turn was not written down: ") + e.what());
    }
}

} // namespace server
