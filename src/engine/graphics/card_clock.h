#pragma once

namespace engine {

// How long the graphics card works on a picture, where the driver tells. The answer comes some frames later, and asking
// costs a little: it measures as long as somebody keeps one of these.
class CardClock {
public:
    CardClock() { ++users; }
    ~CardClock() { --users; }
    CardClock(const CardClock&) = delete;
    static double Milliseconds(); // 0: not known

private:
    friend class Engine;
    static void Begin(); // of all that is drawn for one picture
    static void End();
    static inline int users = 0;
};

} // namespace engine
