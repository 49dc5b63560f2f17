"""What players do without being told: comping, two-beat and walking basses, brushes, ride cymbals."""

from drums import brush_sweep, brush_tap, hat, kick, ride
from harmony import chords, voicings, walk


def comp(part, voice, line, rhythms, start=0, strength=0.4, beats=None, lowest=52, highest=69, spread=0.0):
    """Chords in short rhythms. Each bar takes the next of `rhythms`: [(beat, length, strength added)]. A stroke just
    before a new chord already belongs to it."""
    beats = beats or part.band.beats
    part_chords = voicings(line, beats, lowest, highest)
    total = part_chords[-1][0] + part_chords[-1][1]
    for bar in range(int(round(total / beats))):
        for beat, length, more in rhythms[bar % len(rhythms)]:
            at = bar * beats + beat
            sounding = [c for c in part_chords if c[0] <= (at + 0.55 if at % 1 >= 0.5 else at) + 0.01][-1][2]
            part.chord(voice, sounding, start + at, length, strength + more, spread)


def hold(part, voice, line, start=0, strength=0.4, lowest=50, highest=69, legato=0.97, spread=0.0, rootless=True):
    """Chords held for as long as they last."""
    for beat, length, notes in voicings(line, part.band.beats, lowest, highest, rootless):
        part.chord(voice, notes, start + beat, length * legato, strength, spread)


def two_feel(part, voice, line, start=0, strength=0.6, lowest=28, fifth_below=True):
    """Root and fifth; now and then a quick note leads on."""
    beats, dice = part.band.beats, part.band.dice
    for beat, length, chord in chords(line, beats):
        root = next(n for n in range(lowest, lowest + 12) if n % 12 == chord.bass)
        part.play(voice, root, start + beat, min(length, 2) * 0.85, strength)
        if length > 2:
            fifth = next((k for k in chord.notes if k in (6, 7)), 7)
            other = chord.root + fifth
            low_one = next(n for n in range(lowest, lowest + 12) if n % 12 == other % 12)
            part.play(voice, low_one if fifth_below else low_one + 12, start + beat + 2, 1.7, strength - 0.06)
            if dice.random() < 0.3:
                part.play(voice, low_one, start + beat + 3.5, 0.4, strength - 0.2)


def walking(part, voice, line, start=0, strength=0.6, lowest=28, highest=50):
    dice = part.band.dice
    for beat, number in walk(line, part.band.beats, dice, lowest, highest):
        part.play(voice, number, start + beat, 0.93, strength + (0.05 if beat % 2 else 0))
        if dice.random() < 0.08:  # a dead note kicks the next beat
            part.play(voice, number, start + beat + 0.5, 0.12, strength - 0.3)


def brushes(part, bars, start=0, strength=0.4, busy=0.5):
    """One hand goes round on the skin, the other taps; the foot closes the hat on two and four."""
    dice = part.band.dice
    for bar in range(bars):
        at = start + 4 * bar
        for beat in range(4):
            part.hit(brush_sweep, at + beat - 0.12, strength + (0.1 if beat in (1, 3) else 0))
            if beat in (1, 3):
                part.hit(brush_tap, at + beat, strength + 0.12)
                part.hit(hat, at + beat, strength - 0.12)
            if dice.random() < busy:
                part.hit(brush_tap, at + beat + 0.5, strength - 0.18)
        part.hit(kick, at, strength)
        if dice.random() < busy:
            part.hit(kick, at + 2, strength - 0.12)
        if bar % 8 == 7:  # leads into the next eight bars
            for beat, more in ((2.5, 0), (3, 0.1), (3.5, 0.2)):
                part.hit(brush_tap, at + beat, strength + more)


def swing_time(part, bars, start=0, strength=0.4):
    """Ding, ding-a-ding: the ride cymbal keeps time, the rest speaks in between."""
    dice = part.band.dice
    for bar in range(bars):
        at = start + 4 * bar
        for beat, more in ((0, 0), (1, 0.12), (1.5, -0.1), (2, 0), (3, 0.12), (3.5, -0.1)):
            if beat % 1 == 0 or dice.random() < 0.9:
                part.hit(ride, at + beat, strength + more)
        for beat in range(4):
            part.hit(kick, at + beat, strength - 0.22)
        for beat in (1, 3):
            part.hit(hat, at + beat, strength)
        for beat in (0.5, 1.5, 2.5, 3.5):
            if dice.random() < 0.16:
                part.hit(brush_tap, at + beat, strength - 0.05)
        if bar % 8 == 7:
            for beat in (2, 2.5, 3.5):
                part.hit(brush_tap, at + beat, strength + 0.1)
