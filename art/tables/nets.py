"""String nets of the snooker table's pockets, seen from above: a sheet of frames for the corners and one for the middle.

A ball falls in, the net bulges, swings out and comes to rest. The last frames are still, since the game stays on the
one where it stops. The game turns the corner sheet's net, drawn as in the lower right pocket, for the other corners."""

import json
import os

import numpy as np
from PIL import Image, ImageDraw

import shape

FOLDER = os.path.join(shape.ROOT, "assets/vantrelglobal/Paks")
COLUMNS, ROWS, FRAME, FINE = 9, 8, 150, 4
STRINGS, PER_SECOND = 14, 24
# Middle and radius of the hole within a frame of 300 units, and the way the swinging net leans.
NETS = dict(cor=((137, 155), 60, (0.7, 0.7)), mid=((150, 161), 60, (0.0, -1.0)))


def strand(turn, twist, middle, radius, lean, bulge, sway):
    """One string from the rim down to the net's foot, winding round it."""
    points = []
    for s in np.linspace(0, 1, 13):
        wide = radius * (1.02 - 0.20 * s - 0.44 * s**3) * (1 + bulge * np.sin(np.pi * min(1, 1.15 * s)))
        angle = turn + twist * s
        points.append(
            (
                middle[0] + wide * np.cos(angle) + lean[0] * sway * s * s,
                middle[1] + wide * np.sin(angle) + lean[1] * sway * s * s,
                s,
            )
        )
    return points


def frame(kind, number):
    middle, radius, lean = NETS[kind]
    t = max(0, number - 2) / PER_SECOND  # the middle net waits on the third frame
    calm = np.exp(-2.9 * t) * np.clip(1.9 - t, 0, 1)
    bulge = 0.20 * calm * np.cos(11 * t - 1.2) * (t > 0)
    sway = 17 * calm * np.sin(8.5 * t)
    size = FRAME * FINE
    image = Image.new("RGBA", (size, size), (0, 0, 0, 0))
    draw = ImageDraw.Draw(image)
    scale = size / 300
    step = 2 * np.pi / STRINGS
    strings = [
        strand(k * step, way * 2.0 * step, middle, radius, lean, bulge, sway) for way in (1, -1) for k in range(STRINGS)
    ]
    pieces = [(a, b) for points in strings for a, b in zip(points, points[1:])]
    for a, b in sorted(pieces, key=lambda piece: -piece[0][2]):  # from the dark foot up to the rim
        depth = (a[2] + b[2]) / 2
        light = (1 - 0.72 * depth) * (0.80 + 0.20 * (middle[1] - a[1]) / radius * -1)
        colour = tuple(int(c * light) for c in (222, 205, 160)) + (int(255 * (1 - 0.35 * depth)),)
        line = [(a[0] * scale, a[1] * scale), (b[0] * scale, b[1] * scale)]
        draw.line([(x + 2, y + 3) for x, y in line], fill=(8, 6, 4, 150), width=int(4.4 * scale))
        draw.line(line, fill=colour, width=int(3.4 * scale))
    foot = (middle[0] + lean[0] * sway, middle[1] + lean[1] * sway)
    ring = radius * 0.38
    draw.ellipse(
        [(foot[0] - ring) * scale, (foot[1] - ring) * scale, (foot[0] + ring) * scale, (foot[1] + ring) * scale],
        outline=(64, 56, 40, 200),
        width=int(3.6 * scale),
    )
    return image.resize((FRAME, FRAME), Image.LANCZOS)


if __name__ == "__main__":
    for kind in NETS:
        sheet = Image.new("RGBA", (COLUMNS * FRAME, ROWS * FRAME), (0, 0, 0, 0))
        frames = []
        for k in range(COLUMNS * ROWS):
            x, y = k % COLUMNS * FRAME, k // COLUMNS * FRAME
            sheet.paste(frame(kind, k), (x, y))
            frames.append({"filename": f"{kind}_{k:02}", "frame": {"x": x, "y": y, "w": FRAME, "h": FRAME}})
        os.makedirs(FOLDER, exist_ok=True)
        sheet.save(f"{FOLDER}/effect_poc_{kind}-0.png", optimize=True)
        with open(f"{FOLDER}/effect_poc_{kind}.json", "w") as file:
            json.dump({"textures": [{"size": {"w": sheet.width, "h": sheet.height}, "frames": frames}]}, file)
