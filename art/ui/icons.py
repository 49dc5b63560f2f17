"""The marks of coins, gold, points and level under all the names by which the game asks for them, and small buttons.

    /usr/bin/python3 art/ui/icons.py
"""

import math

import cairo

import marks
from paint import Picture, box, down, fill, rgb
from style import BUTTONS

COMMON, SHOP = "vantrelglobal/Texture2D/", "VRXMobileTourOriginalV3550/individual/"

SIGNS = {
    marks.chip: {
        COMMON + "Coins Symbol": (256, 256),
        COMMON + "VRXOrig text_cSymbol": (64, 64),
        "RariviZavevivarav/coin": (96, 96),
        "RariviZavevivarav/WeeklyCoin": (96, 96),
        SHOP + "text_cSymbolBig": (128, 128),
        "DailySpinOriginal/text_cSymbol": (64, 64),
        "SlotsGoldenWheel/goldenWheel/gw_coin_chip": (192, 192),
    },
    marks.gold: {
        COMMON + "Gold_Symbol": (256, 256),
        SHOP + "text_gSymbolBig": (128, 128),
        "DailySpinOriginal/text_gSymbol": (64, 64),
        "SlotsGoldenWheel/goldenWheel/gw_coin_gold": (192, 192),
        "SlotsGoldenWheel/OriginalTour/text_gSymbol": (80, 80),
    },
    marks.rosette: {COMMON + "Winning symbol": (256, 256), "OriginalVideoUI/TurnHud/WinnerIcon": (96, 104)},
    marks.level_star: {
        COMMON + "Level Start": (192, 192),
        "OriginalVideoUI/TurnHud/LevelStarSymbol": (96, 96),
        COMMON + "VRXTop Star": (96, 92),
        COMMON + "tab_yellow_star": (96, 92),
    },
}


def signs():
    for mark, paths in SIGNS.items():
        for path, (w, h) in paths.items():
            picture = Picture(w, h)
            mark(picture.draw, w / 2, h / 2, min(w, h) / 2 - 1)
            picture.save(path)
    white = Picture(96, 92)
    marks.soft_star(white.draw, 48, 48, 44)
    fill(white.draw, down(2, 88, 0xFFFFFF, 0xDDE6F4, 0xA9B8D0))
    white.save(COMMON + "tab_white_star")


def closing():
    """White cross on a dark disc, one drawing for all windows."""

    def disc(w, h, r, stops):
        picture = Picture(w, h)
        marks.button_disc(picture.draw, w / 2, h / 2, r, stops, 0.5)
        marks.cross(picture.draw, w / 2, h / 2, r * 0.30, r * 0.17)
        return picture

    idle, pressed = (0x5A616C, 0x2A2E35, 0x121417), (0x8A3A2C, 0x6A1E12, 0x3A0E08)
    disc(120, 115, 56, idle).save(COMMON + "Exit  Page button")
    disc(120, 115, 56, pressed).save(COMMON + "Exit  Page button selected & pressed")
    disc(96, 96, 47, idle).save(COMMON + "VRXOrig buttonClosePopup")
    disc(96, 96, 47, pressed).save(COMMON + "VRXOrig buttonClosePopupPressed")
    disc(128, 128, 62, idle).save("VantrelRuntimeFix/Gameplay/X")
    disc(104, 104, 51, idle).save("SlotsGoldenWheel/goldenWheel/gw_close")


def adding():
    for name, stops in (("add_coins_default", BUTTONS["go"]), ("Add_gold_default", BUTTONS["go"])):
        picture = Picture(116, 116)
        marks.button_disc(picture.draw, 58, 58, 57, stops)
        marks.plus(picture.draw, 58, 58, 26, 14)
        picture.save(COMMON + name)
    for name, mark in (("Coins Bar", marks.chip), ("Gold Bar", marks.gold)):
        picture = Picture(184, 52, 2)
        c = picture.draw
        box(c, 1, 1, 182, 50, 24)
        fill(c, down(1, 50, 0x081226, 0x142C54))
        box(c, 1.6, 1.6, 180.8, 48.8, 23.4)
        c.set_source(down(1, 50, (0, 0x000000, 0.7), (1, 0x8FBCF4, 0.7)))
        c.set_line_width(1.2)
        c.stroke()
        picture.save(COMMON + name, border=[24, 24, 24, 24])


def bars(c, x, y, w, h, count, lit, color):
    for i in range(count):
        height = h * (0.28 + 0.72 * i / (count - 1))
        box(c, x + w * i / count, y + h - height, w / count * 0.72, height, w / count * 0.16)
        c.set_source_rgba(*rgb(color), 1 if i < lit else 0.3)
        c.fill()


def connection():
    picture = Picture(64, 56)
    bars(picture.draw, 4, 4, 60, 48, 5, 5, 0x4FD66A)
    picture.save(COMMON + "Network Full")
    picture = Picture(64, 64)
    bars(picture.draw, 4, 8, 60, 48, 5, 2, 0xD0D6E0)
    marks.cross(picture.draw, 46, 46, 11, 7, 0xEE4B26)
    picture.save(COMMON + "dis")


def cups():
    picture = Picture(45, 45, 2)
    marks.cup(picture.draw, 22.5, 22.5, 42)
    picture.save(COMMON + "Trohies")


def ratings():
    """Aim, power, spin and battery of a cue: white, of one stroke weight."""

    def aim(c, s):
        c.arc(s / 2, s / 2, s * 0.32, 0, 7)
        c.stroke()
        for dx, dy in ((1, 0), (-1, 0), (0, 1), (0, -1)):
            c.move_to(s / 2 + dx * s * 0.20, s / 2 + dy * s * 0.20)
            c.line_to(s / 2 + dx * s * 0.46, s / 2 + dy * s * 0.46)
            c.stroke()

    def power(c, s):
        c.move_to(s * 0.58, s * 0.04)
        for x, y in ((0.20, 0.56), (0.46, 0.56), (0.40, 0.96), (0.80, 0.40), (0.54, 0.40)):
            c.line_to(s * x, s * y)
        c.close_path()
        c.fill()

    def spin(c, s):
        c.arc(s / 2, s / 2, s * 0.36, -0.35, math.pi * 1.35)
        c.stroke()
        a = -0.35
        x, y = s / 2 + s * 0.36 * math.cos(a), s / 2 + s * 0.36 * math.sin(a)
        c.move_to(x - s * 0.17, y + s * 0.02)
        c.line_to(x + s * 0.02, y - s * 0.22)
        c.line_to(x + s * 0.17, y + s * 0.08)
        c.close_path()
        c.fill()
        c.arc(s / 2, s / 2, s * 0.10, 0, 7)
        c.fill()

    def battery(c, s):
        box(c, s * 0.26, s * 0.14, s * 0.48, s * 0.80, s * 0.09)
        c.stroke()
        box(c, s * 0.40, s * 0.03, s * 0.20, s * 0.09, s * 0.02)
        c.fill()
        for i in range(3):
            box(c, s * 0.36, s * (0.26 + 0.20 * i), s * 0.28, s * 0.13, s * 0.03)
            c.fill()

    for names, sign in (
        (("Aiming", "aim"), aim),
        (("Power", "power"), power),
        (("Spin", "spin"), spin),
        (("Battery", "battery"), battery),
    ):
        for path, w, h in (
            (f"VRXMobileTourOriginalV3550/atlas/shared__shopCueStats{names[0]}", 112, 84),
            (f"SlotsGoldenWheel/goldenWheel/gw_icon_{names[1]}", 64, 64),
        ):
            picture = Picture(w, h)
            c = picture.draw
            c.translate((w - h) / 2, 0)
            c.set_source_rgb(1, 1, 1)
            c.set_line_width(h * 0.10)
            c.set_line_cap(cairo.LINE_CAP_ROUND)
            c.set_line_join(cairo.LINE_JOIN_ROUND)
            sign(c, h)
            picture.save(path)


def main():
    for draw in (signs, closing, adding, connection, cups, ratings):
        draw()


if __name__ == "__main__":
    main()
