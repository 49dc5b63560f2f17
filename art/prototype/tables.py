"""The older game: its eight tables, its flat balls, and the marks of its aim.

    /usr/bin/python3 art/prototype/tables.py
"""

import os
import sys

import cairo
import numpy as np
from PIL import Image, ImageDraw

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))
from paint import Picture, fill, glow, rgb, save, save_photo, sphere, text  # noqa: E402
from style import BALLS  # noqa: E402

FOLDER = "OriginalGame/"
OUTER = 10.6, 6.2  # world units; 100 pixels each
CLOTH = 10.2, 6.0  # reaches below the cushions and all pockets
# Cloth, outer wood and inner wood of each venue.
VENUES = [
    (0x2C6F52, 0x5A3A22, 0x86592F),
    (0x387720, 0x65371D, 0x97572B),
    (0x5C7A1E, 0x4A2A18, 0x7A4422),
    (0x1F5E9C, 0x6A4A30, 0x9C7446),
    (0x8E2431, 0x54301C, 0x8A5A2C),
    (0x1C7A8C, 0x3A2A24, 0x6A4A38),
    (0x6A4496, 0x5E2E1A, 0x9A5426),
    (0x14603C, 0x5A1E14, 0x8C3A20),
]
HOLES = [(sx * 4.71, sy * 2.55, 0.335) if sx else (0, sy * 2.66, 0.31) for sy in (1, -1) for sx in (-1, 0, 1)]


def fractal(h, w, sy, sx, seed, octaves=4):
    r, out, amp = np.random.default_rng(seed), np.zeros((h, w), np.float32), 1.0
    for o in range(octaves):
        grid = r.random((max(int(h / sy * 2**o), 2) + 1, max(int(w / sx * 2**o), 2) + 1)).astype(np.float32)
        out += np.asarray(Image.fromarray(grid).resize((w, h), Image.BICUBIC)) * amp
        amp *= 0.55
    return (out - out.min()) / (out.max() - out.min())


def places(size, unit):
    """The middle of each pixel in world units, y up."""
    w, h = round(size[0] * unit), round(size[1] * unit)
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    return (x + 0.5) / unit - size[0] / 2, size[1] / 2 - (y + 0.5) / unit


def on(picture, unit, size):
    """Its context in world units, y up."""
    c = picture.draw
    c.translate(size[0] * unit / 2, size[1] * unit / 2)
    c.scale(unit, -unit)
    return c


def cloth(color, unit=100):
    ux, uy = places(CLOTH, unit)
    light = 0.74 + 0.62 * np.exp(-((ux / 4.6) ** 2 + ((uy - 0.2) / 3.0) ** 2))
    nap = 0.965 + 0.07 * fractal(*ux.shape, 3, 5, 4, 2)
    out = np.array(rgb(color), np.float32) * 1.08 * (light * nap)[..., None]
    p = Picture(ux.shape[1], ux.shape[0])
    p.paste(Image.fromarray((out.clip(0, 1) * 255).astype(np.uint8)))
    c = on(p, unit, CLOTH)
    for q in cushions():  # their shadows
        for k in range(7):
            c.save()
            c.translate(0.012 * k, -0.016 * k)
            path(c, q)
            c.restore()
            c.set_source_rgba(0, 0.05, 0, 0.085)
            c.fill()
    for x in (-2.28, 1.62):
        c.arc(x, 0, 0.035, 0, 7)
        c.set_source_rgba(1, 1, 1, 0.45)
        c.fill()
    for px, py, r in HOLES:
        c.arc(px, py, r + 0.05, 0, 7)
        fill(c, glow(px, py - 0.10, r * 1.2, (0, 0x000000, 1), (0.72, 0x050403, 1), (1, 0x1B130D, 1)))
    return p.image()


def cushions():
    rails = []
    for sx in (-1, 1):
        rails.append([(sx * 4.58, -2.04), (sx * 4.58, 2.04), (sx * 4.86, 2.30), (sx * 4.86, -2.30)])
        for sy in (-1, 1):
            rails.append([(sx * 0.30, sy * 2.42), (sx * 4.16, sy * 2.42), (sx * 4.42, sy * 2.70), (sx * 0.19, sy * 2.70)])
    return rails


def path(c, points):
    for i, point in enumerate(points):
        (c.line_to if i else c.move_to)(*point)
    c.close_path()


def frame(felt, outer, inner, unit=100):
    ux, uy = places(OUTER, unit)
    h, w = ux.shape
    across = np.abs(ux) - 5.3 > np.abs(uy) - 3.1  # mitred: which side's wood
    grain = np.where(across, fractal(w, h, 14, 520, 22, 5).T, fractal(h, w, 14, 520, 21, 5))
    edge = np.minimum(5.3 - np.abs(ux), 3.1 - np.abs(uy))
    wood = np.array(rgb(outer), np.float32) * 1.22 * (0.70 + 0.62 * grain)[..., None]
    trim = np.array(rgb(inner), np.float32) * 1.20 * (0.76 + 0.45 * grain)[..., None]
    out = np.where((edge > 0.40)[..., None], trim, wood)
    up = np.where(across, np.where(ux < 0, 0.55, -0.35), np.where(uy > 0, 1.0, -0.8))  # light from the upper left
    out *= (1 + 0.42 * up * np.exp(-((edge / 0.055) ** 2)) - 0.30 * up * np.exp(-(((edge - 0.38) / 0.035) ** 2)))[..., None]
    out += (0.16 * np.exp(-(((edge - 0.17) / 0.05) ** 2)) * np.clip(up, 0, 1))[..., None]
    seam = np.abs((np.abs(ux) - 5.3) - (np.abs(uy) - 3.1)) < 0.008
    out *= (1 - 0.45 * seam)[..., None]
    corner = np.hypot(np.maximum(np.abs(ux) - 4.96, 0), np.maximum(np.abs(uy) - 2.76, 0))
    bed = np.maximum(np.abs(ux) - 4.86, np.abs(uy) - 2.70)  # below 0: open, down to the cloth
    alpha = np.clip((0.34 - corner) * unit, 0, 1) * np.clip(bed * unit + 0.5, 0, 1)
    p = Picture(w, h)
    p.paste(Image.fromarray((np.concatenate([out.clip(0, 1), alpha[..., None]], -1) * 255).astype(np.uint8), "RGBA"))
    c = on(p, unit, OUTER)
    for q in cushions():
        path(c, q)
        upright = q[0][0] == q[1][0]
        ends = ((q[0][0], 0), (q[2][0], 0)) if upright else ((0, q[0][1]), (0, q[2][1]))
        gradient = cairo.LinearGradient(*ends[0], *ends[1])
        near = 1.34 if (q[0][1] < 0 or upright) else 1.05
        for place, share in ((0, near * 1.12), (0.16, near), (1, 0.72)):
            gradient.add_color_stop_rgb(place, *(min(1, v * share * 1.12) for v in rgb(felt)))
        c.set_source(gradient)
        c.fill()
        c.move_to(*q[0])
        c.line_to(*q[1])
        c.set_line_width(0.018)
        c.set_source_rgba(1, 1, 0.9, 0.4)
        c.stroke()
    for px, py, r in HOLES:  # a leather rim around a hole
        c.arc(px, py, r + 0.10, 0, 7)
        fill(c, glow(px - 0.1, py + 0.15, 0.6, (0, 0x6E5A48, 1), (0.8, 0x2E2018, 1), (1, 0x1C120C, 1)))
        c.arc(px, py, r + 0.10, 0, 7)
        c.set_line_width(0.028)
        c.set_source_rgba(*rgb(0xC9973B), 0.9)
        c.stroke()
        c.set_operator(cairo.OPERATOR_CLEAR)
        c.arc(px, py, r, 0, 7)
        c.fill()
        c.set_operator(cairo.OPERATOR_OVER)
    marks = [(sx * k * 1.155, sy * 2.91) for sx in (-1, 1) for sy in (-1, 1) for k in (1, 2, 3)]
    marks += [(sx * 5.11, y) for sx in (-1, 1) for y in (-1.23, 0, 1.23)]
    for px, py in marks:
        path(c, [(px, py + 0.052), (px + 0.042, py), (px, py - 0.052), (px - 0.042, py)])
        fill(c, 0xF0DDB0)
    return p.image()


def ball(number, size=96):
    big = size * 2
    im = sphere(big, 0xF8F4E8 if number == 0 else BALLS[number if number < 9 else number - 8], 1.2)
    if number > 8:
        caps = Image.new("L", (big, big), 0)
        for y in (0, big * 0.74):
            ImageDraw.Draw(caps).rectangle((0, y, big, y + big * 0.26), fill=255)
        im = Image.composite(sphere(big, 0xF6F2E6, 1.02), im, caps)
    p = Picture(big, big)
    p.paste(im)
    c, middle = p.draw, big / 2
    if number:
        c.arc(middle, middle, big * 0.235, 0, 7)
        fill(c, 0xFBF8EE)
        text(c, str(number), middle, middle, big * (0.33 if number < 10 else 0.28), 0x15161A, "Roboto Black", False)
    else:
        c.arc(middle * 1.15, middle * 1.2, big * 0.04, 0, 7)
        fill(c, 0xD8302A)
    return p.image().resize((size, size), Image.LANCZOS)


def white(height, width, alpha):
    data = np.full((height, width, 4), 255, np.uint8)
    data[..., 3] = (np.clip(alpha, 0, 1) * 255).astype(np.uint8)
    return Image.fromarray(data, "RGBA")


def aim():
    y, x = np.mgrid[0:64, 0:256].astype(np.float32)
    across = np.abs(y - 31.5) / 32
    save(white(64, 256, np.exp(-((across / 0.42) ** 2)) * np.clip(1 - across, 0, 1) * (0.25 + 0.75 * x / 255)), FOLDER + "aimFinalLine")
    y, x = np.mgrid[0:8, 0:64].astype(np.float32)
    save(white(8, 64, np.clip((18 - np.abs(x - 20)), 0, 1) * np.clip(4 - np.abs(y - 3.5), 0, 1)), FOLDER + "aimDashedLine")
    y, x = np.mgrid[0:16, 0:32].astype(np.float32)
    save(white(16, 32, np.clip(3.4 - np.abs(y - 7.5), 0, 1)), FOLDER + "aimArrowLine")
    y, x = np.mgrid[0:64, 0:64].astype(np.float32)
    save(white(64, 64, np.clip((62 - x) * 0.45 - np.abs(y - 31.5), 0, 1) * np.clip(x, 0, 1)), FOLDER + "aimArrowHead")
    r = np.hypot(x - 31.5, y - 31.5)
    shade = white(64, 64, 0.62 * np.clip(1.25 - r / 26, 0, 1))
    save(Image.merge("RGBA", [shade.getchannel("A").point(lambda _: 0)] * 3 + [shade.getchannel("A")]), FOLDER + "Balls/shadow")
    save(white(64, 64, np.clip(2.2 - np.abs(r - 28.5), 0, 1) + 0.16 * (r < 28.5)), FOLDER + "aimCollision")


if __name__ == "__main__":
    for number, (felt, outer, inner) in enumerate(VENUES, 1):
        save_photo(cloth(felt), f"{FOLDER}Tables/Table_{number:02d}_Cloth", 90)
        save(frame(felt, outer, inner), f"{FOLDER}Tables/Table_{number:02d}_Frame")
    for number in range(16):
        save(ball(number), f"{FOLDER}Balls/ball_{number}")
    aim()
