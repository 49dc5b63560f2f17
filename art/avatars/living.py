"""The seven things for avatars that move: a sheet of frames each, and the records that tell the game how to play them.

    /usr/bin/python3 art/avatars/living.py
"""

import json
import math
import os
import sys
import tempfile

from PIL import Image

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, "..", "ui")]
from items import wings  # noqa: E402
from paint import ASSETS, save  # noqa: E402
from vector import bar, render, ring  # noqa: E402

WIDEST = 2000  # pixels of a sheet: some phones take no more than 2048
DATA = os.path.join(ASSETS, "VantrelGlobalV403", "Data")


def wave(t, turns=1, shift=0.0):
    return math.sin(2 * math.pi * (turns * t + shift))


def flame(x, y, height, width, t, shift=0.0):
    """Three tongues in one another, leaning to and fro."""
    parts = []
    for color, size in (("red", 1), ("orange", 0.72), ("gold", 0.44)):
        h = height * size * (1 + 0.14 * wave(t, 4, shift + size))
        w, lean = width * size, width * 0.35 * wave(t, 2, shift + size / 3)
        parts.append(
            (
                f"flat:{ {'red': '#E8321A', 'orange': '#FF8A1E', 'gold': '#FFE27A'}[color] }",
                f"M{x - w} {y}Q{x - w * 1.1} {y - h * .45} {x + lean} {y - h}Q{x + w * 1.1} {y - h * .4} {x + w} {y}Q{x} {y + w * .8} {x - w} {y}Z",
            )
        )
    return parts


def horn(color):
    return [
        (color, "M18 62Q20 18 56 2Q84 -14 80 -66Q106 -22 92 16Q78 52 58 68Q36 74 18 62Z"),
        ("line:#FFFFFF44:4", "M36 44Q48 22 70 8M30 58Q40 44 54 36"),
    ]


def shadow_horns(t):
    smoke = []
    for k in range(4):
        rise = (t + k / 4) % 1
        alpha = format(int(150 * (1 - rise) * min(1, rise * 5)), "02X")
        smoke.append((f"flat:#9A4AF0{alpha}", ring(66 + 12 * wave(rise, 1, k / 3), 40 - 90 * rise, 9 + 12 * rise)))
    return [("both", smoke[:2] + horn("black") + smoke[2:])]


def inferno_horns(t):
    return [("both", flame(70, 20, 84, 24, t) + horn("red") + flame(44, 62, 52, 20, t, 0.4))]


def flapping(cloth, feather, t, lights=""):
    """A wing beats about its root; the game plays the frames forth and back."""
    [(_, half)] = wings(cloth, feather)
    parts = [("both", [(f"turn:{-1 + 23 * t:.1f} 8 10", half)])]
    for k in range(5 if lights else 0):
        alpha = format(int(225 * max(0, wave(t, 0.5, k / 5))), "02X")
        x, y = (-78, -46, 0, 50, 80)[k], (-18, 20, -28, 16, -24)[k]
        parts.append((f"flat:{lights}{alpha}", f"M{x} {y - 11}L{x + 3} {y - 3}L{x + 11} {y}L{x + 3} {y + 3}L{x} {y + 11}L{x - 3} {y + 3}L{x - 11} {y}L{x - 3} {y - 3}Z"))
    return parts


def halo(t):
    parts = [
        ("line:#FFD23C30:26", ring(0, 0, 82, 19)),
        ("line:#FFD23C50:18", ring(0, 0, 82, 19)),
        ("line:#B97A08:12", ring(0, 1, 82, 19)),
        ("line:#FFD23C:9", ring(0, 0, 82, 19)),
        ("line:#FFF6C8:3", ring(0, -2, 82, 19)),
    ]
    for k in range(3):
        for trail in range(5):
            angle = 2 * math.pi * (t / 3 + k / 3 - trail * 0.012)
            parts.append((f"flat:#FFFFFF{format(230 - 44 * trail, '02X')}", ring(82 * math.cos(angle), 19 * math.sin(angle), 6 - trail)))
    return parts


def mirror(t):
    rays = [
        (f"turn:{360 * (t / 6 + k / 6):.1f} 0 -14", [("flat:#FFFFFF66", "M0 -14L-10 -62Q0 -68 10 -62Z")])
        for k in range(6)
    ]
    pulse = 40 * (0.45 + 0.55 * t)
    return [
        ("black", "M-98 10Q-96 -14 -56 -24H56Q96 -14 98 10L90 24Q50 2 0 2Q-50 2 -90 24Z"),
        ("silver", ring(0, -14, 66)),
        ("cyan", ring(0, -14, 53)),
        *rays,
        (f"line:#FFFFFF{format(int(220 * (1 - t)), '02X')}:4", ring(0, -14, pulse)),
        ("flat:#0E3A8E", ring(0, -14, 11)),
        ("shine:.5", "M-40 -36Q-24 -58 0 -60Q-22 -46 -30 -26Z"),
    ]


def scepter(t):
    return [
        ("turn:24 0 0", [
            *flame(0, -34, 52, 21, t),
            ("gold", bar(-6, -22, 12, 108, 5)),
            ("red", bar(-9, 18, 18, 26, 5)),
            ("gold", "M-26 -38Q0 -22 26 -38L18 -12Q0 -4 -18 -12Z"),
            ("blue", ring(0, -20, 6)),
            ("gold", ring(0, 84, 9)),
        ])
    ]


# Width, height, frames, frames a second, whether it runs forth and back, and the drawing at a moment from 0 to 1.
LIVING = {
    "avatar_shadowHorns": (90, 70, 50, 18, False, shadow_horns),
    "avatar_wingsDespair": (280, 125, 24, 15, True, lambda t: flapping("black", "#8A1A2A", t)),
    "avatar_infernoHorns": (95, 65, 39, 24, False, inferno_horns),
    "avatar_wingsCelestial": (280, 125, 44, 25, True, lambda t: flapping("white", "#D8A45E", t, "#FFE27A")),
    "avatar_goldenHalo": (250, 90, 21, 18, False, halo),
    "avatar_mindReflector": (258, 225, 41, 18, False, mirror),
    "avatar_royalFlameScepter": (157, 145, 41, 18, False, scepter),
}
# How much larger the drawing's field is than usual: wings reach out when they open.
WIDER = {"avatar_wingsDespair": 1.12, "avatar_wingsCelestial": 1.12}
# Seconds in which large wings open and close, where they are seen large.
SLOW = {"avatar_wingsDespair": {"opensIn": 3, "closesIn": 3.2}}


def main():
    animations, index = [], []
    for name, (w, h, count, fps, yoyo, drawing) in LIVING.items():
        columns = min(WIDEST // w, count)
        sheet = Image.new("RGBA", (w * columns, h * -(-count // columns)))
        wide, tall = (side * WIDER.get(name, 1) for side in (204, 200 * h / w + 4))
        for frame in range(count):
            t = frame / (count - 1 if yoyo else count)
            x, y = w * (frame % columns), h * (frame // columns)
            with tempfile.NamedTemporaryFile(suffix=".png") as file:
                render(file.name, drawing(t), w, h, (-wide / 2, -tall / 2, wide, tall), shadow=False)
                sheet.paste(Image.open(file.name).convert("RGBA"), (x, y))
            index.append({"atlasKey": name, "frameName": str(frame), "imagePath": f"AvatarPlus/{name}", "x": x, "y": y, "w": w, "h": h})
        save(sheet.quantize(255, Image.Quantize.FASTOCTREE), "AvatarPlus/" + name)
        frames = [{"key": name, "frame": str(frame)} for frame in range(count)]
        animations.append({"key": name, "frames": frames, "frameRate": fps, "yoyo": yoyo} | SLOW.get(name, {}))
    for name, record in (("avatars_anims", {"anims": animations}), ("AvatarAtlasIndex", {"frames": index})):
        with open(os.path.join(DATA, name + ".json"), "w") as file:
            json.dump(record, file, separators=(",", ":"))
            file.write("\n")


if __name__ == "__main__":
    main()
