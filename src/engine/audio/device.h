#pragma once

#include <cstdint>

namespace engine {

// The sound card as it is just now. It may go at any time: a headset is pulled out, a sound server starts anew.
class SoundDevice {
public:
    static bool Open(); // false: there is none
    static void Close();
    static bool IsOpen();
    static bool IsLost(); // and needs to be opened anew; asks once a second
    static void Rest();
    static void Wake();
    static float SecondsAhead(); // mixed, and not played yet
    // Some silence, so that sounds of one frame needn't start as one. Only buffers of one rate play one after the
    // other.
    static constexpr int SilenceRate = 44100; // of nearly all clips
    static uint32_t Silence(float seconds);
};

} // namespace engine
