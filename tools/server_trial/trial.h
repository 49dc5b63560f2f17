#pragma once

#include "course.h"

#include <boost/asio/io_context.hpp>

#include <map>
#include <random>
#include <set>
#include <string>

enum class Place { Person, Computer, League, Cup };
inline constexpr const char* PlaceNames[] = {"against a person", "against the computer", "in the league", "in a cup"};

// What all phones share: the server's address, chance, and what was found.
struct Trial {
    boost::asio::io_context io{1};
    std::mt19937 random;
    int port = 0;
    bool ending = false; // nothing new is begun
    bool isCalm = false; // no server is killed any more: time can run out at a table

    const server::Referee referee{"assets"}; // as the server's own
    std::map<std::string, Course> courses;   // by match
    std::map<std::string, Place> matches;    // each once, however many play
    std::set<std::string> cups;              // that are over
    int strokes = 0;
    std::map<Place, std::map<std::string, int>> ends;   // how matches have ended
    std::map<std::string, std::map<Place, int>> cheats; // by kind
    std::map<std::string, int64_t> paid;                // by match: what both seats got together
    std::set<std::string> amongPeople;                  // matches that can make no coins
    std::map<std::string, int> faults;                  // what must never happen, and how often it did
    void Fault(const std::string& what, const std::string& where = "");
    bool Chance(double part) { return std::uniform_real_distribution<>()(random) < part; }
    void CheckLog(const std::string& path);         // for true words that the server has refused
    void CheckMatches(const std::string& database); // as the server has written them down
    void TellFigures() const;
};
