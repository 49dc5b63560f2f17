"""What all sounds are made of: damped tones, noise, filters, and the writing of files.

Filters work on the whole clip at once, through its spectrum, with the phase of a real (causal) filter: an attack stays
where it is and nothing rings before it.
"""

import os
import subprocess
import tempfile
import wave

import numpy as np

RATE = 44100
ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "assets")
PEAK = 10 ** (-6 / 20)


def below(decibels):
    """The peak of a sound that is heard often, or that says little."""
    return PEAK * 10 ** (-decibels / 20)


def times(seconds):
    return np.arange(int(round(seconds * RATE))) / RATE


def silence(seconds):
    return np.zeros(int(round(seconds * RATE)))


def modes(seconds, partials):
    """Sum of damped sines. Each partial: hertz, amplitude, seconds until it has sunk to a thousandth."""
    t = times(seconds)
    return sum(a * np.sin(2 * np.pi * hz * t) * np.exp(-6.908 * t / fall) for hz, a, fall in partials)


def thump(seconds, hertz, to_thousandth, drop=0.12):
    """A soft body that gives way: its tone sinks a little while it dies away."""
    t = times(seconds)
    phase = 2 * np.pi * hertz * (t + drop * 0.02 * (1 - np.exp(-t / 0.02)))
    return np.sin(phase) * np.exp(-6.908 * t / to_thousandth)


def noise(seconds, seed):
    return np.random.default_rng(seed).standard_normal(int(round(seconds * RATE)))


def fall(seconds, to_thousandth):
    return np.exp(-6.908 * times(seconds) / to_thousandth)


def swell(seconds, rise):
    """0 to 1 over `rise` seconds, without a corner at either end."""
    return 0.5 - 0.5 * np.cos(np.pi * np.clip(times(seconds) / rise, 0, 1))


# --- filters ------------------------------------------------------------------------------------------------


def low(hz, q=0.707):
    return lambda f: 1 / (1 + 1j * f / hz / q - (f / hz) ** 2)


def high(hz, q=0.707):
    return lambda f: -((f / hz) ** 2) / (1 + 1j * f / hz / q - (f / hz) ** 2)


def bell(hz, q, decibels):
    gain = 10 ** (decibels / 40)
    return lambda f: (1 + 1j * f / hz * gain / q - (f / hz) ** 2) / (1 + 1j * f / hz / gain / q - (f / hz) ** 2)


def length_for_filters(count):
    """The next length without large prime factors, which make the filters of a long piece ten times slower."""
    pieces = int(round(count / 8192))
    while largest_prime(pieces) > 41:
        pieces += 1
    return pieces * 8192


def largest_prime(number):
    for factor in range(2, int(number**0.5) + 1):
        if number % factor == 0:
            return largest_prime(number // factor)
    return number


def shape(samples, *responses, loops=False):
    """Sends samples (along the last axis) through filters. A loop's end runs on into its beginning."""
    count = samples.shape[-1]
    size = count if loops else count + RATE // 4
    if size > 1 << 20 and not loops:
        size = length_for_filters(size + 8192)
    spectrum = np.fft.rfft(samples, size)
    f = np.fft.rfftfreq(size, 1 / RATE)
    for response in responses:
        spectrum = spectrum * response(f)
    return np.fft.irfft(spectrum, size)[..., :count]


# --- joining ------------------------------------------------------------------------------------------------


def add(target, samples, at, gain=1.0):
    """Lays samples into target from second `at` on; what would reach beyond the end is left out."""
    start = int(round(at * RATE))
    count = max(min(len(samples), len(target) - start), 0)
    target[start : start + count] += gain * samples[:count]


def strike_with(touch, samples):
    """A blow is not a needle: the seconds for which two bodies touch round the attack and take the heights away."""
    return shape(samples, low(0.8 / touch, 0.6))


# --- files --------------------------------------------------------------------------------------------------


def finish(samples, fade=0.25, starts_at_attack=True, peak=PEAK):
    """Starts at the attack and ends in silence: the last part of the clip fades out."""
    samples = shape(samples, high(45))
    loud = np.abs(samples)
    samples = samples[np.argmax(loud > 0.01 * loud.max()) if starts_at_attack else 0 :].copy()
    tail = max(int(len(samples) * fade), 1)
    samples[-tail:] *= 0.5 + 0.5 * np.cos(np.pi * np.arange(1, tail + 1) / tail)
    return samples * (peak / np.abs(samples).max())


def save(path, samples):
    """Effects: 16 bits, one channel. Long ones are packed."""
    if len(samples) > 1.5 * RATE:
        return save_packed(path, samples)
    full = os.path.join(ASSETS, path + ".wav")
    os.makedirs(os.path.dirname(full), exist_ok=True)
    with wave.open(full, "wb") as file:
        file.setnchannels(1)
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes(np.round(samples * 32767).astype("<i2").tobytes())


def save_packed(path, samples, quality=5):
    """Ogg Vorbis; samples are (count) or (2, count)."""
    full = os.path.join(ASSETS, path + ".ogg")
    os.makedirs(os.path.dirname(full), exist_ok=True)
    channels = 1 if samples.ndim == 1 else len(samples)
    raw = ["-t", "f32", "-r", str(RATE), "-c", str(channels), "-"]
    subprocess.run(
        ["sox", "-R", "-D", *raw, "-C", str(quality), full], input=samples.T.astype("<f4").tobytes(), check=True
    )


def load(full):
    """Any sound file as (channels, count)."""
    kind = subprocess.run(["soxi", "-c", full], capture_output=True, check=True).stdout
    # Not through a pipe: on a busy machine each of its small pieces would wait for its turn.
    with tempfile.NamedTemporaryFile(suffix=".f32") as raw:
        subprocess.run(["sox", full, "-t", "f32", "-r", str(RATE), raw.name], check=True)
        return np.fromfile(raw.name, "<f4").astype(float).reshape(-1, int(kind)).T


def write_all(sounds, wanted):
    """Makes the sounds whose path holds one of the wanted words, or all of them."""
    for path, make in sounds.items():
        if not wanted or any(word.lower() in path.lower() for word in wanted):
            save(path, make())
            print(path)
