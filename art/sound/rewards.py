"""Coins, applause, slot machines and the golden wheel.

    /usr/bin/python3 art/sound/rewards.py [words of the wanted paths]
"""

import sys

import numpy as np

from harmony import hertz, midi
from signals import marimba
from synth import PEAK, RATE, add, below, fall, finish, high, low, modes, noise, shape, silence, strike_with, swell
from synth import thump, times, write_all
from trays import rumble


def coin(note, seconds=0.35, ring=0.22):
    """A small disc of brass: its partials are those of a free plate, far from any chord, and beat a little."""
    f = hertz(midi(note))
    plate = [(f, 1, ring), (f * 1.004, 0.5, ring), (f * 1.73, 0.6, ring * 0.6), (f * 2.33, 0.35, ring * 0.4)]
    return strike_with(0.00012, modes(seconds, plate))


def coins_bet():
    """A handful put down on the wood; the last one tips over."""
    sound = silence(0.6)
    add(sound, strike_with(0.001, thump(0.2, 260, 0.07) + 0.6 * thump(0.2, 640, 0.04)), 0, 0.8)
    falls = ((0, "F#7"), (0.018, "B7"), (0.047, "D7"), (0.071, "A7"), (0.118, "E7"), (0.19, "B7"), (0.235, "F#7"))
    for i, (at, note) in enumerate(falls):
        add(sound, coin(note, ring=0.13), at, 0.55 * 0.84**i)
    for i in range(9):
        add(sound, coin("A7", ring=0.05), 0.29 + 0.2 * (1 - 0.78**i), 0.13 * 0.9**i)
    return finish(sound, peak=below(3))


def coins_added():
    """Coins run in, and the marimba climbs the scale under them."""
    sound = silence(1.0)
    for i, note in enumerate(("D5", "E5", "F#5", "A5", "B5", "D6")):
        add(sound, marimba(note, 0.6, ring=0.45), 0.062 * i, 0.55 + 0.07 * i)
    dice = np.random.default_rng(50)
    for i, note in enumerate(("A6", "D7", "B6", "F#7", "D7", "A7", "B7", "F#7", "D7", "A7")):
        add(sound, coin(note, ring=0.2), 0.045 * i + dice.uniform(0, 0.015), 0.22 * 0.93**i)
    return finish(sound, fade=0.45, peak=below(6))


def applause():
    """Some thirty people: each claps at a pace and with hands of their own, and stops when it has been enough."""
    seconds = 2.0
    sound = silence(seconds)
    dice = np.random.default_rng(60)
    for person in range(34):
        pitch = dice.uniform(620, 1500)
        clap = shape(noise(0.06, 100 + person) * fall(0.06, 0.028), high(pitch * 0.7), low(pitch * 1.5, 1.6))
        clap /= np.abs(clap).max()
        near = dice.uniform(0.25, 1) ** 1.5
        at = 0 if person == 0 else dice.uniform(0, 0.32)
        until, pace = dice.uniform(1.35, 1.95), dice.uniform(0.19, 0.27)
        while at < until:
            add(sound, clap, at, near * dice.uniform(0.75, 1) * (1 if at < 1 else 1 - 0.5 * (at - 1)))
            at += pace * dice.uniform(0.93, 1.07)
    hall = shape(noise(0.5, 61) * fall(0.5, 0.6), high(300), low(2500))
    echo = np.convolve(sound, hall)[: len(sound)]
    return finish(sound + 0.45 * echo * np.abs(sound).max() / np.abs(echo).max(), fade=0.3, peak=below(2.5))


def line_drop():
    """A bar falls into its bed."""
    sound = silence(0.4)
    bar = modes(0.4, [(587, 1, 0.2), (1174, 0.5, 0.12), (1618, 0.3, 0.09)])
    add(sound, strike_with(0.0007, bar + thump(0.4, 175, 0.14)), 0)
    add(sound, strike_with(0.001, thump(0.2, 220, 0.08) + 0.4 * modes(0.2, [(740, 1, 0.08)])), 0.085, 0.4)
    return finish(sound)


def thunder():
    """The crack of a near bolt, and its roll between the walls."""
    seconds = 0.9
    t = times(seconds)
    crack = shape(noise(seconds, 70), high(500), low(5200)) * fall(seconds, 0.11)
    for at, gain in ((0.035, 0.7), (0.062, 0.5), (0.12, 0.35)):
        add(crack, shape(noise(0.2, int(at * 1000)) * fall(0.2, 0.06), high(400), low(3400)), at, gain)
    roll = shape(noise(seconds, 71), high(60), low(420), low(600)) * fall(seconds, 1.3) * swell(seconds, 0.05)
    roll *= 1 + 0.5 * np.sin(2 * np.pi * 7.3 * t + 2 * np.sin(2 * np.pi * 2.1 * t))
    return finish(1.3 * crack / np.abs(crack).max() + roll / np.abs(roll).max(), fade=0.4)


def reel_roll():
    """Fourteen symbols a second pass the pawl; the clip's end runs on into its beginning."""
    count = 14
    sound = shape(noise(1.0, 80), high(150), low(900), low(1600), loops=True)
    sound *= 0.1 / np.abs(sound).max()
    turn = 1 + 0.25 * np.sin(2 * np.pi * count * times(1.0))
    sound *= turn
    tick = strike_with(0.0006, modes(0.06, [(520, 1, 0.035), (1250, 0.6, 0.02), (210, 0.8, 0.045)]))
    dice = np.random.default_rng(81)
    for i in range(count):
        places = (int(i * RATE / count) + np.arange(len(tick))) % RATE
        sound[places] += tick * dice.uniform(0.75, 1) * 0.5
    return sound * (PEAK / np.abs(sound).max())


def reel_stop():
    """The brake takes hold of a heavy drum, and its housing answers: this is a moment of suspense on a phone too."""
    sound = silence(0.25)
    drum = np.tanh(2.5 * (0.2 * thump(0.25, 205, 0.14) + thump(0.25, 465, 0.17) + thump(0.25, 742, 0.15)))
    iron = modes(0.25, [(1320, 0.5, 0.05), (2140, 0.3, 0.03)])
    add(sound, strike_with(0.0008, drum + iron), 0)
    add(sound, strike_with(0.0008, thump(0.1, 330, 0.05) + 0.5 * modes(0.1, [(1080, 1, 0.03)])), 0.048, 0.4)
    return finish(sound, peak=below(2.5))


def wheel(seconds, pins, slows, peak=PEAK):
    """A leather tongue on the pins of a wheel that makes some five and a half turns and slows down as it does on the
    screen, with a power of the time that is left. The last pins are told apart, and these the eye can follow."""
    turn = 1980
    sound = silence(seconds)
    dice = np.random.default_rng(90)
    for pin in range(int(turn / 360 * pins)):
        left = (turn - (pin + 0.5) * 360 / pins) / turn
        at = seconds * (1 - left ** (1 / slows))
        slow = min(at / seconds * 1.3, 1)
        tap = modes(0.09, [(880, 1, 0.03 + 0.03 * slow), (1760, 0.4, 0.02), (440, 0.5 * slow, 0.05)])
        add(sound, strike_with(0.0005, tap), at, (0.45 + 0.55 * slow) * dice.uniform(0.85, 1))
    air = rumble(seconds, 91, 5, heights=700) * (1 - times(seconds) / seconds) ** 2
    return finish(sound + 0.14 * air, fade=0.06, peak=peak)


def nothing():
    """Some clips are read at the start of each match and never played."""
    return 0.0001 * fall(0.05, 0.03)


SOUNDS = {
    "AudioClip/CoinsBet": coins_bet,
    "AudioClip/coinsAdded": coins_added,
    "AudioClip/win": applause,
    "SlotsGoldenWheel/sfx/lineDrop": line_drop,
    "SlotsGoldenWheel/sfx/thunder": thunder,
    "SlotsGoldenWheel/sfx/reelRoll": reel_roll,
    "SlotsGoldenWheel/sfx/reelStop": reel_stop,
    "SlotsGoldenWheel/sfx/GoldenWheel": lambda: wheel(5.2, pins=24, slows=3),
    "AudioClip/DailyWheel": lambda: wheel(3.2, pins=36, slows=4, peak=below(5)),
    "AudioClip/Mouse Highlight": nothing,
}

if __name__ == "__main__":
    write_all(SOUNDS, sys.argv[1:])
