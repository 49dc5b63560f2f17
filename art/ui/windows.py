"""Windows over the match: leaving, table prints and effects, trophies, recharging the cue; their plates and buttons.

    /usr/bin/python3 art/ui/windows.py
"""

import os

import cairo
from PIL import Image, ImageOps

import marks
from paint import ASSETS, Picture, box, down, face, fill, glow, rim, shadow
from style import BUTTONS

WINDOW_RIM = (0, 0xFCE9A8), (0.3, 0xE3B95A), (0.66, 0x8C6420), (1, 0xE3B95A)

COMMON, CLASSIC = "vantrelglobal/Texture2D/", "VantrelGlobalV392/Texture2D/"


def skins_windows():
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


def plate(path, w, h, stops, r, **notes):
    picture = Picture(w, h, 2)
    face(picture.draw, 0.5, 0.5, w - 1, h - 1, r, stops)
    picture.save(path, **notes)


def buttons():
    plate(COMMON + "Selling button_2", 314, 64, BUTTONS["blue"], 12)


def leave_page():
    """The picture sets the window's shape. Drawn in: title bar, cross, and the room that one would leave; the game writes into
    the rest."""
    w, h, r, header = 1534, 750, 26, 91
    picture = Picture(w, h)
    c = picture.draw
    c.save()
    box(c, 0, 0, w, h, r)
    c.clip()
    c.rectangle(0, 0, w, h)
    fill(c, down(0, h, (0, 0x234E93), (0.45, 0x173A74), (1, 0x0C1F45)))
    c.save()  # light falls from the title
    c.translate(w / 2, header / 2)
    c.scale(0.62 * w, 0.75 * h)
    c.arc(0, 0, 1, 0, 7)
    fill(c, glow(0, 0, 1, (0, 0x5C9BEF, 0.2), (0.5, 0x5C9BEF, 0.11), (1, 0x5C9BEF, 0)))
    c.restore()
    c.rectangle(0, 0, w, header)
    fill(c, down(0, header, (0, 0x4A86DA), (0.5, 0x2F66B8), (0.5, 0x2759A8), (1, 0x1D4488)))
    c.rectangle(0, header, w, 3)
    fill(c, 0x081228)
    c.restore()
    rim(c, 1, 1, w - 2, h - 2, r - 1, 4, WINDOW_RIM)

    x, y, size = 32, 120, (614, 599)
    room = Image.open(os.path.join(ASSETS, "VRXMobileApkTour16V355052/cornerPub_MenuImage.jpg"))
    c.save()
    box(c, x, y, *size, 18)
    c.clip()
    picture.paste(ImageOps.fit(room, size, Image.LANCZOS), x, y)
    c.restore()
    rim(c, x, y, *size, 18, 3, WINDOW_RIM)

    def disc(c):
        c.arc(1467, 46, 38, 0, 7)

    shadow(picture, disc, alpha=0.45)
    disc(c)
    fill(c, 0xAEB6C2)
    c.arc(1467, 46, 35, 0, 7)
    fill(c, down(11, 70, 0x5A616C, 0x2A2E35, 0x121417))
    marks.cross(c, 1467, 46, 13, 7)
    picture.save("GameRebuildUI/ExitPopup/ExitPageCopy")


def main():
    for draw in (skins_windows, buttons, leave_page):
        draw()


if __name__ == "__main__":
    main()
