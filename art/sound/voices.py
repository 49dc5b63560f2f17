"""The players' instruments. Each is called with a pitch in hertz, the seconds it is held and a strength of 0 to 1.

All are built from their partials: a string or bar decides how high these lie and how soon they die, the strength of the
touch how many are heard. They are as open as they can be without covering the balls: what lies between 2 and 5 kHz is
shared with these.
"""

import functools

import numpy as np

from synth import RATE, add, bell, fall, high, low, noise, shape, silence, strike_with, swell, times


def released(sound, held, release):
    """Ends a note: a damper or a finger comes down after `held` seconds."""
    t = np.arange(len(sound)) / RATE
    return sound * np.exp(-6.908 * np.clip(t - held, 0, None) / release)


def string(f, seconds, count, strength, ring, damping, stiff=0.0, beat=0.0):
    """Partials of a string. `strength(n)` is the loudness of the nth; the higher, the sooner gone; `beat` is how far
    (in cents) the two directions in which a string swings lie apart."""
    t = times(seconds)
    sound = np.zeros(len(t))
    for n in range(1, count + 1):
        hz = n * f * np.sqrt(1 + stiff * n * n)
        if hz > 9000:
            break
        life = ring / (1 + damping * (hz / 1000) + 0.06 * n)
        heard = t[: int(1.2 * life * RATE)]
        wave = np.sin(2 * np.pi * hz * heard)
        if beat:
            wave = 0.62 * wave + 0.38 * np.sin(2 * np.pi * hz * 2 ** (beat / 1200) * heard + 0.4 * n)
        sound[: len(heard)] += strength(n) * np.exp(-6.908 * heard / life) * wave
    return sound


def plucked_at(place, slope):
    """A string plucked at `place` of its length lacks the partials that rest there."""
    return lambda n: abs(np.sin(np.pi * n * place)) / n**slope


def voice(play):
    """Keeps what was played once: the same key struck alike sounds alike. Notes come in sixteen strengths."""
    kept = functools.lru_cache(maxsize=4000)(play)

    def call(f, held, strength):
        return kept(round(f, 3), round(max(held, 0.04) * 40) / 40, round(min(max(strength, 0.06), 1) * 16) / 16)

    call.__doc__ = play.__doc__
    return call


@voice
def upright_bass(f, held, strength):
    """Gut under a fingertip, and the body's wood. Most of what a phone plays of it lies between 200 and 900 Hz."""
    seconds = min(held + 0.25, 3.0)
    tone = string(f, seconds, 28, plucked_at(0.21, 0.8 - 0.25 * strength), 2.0, 1.4, stiff=0.00005, beat=1.2)
    tone = shape(tone, bell(100, 1.0, -3), bell(230, 1.2, 4), bell(700, 0.8, 7), low(3700))
    finger = shape(noise(0.05, int(f * 7)) * fall(0.05, 0.03), high(120), low(700))
    tone *= swell(seconds, 0.006)
    add(tone, finger, 0, 0.05 + 0.1 * strength)
    return released(tone, held, 0.09) * strength


@voice
def piano(f, held, strength):
    """An upright piano with its lid closed: felt hammers, three strings to a note that never quite agree."""
    seconds = min(held + 0.5, 4.5)
    bright = 0.55 + 0.9 * strength

    def hammer(n):
        return abs(np.sin(np.pi * n / 7.3)) * np.exp(-(n * f / 1900) / bright) / n**0.1

    ring = 5.5 * (261 / f) ** 0.45
    tone = string(f, seconds, 38, hammer, ring, 0.95, stiff=0.00022 * (f / 261) ** 1.2, beat=1.7)
    first = string(f, seconds, 14, hammer, ring * 0.16, 0.9, beat=-2.1)
    knock = shape(noise(0.07, int(f * 3)) * fall(0.07, 0.05), high(90), low(800))
    tone = (0.7 * tone + 0.8 * first) * swell(seconds, 0.0025)
    add(tone, knock, 0, 0.05)
    return released(tone, held, 0.28) * strength**1.2 * 1.5


@voice
def electric_piano(f, held, strength):
    """A steel tine before a pickup: struck hard, it swings out of the middle of the field and growls."""
    seconds = min(held + 0.4, 4.5)
    t = times(seconds)
    swing = np.exp(-6.908 * t / (6.0 * (261 / f) ** 0.5)) * (0.75 + 0.25 * np.exp(-t / 0.18))
    x = swing * np.sin(2 * np.pi * f * t)
    depth = 0.25 + 0.9 * strength
    y = x + 0.85 * depth * (x * x - 0.5 * swing**2) + 0.6 * depth**2 * x**3
    bar = np.sin(2 * np.pi * 5.9 * f * t) * np.exp(-t / 0.14) if 5.9 * f < 9000 else 0
    thud = 0.3 * np.sin(2 * np.pi * 150 * t) * np.exp(-t / 0.02)
    y = y + 0.26 * strength * bar + 0.12 * strength * thud
    return released(shape(y, bell(1900, 0.6, 7), low(7600)) * swell(seconds, 0.003), held, 0.16) * strength


@voice
def steel_guitar(f, held, strength):
    """Six steel strings on spruce, played with the nails."""
    seconds = min(held + 0.3, 4.0)
    tone = string(f, seconds, 44, plucked_at(0.17, 0.7 - 0.2 * strength), 4.2, 1.3, stiff=0.00003, beat=1.4)
    body = shape(tone, bell(108, 3, 5), bell(205, 3, 4), bell(410, 2, 3), high(75), low(6100))
    nail = shape(noise(0.02, int(f * 5)) * fall(0.02, 0.01), high(800), low(4400))
    add(body, nail, 0, 0.05 * strength)
    return released(body * swell(seconds, 0.0015), held, 0.11) * strength


@voice
def nylon_guitar(f, held, strength):
    """Rounder than steel, and sooner over."""
    seconds = min(held + 0.3, 3.0)
    tone = string(f, seconds, 30, plucked_at(0.26, 1.05 - 0.25 * strength), 2.6, 2.2, beat=1.0)
    body = shape(tone, bell(120, 2.5, 4), bell(240, 2, 3), high(75), low(5600))
    return released(body * swell(seconds, 0.003), held, 0.14) * strength * 1.15


@voice
def pizzicato(f, held, strength):
    """A small group of strings, plucked: four players, four moments, four tunings."""
    seconds = 1.1
    dice = np.random.default_rng(int(f * 11))
    group = silence(seconds)
    for _ in range(4):
        own = f * 2 ** (dice.normal(0, 5) / 1200)
        ring = min(1.1, 0.75 * (300 / f) ** 0.5)
        tone = string(own, seconds - 0.03, 20, plucked_at(0.31, 0.95 - 0.25 * strength), ring, 2.1)
        add(group, tone * swell(seconds - 0.03, 0.003), dice.uniform(0, 0.012), 0.32)
    group = shape(group, bell(280, 1.2, 3), bell(1300, 0.8, 3), high(110), low(6100))
    finger = shape(noise(0.03, int(f)) * fall(0.03, 0.02), high(5500))
    add(group, finger, 0, 0.02 * strength)
    return group * strength


@voice
def vibraphone(f, held, strength):
    """Metal bars tuned to the double octave, wool mallets, pedal down."""
    seconds = min(held + 0.6, 4.5)
    t = times(seconds)
    tone = np.sin(2 * np.pi * f * t) * np.exp(-6.908 * t / (6.5 * (350 / f) ** 0.6))
    tone += (0.12 + 0.4 * strength) * np.sin(2 * np.pi * 4.0 * f * t) * np.exp(-t / 0.45)
    tone += 0.16 * strength * np.sin(2 * np.pi * 9.9 * f * t) * np.exp(-t / 0.05) if 9.9 * f < 12000 else 0
    wool = shape(noise(0.03, int(f)) * fall(0.03, 0.02), high(200), low(2000))
    add(tone, wool, 0, 0.06 * strength)
    return released(strike_with(0.0004, tone), held, 0.4) * strength


@voice
def synth_bass(f, held, strength):
    """A saw wave behind a filter that opens with the attack and closes again."""
    seconds = held + 0.06
    t = times(seconds)
    opening = 300 + (800 + 1700 * strength) * np.exp(-t / (0.07 + 0.08 * strength))
    tone = np.zeros(len(t))
    for n in range(1, int(5000 / f) + 1):
        x = n * f / opening
        peak = 1 / np.sqrt((1 - x * x) ** 2 + (x / 1.6) ** 2)  # a resonant filter, seen from each partial
        tone += np.sin(2 * np.pi * n * f * t) / n * peak
    return released(shape(tone, bell(420, 0.8, 4)) * swell(seconds, 0.004), held, 0.05) * strength * 0.55


@voice
def clavinet(f, held, strength):
    """Rubber tips on short strings: dry, and stopped as soon as the key is let go."""
    seconds = held + 0.08
    tone = string(f, seconds, 34, plucked_at(0.11, 0.5), 1.6, 1.1, stiff=0.00004)
    return released(shape(tone, bell(900, 1.1, 5), high(180), low(3600)) * swell(seconds, 0.002), held, 0.05) * strength


def wind(f, held, strength, attack, colour, vibrato, seed):
    """Air columns: the louder, the richer; the tone bends up to its place and begins to live after a while."""
    seconds = held + 0.3
    t = times(seconds)
    breath = swell(seconds, attack) * (0.82 + 0.18 * np.exp(-t / 0.3))
    breath = breath * np.where(t > held, 0.5 + 0.5 * np.cos(np.pi * np.clip((t - held) / 0.22, 0, 1)), 1)
    cents = -28 * np.exp(-t / 0.045) + vibrato * np.clip((t - 0.35) / 0.5, 0, 1) * np.sin(2 * np.pi * 5.1 * t)
    phase = 2 * np.pi * np.cumsum(f * 2 ** (cents / 1200)) / RATE
    power = breath * (0.45 + 0.55 * strength)
    tone = np.zeros(len(t))
    for n in range(1, 21):
        if n * f > 5500:
            break
        tone += np.exp(-(n * f) / colour) * power ** (1 + 0.35 * (n - 1)) * np.sin(n * phase)
    air = shape(noise(seconds, seed), high(300), low(2600)) * breath
    return (tone + 0.006 * air) * (0.35 + 0.65 * strength)


@voice
def flugelhorn(f, held, strength):
    return wind(f, held, strength, 0.055, 1440, 9, 5) * 1.7


@voice
def trombones(f, held, strength):
    """Two players with cup mutes."""
    return wind(f * 1.0016, held, strength, 0.09, 990, 4, 6) + wind(f * 0.9985, held, strength, 0.11, 990, 5, 7)


@voice
def warm_strings(f, held, strength):
    """A pad: seven bows that drift against each other."""
    seconds = held + 0.9
    t = times(seconds)
    dice = np.random.default_rng(int(f * 13))
    tone = np.zeros(len(t))
    for _ in range(7):
        drift = dice.normal(0, 6) + 3 * np.sin(2 * np.pi * dice.uniform(0.2, 5.5) * t + dice.uniform(0, 6))
        phase = 2 * np.pi * np.cumsum(f * 2 ** (drift / 1200)) / RATE + dice.uniform(0, 6)
        for n in range(1, 15):
            if n * f < 5400:
                tone += np.sin(n * phase) / n**0.9 * np.exp(-n * f / 2100)
    bow = swell(seconds, 0.5) * np.where(t > held, 0.5 + 0.5 * np.cos(np.pi * np.clip((t - held) / 0.85, 0, 1)), 1)
    return 0.22 * tone * bow * strength
