#pragma once

#include "door.h"
#include "words.h"

#include <boost/asio/local/stream_protocol.hpp>
#include <boost/asio/streambuf.hpp>

#include <functional>
#include <string>
#include <vector>

// One of the two games from outside: a process of its own and its way to the server.
class Phone {
public:
    Phone(boost::asio::io_context& io, Clockwork& time, std::string name, const std::string& folder,
          const int& serverPort);
    ~Phone();

    const std::string name;
    std::string tricks; // of a changed one; none: it is a real game
    Door door;
    std::function<void(const Word&)> heard = [](const Word&) {};

    void Open(const std::string& cup, int level, bool again);
    void Close(); // as the system ends a game, without a word
    void Say(const Wish& wish);
    void Sleep(double seconds);
    void SetAhead(double seconds) { time.SetAhead(process, seconds); }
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
    const std::string folder;
    boost::asio::local::stream_protocol::socket socket;
    pid_t process = 0;
    int hindrances = 0;
    double sleeps = 0;     // seconds, as soon as the game is ready for it
    bool isAsleep = false; // and can't be put aside once more
};
