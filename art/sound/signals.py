"""Signals of the game: click, turn, clock, points, and how it went.

    /usr/bin/python3 art/sound/signals.py [words of the wanted paths]

All are played on one soft marimba in D major pentatonic (D E F# A B), so that they agree when they meet. What warns
stands one step below the key, on C.
"""

import sys

import numpy as np

from harmony import hertz, midi
from synth import PEAK, RATE, add, below, fall, finish, high, low, modes, noise, shape, silence, strike_with, swell
from synth import times, write_all


def marimba(note, seconds, ring=0.5, hard=0.5):
    """A rosewood bar over its tube: a short knock, then a tone that stays well below it."""
    f = hertz(midi(note))
    bar = modes(seconds, [(f, 0.2, ring), (f, 0.4, 0.045), (f * 3.98, 0.5 * hard, 0.06), (f * 9.7, 0.4 * hard, 0.02)])
    mallet = shape(noise(seconds, int(f)) * fall(seconds, 0.02), high(300), low(1800))
    return strike_with(0.0007 - 0.0004 * hard, bar + 0.3 * mallet)


def tune(seconds, notes, ring=0.5, peak=PEAK):
    """Notes: second, name, loudness."""
    sound = silence(seconds)
    for at, note, gain in notes:
        add(sound, marimba(note, seconds, ring), at, gain)
    return finish(sound, fade=0.4, peak=peak)


def mouse_click():
    """A fingertip on wood, with a hint of the key's A."""
    tap = modes(0.06, [(880, 1, 0.04), (1760, 0.4, 0.02), (440, 0.4, 0.03)])
    return finish(strike_with(0.0012, tap))


def turn():
    return tune(0.4, [(0, "A5", 0.7), (0.085, "D6", 1)], ring=0.42, peak=below(4))


def points():
    return tune(0.3, [(0, "F#5", 0.75), (0.06, "B5", 1)], ring=0.3, peak=below(2))


def tick():
    return tune(0.2, [(0, "C6", 1), (0, "C5", 0.4)], ring=0.14)


def time_is_up():
    return tune(0.8, [(0, "C6", 0.7), (0, "G5", 0.5), (0.16, "C5", 1), (0.16, "G4", 0.7)], ring=0.75)


def level_up():
    """Up the chord of D, which then stays."""
    steps = [(0, "D5", 0.6), (0.11, "F#5", 0.7), (0.22, "A5", 0.8), (0.33, "D6", 1)]
    held = [(0.47, note, 0.42) for note in ("D5", "F#5", "A5")] + [(0.47, "D6", 0.55), (0.47, "D4", 0.4)]
    return tune(1.2, steps + held, ring=1.1)


def trophy():
    return tune(0.6, [(0, "A5", 0.7), (0.08, "D6", 0.85), (0.16, "F#6", 1)], ring=0.6, peak=below(1))


def match_lost():
    """Down the scale to the key's own note: a pity, no reproach."""
    notes = [(0, "A4", 0.8), (0.15, "F#4", 0.8), (0.3, "E4", 0.8), (0.46, "D4", 1)]
    octaves = [(0, "A5", 0.4), (0.15, "F#5", 0.4), (0.3, "E5", 0.4), (0.46, "D5", 0.55)]  # for phones
    return tune(0.9, notes + octaves, ring=0.9, peak=below(2))


def heartbeat():
    """Two beats, as they are heard through a wall of ribs: most of it lies where a phone can play it."""
    sound = silence(0.6)
    for at, gain, f in ((0, 1, 147), (0.2, 0.75, 131)):
        beat = modes(0.35, [(f, 0.25, 0.2), (3.2 * f, 1, 0.22), (4.7 * f, 1, 0.18)])
        add(sound, strike_with(0.002, np.tanh(2.5 * beat)), at, gain)
    return finish(sound, peak=below(1))


def bubble_pop():
    """A drop closing: the tone climbs as the bubble shrinks."""
    t = times(0.12)
    rising = 2 * np.pi * np.cumsum(420 + 900 * (t / 0.06) ** 1.6) / RATE
    return finish(np.sin(rising) * fall(0.12, 0.085) * swell(0.12, 0.002))


def cues_wheel():
    """Air past a turning fan of cues: the rush climbs and sinks."""
    t = times(0.4)
    air = noise(0.4, 40)
    deep, bright = shape(air, high(250), low(800)), shape(air, high(900), low(2400))
    near = np.exp(-(((t - 0.15) / 0.085) ** 2))
    sound = deep * np.exp(-(((t - 0.17) / 0.12) ** 2)) + 0.9 * bright * near
    return finish(sound * swell(0.4, 0.004) + 0.004 * air * fall(0.4, 0.02), peak=below(12))


SOUNDS = {
    "AudioClip/MouseClick": mouse_click,
    "AudioClip/PlayerTurnToPlay": turn,
    "AudioClip/SoundTurnCountdownShort": tick,
    "AudioClip/SoundTurnCountdownLong": time_is_up,
    "AudioClip/heartbeat": heartbeat,
    "AudioClip/added points snooker": points,
    "AudioClip/bubble_pop": bubble_pop,
    "AudioClip/CuesWheel": cues_wheel,
    "AudioClip/levelUp": level_up,
    "AudioClip/trophy": trophy,
    "AudioClip/matchLost": match_lost,
}

if __name__ == "__main__":
    write_all(SOUNDS, sys.argv[1:])
