#pragma once

#include "link.h"
#include "wire/packet.h"
#include "wire/tournaments.h"

#include <functional>
#include <map>
#include <memory>
#include <random>
#include <set>
#include <string>

// What all phones share: the server's address, chance, and what was found.
struct Trial {
    boost::asio::io_context io{1};
    std::mt19937 random;
    int port = 0;
    bool ending = false; // nothing new is begun
    bool over = false;

    std::set<std::string> matches, ofCups, ofLeague, cups; // each once, however many play; cups when they are over
    int cheats = 0;
    std::map<std::string, int64_t> paid; // by match: what both seats got together
    std::set<std::string> amongPeople;   // matches that can make no coins
    std::map<std::string, int> faults;   // what must never happen, and how often it did
    void Fault(const std::string& what);
    bool Chance(double part) { return std::uniform_real_distribution<>()(random) < part; }
};

// A player who searches, plays, enters cups and the league as fast as the server lets him, and now and then tries to
// cheat. He keeps his own books: whatever the server tells him must agree with them.
class Phone : public std::enable_shared_from_this<Phone> {
public:
    Phone(Trial& trial, int number);
    boost::asio::awaitable<void> Live();

    void Cut();      // the socket closes at once
    void LoseLink(); // it stays open, but nobody reads it any more
    bool IsIdle() const { return match.matchId.empty() && !isInCup; }
    void CheckBooks(); // when all is over

private:
    boost::asio::awaitable<std::string> Post(std::string path, std::string body);
    boost::asio::awaitable<void> Session();
    void After(double seconds, std::function<void()> act); // while the link lasts

    void Send(PoolOnlinePacket packet);
    void Send(const char* type);
    void Ask(const std::string& event, const TournamentRequest& request = {});

    void Hear(const std::string& text);
    void HearAnswer(const std::string& text);
    void HearAccount(const PoolOnlinePacket& packet);
    void TakeSeat(const PoolOnlinePacket& found);
    void TakeTurn();
    void ClaimWin(int winner);
    void Leave(); // the match is over
    void Next();
    void Settle(const LegendTournamentCup& cup);
    void PlayCarom(const LegendTournamentCup& cup); // all others are played like any match
    void Cheat();
    boost::asio::awaitable<void> BuyCue();

    Trial& trial;
    std::string name, userId, refreshToken, idToken, publicId;
    std::shared_ptr<Link> link;
    std::set<std::shared_ptr<Link>> lost;

    PoolOnlinePacket match; // the one that he sits in
    bool hasStarted = false, hasStruck = false, isInCup = false, isUnsure = false;
    int strokes = 0, turns = 0, asked = 0, search = 0;

    int64_t coins = -1, first = -1, spent = 0; // now, at the beginning, and in the shop
    std::set<std::string> owed;                // matches that must bring a receipt
    std::map<std::string, int64_t> receipts, cupsPlayed;
    std::map<int, std::string> questions;
};
