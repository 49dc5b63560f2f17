"""Old Town Pool Hall: vibraphone, bass and drums, a guitar that chops along and once speaks up. Bb, three rounds of 40
bars."""

from band import Band
from patterns import comp, swing_time, walking
from solo import three_rounds
from voices import nylon_guitar, upright_bass, vibraphone

INTRO = "Bbmaj7 G7 | Cm7 F7 | Dm7 G7 | Cm7 F7"
FIRST = "Bbmaj7 G7 | Cm7 F7 | Dm7 G7 | Cm7 F7 | Fm7 Bb7 | Ebmaj7 Ab13 | Dm7 G7 | Cm7 F7"
SECOND = "Bbmaj7 G7 | Cm7 F7 | Dm7 G7 | Cm7 F7 | Fm7 Bb7 | Ebmaj7 Ab13 | Cm7 F7 | Bb6"
BRIDGE = "Am7b5 | D7b9 | Gm7 | Gm6 | Gm7 | C9 | Cm7 | F7b9"
OUTRO = "Dm7 Dbdim7 | Cm7 F7 | Dm7 Dbdim7 | Cm7 F7"

OPENING = """-/.5 F5/.5 D5/.5 F5/.5 B4/1 -/.5 D5/.5 | Eb5!/1.5 C5/.5 A4/1 -/1
 | -/.5 F5/.5 A5!/.5 F5/.5 B4/1 -/.5 D5/.5 | G5!/1.5 Eb5/.5 C5/.5 A4/.5 F4/1
 | Ab4/.5 C5/.5 Eb5/1 D5/.5 F5/.5 Ab5!/1 | G5/1.5 Bb4/.5 C5/.5 Eb5/.5 F5/1"""
FIRST_END = " | F5/1 D5/.5 A4/.5 B4/1 -/1 | Eb5/.5 D5/.5 C5/.5 G4/.5 A4/1 -/1"
SECOND_END = " | G5/.5 Eb5/.5 C5/.5 G4/.5 A4/.5 C5/.5 Eb5!/1 | D5/1.5 Bb4/.5 -/2"
BRIDGE_TUNE = """-/.5 C5/.5 Eb5/.5 G5/.5 A5!/2 | F#5/1.5 Eb5/.5 C5/1 A4/1 | -/.5 Bb4/.5 D5/.5 F5/.5 G5!/2
 | E5/1.5 D5/.5 Bb4/1 G4/1 | -/.5 D5/.5 F5/.5 A5/.5 Bb5!/1 G5/1 | E5/1.5 G5/.5 D5/1 C5/1
 | Eb5/.5 G5/.5 Bb5!/.5 G5/.5 Eb5/1 C5/1 | A4/.5 C5/.5 Eb5/.5 Gb5/.5 F5/1 -/1"""
SOLO = """D5/.5 F5/.5 A5/.5 Bb5!/.5 Ab5/.5 F5/.5 D5/.5 B4/.5 | C5/.5 Eb5/.5 G5/.5 Bb5/.5 A5!/1 -/1
 | F5/.5 E5/.5 F5/.5 A5!/.5 G5/.5 F5/.5 D5/.5 B4/.5 | Eb5/1 G5/.5 Eb5/.5 C5/.5 Eb5/.5 A4/1
 | -/.5 C5/.5 Eb5/.5 Ab5!/.5 F5/.5 D5/.5 Bb4/1 | G5/1 F5/.5 D5/.5 C5/1.5 -/.5
 | Eb5/.5 G5/.5 Bb5!/.5 G5/.5 A5/.5 F5/.5 C5/.5 A4/.5 | Bb4/2 -/2"""
FAREWELL = "-/1 F5/.5 D5/.5 E5/1 -/1 | Eb5/1.5 C5/.5 A4/1 -/1 | -/1 A5/.5 F5/.5 E5/1 -/1 | Eb5/1 C5/1 A4/2"

LICKS = [
    "-/.5 0/.5 1/.5 1/.5 1/.5 1!/.5 -1/.5 -1/.5 | -1/.5 -1/.5 1/1 -/2",
    "0/.5 -1/.5 1/.5 1/.5 1!/1 -/.5 1/.5 | -1/.5 -1/.5 -1/.5 -1/.5 -1/1 -/1",
    "2!/1.5 -1/.5 -1/.5 -1/.5 1/1 | -/.5 1/.5 1/.5 -2/.5 1/1 -/1",
    "-/1 0/.5 2/.5 2!/.5 -1/.5 -1/.5 -1/.5 | -1/.5 2/.5 -1/.5 -1/1.5 -/1",
    "0/.5 1/.5 -/.5 1!/1 -/.5 -1/1 | -/.5 -1/.5 1/.5 -1/.5 -1/2",
]

MALLETS = [[(1.5, 0.9, 0), (3.5, 0.5, 0)], [(0.5, 0.5, 0), (2.5, 1.2, 0)]]


def play():
    band = Band(tempo=120, bars=120, swing=0.63, seed=31)
    lead = band.part(pan=0.15, level=0, room=0.3, late=0.014, loose=0.007)
    lead.tremolo = (4.2, 0.16, 0)
    left = band.part(pan=-0.15, level=-8, room=0.3)
    guitar = band.part(pan=-0.5, level=-13, room=0.16)
    guest = band.part(pan=-0.3, level=0, room=0.24, late=0.014, loose=0.007)
    bass = band.part(pan=0.05, level=-4, room=0.07, loose=0.005)
    drums = band.part(pan=0.3, level=-8, room=0.2)

    theme = [
        (INTRO, None),
        (FIRST, OPENING + FIRST_END),
        (SECOND, OPENING + SECOND_END),
        (BRIDGE, BRIDGE_TUNE),
        (SECOND, SOLO),
        (OUTRO, FAREWELL),
    ]
    start = 0
    for number, (harmony, notes, turn) in enumerate(three_rounds(theme, silent=3, licks=LICKS, key=10, seed=32)):
        bars = harmony.count("|") + 1
        walking(bass, upright_bass, harmony, start, 0.6)
        swing_time(drums, bars, start, 0.5 if turn == 1 or number % 6 == 4 else 0.42)
        comp(guitar, nylon_guitar, harmony, [[(i, 0.28, 0.08 * (i % 2)) for i in range(4)]], start, 0.45, spread=0.02)
        comp(left, vibraphone, harmony, MALLETS, start, 0.3 if notes else 0.42, lowest=55, highest=70)
        if turn == 1 and notes:
            guest.line(nylon_guitar, notes, 0.66, start=start)
        elif notes:
            lead.line(vibraphone, notes, 0.62, legato=1.05, start=start)
        start += 4 * bars
    return band.mix(room_seconds=1.1)
