"""The hanging signs over a venue's card: with aim help (a guide leads to the ball) and without (a cue bars the way); and
the lock on what can't be had yet.

    /usr/bin/python3 art/ui/signs.py
"""

import math

import cairo

from paint import Picture, box, down, fill, glow, mix, rgb, shadow, sphere

FOLDER = "VRXMobileApkTour16V355052/"
BRASS = (0xFFE9A6, 0xC9973B, 0x7A5212, 0xD8A94A)

# Band and signs of each room, its plate and the colour of the ball to hit.
VENUES = {
    "cornerPub": (0x1E5238, 0xE6D6AC, 0xD22B20),
    "railAndChalkBar": (0x8E2A20, 0xE8DCC0, 0xD22B20),
    "oldTownPoolHall": (0x2B4C86, 0xE4E2DA, 0xD22B20),
    "harbourSkyloft": (0x12526A, 0xDCE8EC, 0xEF7B1A),
    "villaBilliard": (0x51316E, 0xEADFC4, 0xD22B20),
    "nineBallHall": (0x8E2A5C, 0xE6E4EA, 0xF5BD16),
    "dezirAdivov": (0x5A2A12, 0xF0DFB4, 0xD22B20),
    "crownSnookerClub": (0x173F28, 0xEEDFB4, 0xB8141B),
}


def soft_square(c, x, y, rx, ry, power=3.7):
    for i in range(121):
        a = 2 * math.pi * i / 120
        px = math.copysign(abs(math.cos(a)) ** (2 / power), math.cos(a)) * rx
        py = math.copysign(abs(math.sin(a)) ** (2 / power), math.sin(a)) * ry
        (c.move_to if i == 0 else c.line_to)(x + px, y + py)
    c.close_path()


def chain(c, x, top, low):
    """Links seen from the front and from the side in turn."""
    count = max(3, round((low - top) / 13) | 1)
    step = (low - top) / count
    for i in range(count):
        y = top + (i + 0.5) * step
        c.save()
        c.translate(x, y)
        c.scale(5.6 if i % 2 else 2.2, step * 0.66)
        c.arc(0, 0, 1, 0, 7)
        c.restore()
        c.set_line_width(4.6)
        c.set_source_rgb(*rgb(0x4A3008))
        c.stroke_preserve()
        c.set_line_width(2.9)
        c.set_source(down(y - step * 0.7, step * 1.4, *BRASS))
        c.stroke()


def hanger(picture, x, width, top, low):
    c = picture.draw
    shadow(picture, lambda d: d.rectangle(x - width / 2, top - 6, width, 12), dy=6, soft=10, alpha=0.6)
    c.rectangle(x - width / 2, top - 6, width, 12)
    fill(c, down(top - 6, 12, 0x5A6068, 0x24282E, 0x101214))
    for side in (-1, 1):
        bx = x + side * width / 2
        c.arc(bx, top, 12, 0, 7)
        fill(c, glow(bx - 3, top - 5, 17, (0, 0xFFF6CC, 1), (0.4, 0xD9A63A, 1), (1, 0x6A4408, 1)))
        chain(c, x + side * width * 0.31, top - 12, low)


def sign(name, aim):
    band, plate, ball = VENUES[name]
    w, h = (450, 396) if name in ("dezirAdivov", "crownSnookerClub") else (350, 428)
    picture = Picture(w, h)
    c = picture.draw
    top = 86
    x, y, rx, ry = w / 2, (top + h - 14) / 2, w / 2 - 20, (h - 14 - top) / 2
    hanger(picture, x, w * 0.92 - 24, 22, top + 8)
    shadow(picture, lambda d: soft_square(d, x, y, rx, ry), dy=7, soft=16, alpha=0.65)
    for inset, source in (
        (0, down(top, 2 * ry, 0xFFE9A6, 0xC9973B, 0x8A6018, 0x5E3E0C)),
        (10, down(top, 2 * ry, mix(band, 0xFFFFFF, 0.18), mix(band, 0, 0.22))),
        (20, down(top, 2 * ry, 0xE8BE62, 0x9A6C1C)),
        (23.5, down(top, 2 * ry, mix(band, 0xFFFFFF, 0.10), mix(band, 0, 0.28))),
        (31, mix(band, 0, 0.55)),
        (
            32.5,
            glow(
                x - rx * 0.2,
                y - ry * 0.4,
                rx * 1.9,
                (0, mix(plate, 0xFFFFFF, 0.25), 1),
                (1, mix(plate, 0x6A5020, 0.25), 1),
            ),
        ),
    ):
        soft_square(c, x, y, rx - inset, ry - inset)
        fill(c, source)
    soft_square(c, x, y, rx - 2, ry - 2)
    c.set_source(down(top, 2 * ry, (0, 0xFFFFFF, 0.8), (0.3, 0xFFFFFF, 0.1), (1, 0x000000, 0.2)))
    c.set_line_width(2)
    c.stroke()

    ink = mix(band, 0, 0.15)
    size = 48
    far = (rx - 78, -(ry - 96))  # the object ball; the cue ball lies opposite
    ax, ay, bx, by = x - far[0], y - far[1], x + far[0] * 0.62, y + far[1] * 0.62
    length = math.hypot(bx - ax, by - ay)
    ux, uy = (bx - ax) / length, (by - ay) / length
    c.set_source_rgb(*rgb(ink))
    if aim:
        c.set_line_width(8)
        c.set_dash([15, 10])
        c.move_to(ax + ux * (size / 2 + 12), ay + uy * (size / 2 + 12))
        c.line_to(bx - ux * (size * 1.5 + 8), by - uy * (size * 1.5 + 8))
        c.stroke()
        c.set_dash([])
        c.set_line_width(6)
        c.arc(bx - ux * size, by - uy * size, size / 2 - 3, 0, 7)
        c.stroke()
        c.set_line_width(9)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        tip = (bx + ux * (size / 2 + 38), by + uy * (size / 2 + 38))
        c.move_to(bx + ux * (size / 2 + 12), by + uy * (size / 2 + 12))
        c.line_to(*tip)
        for turn in (-2.5, 2.5):
            a = math.atan2(uy, ux) + turn
            c.move_to(*tip)
            c.line_to(tip[0] + math.cos(a) * 20, tip[1] + math.sin(a) * 20)
        c.stroke()
    else:  # a cue lies across
        c.save()
        c.translate(x, y)
        c.rotate(math.atan2(-uy, ux))
        reach = min(rx, ry) * 0.88
        for dy, stops in ((5, None), (0, (mix(0x8E2A20, 0xFFFFFF, 0.35), 0x8E2A20, 0x4A120C))):
            c.move_to(-reach, -7 + dy)
            c.line_to(reach, -11 + dy)
            c.line_to(reach, 11 + dy)
            c.line_to(-reach, 7 + dy)
            c.close_path()
            if stops:
                fill(c, down(-11, 22, *stops))
            else:
                c.set_source_rgba(0, 0, 0, 0.3)
                c.fill()
        c.restore()
        bx, by = x + far[0] * 0.78, y + far[1] * 0.78
    for px, py, color in ((ax, ay, 0xF6F1E4), (bx, by, ball)):
        c.arc(px + 2, py + 6, size * 0.56, 0, 7)
        fill(c, glow(px + 2, py + 6, size * 0.58, (0.55, 0x000000, 0.5), (1, 0x000000, 0)))
        picture.paste(sphere(size, color, 1.08), px - size / 2, py - size / 2)
    picture.save(f"{FOLDER}{name}_MenuSign_{'01' if aim else '02'}")


def lock():
    picture = Picture(128, 128)
    c = picture.draw
    for r, source in (
        (63.5, down(0, 128, (0, 0xFCE9A8), (0.3, 0xE3B95A), (0.66, 0x8C6420), (1, 0xE3B95A))),
        (56.5, 0x0B0D10),
        (55.5, down(8, 111, (0, 0x3A3F47), (0.5, 0x1B1F26), (1, 0x0B0D10))),
    ):
        c.arc(64, 64, r, 0, 7)
        fill(c, source)
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(7.8)
    c.arc(64, 49.5, 16.2, math.pi, 0)
    c.line_to(80.2, 62)
    c.move_to(47.8, 49.5)
    c.line_to(47.8, 62)
    c.stroke()
    box(c, 36.5, 60, 55, 37, 5)
    fill(c, 0xFFFFFF)
    c.arc(64, 75.5, 5.2, 0, 7)
    fill(c, 0x1B1F26)
    c.rectangle(61.8, 76, 4.4, 11)
    fill(c, 0x1B1F26)
    picture.save(FOLDER + "lock")


def main():
    lock()
    for name in VENUES:
        for aim in (True, False):
            if (name, aim) not in (("cornerPub", False), ("railAndChalkBar", True)):  # no level shows these two
                sign(name, aim)


if __name__ == "__main__":
    main()
