"""The arrows and banners of the best players. The game writes the words on them.

    /usr/bin/python3 art/ui/top_players.py
"""

import marks
from paint import Picture, box, down, face, fill, glow, rgb, rim, text
from style import BUTTONS, GOLD_RIM

COMMON = "vantrelglobal/Texture2D/"


def arrows():
    for name, color in (("VRXTop Arrow", 0xFFFFFF), ("VRXTop Arrow Hover", 0xFFD84A)):
        picture = Picture(64, 130)
        c = picture.draw
        face(c, 1, 1, 62, 128, 18, BUTTONS["blue"])
        c.set_line_cap(1)
        c.set_line_join(1)
        c.set_line_width(11)
        for x, y in ((41, 37), (21, 65), (41, 93)):
            c.line_to(x, y)
        c.set_source_rgb(*rgb(color))
        c.stroke()
        picture.save(COMMON + name)


def banners():
    """942 x 64. The title comes at x 130 to 660, the portrait at x 694, name and id at x 778 to 933."""
    for place, metal in (
        (1, (0xFFF0B0, 0xF2B632, 0x8A5A0C)),
        (2, (0xFFFFFF, 0xB8C2D0, 0x5A6472)),
        (3, (0xFFD8B0, 0xD08A4A, 0x6E3A12)),
    ):
        picture = Picture(942, 64, 2)
        c = picture.draw
        box(c, 0.5, 0.5, 941, 63, 12)
        fill(c, down(0, 64, 0x1F2F52, 0x101C36, 0x0A1226))
        c.save()
        box(c, 0.5, 0.5, 941, 63, 12)
        c.clip()
        c.rectangle(0, 0, 660, 64)
        fill(c, glow(60, 32, 420, (0, metal[1], 0.50), (1, metal[1], 0)))
        c.restore()
        rim(c, 0.8, 0.8, 940.4, 62.4, 12, 2, (metal[0], metal[2], metal[1]))
        marks.cup(c, 44, 31, 50, metal)
        text(c, str(place), 96, 32, 44, metal[1], "Roboto Black", False)
        box(c, 690.5, 9.5, 50, 50, 8)
        fill(c, 0x0A1430)
        picture.save(f"VantrelWeeklyTop3/WeeklyBannerStackedTop{place}V5")


def main():
    arrows()
    banners()


if __name__ == "__main__":
    main()
