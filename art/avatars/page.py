"""What the profile's avatar page at a desk is drawn with: the stage behind every face, rims, signs and round buttons.

    /usr/bin/python3 art/avatars/page.py
"""

import math
import os
import sys

import cairo
import numpy as np
from PIL import Image, ImageFilter

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, "..", "ui"))
import marks  # noqa: E402
from paint import Picture, box, down, fill, rgb, rim, save, save_photo  # noqa: E402
from style import BUTTONS, GOLD_RIM  # noqa: E402

FOLDER = "AvatarPlus/Page/"


def stage():
    """A lamp above, a round floor, and darker corners."""
    side = 512
    y, x = np.mgrid[0:side, 0:side].astype(np.float32)
    across, fall = (x + 0.5) / side - 0.5, (y + 0.5) / side
    color = np.array(rgb(0x2E6FC2)) * (1 - fall[..., None]) ** 0.9 * 0.9
    color += np.array(rgb(0x0A1B3C)) * fall[..., None] ** 0.8
    glow = np.exp(-((across / 0.34) ** 2 + ((fall - 0.42) / 0.36) ** 2))
    cone = np.exp(-((across / (0.10 + 0.42 * fall)) ** 4)) * (1 - fall) ** 0.8
    floor = np.exp(-(((across / 0.47) ** 2 + ((fall - 1) / 0.16) ** 2) ** 2) * 1.3)
    for shape, light in ((glow, (0.20, 0.34, 0.46)), (cone * 0.55, (0.16, 0.20, 0.22)), (floor, (0.10, 0.20, 0.34))):
        color += shape[..., None] * np.array(light)
    color *= (1 - 0.50 * np.clip(np.hypot(across / 0.5, (fall - 0.45) / 0.62) - 0.62, 0, 1))[..., None]
    color += np.random.default_rng(3).normal(0, 0.003, fall.shape)[..., None]  # or its colours show as bands
    save_photo(Image.fromarray((np.clip(color, 0, 1) * 255).round().astype(np.uint8)), FOLDER + "Stage")


def rims():
    ring = Picture(224, 224, 2)
    marks.gold_ring(ring.draw, 112, 112, 111, 8)
    ring.save(FOLDER + "Ring")
    frame = Picture(64, 64, 2)
    rim(frame.draw, 0, 0, 64, 64, 14, 2.6, GOLD_RIM)
    frame.save(FOLDER + "Rim", border=[20] * 4)
    glow = Picture(120, 120)  # white, to be tinted
    box(glow.draw, 24, 24, 72, 72, 14)
    fill(glow.draw, 0xFFFFFF)
    shape = glow.image().getchannel("A").filter(ImageFilter.GaussianBlur(10))
    light = Image.new("RGBA", shape.size, (255, 255, 255, 0))
    light.putalpha(shape)
    save(light, FOLDER + "Glow", border=[44] * 4)
    free = Picture(82, 64, 2)  # where a thing of the cart will lie
    c = free.draw
    c.set_dash([5, 5])
    box(c, 1, 1, 80, 62, 9)
    c.set_source_rgba(0.62, 0.70, 0.80, 0.30)
    c.set_line_width(1.4)
    c.stroke()
    free.save(FOLDER + "Free Place")


def missing_photos():
    """In place of a photo that isn't there: a camera, and somebody."""
    for name in ("Camera", "Person"):
        sheet = Picture(108, 108, 2)
        c = sheet.draw
        box(c, 0, 0, 108, 108, 12)
        c.set_source_rgba(0, 0, 0, 0.32)
        c.fill()
        c.set_dash([6, 5])
        box(c, 1, 1, 106, 106, 11)
        c.set_source_rgba(1, 1, 1, 0.35)
        c.set_line_width(1.6)
        c.stroke()
        c.set_source_rgba(1, 1, 1, 0.55)
        if name == "Camera":
            c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
            box(c, 29, 34, 50, 34, 7)
            c.new_sub_path()
            c.arc(54, 51, 11, 0, math.tau)
            c.new_sub_path()
            c.arc(54, 51, 6.5, 0, math.tau)
            c.fill()
            box(c, 44, 27, 20, 7, 3)
        else:
            c.arc(54, 42, 13, 0, math.tau)
            c.fill()
            c.arc(54, 78, 23, math.pi, 0)
            c.close_path()
        c.fill()
        sheet.save(FOLDER + name)


def lines(c, *strokes):
    for stroke in strokes:
        for place in stroke:
            c.line_to(*place)
        c.stroke()


def layer(c, middle, is_filled):
    for place in ((0, -5), (10, 0), (0, 5), (-10, 0)):
        c.line_to(place[0], middle + place[1])
    c.close_path()
    c.set_line_width(2.2)
    c.fill() if is_filled else c.stroke()


def one_up(c):
    layer(c, 3.5, False)
    layer(c, -3.5, True)


def one_down(c):
    layer(c, 3.5, True)
    layer(c, -3.5, False)


def back(c):
    c.arc(0, 0, 8, -2.4, 2.6)
    c.stroke()
    lines(c, ((-11.5, -7), (-6, -5.4), (-4.6, -11)))


ROUND = {
    "One Up": (21, one_up),
    "One Down": (21, one_down),
    "Reset": (21, back),
    "Previous": (20, lambda c: lines(c, ((3, -6), (-3.6, 0), (3, 6)))),
    "Next": (20, lambda c: lines(c, ((-3, -6), (3.6, 0), (-3, 6)))),
    "Less": (15, lambda c: lines(c, ((-6, 0), (6, 0)))),
    "More": (15, lambda c: lines(c, ((-6, 0), (6, 0)), ((0, -6), (0, 6)))),
}


def buttons():
    for name, (radius, draw) in ROUND.items():
        sheet = Picture(2 * radius + 2, 2 * radius + 2, 3)
        c = sheet.draw
        c.translate(radius + 1, radius + 1)
        marks.button_disc(c, 0, 0, radius, BUTTONS["dark"])
        c.set_source_rgb(1, 1, 1)
        c.set_line_width(3.2)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        draw(c)
        sheet.save(FOLDER + name)
    for name, stops, dot in (("Knob", BUTTONS["blue"], 4), ("Quick Knob", (0x9AD6FF, 0x62B8FF, 0x2A7FCB), 0)):
        sheet = Picture(26, 26, 3)
        marks.button_disc(sheet.draw, 13, 13, 12, stops)
        sheet.draw.arc(13, 13, dot, 0, 7)
        fill(sheet.draw, 0xFFFFFF)
        sheet.save(FOLDER + name)


def badges():
    """On the corner of a card: chosen, and to be taken out of the cart."""
    tick = Picture(28, 28, 3)
    c = tick.draw
    c.arc(14, 14, 12.5, 0, 7)
    fill(c, down(1, 26, 0x3FA012, 0x1F6A02))
    c.arc(14, 14, 12.5, 0, 7)
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(1.8)
    c.stroke()
    c.set_line_width(3.4)
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    lines(c, ((8, 14.5), (12, 19), (20, 9)))
    tick.save(FOLDER + "Tick")
    out = Picture(18, 18, 3)
    out.draw.arc(9, 9, 8, 0, 7)
    fill(out.draw, 0x8E2A20)
    marks.cross(out.draw, 9, 9, 3, 2)
    out.save(FOLDER + "Take Out")


for make in (stage, rims, missing_photos, buttons, badges):
    make()
