"""What a script has in place of ears."""

import numpy as np

from synth import RATE, high, low, shape


def decibels(value):
    return 20 * np.log10(np.maximum(value, 1e-9))


def ear(f):
    """The weighting of broadcasters' loudness meters (their two filters are defined at 48 kHz)."""
    z = np.exp(-2j * np.pi * f / 48000)
    head = (1.53512485958697 - 2.69169618940638 * z + 1.19839281085285 * z * z) / (
        1 - 1.69065929318241 * z + 0.73248077421585 * z * z
    )
    return head * (1 - z) ** 2 / (1 - 1.99004745483398 * z + 0.99007225036621 * z * z)


def blocks(sound, every=0.1):
    """Power of 0.4 s as it is heard, ten times a second unless told."""
    sound = np.atleast_2d(sound)
    block, step = int(0.4 * RATE), int(every * RATE)
    sound = np.pad(sound, ((0, 0), (0, max(block - sound.shape[1], 0))))
    weight = np.abs(ear(np.fft.rfftfreq(block, 1 / RATE))) ** 2 * 2 / block**2
    found = [
        (np.abs(np.fft.rfft(sound[:, start : start + block])) ** 2 * weight).sum()
        for start in range(0, sound.shape[1] - block + 1, step)
    ]
    return np.array(found)


def loudness(sound, every=0.1):
    """LUFS of a whole piece; its quiet moments are left out."""
    power = blocks(sound, every)
    power = power[power > 10 ** ((-70 + 0.691) / 10)]
    if not len(power):
        return -np.inf
    return -0.691 + 10 * np.log10(power[power > 0.1 * power.mean()].mean())


def loudest(sound):
    """LUFS of the loudest 0.4 s: how loud a short sound is."""
    return -0.691 + 10 * np.log10(max(blocks(sound).max(), 1e-12))


def on_a_phone(sound):
    """Through a speaker as small as a fingernail: what lies under 600 Hz is lost by 12 dB an octave."""
    return shape(sound, high(600))


def brightness(sound):
    """The spectrum's centre, in hertz."""
    power = np.abs(np.fft.rfft(sound)) ** 2
    return (np.fft.rfftfreq(len(sound), 1 / RATE) * power).sum() / power.sum()


def share(sound, lowest, highest):
    """Of a sound's energy, what lies between two frequencies."""
    power = np.abs(np.fft.rfft(sound)) ** 2
    f = np.fft.rfftfreq(len(sound), 1 / RATE)
    return power[(f >= lowest) & (f < highest)].sum() / power.sum()


def in_the_way(sound):
    """The level (dB) between 2 and 5 kHz that is passed one time in twenty, in hundredths of a second."""
    between = shape(sound.mean(0), high(2000), high(2000), low(5000), low(5000))
    pieces = between[: len(between) // 441 * 441].reshape(-1, 441)
    return decibels(np.percentile(np.sqrt((pieces**2).mean(1)), 95))
