"""Windows over the match: leaving, table prints and effects, trophies, recharging the cue; their plates and buttons.

    /usr/bin/python3 art/ui/windows.py
"""


import cairo

import marks
from paint import Picture, box, down, face, fill, glow, rgb, rim, save, sphere
from style import BUTTONS, GOLD_RIM

COMMON, CLASSIC = "vantrelglobal/Texture2D/", "VantrelGlobalV392/Texture2D/"


def plain_panel(path, w, h, r, top=0x26282C, low=0x141517, **notes):
    """Dark, plain inside, one light line: it is cut in nine and stretched."""
    picture = Picture(w, h)
    c = picture.draw
    box(c, 0, 0, w, h, r)
    fill(c, 0x050506)
    box(c, 1, 1, w - 2, h - 2, r - 1)
    fill(c, down(0, h, top, low))
    box(c, 2, 2, w - 4, h - 4, r - 2)
    c.set_source_rgba(*rgb(0x7C858C), 0.55)
    c.set_line_width(2)
    c.stroke()
    picture.save(path, **notes)


def skins_windows():
    plain_panel(COMMON + "Table prints box", 160, 160, 14)
    plain_panel(COMMON + "table print box", 472, 400, 14, 0x2E3136, 0x1C1E21)

    header = Picture(480, 115)  # rounded at the top only; whole otherwise, since two windows cut it differently
    c = header.draw
    c.save()
    c.rectangle(0, 0, 480, 115)
    c.clip()
    box(c, 0, 0, 480, 140, 10)
    fill(c, down(0, 115, 0x3C4148, 0x202327))
    box(c, 1, 1, 478, 140, 9)
    c.set_source_rgba(*rgb(0x9AA4AE), 0.6)
    c.set_line_width(2)
    c.stroke()
    c.rectangle(0, 112, 480, 3)
    fill(c, 0x0A0B0C)
    c.restore()
    header.save(COMMON + "table print box top header")

    more = Picture(228, 224)
    c = more.draw
    face(c, 3, 3, 222, 218, 34, BUTTONS["go"])
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    c.set_line_width(13)
    c.set_source_rgb(1, 1, 1)
    c.move_to(42, 66)  # a trolley, and what comes into it
    for x, y in ((66, 66), (86, 142), (160, 142), (180, 88), (74, 88)):
        c.line_to(x, y)
    c.stroke()
    for x in (98, 150):
        c.arc(x, 172, 12, 0, 7)
        c.fill()
    more.save(COMMON + "Buy more prints button")

    row = Picture(968, 72)
    c = row.draw
    box(c, 1, 1, 966, 70, 12)
    fill(c, down(0, 72, 0x3A3F47, 0x22262C))
    box(c, 2, 2, 964, 68, 11)
    c.set_source_rgba(1, 1, 1, 0.16)
    c.set_line_width(1.5)
    c.stroke()
    row.save(COMMON + "bar_unselected")


def plate(path, w, h, stops, r, **notes):
    picture = Picture(w, h, 2)
    face(picture.draw, 0.5, 0.5, w - 1, h - 1, r, stops)
    picture.save(path, **notes)


def buttons():
    plate(COMMON + "Selling button_2", 314, 64, BUTTONS["blue"], 12)
    plate(CLASSIC + "Recharge button_", 532, 92, (0x6FB44A, 0x468F22, 0x2C6A12), 14)


def recharge_page():
    """745 x 573. The title's bar is 44 high."""
    picture = Picture(745, 573, 2)
    c = picture.draw
    box(c, 0.5, 0.5, 744, 572, 16)
    fill(c, 0x060607)
    box(c, 1.5, 1.5, 742, 570, 15)
    fill(c, down(0, 573, 0x25272B, 0x141518))
    c.save()
    box(c, 1.5, 1.5, 742, 570, 15)
    c.clip()
    c.rectangle(0, 0, 745, 44)
    fill(c, 0x303439)
    c.rectangle(0, 44, 745, 1.5)
    fill(c, 0x0A0B0C)
    c.restore()
    box(c, 2.2, 2.2, 740.6, 568.6, 14.3)
    c.set_source_rgba(*rgb(0x8A949C), 0.45)
    c.set_line_width(1.2)
    c.stroke()
    picture.save(CLASSIC + "Recharging Cue Page")


def leave_page():
    """The picture sets the window's shape. Drawn in: title bar, cross at the upper right, and the scene at the left; the game
    writes into the rest."""
    w, h = 1180, 577
    picture = Picture(w, h, 2)
    c = picture.draw
    box(c, 1, 1, w - 2, h - 2, 26)
    fill(c, 0x060A12)
    box(c, 3, 3, w - 6, h - 6, 24)
    fill(c, down(0, h, 0x1B3566, 0x12264C, 0x0C1A34))
    c.save()
    box(c, 3, 3, w - 6, h - 6, 24)
    c.clip()
    c.rectangle(0, 0, w, 70)
    fill(c, down(0, 70, 0x2F66B4, 0x1D4688))
    c.rectangle(0, 70, w, 2.5)
    fill(c, 0x081020)
    scene(picture)
    c.restore()
    rim(c, 2, 2, w - 4, h - 4, 25, 3.4, GOLD_RIM)
    marks.button_disc(c, 0.94 * w, 36, 29, (0x5A616C, 0x2A2E35, 0x121417), 0.5)
    marks.cross(c, 0.94 * w, 36, 9.5, 5.2)
    image = picture.image()
    save(image, "GameRebuildUI/ExitPopup/ExitPageCopy", density=2)


def scene(picture):
    """A cue leans on the rail under the lamp, the balls wait: somebody has gone."""
    c = picture.draw
    x0, y0, w, h = 24, 92, 472, 459
    c.save()
    box(c, x0, y0, w, h, 16)
    c.clip()
    c.rectangle(x0, y0, w, h)
    fill(c, down(y0, h, 0x2A1A12, 0x1A100C))
    c.rectangle(x0, y0, w, h)
    fill(c, glow(x0 + 245, y0 + 90, 330, (0, 0xFFD79A, 0.55), (0.5, 0xC07A3A, 0.18), (1, 0x000000, 0)))
    c.move_to(x0 + 245, y0)  # lamp on its rod
    c.line_to(x0 + 245, y0 + 42)
    c.set_source_rgb(*rgb(0xC9973B))
    c.set_line_width(4)
    c.stroke()
    c.move_to(x0 + 215, y0 + 42)
    c.line_to(x0 + 275, y0 + 42)
    c.curve_to(x0 + 300, y0 + 66, x0 + 330, y0 + 82, x0 + 342, y0 + 104)
    c.line_to(x0 + 148, y0 + 104)
    c.curve_to(x0 + 160, y0 + 82, x0 + 190, y0 + 66, x0 + 215, y0 + 42)
    shade = cairo.LinearGradient(x0 + 148, 0, x0 + 342, 0)
    for at, color in ((0, 0x0C2E20), (0.35, 0x2F7A54), (1, 0x0A2218)):
        shade.add_color_stop_rgb(at, *rgb(color))
    fill(c, shade)
    c.save()
    c.translate(x0 + 245, y0 + 105)
    c.scale(1, 0.10)
    c.arc(0, 0, 96, 0, 7)
    c.restore()
    fill(c, 0xFFF3CF)
    c.move_to(x0 + 150, y0 + 106)  # its light
    for px, py in ((340, 106), (520, 330), (-30, 330)):
        c.line_to(x0 + px, y0 + py)
    c.close_path()
    fill(c, down(y0 + 106, 230, (0, 0xFFE6B0, 0.30), (1, 0xFFE6B0, 0.02)))
    c.move_to(x0 - 60, y0 + 459)  # the table, seen along its length
    for px, py in ((96, 268), (394, 268), (550, 459)):
        c.line_to(x0 + px, y0 + py)
    c.close_path()
    fill(c, down(y0 + 268, 191, 0x8A5030, 0x4E2A18))
    c.move_to(x0 - 20, y0 + 470)
    for px, py in ((116, 280), (374, 280), (510, 470)):
        c.line_to(x0 + px, y0 + py)
    c.close_path()
    fill(c, glow(x0 + 245, y0 + 330, 270, (0, 0x3FAE70, 1), (0.6, 0x2A7F4C, 1), (1, 0x14502E, 1)))
    for px, py, size, color in (
        (196, 318, 34, 0xD22B20),
        (262, 306, 32, 0xF5BD16),
        (318, 338, 37, 0x17191D),
        (150, 372, 44, 0xF6F1E4),
    ):
        c.save()
        c.translate(x0 + px + size * 0.62, y0 + py + size * 0.95)
        c.scale(1, 0.32)
        c.arc(0, 0, size * 0.62, 0, 7)
        c.restore()
        c.set_source_rgba(0, 0, 0, 0.42)
        c.fill()
        picture.paste(sphere(size * 2, color, 1.05), x0 + px, y0 + py)
    c.move_to(x0 + 386, y0 + 170)  # the cue that was left behind
    c.line_to(x0 + 440, y0 + 459)
    c.set_line_width(13)
    c.set_source_rgba(0, 0, 0, 0.5)
    c.stroke()
    for start, end, color, width in ((0, 0.55, 0xE9C48C, 8), (0.55, 1, 0x6E2417, 12)):
        c.move_to(x0 + 378 + 54 * start, y0 + 164 + 295 * start)
        c.line_to(x0 + 378 + 54 * end, y0 + 164 + 295 * end)
        c.set_line_width(width)
        c.set_source_rgb(*rgb(color))
        c.stroke()
    c.arc(x0 + 378, y0 + 163, 4.6, 0, 7)
    fill(c, 0x4A8ED8)
    c.restore()
    rim(c, x0, y0, w, h, 16, 2.4, GOLD_RIM)


def main():
    for draw in (skins_windows, buttons, recharge_page, leave_page):
        draw()


if __name__ == "__main__":
    main()
