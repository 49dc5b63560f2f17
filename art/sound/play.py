"""Sounds of play: cue, balls, cushions, pockets and trays.

    /usr/bin/python3 art/sound/play.py [words of the wanted paths]

Phenolic balls touch for a quarter of a millisecond and hardly ring: a click is over before the ear hears a pitch.
"""

import sys

import numpy as np

from synth import PEAK, add, fall, finish, high, low, modes, noise, shape, silence, strike_with, swell, thump, times
from synth import write_all


def click(seconds, touch, pitch=1.0, seed=1):
    """Two balls. A soft touch lasts longer, so less of the heights is left."""
    ring = modes(seconds, [(2750 * pitch, 0.9, 0.025), (3640 * pitch, -1, 0.021), (4870 * pitch, 0.9, 0.016)])
    ring = shape(ring, high(1500))
    grit = shape(noise(seconds, seed) * fall(seconds, 0.006), high(2500), low(7000))
    # The slate throws the click back, and a little of the room follows.
    slate = shape(noise(seconds, seed + 1) * fall(seconds, 0.045), high(700), low(3600))
    sound = strike_with(touch, ring + 0.12 * grit + 0.03 * slate)
    return np.tanh(2 * sound / np.abs(sound).max())


# How hard a blow was: loudness against the hardest, and how much longer the bodies touch.
HARD, MEDIUM, SOFT = (1, 1), (0.56, 1.3), (0.3, 1.75)


def ball_hit(touch=HARD):
    loudness, longer = touch
    return finish(click(0.12, 0.00025 * longer, pitch=1.03 - 0.03 * longer), peak=loudness * PEAK)


def strike():
    """Leather on phenolic: the click is muffled, the ash of the cue answers."""
    sound = 0.75 * click(0.15, 0.0003, pitch=0.95, seed=5)
    wood = modes(0.15, [(760, 1, 0.055), (890, 0.6, 0.04), (1540, 0.3, 0.022), (310, 0.5, 0.05)])
    leather = shape(noise(0.15, 6) * fall(0.15, 0.012), high(500), low(2600))
    sound += strike_with(0.0009, 0.75 * wood + 0.25 * leather)
    return finish(np.tanh(2 * sound / np.abs(sound).max()))


def cushion_hit(touch=HARD):
    """Rubber under cloth. The overtones are for phones, which cannot play the thud itself."""
    loudness, longer = touch
    thud = thump(0.15, 192, 0.105) + 0.5 * thump(0.15, 238, 0.09) + 0.8 * thump(0.15, 455, 0.06)
    cloth = shape(noise(0.15, 8) * fall(0.15, 0.03), high(420), low(1500))
    sound = thud + 0.45 * thump(0.15, 760, 0.035) + 0.8 * cloth
    return finish(strike_with(0.0018 * longer, sound), peak=loudness * PEAK)


def pocket_hit():
    """The ball knocks on the back of the pocket, sinks into the leather and touches the rim twice more."""
    sound = silence(0.25)
    knock = thump(0.25, 142, 0.12) + 0.6 * thump(0.25, 284, 0.09) + 0.6 * thump(0.25, 520, 0.06)
    add(sound, strike_with(0.0016, knock), 0)
    add(sound, strike_with(0.0006, modes(0.05, [(1150, 0.45, 0.025), (1900, 0.25, 0.016)])), 0)
    leather = shape(noise(0.2, 10) * fall(0.2, 0.09) * swell(0.2, 0.01), high(180), low(900))
    add(sound, leather, 0.012, 0.7)
    for at, gain, hertz in ((0.071, 0.6, 610), (0.124, 0.36, 690)):
        tap = modes(0.06, [(hertz, 1, 0.03), (hertz * 1.83, 0.5, 0.016), (hertz * 0.4, 0.6, 0.04)])
        add(sound, strike_with(0.0008, tap), at, gain)
    return finish(sound)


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
    for at, gain, hertz, seed in ((0.0, 0.22, 230, 13), (0.085, 1.0, 118, 14), (0.172, 0.38, 131, 15)):
        body = thump(0.3, hertz, 0.14) + 0.7 * thump(0.3, hertz * 2.3, 0.11) + 0.6 * thump(0.3, hertz * 4.7, 0.07)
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
    "AudioClip/ballHit": ball_hit,
    "AudioClip/ballHit medium": lambda: ball_hit(MEDIUM),
    "AudioClip/ballHit soft": lambda: ball_hit(SOFT),
    "AudioClip/strike": strike,
    "AudioClip/cushionHit": cushion_hit,
    "AudioClip/cushionHit medium": lambda: cushion_hit(MEDIUM),
    "AudioClip/cushionHit soft": lambda: cushion_hit(SOFT),
    "PocketOriginal/pocket/pocketHit": pocket_hit,
    "PocketOriginal/pocket/pocketFall": pocket_fall,
    "AudioClip/stackRoll": stack_roll,
    "AudioClip/ejectingStacks": ejecting_stacks,
}

if __name__ == "__main__":
    write_all(SOUNDS, sys.argv[1:])
