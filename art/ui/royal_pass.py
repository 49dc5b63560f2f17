"""The seven-day pass.

    /usr/bin/python3 art/ui/royal_pass.py
"""

import math

import cairo

import marks
from paint import Picture, box, down, fill, glow, rgb, rim, save_photo
from style import GOLD_RIM

PASS = "RoyalPass/"


def panel():
    """Stretched over the whole pass, darkened by the game, and covered with texts everywhere: light, and no things."""
    picture = Picture(1900, 1118)
    c = picture.draw
    c.rectangle(0, 0, 1900, 1118)
    fill(c, down(0, 1118, 0x2A4E8E, 0x152F66, 0x0A1834))
    for i in range(30):
        a = i * math.pi / 15
        c.move_to(1240, 150)
        c.arc(1240, 150, 1900, a, a + math.pi / 30)
        c.close_path()
        c.set_source_rgba(1, 0.92, 0.65, 0.06)
        c.fill()
    c.rectangle(0, 0, 1900, 1118)
    fill(c, glow(1240, 150, 900, (0, 0xFFE9A0, 0.35), (1, 0xFFE9A0, 0)))
    save_photo(picture.image(), PASS + "rp_art_4_bg_clean")


def title(words="ROYAL PASS"):
    picture = Picture(1000, 154)
    c = picture.draw
    c.select_font_face("Roboto Black", cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_NORMAL)
    c.set_font_size(126)
    c.set_font_size(126 * min(1, 940 / c.text_extents(words).width))
    extents = c.text_extents(words)
    x, y = 500 - extents.x_bearing - extents.width / 2, 77 - extents.y_bearing - extents.height / 2
    for width, source in ((24, 0x0A1630), (13, down(20, 110, 0xFFF0B0, 0xC9973B, 0x8C6420))):
        c.move_to(x, y)
        c.text_path(words)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        c.set_line_width(width)
        c.set_source(cairo.SolidPattern(*rgb(source)) if isinstance(source, int) else source)
        c.stroke()
    c.move_to(x, y)
    c.text_path(words)
    fill(c, down(28, 100, (0, 0xFFFFFF), (0.5, 0xFFF6D8), (0.51, 0xF8D88A), (1, 0xFFFFFF)))
    picture.save(PASS + "rp_title_223")


def tiers():
    for name, stops in (
        ("rp_art_7_basic_blue", (0x4A8CE8, 0x1C4C9E, 0x0B2556)),
        ("rp_art_8_premium_red", (0xE0503A, 0x96182A, 0x4A0814)),
    ):
        picture = Picture(324, 330)
        c = picture.draw
        box(c, 2, 2, 320, 326, 24)
        fill(c, down(0, 330, *stops))
        c.save()
        box(c, 2, 2, 320, 326, 24)
        c.clip()
        marks.soft_star(c, 246, 246, 130)
        c.set_source_rgba(1, 1, 1, 0.07)
        c.fill()
        c.restore()
        rim(c, 2, 2, 320, 326, 24, 5, GOLD_RIM)
        picture.save(PASS + name)


def main():
    for draw in (panel, title, tiers):
        draw()


if __name__ == "__main__":
    main()
