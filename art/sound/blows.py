"""Cue, balls, cushions and pockets, made from what happens in them.

    /usr/bin/python3 art/sound/blows.py [words of the wanted paths]

All clips peak alike: how loud a blow is, the game decides by its speed. Phenolic balls don't ring where one could hear
it (their lowest tone lies near 17 kHz); what clicks is the air that both push while they touch.
"""

import sys

import numpy as np

from synth import RATE, add, fall, finish, high, low, modes, noise, shape, silence, strike_with, swell, thump, times
from synth import write_all

PEAK = 10 ** (-1.5 / 20)
RADIUS, SOUND = 0.0286, 343.0  # of a ball in metres; metres a second
SPEEDS = (0.15, 0.5, 1.2, 3, 7)  # metres a second, one for each of a ball's five strengths
TAKES = "abc"


def clack(touch, along, above, seconds=0.12):
    """Two rigid balls: one stops, one starts, and the slate mirrors both. `along` and `above` (degrees) say where the
    ear is, seen from the line through both balls."""
    finer = 4
    count = int(seconds * RATE) * finer
    f = np.fft.rfftfreq(count, 1 / RATE / finer)
    t = np.arange(count) / RATE / finer
    push = np.where(t < touch, np.sin(np.pi * np.clip(t / touch, 0, 1)) ** 1.2, 0)
    k = 2 * np.pi * f / SOUND
    ka = k * RADIUS
    a, e = np.radians(along), np.radians(above)
    ear = 1.2 * np.array([np.cos(e) * np.cos(a), np.cos(e) * np.sin(a), np.sin(e)])
    air = 0
    for x, way in ((-RADIUS, -1), (RADIUS, 1)):
        for z, gain in ((RADIUS, 1), (-RADIUS, 0.7)):
            path = ear - np.array([x, 0, z])
            r = np.linalg.norm(path)
            far = (1 + 1j * k * r) / (r * r * (2 + 2j * ka - ka * ka))
            air = air + gain * way * path[0] / r * far * np.exp(-1j * k * (r - 1.2 + RADIUS))
    heard = np.fft.irfft(np.fft.rfft(push / push.sum()) * air * (f < 20000), count)[::finer]
    return heard / np.abs(heard).max()


def ball(speed, take):
    """Two balls that meet at `speed` metres a second. The harder, the shorter they touch, and the brighter it is."""
    dice = np.random.default_rng(100 * take + int(speed * 10))
    touch = 0.00021 * (speed / 2) ** -0.2
    hard = np.clip(np.log(speed / SPEEDS[0]) / np.log(SPEEDS[-1] / SPEEDS[0]), 0, 1)
    pulse = clack(touch, dice.uniform(18, 42), dice.uniform(38, 55))
    # Chalk and the skin of the balls: heights that only hard blows have.
    grit = shape(noise(0.12, 200 + take) * fall(0.12, 0.004 + 0.003 * hard), high(3200), low(5500 + 4500 * hard))
    grit /= 3.2 * np.sqrt((grit[:110] ** 2).mean())
    sound = np.tanh((1.5 + 2 * hard) * shape(pulse, high(900))) + (0.1 + 0.3 * hard) * grit
    # Slate and frame answer below, too short for a pitch.
    table = ((412, 0.5, 0.035), (655, 0.6, 0.03), (1040, 0.7, 0.022), (1630, 0.6, 0.014))
    sound += 0.12 * strike_with(touch * 2, modes(0.12, [(hz * dice.uniform(0.97, 1.03), g, t) for hz, g, t in table]))
    # The nearest walls, each a duller copy, then the rest of the room.
    dull = shape(sound, low(4200))
    for at, gain in ((0.0011, 0.36), (0.0024, 0.25), (0.0043, 0.15), (0.0071, 0.08), (0.0113, 0.045), (0.0165, 0.025)):
        add(sound, dull * dice.choice((-1, 1)), at * dice.uniform(0.85, 1.15), gain)
    room = shape(noise(0.12, 300 + take) * fall(0.12, 0.055) * swell(0.12, 0.003), high(700), low(4500))
    return sound + 0.006 * room / room.std()


def crack(take):
    """The rack bursts: the blow runs through it within some ten milliseconds, then the balls part and meet again."""
    dice = np.random.default_rng(900 + take)
    sound = silence(0.3)
    add(sound, shape(ball(SPEEDS[-1], take), low(12000)), 0)
    for i in range(14):
        at = dice.uniform(0.0012, 0.011) if i < 6 else 0.012 + dice.exponential(0.035)
        speed = max(6 * np.exp(-at / 0.05) * dice.uniform(0.35, 1), 0.3)
        click = ball(speed, int(dice.integers(1, 40)))
        add(sound, click / np.abs(click).max(), at, (speed / SPEEDS[-1]) ** 0.6)
    deep = modes(0.3, [(150, 0.6, 0.12), (262, 0.6, 0.1), (430, 0.5, 0.07)])
    add(sound, strike_with(0.001, deep), 0.001, 0.35)
    return np.tanh(1.7 * sound / np.abs(sound).max())


def cushion(hard):
    """Rubber gives way for 3 to 5 ms and thuds; the rail's wood and the slapped cloth are what a phone can play."""
    seconds = 0.16
    rubber = thump(seconds, 118, 0.11, drop=0.5) + 0.6 * thump(seconds, 205, 0.085, drop=0.3)
    wood = modes(seconds, [(345, 1, 0.06), (520, 1, 0.05), (735, 0.9, 0.042), (1090, 0.55, 0.028)])
    slap = shape(noise(seconds, 41) * fall(seconds, 0.016), high(700), low(1500 + 1500 * hard))
    both = 0.42 * strike_with(0.0023 - 0.0011 * hard, rubber)
    both += (0.6 + 0.3 * hard) * strike_with(0.0011 - 0.0005 * hard, wood)
    both += (0.3 + 0.45 * hard) * slap / np.abs(slap).max()
    return np.tanh(1.6 * both / np.abs(both).max())


def pocket():
    """A ball on the lined back of the hole, its way down, and the landing on the runner."""
    sound = silence(0.25)
    knock = modes(0.2, [(188, 0.4, 0.09), (318, 1, 0.075), (540, 1, 0.06), (865, 0.8, 0.045), (1420, 0.45, 0.025)])
    add(sound, strike_with(0.0007, knock), 0)
    leather = shape(noise(0.2, 61) * fall(0.2, 0.02), high(700), low(2600))
    add(sound, leather / np.abs(leather).max(), 0, 0.7)
    rub = shape(noise(0.12, 62), high(350), low(1500)) * np.sin(np.pi * times(0.12) / 0.12) ** 2
    add(sound, rub / np.abs(rub).max(), 0.012, 0.14)
    for at, gain, pitch in ((0.078, 0.55, 1.0), (0.131, 0.28, 1.13), (0.166, 0.13, 1.21)):
        runner = ((232, 0.8, 0.07), (455, 1, 0.05), (790, 0.8, 0.036), (1310, 0.4, 0.02))
        add(sound, strike_with(0.0008, modes(0.1, [(hz * pitch, g, t) for hz, g, t in runner])), at, gain)
    return np.tanh(1.8 * sound / np.abs(sound).max())


def strike(power):
    """Leather gives way for a millisecond, so nothing rings above 3 kHz; the shaft answers with its bends."""
    seconds = 0.15
    tip = shape(noise(seconds, 71) * fall(seconds, 0.007), high(600), low(1700 + 1500 * power))
    bends = ((285, 0.45, 0.05), (640, 0.8, 0.04), (1120, 1, 0.028), (1790, 0.6, 0.018), (2600, 0.25 + power / 5, 0.01))
    sound = strike_with(0.00075 - 0.0003 * power, modes(seconds, bends))
    sound += 0.45 * (1 + power) * tip / np.abs(tip).max()
    return np.tanh(2 * sound / np.abs(sound).max())


def blow(make, *how):
    return lambda: finish(make(*how), peak=PEAK)


SOUNDS = {
    f"AudioClip/ballHit {strength}{name}": blow(ball, speed, take)
    for strength, speed in enumerate(SPEEDS, 1)
    for take, name in enumerate(TAKES, 1)
}
SOUNDS |= {f"AudioClip/ballBreak {name}": blow(crack, take) for take, name in enumerate(TAKES, 1)}
SOUNDS |= {f"AudioClip/cushionHit {strength}": blow(cushion, hard) for strength, hard in ((1, 0.1), (2, 0.5), (3, 1))}
SOUNDS |= {
    "AudioClip/strike soft": blow(strike, 0.2),
    "AudioClip/strike hard": blow(strike, 1),
    "PocketOriginal/pocket/pocketHit": blow(pocket),
}

if __name__ == "__main__":
    write_all(SOUNDS, sys.argv[1:])
