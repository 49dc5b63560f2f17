#pragma once

// The player's switches for sounds and for music, as every place that has them shows and plays them.
struct SoundSwitches {
    static bool SoundIsOn();
    static bool MusicIsOn();
    static float SoundVolume(); // 0 to 1
    static float MusicVolume();
    static void SetSoundVolume(float volume); // heard from the next sound on
    static void SetMusicVolume(float volume);
    static void SetSound(bool on);
    static void SetMusic(bool on);
};
