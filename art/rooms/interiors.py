"""The eight rooms: what stands in each, and where the camera is. The table stands right of the middle; the floor at
the lower left stays bare, since a trophy stand covers it, and a sign hangs over part of the upper half."""

import math

import kit
import numpy as np
import views
from furniture import (
    TABLE,
    arch_wall,
    bench,
    bottles,
    chandelier,
    cue_rack,
    curtain,
    fill,
    ground,
    long_lamp,
    over_table,
    picture_frame,
    sconce,
    shades,
    stool,
    walls,
    window,
)
from kit import ball, box, brass, brick, glowing, lamp, plain, rod, turned, wood
from table_model import table

CAMERA = ((-0.80, -2.95, 1.78), (0.20, 0.35, 0.95), 30)
PUB_RACK = (
    "#B8141B #F5BD16 #B8141B #F5BD16 #17191D #B8141B #B8141B #F5BD16 "
    "#B8141B #F5BD16 #F5BD16 #B8141B #F5BD16 #F5BD16 #B8141B"
).split()
RACK = (
    "#F5BD16 #1D3F9E #D22B20 #5A2A86 #17191D #EF7B1A #0B6B3A #7A1A1C "
    "#F5BD16 #1D3F9E #D22B20 #5A2A86 #EF7B1A #0B6B3A #7A1A1C"
).split()


def corner_pub():
    ground("cornerPub", rough=0.34, coat=0.3)
    walls(brick("#7E4630", "#4E281C"))
    dado = wood("#190C06", "#4A2A18", upright=True)
    box((6.3, 0.06, 0.95), (0.15, 3.67, 0.475), dado, 0.004)
    box((6.3, 0.09, 0.06), (0.15, 3.66, 0.96), wood("#190C06", "#5B3620"), 0.01)
    box((7.5, 0.06, 0.95), (-2.97, 0, 0.475), dado, 0.004, math.pi / 2)
    beam = wood("#140A05", "#4A2C19")
    box((6.6, 7.6, 0.04), (0.15, 0, 2.97), wood("#140A05", "#38200F"), 0)
    for y in (-1.6, 0.0, 1.6, 3.2):
        box((6.6, 0.17, 0.2), (0.15, y, 2.83), beam, 0.012)
    table("Pair_01_02", *TABLE, 1.98, "turned", PUB_RACK)
    shades("#1C4A30")
    # The bar: counter, shelves with a strip of light over each row of bottles.
    box((2.5, 0.5, 1.05), (0.95, 2.95, 0.525), wood("#1E0E06", "#6B3D22", upright=True), 0.012)
    box((2.64, 0.62, 0.05), (0.95, 2.93, 1.075), wood("#2A1409", "#8A5230", coat=1.0), 0.015)
    rod((-0.3, 2.62, 0.2), (2.2, 2.62, 0.2), 0.02, brass())
    for k, z in enumerate((1.30, 1.66, 2.02)):
        box((2.3, 0.2, 0.03), (0.95, 3.56, z), wood("#2A1409", "#7A4828"), 0.004)
        bottles(-0.12, 2.02, 3.55, z + 0.015, 5 + k)
        lamp("AREA", (0.95, 3.5, z + 0.34), 9, "#FFB765", 2.1, (0.95, 3.62, z), size_y=0.05)
    for x in (-0.22, 2.12):
        box((0.09, 0.24, 1.3), (x, 3.56, 1.72), wood("#1E0E06", "#6B3D22", upright=True), 0.01)
    box((2.5, 0.28, 0.12), (0.95, 3.55, 2.40), wood("#1E0E06", "#6B3D22"), 0.02)
    stool(0.2, 2.3)
    stool(0.95, 2.25)
    stool(1.7, 2.28)
    bench(-2.62, 1.4, 2.6, math.pi / 2)
    window(-2.1, 3.62, 1.75, 0.95, 1.0)
    lamp("AREA", (-2.1, 3.4, 1.8), 22, "#7FA0FF", 0.9, (-1.2, 0, 0.4))
    sconce((-0.75, 3.58, 1.72))
    sconce((2.75, 3.58, 1.72))
    sconce((-2.92, 0.2, 1.72), out=(1, 0, 0))
    picture_frame(-2.93, 1.7, 1.7, 0.7, 0.5, views.yard, math.pi / 2)
    cue_rack(3.18, 2.3, -math.pi / 2)
    for k, colour in enumerate(("#15110E", "#D8C8A0", "#15110E", "#9A241C", "#1C5A34")):  # a dartboard
        rod(
            (3.19 - 0.008 * k, 1.3, 1.78),
            (3.17 - 0.008 * k, 1.3, 1.78),
            (0.25, 0.2, 0.13, 0.06, 0.025)[k],
            plain(colour, 0.8),
            steps=40,
        )
    fill()
    return dict(camera=CAMERA, exposure=1.9)


def frame_of_timber(post, timber):
    for x in (-2.85, 3.1):
        for y in (-1.4, 1.1, 3.55):
            box((0.2, 0.2, 3.0), (x, y, 1.5), post, 0.015)
    for y in (-1.4, 1.1, 3.5):
        box((6.6, 0.2, 0.22), (0.1, y, 2.9), timber, 0.015)
        for x in (-1, 1):
            rod((0.1 + x * 2.85, y, 2.15), (0.1 + x * 2.1, y, 2.85), 0.06, timber)
    box((6.8, 8, 0.05), (0.1, 0, 3.28), wood("#241509", "#6B4A2A", coat=0, rough=0.7), 0)


def goods_shed():
    ground("railAndChalkBar", rough=0.5)
    walls(brick("#8A6A50", "#5B4534", "#4A4038"), high=3.3)
    timber, iron = wood("#2E1C0E", "#8A6238", coat=0.0, rough=0.6), plain("#2B2B2E", 0.45, metal=0.8)
    post = wood("#2E1C0E", "#8A6238", coat=0.0, rough=0.6, upright=True)
    frame_of_timber(post, timber)
    # The gate where the wagons came in, half open on the evening.
    glowing(box((1.25, 0.01, 2.1), (-1.25, 3.66, 1.05), kit.view("yard", views.yard(), 1.25, 2.1, 0.9), 0))
    for k in range(6):
        box(
            (0.2, 0.05, 2.25),
            (-2.6 + k * 0.205, 3.58, 1.13),
            wood("#3A120B", "#A3402A", coat=0, rough=0.6, upright=True),
            0.006,
        )
    rod((-2.8, 3.54, 2.32), (0.2, 3.54, 2.32), 0.025, iron)
    lamp("AREA", (-1.2, 3.4, 1.4), 20, "#7F9AE0", 1.0, (-0.4, 0, 0.2))
    # Slate boards with the scores in chalk.
    for x, hand in ((0.95, 3), (2.05, 4)):
        picture_frame(x, 3.64, 1.78, 0.95, 1.15, "#1E2426", frame="#8A6238")
        rng = np.random.default_rng(hand)
        for row in range(7):
            for k in range(int(rng.integers(2, 6))):
                box((0.008, 0.004, 0.06), (x - 0.34 + k * 0.035, 3.618, 2.18 - row * 0.13), plain("#D8DAD2", 0.9), 0)
            box((rng.uniform(0.12, 0.28), 0.004, 0.008), (x + 0.2, 3.618, 2.17 - row * 0.13), plain("#D8DAD2", 0.9), 0)
    lamp("SPOT", (1.5, 2.7, 2.7), 46, "#FFE2B8", 0.05, (1.5, 3.65, 1.6), 75)
    for x, y, z in ((2.7, 2.9, 0.3), (2.62, 3.2, 0.86), (2.72, 2.25, 0.28)):
        box((0.56, 0.56, 0.55), (x, y, z), wood("#4A3018", "#B08850", coat=0, rough=0.7), 0.01, 0.12 * x)
    for x in (0.3, 0.75):
        turned([(0.24, 0), (0.29, 0.22), (0.30, 0.42), (0.29, 0.62), (0.24, 0.86), (0, 0.86)], (x * 1.25, 3.3, 0), post)
    cue_rack(-2.86, 2.3, math.pi / 2)
    table("Pair_03_04", *TABLE, 1.98, "square", RACK)
    shades("#A33A26", watts=40, light="#FFE2B8", trim="#8E8A84", top=3.25)
    sconce((0.25, 3.58, 1.9), "#FFD9A0")
    sconce((-2.9, 0.0, 1.8), "#FFD9A0", out=(1, 0, 0))
    fill(130, "#FFE6C8", 60)
    return dict(camera=CAMERA, exposure=1.9)


def old_hall():
    ground("oldTownPoolHall", 3.4, rough=0.16, uneven=0.05)
    stone = plain("#6E6A68", 0.8)
    walls(stone, high=3.8)
    arch_wall(
        3.7, ((-2.05, 1.15), (-0.45, 1.15), (1.15, 1.15), (2.7, 1.0)), 1.9, plain("#8E877E", 0.7), views.old_town, 0.9
    )
    for x in (-2.86, -1.25, 0.35, 1.95):
        turned(
            [(0.17, 0), (0.17, 0.12), (0.12, 0.2), (0.11, 2.36), (0.17, 2.48), (0.19, 2.56)],
            (x, 3.25, 0),
            plain("#A39B90", 0.55, coat=0.2),
        )
        box((0.42, 0.42, 0.09), (x, 3.25, 2.60), plain("#A39B90", 0.6), 0.01)
    box((6.6, 0.42, 0.16), (0.1, 3.25, 2.73), plain("#8E877E", 0.7), 0.01)
    glowing(box((6.6, 0.02, 0.03), (0.1, 3.02, 2.70), plain("#5B7DFF", glow=5), 0))
    lamp("AREA", (0.1, 2.95, 2.65), 34, "#5B7DFF", 6, (0.1, 1.2, 0), size_y=0.08)
    lamp("AREA", (-1.6, 3.1, 2.0), 60, "#7F9CFF", 2.0, (-0.8, 0, 0))
    box((6.8, 8, 0.05), (0.1, 0, 3.78), plain("#3A3438", 0.8), 0)
    table("Pair_05_06", *TABLE, 2.12, "turned", RACK, cue=True)
    shades("#20356E", watts=44, light="#F2F0FF", trim="#C9A45B", top=3.75)
    bench(-2.55, 0.9, 2.4, math.pi / 2, "#1E2C55")
    cue_rack(3.18, 2.2, -math.pi / 2)
    sconce((-2.9, 2.3, 1.9), "#FFD2A0", out=(1, 0, 0))
    sconce((3.2, 1.2, 1.9), "#FFD2A0", out=(-1, 0, 0))
    fill(120, "#E4E8FF", 60)
    return dict(camera=CAMERA, exposure=1.9)


def sky_loft():
    ground("harbourSkyloft", 5.2, rough=0.2, uneven=0.06)
    concrete = plain("#5A5F64", 0.7)
    walls(concrete, open_back=True, high=3.2)
    glowing(box((25, 0.02, 14), (0.4, 9, 2.5), kit.view("harbour", views.harbour(), 25, 14, 1.0), 0))
    steel = plain("#20252B", 0.35, metal=0.7)
    for x in np.linspace(-3.0, 3.3, 6):
        box((0.07, 0.12, 3.2), (x, 3.7, 1.6), steel, 0.005)
    for z in (0.06, 2.45, 3.1):
        box((6.4, 0.12, 0.07), (0.15, 3.7, z), steel, 0.005)
    box((6.8, 8, 0.06), (0.1, 0, 3.2), plain("#31363C", 0.8), 0)
    for y in (-1.5, 1.0, 3.4):
        box((6.6, 0.12, 0.24), (0.1, y, 3.05), steel, 0.005)
    glowing(box((0.02, 6.6, 0.03), (-2.97, 0.2, 2.75), plain("#49C3E8", glow=8), 0))
    lamp("AREA", (-2.85, 0.4, 2.7), 36, "#49C3E8", 6, (-2.2, 0.4, 0), size_y=0.1)
    table("Pair_07_08", *TABLE, 2.12, "steel", RACK)
    long_lamp("#20252B", "#DDF0FF", 90, 3.2)
    box((2.3, 0.85, 0.28), (-1.55, 2.85, 0.26), plain("#39424C", 0.8), 0.08)
    box((2.3, 0.22, 0.46), (-1.55, 3.2, 0.55), plain("#39424C", 0.8), 0.08)
    for x in (-2.2, -0.95):
        box((0.5, 0.16, 0.36), (x, 3.0, 0.56), plain("#49829A", 0.8), 0.07, 0.1 * x)
    turned([(0.14, 0), (0.02, 0.02), (0.014, 1.5), (0, 1.5)], (-2.72, 2.5, 0), steel)
    turned([(0.14, 1.42), (0.10, 1.66)], (-2.72, 2.5, 0), plain("#FFDFB8", 0.7, glow=2.2))
    lamp("POINT", (-2.72, 2.5, 1.5), 20, "#FFC98A", 0.1)
    cue_rack(3.18, 2.0, -math.pi / 2)
    lamp("POINT", (2.6, 2.9, 2.2), 40, "#FFC98A", 0.2)
    fill(150, "#F2F0FF", 80)
    return dict(camera=CAMERA, exposure=1.9)


def villa():
    ground("villaBilliard", 3.6, rough=0.28, coat=0.3)
    plaster = plain("#8A7A5E", 0.85)
    walls(plaster, high=3.1)
    panel = plain("#CFC3A4", 0.5, coat=0.2)
    box((6.3, 0.05, 0.9), (0.15, 3.68, 0.45), panel, 0.004)
    box((6.3, 0.08, 0.05), (0.15, 3.67, 0.92), panel, 0.01)
    for k in range(7):
        box((0.68, 0.07, 0.6), (-2.6 + k * 0.9, 3.67, 0.45), panel, 0.02)
    box((7.5, 0.05, 0.9), (-2.98, 0, 0.45), panel, 0.004, math.pi / 2)
    box((6.8, 8, 0.05), (0.1, 0, 3.1), plain("#C8BC9E", 0.8), 0)
    # Garden doors, with the last light on the lawn.
    for x in (-1.75, -0.95):
        window(x, 3.6, 1.22, 0.76, 2.3, panes=(2, 5), sky=views.garden, glow=0.75, frame="#E4DAC0")
    for side in (-2.42, -0.28):
        curtain(side, 3.5, 2.65, 0.5, "#3C2450")
    rod((-2.75, 3.5, 2.67), (0.05, 3.5, 2.67), 0.018, brass())
    lamp("AREA", (-1.35, 3.35, 1.5), 40, "#A8D8C4", 1.5, (-0.6, 0, 0.2))
    # Fireplace with a picture over it.
    marble = plain("#D8D0C0", 0.25, coat=0.5)
    box((0.24, 0.34, 1.0), (1.02, 3.5, 0.5), marble, 0.01)
    box((0.24, 0.34, 1.0), (2.18, 3.5, 0.5), marble, 0.01)
    box((1.7, 0.44, 0.12), (1.6, 3.48, 1.06), marble, 0.015)
    box((0.95, 0.05, 0.95), (1.6, 3.64, 0.47), plain("#0C0806", 0.9), 0)
    for k in range(9):
        turned(
            [(0.035, 0), (0.05, 0.07), (0.02, 0.2), (0.0, 0.27 + 0.03 * (k % 3))],
            (1.28 + k * 0.08, 3.52, 0.1),
            plain("#FF8A2A", glow=5),
            10,
        )
    for x in (1.4, 1.8):
        rod((x - 0.3, 3.5, 0.08), (x + 0.2, 3.46, 0.12), 0.045, wood("#160B05", "#3E2614"))
    lamp("POINT", (1.6, 3.3, 0.35), 34, "#FF9A45", 0.15)
    picture_frame(1.6, 3.66, 1.78, 1.05, 0.8, views.old_town, frame="#C29A4A")
    table("Pair_09_10", *TABLE, 2.2, "turned", RACK)
    shades("#51316E", watts=44, light="#FFE8C8", trim="#D2A957", top=3.05)
    for x in (0.62, 2.65):
        sconce((x, 3.6, 1.75), "#FFD9A8")
    box((0.8, 0.75, 0.26), (-2.35, 1.5, 0.32), plain("#6B3F5E", 0.75), 0.07)
    box((0.2, 0.78, 0.62), (-2.72, 1.5, 0.66), plain("#6B3F5E", 0.75), 0.07)
    for y in (1.12, 1.88):
        box((0.78, 0.13, 0.2), (-2.38, y, 0.53), plain("#6B3F5E", 0.75), 0.05)
    fill(120, "#FFF0DA", 70)
    return dict(camera=CAMERA, exposure=1.55)


def arena():
    ground("nineBallHall", 4.2, rough=0.12, uneven=0.04)
    walls(plain("#101014", 0.7), high=4.2)
    box((6.8, 8, 0.05), (0.1, 0, 4.15), plain("#08080A", 0.8), 0)
    rng = np.random.default_rng(12)
    for row in range(5):  # the stands, their seats just catching the light
        y, z = 2.35 + row * 0.34, 0.42 + row * 0.30
        box((6.2, 0.5, z), (0.15, y + 0.1, z / 2), plain("#16161C", 0.7), 0.004)
        glowing(
            box(
                (6.2, 0.012, 0.014),
                (0.15, y - 0.155, z - 0.01),
                plain("#D0558F" if row % 2 else "#2294D2", glow=3.0),
                0,
            )
        )
        for k in range(11):
            box(
                (0.42, 0.07, 0.36),
                (-2.65 + k * 0.56, y + 0.18, z + 0.2),
                plain(str(rng.choice(["#22222C", "#2A2A36", "#1C1C26"])), 0.5),
                0.03,
            )
    truss = plain("#A8ACB4", 0.35, metal=0.9)
    for y in (0.6, 0.9):
        for z in (3.0, 3.26):
            rod((-3, y, z), (3.3, y, z), 0.02, truss)
    for k in range(21):
        x = -3 + k * 0.3
        rod((x, 0.6, 3.0 if k % 2 else 3.26), (x + 0.3, 0.6, 3.26 if k % 2 else 3.0), 0.011, truss, steps=8)
        rod((x, 0.6, 3.0), (x + 0.3, 0.9, 3.0), 0.011, truss, steps=8)
    for k, x in enumerate((-2.4, -1.4, -0.4, 1.6, 2.5)):
        turned([(0, 0.26), (0.08, 0.26), (0.10, 0.05), (0.11, 0)], (x, 0.7, 2.68), plain("#0C0C10", 0.4))
        colour = ("#D0558F", "#6FB7FF", "#FFFFFF")[k % 3]
        glowing(ball((x, 0.7, 2.70), 0.07, plain(colour, glow=9)))
        lamp("SPOT", (x, 0.7, 2.62), 85, colour, 0.05, (x * 0.8, 2.8, 0.6), 50)
    for x, face in ((-1.75, "#14537A"), (2.0, "#6B2A4C")):
        glowing(box((1.5, 0.04, 0.78), (x, 3.6, 2.85), plain(face, glow=0.8), 0.01))
        for k in range(3):
            glowing(ball((x - 0.4 + k * 0.4, 3.56, 2.85), 0.13, plain(("#F5BD16", "#F6F1E4", "#D22B20")[k], glow=0.5)))
    table("Pair_11_12", *TABLE, 2.2, "steel", ["#F5BD16", "#1D3F9E", "#D22B20"], cue=True)
    long_lamp("#0E0E12", "#F6F9FF", 110, 4.1, wide=0.7)
    for x in (-2.9, 3.2):
        glowing(box((0.02, 6.0, 0.03), (x, 0.2, 0.25), plain("#D0558F", glow=6), 0))
        lamp("AREA", (x * 0.97, 0.2, 0.3), 26, "#D0558F", 5.5, (0, 0.2, 0.0), size_y=0.08)
    for x in (-1.8, 0.2, 2.2):
        lamp("SPOT", (x, 1.2, 3.6), 70, "#B9A8FF", 0.1, (x, 3.2, 1.1), 80)
    fill(130, "#E6ECFF", 60)
    return dict(camera=CAMERA, exposure=2.0)


def casino():
    ground("dezirAdivov", 5.0, rough=0.13, uneven=0.05)
    walls(plain("#5E1616", 0.75), high=4.2)
    gold, marble = brass(0.28, "#D8A63A"), plain("#CDB998", 0.2, coat=0.6)
    box((6.8, 8, 0.05), (0.1, 0, 4.18), plain("#8E6E44", 0.7), 0)
    for x in (-2.7, -1.15, 1.35, 2.95):
        turned([(0.24, 0), (0.24, 0.14), (0.17, 0.24), (0.16, 2.7)], (x, 3.25, 0), marble)
        turned([(0.165, 2.66), (0.19, 2.72), (0.17, 2.78), (0.27, 3.02), (0.29, 3.08)], (x, 3.25, 0), gold)
        turned([(0.185, 0.22), (0.20, 0.25), (0.185, 0.28)], (x, 3.25, 0), gold)
    box((6.7, 0.6, 0.24), (0.1, 3.3, 3.2), marble, 0.02)
    box((6.7, 0.64, 0.05), (0.1, 3.3, 3.1), gold, 0.01)
    for x, wide in ((-1.95, 0.9), (0.1, 1.9), (2.15, 0.9)):
        curtain(x - wide * 0.36, 3.6, 3.05, wide * 0.45, "#7A1420")
        curtain(x + wide * 0.36, 3.6, 3.05, wide * 0.45, "#7A1420")
    # A mirror between the curtains, and slim tables in the depth.
    box((0.95, 0.04, 1.9), (0.1, 3.62, 1.75), gold, 0.02)
    box((0.82, 0.05, 1.77), (0.1, 3.615, 1.75), plain("#C8C0B4", 0.04, metal=1.0), 0.005)
    for x in (-2.0, 2.2):
        turned(
            [(0.28, 0), (0.06, 0.06), (0.05, 0.7), (0.40, 0.74), (0.42, 0.78), (0, 0.79)],
            (x, 2.45, 0),
            wood("#2E0F08", "#95502C"),
        )
        turned([(0.36, 0.792), (0, 0.793)], (x, 2.45, 0), plain("#1E5A38", 0.9))
        for k in range(4):
            turned(
                [(0, 0.03 * (k + 1)), (0.03, 0.03 * (k + 1)), (0.03, 0)],
                (x - 0.15 + 0.09 * k, 2.35 + 0.05 * k, 0.79),
                plain(("#3B6CF4", "#B8141B", "#F5BE00", "#17191D")[k], 0.35),
            )
    table("Pair_13_14", *TABLE, 2.2, "turned", RACK)
    chandelier(0.55, 0.1, 2.35, 1.0)
    chandelier(-1.75, 2.2, 2.75, 0.8)
    chandelier(2.3, 2.6, 2.8, 0.7)
    for x, y, _ in over_table([(-0.6, 0), (0, 0), (0.6, 0)]):
        lamp("SPOT", (x, y, 2.1), 78, "#FFE4BC", 0.12, (x, y, 0), 110)
    for x in (-2.7, 2.95):
        sconce((x, 3.06, 1.9), "#FFCF8A")
    box((6.4, 0.06, 0.95), (3.17, 0.2, 0.475), wood("#2E0F08", "#7E3E24", upright=True), 0.004, math.pi / 2)
    box((6.4, 0.08, 0.05), (3.16, 0.2, 0.97), gold, 0.01, math.pi / 2)
    picture_frame(3.17, 1.5, 2.0, 1.0, 1.3, views.garden, math.pi / 2, "#D8A63A")
    fill(110, "#FFE8C8", 60)
    return dict(camera=CAMERA, exposure=1.5)


def snooker_club():
    ground("crownSnookerClub", 3.4, rough=0.95, uneven=0.0)
    panel = wood("#1B0F08", "#5E3E26", upright=True, rough=0.35)
    walls(panel, high=3.1)
    mould = wood("#24140A", "#744C2C", rough=0.3, coat=0.6)
    for x in np.arange(-2.6, 3.2, 0.92):
        box((0.74, 0.05, 0.72), (x, 3.68, 0.5), mould, 0.02)
        box((0.60, 0.06, 0.58), (x, 3.675, 0.5), panel, 0.02)
        box((0.74, 0.05, 1.45), (x, 3.68, 1.78), mould, 0.02)
        box((0.60, 0.06, 1.31), (x, 3.675, 1.78), panel, 0.02)
    box((6.4, 0.1, 0.07), (0.15, 3.66, 0.96), mould, 0.012)
    box((6.4, 0.16, 0.14), (0.15, 3.63, 2.72), mould, 0.02)
    box((6.8, 8, 0.05), (0.1, 0, 3.08), plain("#5E5240", 0.8), 0)
    for y in (-0.6, 1.4, 3.2):
        box((6.5, 0.16, 0.14), (0.1, y, 2.99), mould, 0.012)
    for x, tone in ((-1.68, views.garden), (0.16, views.yard), (2.0, views.old_town)):
        picture_frame(x, 3.62, 1.85, 0.78, 0.62, tone, frame="#B08A3C")
        lamp("SPOT", (x, 3.2, 2.7), 34, "#FFE0B0", 0.04, (x, 3.65, 1.8), 70)
    bench(-2.62, 1.3, 2.9, math.pi / 2, "#3E1A12")
    bench(0.1, 3.28, 2.8, 0.0, "#3E1A12")
    for x in (-1.22, 2.5):
        sconce((x, 3.58, 1.95), "#FFD9A0")
    sconce((-2.9, -0.4, 1.8), "#FFD9A0", out=(1, 0, 0))
    cue_rack(3.18, 2.1, -math.pi / 2, 8)
    picture_frame(3.17, 0.7, 1.85, 0.9, 0.66, views.garden, math.pi / 2, "#B08A3C")
    reds = ["#B8141B"] * 15
    table("Pair_15_16", (0.75, 0.12), TABLE[1], 2.75, "turned", reds)
    long_lamp("#1E3A28", "#FFE6B0", 110, 3.0, length=1.9, wide=0.36, fringe="#1E4A30", trim="#E4B300")
    fill(120, "#FFE8C4", 60)
    return dict(camera=CAMERA, exposure=1.9)


INTERIORS = dict(
    cornerPub=corner_pub,
    railAndChalkBar=goods_shed,
    oldTownPoolHall=old_hall,
    harbourSkyloft=sky_loft,
    villaBilliard=villa,
    nineBallHall=arena,
    dezirAdivov=casino,
    crownSnookerClub=snooker_club,
)
