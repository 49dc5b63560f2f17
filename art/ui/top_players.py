"""The window of the best players. The game writes the words on its tabs, buttons and banners.

    /usr/bin/python3 art/ui/top_players.py
"""

import marks
from paint import Picture, box, down, face, fill, glow, mix, rgb, rim, text
from style import BUTTONS, GOLD_RIM

COMMON = "vantrelglobal/Texture2D/"


def panel():
    picture = Picture(1728, 604)
    c = picture.draw
    box(c, 1, 1, 1726, 602, 22)
    fill(c, 0x050B16)
    box(c, 3, 3, 1722, 598, 20)
    fill(c, down(0, 604, 0x1D4788, 0x142F5E, 0x0C1C3A))
    c.rectangle(3, 104, 1722, 2)
    c.set_source_rgba(*rgb(0x7FB0F0), 0.25)
    c.fill()
    c.save()
    box(c, 3, 3, 1722, 598, 20)
    c.clip()
    c.rectangle(0, 106, 1728, 500)
    fill(c, glow(864, 330, 900, (0, 0x5A96E8, 0.28), (1, 0x5A96E8, 0)))
    c.restore()
    box(c, 4, 4, 1720, 596, 19)
    c.set_source(down(0, 604, (0, 0x9CC4F8, 0.7), (0.3, 0x9CC4F8, 0.2), (1, 0x9CC4F8, 0.1)))
    c.set_line_width(2)
    c.stroke()
    picture.save(COMMON + "VRXTop Panel")


def tab(name, w, h, selected):
    """Rounded above only: it stands on the panel."""
    picture = Picture(w, h)
    c = picture.draw
    c.rectangle(0, 0, w, h)
    c.clip()
    stops = BUTTONS["blue"] if selected else (0x2B4470, 0x1A2F54, 0x12223E)
    face(c, 1, 1, w - 2, h + 30, 18, [mix(s, 0xFFFFFF, 0.04) for s in stops])
    picture.save(f"{COMMON}VRXTop {name}{' Selected' if selected else ''}")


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


def card():
    """170 x 292: a name bar above, the portrait's place at (10, 41), 150 x 153, the winner count below."""
    picture = Picture(170, 292, 2)
    c = picture.draw
    box(c, 0.5, 0.5, 169, 291, 11)
    fill(c, 0x061024)
    box(c, 1.5, 1.5, 167, 289, 10)
    fill(c, down(0, 292, (0, 0x5A9AE8), (0.5, 0x2A62BC), (0.66, 0x1C4896), (0.665, 0x0F2C62), (1, 0x0A2150)))
    box(c, 6, 6, 158, 30, 7)
    fill(c, down(6, 30, 0x0E2C62, 0x163C80))
    box(c, 9, 40, 152, 155, 8)
    fill(c, glow(85, 104, 118, (0, 0x5E9CE8, 1), (1, 0x163C80, 1)))
    rim(c, 9, 40, 152, 155, 8, 1.6, GOLD_RIM)
    rim(c, 0.8, 0.8, 168.4, 290.4, 11, 2, GOLD_RIM)
    picture.save(COMMON + "VRXTop Card")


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
    panel()
    for name in ("Friends", "Country", "World"):
        for selected, height in ((False, 80), (True, 104)):
            tab(name, 282, height, selected)
    for name, width in (("Current", 454), ("Previous", 468)):
        for selected, height in ((False, 72), (True, 92)):
            tab(name, width, height, selected)
    arrows()
    card()
    banners()


if __name__ == "__main__":
    main()
