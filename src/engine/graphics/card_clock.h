#pragma once

namespace engine {

// How long the graphics card works on what is drawn between its two calls, where the driver tells. The answer comes
// some frames later, and asking costs a little: only who shows it should.
class CardClock {
public:
    CardClock() = default;
    CardClock(const CardClock&) = delete;
    ~CardClock();
    void Begin();
    void End();
    double Milliseconds() const { return latest; } // 0: not known

private:
    enum class State { Idle, Measures, Answers };
    void TakeAnswer();

    State state = State::Idle;
    unsigned query = 0;
    double latest = 0;
};

} // namespace engine
