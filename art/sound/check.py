"""Measures every sound of the game, since a script has no ears. Prints what is out of bounds and fails.

    /usr/bin/python3 art/sound/check.py [--all, to see all figures]

Effects: length, attack on the first sample, peak at -6 dB, silence at the end. Music: length, loudness, a seam that
cannot be heard, and room for the balls between 2 and 5 kHz.
"""

import os
import sys

import numpy as np

from band import LOUDNESS, in_the_way, loudness
from synth import RATE, high, load, low, shape

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), ".."))
from placeholders import Package  # noqa: E402

# Seconds. The game relies on some: it starts stackRoll 1.5 s into the clip, and coins wait until win has ended.
EFFECTS = {
    "AudioClip/MouseClick": 0.06,
    "AudioClip/strike": 0.15,
    "AudioClip/ballHit": 0.12,
    "AudioClip/ballHit medium": 0.12,
    "AudioClip/ballHit soft": 0.12,
    "AudioClip/cushionHit": 0.15,
    "AudioClip/cushionHit medium": 0.15,
    "AudioClip/cushionHit soft": 0.15,
    "AudioClip/stackRoll": 3,
    "AudioClip/ejectingStacks": 0.3,
    "AudioClip/PlayerTurnToPlay": 0.4,
    "AudioClip/bubble_pop": 0.12,
    "AudioClip/CuesWheel": 0.4,
    "AudioClip/CoinsBet": 0.6,
    "AudioClip/win": 2,
    "AudioClip/coinsAdded": 1,
    "AudioClip/added points snooker": 0.3,
    "AudioClip/SoundTurnCountdownShort": 0.2,
    "AudioClip/SoundTurnCountdownLong": 0.8,
    "AudioClip/heartbeat": 0.6,
    "AudioClip/GoldenWheel": 5.2,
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
    "RariviZavevivarav/CaromCushionHit": 0.15,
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
LOOPS = ["cornerPub", "railAndChalkBar", "oldTownPoolHall", "harbourSkyloft", "villaBilliard", "nineBallHall"]
LOOPS = [f"AudioClip/Music_{room}" for room in LOOPS + ["crownSnookerClub"]]
THEME = "AudioClip/Game opening theme"
NEVER_HEARD = ["Mouse Highlight", "PoolSounds_SoundRack", "See you later Effect Audio", "wheelPrize"]
NEVER_HEARD = [f"AudioClip/{name}" for name in NEVER_HEARD] + ["PocketOriginal/pocket/pocket fall snooker"]
BLOWS = {"supercar_roar": 2.38, "black_poolshot": 3.01, "black_fire": 2.93, "black_noob": 1.2}
MUSIC_MEGABYTES = 25


def decibels(value):
    return 20 * np.log10(max(value, 1e-9))


def seam(sound):
    """How far the bend between end and beginning stands out from the bends around it. A click does by far."""
    joined = np.concatenate([sound[:, -1500:], sound[:, :1500]], axis=1)
    bends = np.abs(np.diff(joined, 2)).max(0)
    return bends[1497:1501].max() / np.percentile(bends, 99)


def effect(path, sound, seconds):
    mono = sound[0]
    loud = np.abs(mono)
    yield "one channel", len(sound), len(sound) == 1
    yield "seconds", len(mono) / RATE, abs(len(mono) / RATE - seconds) <= 0.1 * seconds
    peak = -11 if path.endswith("medium") else -16.5 if path.endswith("soft") else -6
    yield "peak dB", decibels(loud.max()), abs(decibels(loud.max()) - peak) < 1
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
        roll = np.sqrt((mono[int(1.5 * RATE) : int(2.7 * RATE)] ** 2).mean())
        yield "roll dB", decibels(roll), decibels(roll) > -30
    elif "sfx_" not in path:
        attack = np.argmax(loud > 0.1 * loud[: RATE // 10].max()) / RATE
        yield "attack after", attack, attack < (0.05 if path.endswith("CuesWheel") else 0.004)


def music(path, sound, quiet_ball):
    seconds = sound.shape[1] / RATE
    yield "two channels", len(sound), len(sound) == 2
    yield "LUFS", loudness(sound), abs(loudness(sound) - LOUDNESS) < 1
    yield "peak dB", decibels(np.abs(sound).max()), decibels(np.abs(sound).max()) < -1
    yield "below a quiet ball", quiet_ball - in_the_way(sound), quiet_ball - in_the_way(sound) > 8
    if path == THEME:
        yield "seconds", seconds, 20 <= seconds <= 40
        yield "ends at", np.abs(sound[:, -1]).max(), np.abs(sound[:, -1]).max() < 0.001
    else:
        yield "seconds", seconds, 60 <= seconds <= 90.01
        yield "seam", seam(sound), seam(sound) < 3


def main():
    package, wrong, size = Package(), 0, 0

    def file(path):
        kinds = package.find(path) or {}
        return kinds.get(".ogg") or kinds.get(".wav")

    # A ball that is touched gently: a third of the full volume, in the hundredth of a second in which it clicks.
    click = shape(load(file("AudioClip/ballHit"))[0], high(2000), high(2000), low(5000), low(5000))
    quiet_ball = decibels(0.33 * np.sqrt((click[:441] ** 2).mean()))

    for path in [*EFFECTS, *LOOPS, THEME, *NEVER_HEARD]:
        found = file(path)
        if not found:
            print(f"{path}: missing")
            wrong += 1
        elif path not in NEVER_HEARD:
            sound = load(found)
            is_music = path not in EFFECTS
            size += os.path.getsize(found) if is_music else 0
            figures = list(music(path, sound, quiet_ball) if is_music else effect(path, sound, EFFECTS[path]))
            bad = [f"{name} {value:.3g}" for name, value, good in figures if not good]
            wrong += len(bad)
            if bad or "--all" in sys.argv:
                print(f"{path}: " + ", ".join(bad or [f"{name} {value:.3g}" for name, value, _ in figures]))
    if size > MUSIC_MEGABYTES * 1e6:
        print(f"music takes {size / 1e6:.0f} MB")
        wrong += 1
    print(f"{wrong} figures out of bounds." if wrong else "All sounds are as they should be.")
    return bool(wrong)


if __name__ == "__main__":
    sys.exit(main())
