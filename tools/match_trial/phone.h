#pragma once

#include "door.h"
#include "words.h"

#include <boost/asio/local/stream_protocol.hpp>

#include <functional>
#include <string>
#include <vector>

// One of the two games from outside: a process of its own and its way to the server.
class Phone {
public:
    Phone(boost::asio::io_context& io, Clockwork& time, size_t side, const std::string& folder, const int& serverPort);
    ~Phone();

    const std::string name;
    std::string tricks; // of a changed one; none: it is a real game
    Door door;
    std::function<void(const Word&)> heard = [](const Word&) {};

    void Open(const std::string& cup, int level, bool again);
    void Close(); // as the system ends a game, without a word
    void Say(const Wish& wish);
    void Sleep(double seconds);
    void SpoilClock(double seconds);
    bool closesAtRest = false; // he sees how his stroke ends, and closes the game
    bool IsOpen() const { return process != 0; }
    bool HasCrashed(); // and isn't open any more

    // When he could neither be seen by the server nor see it.
    struct Absence {
        double from, to;
        double Seconds() const { return to - from; }
    };
    std::vector<Absence> absences;
    bool IsAway() const { return hindrances > 0; }
    void BeginAbsence();
    void EndAbsence();

private:
    boost::asio::awaitable<void> Listen();

    boost::asio::io_context& io;
    Clockwork& time;
    const size_t place;
    SharedTime::Program& program{time.At(place)};
    const std::string folder;
    boost::asio::local::stream_protocol::socket socket;
    pid_t process = 0;
    int hindrances = 0;
    double sleeps = 0; // seconds, as soon as the game is ready for it
};
