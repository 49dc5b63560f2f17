"""The rooms for the cards at a desk, which are half as wide again as high. The lens is wider, so that floor and table are
seen whole:

blender -b --python wide.py -- cornerPub [--samples 72] [--threads 3] [--width 1080] [--out folder]"""

import os
import sys

import bpy

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import develop  # noqa: E402
import rooms  # noqa: E402
from goods_shed import shed  # noqa: E402
from interiors import INTERIORS  # noqa: E402

FOLDER = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../assets/DeskHome/Rooms")
LENS, BRIGHTER = {"nineBallHall": 25}, {"nineBallHall": 1.15}
ROOMS = {**INTERIORS, "railAndChalkBar": shed}


def main(words):
    venue, folder = words[0], rooms.option(words, "--out", FOLDER)
    for item in list(bpy.data.objects):
        bpy.data.objects.remove(item)
    rooms.prepare(64, rooms.option(words, "--samples", 72), rooms.option(words, "--threads", 3))
    look = ROOMS[venue]()
    render = bpy.context.scene.render
    render.resolution_x = rooms.option(words, "--width", 1080)
    render.resolution_y = render.resolution_x * 2 // 3
    eye, aim, _ = look["camera"]
    rooms.camera(eye, aim, LENS.get(venue, 26))
    develop.render(os.path.join(folder, venue), look["exposure"] * BRIGHTER.get(venue, 1))


if __name__ == "__main__":
    main(sys.argv[sys.argv.index("--") + 1 :])
