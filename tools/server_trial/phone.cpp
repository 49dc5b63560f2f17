#include "phone.h"

#include "engine/data/clock.h"
#include "server/cups/carom_table.h"
#include "table/planner/carom.h"
#include "wire/packet.h"
#include "wire/rules_number.h"
#include "wire/sign_in.h"

#include <boost/asio/steady_timer.hpp>

#include <algorithm>

namespace asio = boost::asio;

namespace {

constexpr size_t LongestTable = 16 << 10;
constexpr const char* TrapAddress = "http://trap.invalid/photo.png";

template <class Data>
struct Told {
    std::string event;
    int id = 0;
    Data data;
    RECORD(Told, event, id, data)
};
struct Failure {
    std::string error;
    RECORD(Failure, error)
};

} // namespace

Phone::Phone(Trial& trial, int number) : trial(trial), name("rich " + std::to_string(number)) {}

void Phone::Cut()
{
    if (link) link->Close();
}

void Phone::LoseLink()
{
    if (!link) return;
    lost.insert(link);
    link->Lose();
    link.reset();
}

asio::awaitable<std::string> Phone::Post(std::string path, std::string body)
{
    return ::Post(trial.io, trial.port, std::move(path), idToken, std::move(body));
}

asio::awaitable<void> Phone::Live()
{
    const auto self = shared_from_this();
    while (!trial.over) {
        try {
            if (userId.empty()) {
                const std::string body = engine::ToJson(ExchangeBody{"test:" + name, "nonce"});
                const auto account = engine::FromJson<ResponseBody>(co_await Post("/auth/native/google", body));
                if (account && account->ok) {
                    userId = account->userId;
                    refreshToken = account->refreshToken;
                }
            }
            if (!userId.empty()) co_await Session();
        } catch (const std::exception&) { // the link was cut, or the server is gone for a moment
        }
        co_await Pause(trial.io, 0.02 + 0.2 * std::uniform_real_distribution<>()(trial.random));
    }
}

asio::awaitable<void> Phone::Session()
{
    const std::string known = engine::ToJson(RefreshBody{refreshToken});
    const auto renewed = engine::FromJson<ResponseBody>(co_await Post("/auth/native/refresh", known));
    if (renewed) idToken = renewed->idToken;
    const auto ticket = engine::FromJson<WsTicketResponseV85>(co_await Post("/ws-ticket", "{}"));
    const auto mine = std::make_shared<Link>(trial.io);
    link = mine;
    co_await mine->Open(trial.port);

    PoolOnlinePacket auth, hello;
    auth.type = "auth";
    auth.ticket = ticket ? ticket->ticket : "";
    Send(auth);
    hello.type = "hello";
    hello.rulesNumber = RulesNumber;
    hello.authToken = idToken;
    hello.playerId = userId;
    hello.deviceId = name;
    hello.avatarPayload = std::string(R"({"version":700,"photoUrl":")") + TrapAddress + "\"}";
    Send(hello);

    while (!mine->IsClosed()) {
        const std::string text = co_await mine->Read();
        if (!mine->IsClosed()) Hear(text);
    }
}

void Phone::After(double seconds, std::function<void()> act)
{
    const auto timer =
        std::make_shared<asio::steady_timer>(trial.io, std::chrono::microseconds(int64_t(seconds * 1e6)));
    timer->async_wait([self = shared_from_this(), timer, at = std::weak_ptr(link), act](boost::system::error_code) {
        const auto still = at.lock();
        if (still && still == self->link && !still->IsClosed()) act();
    });
}

void Phone::Send(PoolOnlinePacket packet)
{
    if (packet.matchId.empty()) packet.matchId = packet.match_id = match.matchId;
    if (packet.fromSeat < 0) packet.fromSeat = match.seat;
    if (!link || link->IsClosed()) return;
    link->Send(engine::ToJson(packet));
}

PoolOnlinePacket Phone::Packet(const char* type)
{
    PoolOnlinePacket packet;
    packet.type = type;
    return packet;
}

void Phone::Ask(const std::string& event, const TournamentRequest& request)
{
    if (!link || link->IsClosed()) return;
    questions[++asked] = event;
    link->Send("{\"id\":" + std::to_string(asked) + ",\"event\":\"" + event + "\",\"data\":" + engine::ToJson(request) +
               "}");
    After(10, [this, id = asked] {
        if (questions.contains(id)) trial.Fault("a question was never answered");
    });
}

void Phone::Hear(const std::string& text)
{
    if (text.find(TrapAddress) != text.npos) trial.Fault("an address in an avatar reached another phone");
    const auto packet = engine::FromJson<PoolOnlinePacket>(text);
    if (!packet) return trial.Fault("a message that is no JSON");
    if (packet->type.empty()) return HearAnswer(text);
    if (packet->type == "statusMatch" && packet->stateJson.size() > LongestTable)
        trial.Fault("a table that is too long was passed on");
    HearAccount(*packet);

    if (packet->type == "queueStatus" && packet->status == "waiting") {
        After(trial.Chance(0.5) ? 0.05 : 1, [this, now = search] {
            if (now == search && match.matchId.empty()) Send("playBot");
        });
    } else if (packet->status == "getInfo") {
        TakeSeat(*packet);
    } else if (packet->type == "error") {
        if (packet->reason != "match_not_resumable") return After(0.2, [this] { Next(); });
        trial.Fault("a match was forgotten", match.matchId);
        Leave();
    } else if (!match.matchId.empty() && packet->matchId == match.matchId) {
        HearMatch(*packet);
    }
}

void Phone::HearAccount(const PoolOnlinePacket& packet)
{
    if (packet.type != "helloAck" && packet.type != "accountLiveUpdate" && packet.type != "walletSettled") return;
    coins = packet.coins;
    publicId = packet.publicId;
    if (packet.type == "walletSettled") {
        const auto [known, isNew] = receipts.try_emplace(packet.matchId, packet.settlementNetDeltaV1);
        if (known->second != packet.settlementNetDeltaV1) trial.Fault("two receipts of a match differ");
        if (isNew) trial.paid[packet.matchId] += packet.settlementNetDeltaV1;
    }
    if (packet.type != "helloAck") return;
    if (first < 0) first = coins;
    asksForTable = !match.matchId.empty();
    if (asksForTable)
        Send("resumeMatch");
    else
        Ask("getTournaments");
    const auto beat = [this](const auto& again) -> void {
        After(4, [this, again] {
            link->Send(std::string(HeartbeatText));
            again(again);
        });
    };
    beat(beat);
}

void Phone::HearAnswer(const std::string& text)
{
    const auto answer = engine::FromJson<Told<Failure>>(text);
    if (!answer || answer->event != "ack") return;
    const auto question = questions.find(answer->id);
    if (question == questions.end()) return trial.Fault("an answer that nobody asked for");
    const std::string event = std::move(question->second);
    questions.erase(question);
    if (event == "getTournaments") {
        const auto catalog = engine::FromJson<Told<LegendTournamentCatalog>>(text);
        if (!catalog) return trial.Fault("a list of cups that cannot be read");
        isInCup = false;
        if (catalog->data.current) Settle(*catalog->data.current);
        if (isInCup && catalog->data.current->IsCarom()) PlayCarom(*catalog->data.current);
        if (isInCup)
            After(0.5, [this] { Ask("getTournaments"); });
        else
            Next();
    } else if (event == "joinTournament" && answer->data.error.empty()) {
        Ask("getTournaments");
    } else if (!answer->data.error.empty()) {
        After(0.2, [this] { Next(); });
    }
}

// A cup is known by its fee from when it is first seen, and by its prize when it is over.
void Phone::Settle(const LegendTournamentCup& cup)
{
    isInCup = !cup.IsFinished();
    if (!isInCup) trial.cups.insert(cup.id);
    const auto [played, isNew] = cupsPlayed.try_emplace(cup.id, -*cup.fee);
    if (isInCup || played->second != -*cup.fee) return;
    const CupPrizes prizes = Prizes(cup);
    if (cup.winner == publicId) played->second += prizes.first;
    if (cup.runnerUp == publicId) played->second += prizes.second;
}

void Phone::PlayCarom(const LegendTournamentCup& cup)
{
    for (const auto& round : cup.rounds)
        for (const LegendTournamentMatch& played : round) {
            const int seat = played.IsPlaying() ? server::SeatOf(played, publicId) : -1;
            if (seat < 0) continue;
            if (!server::IsReady(played, seat)) return Ask("tournamentCaromReady");
            if (played.active != publicId) return;
            const auto stroke = bot::PlanCarom(server::BallsOf(played), 1, uint32_t(trial.random()));
            trial.matches[played.id] = Place::Cup;
            return Ask("tournamentCaromShot",
                       {.angle = stroke.angle, .power = stroke.power, .sequence = played.sequence});
        }
}

void Phone::Next()
{
    if (trial.ending || !match.matchId.empty() || isInCup) return;
    const double kind = std::uniform_real_distribution<>()(trial.random);
    constexpr const char* Cups[] = {"carom8", "super8", "super8", "master8"};
    if (kind < 0.06) return Ask("joinTournament", {.cup = Cups[trial.random() % std::size(Cups)]});
    if (kind < 0.12) return Ask("joinWeeklyLeague");
    PoolOnlinePacket join;
    join.type = "joinMatch";
    join.level = join.levelID = 1 + int(trial.random() % rules::VenueCount);
    ++search;
    Send(join);
    for (int i = 0; i < 20 && trial.Chance(0.1); ++i) { // makes messages for everybody
        Send("cancelMatch");
        Send(join);
    }
}

void Phone::CheckBooks()
{
    int64_t expected = first - spent;
    for (const auto& [id, net] : receipts) expected += net;
    for (const auto& [id, net] : cupsPlayed) expected += net;
    if (coins != expected && !isUnsure) {
        trial.Fault("a wallet is wrong");
        std::fprintf(stderr, "  %s has %lld, expected %lld\n", name.c_str(), static_cast<long long>(coins),
                     static_cast<long long>(expected));
    }
    for (const std::string& id : owed)
        if (!receipts.contains(id)) trial.Fault("a receipt never came");
    if (!IsIdle()) trial.Fault("a match or a cup never ended");
}
