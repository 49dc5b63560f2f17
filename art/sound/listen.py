#!/usr/bin/python3
"""Plays the pairs that ears have to judge; README.md tells what to listen for.

    art/sound/listen.py [--save FOLDER, to hear them on a phone] [numbers of the wanted pairs]
"""

import os
import subprocess
import sys

import numpy as np

from check import MUSIC_UNDER_BALLS, ONE_CHANNEL, read
from synth import RATE, add

BALL, SIGNAL = "AudioClip/ballHit ", "AudioClip/"


def clip(path, decibels=0.0):
    """As loud as the game plays it, in two channels."""
    return np.tile(read(path)[0][0] * 10 ** ((decibels + ONE_CHANNEL) / 20), (2, 1))


def row(*clips, every=0.7):
    """One after the other."""
    sound = np.zeros((2, int(RATE * every * len(clips)) + max(c.shape[1] for c in clips)))
    for i, part in enumerate(clips):
        for ear in (0, 1):
            add(sound[ear], part[ear], i * every)
    return sound


def music(name, start, seconds=8, decibels=-5.0):
    piece = read(f"AudioClip/Music_{name}")[0]
    return piece[:, int(start * RATE) : int((start + seconds) * RATE)] * 10 ** (decibels / 20)


def stroke_over(name, start):
    """A break and what follows, while the room's music plays."""
    sound = music(name, start, decibels=MUSIC_UNDER_BALLS)
    events = [(1, "AudioClip/strike hard", 0), (1.4, "AudioClip/ballBreak a", 0)]
    events += [(4.1, "PocketOriginal/pocket/pocketHit", -3)]
    events += [(1.6 + 0.17 * i, f"{BALL}{4 - i // 4}{'abc'[i % 3]}", -3 - i) for i in range(12)]
    events += [(1.9 + 0.4 * i, f"AudioClip/cushionHit {3 - i // 2}", -4 - 2 * i) for i in range(5)]
    for at, path, decibels in events:
        for ear in (0, 1):
            add(sound[ear], clip(path, decibels)[ear], at)
    return sound


PAIRS = [
    ("soft ball, hard ball", lambda: (row(*[clip(BALL + "1a", -12)] * 3), row(*[clip(BALL + "5a")] * 3))),
    ("three takes, twice", lambda: (row(*[clip(f"{BALL}4{take}", -4) for take in "abc"]),) * 2),
    ("ball, cushion", lambda: (row(*[clip(BALL + "3a", -6)] * 3), row(*[clip("AudioClip/cushionHit 2", -6)] * 3))),
    ("break, single hard ball", lambda: (row(clip("AudioClip/ballBreak a")), row(clip(BALL + "5b")))),
    ("soft stroke, hard stroke", lambda: (row(clip("AudioClip/strike soft", -8)), row(clip("AudioClip/strike hard")))),
    ("pocket: knock, fall", lambda: tuple(row(clip(f"PocketOriginal/pocket/pocket{x}", -2)) for x in ("Hit", "Fall"))),
    ("a stroke over loud, quiet music", lambda: (stroke_over("nineBallHall", 60), stroke_over("villaBilliard", 185))),
    ("turn, trophy, level up", lambda: tuple(row(clip(SIGNAL + x)) for x in ("PlayerTurnToPlay", "trophy", "levelUp"))),
    (
        "won, lost",
        lambda: (row(clip(SIGNAL + "win"), clip(SIGNAL + "coinsAdded"), every=2), row(clip(SIGNAL + "matchLost"))),
    ),
    ("two rooms", lambda: (music("oldTownPoolHall", 20, 12), music("dezirAdivov", 20, 12))),
]


def write(sound, to):
    command = ["sox", "-q", "-t", "f32", "-r", str(RATE), "-c", "2", "-", *to]
    subprocess.run(command, input=np.clip(sound, -1, 1).T.astype("<f4").tobytes(), check=True)


def main():
    wanted = [int(word) for word in sys.argv[1:] if word.isdigit()]
    folder = sys.argv[sys.argv.index("--save") + 1] if "--save" in sys.argv else None
    if folder:
        os.makedirs(folder, exist_ok=True)
    for number, (what, make) in enumerate(PAIRS, 1):
        if wanted and number not in wanted:
            continue
        print(f"{number}. {what}", flush=True)
        for letter, sound in zip("abc", make()):
            write(sound, [os.path.join(folder, f"{number:02}{letter} {what}.wav")] if folder else ["-d"])


if __name__ == "__main__":
    main()
