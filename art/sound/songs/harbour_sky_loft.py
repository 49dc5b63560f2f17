"""Harbour Sky Loft: soft electric piano over a slow house beat, lights on the water, a horn far away. E minor, three
rounds of 36 bars."""

from band import Band
from drums import clap, kick, open_hat, shaker
from harmony import chords
from patterns import comp, hold
from solo import three_rounds
from voices import electric_piano, flugelhorn, synth_bass, vibraphone, warm_strings

NIGHT = "Em9 | Em9 | Cmaj9 | Cmaj9 | Am9 | Am9 | Bm7 | D9sus"
LIGHTS = "Cmaj9 | D69 | Bm7 | Em9 | Am9 | Bm7 | Cmaj9 | D9sus"
PAUSE = "Cmaj9 | Cmaj9 | D9sus | D9sus"

CALL = """-/1.5 B5/.5 A5/.5 G5/1.5 | E5/3 -/1 | -/1.5 G5/.5 A5/.5 B5/1.5 | D5/3 -/1
 | -/1.5 C6/.5 B5/.5 G5/1.5 | E5/3 -/1 | -/1.5 D5/.5 F#5/.5 A5/1.5 | G5/1 E5/3"""
ANSWER = """G5/1.5 E5/.5 D5/1 B4/1 | A5!/1.5 F#5/.5 E5/2 | F#5/1.5 D5/.5 B4/1 A4/1 | G5!/1.5 F#5/.5 B4/2
 | C5/.5 E5/.5 G5/.5 B5/.5 C6!/1 B5/1 | A5/1.5 F#5/.5 D5/2 | E5/1 G5/1 B5!/1.5 D5/.5 | E5/1.5 G5/.5 C5/2"""

LICKS = [
    "-/1.5 0/.5 1/.5 1!/1.5 | -1/3 -/1",
    "2!/1.5 -1/.5 -1/2 | -/.5 -1/.5 1/.5 1/.5 1/2",
    "-/1 0/1 1/.5 1!/1.5 | -1/.5 -1/.5 -2/3",
    "0/.5 1/.5 2!/2 -1/1 | -1/1 -1/2 -/1",
]

KEYS = [
    [(0, 1.2, 0.05), (1.5, 0.4, 0), (2.75, 1.0, 0.05)],
    [(0.75, 0.6, 0), (2, 0.5, 0.03), (3.5, 0.6, 0)],
]
LOW = ((0, 0.7, 0.1, 0), (0.75, 0.2, -0.15, 0), (1.5, 0.45, 0, 0), (2.5, 0.45, 0.02, 0), (3.25, 0.2, -0.1, 12))


def bass_line(part, line, start, strength):
    for beat, _, chord in chords(line, 4):
        root = next(n for n in range(33, 45) if n % 12 == chord.bass)
        for at, length, more, up in LOW:
            part.play(synth_bass, root + up, start + beat + at, length, strength + more)


def beat(part, tops, bars, start, full):
    for bar in range(bars):
        at = start + 4 * bar
        for i in range(4):
            part.hit(kick, at + i, 0.62)
            tops.hit(open_hat, at + i + 0.5, 0.28 if full else 0.16)
        if full:
            part.hit(clap, at + 1, 0.42)
            part.hit(clap, at + 3, 0.46)
        for i in range(16):
            tops.hit(shaker, at + i / 4 - 0.05, (0.3, 0.16, 0.4, 0.2)[i % 4])


def play():
    band = Band(tempo=100, bars=108, swing=0.5, seed=41)
    keys = band.part(pan=0, level=-4, room=0.3, late=0.008)
    keys.tremolo = (2.6, 0.22, 1)
    lead = band.part(pan=0.2, level=-1, room=0.42, late=0.01)
    horn = band.part(pan=-0.15, level=-2, room=0.6, late=0.02, loose=0.01)
    echo = band.part(pan=-0.6, level=-9, room=0.5, late=0.01)
    pad = band.part(pan=-0.1, level=-9, room=0.4)
    bass = band.part(level=-4, room=0.03, loose=0.003)
    drums = band.part(level=-5, room=0.1, loose=0.002)
    tops = band.part(pan=0.3, level=-13, room=0.12, loose=0.004)

    theme = [(NIGHT, None), (NIGHT, CALL), (LIGHTS, ANSWER), (PAUSE, None), (NIGHT, CALL)]
    start = 0
    rounds = three_rounds(theme, licks=LICKS, key=7, lowest=60, highest=79, seed=42)
    for number, (harmony, notes, turn) in enumerate(rounds):
        bars = harmony.count("|") + 1
        if harmony == PAUSE:  # the beat stops, the room is heard
            hold(keys, electric_piano, harmony, start, 0.45, spread=0.12)
        else:
            comp(keys, electric_piano, harmony, KEYS, start, 0.42, lowest=53, highest=71)
            bass_line(bass, harmony, start, 0.6)
            beat(drums, tops, bars, start, full=number % 5 > 0)
        hold(pad, warm_strings, harmony, start, 0.5, lowest=55, highest=74)
        if turn == 1 and notes:
            horn.line(flugelhorn, notes, 0.46, legato=1, start=start)
        elif notes:
            voice = electric_piano if harmony == LIGHTS else vibraphone
            lead.line(voice, notes, 0.5, start=start)
            for delay, less in ((0.75, 0.12), (1.5, 0.26)):
                echo.line(voice, notes, 0.5 - less, start=start + delay)
        start += 4 * bars
    return band.mix(room_seconds=1.9, room_colour=2200)
