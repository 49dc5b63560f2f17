"""Crown Snooker Club: a late ballad. Flugelhorn, muted trombones, piano, double bass. D, three rounds of 28 bars."""

from band import Band
from drums import brush_sweep, brush_tap, hat
from harmony import voicings
from patterns import hold, two_feel
from solo import three_rounds
from voices import flugelhorn, piano, trombones, upright_bass

FIRST = "Dmaj9 | Bm7 | Em9 | A13 | F#m7 B7b9 | Em7 | Gm6 | A9sus"
SECOND = "Dmaj9 | Bm7 | Em9 | A13 | F#m7b5 B7b9 | Em7 A7 | D6 | Am7 D7"
BRIDGE = "Gmaj7 | Gm6 | F#m7 | B7b9 | Em9 | C9 | A9sus | A7b9"
HOME = "Dmaj9 | Gm6 | F#m7 B7b9 | Em7 A9sus"

FIRST_TUNE = """-/1 A4/.5 C#5/.5 E5!/1.5 C#5/.5 | D5/2 B4/.5 A4/.5 F#4/1 | -/1 G4/.5 B4/.5 D5/1.5 B4/.5
 | C#5/2 B4/.5 G4/.5 F#4/1 | -/.5 A4/.5 C#5/.5 E5/.5 Eb5!/1.5 C5/.5 | B4/3 G4/1
 | Bb4/1.5 D5/.5 E5/1 D5/1 | B4/3 -/1"""
SECOND_TUNE = """-/.5 A4/.5 C#5/.5 E5/.5 F#5!/1.5 E5/.5 | D5/2 -/.5 F#4/.5 A4/.5 B4/.5 | D5/1.5 B4/.5 G4/2
 | C#5/1.5 E5/.5 F#5/1 C#5/1 | -/.5 A4/.5 C5/.5 E5/.5 Eb5!/1.5 F#5/.5 | G5/1 F#5/.5 E5/.5 C#5/1 G4/1
 | F#4/1 A4/1 D5/2 | _/2 -/2"""
BRIDGE_TUNE = """-/.5 B4/.5 D5/.5 E5/.5 F#5/2 | E5/1.5 D5/.5 Bb4/2 | -/.5 A4/.5 C#5/.5 D5/.5 E5/2 | Eb5/1.5 C5/.5 A4/2
 | -/.5 G4/.5 B4/.5 D5/.5 F#5!/2 | E5/1.5 D5/.5 Bb4/2 | B4/1 D5/1 E5/1 G5!/1 | F#5/1 E5/1 C#5/1 Bb4/1"""
HOME_TUNE = """A4/3 -/1 | -/1 Bb4/.5 D5/.5 E5/2 | C#5/1 E5/1 Eb5/1.5 C5/.5 | B4/3 -/1"""


LICKS = [
    "-/.5 0/.5 1/.5 1/.5 1!/1.5 -1/.5 | -1/2 -/2",
    "2!/1.5 -1/.5 -1/.5 -1/.5 1/1 | -1/1 -1/2 -/1",
    "-/1 0/.5 2/.5 1!/2 | -1/.5 -1/.5 -1/.5 -1/.5 1/2",
    "0/.5 -1/.5 1/.5 1/.5 2!/2 | -/.5 -1/.5 -1/1 -1/2",
]


def sweep(part, bars, start, strength):
    """Both brushes on the skin; the foot is barely heard."""
    for bar in range(bars):
        at = start + 4 * bar
        for beat in range(4):
            part.hit(brush_sweep, at + beat - 0.1, strength + (0.08 if beat % 2 else 0))
        for beat in (1, 3):
            part.hit(hat, at + beat, strength - 0.2)
        part.hit(brush_tap, at + 3.5, strength - 0.25)


def scatter(part, line, start, strength):
    """The piano breaks its chords from below and leaves them lying."""
    for beat, length, notes in voicings(line, 4, 55, 75):
        part.chord(piano, notes, start + beat, length * 0.97, strength, 0.09)
        if length > 2 and part.band.dice.random() < 0.55:
            for i, number in enumerate((notes[-2] + 12, notes[-1] + 12, notes[0] + 12)):
                part.play(piano, number, start + beat + 2.5 + i / 2, 1.2, strength - 0.12)


def play():
    band = Band(tempo=76, bars=84, swing=0.6, seed=71)
    horn = band.part(pan=0.12, level=0, room=0.42, late=0.03, loose=0.012)
    choir = band.part(pan=-0.3, level=-10, room=0.5, loose=0.012)
    keys = band.part(pan=-0.2, level=-4, room=0.32, loose=0.01)
    solo = band.part(pan=-0.1, level=-1, room=0.34, late=0.015, loose=0.01)
    bass = band.part(pan=0.05, level=-4, room=0.1, loose=0.008)
    drums = band.part(pan=0.1, level=-10, room=0.25)

    theme = [(FIRST, FIRST_TUNE), (SECOND, SECOND_TUNE), (BRIDGE, BRIDGE_TUNE), (HOME, HOME_TUNE)]
    start = 0
    for harmony, notes, turn in three_rounds(theme, licks=LICKS, key=2, seed=72):
        bars = harmony.count("|") + 1
        two_feel(bass, upright_bass, harmony, start, 0.58)
        sweep(drums, bars, start, 0.44)
        scatter(keys, harmony, start, 0.36)
        if harmony != FIRST:
            hold(choir, trombones, harmony, start, 0.4, lowest=50, highest=64)
        if turn == 1:
            solo.line(piano, notes, 0.56, start=start)
        elif notes and harmony == BRIDGE:  # the piano tells the first half
            keys.line(piano, [n for n in notes if n[0] < 16], 0.55, start=start)
            horn.line(flugelhorn, [n for n in notes if n[0] >= 16], 0.52, start=start)
        elif notes:
            horn.line(flugelhorn, notes, 0.46, legato=0.98, start=start)
        start += 4 * bars
    return band.mix(room_seconds=2.0, room_colour=2200)
