"""Rail and Chalk Bar: a train beat and two steel-string guitars, one picking, one telling the story; then the piano in
the corner wakes up. G, three rounds of 36 bars."""

from band import Band
from drums import brush_tap, hat, kick
from harmony import chords, voicings
from patterns import two_feel
from solo import three_rounds
from voices import piano, steel_guitar, upright_bass

VAMP = "G | G | C/G | G"
FIRST = "G | G | C | G | Em | A7 | D7 | D7"
SECOND = "G | G7 | C | C#dim7 | G/D | D7 | G | G"
BRIDGE = "C | C | G | G | A7 | A7 | D7sus | D7"
LAST = "G | B7 | Em | C | G/D | D7 | G C/G | G D7"

FIRST_TUNE = """B4/.5 D5/.5 B4/.5 A4/.5 G4!/1 D4/1 | G4/.5 A4/.5 B4/.5 G4/.5 D4/2
 | E4/.5 G4/.5 C5/.5 E5!/.5 D5/.5 C5/.5 G4/1 | B4/1.5 A4/.5 G4/2
 | E5!/.5 D5/.5 B4/.5 G4/.5 E4/1 G4/1 | A4/.5 C#5/.5 E5/.5 C#5/.5 A4/1 G4/1
 | F#4/.5 A4/.5 D5/.5 C5/.5 A4/1 F#4/1 | D4/1 -/1 A4~/.5 B4~/.5 C5~/.5 A4~/.5"""
SECOND_TUNE = """B4/.5 D5/.5 B4/.5 A4/.5 G4!/1 D4/1 | G4/.5 A4/.5 B4/.5 D5/.5 F5/1 D5/1
 | E5/1 C5/.5 E5/.5 G5!/1 E5/1 | E5/.5 G5/.5 Bb5!/1 G5/.5 E5/.5 C#5/1
 | D5/.5 B4/.5 G4/.5 B4/.5 D5/1 B4/1 | A4/.5 C5/.5 F#5/.5 E5/.5 D5/.5 C5/.5 A4/1
 | G4/.5 B4/.5 D5/.5 E5/.5 G5!/2 | -/1 B4~/.5 D5~/.5 E5~/.5 D5~/.5 B4/1"""
BRIDGE_TUNE = """E5/3 D5/.5 C5/.5 | G5!/2 E5/1 C5/1 | D5/3 B4/.5 A4/.5 | G4/2 B4/1 D5/1
 | C#5/3 B4/.5 A4/.5 | E5!/2 C#5/1 A4/1 | G4/1 A4/1 D5/1 E5/1 | F#5!/2 D5/.5 C5/.5 A4/1"""
LAST_TUNE = """B4/.5 D5/.5 G5!/.5 D5/.5 B4/1 G4/1 | D#5/.5 F#5/.5 A5!/.5 F#5/.5 D#5/1 B4/1
 | E5/.5 G5/.5 B5!/.5 G5/.5 E5/1 B4/1 | C5/.5 E5/.5 G5/1 E5/.5 D5/.5 C5/1
 | B4/.5 D5/.5 G5/1 D5/.5 B4/.5 G4/1 | A4/.5 C5/.5 D5/.5 F#5/.5 E5/.5 D5/.5 C5/1
 | B4/1 G4/1 G4/.5 E4/.5 G4/1 | G4/2 -/2"""

LICKS = [
    "0/.5 1/.5 -1/.5 -1/.5 -1!/1 1/1 | 1/.5 1/.5 1/.5 -1/.5 -1/2",
    "-/.5 0/.5 2/.5 -1/.5 -1/.5 -1/.5 2!/1 | -1/1 -1/1 -/2",
    "0!/1 1/.5 1/.5 1!/1 -1/.5 -1/.5 | -1/.5 -1/.5 -1/1 1/1 -/1",
    "0/.5 0/.5 1/.5 0/.5 -1!/1.5 -/.5 | 1/.5 -1/.5 -1/.5 -1/.5 1/1 -/1",
]

SIXTEENTHS = (0.1, 0, 0.06, 0, 0.3, 0, 0.06, 0.02)  # how hard the brushes come down, half a bar


def picking(part, line, start, strength):
    """The thumb walks between two strings, the fingers answer off the beat."""
    bars = chords(line, 4)
    for (beat, length, chord), (_, _, notes) in zip(bars, voicings(line, 4, 55, 71, rootless=False)):
        root = next(n for n in range(40, 52) if n % 12 == chord.bass)
        thumb = (root, min(n for n in notes if n % 12 != chord.bass % 12) - 12 if root < 46 else root + 7)
        for i in range(int(length)):
            at = start + beat + i
            part.play(steel_guitar, thumb[i % 2], at, 0.95, strength)
            if i % 2:
                part.play(steel_guitar, notes[-1], at, 1.4, strength - 0.08)
            part.play(steel_guitar, notes[(1, 2, 0, 1)[i % 4] % len(notes)], at + 0.5, 1.0, strength - 0.06)


def strums(part, line, start, strength):
    for beat, length, notes in voicings(line, 4, 52, 70, rootless=False):
        for i in range(int(length)):
            if (beat + i) % 2 == 1:
                part.chord(steel_guitar, notes, start + beat + i, 0.42, strength, 0.022)
                part.chord(steel_guitar, notes[1:], start + beat + i + 0.5, 0.3, strength - 0.2, -0.018)


def train(part, bars, start, strength):
    for bar in range(bars):
        for i in range(16):
            lift = 0.12 if bar % 8 == 7 and i > 11 else 0
            part.hit(brush_tap, start + 4 * bar + i / 4, strength + SIXTEENTHS[i % 8] + lift)
        for beat in (0, 2):
            part.hit(kick, start + 4 * bar + beat, strength + 0.2)
        for beat in (1, 3):
            part.hit(hat, start + 4 * bar + beat, strength)


def play():
    band = Band(tempo=108, bars=108, swing=0.52, seed=23)
    lead = band.part(pan=0.25, level=0, room=0.26, late=0.008, loose=0.007)
    picked = band.part(pan=-0.4, level=-6, room=0.2)
    keys = band.part(pan=-0.15, level=-1, room=0.26, late=0.008)
    strummed = band.part(pan=0.55, level=-11, room=0.2)
    bass = band.part(level=-5, room=0.06)
    drums = band.part(pan=-0.08, level=-7, room=0.2, loose=0.004)

    theme = [(VAMP, None), (FIRST, FIRST_TUNE), (SECOND, SECOND_TUNE), (BRIDGE, BRIDGE_TUNE), (LAST, LAST_TUNE)]
    start = 0
    for harmony, notes, turn in three_rounds(theme, silent=3, licks=LICKS, key=7, seed=24):
        quiet = not notes or harmony == BRIDGE
        bars = harmony.count("|") + 1
        picking(picked, harmony, start, 0.5)
        two_feel(bass, upright_bass, harmony, start, 0.6)
        train(drums, bars, start, 0.16 if quiet else 0.2)
        if not quiet:
            strums(strummed, harmony, start, 0.5)
        if turn == 1 and notes:
            keys.line(piano, notes, 0.56, start=start)
        elif notes:
            lead.line(steel_guitar, notes, 0.56, legato=1.15, start=start)
            for beat, length, pitch, _ in notes if harmony == BRIDGE else ():
                if length >= 2:  # the story in sixths
                    lead.play(steel_guitar, pitch - (8 if pitch % 12 in (4, 11, 6) else 9), start + beat, length, 0.42)
        start += 4 * bars
    return band.mix(room_seconds=0.9)
