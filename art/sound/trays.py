"""What a ball does once it has left the table: it falls, rolls, and opens its tray.

    /usr/bin/python3 art/sound/trays.py [words of the wanted paths]
"""

import sys

import numpy as np

from synth import PEAK, add, fall, finish, high, low, modes, noise, shape, silence, strike_with, swell, thump, times
from synth import write_all


def rumble(seconds, seed, beat, heights=900):
    """A ball on wood: dull noise that swells with each turn of the ball, never quite evenly."""
    t = times(seconds)
    rough = shape(noise(seconds, seed), high(90), low(heights), low(heights * 1.6))
    rough /= np.abs(rough).max()
    turn = 1 + 0.35 * np.sin(2 * np.pi * beat * t + 0.6 * np.sin(2 * np.pi * 1.7 * t))
    return rough * turn


def pocket_fall():
    """Down the throat, onto the runner below, and a short way along it."""
    sound = silence(0.5)
    add(sound, rumble(0.09, 12, 30) * swell(0.09, 0.05), 0, 0.12)
    # The runner is a hollow of thin wood: its body speaks where a phone can still play it.
    for at, gain, hertz, seed in ((0.0, 0.22, 390, 13), (0.085, 1.0, 252, 14), (0.172, 0.38, 281, 15)):
        body = 0.5 * thump(0.3, hertz, 0.12) + thump(0.3, hertz * 1.83, 0.13) + thump(0.3, hertz * 3.1, 0.1)
        knock = shape(noise(0.3, seed) * fall(0.3, 0.02), high(400), low(1600))
        add(sound, strike_with(0.0014, body + 0.6 * knock), at, gain)
    add(sound, rumble(0.3, 16, 19) * swell(0.3, 0.03) * fall(0.3, 0.55), 0.19, 0.3)
    return finish(sound, fade=0.35)


def stack_roll():
    """The game starts this clip 1.5 seconds in: there the ball drops into the tube, runs down it within half a second,
    and rocks until it lies still. Where it meets the others, the game itself lets them click."""
    sound = silence(3.0)
    add(sound, strike_with(0.0012, thump(0.2, 170, 0.09) + 0.7 * thump(0.2, 410, 0.06)), 1.5, 0.6)
    run = rumble(0.56, 21, 13, heights=1200) * swell(0.56, 0.4)
    run[-1500:] *= np.linspace(1, 0, 1500)
    add(sound, run, 1.5, 0.55)
    for i in range(7):  # to and fro, ever shorter
        rock = rumble(0.16, 23 + i, 6, heights=700) * np.sin(np.pi * times(0.16) / 0.16)
        add(sound, rock, 2.04 + 0.14 * i * (1 - 0.05 * i), 0.3 * 0.62**i)
    return finish(sound, fade=0.08, starts_at_attack=False)


def ejecting_stacks():
    """A brass latch, and the tray runs out against its stop."""
    sound = silence(0.3)
    latch = modes(0.08, [(1820, 1, 0.03), (2750, 0.6, 0.022), (940, 0.7, 0.03)])
    add(sound, strike_with(0.0004, latch), 0, 0.8)
    slide = shape(noise(0.13, 30), high(400), low(2200)) * np.sin(np.pi * times(0.13) / 0.13)
    add(sound, slide, 0.015, 0.1)
    stop = thump(0.15, 210, 0.08) + 0.8 * thump(0.15, 520, 0.06) + 0.5 * thump(0.15, 1130, 0.035)
    add(sound, strike_with(0.001, stop), 0.13, 0.9)
    return finish(sound)


SOUNDS = {
    "PocketOriginal/pocket/pocketFall": pocket_fall,
    "AudioClip/stackRoll": stack_roll,
    "AudioClip/ejectingStacks": ejecting_stacks,
}

if __name__ == "__main__":
    write_all(SOUNDS, sys.argv[1:])
