"""A band in a room: who plays when, where they sit, how the room answers, and how loud it all is.

A loop is written on a ring: what sounds beyond the end goes on at the beginning, notes and echoes alike, just as if the
second of two rounds had been kept.
"""

import numpy as np

from harmony import hertz
from meters import in_the_way, loudness
from synth import RATE, bell, high, length_for_filters, low, shape

LOUDNESS = -20  # LUFS
BALLS = -38  # dB that music may reach between 2 and 5 kHz, where balls click
LEAD = 0.03  # seconds before the first beat, so that the seam lies where all is quiet


class Band:
    def __init__(self, tempo, bars, beats=4, swing=0.5, seed=1, tail=None):
        """`swing` is where the second eighth falls: 0.5 is straight, 0.67 a shuffle. A piece with a `tail` of some
        seconds ends; without one it loops."""
        self.beats, self.bars, self.swing = beats, bars, swing
        self.loops = tail is None
        count = (bars * beats * 60 / tempo + (tail or 0)) * RATE
        # No ear tells 92 beats a minute from 92.1.
        self.count = length_for_filters(count) if self.loops else int(round(count))
        self.beat = 60 / tempo * self.count / count
        self.dice = np.random.default_rng(seed)
        self.parts = []

    def part(self, pan=0.0, level=0.0, room=0.2, late=0.0, loose=0.006):
        """`level` is how loud this player is heard beside the others, in decibels, whatever the instrument. `late`
        moves a player behind the beat, `loose` is how far (in seconds) the hands stray."""
        made = Part(self, pan, level, room, late, loose)
        self.parts.append(made)
        return made

    def second(self, beat):
        whole, part = divmod(beat, 1)
        part = part * 2 * self.swing if part < 0.5 else self.swing + (part - 0.5) * 2 * (1 - self.swing)
        return (whole + part) * self.beat + LEAD

    def mix(self, room_seconds, room_colour=2600):
        """Everyone together, mastered: two channels."""
        dry, sent = np.zeros((2, self.count)), np.zeros((2, self.count))
        for part in self.parts:
            sound = part.placed()
            dry += sound
            sent += part.room * sound
        answer = room(room_seconds, room_colour)
        size = self.count if self.loops else self.count + answer.shape[1]
        wet = np.fft.irfft(np.fft.rfft(sent, size) * np.fft.rfft(answer, size), size)[:, : self.count]
        return master(dry + wet, self.loops)


class Part:
    def __init__(self, band, pan, level, room, late, loose):
        self.band, self.pan, self.level, self.room, self.late, self.loose = band, pan, level, room, late, loose
        self.tremolo = None
        self.sound = np.zeros(band.count)

    def put(self, samples, beat):
        band = self.band
        at = band.second(beat) + self.late + band.dice.normal(0, self.loose)
        start = int(round(at * RATE))
        if not band.loops:
            start = max(start, 0)
            samples = samples[: max(band.count - start, 0)]
        places = (start + np.arange(len(samples))) % band.count
        self.sound[places] += samples

    def play(self, voice, number, beat, length, strength):
        """A note; numbers as on a keyboard, 69 is A4."""
        held = band_seconds(self.band, beat, length)
        self.put(voice(hertz(number), held, strength + self.band.dice.normal(0, 0.035)), beat)

    def line(self, voice, notes, strength=0.6, legato=0.95, start=0, up=0):
        """A melody; phrases rise a little in strength towards their high notes."""
        for beat, length, number, accent in notes:
            lift = 0.006 * (number - 67)
            self.play(voice, number + up, start + beat, length * legato, strength + accent + lift)

    def chord(self, voice, numbers, beat, length, strength, spread=0.0):
        """`spread` in beats between the notes, upwards, or downwards when negative."""
        order = list(numbers) if spread >= 0 else list(reversed(numbers))
        for i, number in enumerate(order):
            self.play(voice, number, beat + i * abs(spread), length, strength * (1 if i else 0.92))

    def hit(self, drum, beat, strength):
        strength = min(max(strength + self.band.dice.normal(0, 0.05), 0.08), 1)
        self.put(drum(strength, int(self.band.dice.integers(4))), beat)

    def placed(self):
        sound = self.sound * 10 ** ((LOUDNESS + self.level - loudness(self.sound)) / 20)
        left, right = np.cos((self.pan + 1) * np.pi / 4), np.sin((self.pan + 1) * np.pi / 4)
        if not self.tremolo:
            return np.stack([left * sound, right * sound])
        # Whole swings in a round, or the seam would be heard.
        rate, depth, across = self.tremolo
        swings = round(rate * self.band.count / RATE)
        wave = 2 * np.pi * swings * np.arange(self.band.count) / self.band.count
        return np.stack(
            [left * sound * (1 + depth * np.sin(wave)), right * sound * (1 + depth * np.sin(wave + np.pi * across))]
        )


def band_seconds(band, beat, length):
    return band.second(beat + length) - band.second(beat)


def room(seconds, colour):
    """Echoes of a room: some single walls first, then more and more, the heights dying first."""
    dice = np.random.default_rng(4)
    count = int(seconds * 1.1 * RATE)
    t = np.arange(count) / RATE
    answer = np.zeros((2, count))
    for top, life in ((colour, 1.0), (colour * 0.35, 1.15)):
        late = dice.standard_normal((2, count)) * np.exp(-6.908 * t / (seconds * life))
        late *= 1 - np.exp(-t / 0.012)
        answer += shape(late, high(160), low(top))
    # As loud as the sound that is sent in, where most of the music lies.
    f = np.fft.rfftfreq(count, 1 / RATE)
    answer /= np.sqrt((np.abs(np.fft.rfft(answer)[:, (f > 250) & (f < 1200)]) ** 2).mean())
    for ear in range(2):
        for _ in range(9):
            at = dice.uniform(0.007, 0.055)
            answer[ear, int(at * RATE)] += dice.choice((-1, 1)) * 0.35 * np.exp(-at / 0.03)
    answer = np.pad(answer, ((0, 0), (int(0.009 * RATE), 0)))
    return shape(answer, high(140), low(colour * 1.5))


def master(sound, loops):
    """Sets the loudness, rounds the highest peaks, and leaves the balls their place between 2 and 5 kHz."""
    sound = shape(sound, high(42), bell(105, 0.8, -3), low(10500, 0.6), loops=loops)
    for _ in range(3):
        sound = sound * 10 ** ((LOUDNESS - loudness(sound)) / 20)
        if (too_much := in_the_way(sound) - BALLS) > 0:
            sound = shape(sound, bell(3200, 0.8, -1.15 * too_much), loops=loops)
        top = 0.6
        over = np.abs(sound) > top * 0.6
        soft = top * (0.6 + 0.4 * np.tanh((np.abs(sound) / top - 0.6) / 0.4))
        sound = np.where(over, np.sign(sound) * soft, sound)
    return sound
