"""Pictures of the older looks: flat balls, cards for names and clocks, the pocket that gives way, and the pin with a
ball's number.

    /usr/bin/python3 art/balls/older.py
"""

import math
import os
import sys

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))
from paint import Picture, box, down, fill, gloss, glow, rim, sphere, text  # noqa: E402
from style import BALLS, GOLD_RIM  # noqa: E402

POCKET = "PocketOriginal/pocket/pocket_000"
# Where the pocket lies in its picture at the beginning and half way, from the lower left: x, y, width, height.
CORNER = ((71, 78, 143, 134), (90, 75, 126, 119))
MIDDLE = ((70, 113, 158, 89), (75, 128, 147, 82))


def pin():
    """Turned into the ball's colour by the game; the number stands on a white disc in its head."""
    picture = Picture(60, 76, 3)
    c = picture.draw
    for grow, color in ((0, 0x303338), (2.2, 0xFFFFFF)):
        c.new_sub_path()
        c.arc(30, 29, 27 - grow, math.radians(150), math.radians(30))
        c.line_to(30, 74 - grow * 2)
        c.close_path()
        fill(c, color)
    picture.save("vantrelglobal/Texture2D/NumberPreviewAsset", pivot=[0.5, 0.5])


def flat_balls():
    for number in range(10):
        picture = Picture(64, 64, 2)
        if number < 9:
            picture.paste(sphere(128, BALLS[number], 1.0))
        else:  # white with a band
            picture.paste(sphere(128, BALLS[0], 1.0))
            picture.paste(sphere(128, BALLS[1], 1.0).crop((0, 34, 128, 94)), 0, 17)
        c = picture.draw
        if number:
            c.arc(32, 32, 14, 0, 7)
            fill(c, 0xFBF8EE)
            text(c, str(number), 32, 32.5, 21, 0x101114, "Roboto Black", False)
        picture.save(f"OriginalVideoUI/LegacyNineBallV223/ball_{number}")


def turn_cards():
    for name, colors in (("Blue", (0x3A7AD0, 0x1C4C98, 0x12336C)), ("Green", (0x7CBB32, 0x409306, 0x187501))):
        picture = Picture(258, 52, 2)
        box(picture.draw, 2, 2, 254, 48, 10)
        fill(picture.draw, down(2, 48, *colors))
        gloss(picture.draw, 2, 2, 254, 48, 10)
        rim(picture.draw, 2, 2, 254, 48, 10, 2.2, GOLD_RIM)
        picture.save("VRXTurnHudExactV6/PlayerNameBack" + name)
    frames = {
        "Inactive": (0x5A6270, 0x2A2F38, 0x4A515C),
        "GreenActive": (0xC4FF6A, 0x4FC010, 0xA8F048),
    }
    for name, stops in frames.items():
        picture = Picture(131, 156, 2)
        rim(picture.draw, 4, 4, 123, 123, 12, 9, stops)
        box(picture.draw, 38, 131, 55, 22, 6)
        fill(picture.draw, down(131, 22, stops[1], 0x14181E))
        picture.save("VRXTurnHudExactV6/TimerFrame" + name)


def pocket(name, rect):
    x, y, w, h = rect
    picture = Picture(256, 256)
    c = picture.draw
    c.translate(x + w / 2, 256 - y - h / 2)
    c.scale(w / 2, h / 2)
    c.arc(0, 0, 1, 0, 7)
    fill(c, glow(0, 0, 1, (0, 0x050505, 1), (0.74, 0x0C0A08, 1), (0.78, 0x6A4426, 1), (0.9, 0x8C5E34, 1), (1, 0x3A2414, 1)))
    c.set_line_width(0.025)
    c.set_source_rgba(0.75, 0.62, 0.42, 0.55)
    for i in range(12):  # the net hangs into the dark
        a = math.radians(30 * i)
        c.move_to(0.76 * math.cos(a), 0.76 * math.sin(a))
        c.curve_to(
            0.5 * math.cos(a + 0.3), 0.5 * math.sin(a + 0.3), 0.3 * math.cos(a), 0.3 * math.sin(a) + 0.1, 0, 0.12
        )
        c.stroke()
    for r in (0.3, 0.52):
        c.arc(0, 0.1 * (1 - r), r, 0, 7)
        c.stroke()
    picture.save(POCKET + name)


def pockets():
    """Thirty pictures each; half way the pocket has given way most."""
    of_corner = {1, 2, 3, 4, 6, 7, 9, 10, 18, 21, 24, 25, 27, 28, 29}  # with "_0" in their names; the middle's others
    for k in range(30):
        give = (1 - math.cos(math.pi * (k / 15 if k <= 15 else 1 + (k - 15) / 14))) / 2
        for (rest, given), marked in ((CORNER, k in of_corner), (MIDDLE, k not in of_corner)):
            rect = [a + (b - a) * give for a, b in zip(rest, given)]
            pocket(f"{k:02d}" + ("_0" if marked else ""), rect)


if __name__ == "__main__":
    pin()
    flat_balls()
    turn_cards()
    pockets()
