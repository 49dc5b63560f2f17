"""Solos: what a player makes of the chords while the theme rests.

A lick is a gesture of some bars: "0/.5 1/.5 -1!/1 -/2" are steps along the scale that fits the chord, with lengths in
beats, `-` for a rest, `!` for an accent. A player says something, says it again over the next chords, turns it upside
down, and answers it.
"""

import itertools

import numpy as np

from harmony import chords, melody

MAJOR = (0, 2, 4, 5, 7, 9, 11)


def lick_notes(lick, beats):
    """[(beat, length, steps, accent)] and the beats it takes: whole bars, or it is a misprint."""
    found, at = [], 0.0
    for token in lick.replace("|", " ").split():
        name, length = token.split("/")
        if name != "-":
            found.append((at, float(length), int(name.rstrip("!")), 0.15 if name.endswith("!") else 0))
        at += float(length)
    if at % beats:
        raise ValueError(f"{at} beats: {lick}")
    return found, at


def scale_over(chord, key):
    """The chord's own notes, and those of the key that don't rub against them."""
    own = {(chord.root + n) % 12 for n in chord.notes}
    passing = {(key + n) % 12 for n in MAJOR}
    return own, own | {n for n in passing if not {(n + 1) % 12, (n - 1) % 12} & own}


def improvise(line, licks, key, beats=4, lowest=62, highest=81, seed=1):
    """A solo over the chords of `line`, as `melody` gives it. `key` is the pitch class of the major scale in use."""
    dice = np.random.default_rng(seed)
    part = chords(line, beats)
    total = part[-1][0] + part[-1][1]
    found, place, start, last = [], (lowest + highest) // 2, 0.0, None

    def sounding(beat):
        # A note just before a new chord already belongs to it.
        return [c for c in part if c[0] <= beat + (0.5 if beat % 1 >= 0.5 else 0) + 0.01][-1][2]

    for how in itertools.cycle(("new", "again", "turned", "new")):
        if start > total - 0.01:
            return found
        if how == "new" or last is None:
            last = licks[dice.choice([i for i, lick in enumerate(licks) if lick is not last])]
        notes, taken = lick_notes(last, beats)
        # Each eight bars climb to their sixth and come down again.
        height = np.sin(np.pi * ((start / beats) % 8 + 1) / 9) * 0.6 + 0.2
        place = 0.5 * place + 0.5 * (lowest + height * (highest - lowest))
        for i, (at, length, steps, accent) in enumerate(notes):
            beat = start + at
            if beat >= total - 0.01:
                break
            own, scale = scale_over(sounding(beat), key)
            rests = length >= 1 or i == 0 or i == len(notes) - 1
            steps = -steps if how == "turned" else steps
            if not lowest <= place + 2 * steps <= highest:
                steps = -steps
            inside = [n for n in range(lowest - 2, highest + 3) if n % 12 in scale]
            here = min(range(len(inside)), key=lambda k: abs(inside[k] - place))
            wanted = inside[min(max(here + steps, 0), len(inside) - 1)]
            if rests:
                wanted = min((n for n in inside if n % 12 in own), key=lambda n: (abs(n - wanted), n))
            found.append((beat, min(length, total - beat), wanted, accent))
            place = wanted
        start += taken


def three_rounds(theme, beats=4, silent=2, **how):
    """[(harmony, notes, round)] for a piece that is heard for ten minutes: its theme; a solo over the same chords; then
    `silent` sections for those who accompany, before the theme comes home."""
    told = [(harmony, melody(tune, beats) if tune else None) for harmony, tune in theme]
    solo = [
        (harmony, improvise(harmony, beats=beats, **{**how, "seed": how.get("seed", 1) + i}) if notes else None)
        for i, (harmony, notes) in enumerate(told)
    ]
    home = [(harmony, None if i < silent else notes) for i, (harmony, notes) in enumerate(told)]
    return [(*section, turn) for turn, sections in enumerate((told, solo, home)) for section in sections]
