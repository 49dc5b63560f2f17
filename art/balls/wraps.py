"""The wraps of all balls: 2:1 pictures that the game lays around a sphere. The number stands twice, on opposite sides.

    /usr/bin/python3 art/balls/wraps.py
"""

import math
import os
import sys

from PIL import Image

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))
from paint import Picture, fill, mix, save, text  # noqa: E402
from style import BALLS, SNOOKER  # noqa: E402

WIDTH, HEIGHT = 1024, 512  # as it is drawn
SIZE = (256, 128)  # as it is kept: a ball is never larger than its half
RADIAN = WIDTH / (2 * math.pi)  # pixels along the equator

# How a venue's set tells itself apart: ring around the number, ground, and the numeral's face.
SKINS = {
    "railAndChalkBar": dict(ring=2, ground=0xF8F4EA, face="Roboto Condensed"),
    "oldTownPoolHall": dict(ring=0, ground=0xF8F4EA, face="DejaVu Serif"),
    "harbourSkyloft": dict(ring=1, ground=0xFBFBFB, face="Roboto"),
    "villaBilliard": dict(ring=0, ground=0xEFE3C4, face="DejaVu Serif Condensed"),
    "nineBallHall": dict(ring=0, ground=0xFFFFFF, face="Roboto Black"),
}


def number(c, x, digits, skin):
    y = HEIGHT / 2
    radius = 0.50 * RADIAN
    c.arc(x, y, radius, 0, 2 * math.pi)
    fill(c, skin["ground"])
    c.set_source_rgb(0.10, 0.10, 0.12)
    for i in range(skin["ring"]):
        c.arc(x, y, radius * (0.90 - 0.13 * i), 0, 2 * math.pi)
        c.set_line_width(radius * 0.05)
        c.stroke()
    size = radius * (1.55 if len(digits) == 1 else 1.28)
    text(c, digits, x, y, size, 0x101114, skin["face"])
    if digits in ("6", "9"):
        c.rectangle(x - size * 0.22, y + size * 0.44, size * 0.44, size * 0.07)
        fill(c, 0x101114)


def pool_ball(ball, skin):
    picture = Picture(WIDTH, HEIGHT)
    c = picture.draw
    color = BALLS[ball if ball <= 8 else ball - 8]
    c.rectangle(0, 0, WIDTH, HEIGHT)
    if ball <= 8:
        fill(c, color)
    else:
        fill(c, skin["ground"])
        band = 0.62 * RADIAN
        c.rectangle(0, HEIGHT / 2 - band, WIDTH, 2 * band)
        fill(c, color)
    if ball:
        for x in (WIDTH / 4, WIDTH * 3 / 4):
            number(c, x, str(ball), skin)
    else:
        spots(c)
    return picture.image().convert("RGB").resize(SIZE, Image.LANCZOS)


def spots(c):
    """Six small red dots on the cue ball show how it turns."""
    for x in (WIDTH / 4, WIDTH * 3 / 4, WIDTH / 2, 0, WIDTH):
        c.arc(x, HEIGHT / 2, 0.105 * RADIAN, 0, 2 * math.pi)
        fill(c, 0xC4202A)
    for y in (0, HEIGHT):  # at the poles a dot takes the whole width
        c.rectangle(0, y - 0.105 * RADIAN, WIDTH, 0.21 * RADIAN)
        fill(c, 0xC4202A)


def plain(color, dots=False):
    picture = Picture(WIDTH, HEIGHT)
    picture.draw.rectangle(0, 0, WIDTH, HEIGHT)
    fill(picture.draw, color)
    if dots:  # so that one sees them roll
        for x in (WIDTH / 4, WIDTH * 3 / 4):
            for a in range(3):
                angle = math.radians(90 + 120 * a)
                picture.draw.arc(
                    x + math.cos(angle) * 0.2 * RADIAN,
                    HEIGHT / 2 - math.sin(angle) * 0.2 * RADIAN,
                    0.075 * RADIAN,
                    0,
                    7,
                )
                fill(picture.draw, mix(color, 0xFFFFFF, 0.30))
    return picture.image().convert("RGB").resize(SIZE, Image.LANCZOS)


def main():
    folder = "vantrelglobal/BallSkins/Ball_Texture_"
    pub = dict(ring=0, ground=0xF8F4EA, face="Roboto Condensed")
    save(pool_ball(0, pub), folder + "cornerPub_04_01")
    save(pool_ball(8, pub), folder + "cornerPub_03_01")
    save(plain(0xD0202A, dots=True), folder + "cornerPub_R")
    save(plain(0xF3AE0C, dots=True), folder + "cornerPub_Y")
    for name, skin in SKINS.items():
        for ball in range(16):
            save(pool_ball(ball, skin), f"{folder}{name}_{ball:02d}_01")
    for name, color in SNOOKER.items():
        image = pool_ball(0, pub) if name == "White" else plain(color)
        save(image, "ZQOriginalSnooker/DecodedTextures/" + name)


if __name__ == "__main__":
    main()
