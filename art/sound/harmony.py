"""Notes and chords as musicians write them.

A melody is a line of bars: "D5/1 F5/.5 -/.5 A5/2 | ..." with lengths in beats, `-` for a rest, `!` after a note for an
accent and `~` for a soft one. Chords are a line of bars as well: "Dm7 G7 | Cmaj7", each bar shared out evenly.
"""

import re

PITCH = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}

# Third, fifth, seventh and the colours above that a player adds unasked.
KINDS = {
    "": (0, 4, 7),
    "6": (0, 4, 7, 9),
    "69": (0, 4, 9, 14),
    "maj7": (0, 4, 7, 11),
    "maj9": (0, 4, 11, 14),
    "7": (0, 4, 10, 7),
    "9": (0, 4, 10, 14),
    "13": (0, 4, 10, 21),
    "7b9": (0, 4, 10, 13),
    "7#9": (0, 4, 10, 15),
    "7sus": (0, 5, 10, 7),
    "9sus": (0, 5, 10, 14),
    "m": (0, 3, 7),
    "m6": (0, 3, 7, 9),
    "m7": (0, 3, 7, 10),
    "m9": (0, 3, 10, 14),
    "m11": (0, 3, 10, 17),
    "m7b5": (0, 3, 6, 10),
    "dim7": (0, 3, 6, 9),
    "sus": (0, 5, 7),
}


def midi(name):
    letter, sign, octave = re.fullmatch(r"([A-G])([#b]?)(-?\d)", name).groups()
    return PITCH[letter] + {"#": 1, "b": -1, "": 0}[sign] + 12 * (int(octave) + 1)


def hertz(number):
    return 440 * 2 ** ((number - 69) / 12)


class Chord:
    """`notes` are semitones above the root, root first; `bass` is another lowest note where one is written (C/E)."""

    def __init__(self, name):
        root, kind, _, bass = re.fullmatch(r"([A-G][#b]?)([^/]*)(/([A-G][#b]?))?", name).groups()
        self.name = name
        self.root = midi(root + "0") % 12
        self.notes = KINDS[kind]
        self.bass = midi(bass + "0") % 12 if bass else self.root

    def classes(self, rootless=False):
        return sorted({(self.root + n) % 12 for n in (self.notes[1:] if rootless else self.notes)})


def chords(line, beats):
    """[(beat, length, Chord)] of all bars."""
    found = []
    for bar, names in enumerate(part.split() for part in line.strip().strip("|").split("|")):
        share = beats / len(names)
        found += [(bar * beats + i * share, share, Chord(name)) for i, name in enumerate(names)]
    return found


def melody(line, beats):
    """[(beat, length, midi, accent)]. A bar that does not add up is a misprint."""
    found, at = [], 0.0
    for number, bar in enumerate(line.strip().strip("|").split("|")):
        start = at
        for token in bar.split():
            name, length = token.split("/")
            if name == "_":  # held over from the note before
                beat, held, *rest = found[-1]
                found[-1] = (beat, held + float(length), *rest)
            elif name != "-":
                accent = {"!": 0.18, "~": -0.18}.get(name[-1], 0)
                found.append((at, float(length), midi(name.rstrip("!~")), accent))
            at += float(length)
        if abs(at - start - beats) > 0.01:
            raise ValueError(f"bar {number + 1} has {at - start} beats: {bar}")
    return found


def voicings(line, beats, lowest=52, highest=69, rootless=True):
    """The same chords as notes for the left hand: each moves as little as it can from the one before."""
    found, before = [], [(lowest + highest) / 2]
    for beat, length, chord in chords(line, beats):
        classes = chord.classes(rootless and len(chord.notes) > 3)
        choices = []
        for start in (n for n in range(lowest, highest) if n % 12 in classes):
            notes = [start]
            while len(notes) < len(classes):
                notes.append(next(n for n in range(notes[-1] + 1, notes[-1] + 13) if n % 12 in classes))
            choices.append(notes)

        def effort(notes, before=before):
            steps = sum(min(abs(n - m) for m in before) for n in notes)
            muddy = any(b - a == 1 for a, b in zip(notes, notes[1:]) if a < 57)
            return steps + 5 * muddy + 4 * max(notes[-1] - highest, 0)

        before = min(choices, key=effort)
        found.append((beat, length, before))
    return found


def walk(line, beats, dice, lowest=28, highest=50):
    """A walking bass: the root where a chord begins, steps and chord notes after it, and the next root from a half or
    whole tone away. [(beat, midi)], one for each beat."""
    part = chords(line, beats)
    found = []
    place = 38

    def near(pitch, to):
        options = [n for n in range(lowest, highest + 1) if n % 12 == pitch % 12]
        return min(options, key=lambda n: (abs(n - to), n))

    for i, (beat, length, chord) in enumerate(part):
        following = part[(i + 1) % len(part)][2]
        place = near(chord.bass, place)
        count = int(round(length))
        found.append((beat, place))
        target = near(following.bass, place + dice.integers(-3, 4))
        inner = [n for n in range(lowest, highest + 1) if (n - chord.root) % 12 in {k % 12 for k in chord.notes}]
        for step in range(1, count):
            if step == count - 1:
                nearer = [n for n in (target - 1, target + 1, target - 2, target + 2) if n != place and n >= lowest]
                place = nearer[0] if dice.random() < 0.6 else min(nearer, key=lambda n: abs(n - place))
            else:
                goal = place + (target - place) / (count - step) + dice.normal(0, 2.5)
                place = min((n for n in inner if n != place), key=lambda n: abs(n - goal))
            found.append((beat + step, place))
    return found
