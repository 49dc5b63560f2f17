"""Music of the rooms and of the home.

    /usr/bin/python3 art/sound/music.py [words of the wanted paths]

The songs stand in songs/, one a file; the band that plays them is in band.py and voices.py.
"""

import importlib
import sys

from synth import save_packed

SONGS = {
    "AudioClip/Music_cornerPub": "corner_pub",
    "AudioClip/Music_railAndChalkBar": "rail_and_chalk_bar",
    "AudioClip/Music_oldTownPoolHall": "old_town_pool_hall",
    "AudioClip/Music_harbourSkyloft": "harbour_sky_loft",
    "AudioClip/Music_villaBilliard": "villa_billiard",
    "AudioClip/Music_nineBallHall": "nine_ball_hall",
    "AudioClip/Music_dezirAdivov": "dezir_adivov",
    "AudioClip/Music_crownSnookerClub": "crown_snooker_club",
    "AudioClip/Game opening theme": "opening",
}

if __name__ == "__main__":
    for path, name in SONGS.items():
        if not sys.argv[1:] or any(word.lower() in path.lower() for word in sys.argv[1:]):
            save_packed(path, importlib.import_module("songs." + name).play(), quality=3)
            print(path)
