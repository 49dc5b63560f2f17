#include "phone.h"

#include "server/cups/carom_table.h"
#include "table/planner/carom.h"

#include <algorithm>

namespace {

constexpr size_t LongestTable = 16 << 10;
constexpr const char* TrapAddress = "http://trap.invalid/photo.png";

struct Failure {
    std::string error;
    RECORD(Failure, error)
};

} // namespace

Phone::Phone(Trial& trial, int number) : Guest(trial.io, trial.port, "rich " + std::to_string(number)), trial(trial)
{
    avatar = std::string(R"({"version":700,"photoUrl":")") + TrapAddress + "\"}";
}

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

double Phone::SecondsAway() { return 0.02 + 0.2 * std::uniform_real_distribution<>()(trial.random); }

void Phone::After(double seconds, std::function<void()> act)
{
    Guest::After(seconds, [this, at = std::weak_ptr(link), act = std::move(act)] {
        if (IsLinked() && at.lock() == link) act();
    });
}

void Phone::Ask(const std::string& event, const TournamentRequest& request)
{
    if (!IsLinked()) return;
    Guest::Ask(event, request);
    questions[asked] = event;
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
    if (packet->type == message::MatchStatus && packet->stateJson.size() > LongestTable)
        trial.Fault("a table that is too long was passed on");
    HearAccount(*packet);

    if (packet->type == message::QueueStatus && packet->status == status::Waiting) {
        After(trial.Chance(0.5) ? 0.05 : 1, [this, now = search] {
            if (now == search && match.matchId.empty()) Send(Packet(message::PlayBot));
        });
    } else if (packet->status == status::Found) {
        TakeSeat(*packet);
    } else if (packet->type == message::Error) {
        if (packet->reason != "match_not_resumable") return After(0.2, [this] { Next(); });
        trial.Fault("a match was forgotten", match.matchId);
        Leave();
    } else if (!match.matchId.empty() && packet->matchId == match.matchId) {
        HearMatch(*packet);
    }
}

void Phone::HearAccount(const PoolOnlinePacket& packet)
{
    if (packet.type != message::Welcome && packet.type != message::Account && packet.type != message::Receipt) return;
    coins = packet.coins;
    publicId = packet.publicId;
    if (packet.type == message::Receipt) {
        const auto [known, isNew] = receipts.try_emplace(packet.matchId, packet.settlementNetDeltaV1);
        if (known->second != packet.settlementNetDeltaV1) trial.Fault("two receipts of a match differ");
        if (isNew) trial.paid[packet.matchId] += packet.settlementNetDeltaV1;
    }
    if (packet.type != message::Welcome) return;
    if (first < 0) first = coins;
    asksForTable = !match.matchId.empty();
    if (asksForTable)
        Send(Packet(message::Resume));
    else
        Ask(request::Cups);
}

void Phone::HearAnswer(const std::string& text)
{
    const auto answer = engine::FromJson<Told<Failure>>(text);
    if (!answer || answer->event != request::Answer) return;
    const auto question = questions.find(answer->id);
    if (question == questions.end()) return trial.Fault("an answer that nobody asked for");
    const std::string event = std::move(question->second);
    questions.erase(question);
    if (event == request::Cups) {
        const auto catalog = engine::FromJson<Told<LegendTournamentCatalog>>(text);
        if (!catalog) return trial.Fault("a list of cups that cannot be read");
        isInCup = false;
        if (catalog->data.current) Settle(*catalog->data.current);
        if (isInCup && catalog->data.current->IsCarom()) PlayCarom(*catalog->data.current);
        if (isInCup)
            After(0.5, [this] { Ask(request::Cups); });
        else
            Next();
    } else if (event == request::JoinCup && answer->data.error.empty()) {
        Ask(request::Cups);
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
            if (!server::IsReady(played, seat)) return Ask(request::SitDown);
            if (played.active != publicId) return;
            const auto stroke = bot::PlanCarom(server::BallsOf(played), 1, uint32_t(trial.random()));
            trial.matches[played.id] = Place::Cup;
            return Ask(request::CaromStroke,
                       {.angle = stroke.angle, .power = stroke.power, .sequence = played.sequence});
        }
}

void Phone::Next()
{
    if (trial.ending || !match.matchId.empty() || isInCup) return;
    const double kind = std::uniform_real_distribution<>()(trial.random);
    constexpr const char* Cups[] = {"carom8", "super8", "super8", "master8"};
    if (kind < 0.06) return Ask(request::JoinCup, {.cup = Cups[trial.random() % std::size(Cups)]});
    if (kind < 0.12) return Ask(request::JoinLeague);
    PoolOnlinePacket join;
    join.type = message::Search;
    join.level = join.levelID = 1 + int(trial.random() % rules::VenueCount);
    ++search;
    Send(join);
    for (int i = 0; i < 20 && trial.Chance(0.1); ++i) { // makes messages for everybody
        Send(Packet(message::CancelSearch));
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
