#pragma once

#include "shared_time.h"

#include <boost/asio/io_context.hpp>

#include <functional>
#include <map>
#include <string>
#include <sys/types.h>

// Winds the match's time, and with it all that the trial does by itself: one thread, one thing after the other.
class Clockwork {
public:
    Clockwork(boost::asio::io_context& io, uint32_t seed);
    ~Clockwork();
    Clockwork(const Clockwork&) = delete;

    double Now() const;       // seconds since the match's beginning
    int64_t Calendar() const; // the same in Unix milliseconds
    void After(double seconds, std::function<void()> act);
    void RunUntil(const std::function<bool()>& holds);

    void GiveDice();                   // to the program that is started next
    void Stop(pid_t process, bool on); // nobody waits for one that is stopped
    void SetAhead(pid_t process, double seconds);

private:
    SharedTime::Program* Find(pid_t process);
    bool IsAnyoneAtWork() const;
    void ForgetEnded();

    boost::asio::io_context& io;
    const std::string file;
    SharedTime* shared;
    uint32_t dice;
    std::multimap<int64_t, std::function<void()>> due;
};
