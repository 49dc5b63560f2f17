"""Sounds of the celebrations over the table, each as long as its film and on its blows.

    /usr/bin/python3 art/sound/celebrations.py [words of the wanted paths]
"""

import sys

import numpy as np

from band import Band, room
from blows import ball, strike
from drums import brush_tap, shaker, tom
from harmony import melody
from signals import marimba
from synth import RATE, add, bell, fall, finish, high, low, noise, shape, silence, strike_with, swell, thump, times
from synth import write_all
from trays import rumble
from voices import steel_guitar, trombones, upright_bass, wind

FILM = 6.25
POP, AWAY = 0.05, 5.6  # the mascot springs up, and shrinks away at the end


def heard(sound, seconds=0.9, wet=0.25):
    """In a hall, and exactly as long as the film."""
    answer = room(seconds, 3500)[0]
    size = len(sound) + len(answer)
    echo = np.fft.irfft(np.fft.rfft(sound, size) * np.fft.rfft(answer, size), size)[: len(sound)]
    return finish(sound + wet * echo, fade=0.06, starts_at_attack=False)


def boom(seconds, hertz, seed, bright=2600):
    """A blow that shakes the picture."""
    air = shape(noise(seconds, seed) * fall(seconds, seconds * 0.6), high(90), low(bright), low(bright * 1.5))
    body = np.tanh(2.5 * (thump(seconds, hertz, seconds * 0.7, drop=1.2) + 0.6 * thump(seconds, hertz * 2.7, 0.3)))
    return 0.45 * shape(body, high(60)) + 1.2 * air / np.abs(air).max()


def whoosh(seconds, seed, centre, bright=2400):
    t = times(seconds)
    air = shape(noise(seconds, seed), high(260), low(bright))
    return air / np.abs(air).max() * np.exp(-(((t - centre) / (0.32 * seconds)) ** 2)) * swell(seconds, 0.02)


def spring(up):
    """The mascot's own sound: a bubble that opens, or closes."""
    t = times(0.3)
    pitch = 240 + 520 * (t / 0.3 if up else 1 - t / 0.3) ** 1.4
    return np.sin(2 * np.pi * np.cumsum(pitch) / RATE) * fall(0.3, 0.32) * swell(0.3, 0.006)


def mascot():
    sound = silence(FILM)
    add(sound, spring(True), POP, 0.4)
    add(sound, spring(False), AWAY, 0.3)
    return sound


def supercar():
    """It comes, shifts up, is there at 2.38 s, and sinks in pitch as it leaves."""
    t = times(FILM)
    way = 3.4 * (t - 2.38)  # metres along the stage, seen from two metres aside; sped up for the ear
    speed = way / np.sqrt(way**2 + 4)
    gears = 150 + 62 * np.mod(t + 0.35, 1.35) + 34 * np.floor((t + 0.35) / 1.35)
    firing = gears * (1 - 0.16 * speed)
    phase = 2 * np.pi * np.cumsum(firing) / RATE
    near = 1 / np.sqrt(1 + (way / 2.2) ** 2)
    engine = sum(
        a * np.sin(k * phase + k * k) for k, a in ((0.5, 0.5), (1, 1), (1.5, 0.45), (2, 0.7), (3, 0.45), (4, 0.3))
    )
    engine = np.tanh(1.7 * engine * (1 + 0.25 * np.sin(phase / 4)))
    rough = shape(noise(FILM, 200), high(300), low(1900)) * (0.6 + 0.4 * np.sin(phase))
    dull = shape(engine + 0.25 * rough, low(700))
    sound = (near * (engine + 0.35 * rough) + (1 - near) * dull) * (0.12 + 0.88 * near**1.3)
    sound = shape(sound, bell(420, 1, 4), low(3800))
    add(sound, boom(0.9, 62, 201), 2.38, 1.5)
    add(sound, whoosh(1.4, 202, 0.5), 2.1, 0.9)
    return heard(sound * np.clip((FILM - t) / 1.4, 0, 1), wet=0.15)


def pool_shot():
    """Stroke at 1.62 s, the rack breaks at 3.01 s, and the balls knock about until they rest."""
    sound = mascot()
    add(sound, strike(1), 1.62, 0.65)
    add(sound, rumble(1.35, 210, 8, heights=700) * swell(1.35, 0.2), 1.68, 0.14)
    add(sound, boom(0.5, 95, 211), 3.01, 0.7)
    dice = np.random.default_rng(212)
    for i in range(22):
        at = 3.01 + (0 if i == 0 else dice.exponential(0.22))
        hard = max(1 - (at - 3.01) / 1.5, 0.08)
        click = ball(7 * hard, take=i)
        add(sound, click / np.abs(click).max(), min(at, 4.6), 1.1 * hard if i else 1.6)
    for at, note in ((4.3, "D5"), (4.42, "F#5"), (4.54, "A5"), (4.66, "D6")):
        add(sound, marimba(note, 1.0, ring=0.8), at, 0.4)
    return heard(sound)


def fire_attack():
    """A flame is lit at 1.1 s, flies, and strikes at 2.93 s."""
    sound = mascot()
    t = times(1.9)
    flame = shape(noise(1.9, 230), high(130), low(1500)) * (0.7 + 0.5 * np.abs(shape(noise(1.9, 231), low(28)) * 30))
    add(sound, whoosh(0.5, 232, 0.12), 1.08, 0.7)
    add(sound, flame / np.abs(flame).max() * (0.25 + 0.75 * (t / 1.9) ** 2) * swell(1.9, 0.15), 1.1, 1.7)
    add(sound, boom(1.6, 52, 233, bright=3200), 2.93, 1.5)
    dice = np.random.default_rng(234)
    for i in range(60):
        spark = shape(noise(0.02, 240 + i) * fall(0.02, 0.008), high(900), low(5000))
        add(sound, spark, 3.1 + dice.exponential(0.55), 0.3 * dice.uniform(0.2, 1))
    return heard(sound, 1.3)


def noob():
    """The banner snaps open at 1.2 s; two trombones say what they think of it."""
    sound = mascot()
    add(sound, whoosh(0.5, 250, 0.3), 0.72, 0.5)
    add(sound, boom(0.4, 120, 251), 1.2, 1.3)
    for at, hertz, held in ((1.75, 293.7, 0.38), (2.25, 277.2, 0.38), (2.75, 261.6, 0.38), (3.25, 246.9, 1.5)):
        note = trombones(hertz, held, 0.9)
        if held > 1:  # the last one laughs
            t = np.arange(len(note)) / RATE
            note = note * (0.65 + 0.35 * np.sin(2 * np.pi * 5.5 * t))
        add(sound, note, at, 0.3)
    return heard(sound)


def pan_flute(f, held, strength):
    """More air than tone."""
    tone = wind(f, held, strength, 0.03, 380, 12, 8)
    air = shape(noise(len(tone) / RATE, 9), bell(f * 2, 3, 12), high(f), low(4000))[: len(tone)]
    return tone + 0.03 * air * np.minimum(np.abs(tone) * 3, 1)


def peru_dance():
    """A small dance for pan flute, strummed strings and drum, 102 beats a minute, as the mascot steps."""
    band = Band(tempo=102, bars=5, beats=2, seed=260, tail=FILM - 10 * 60 / 102)
    flute = band.part(level=0, room=0.25)
    strings = band.part(level=-7, room=0.15)
    bass = band.part(level=-7, room=0.1)
    drums = band.part(level=-7, room=0.2)
    tune = "A4/.5 C5/.25 D5/.25 E5!/.5 E5/.5 | G5/.5 E5/.25 D5/.25 E5!/1 | C5/.5 D5/.25 E5/.25 G5!/.5 E5/.5"
    flute.line(pan_flute, melody(tune + " | D5/.5 C5/.25 A4/.25 C5/.5 D5/.5 | A4!/2", 2), 0.75, legato=0.85)
    chords = ((57, 60, 64, 69), (60, 64, 67, 72), (60, 64, 67, 72), (55, 59, 62, 67), (57, 60, 64, 69))
    for bar, notes in enumerate(chords):
        bass.play(upright_bass, notes[0] - 12, 2 * bar, 0.9, 0.7)
        for beat in (0, 1):
            drums.hit(tom, 2 * bar + beat, 0.75 - 0.2 * beat)
            for at, more in ((0, 0.1), (0.5, -0.1), (0.75, 0)):
                strings.chord(steel_guitar, [n + 12 for n in notes], 2 * bar + beat + at, 0.3, 0.55 + more, 0.02)
                drums.hit(shaker, 2 * bar + beat + at, 0.5 + more)
        drums.hit(brush_tap, 2 * bar + 1.5, 0.4)
    return finish(band.mix(0.9).mean(0), fade=0.1, starts_at_attack=False)


def fireworks():
    """Seven bursts, 0.48 s apart, each with its own crackle."""
    sound = silence(4.5)
    dice = np.random.default_rng(270)
    for burst in range(7):
        at = 0.16 + 0.48 * burst
        add(sound, boom(0.7, dice.uniform(58, 92), 271 + burst, bright=2200), at, dice.uniform(0.75, 1))
        for i in range(26):
            spark = shape(noise(0.015, 300 + 30 * burst + i) * fall(0.015, 0.006), high(1500), low(7000))
            add(sound, spark, at + 0.12 + dice.exponential(0.3), 0.16 * dice.uniform(0.2, 1))
    add(sound, whoosh(0.2, 280, 0.14), 0, 0.25)
    return heard(sound, 1.6, wet=0.3)


def rainbow():
    """Up and down the scale like a hand over a harp, turning with the ribbon."""
    sound = silence(4.5)
    scale = [f"{note}{octave}" for octave in (4, 5, 6) for note in ("D", "E", "F#", "A", "B")]
    order = list(range(15)) + list(range(13, 3, -1)) + list(range(5, 15)) + [14]
    at = 0.0
    for i, step in enumerate(order):
        add(sound, marimba(scale[step], 1.6, ring=1.4), at, 0.45 + 0.2 * step / 15)
        at += 0.07 + 0.035 * abs(np.sin(i / 5))
    return heard(sound, 1.8, wet=0.5)


def stars():
    """Small bells fall out of the air, fewer and fewer."""
    sound = silence(4.5)
    dice = np.random.default_rng(290)
    scale = [f"{note}{octave}" for octave in (5, 6) for note in ("D", "E", "F#", "A", "B")]
    for i in range(44):
        at = 0 if i == 0 else 3.3 * dice.random() ** 1.3
        add(sound, marimba(scale[dice.integers(10)], 1.2, ring=1.0), at, dice.uniform(0.15, 0.6) * (1 - at / 4.5))
    add(sound, strike_with(0.002, whoosh(1.0, 291, 0.3)), 0, 0.2)
    return heard(sound, 1.8, wet=0.5)


SOUNDS = {
    "VRXCinematicsV2/sfx_supercar_roar": supercar,
    "VRXCinematicsV2/sfx_black_poolshot": pool_shot,
    "VRXCinematicsV2/sfx_black_fire": fire_attack,
    "VRXCinematicsV2/sfx_black_noob": noob,
    "VRXCinematicsV2/sfx_black_peru_dance": peru_dance,
    "VRXProgrammedCelebrationsV1/sfx_fireworks": fireworks,
    "VRXProgrammedCelebrationsV1/sfx_rainbow": rainbow,
    "VRXProgrammedCelebrationsV1/sfx_stars": stars,
}

if __name__ == "__main__":
    write_all(SOUNDS, sys.argv[1:])
