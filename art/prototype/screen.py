"""Around the older game's table: its opponent's face, the ball that sets the spin, and the room where it is shown.

    /usr/bin/python3 art/prototype/screen.py
"""

import cairo
import numpy as np
from PIL import Image

from tables import FOLDER, fractal
from paint import Picture, box, fill, glow, rgb, save, save_photo


def eight_bot():
    """A black ball with a visor and an aerial."""
    p = Picture(180, 180)
    c = p.draw
    c.scale(1.8, 1.8)
    c.set_line_width(4)
    c.set_source_rgb(0.22, 0.22, 0.26)
    c.move_to(50, 26)
    c.line_to(50, 12)
    c.stroke()
    c.arc(50, 10, 5.5, 0, 7)
    fill(c, glow(48, 8, 7, (0, 0xFFB8A0, 1), (1, 0xE0301E, 1)))
    c.arc(50, 60, 37, 0, 7)
    fill(c, glow(40, 40, 58, (0, 0x5A606C, 1), (0.5, 0x22252C, 1), (1, 0x0A0B0E, 1)))
    box(c, 21, 43, 58, 25, 12)
    fill(c, 0x07131A)
    box(c, 21, 43, 58, 25, 12)
    c.set_source_rgba(0.6, 0.7, 0.8, 0.8)
    c.set_line_width(2.2)
    c.stroke()
    for x in (37, 63):
        c.arc(x, 55.5, 12, 0, 7)
        fill(c, glow(x, 55.5, 12, (0, 0x52F0FF, 0.55), (1, 0x52F0FF, 0)))
        c.arc(x, 55.5, 6.4, 0, 7)
        fill(c, 0x8CF6FF)
    c.set_line_cap(1)
    c.arc(50, 72, 11, 0.5, 2.64)
    c.set_source_rgb(0.62, 0.70, 0.78)
    c.set_line_width(3.4)
    c.stroke()
    save(p.image(), FOLDER + "avatar8bot")


def spin():
    p = Picture(256, 256)
    c = p.draw
    c.arc(128, 128, 127, 0, 7)
    fill(c, 0x2A1C12)
    c.arc(128, 128, 124, 0, 7)
    fill(c, glow(108, 88, 184, (0, 0xFFFFFF, 1), (0.55, 0xF0E8D6, 1), (1, 0xA89A80, 1)))
    c.set_source_rgba(0.4, 0.34, 0.26, 0.35)
    c.set_line_width(2.4)
    for r in (56, 97):
        c.arc(128, 128, r, 0, 7)
        c.stroke()
    save(p.image(), FOLDER + "Spin")


def wall(w=2400, h=1080, floor=868):
    """A green wall with an old paper, a skirting and dark boards, under one lamp at either side."""
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    p = Picture(w, h)
    c = p.draw
    for j in range(-1, 16):
        for i in range(-1, 34):
            cx, cy = i * 74 + (j % 2) * 37, j * 64 + 10
            for s, alpha in ((1, 0.10), (0.62, 0.12)):
                c.move_to(cx, cy - 30 * s)
                c.curve_to(cx + 6 * s, cy - 12 * s, cx + 22 * s, cy - 8 * s, cx + 24 * s, cy)
                c.curve_to(cx + 22 * s, cy + 8 * s, cx + 6 * s, cy + 12 * s, cx, cy + 30 * s)
                c.curve_to(cx - 6 * s, cy + 12 * s, cx - 22 * s, cy + 8 * s, cx - 24 * s, cy)
                c.curve_to(cx - 22 * s, cy - 8 * s, cx - 6 * s, cy - 12 * s, cx, cy - 30 * s)
                c.set_source_rgba(0.62, 0.86, 0.72, alpha)
                c.set_line_width(1.5)
                c.stroke()
    pattern = np.asarray(p.image()).astype(np.float32) / 255
    out = np.array(rgb(0x25463E), np.float32) * (1 - pattern[..., 3:]) + pattern[..., :3] * pattern[..., 3:]
    out *= (0.94 + 0.10 * fractal(h, w, 40, 40, 3))[..., None]
    near = np.clip((y - floor) / (h - floor), 0, 1)
    boards = np.array(rgb(0x4A2A17), np.float32) * (0.62 + 0.62 * fractal(h, w, 7, 260, 8))[..., None]
    seam = np.abs(((y - floor) / (16 + 34 * near)) % 1 - 0.5) > 0.47
    boards *= ((0.72 + 0.42 * near) * (1 - 0.45 * seam))[..., None]
    out = np.where((y > floor)[..., None], boards, out)
    t = (y - 826) / 42
    skirting = 1.15 - 0.55 * t + 0.5 * np.exp(-(((t - 0.10) / 0.05) ** 2)) - 0.4 * np.exp(-(((t - 0.30) / 0.05) ** 2))
    out = np.where(((y > 826) & (y <= floor))[..., None], np.array(rgb(0x5E371E), np.float32) * skirting[..., None], out)
    lamp = 0
    for lx in (w / 2 - 737, w / 2 + 737):
        lamp = lamp + np.exp(-(((x - lx) / (120 + 0.30 * y)) ** 2 + ((y - 330) / 330) ** 2))
        lamp = lamp + 0.62 * np.exp(-(((x - lx) / 210) ** 2 + ((y - 985) / 95) ** 2)) * (y > 826)
    out *= (0.20 + 1.15 * lamp)[..., None] * np.array([1.10, 1.0, 0.84], np.float32)
    page = Picture(w, h)
    page.paste(Image.fromarray((out.clip(0, 1) * 255).astype(np.uint8)))
    for side in (-1, 1):
        rope(page.draw, w / 2 + side * 739)
    save_photo(page.image(), FOLDER + "wall", 86)


def brass(a, b):
    gradient = cairo.LinearGradient(a, 0, b, 0)
    for place, color in ((0, 0x4A3008), (0.22, 0xF8E09A), (0.42, 0xC9973B), (0.75, 0x7A5414), (1, 0x3A2406)):
        gradient.add_color_stop_rgb(place, *rgb(color))
    return gradient


def rope(c, middle, y=792, sag=62, foot=1030):
    """A velvet rope between two brass posts."""
    a, b = middle - 151, middle + 151
    c.set_line_cap(1)
    for width, color, lift, alpha in ((21, 0x2A0508, 0, 1), (18, 0x7E1118, 0, 1), (12, 0xA81C22, -1.5, 1), (5, 0xD84A46, -4, 0.55)):
        c.move_to(a, y + lift)
        c.curve_to(a + 91, y + sag * 1.33 + lift, b - 91, y + sag * 1.33 + lift, b, y + lift)
        c.set_line_width(width)
        c.set_source_rgba(*rgb(color), alpha)
        c.stroke()
    for x in (a, b):
        c.save()
        c.translate(x, foot)
        c.scale(1, 0.30)
        c.arc(0, 0, 46, 0, 7)
        c.restore()
        fill(c, brass(x - 46, x + 46))
        c.rectangle(x - 7, y - 10, 14, foot - y + 8)
        fill(c, brass(x - 7, x + 7))
        box(c, x - 13, y - 14, 26, 22, 5)
        fill(c, brass(x - 13, x + 13))
        c.arc(x, y - 26, 15, 0, 7)
        fill(c, glow(x - 5, y - 32, 20, (0, 0xFFF6D0, 1), (0.35, 0xE3B95A, 1), (1, 0x6A4410, 1)))


if __name__ == "__main__":
    eight_bot()
    spin()
    wall()
