#pragma once

#include "guest.h"
#include "trial.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

// A player who searches, plays, enters cups and the league as fast as the server lets him, and now and then tries to
// cheat. He keeps his own books: whatever the server tells him must agree with them, and with what was played.
class Phone : public Guest {
public:
    Phone(Trial& trial, int number);
    void Cut();      // the socket closes at once
    void LoseLink(); // it stays open, but nobody reads it any more
    bool IsIdle() const { return match.matchId.empty() && !isInCup; }
    void CheckBooks(); // when all is over

private:
    double SecondsAway() override;
    void After(double seconds, std::function<void()> act); // while the link lasts
    void Ask(const std::string& event, const TournamentRequest& request = {});

    void Hear(const std::string& text) override;
    void HearAnswer(const std::string& text);
    void HearAccount(const PoolOnlinePacket& packet);
    void Next();
    void Settle(const LegendTournamentCup& cup);
    void PlayCarom(const LegendTournamentCup& cup); // all others are played like any match

    // At the table: play.cpp
    void TakeSeat(const PoolOnlinePacket& found);
    void HearMatch(const PoolOnlinePacket& packet);
    void HearTurn(const PoolOnlinePacket& packet);
    void HearStroke(const PoolOnlinePacket& packet);
    bool PlaysNow() const { return turnSeat == match.seat; }
    bool IsOfComputer(int seat) const { return match.isBot == 1 && seat != match.seat; }
    void HearComputer(const PoolOnlinePacket& shot);
    void Soon(double seconds, std::function<void()> act); // unless the table changes before
    void Think();
    void Strike();
    ToldStroke FindStroke(bool isInHurry);
    void TellStroke(ToldStroke found);
    void TellEnd();
    void TellTurn(const std::string& newTable, int newTurn);
    void TellWinner(int seat);
    void GiveUp();
    void Leave(); // the match is over

    // cheats.cpp
    void Note(const char* kind); // a cheat
    void Lie(const PoolOnlinePacket& packet);
    void CheatAtSeat();
    bool CheatAtTurn(); // false: he plays on
    bool CheatAtEnd();
    void CheatAtOthersTurn();
    void StrikeForComputer();
    void StrikeOtherwise();
    void StrikeLate();
    void ClaimWin(const std::string& byStroke);
    void LookAgain(double seconds);
    boost::asio::awaitable<void> BuyCue();

    Trial& trial;
    std::string publicId;
    std::set<std::shared_ptr<Link>> lost;

    Course* course = nullptr;
    std::string table; // as he knows it
    int turnSeat = -1, moment = 0;
    std::optional<ToldStroke> stroke;           // that rolls
    std::optional<PoolOnlinePacket> lateStroke; // to be told when the other one has the turn
    bool triesOut = false;                      // the stroke that rolls
    bool asksForTable = false;                  // after a lost link
    bool isInCup = false, isUnsure = false;
    int strokes = 0, search = 0;

    int64_t coins = -1, first = -1, spent = 0; // now, at the beginning, and in the shop
    std::set<std::string> owed;                // matches that must bring a receipt
    std::map<std::string, int64_t> receipts, cupsPlayed;
    std::map<int, std::string> questions;
};
