"""Renders the great hall behind the sign-in page: two rows of tables, and a half-round window where the name stands.

blender -b --python hall.py -- [--wide 2400] [--samples 80] [--out folder]"""

import math
import os
import sys

import bpy
import numpy as np

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import develop  # noqa: E402
import kit  # noqa: E402
import views  # noqa: E402
from furniture import sconce  # noqa: E402
from kit import Matrix, ball, box, brass, glowing, lamp, plain, rod, turned, wood  # noqa: E402
from interiors import RACK  # noqa: E402
from rooms import camera, option, prepare  # noqa: E402
from table_model import table  # noqa: E402
from floors import FLOORS  # noqa: E402

FOLDER = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../assets/VantrelGlobalLogin")
HALF, FRONT, BACK, HIGH = 5.4, -3.5, 17.0, 6.2
TABLE_X, ROWS = 3.1, (1.3, 5.4, 9.5)


def arched(wide, foot, spring, place, turn, sky, pane_size, bars, thick=0.055):
    """A round-headed window: its view, iron bars, and a stone edge."""
    spin = Matrix.Translation(kit.Vector(place)) @ Matrix.Rotation(turn, 4, "Z")
    before = set(bpy.data.objects)
    r = wide / 2
    outline = [(r * math.cos(a), spring + r * math.sin(a)) for a in np.linspace(0, math.pi, 33)] + [
        (-r, foot),
        (r, foot),
    ]
    mesh = bpy.data.meshes.new("pane")
    middle = (foot + spring + r) / 2
    mesh.from_pydata([(x, 0, z - middle) for x, z in outline], [], [tuple(range(len(outline)))])
    glowing(kit.add(mesh, kit.view(sky.__name__, sky(), *pane_size, 0.8), (0, 0, middle)))
    iron, stone = plain("#15131A", 0.5), plain("#8A7A66", 0.8)
    for (ax, az), (bx, bz) in zip(outline, outline[1:] + outline[:1]):
        rod((ax, -0.05, az), (bx, -0.05, bz), 0.09, stone, steps=10)
    across, up = bars
    for k in range(1, across):
        x = wide * (k / across - 0.5)
        top = spring + math.sqrt(max(r * r - x * x, 0))
        box((thick, 0.05, top - foot), (x, -0.05, (top + foot) / 2), iron, 0)
    for k in range(1, up):
        z = foot + (spring + r - foot) * k / up
        half = r if z < spring else math.sqrt(max(r * r - (z - spring) ** 2, 0))
        box((2 * half, 0.05, thick), (0, -0.05, z), iron, 0)
    for item in set(bpy.data.objects) - before:
        item.matrix_world = spin @ item.matrix_world


def walls():
    plaster, dark = plain("#9A805E", 0.85), wood("#1A0D0A", "#4A2A20", upright=True)
    length, middle = BACK - FRONT, (BACK + FRONT) / 2
    box((2 * HALF + 1, 0.3, HIGH), (0, BACK + 0.2, HIGH / 2), plaster, 0)
    box((2 * HALF, 0.12, 1.05), (0, BACK, 0.52), dark, 0.01)
    for side in (-1, 1):
        box((length, 0.3, HIGH), (side * (HALF + 0.2), middle, HIGH / 2), plaster, 0, math.pi / 2)
        box((length, 0.10, 0.10), (side * HALF, middle, 1.22), dark, 0.02, math.pi / 2)
        for y in np.arange(-1.0, BACK, 4.1):  # pillars between the windows
            box((0.5, 0.62, HIGH), (side * (HALF - 0.15), y, HIGH / 2), plaster, 0.02)
            box((0.58, 0.70, 1.3), (side * (HALF - 0.15), y, 0.65), dark, 0.015)
            box((0.62, 0.76, 0.16), (side * (HALF - 0.15), y, 4.55), plain("#B09A78", 0.8), 0.02)
        for y in ROWS + (13.5,):
            arched(
                1.7,
                1.5,
                3.6,
                (side * (HALF + 0.02), y - 0.25, 0),
                -side * math.pi / 2,
                views.old_sky,
                (2.6, 4.6),
                (4, 6),
            )
    box((2 * HALF + 1, length, 0.1), (0, middle, HIGH + 0.05), plain("#1C1A2A", 0.8), 0)
    beam = wood("#14100F", "#3A2A28")
    for y in np.arange(1.05, BACK, 4.1):
        box((2 * HALF, 0.3, 0.36), (0, y, HIGH - 0.2), beam, 0.02)
    for x in (-2.7, 0, 2.7):
        box((length, 0.2, 0.2), (x, middle, HIGH - 0.1), beam, 0.02, math.pi / 2)
    arched(6.4, 2.0, 2.75, (0, BACK - 0.02, 0), 0, views.old_sky, (7.0, 4.6), (11, 6), 0.06)


def lamps(x, y):
    """Three black shades on a copper bar along the table."""
    copper = brass(0.3, "#B5713A")
    for k in (-0.72, 0, 0.72):
        at = (x, y + k, 2.16)
        turned(
            [(0.03, 0.20), (0.05, 0.19), (0.08, 0.15), (0.19, 0.06), (0.25, 0)], at, plain("#17151C", 0.25, coat=0.7)
        )
        turned([(0.03, 0.185), (0.075, 0.14), (0.185, 0.055), (0.245, 0.001)], at, plain("#FFEBCB", 0.6, glow=1.6))
        rod((x, y + k, 2.34), (x, y + k, 2.52), 0.012, copper)
        glowing(ball((x, y + k, 2.24), 0.045, plain("#FFDDA8", glow=20)))
        lamp("SPOT", (x, y + k, 2.18), 48, "#FFD9A0", 0.1, (x, y + k, 0))
    rod((x, y - 0.95, 2.52), (x, y + 0.95, 2.52), 0.02, copper)
    for k in (-0.45, 0.45):
        rod((x, y + k, 2.52), (x, y + k, HIGH), 0.009, copper)


def tables():
    """Built once, then set up again in each place."""
    before = set(bpy.data.objects)
    table("Pair_05_06", (0, 0), 0, 2.24, "turned", RACK)
    parts = list(set(bpy.data.objects) - before)
    homes = [item.matrix_world.copy() for item in parts]
    for row, y in enumerate(ROWS):
        for side in (-1, 1):
            lamps(side * TABLE_X, y)
            turn = Matrix.Translation((side * TABLE_X, y, 0)) @ Matrix.Rotation(
                0 if (side > 0) == (row % 2 == 0) else math.pi, 4, "Z"
            )
            for item, home in zip(parts, homes):
                twin = item.copy()
                bpy.context.scene.collection.objects.link(twin)
                twin.matrix_world = turn @ home
    for item in parts:
        bpy.data.objects.remove(item)


def main(words):
    wide = option(words, "--wide", 2400)
    for item in list(bpy.data.objects):
        bpy.data.objects.remove(item)
    prepare(wide, option(words, "--samples", 80), option(words, "--threads", 3))
    bpy.context.scene.render.resolution_y = wide * 1080 // 2400
    pixels = FLOORS["oldTownPoolHall"][0](7).astype(np.float32)
    box((50, 50, 0.02), (0, 8, -0.01), kit.floor(pixels, 12, rough=0.12, uneven=0.04, coat=0.5), 0, math.pi / 4)
    walls()
    tables()
    for side in (-1, 1):
        for y in np.arange(-1.0, 12, 4.1):
            sconce((side * (HALF - 0.42), y, 2.35), "#FFCB8A", 26, out=(-side, 0, 0))
    lamp("AREA", (0, BACK - 0.4, 3.2), 420, "#8FA0FF", 6, (0, 6, 0), size_y=3)
    lamp("AREA", (0, 4, HIGH - 0.5), 210, "#FFE2C0", 9, (0, 4, 0))
    lamp("AREA", (0, FRONT + 0.2, 3.5), 200, "#FFE2C0", 5, (0, 6, 1))
    camera((0, -2.4, 1.86), (0, 8, 1.72), 25)
    develop.render(os.path.join(option(words, "--out", FOLDER), "Login Page Background"), 1.9)


if __name__ == "__main__":
    main(sys.argv[sys.argv.index("--") + 1 :])
