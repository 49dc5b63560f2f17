"""Trophies: cups, medals, shields and columns, each with its sign on an enamel disc; and the stands on the venues' cards.

    blender -b -P art/cups/cups.py -- [stands] [trophies] [NAME ...]
"""

import math
import os
import sys

from PIL import Image

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, ".."), os.path.join(HERE, "..", "ui")]
import marks  # noqa: E402
from paint import Picture, down, fill, save, text  # noqa: E402
from solids import bent, blob, block, lamp, material, merged, shot, stage, turned  # noqa: E402
from style import BALLS  # noqa: E402

GOLD, SILVER, BRONZE = 0xF2B632, 0xDDE2EA, 0xC9783A
# Metal needs something to mirror: dark floor, a bright line at the horizon, a soft sky.
SKY = (
    (0, 0x4A3826, 1),
    (0.42, 0x94785A, 1),
    (0.50, 0xFFF4E0, 1),
    (0.58, 0x7C8698, 1),
    (0.80, 0xD4DCE8, 1),
    (1, 0xFFFFFF, 1),
)

GOBLET = [
    (0, 0),
    (0.40, 0),
    (0.42, 0.05),
    (0.36, 0.10),
    (0.15, 0.20),
    (0.085, 0.34),
    (0.085, 0.42),
    (0.15, 0.47),
    (0.15, 0.51),
    (0.10, 0.55),
    (0.24, 0.62),
    (0.42, 0.80),
    (0.53, 1.04),
    (0.58, 1.36),
    (0.62, 1.40),
    (0.60, 1.43),
    (0.55, 1.40),
    (0.50, 1.04),
    (0.36, 0.80),
    (0, 0.66),
]
BOWL = [
    (0, 0),
    (0.44, 0),
    (0.46, 0.05),
    (0.34, 0.12),
    (0.12, 0.24),
    (0.08, 0.46),
    (0.13, 0.54),
    (0.10, 0.60),
    (0.40, 0.70),
    (0.66, 0.90),
    (0.76, 1.16),
    (0.80, 1.19),
    (0.77, 1.21),
    (0.70, 1.14),
    (0.58, 0.92),
    (0, 0.74),
]
COLUMN = [
    (0, 0),
    (0.36, 0),
    (0.36, 0.10),
    (0.28, 0.15),
    (0.22, 0.20),
    (0.20, 0.90),
    (0.27, 0.96),
    (0.33, 1.02),
    (0.33, 1.08),
    (0, 1.08),
]


def metal(color):
    return material(color, 0.16, metal=1)


def handles(look, top, low, radius, out):
    for side in (-1, 1):
        bent(
            [
                (side * radius, 0, top),
                (side * (radius + out * 0.8), 0, top + 0.10),
                (side * (radius + out * 1.25), 0, (top + low) / 2 + 0.06),
                (side * (radius + out * 0.5), 0, low + 0.02),
                (side * radius * 0.60, 0, low),
            ],
            0.042,
            look,
            False,
        )


def plinth(width, height, z=0.0):
    block((width, width * 0.8, height), (0, 0, z - height / 2), material(0x2A1A12, 0.25, coat=1), 0.03)


def disc(z, depth, color, look, radius=0.27):
    """Faces the viewer; the sign is painted on it afterwards."""
    for r, y, part in ((radius + 0.045, -depth, look), (radius, -depth - 0.035, material(color, 0.25, coat=1))):
        blob((0, y, z), (r, 0.05, r), part)
    return z


def goblet(look, color):
    turned(GOBLET, look)
    handles(look, 1.22, 0.80, 0.55, 0.30)
    plinth(0.92, 0.26)
    return disc(1.06, 0.52, color, look)


def bowl(look, color):
    turned(BOWL, look)
    handles(look, 1.08, 0.86, 0.72, 0.16)
    plinth(0.98, 0.26)
    blob((0, 0, 1.20), 0.30, material(color, 0.08, coat=1))
    return disc(0.98, 0.66, color, look, 0.20)


def column(look, color):
    turned(COLUMN, look)
    blob((0, 0, 1.42), 0.35, material(color, 0.06, coat=1))
    plinth(0.96, 0.28)
    return 1.42


def crowned(look, color):
    turned(GOBLET, look)
    handles(look, 1.22, 0.80, 0.55, 0.30)
    plinth(0.92, 0.26)
    for i in range(7):
        a = 2 * math.pi * i / 7 - math.pi / 2
        blob((math.cos(a) * 0.56, math.sin(a) * 0.56, 1.50), (0.10, 0.10, 0.17), look)
        blob((math.cos(a) * 0.56, math.sin(a) * 0.56, 1.70), 0.07, material(0xD8203A, 0.08, coat=1))
    return disc(1.06, 0.52, color, look)


def medal(look, color):
    for side, ribbon in ((-1, 0xC4302A), (1, 0x2A62D8)):
        block((0.30, 0.04, 1.05), (side * 0.20, 0.06, 1.28), material(ribbon, 0.7, sheen=0.6), 0.01).rotation_euler = (
            0,
            side * 0.26,
            0,
        )
    for i in range(20):
        a = 2 * math.pi * i / 20
        blob((math.cos(a) * 0.60, 0, 0.42 + math.sin(a) * 0.60), (0.10, 0.07, 0.10), look)
    blob((0, 0, 0.42), (0.62, 0.09, 0.62), look)
    return disc(0.42, 0.06, color, look, 0.45)


def shield(look, color):
    wood = material(0x6A3A1E, 0.3, coat=1)
    merged(
        [
            ((0, 0.10, 0.95), (0.80, 0.10, 0.66)),
            ((-0.42, 0.10, 1.28), (0.36, 0.09, 0.28)),
            ((0.42, 0.10, 1.28), (0.36, 0.09, 0.28)),
            ((0, 0.10, 0.45), (0.50, 0.10, 0.56)),
        ],
        wood,
        0.03,
        6,
    )
    line = [
        (-0.74, 1.42),
        (0, 1.34),
        (0.74, 1.42),
        (0.76, 0.90),
        (0.55, 0.36),
        (0, -0.10),
        (-0.55, 0.36),
        (-0.76, 0.90),
        (-0.74, 1.42),
    ]
    bent([(x, -0.02, z) for x, z in line], 0.045, look, False)
    return disc(0.86, 0.02, color, look, 0.40)


# Size of the disc on each body, in pixels of a trophy that is 156 wide.
DISCS = {goblet: 0.27, bowl: 0.20, column: 0.35, crowned: 0.27, medal: 0.45, shield: 0.40}

TROPHIES = {
    "Cushion Expert": (shield, SILVER, 0x1A5E38, "angle"),
    "Double Trouble": (goblet, SILVER, 0x8E1626, "x2"),
    "Fire Starter": (bowl, GOLD, 0xE8501A, "flame"),
    "Five Ball Hero": (column, GOLD, BALLS[5], "5"),
    "Four Ball Champ": (goblet, GOLD, BALLS[4], "4"),
    "Four Ball Hero": (column, SILVER, BALLS[4], "4"),
    "Groovy": (medal, GOLD, 0x8E3A9E, "wave"),
    "Incredible": (crowned, GOLD, 0x152F66, "star"),
    "Loose Cannon": (shield, BRONZE, 0x22262C, "bolt"),
    "Seven Ball Genius": (column, GOLD, BALLS[7], "7"),
    "Six Ball Star": (column, GOLD, BALLS[6], "6"),
    "Speedy": (medal, SILVER, 0x1554B0, "bolt"),
    "Too Good": (goblet, GOLD, 0x1A5E38, "star"),
    "Treble Medal": (medal, GOLD, BALLS[3], "3"),
    "Nine Ball Ace": (goblet, GOLD, 0xD99A00, "9"),
    "Nine Ball Gold": (crowned, GOLD, 0xD99A00, "9"),
    "Nine Ball Hotshot": (bowl, BRONZE, 0xD99A00, "9"),
    "Nine Ball Torpedo": (column, SILVER, 0xD99A00, "9"),
    "2 in 1": (medal, BRONZE, 0x1554B0, "2:1"),
    "3 in 1": (medal, SILVER, 0x8E1626, "3:1"),
    "Big Break": (bowl, GOLD, 0xB8141B, "star"),
    "Century": (crowned, GOLD, 0xB8141B, "100"),
    "Colour Clearance": (shield, GOLD, 0x152F66, "colours"),
    "Half-Century": (goblet, SILVER, 0xB8141B, "50"),
    "Escape Artist": (shield, SILVER, 0x5A2A86, "wave"),
    "Maximum": (crowned, GOLD, 0x17191D, "147"),
    "Red Clearance": (bowl, SILVER, 0xB8141B, "ring"),
    "Safe Breaker": (shield, GOLD, 0x2A3A4E, "ring"),
}


def sign(c, name, x, y, r):
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(r * 0.24)
    c.set_line_cap(1)
    c.set_line_join(1)
    if name == "star":
        marks.soft_star(c, x, y + r * 0.05, r * 0.80)
        fill(c, 0xFFE9A0)
    elif name == "flame":
        c.move_to(x, y - r * 0.85)
        c.curve_to(x + r * 0.9, y - r * 0.1, x + r * 0.65, y + r * 0.8, x, y + r * 0.75)
        c.curve_to(x - r * 0.75, y + r * 0.8, x - r * 0.7, y, x - r * 0.25, y - r * 0.2)
        c.curve_to(x - r * 0.1, y - r * 0.3, x, y - r * 0.5, x, y - r * 0.85)
        fill(c, down(y - r, 2 * r, 0xFFF6CC, 0xFFC02E))
    elif name == "bolt":
        for px, py in ((0.18, -0.8), (-0.5, 0.15), (-0.05, 0.15), (-0.18, 0.8), (0.5, -0.18), (0.05, -0.18)):
            c.line_to(x + px * r, y + py * r)
        c.close_path()
        fill(c, 0xFFE27A)
    elif name == "wave":
        c.move_to(x - r * 0.6, y + r * 0.2)
        c.curve_to(x - r * 0.3, y - r * 0.9, x, y + r * 0.9, x + r * 0.6, y - r * 0.25)
        c.stroke()
    elif name == "angle":
        for px, py in ((-0.6, -0.4), (0, 0.45), (0.6, -0.4)):
            c.line_to(x + px * r, y + py * r)
        c.stroke()
    elif name == "ring":
        c.arc(x, y, r * 0.48, 0, 2 * math.pi)
        c.stroke()
    elif name == "colours":
        for i, color in enumerate((0xF4C81E, 0x0A7A45, 0x8A4A22, 0x3F7AE8, 0xEE8FA8, 0x17191D)):
            a = i * math.pi / 3
            c.arc(x + math.cos(a) * r * 0.55, y + math.sin(a) * r * 0.55, r * 0.22, 0, 7)
            fill(c, color)
    else:
        if len(name) == 1:
            c.arc(x, y, r * 0.68, 0, 7)
            fill(c, 0xFBF8EE)
        text(
            c,
            name,
            x,
            y,
            r * (1.1 if len(name) == 1 else 1.05 if len(name) == 2 else 0.82),
            0x101114 if len(name) == 1 else 0xFFFFFF,
            "Roboto Black",
            False,
        )


def light():
    lamp((-3.0, -4.0, 4.6), 2.0, 260, 0xFFF0DA, (0, 0, 0.8))
    lamp((3.6, -2.6, 1.8), 1.4, 90, 0xDCE8FF, (0, 0, 0.8))
    lamp((0, 3.5, 4.0), 2.2, 160, 0xFFE0B0, (0, 0, 0.8))


def trophy(name):
    body, color, enamel, emblem = TROPHIES[name]
    width, height, tall, middle = 156, 183, 2.36, 0.74
    stage(width * 3, height * 3, tall, middle, 128, SKY, 3)
    light()
    z = body(metal(color), enamel)
    picture = Picture(width * 3, height * 3)
    image = shot()
    picture.paste(image)
    unit = height * 3 / tall
    sign(picture.draw, emblem, width * 1.5, height * 1.5 - (z - middle) * unit, DISCS[body] * unit * 0.92)
    save(picture.image().resize((width, height), Image.LANCZOS), "VRXTrophies/Art/" + name)


def stand(number):
    """A plinth with three cups. The pale plaque, 232 x 56 with its middle 102 below the picture's, carries the count."""
    plates = ((0x3A2A20, GOLD), (0x6A4A2E, GOLD), (0x30343C, SILVER), (0x5A2E1A, GOLD), (0x1E2A20, GOLD))
    wood, trim = plates[number - 1]
    unit = 142.0  # pixels a unit
    stage(568, 624, 312 / unit, 0, 128, SKY, 3)
    light()
    look = material(wood, 0.3, coat=0.8)
    edge = metal(trim)
    for size, z in (
        ((1.94, 0.7, 0.09), -1.02),
        ((1.80, 0.62, 0.46), -0.74),
        ((1.96, 0.7, 0.075), -0.475),
        ((0.66, 0.5, 0.15), -0.365),
        ((0.40, 0.40, 0.10), -0.24),
    ):
        block(size, (0, 0.1, z), look, 0.012)
    for x in (-0.585, 0.585):
        block((0.30, 0.34, 0.07), (x, 0.1, -0.40), look, 0.01)
    block((1.68, 0.02, 0.43), (0, -0.215, -0.725), edge, 0.008)
    block((1.63, 0.03, 0.385), (0, -0.22, -0.725), material(0xEADCB2, 0.5), 0.006)
    for x, z, scale, color in ((0, -0.19, 0.74, GOLD), (-0.585, -0.365, 0.44, SILVER), (0.585, -0.365, 0.44, BRONZE)):
        turned([(r * scale, h * scale) for r, h in GOBLET], metal(color), (x, 0.1, z))
        for side in (-1, 1):
            bent(
                [
                    (x + side * 0.55 * scale, 0.1, z + 1.22 * scale),
                    (x + side * 0.86 * scale, 0.1, z + 1.30 * scale),
                    (x + side * 0.94 * scale, 0.1, z + 1.02 * scale),
                    (x + side * 0.66 * scale, 0.1, z + 0.82 * scale),
                    (x + side * 0.36 * scale, 0.1, z + 0.80 * scale),
                ],
                0.04 * scale,
                metal(color),
                False,
            )
    save(shot().resize((284, 312), Image.LANCZOS), f"PoolUI/TourCarousel/DonorExact/Props/Stand_{number}")


def main():
    wanted = sys.argv[sys.argv.index("--") + 1 :] if "--" in sys.argv else ["stands", "trophies"]
    for number in range(1, 6):
        if "stands" in wanted or f"Stand_{number}" in wanted:
            stand(number)
    for name in TROPHIES:
        if "trophies" in wanted or name in wanted:
            trophy(name)


if __name__ == "__main__":
    main()
