"""Nine Ball Hall: funk for the cameras, with a synthetic bass that does not sit still. G dorian, three rounds of 40
bars."""

from band import Band
from drums import clap, hat, kick, open_hat, snare, tom
from harmony import chords, melody
from patterns import comp, hold
from solo import three_rounds
from voices import clavinet, electric_piano, flugelhorn, synth_bass, trombones, warm_strings

GROOVE = "Gm9 | C13 | Gm9 | C13 | Gm9 | C13 | Gm9 | C13"
LIFT = "Ebmaj9 | Ebmaj9 | Dm7 | Dm7 | Cm9 | Cm9 | D7#9 | D7#9"
BREAK = "Gm9 | Gm9 | Gm9 | Gm9"
BUILD = "Cm9 | Dm7 | Ebmaj9 | D7#9"

RIFF = """G2!/.5 -/.25 G2/.25 Bb2/.25 -/.25 C3/.5 -/.5 G2/.25 F2/.25 G2!/.5 -/.5
 | C3!/.5 -/.25 C3/.25 E3/.25 -/.25 G3/.5 -/.25 F3/.25 E3/.25 C3/.25 Bb2/.5 A2/.5"""
# The same gesture for any chord: beat, length, semitones above the root, accent.
STEPS = ((0, 0.5, 0, 0.1), (0.75, 0.25, 0, -0.05), (1, 0.25, 12, 0), (1.5, 0.5, 10, 0), (2.5, 0.25, 0, 0))
STEPS += ((2.75, 0.25, 7, -0.05), (3, 0.5, 12, 0.05), (3.5, 0.4, 7, 0))

HORNS = """-/.5 D5/.25 F5/.25 G5!/1 -/.5 F5/.25 D5/.25 C5/.5 D5/.5 | E5/.5 -/.5 G5/.5 Bb5!/1.5 -/1
 | -/.5 D5/.25 F5/.25 G5!/1 -/.5 F5/.25 G5/.25 A5/.5 Bb5/.5 | A5!/1 G5/.5 E5/1.5 -/1"""
TALK = """-/1.5 Bb5/.5 A5/.5 F5/1.5 | G5/1 -/.5 E5/.5 D5/1 Bb4/1 | -/1.5 D5/.5 F5/.5 G5/1.5 | Bb5!/1 A5/.5 G5/.5 E5/2
 | -/1.5 Bb5/.5 C6/.5 D6!/1.5 | C6/1 Bb5/.5 G5/.5 E5/2 | -/1 G5/.5 F5/.5 D5/1 F5/1 | G5/2 -/2"""
RISE = "G5/3 -/1 | Bb5!/3 -/1 | A5/3 -/1 | C6!/3 -/1 | Eb6!/2 D6/1 Bb5/1 | G5/3 -/1 | F#5/2 A5/2 | C6!/1.5 Bb5/1.5 A5/1"

LICKS = [
    "0/.25 0/.25 1/.5 -/.5 1!/.5 -/.5 -1/.5 -1/1 | -/.5 -1/.25 1/.25 1/.5 -1/.5 -1/1 -/1",
    "-/.5 0/.25 1/.25 1!/1 -/.5 1/.5 -1/.5 -1/.5 | -1/.5 1/.5 -1/1 -/2",
    "2!/.75 -1/.75 -1/.5 1/.75 -1/.75 -1/.5 | -/1 0/.25 1/.25 -1/.5 -1/1 -/1",
    "-/1 0/.25 1/.25 1/.25 1/.25 1!/1.5 -/.5 | -1/.5 -1/.25 -1/.25 -1/.5 1/1 -/1.5",
]

CHOPS = [
    [(0.5, 0.2, 0), (0.75, 0.15, -0.15), (1.75, 0.2, 0), (2.5, 0.2, 0.05), (3.25, 0.15, -0.1), (3.5, 0.3, 0)],
    [(0, 0.15, 0), (0.75, 0.2, 0), (1.5, 0.2, 0), (2.25, 0.15, -0.1), (2.75, 0.3, 0.05), (3.75, 0.15, -0.05)],
]
STABS = [[(1.5, 0.3, 0), (2.75, 0.9, 0.05)], [(0.5, 0.3, 0), (3.5, 0.4, 0.05)]]


def beat(part, bars, start, busy=True):
    dice = part.band.dice
    for bar in range(bars):
        at = start + 4 * bar
        for when, strength in ((0, 0.8), (0.75, 0.45), (2.5, 0.75)) + (((3.75, 0.4),) if bar % 2 else ()):
            part.hit(kick, at + when, strength)
        for when in (1, 3):
            part.hit(snare, at + when, 0.66)
            part.hit(clap, at + when, 0.3)
        for when in (1.75, 2.25, 3.25):
            if busy and dice.random() < 0.6:
                part.hit(snare, at + when, 0.14)
        for i in range(16 if busy else 8):
            when = i / 4 if busy else i / 2
            part.hit(hat, at + when, 0.42 if when % 1 == 0.5 else 0.3 if when % 1 == 0 else 0.16)
        if bar % 4 == 3:
            part.hit(open_hat, at + 3.5, 0.45)
        if bar % 8 == 7:
            for i, when in enumerate((3, 3.25, 3.5, 3.75)):
                part.hit(tom, at + when, 0.35 + 0.08 * i)


def steps(part, line, start, strength):
    for beat_, length, chord in chords(line, 4):
        root = next(n for n in range(33, 45) if n % 12 == chord.bass)
        for at, held, up, more in STEPS:
            if up == 10 and 11 in chord.notes:
                up = 11
            part.play(synth_bass, root + up, start + beat_ + at, held * 0.85, strength + more)


def play():
    band = Band(tempo=116, bars=120, swing=0.5, seed=67)
    bass = band.part(level=-1, room=0.02, loose=0.003)
    clav = band.part(pan=-0.5, level=-9, room=0.12, loose=0.004)
    keys = band.part(pan=0.35, level=-6, room=0.2)
    solo = band.part(pan=0.25, level=-2, room=0.22, late=0.004)
    horns = band.part(pan=0.1, level=-3, room=0.28, late=0.006)
    low_horns = band.part(pan=-0.2, level=-8, room=0.28, late=0.008)
    pad = band.part(level=-10, room=0.3)
    drums = band.part(pan=0.05, level=-2, room=0.12, loose=0.003)

    theme = [(GROOVE, None), (GROOVE, HORNS), (LIFT, RISE), (GROOVE, TALK), (BREAK, None), (BUILD, None)]
    start = 0
    rounds = three_rounds(theme, licks=LICKS, key=5, lowest=62, highest=82, seed=68)
    for number, (harmony, notes, turn) in enumerate(rounds):
        tune = theme[number % len(theme)][1] if notes else None
        bars = harmony.count("|") + 1
        if harmony == GROOVE:
            for bar in range(0, bars, 2):
                bass.line(synth_bass, melody(RIFF, 4), 0.62, legato=0.85, start=start + 4 * bar)
        elif harmony != BREAK:
            steps(bass, harmony, start, 0.58)
        if harmony != BUILD:
            comp(clav, clavinet, harmony, CHOPS, start, 0.5, lowest=52, highest=66)
        if number % len(theme):
            comp(keys, electric_piano, harmony, STABS, start, 0.55, lowest=55, highest=72)
        beat(drums, bars, start, busy=harmony not in (BREAK, BUILD))
        if turn == 1 and notes:
            solo.line(electric_piano, notes, 0.8, legato=0.9, start=start)
        elif tune == HORNS:
            for again in (0, 16):
                for part, voice, up in ((horns, flugelhorn, 0), (low_horns, trombones, -12)):
                    part.line(voice, melody(HORNS, 4), 0.6, legato=0.8, start=start + again, up=up)
        elif tune == TALK:
            keys.line(electric_piano, notes, 0.75, start=start)
        elif tune:
            horns.line(flugelhorn, notes, 0.55, start=start)
        if harmony in (LIFT, BUILD):
            hold(pad, warm_strings, harmony, start, 0.55, lowest=55, highest=74)
        start += 4 * bars
    return band.mix(room_seconds=0.9)
