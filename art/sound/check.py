"""Measures every sound of the game, since a script has no ears. Prints what is out of bounds and fails.

    /usr/bin/python3 art/sound/check.py [--all, to see all figures]

What matters: that a phone's small speaker plays it, that balls sound brighter the harder they meet, that the table
stands out of the music, and that nobody hears where a piece begins again.
"""

import os
import sys
from concurrent.futures import ProcessPoolExecutor

import numpy as np

from band import LOUDNESS
from meters import brightness, decibels, in_the_way, loudest, loudness, on_a_phone
from synth import RATE, high, load, low, shape

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), ".."))
from placeholders import Package  # noqa: E402

STRENGTHS, TAKES = range(1, 6), "abc"
BALLS = [[f"AudioClip/ballHit {strength}{take}" for take in TAKES] for strength in STRENGTHS]

# Seconds. The game relies on some: it starts stackRoll 1.5 s into the clip, coins wait until win has ended, and wheels
# turn as long as they tick.
EFFECTS = {path: 0.12 for takes in BALLS for path in takes} | {
    **{f"AudioClip/ballBreak {take}": 0.3 for take in TAKES},
    **{f"AudioClip/cushionHit {strength}": 0.16 for strength in (1, 2, 3)},
    "AudioClip/strike soft": 0.15,
    "AudioClip/strike hard": 0.15,
    "AudioClip/trayHit": 0.12,
    "AudioClip/MouseClick": 0.06,
    "AudioClip/stackRoll": 3,
    "AudioClip/ejectingStacks": 0.3,
    "AudioClip/PlayerTurnToPlay": 0.4,
    "AudioClip/bubble_pop": 0.12,
    "AudioClip/CuesWheel": 0.4,
    "AudioClip/CoinsBet": 0.6,
    "AudioClip/win": 2,
    "AudioClip/matchLost": 0.9,
    "AudioClip/levelUp": 1.2,
    "AudioClip/trophy": 0.6,
    "AudioClip/coinsAdded": 1,
    "AudioClip/added points snooker": 0.3,
    "AudioClip/SoundTurnCountdownShort": 0.2,
    "AudioClip/SoundTurnCountdownLong": 0.8,
    "AudioClip/heartbeat": 0.6,
    "AudioClip/GoldenWheel": 5.2,
    "AudioClip/DailyWheel": 3.2,
    "AudioClip/lineDrop": 0.4,
    "PocketOriginal/pocket/pocketHit": 0.25,
    "PocketOriginal/pocket/pocketFall": 0.5,
    "SlotsGoldenWheel/sfx/MouseClick": 0.06,
    "SlotsGoldenWheel/sfx/coinsAdded": 1,
    "SlotsGoldenWheel/sfx/thunder": 0.9,
    "SlotsGoldenWheel/sfx/reelRoll": 1,
    "SlotsGoldenWheel/sfx/reelStop": 0.25,
    "RariviZavevivarav/MouseClick": 0.06,
    "RariviZavevivarav/CaromBallHit": 0.12,
    "RariviZavevivarav/CaromCushionHit": 0.16,
    "RariviZavevivarav/CaromStrike": 0.15,
    "VRXCinematicsV2/sfx_supercar_roar": 6.25,
    "VRXCinematicsV2/sfx_black_poolshot": 6.25,
    "VRXCinematicsV2/sfx_black_fire": 6.25,
    "VRXCinematicsV2/sfx_black_noob": 6.25,
    "VRXCinematicsV2/sfx_black_peru_dance": 6.25,
    "VRXProgrammedCelebrationsV1/sfx_fireworks": 4.5,
    "VRXProgrammedCelebrationsV1/sfx_rainbow": 4.5,
    "VRXProgrammedCelebrationsV1/sfx_stars": 4.5,
}
# One of these warns, the other holds the breath: neither may be missed on a phone.
NEVER_MISSED = ("heartbeat", "reelStop")
LOOPS = ["cornerPub", "railAndChalkBar", "oldTownPoolHall", "harbourSkyloft", "villaBilliard", "nineBallHall"]
LOOPS = [f"AudioClip/Music_{room}" for room in [*LOOPS, "dezirAdivov", "crownSnookerClub"]]
THEME = "AudioClip/Game opening theme"
NEVER_HEARD = ["Mouse Highlight", "PoolSounds_SoundRack", "See you later Effect Audio", "wheelPrize"]
NEVER_HEARD = [f"AudioClip/{name}" for name in NEVER_HEARD] + ["PocketOriginal/pocket/pocket fall snooker"]
BLOWS = {"supercar_roar": 2.38, "black_poolshot": 3.01, "black_fire": 2.93, "black_noob": 1.2}
MUSIC_MEGABYTES = 27

# In the game, in decibels: clips of one channel come out softer, half of all contacts are softer than this, and music
# gives way while balls roll.
ONE_CHANNEL, USUAL_CONTACT, MUSIC_UNDER_BALLS = -4.5, -11, -8

package = Package()


def read(path):
    kinds = package.find(path) or {}
    found = kinds.get(".ogg") or kinds.get(".wav")
    return (load(found), os.path.getsize(found)) if found else (None, 0)


def attack(sound):
    """The level of a clip's loudest hundredth of a second."""
    return decibels(np.sqrt(max((piece**2).mean() for piece in np.array_split(sound, max(len(sound) // 441, 1)))))


def between_2_and_5(sound):
    return shape(sound, high(2000), high(2000), low(5000), low(5000))


def seam(sound):
    """How far the bend between end and beginning stands out from the bends around it. A click does by far."""
    joined = np.concatenate([sound[:, -1500:], sound[:, :1500]], axis=1)
    bends = np.abs(np.diff(joined, 2)).max(0)
    return bends[1497:1501].max() / np.percentile(bends, 99)


def effect(path, sound):
    mono, seconds = sound[0], EFFECTS[path]
    loud = np.abs(mono)
    phone = loudest(on_a_phone(mono))
    yield "one channel", len(sound), len(sound) == 1
    yield "seconds", len(mono) / RATE, abs(len(mono) / RATE - seconds) <= 0.1 * seconds
    yield "peak dB", decibels(loud.max()), decibels(loud.max()) < -1
    yield "LUFS on a phone", phone, (-30 if path.endswith(NEVER_MISSED) else -36) < phone < -19
    if path.endswith("reelRoll"):
        yield "seam", seam(sound), seam(sound) < 3
        return
    yield "last sample", loud[-1], loud[-1] < 0.002
    for name, at in BLOWS.items():
        if path.endswith(name):
            blow = np.argmax(loud) / RATE
            yield "blow at", blow, abs(blow - at) < 0.06
            return
    if path.endswith("stackRoll"):
        roll = decibels(np.sqrt((mono[int(1.5 * RATE) : int(2.7 * RATE)] ** 2).mean()))
        yield "roll dB", roll, roll > -30
    elif "sfx_" not in path:
        begins = np.argmax(loud > 0.1 * loud[: RATE // 10].max()) / RATE
        yield "attack after", begins, begins < (0.05 if path.endswith("CuesWheel") else 0.004)


def music(path, sound):
    seconds = sound.shape[1] / RATE
    yield "two channels", len(sound), len(sound) == 2
    loud = loudness(sound, every=0.8)
    yield "LUFS", loud, abs(loud - LOUDNESS) < 1
    yield "peak dB", decibels(np.abs(sound).max()), decibels(np.abs(sound).max()) < -1
    if path == THEME:
        yield "seconds", seconds, 20 <= seconds <= 40
        yield "ends at", np.abs(sound[:, -1]).max(), np.abs(sound[:, -1]).max() < 0.001
        return
    yield "seconds", seconds, 180 <= seconds <= 300
    yield "seam", seam(sound), seam(sound) < 3
    full = sound[:, 30 * RATE : 90 * RATE]  # everybody plays; the rest would take minutes
    ball = attack(between_2_and_5(read("AudioClip/ballHit 3a")[0][0])) + ONE_CHANNEL + USUAL_CONTACT
    over = ball - in_the_way(full) - MUSIC_UNDER_BALLS
    yield "a ball over loud music", over, over > 3
    on_phone = loudness(on_a_phone(full.mean(0)), every=0.8) + MUSIC_UNDER_BALLS
    for clip in ("AudioClip/cushionHit 2", "PocketOriginal/pocket/pocketHit", "PocketOriginal/pocket/pocketFall"):
        over = attack(on_a_phone(read(clip)[0][0])) + ONE_CHANNEL - on_phone
        yield f"{clip.split('/')[-1]} over music on a phone", over, over > 3


def measure(path):
    sound, size = read(path)
    if sound is None:
        return path, [("missing", 0, False)], 0
    if path in NEVER_HEARD:
        return path, [], 0
    return path, list(effect(path, sound) if path in EFFECTS else music(path, sound)), size


def clicks():
    """A harder blow is a brighter one."""
    centres = [np.mean([brightness(read(path)[0][0]) for path in takes]) for takes in BALLS]
    growth = [b / a for a, b in zip(centres, centres[1:])]
    yield "brighter at each step", min(growth), min(growth) > 1.04
    yield "brighter in all", centres[-1] / centres[0], centres[-1] / centres[0] > 1.6


def main():
    with ProcessPoolExecutor(3) as workers:
        measured = list(workers.map(measure, [*LOOPS, THEME, *EFFECTS, *NEVER_HEARD]))
    measured.append(("balls", list(clicks()), 0))
    size = sum(size for path, _, size in measured if path in (*LOOPS, THEME)) / 1e6
    measured.append(("music", [("megabytes", size, size < MUSIC_MEGABYTES)], 0))
    wrong = 0
    for path, figures, _ in measured:
        bad = [f"{name} {value:.3g}" for name, value, good in figures if not good]
        wrong += len(bad)
        if bad or "--all" in sys.argv:
            print(f"{path}: " + ", ".join(bad or [f"{name} {value:.3g}" for name, value, _ in figures]))
    print(f"{wrong} figures out of bounds." if wrong else "All sounds are as they should be.")
    return bool(wrong)


if __name__ == "__main__":
    sys.exit(main())
