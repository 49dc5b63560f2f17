"""Villa Billiard: a waltz for plucked strings and piano, the garden doors open. A minor and C, 48 bars."""

from band import Band
from harmony import chords, melody, voicings
from patterns import hold
from voices import nylon_guitar, piano, pizzicato, upright_bass, warm_strings

THEME = """Am | Am/G | Fmaj7 | E7 | Am | Dm | E7 | E7
 | Am | A7 | Dm | Dm6 | Am/E | E7 | Am | E7"""
GARDEN = """C | G7/B | C | C7 | F | Fm6 | C/G | A7
 | Dm7 | G7 | C | Am | Dm6 | E7 | Am | E7"""

TUNE = """E5!/2 D5/.5 C5/.5 | B4/1 C5/1 A4/1 | A4/1.5 B4/.5 C5/1 | B4/2 -/1
 | C5/1 E5/1 A5!/1 | F5/2 E5/.5 D5/.5 | E5/1 D5/1 B4/1 | G#4/2 -/1
 | E5!/2 D5/.5 C5/.5 | C#5/1 E5/1 G5/1 | F5!/1.5 E5/.5 D5/1 | B4/1 D5/1 F5/1
 | E5/1 C5/1 A4/1 | B4/1 D5/.5 C5/.5 B4/1 | A4/2 -/1 | -/1 G#4~/1 B4~/1"""
GARDEN_TUNE = """G5!/2 E5/1 | F5/1 D5/1 B4/1 | C5/1 E5/1 G5/1 | Bb5!/2 G5/1
 | A5/1.5 G5/.5 F5/1 | Ab5!/1 F5/1 D5/1 | E5/1 G5/1 C6!/1 | C#6/2 A5/1
 | A5/1 F5/1 D5/1 | B4/1 D5/1 F5/1 | E5/1.5 D5/.5 C5/1 | E5/2 C5/1
 | D5/1 F5/1 B5!/1 | G#5/2 E5/1 | A5/1 E5/1 C5/1 | B4/1 G#4/1 E4/1"""


def waltz(low, middle, voice, line, start, strength):
    """One, and a light two-three; the two comes a little early, as in old ballrooms."""
    for (beat, _, chord), (_, _, notes) in zip(chords(line, 3), voicings(line, 3, 52, 69, rootless=False)):
        root = next(n for n in range(33, 45) if n % 12 == chord.bass)
        low.play(upright_bass, root, start + beat, 1.6, strength + 0.15)
        middle.chord(voice, notes, start + beat + 0.95, 0.5, strength, 0.02)
        middle.chord(voice, notes, start + beat + 2, 0.5, strength - 0.06, 0.02)


def ripple(part, line, start, strength):
    """Broken chords up and down in quavers."""
    for beat, _, notes in voicings(line, 3, 57, 74, rootless=False):
        order = (notes + [notes[0] + 12] + notes[::-1])[:6]
        for i, number in enumerate(order):
            part.play(piano, number, start + beat + i / 2, 0.9, strength - (0.05 if i % 2 else 0))


def play():
    band = Band(tempo=96, bars=48, beats=3, seed=53)
    strings = band.part(pan=0.2, level=0, room=0.4, loose=0.008)
    keys = band.part(pan=-0.2, level=-3, room=0.3, late=0.008)
    guitar = band.part(pan=-0.45, level=-8, room=0.25)
    second = band.part(pan=0.5, level=-8, room=0.4)
    bow = band.part(pan=0.1, level=-12, room=0.45)
    bass = band.part(level=-5, room=0.14)

    waltz(bass, guitar, nylon_guitar, THEME, 0, 0.45)
    strings.line(pizzicato, melody(TUNE, 3), 0.7, start=0)
    ripple(keys, " | ".join(THEME.split("|")[8:]), 24, 0.24)

    waltz(bass, guitar, nylon_guitar, GARDEN, 48, 0.45)
    keys.line(piano, melody(GARDEN_TUNE, 3), 0.5, start=48)
    hold(bow, warm_strings, GARDEN, 48, 0.45, lowest=52, highest=67, rootless=False)
    for beat, _, notes in voicings(GARDEN, 3, 60, 76, rootless=False):  # the strings answer off the beat
        for i in (1, 2):
            second.play(pizzicato, notes[-i], 48 + beat + i, 0.5, 0.42)

    waltz(bass, second, pizzicato, THEME, 96, 0.42)
    strings.line(pizzicato, melody(TUNE, 3), 0.7, start=96)
    keys.line(piano, melody(TUNE, 3), 0.34, start=96, up=-12)
    ripple(keys, THEME, 96, 0.2)
    hold(bow, warm_strings, THEME, 96, 0.4, lowest=50, highest=65, rootless=False)
    return band.mix(room_seconds=1.6)
