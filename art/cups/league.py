"""The cups' emblems, covers and dialogs, the weekly league's card, and the picture of a new level. Emblems are rendered, the rest is
drawn round them.

    blender -b -P art/cups/league.py
"""

import math
import os
import sys

from PIL import Image

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, ".."), os.path.join(HERE, "..", "ui")]
import cups  # noqa: E402
import marks  # noqa: E402
from paint import Picture, box, down, face, fill, glow, mix, rim, save, save_photo, text  # noqa: E402
from solids import blob, material, shot, stage  # noqa: E402
from style import BUTTONS, GOLD_RIM  # noqa: E402

FOLDER = "RariviZavevivarav/"

# Body, metal, enamel, sign; the cover's light and dark colour; its name.
CUPS = {
    "super8": (cups.goblet, cups.GOLD, 0x17191D, "8", 0x3A8CF0, 0x0C2458, "SUPER 8"),
    "magic9": (cups.bowl, cups.SILVER, 0xD99A00, "9", 0xB04AE0, 0x300A58, "MAGIC 9"),
    "royal8": (cups.crowned, cups.GOLD, 0x8E1626, "8", 0xE04A3A, 0x4A0814, "ROYAL 8"),
    "majestic8": (cups.crowned, cups.SILVER, 0x152F66, "8", 0x30A0B8, 0x06303E, "MAJESTIC 8"),
    "mini8": (cups.column, cups.GOLD, 0xB8141B, "ring", 0x3FAE5A, 0x0A3418, "MINI SNOOKER"),
    "carom8": (cups.bowl, cups.GOLD, 0xB8141B, "3", 0xF0A030, 0x5A2A04, "CAROM"),
}


def emblem(name):
    body, color, enamel, sign = CUPS[name][:4]
    stage(900, 1000, 2.42, 0.76, 110, cups.SKY, 3)
    cups.light()
    z = body(cups.metal(color), enamel)
    if name == "carom8":
        for x, ball in ((-0.62, 0xF6F1E4), (0.62, 0xF5BD16)):
            blob((x, -0.5, -0.10), 0.16, material(ball, 0.06, coat=1))
    picture = Picture(900, 1000)
    picture.paste(shot())
    unit = 1000 / 2.42
    cups.sign(picture.draw, sign, 450, 500 - (z - 0.76) * unit, cups.DISCS[body] * unit * 0.92)
    image = picture.image()
    return image.crop(image.getbbox())


def fitted(image, w, h):
    scale = min(w / image.width, h / image.height)
    return image.resize((max(1, round(image.width * scale)), max(1, round(image.height * scale))), Image.LANCZOS)


def centred(picture, image, x, y, w, h):
    small = fitted(image, round(w * picture.density), round(h * picture.density))
    picture.paste(small, x - small.width / 2 / picture.density, y - small.height / 2 / picture.density)


def rays(c, x, y, w, h, cx, cy, light, dark, turn=0):
    c.save()
    c.rectangle(x, y, w, h)
    c.clip()
    c.rectangle(x, y, w, h)
    fill(c, glow(cx, cy, max(w, h) * 0.75, (0, light, 1), (1, dark, 1)))
    for i in range(20):
        a = i * math.pi / 10 + turn
        c.move_to(cx, cy)
        c.arc(cx, cy, w + h, a, a + math.pi / 20)
        c.close_path()
        c.set_source_rgba(1, 1, 1, 0.08)
        c.fill()
    c.restore()


def covers(emblems):
    for name, image in emblems.items():
        light, dark, title = CUPS[name][4:]
        picture = Picture(1024, 1024)
        c = picture.draw
        rays(c, 0, 0, 1024, 1024, 512, 430, light, dark)
        c.save()
        c.translate(512, 800)
        c.scale(1, 0.16)
        c.arc(0, 0, 330, 0, 7)
        c.restore()
        fill(c, glow(512, 800, 330, (0, 0x000000, 0.5), (1, 0x000000, 0)))
        centred(picture, image, 512, 440, 640, 720)
        c.rectangle(0, 830, 1024, 194)
        fill(c, down(830, 194, (0, dark, 0.0), (0.25, dark, 0.85), (1, mix(dark, 0, 0.5), 1)))
        text(c, title, 512, 915, min(130, 1650 / len(title)), 0xFFFFFF, "Roboto Black", False)
        save_photo(
            picture.image(), FOLDER + {"mini8": "mini8-hd", "carom8": "carom8-hd"}.get(name, name + "-cover"), 90
        )


def emblem_files(emblems):
    for name, path, w, h in (
        ("super8", "super8-emblem", 342, 258),
        ("magic9", "magic9-emblem", 342, 258),
        ("majestic8", "majestic8-emblem", 342, 258),
        ("royal8", "royal8-emblem-hd", 252, 340),
        ("mini8", "mini8-emblem", 252, 340),
        ("carom8", "carom8-emblem-hd", 252, 228),
    ):
        picture = Picture(w, h)
        centred(picture, emblems[name], w / 2, h / 2, w - 4, h - 4)
        picture.save(FOLDER + path)


def tabs(emblems):
    for name, w, h in (("tab-world", 158, 116), ("tab-star", 158, 116), ("tab-tournaments", 380, 140)):
        picture = Picture(w, h)
        c = picture.draw
        face(c, 1, 1, w - 2, h - 2, 22, BUTTONS["warm"] if name == "tab-tournaments" else BUTTONS["blue"])
        if name == "tab-star":
            marks.level_star(c, w / 2, h / 2, 44, False)
        elif name == "tab-world":
            c.set_source_rgb(1, 1, 1)
            c.set_line_width(7)
            for sx in (1, 0.45):
                c.save()
                c.translate(w / 2, h / 2)
                c.scale(sx, 1)
                c.arc(0, 0, 36, 0, 2 * math.pi)
                c.restore()
                c.stroke()
            c.move_to(w / 2 - 36, h / 2)
            c.line_to(w / 2 + 36, h / 2)
            c.stroke()
        else:
            for i, cup in enumerate(("magic9", "super8", "carom8")):
                centred(picture, emblems[cup], w / 2 + (i - 1) * 104, h / 2, 100, 112)
        picture.save(FOLDER + name)


def backdrop():
    picture = Picture(2400, 1080)
    c = picture.draw
    rays(c, 0, 0, 2400, 1080, 1200, 420, 0x2E62B0, 0x081428, -math.pi / 40)  # a level edge would look like a seam
    import random

    random.seed(5)
    for _ in range(46):  # lamps far away
        x, y, r = random.uniform(0, 2400), random.uniform(0, 560), random.uniform(14, 60)
        c.arc(x, y, r, 0, 7)
        c.set_source_rgba(1, 0.86, 0.55, random.uniform(0.02, 0.09))
        c.fill()
    c.rectangle(0, 760, 2400, 320)
    fill(c, down(760, 320, (0, 0x040A16, 0), (1, 0x040A16, 0.75)))
    save_photo(picture.image(), "PoolUI/TourCarousel/MainBackground", 90)


def winners():
    """The rows of the first two."""
    for name, left, top, w, h, metal in (
        ("2", 40, 208 - 32 - 144, 994, 144, (0xF4F7FF, 0x5A6472, 0xB8C2D0)),
        ("3", 44, 208 - 30 - 147, 990, 147, GOLD_RIM),
    ):
        row = Picture(1058, 208)
        c = row.draw
        box(c, left + 2, top + 2, w - 4, h - 4, 20)
        fill(c, down(top, h, mix(metal[2], 0x0C1A38, 0.60), mix(metal[2], 0x081226, 0.86)))
        rim(c, left + 2, top + 2, w - 4, h - 4, 20, 5, metal)
        marks.cup(c, left + 104, top + h / 2, h * 0.66, (metal[0], metal[2], metal[1]))
        row.save(FOLDER + "CupWinners/" + name)


def weekly(emblems):
    """The title lies above, the welcome bubble at the left, the dark table at the right."""
    picture = Picture(1536, 1024)
    c = picture.draw
    box(c, 2, 2, 1532, 1020, 44)
    c.clip()
    rays(c, 0, 0, 1536, 1024, 400, 420, 0x2E6AC0, 0x0A1834)
    c.reset_clip()
    rim(c, 2, 2, 1532, 1020, 44, 7, GOLD_RIM)
    centred(picture, emblems["royal8"], 420, 800, 300, 380)
    for x, cup in ((220, "magic9"), (620, "carom8")):
        centred(picture, emblems[cup], x, 880, 170, 200)
    picture.save(FOLDER + "weekly-league-reference-v4")
    weekly_entry()


def weekly_entry():
    """As the home's other keys, for it stands where theirs do."""
    button = Picture(365, 72, 2)
    face(button.draw, 0.5, 0.5, 364, 71, 10, BUTTONS["go"])
    save(button.image(), FOLDER + "WeeklyEntryButton")


def level_up(emblems):
    picture = Picture(768, 768)
    c = picture.draw
    rays(c, 0, 0, 768, 768, 384, 360, 0x4A9AF4, 0x0E2A60)
    for side in (-1, 1):
        centred(picture, emblems["super8"], 384 + side * 250, 560, 190, 230)
    marks.level_star(c, 384, 340, 262)
    for i in range(40):
        a, r = i * 2.4, 250 + 13 * (i * 7 % 11)
        c.save()
        c.translate(384 + math.cos(a) * r, 350 + math.sin(a) * r)
        c.rotate(a * 3)
        c.rectangle(-9, -5, 18, 10)
        c.restore()
        fill(c, (0xF5BE00, 0xEE4B26, 0x7CBB32, 0xFFFFFF)[i % 4])
    save_photo(picture.image(), "VRXLevelUp/level-up")


def main():
    emblems = {name: emblem(name) for name in CUPS}
    emblem_files(emblems)
    covers(emblems)
    tabs(emblems)
    backdrop()
    winners()
    weekly(emblems)
    level_up(emblems)


if __name__ == "__main__":
    main()
