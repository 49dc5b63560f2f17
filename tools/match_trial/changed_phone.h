#pragma once

#include "../server_trial/link.h"
#include "server/stroke.h"
#include "tricks.h"
#include "wire/packet.h"
#include "wire/tournaments.h"
#include "words.h"

#include <functional>
#include <memory>
#include <random>
#include <string>
#include <vector>

// A phone whose program somebody has changed. It plays true strokes, so that the match goes on, and in between it lies
// to the server, by the tricks that its order names. To the trial it tells the truth.
class ChangedPhone {
public:
    explicit ChangedPhone(Order order);
    void Live(); // until the trial ends it

    // What tricks are made of.
    using State = PoolOnlineTableState;
    using Lie = std::function<void(State& told, const std::string& stroke)>;
    enum class Aim { Best, Miss, Soft, Foul };
    ToldStroke Find(Aim wanted) const; // among the strokes that it has thought of
    // `before` changes what it tells of the table with its stroke, `after` what with its end.
    void Strike(ToldStroke stroke, const Lie& before = {}, const Lie& after = {}, double tellsAfter = 0.5);
    State Table() const; // as it lies for whoever is to play
    std::string LastStroke() const { return order.name + "_" + std::to_string(strokes); }
    PoolOnlinePacket Packet(const char* type) const;
    void Send(const PoolOnlinePacket& packet) { SendText(engine::ToJson(packet)); }
    void SendText(const std::string& text);
    void Ask(const std::string& event, const TournamentRequest& request = {});
    void After(double seconds, std::function<void()> act);
    void Leave(double seconds); // its link ends, and it comes back
    void SayReady(float scale = 1);
    int Draw(int below) { return int(random() % uint32_t(below)); }

    PoolOnlinePacket match; // the one that it sits in, as the server has announced it
    PoolOnlinePacket heard; // the other one's last stroke
    int64_t sequence = 0;   // of the last stroke at carom

private:
    boost::asio::awaitable<void> Session();
    boost::asio::awaitable<void> Reconnect();
    void Beat();
    void Tell(Word word) const;
    void Enter();

    void Hear(const std::string& text);
    void HearEvent(const std::string& text);
    void HearTable(const PoolOnlinePacket& packet);
    void TakeSeat(const PoolOnlinePacket& found);
    void SitAtCarom(const LegendTournamentCup& cup);
    void BeginTurn(int seat, const std::string& newTable);
    void Soon(double seconds, std::function<void()> act); // unless the turn ends before
    void PlayTrick(Trick::When when);
    void Think();
    void Play();
    void PlayTruly();
    void TellEnd(const ToldStroke& stroke, const Lie& lie);
    server::Match Match() const;
    ToldStroke TryAnything();

    const Order order;
    const std::vector<const Trick*> tricks;
    const server::Referee referee{"assets"};
    boost::asio::io_context io{1};
    std::shared_ptr<Link> link;
    std::string userId, publicId, idToken;
    double comesBackAfter = 1;

    // Each turn has its own luck, and strokes another than tricks: a busy machine changes when something is heard, and
    // that shall change nothing else.
    const uint32_t luck = std::random_device{}();
    std::mt19937 random{luck}, strokeLuck{luck};

    std::string table; // as the turn has found it
    int turn = -1, moment = 0, turns = 0, strokes = 0, asked = 0;
    std::vector<ToldStroke> thoughtOf;
    bool hasEntered = false, hasStarted = false, isRolling = false, isOver = false;
    bool isTrue = false; // its next stroke: else the match would stand still
};
