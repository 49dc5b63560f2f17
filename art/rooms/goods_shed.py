"""The goods shed in the evening: the Rail and Chalk Bar as a card half as wide again as high shows it. The sunset in the
open gate is the strongest colour, two strings of bulbs the warmest."""

import math

import furniture
import kit
import numpy as np
from interiors import (
    RACK, ball, box, brick, cue_rack, frame_of_timber, glowing, ground, lamp, picture_frame, plain, rod, sconce, table,
    turned, walls, wood,
)  # fmt: skip
from views import HEIGHT, WIDTH, _sky, _soft, linear

TABLE = ((0.80, -0.30), 0.36)
CAMERA = (-0.70, -3.25, 1.66), (0.06, 0.4, 1.02)
EXPOSURE = 1.75


def sunset():
    """The goods yard: a burning strip over dark sheds, and rails that catch it."""
    picture = _sky("#22336E", "#FFB37A", 0.62) * 1.0
    y = np.arange(HEIGHT)[:, None] + 0 * np.arange(WIDTH)[None, :]
    x = np.arange(WIDTH)[None, :] + 0 * y
    glow = np.exp(-(((x - 560) / 330) ** 2 + ((y - 455) / 110) ** 2))[..., None]
    picture = picture + glow * linear("#FF8A4A") * 1.3
    for at, width, strength in ((180, 18, 0.5), (250, 10, 0.6), (320, 14, 0.7), (120, 24, 0.35)):
        band = np.exp(-(((y - at - 18 * np.sin(x / 130 + at)) / width) ** 2)) * (0.5 + 0.5 * np.sin(x / 210 + at * 0.7))
        picture = picture + (band * strength)[..., None] * linear("#FF9E7A") * 0.55
    picture[y > 480] = linear("#1C1512")
    for left, right, top in ((0, 240, 400), (250, 430, 430), (690, 860, 415), (870, 1024, 380)):
        picture[(x > left) & (x < right) & (y > top) & (y < 500)] = linear("#20141A")
    for slope in (-2.4, -1.2, 1.1, 2.4):
        rail = np.abs(x - 540 - slope * (y - 470)) < 2 + (y - 470) * 0.014
        picture[rail & (y > 485)] = linear("#E8A27A") * 0.8
    for left, top, light in ((300, 250, "#FF4A30"), (800, 290, "#5BE08A")):
        picture[(np.abs(x - left) < 4) & (y > top) & (y < 480)] = linear("#0C0C10")
        picture[np.hypot(x - left, y - top) < 12] = linear(light) * 3
    return _soft(picture, 2.0)


def festoon(start, end, sag, count, watts=2.2):
    start, end = np.array(start, float), np.array(end, float)
    before = None
    for k in range(count + 1):
        t = k / count
        at = start + (end - start) * t
        at[2] -= sag * 4 * t * (1 - t)
        if before is not None:
            rod(tuple(before), tuple(at), 0.006, plain("#14110E", 0.7), steps=6)
        before = at
        if 0 < k < count:
            rod(tuple(at), (at[0], at[1], at[2] - 0.05), 0.013, plain("#1A1512", 0.5), steps=8)
            glowing(ball((at[0], at[1], at[2] - 0.085), 0.036, plain("#FFA23E", glow=6.5)))
            if k % 2:
                lamp("POINT", (at[0], at[1] - 0.02, at[2] - 0.13), watts * 2, "#FFC07A", 0.05)


def gate(post, timber, iron):
    x, width = -0.62, 1.75
    view = kit.view("sunset", sunset(), width, 2.25, 1.15)
    glowing(box((width, 0.01, 2.25), (x, 3.66, 1.125), view, 0))
    for side in (x - width / 2 - 0.05, x + width / 2 + 0.05):
        box((0.12, 0.14, 2.3), (side, 3.6, 1.15), post, 0.01)
    box((width + 0.35, 0.16, 0.14), (x, 3.6, 2.34), timber, 0.01)
    red = wood("#4A1409", "#B8452A", coat=0, rough=0.6, upright=True)
    for k in range(7):
        box((0.2, 0.05, 2.25), (-2.86 + k * 0.205, 3.54, 1.13), red, 0.006)
    for height in (0.42, 1.82):
        box((1.42, 0.03, 0.12), (-2.25, 3.50, height), wood("#3A1008", "#9A3A22", coat=0, rough=0.6), 0.006)
    rod((-2.9, 3.48, 2.44), (0.6, 3.48, 2.44), 0.025, iron)
    lamp("AREA", (x, 3.45, 1.25), 150, "#FF9A66", width, (-0.4, -1.0, 0.0), size_y=2.0)
    lamp("AREA", (x, 3.2, 2.1), 30, "#7F9AE0", 1.4, (-0.9, 0.5, 0.2))


def slates():
    chalk = plain("#D8DAD2", 0.9)
    for x, hand in ((1.30, 3), (2.32, 4)):
        picture_frame(x, 3.64, 1.78, 0.95, 1.15, "#1E2426", frame="#8A6238")
        rng = np.random.default_rng(hand)
        for row in range(7):
            for k in range(int(rng.integers(2, 6))):
                box((0.008, 0.004, 0.06), (x - 0.34 + k * 0.035, 3.618, 2.18 - row * 0.13), chalk, 0)
            box((rng.uniform(0.12, 0.28), 0.004, 0.008), (x + 0.2, 3.618, 2.17 - row * 0.13), chalk, 0)
    lamp("SPOT", (1.8, 2.7, 2.75), 60, "#FFDCA8", 0.05, (1.8, 3.65, 1.6), 80)


def goods(post, iron):
    for x, y, z in ((2.72, 2.9, 0.3), (2.64, 3.2, 0.86), (2.74, 2.25, 0.28)):
        box((0.56, 0.56, 0.55), (x, y, z), wood("#4A3018", "#B08850", coat=0, rough=0.7), 0.01, 0.12 * x)
    for x in (0.9, 1.4375):
        turned([(0.24, 0), (0.29, 0.22), (0.30, 0.42), (0.29, 0.62), (0.24, 0.86), (0, 0.86)], (x, 3.25, 0), post)
        for h in (0.16, 0.70):
            turned([(0.285, h), (0.292, h + 0.03), (0.29, h + 0.06)], (x, 3.25, 0), iron)


def shed():
    furniture.TABLE = TABLE
    ground("railAndChalkBar", rough=0.30, uneven=0.1, coat=0.35)
    walls(brick("#96694A", "#5E3D2A", "#3E342C"), high=3.3)
    timber, iron = wood("#2E1C0E", "#8A6238", coat=0.0, rough=0.6), plain("#2B2B2E", 0.45, metal=0.8)
    post = wood("#2E1C0E", "#8A6238", coat=0.0, rough=0.6, upright=True)
    frame_of_timber(post, timber)
    gate(post, timber, iron)
    slates()
    goods(post, iron)
    cue_rack(3.10, 1.9, -math.pi / 2)
    table("Pair_03_04", *TABLE, 1.98, "square", RACK)
    furniture.shades("#B8381F", watts=62, light="#FFDDAE", trim="#C9A45B", top=3.25)
    festoon((-2.9, 1.0, 2.74), (3.1, 1.0, 2.74), 0.30, 14)
    festoon((-2.9, 3.3, 2.86), (3.1, 3.3, 2.86), 0.22, 16)
    sconce((-2.9, 0.9, 1.8), "#FFD9A0", out=(1, 0, 0))
    furniture.fill(62, "#FFE0BC", 26)
    return dict(camera=(*CAMERA, None), exposure=EXPOSURE)
