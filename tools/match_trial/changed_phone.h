#pragma once

#include "../server_trial/guest.h"
#include "server/stroke.h"
#include "tricks.h"
#include "words.h"

#include <functional>
#include <random>
#include <string>
#include <vector>

void LiveByTricks(const Order& order); // until the trial ends it

// A phone whose program somebody has changed. It plays true strokes, so that the match goes on, and in between it lies
// to the server, by the tricks that its order names. To the trial it tells the truth.
class ChangedPhone : public Guest {
public:
    ChangedPhone(boost::asio::io_context& io, Order order);

    // What tricks are made of.
    using State = PoolOnlineTableState;
    using Lie = std::function<void(State& told, const ChangedPhone& phone)>;
    enum class Aim { Best, Miss, Soft, Foul };
    ToldStroke Find(Aim wanted) const; // among the strokes that it has thought of
    // `before` changes what it tells of the table with its stroke, `after` what with its end.
    void Strike(ToldStroke stroke, const Lie& before = {}, const Lie& after = {}, double tellsAfter = 0.5);
    void ClaimWin(const std::string& byStroke) { Send(WinBy(byStroke, engine::ToJson(Table()))); }
    State Table() const; // as it lies for whoever is to play
    std::string LastStroke() const { return order.name + "_" + std::to_string(strokes); }
    void Leave(double seconds); // its link ends, and it comes back
    int Draw(int below) { return int(random() % uint32_t(below)); }

    PoolOnlinePacket heard; // the other one's last stroke
    int64_t sequence = 0;   // of the last stroke at carom

private:
    void Hear(const std::string& text) override;
    double SecondsAway() override { return std::exchange(comesBackAfter, 1); }
    void Enter();
    void HearEvent(const std::string& text);
    void HearTable(const PoolOnlinePacket& packet);
    void TakeSeat(const PoolOnlinePacket& found);
    void SitAtCarom(const LegendTournamentCup& cup);
    void BeginTurn(int seat, const std::string& newTable);
    void Soon(double seconds, std::function<void()> act); // unless the turn ends before
    void PlayTrick(Trick::When when);
    void Play();
    void TellEnd(const ToldStroke& stroke, const Lie& lie);
    server::Match Match() const;
    ToldStroke TryAnything();

    const Order order;
    const std::vector<const Trick*> tricks;
    const server::Referee referee{"assets"};
    std::string publicId;
    double comesBackAfter = 1;

    // Each turn has its own luck, and strokes another than tricks: how many words a trick has drawn shall change
    // nothing else.
    const uint32_t luck = std::random_device{}();
    std::mt19937 random{luck}, strokeLuck{luck};

    std::string table; // as the turn has found it
    int turn = -1, moment = 0, turns = 0, strokes = 0;
    std::vector<ToldStroke> thoughtOf;
    bool hasEntered = false, isRolling = false, isOver = false;
    bool isTrue = false; // its next stroke: else the match would stand still
};
