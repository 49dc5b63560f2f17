#pragma once

#include <condition_variable>
#include <mutex>

union SDL_Event;

namespace engine {

// Gives each frame its time. Half or a third of the frames are enough while nobody touches the screen and hardly
// anything moves: the card and the processor rest in between, and the first touch ends it at once.
class Pacer {
public:
    Pacer();
    ~Pacer();
    void ForgetEvents();           // before they are taken: those that come later end a rest
    int BeginFrame(bool hadInput); // frames a second from now on; 0 or less: as many as there are
    void WaitForNext();

private:
    void RestUntil(double ms);
    static int Tell(void* self, SDL_Event* event);

    int rate = 60, calmFrames = 0, busyFrames = 0;
    double nextFrameMs = 0;
    bool systemWakes = false; // for a touch; else they come on a thread of their own
    std::mutex guard;
    std::condition_variable touched;
    bool hasEvent = false;
};

} // namespace engine
