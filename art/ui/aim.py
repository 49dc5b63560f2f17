"""The aim guide: white shapes that the game tints, the arrows of ball in hand, and the one that names a pocket.

    /usr/bin/python3 art/ui/aim.py
"""

import math

import cairo
import numpy as np
from PIL import Image

from paint import Picture, down, fill, glow, save, shadow

COMMON = "vantrelglobal/Texture2D/"


def aim_pieces():
    ghost = Picture(256, 256)
    c = ghost.draw
    c.arc(128, 128, 120, 0, 7)
    c.set_source(glow(128, 128, 120, (0, 0xFFFFFF, 0.02), (0.7, 0xFFFFFF, 0.05), (1, 0xFFFFFF, 0.20)))
    c.fill()
    for width, alpha in ((15, 0.35), (9, 1)):
        c.arc(128, 128, 118, 0, 7)
        c.set_source_rgba(1, 1, 1, alpha)
        c.set_line_width(width)
        c.stroke()
    ghost.save(COMMON + "dotAim")

    for name in ("aimBig", "aimBigT"):
        y, x = np.mgrid[0:50, 0:167].astype(np.float32)
        along = np.clip(1 - x / 167, 0, 1) ** 1.4 * np.clip(x / 8, 0, 1)
        across = np.exp(-(((y - 24.5) / (5 + 9 * x / 167)) ** 2))
        data = np.full((50, 167, 4), 255, np.uint8)
        data[..., 3] = (along * across * 235).astype(np.uint8)
        save(Image.fromarray(data, "RGBA"), COMMON + name)

    head = Picture(68, 84)
    c = head.draw
    c.move_to(66, 42)
    c.line_to(4, 4)
    c.curve_to(16, 26, 16, 58, 4, 80)
    c.close_path()
    fill(c, 0xFFFFFF)
    head.save(COMMON + "Triangle_0")

    ring = Picture(128, 128)
    ring.draw.arc(64, 64, 57, 0, 7)
    ring.draw.set_source_rgb(1, 1, 1)
    ring.draw.set_line_width(11)
    ring.draw.stroke()
    ring.save("Level12Rules/Foul_Red_circle")


def placement_arrows():
    for i in range(12):
        picture = Picture(256, 256)
        push = 7 * (0.5 - 0.5 * math.cos(2 * math.pi * i / 12))
        for turn in range(4):
            for offset, alpha in ((0, 0.95), (16, 0.45)):
                c = picture.draw
                c.save()
                c.translate(128, 128)
                c.rotate(turn * math.pi / 2)
                c.translate(70 + push + offset, 0)
                c.move_to(20, 0)
                c.line_to(-4, -22)
                c.line_to(4, 0)
                c.line_to(-4, 22)
                c.close_path()
                c.set_source_rgba(0, 0, 0, 0.4 * alpha)
                c.set_line_width(5)
                c.stroke_preserve()
                c.set_source_rgba(1, 1, 1, alpha)
                c.fill()
                c.restore()
        picture.save(f"Snooker/FoulArrows/Foul Arrows_{i:02d}")


def pocket_arrow():
    picture = Picture(420, 700)

    def shape(c):
        c.move_to(210, 561)
        for x, y in ((60, 380), (140, 380), (140, 140), (280, 140), (280, 380), (360, 380)):
            c.line_to(x, y)
        c.close_path()

    shadow(picture, shape, dy=10, soft=26, alpha=0.7)
    c = picture.draw
    shape(c)
    fill(c, down(140, 421, 0xFFE27A, 0xFFB400, 0xF08A00))
    shape(c)
    c.set_line_width(12)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    fill_line = down(140, 421, 0xFFFBE8, 0xFFE9A0)
    c.set_source(fill_line)
    c.stroke()
    picture.save(COMMON + "Selecting pocket animation ( Arrow)_00001")


def main():
    for draw in (aim_pieces, placement_arrows, pocket_arrow):
        draw()


if __name__ == "__main__":
    main()
