"""Drums. Each is called with a strength of 0 to 1 and the number of the stroke: no two strokes are alike.

Between 2 and 5 kHz they are thin on purpose: brushes and cymbals hiss above, skins speak below. Nothing dry and short
is played, it would pass for a ball.
"""

import functools

import numpy as np

from synth import add, bell, fall, high, low, modes, noise, shape, silence, strike_with, swell, thump, times


def drum(play):
    """Four takes of every stroke in eight strengths."""
    kept = functools.lru_cache(maxsize=500)(play)
    return lambda strength, stroke: kept(max(round(strength * 8), 1) / 8, stroke % 4)


@drum
def kick(strength, take):
    """A felt beater on a small bass drum."""
    sound = thump(0.4, 56, 0.34, 1.35) + 0.35 * thump(0.4, 118, 0.16, 0.9)
    felt = shape(noise(0.06, take) * fall(0.06, 0.035), high(80), low(600))
    add(sound, felt, 0, 0.25)
    return sound * swell(0.4, 0.002) * strength


@drum
def brush_tap(strength, take):
    """Wire on a snare drum."""
    wire = shape(noise(0.22, 10 + take) * fall(0.22, 0.11 + 0.05 * strength), high(5200), low(11000))
    body = thump(0.22, 196 + 2 * take, 0.11, 0.22) + 0.5 * thump(0.22, 331, 0.08, 0.15)
    middle = shape(noise(0.22, 20 + take) * fall(0.22, 0.07), high(500), low(1500))
    return (0.3 * wire + 0.4 * body * strength + 0.3 * middle) * swell(0.22, 0.003) * strength


@drum
def brush_sweep(strength, take):
    """The brush goes round once: a soft rush that swells in the middle of the beat."""
    seconds = 0.62
    t = times(seconds)
    rush = 0.8 * shape(noise(seconds, 30 + take), high(5000), low(7000)) + 0.45 * shape(
        noise(seconds, 40 + take), high(450), low(1300)
    )
    return 0.22 * rush * np.sin(np.pi * t / seconds) ** 2 * (1 + 0.25 * np.sin(2 * np.pi * 13 * t)) * strength


def cymbal(seconds, ring, low_end, seed):
    """Hundreds of partials that no one could name: noise in narrow bands, and a few that ring on."""
    dice = np.random.default_rng(seed)
    partials = [(hz, dice.uniform(0.3, 1), ring * dice.uniform(0.5, 1)) for hz in dice.uniform(low_end, 10500, 90)]
    wash = shape(noise(seconds, seed) * fall(seconds, ring * 0.7), high(low_end), high(low_end), low(9000))
    return 0.022 * modes(seconds, partials) + 0.25 * wash


@drum
def ride(strength, take):
    """The tip of the stick on a dark, thin cymbal."""
    sound = cymbal(1.3, 1.1, 5300, 50 + take) * (0.6 + 0.4 * strength)
    sound += 0.006 * modes(1.3, [(437, 1, 0.7), (689, 0.7, 0.6), (1012, 0.5, 0.5), (1386, 0.4, 0.4)])
    return strike_with(0.00008, sound) * strength


@drum
def hat(strength, take):
    """Closed, by foot or stick."""
    return 1.2 * cymbal(0.16, 0.075 + 0.05 * strength, 6200, 60 + take) * strength


@drum
def open_hat(strength, take):
    return cymbal(0.45, 0.42, 6000, 64 + take) * swell(0.45, 0.004) * strength


@drum
def shaker(strength, take):
    """Seeds run forward and strike."""
    rush = shape(noise(0.12, 70 + take), high(5800), low(10500))
    t = times(0.12)
    return 0.3 * rush * np.exp(-(((t - 0.035) / 0.022) ** 2)) * strength


@drum
def snare(strength, take):
    """A dry funk snare under a cloth."""
    body = thump(0.3, 182, 0.13, 0.38) + 0.6 * thump(0.3, 287, 0.09, 0.3)
    wires = shape(noise(0.3, 80 + take) * fall(0.3, 0.16), high(5000), low(11000))
    middle = shape(noise(0.3, 90 + take) * fall(0.3, 0.09), high(600), low(1700))
    return (0.55 * body + 0.3 * wires + 0.6 * middle) * swell(0.3, 0.0015) * strength


@drum
def clap(strength, take):
    """Several hands, far back in the room."""
    sound = silence(0.3)
    for i, at in enumerate((0, 0.009, 0.019, 0.028)):
        hand = shape(noise(0.2, 100 + 5 * take + i) * fall(0.2, 0.03 if i < 3 else 0.16), bell(1100, 1, 6), high(700))
        add(sound, shape(hand, low(1900)), at)
    return 0.35 * sound * strength


@drum
def tom(strength, take):
    return (thump(0.5, 98 + 2 * take, 0.4, 0.6) + 0.3 * thump(0.5, 171, 0.2, 0.45)) * swell(0.5, 0.002) * strength
