"""Player cards, level bars and button plates of the search and the result. The game cuts them out of larger pictures,
measured from the lower left: every place here is part of that bargain.

    /usr/bin/python3 art/ui/search.py
"""

import cairo

from paint import Picture, box, down, face, fill, rim, shadow
from style import BUTTONS, GOLD_RIM

START, RESULT = "RariviZavevivarav/StartingMatch/", "RariviZavevivarav/MatchResult/"


def player_card():
    """258 x 434 at (10, 0) from the top left, over the portrait: a window of 185 at (36, 37) stays open."""
    picture = Picture(268, 463, 2)
    c = picture.draw
    c.translate(10, 0)
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    box(c, 1, 1, 256, 432, 12)
    box(c, 37, 38, 183, 183, 8)
    fill(c, down(0, 434, (0, 0x6AA6EA), (0.28, 0x2E6AC4), (0.76, 0x17469A), (0.765, 0x0E2C66), (1, 0x0A2354)))
    c.set_fill_rule(cairo.FILL_RULE_WINDING)
    c.save()
    box(c, 1, 1, 256, 432, 12)
    c.clip()
    c.rectangle(0, 0, 258, 36)
    fill(c, down(0, 36, (0, 0xFFFFFF, 0.22), (1, 0xFFFFFF, 0.02)))
    c.restore()
    rim(c, 1, 1, 256, 432, 12, 2.8, GOLD_RIM)
    rim(c, 35, 36, 187, 187, 10, 3, GOLD_RIM)
    picture.save(START + "t1")


def level_bars():
    for name, stops, light in (
        ("21", (0x081634, 0x0F2856, 0x153468), 0.5),
        ("22", (0x9EDB4E, 0x4FA516, 0x2A7D05), 0.75),
    ):
        picture = Picture(254, 46, 2)
        c = picture.draw
        box(c, 8, 0, 246, 40, 8)
        fill(c, down(0, 40, *stops))
        box(c, 8.8, 0.8, 244.4, 38.4, 7.4)
        c.set_source(
            down(0, 40, (0, 0xFFFFFF, light if name == "22" else 0.05), (0.5, 0x9CC4F4, 0.12), (1, 0x9CC4F4, 0.45))
        )
        c.set_line_width(1.4)
        c.stroke()
        picture.save(START + name)


def plate():
    """The game cuts 327 x 108 at (5, 8) from the lower left."""
    picture = Picture(332, 116, 2)
    body = (9, 3, 319, 97, 17)
    shadow(picture, lambda d: box(d, *body), dy=4, soft=6, alpha=0.5)
    face(picture.draw, *body, BUTTONS["blue"])
    picture.save(RESULT + "Return")


def main():
    for draw in (player_card, level_bars, plate):
        draw()


if __name__ == "__main__":
    main()
