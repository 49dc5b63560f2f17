"""Power bar, spin button and fine-aim wheel.

    /usr/bin/python3 art/ui/controls.py
"""

import math

import cairo
import numpy as np
from PIL import Image

from paint import Picture, box, down, fill, rgb, rim, save, shadow, sphere
from style import GOLD_RIM

CONTROLS, WHEEL, COMMON = "VRXMobileControlProV122568/", "VRXMobileRightFineAimV1225619/", "vantrelglobal/Texture2D/"
STEEL = (0x4C535D, 0x2A2F36, 0x1A1D22, 0x30353D)
GOLD_LINE = (0xFCE9A8, 0xDDAE48, 0xC4923A, 0xEFCB72)  # for long frames: no dark stretch in the middle


def frame(picture, x, y, w, h, r, hole, hole_radius, line):
    """A steel body with a gold rim around an opening; `hole` is (x, y, w, h). The steel is lit across its short side."""
    c = picture.draw
    shadow(picture, lambda d: box(d, x, y, w, h, r), dy=0, soft=9, alpha=0.6)
    c.save()
    c.set_operator(cairo.OPERATOR_CLEAR)
    box(c, *hole, hole_radius)
    c.fill()
    c.restore()
    steel = cairo.LinearGradient(x, y, *((x + w, y) if h > w else (x, y + h)))
    for i, color in enumerate(STEEL):
        steel.add_color_stop_rgb(i / (len(STEEL) - 1), *rgb(color))
    c.save()
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    box(c, x, y, w, h, r)
    box(c, *hole, hole_radius)
    fill(c, steel)
    c.restore()
    rim(c, x, y, w, h, r, line, GOLD_LINE)
    hx, hy, hw, hh = hole
    edge = line * 0.6
    rim(c, hx - edge, hy - edge, hw + 2 * edge, hh + 2 * edge, hole_radius + edge, edge, (0x07090C, 0x14181E, 0x5A636F))


def power_bar():
    w, h = 624, 112
    picture = Picture(w, h)
    hole = (40, 24, 556, 64)  # the left end is the foot, the spin button covers it
    frame(picture, 12, 3, w - 16, h - 6, 40, hole, 30, 4.4)
    c = picture.draw
    for i in range(1, 10):  # a scale along both edges
        x = 40 + 556 * i / 10
        for y0, y1 in ((26, 26 + (9 if i % 5 else 15)), (86, 86 - (9 if i % 5 else 15))):
            c.move_to(x, y0)
            c.line_to(x, y1)
        c.set_source_rgba(1, 1, 1, 0.30 if i % 5 else 0.55)
        c.set_line_width(2)
        c.stroke()
    for y, height, strength in ((74, 9, 0.42), (31, 3, 0.16)):  # glass; the file's lower edge shows at the left
        box(c, 62, y, 512, height, height / 2)
        across = cairo.LinearGradient(62, 0, 574, 0)
        across.add_color_stop_rgba(0, 1, 1, 1, strength * 0.35)
        across.add_color_stop_rgba(1, 1, 1, 1, strength)
        fill(c, across)
    picture.save(CONTROLS + "mob_powerBar")


def power_fill():
    w, h = 576, 68
    picture = Picture(w, h)
    c = picture.draw
    box(c, 0, 0, w, h, 28)
    hot = cairo.LinearGradient(0, 0, w, 0)
    for place, color in ((0, 0xFF2A1E), (0.25, 0xFF6A1C), (0.5, 0xFFC428), (0.75, 0x8ED23A), (1, 0x2FA35A)):
        hot.add_color_stop_rgb(place, *rgb(color))
    fill(c, hot)
    box(c, 0, 0, w, h, 28)
    c.set_source(down(0, h, (0, 0xFFFFFF, 0.30), (0.45, 0xFFFFFF, 0.04), (0.55, 0x000000, 0.06), (1, 0x000000, 0.42)))
    c.fill()
    picture.save(CONTROLS + "mob_powerActive")
    cover = Picture(w, h)
    box(cover.draw, 0, 0, w, h, 28)
    fill(cover.draw, down(0, h, 0x0A1420, 0x122536, 0x081019))
    cover.save(CONTROLS + "mob_powerBlur")


def spin_faces():
    for path, size, edge in ((CONTROLS + "mob_powerSpin", 256, 13), (COMMON + "Spin", 512, 16)):
        picture = Picture(size, size)
        middle = size / 2
        shadow(picture, lambda d: d.arc(middle, middle, middle - 6, 0, 7), dy=0, soft=6, alpha=0.6)
        picture.draw.arc(middle, middle, middle - 5, 0, 7)
        fill(picture.draw, down(5, size - 10, *GOLD_RIM))
        picture.draw.arc(middle, middle, middle - edge + 2, 0, 7)
        fill(picture.draw, 0x2A2016)
        inner = size - 2 * edge
        picture.paste(cue_ball(inner), edge, edge)
        c = picture.draw
        if size == 256:
            for turn in range(4):
                triangle(c, middle, middle, middle * 0.60, 13, turn * math.pi / 2, 0x8A8478, 0.75)
        else:
            for r in (0.34, 0.68):
                c.arc(middle, middle, inner / 2 * r, 0, 7)
                c.set_source_rgba(0.45, 0.42, 0.36, 0.35)
                c.set_line_width(2)
                c.stroke()
        picture.save(path)


def cue_ball(size):
    n = size * 2
    y, x = np.mgrid[0:n, 0:n].astype(np.float32)
    x, y = (x + 0.5) / n * 2 - 1, 1 - (y + 0.5) / n * 2
    r = np.sqrt(x * x + y * y)
    z = np.sqrt(np.clip(1 - r * r, 0, 1))
    high = np.clip(0.56 + 0.62 * y, 0, 1)[..., None]  # warm light from above, the cool floor below
    out = np.array([0.58, 0.57, 0.56]) * (1 - high) + np.array([1.0, 0.985, 0.95]) * high
    out *= (0.80 + 0.22 * z)[..., None]
    out += (np.clip((r - 0.93) / 0.06, 0, 1) * np.clip(-y, 0, 1) * 0.16)[..., None]
    alpha = np.clip((1 - r) * n / 2, 0, 1)
    data = np.concatenate([np.clip(out, 0, 1), alpha[..., None]], -1)
    return Image.fromarray((data * 255).astype(np.uint8), "RGBA").resize((size, size), Image.LANCZOS)


def triangle(c, cx, cy, distance, size, angle, color, alpha=1.0):
    """Points outwards, `distance` from the middle."""
    c.save()
    c.translate(cx, cy)
    c.rotate(angle)
    c.move_to(distance + size, 0)
    c.line_to(distance, -size * 0.62)
    c.line_to(distance, size * 0.62)
    c.close_path()
    c.set_source_rgba(*rgb(color), alpha)
    c.fill()
    c.restore()


def spin_marks():
    save(sphere(64, 0xE0252A, 1.15), COMMON + "Red dot")
    arrows = Picture(160, 156)
    for turn in range(4):
        triangle(arrows.draw, 80, 78, 44, 26, turn * math.pi / 2, 0x3A3A40, 0.8)
    arrows.save(COMMON + "Arrows")


def wheel():
    picture = Picture(216, 1086)
    hole = (58, 52, 140, 960)
    frame(picture, 7, 5, 202, 1076, 34, hole, 14, 6.4)
    c = picture.draw
    for dx, color in ((2, 0x000000), (0, 0xFFD98A)):  # the pointer at the wheel's middle
        c.move_to(54 + dx, 543)
        c.line_to(30 + dx, 526)
        c.line_to(30 + dx, 560)
        c.close_path()
        fill(c, color)
    box(c, *hole, 14)
    c.set_source(
        down(
            52,
            960,
            (0, 0x000000, 0.98),
            (0.14, 0x000000, 0.78),
            (0.34, 0x000000, 0.30),
            (0.5, 0x000000, 0),
            (0.66, 0x000000, 0.30),
            (0.86, 0x000000, 0.78),
            (1, 0x000000, 0.98),
        )
    )
    c.fill()
    picture.save(WHEEL + "powerbar-4")

    strip = Picture(144, 1038)  # closes from top to bottom
    count = 48
    step = 1038 / count
    for i in range(count):
        y = (i + 0.5) * step
        for offset, color, alpha, width in (
            (-4.4, 0xFFF0C0, 1, 2.6),
            (-0.6, 0xC9A058, 1, 5.4),
            (4.2, 0x6A4A20, 1, 4.2),
            (8, 0x0A0704, 0.9, 4),
        ):
            strip.draw.rectangle(2, y + offset - width / 2, 140, width)
            strip.draw.set_source_rgba(*rgb(color), alpha)
            strip.draw.fill()
    strip.save(WHEEL + "powerbar-5")

    backing = Picture(144, 1038)
    backing.draw.rectangle(0, 0, 144, 1038)
    fill(backing.draw, down(0, 1038, 0x080604, 0x2E2114, 0x7A5E34, 0x2E2114, 0x080604))
    backing.save(WHEEL + "powerbar-52")


def main():
    for draw in (power_bar, power_fill, spin_faces, spin_marks, wheel):
        draw()


if __name__ == "__main__":
    main()
