"""Dezir Adivov, the casino: a bossa nova for nylon guitar and vibraphone, cool as long as one wins. D minor, three
rounds of 40 bars."""

from band import Band
from drums import brush_tap, kick, shaker
from harmony import chords
from patterns import comp, hold
from solo import three_rounds
from voices import flugelhorn, nylon_guitar, upright_bass, vibraphone, warm_strings

INTRO = "Dm9 | Gm6 | Dm9 | Gm6 | Dm9 | Gm6 | Em7b5 | A7b9"
FIRST = "Dm9 | Dm9 | Gm9 | Gm6 | Em7b5 | A7b9 | Dm9 | A7b9"
SECOND = "Dm9 | Dm9 | Gm9 | Gm6 | Em7b5 | A7b9 | Dm6 | D7b9"
BRIDGE = "Gm9 | C9 | Fmaj9 | Bbmaj7 | Em7b5 | A7b9 | Dm9 | A7b9"

TUNE = """-/.5 A4/.5 D5/.5 E5/.5 F5!/1.5 E5/.5 | D5/1.5 A4/.5 -/2 | -/.5 Bb4/.5 D5/.5 F5/.5 A5!/1.5 G5/.5
 | F5/1.5 D5/.5 Bb4/1 -/1 | -/.5 G5/.5 F5/.5 E5/.5 D5/1 Bb4/1 | C#5/1.5 E5/.5 G5/1 Bb4/1"""
FIRST_END = " | A4/3 -/1 | -/4"
SECOND_END = " | A5!/1.5 F5/.5 E5/.5 D5/1.5 | -/2 F#5/1 A5/1"
BRIDGE_TUNE = """Bb5!/1.5 A5/.5 G5/1 D5/1 | E5/1.5 D5/.5 Bb4/2 | A5!/1.5 G5/.5 F5/1 C5/1 | D5/1.5 C5/.5 A4/2
 | G5!/1.5 F5/.5 E5/1 Bb4/1 | C#5/1 E5/1 G5/1 Bb5/1 | A5/1.5 F5/.5 E5/1 D5/1 | C#5/2 -/2"""

LICKS = [
    "-/.5 0/.5 1/.5 1/.5 -/.5 1!/1.5 | -1/.5 -1/1.5 -/2",
    "2!/1.5 -1/1 -1/.5 -1/1 | 1/.5 -1/1.5 -/2",
    "-/1 0/.5 2/1 1!/1.5 | -1/.5 -1/.5 -1/.5 -1/.5 1/2",
    "0/.5 1/.5 -1/.5 1!/1 1/.5 -/1 | -1/1.5 -2/1.5 -/1",
]

# The thumb and the fingers of the right hand never come down together for long.
GUITAR = [
    [(0, 0.4, 0), (1, 0.4, 0.04), (2.5, 0.8, 0.05)],
    [(0, 0.4, 0), (1.5, 0.4, 0.05), (2.5, 0.4, 0), (3.5, 0.5, 0.05)],
]


def bass_line(part, line, start, strength):
    for beat, _, chord in chords(line, 4):
        root = next(n for n in range(33, 45) if n % 12 == chord.bass)
        fifth = root + (6 if 6 in chord.notes else 7) - (12 if root > 38 else 0)
        for at, length, note, more in ((0, 1.3, root, 0.06), (1.5, 0.4, fifth, -0.1), (2, 1.3, fifth, 0)):
            part.play(upright_bass, note, start + beat + at, length, strength + more)
        part.play(upright_bass, root, start + beat + 3.5, 0.4, strength - 0.1)


def beat(part, bars, start, strength):
    for bar in range(bars):
        at = start + 4 * bar
        for i in range(8):
            part.hit(shaker, at + i / 2, strength + (0.1 if i % 4 == 2 else -0.08 if i % 2 else 0))
        for when in (0, 1.5, 2, 3.5):
            part.hit(kick, at + when, strength - (0.12 if when % 1 else 0.02))
        for when in (1, 2.5) if bar % 2 else (0, 1.5, 3):
            part.hit(brush_tap, at + when, strength)


def play():
    band = Band(tempo=126, bars=120, swing=0.5, seed=91)
    lead = band.part(pan=0.2, level=0, room=0.3, late=0.01, loose=0.008)
    mallets = band.part(pan=-0.15, level=-1, room=0.36, late=0.01)
    mallets.tremolo = (4.6, 0.14, 0)
    guitar = band.part(pan=-0.45, level=-8, room=0.2)
    horn = band.part(pan=0.1, level=-4, room=0.45, late=0.02)
    pad = band.part(level=-13, room=0.4)
    bass = band.part(pan=0.04, level=-4, room=0.07, loose=0.005)
    drums = band.part(pan=0.25, level=-10, room=0.2, loose=0.004)

    theme = [(INTRO, None), (FIRST, TUNE + FIRST_END), (SECOND, TUNE + SECOND_END)]
    theme += [(BRIDGE, BRIDGE_TUNE), (FIRST, TUNE + FIRST_END)]
    for number, (harmony, notes, turn) in enumerate(three_rounds(theme, licks=LICKS, key=5, seed=92)):
        start = 32 * number
        comp(guitar, nylon_guitar, harmony, GUITAR, start, 0.45, lowest=52, highest=68, spread=0.015)
        bass_line(bass, harmony, start, 0.58)
        beat(drums, 8, start, 0.42)
        if harmony == BRIDGE or not notes:
            hold(pad, warm_strings, harmony, start, 0.45, lowest=52, highest=70)
        if turn == 1 and notes:
            mallets.line(vibraphone, notes, 0.6, legato=1.05, start=start)
        elif notes and turn == 2 and harmony == BRIDGE:
            horn.line(flugelhorn, notes, 0.46, start=start)
        elif notes:
            lead.line(nylon_guitar, notes, 0.66, legato=1.1, start=start)
    return band.mix(room_seconds=1.3)
