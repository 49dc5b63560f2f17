#pragma once

#include "shared_time.h"

#include <boost/asio/io_context.hpp>

#include <functional>
#include <map>
#include <string>

// Winds the match's time, and with it all that the trial does by itself: one thing after the other, each when all the
// programs have nothing left to do.
class Clockwork {
public:
    Clockwork(boost::asio::io_context& io, uint32_t seed);
    ~Clockwork();
    Clockwork(const Clockwork&) = delete;

    double Now() const { return double(passedNs) / SharedTime::Second; } // seconds since the match's beginning
    void After(double seconds, std::function<void()> act);
    void RunUntil(const std::function<bool()>& holds);

    // One program has each place; the phones stand behind the server.
    static constexpr size_t Server = 0;
    SharedTime::Program& At(size_t place) { return shared->programs[place]; }
    void Expect(size_t place); // the one that is started next
    void Forget(size_t place); // it has ended

private:
    static bool IsAtWork(const SharedTime::Program& program);
    void AwaitQuiet();
    bool ActIfDue();
    void GoOn();

    boost::asio::io_context& io;
    const std::string file;
    SharedTime* shared;
    uint32_t dice;
    int64_t passedNs = 0;
    size_t next = 0; // whose turn it is in this tick
    std::multimap<int64_t, std::function<void()>> due;
};
