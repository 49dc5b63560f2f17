"""What the home plays when it opens: everyone who plays in the rooms comes by once. D, 14 bars and an ending."""

import numpy as np

from band import Band
from drums import ride
from harmony import melody
from patterns import brushes, comp, hold, two_feel, walking
from synth import RATE
from voices import electric_piano, flugelhorn, pizzicato, trombones, upright_bass, vibraphone, warm_strings

ARRIVAL = "D69 | Bm9 | Gmaj9 | A9sus"
THEME = "D69 F#7 | Bm9 | Gmaj9 | A9sus A13 | Em9 | A13 | F#m7 B7b9 | Em9 A9sus"
ENDING = "Gmaj9 Gm6 | D69"

KNOCK = "A5/.5 B5/.5 D6!/1 -/2 | F#5/.5 A5/.5 B5!/1 -/2 | D5/.5 F#5/.5 A5!/1 B5/2 | A5/.5 G5/.5 E5/1 -/1 A4/1"
TUNE = """D5/1 F#5/.5 A5/.5 A#5!/1.5 C#5/.5 | D5/.5 F#5/.5 B5!/1.5 A5/.5 F#5/1 | D5/1 F#5/.5 A5/.5 B5!/2
 | A5/1.5 E5/.5 G5/1 F#5/1 | G5!/1 E5/.5 D5/.5 B4/1 D5/1 | C#5/1 E5/.5 F#5/.5 G5/2
 | A5!/1 F#5/.5 E5/.5 D#5/1 F#5/1 | G5/1 B5/.5 A5/.5 E5/1 G5/1"""
LAST = "F#5/1 A5/.5 B5/.5 Bb5/1 G5/1 | A5/4"

KEYS = [[(0, 1.4, 0), (2.5, 0.9, 0.04)], [(0.5, 0.5, 0), (2, 1.5, 0)]]


def play():
    band = Band(tempo=108, bars=14, swing=0.58, seed=83, tail=3.5)
    bells = band.part(pan=0.2, level=0, room=0.35)
    keys = band.part(pan=-0.25, level=-6, room=0.25)
    horn = band.part(pan=0.05, level=0, room=0.32, late=0.015)
    low_horns = band.part(pan=-0.35, level=-8, room=0.35)
    plucked = band.part(pan=0.5, level=-7, room=0.35)
    pad = band.part(level=-10, room=0.4)
    bass = band.part(level=-4, room=0.08)
    drums = band.part(pan=0.1, level=-8, room=0.22)

    bells.line(vibraphone, melody(KNOCK, 4), 0.6, legato=1.6)
    comp(keys, electric_piano, ARRIVAL, KEYS, 0, 0.42)
    two_feel(bass, upright_bass, ARRIVAL, 0, 0.55)
    brushes(drums, 4, 0, 0.36)

    horn.line(flugelhorn, melody(TUNE, 4), 0.52, start=16)
    hold(low_horns, trombones, THEME, 16, 0.42, lowest=50, highest=64)
    comp(keys, electric_piano, THEME, KEYS, 16, 0.45)
    comp(plucked, pizzicato, THEME, [[(1, 0.4, 0), (1.5, 0.3, -0.1), (3, 0.4, 0)]], 16, 0.5, lowest=62, highest=78)
    walking(bass, upright_bass, THEME, 16, 0.6)
    brushes(drums, 8, 16, 0.44)

    for part, voice, up in ((horn, flugelhorn, 0), (bells, vibraphone, 0), (low_horns, trombones, -12)):
        part.line(voice, melody(LAST, 4), 0.55, start=48, up=up)
    hold(keys, electric_piano, ENDING, 48, 0.5, spread=0.06, legato=1.3)
    hold(pad, warm_strings, ENDING, 48, 0.6, lowest=54, highest=72)
    two_feel(bass, upright_bass, "Gmaj9 Gm6", 48, 0.6)
    bass.play(upright_bass, 38, 52, 5, 0.65)
    brushes(drums, 1, 48, 0.42)
    drums.hit(ride, 52, 0.7)
    for i, number in enumerate((74, 76, 78, 81, 83, 86)):  # the scale of all signals in the game, once upwards
        bells.play(vibraphone, number, 53 + i / 3, 4, 0.42 + 0.03 * i)
    sound = band.mix(room_seconds=1.5)
    return sound * ending(band)


def ending(band):
    """The last chord dies by itself; only its very end is taken away."""
    t = np.arange(band.count)[::-1] / (1.2 * RATE)
    return np.clip(t, 0, 1) ** 1.5
