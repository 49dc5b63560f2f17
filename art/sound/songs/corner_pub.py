"""Corner Pub: a slow shuffle, late enough for the piano player to have the room to himself, and a guitar that answers.
F, three rounds of 32 bars."""

from band import Band
from harmony import melody
from patterns import brushes, comp, two_feel, walking
from solo import three_rounds
from voices import nylon_guitar, piano, steel_guitar, upright_bass

FIRST = "F6 | F7 | Bb7 | Bdim7 | F/C D7 | Gm7 C7 | F6 D7 | Gm7 C7"
SECOND = "F6 | F7 | Bb7 | Bdim7 | F/C D7 | Gm7 C7 | F6 | F7"
BRIDGE = "Bb6 | Bdim7 | F/C | D7b9 | G9 | G9 | Gm7 | C7"

TUNE = """-/.5 C5/.5 D5/.5 F5/1 D5/.5 C5/1 | A4/1.5 -/.5 Ab4/.5 A4/.5 C5/1
 | -/.5 D5/.5 F5/.5 Ab5!/1 F5/.5 D5/1 | D5/.5 F5/.5 D5/.5 B4/1.5 -/1
 | C5/1 A4/.5 C5/.5 F#4/.5 A4/.5 C5/1 | Bb4/1 G4/.5 Bb4/.5 E4/.5 G4/.5 Bb4/1"""
FIRST_END = " | A4/1.5 F4/.5 -/2 | -/1 D5~/.5 C5~/.5 Bb4~/.5 G4~/.5 E4~/1"
SECOND_END = " | F4/1 A4/.5 C5/.5 F5/2 | Eb5/1 C5/.5 A4/.5 -/2"
BRIDGE_TUNE = """D5/1.5 F5/.5 G5!/1 F5/1 | D5/1.5 F5/.5 Ab5/2 | A5!/1 F5/.5 C5/.5 D5/.5 C5/1.5
 | -/.5 F#4/.5 A4/.5 C5/.5 Eb5/1 D5/1 | B4/1.5 D5/.5 F5/1 D5/1 | E5/1 D5/.5 B4/.5 G4/2
 | Bb4/1.5 D5/.5 F5!/1 D5/1 | E5/.5 D5/.5 C5/.5 Bb4/.5 G4/1 E4/1"""
LAST = """-/.5 C5/.5 D5/.5 F5!/1 A5/.5 F5/1 | Eb5/1 C5/.5 A4/.5 Ab4/.5 A4/.5 C5/1
 | -/.5 D5/.5 F5/.5 Ab5!/1 F5/.5 D5/1 | Ab5/.5 F5/.5 D5/.5 B4/1.5 -/1
 | C5/.5 F5/.5 A5/.5 F5/.5 Eb5/.5 C5/.5 A4/1 | Bb4/.5 D5/.5 F5/.5 D5/.5 C5/.5 Bb4/.5 G4/1
 | F4/2 -/2 | -/4"""

LICKS = [
    "-/.5 0/.5 1/.5 1/.5 1!/1.5 -1/.5 | -1/.5 -1/.5 -1/1 -/2",
    "2!/1 -1/.5 -1/.5 1/.5 -1/.5 -1/1 | -1/1.5 1/.5 -1/1 -/1",
    "-/1 0/.5 2/.5 -1/.5 -1/.5 2!/1 | -/.5 -1/.5 -1/.5 -1/.5 -1/1 -/1",
    "0/.5 0/.5 1!/1 0/.5 0/.5 -1!/1 | -1/.5 -1/.5 1/.5 -1/1.5 -/1",
]

LEFT_HAND = [
    [(0.5, 0.4, 0), (2.5, 0.4, 0.05)],
    [(1, 0.5, 0.05), (2.5, 0.9, 0)],
    [(0.5, 0.4, 0), (1.5, 0.4, 0), (3, 0.7, 0.06)],
    [(1, 0.9, 0), (3.5, 0.5, 0.05)],
]


def play():
    band = Band(tempo=92, bars=96, swing=0.645, seed=11)
    right = band.part(pan=0.18, level=0, room=0.22, late=0.012, loose=0.008)
    left = band.part(pan=-0.22, level=-8, room=0.22)
    guitar = band.part(pan=-0.5, level=-14, room=0.3)
    guest = band.part(pan=-0.35, level=-1, room=0.26, late=0.014, loose=0.008)
    bass = band.part(pan=0.05, level=-5, room=0.08, late=0.004)
    drums = band.part(pan=0.1, level=-9, room=0.25)

    theme = [(FIRST, TUNE + FIRST_END), (SECOND, TUNE + SECOND_END), (BRIDGE, BRIDGE_TUNE), (FIRST, LAST)]
    for number, (harmony, notes, turn) in enumerate(three_rounds(theme, licks=LICKS, key=5, seed=12)):
        start = 32 * number
        if turn == 1:
            guest.line(steel_guitar, notes, 0.55, legato=1.1, start=start)
        elif notes:
            right.line(piano, notes, 0.55 + 0.05 * (harmony == BRIDGE), start=start)
        comp(left, piano, harmony, LEFT_HAND, start, strength=0.36, lowest=50, highest=65)
        (walking if harmony == BRIDGE or turn == 1 else two_feel)(bass, upright_bass, harmony, start, 0.62)
        if number:
            comp(guitar, nylon_guitar, harmony, [[(1, 0.3, 0), (3, 0.3, 0.04)]], start, 0.42, spread=0.03)
        brushes(drums, 8, start, strength=0.42 + 0.04 * (harmony == BRIDGE))
    # Thirds and sixths under the bridge's long notes.
    for beat, length, number, _ in melody(BRIDGE_TUNE, 4):
        if length >= 1 and beat < 12:
            right.play(piano, number - (9 if number % 12 in (2, 7, 9) else 8), 64 + beat, length * 0.9, 0.36)
    return band.mix(room_seconds=0.8)
