"""Villa Billiard: a waltz for plucked strings and piano, the garden doors open; a guitar on the terrace. A minor and C,
three rounds of 48 bars."""

from band import Band
from harmony import chords, melody, voicings
from patterns import hold
from solo import improvise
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


LICKS = [
    "0!/1.5 1/.5 1/1 | 1/2 -1/1 | -1/.5 -1/.5 -1/1 -1/1 | 1/2 -/1",
    "-/1 0/1 2/1 | 1!/2 -1/1 | -1/1 -1/1 -1/1 | -1/2 -/1",
    "0/.5 1/.5 1/.5 1/.5 1!/1 | -1/1 -1/2 | 0/.5 -1/.5 -1/.5 -1/.5 -1/1 | 1/3",
    "2!/3 | -1/1 -1/1 1/1 | 1/1.5 -1/.5 -1/1 | -1/2 -/1",
]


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
    band = Band(tempo=96, bars=144, beats=3, seed=53)
    strings = band.part(pan=0.2, level=0, room=0.4, loose=0.008)
    keys = band.part(pan=-0.2, level=-3, room=0.3, late=0.008)
    guitar = band.part(pan=-0.45, level=-8, room=0.25)
    second = band.part(pan=0.5, level=-8, room=0.4)
    bow = band.part(pan=0.1, level=-12, room=0.45)
    bass = band.part(level=-5, room=0.14)
    guest = band.part(pan=-0.3, level=0, room=0.3, late=0.01, loose=0.01)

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

    for number, harmony in enumerate((THEME, GARDEN, THEME)):
        start = 144 + 48 * number
        waltz(bass, second, pizzicato, harmony, start, 0.42)
        notes = improvise(harmony, LICKS, key=0, beats=3, lowest=57, highest=79, seed=54 + number)
        guest.line(nylon_guitar, notes, 0.68, legato=1.1, start=start)
        if number:
            hold(bow, warm_strings, harmony, start, 0.4, lowest=50, highest=65, rootless=False)

    waltz(bass, guitar, nylon_guitar, THEME, 288, 0.45)  # the piano and the night, nobody sings
    ripple(keys, THEME, 288, 0.3)
    waltz(bass, guitar, nylon_guitar, GARDEN, 336, 0.45)
    keys.line(piano, melody(GARDEN_TUNE, 3), 0.5, start=336)
    hold(bow, warm_strings, GARDEN, 336, 0.45, lowest=52, highest=67, rootless=False)
    waltz(bass, second, pizzicato, THEME, 384, 0.42)
    strings.line(pizzicato, melody(TUNE, 3), 0.7, start=384)
    ripple(keys, THEME, 384, 0.2)
    return band.mix(room_seconds=1.6)
