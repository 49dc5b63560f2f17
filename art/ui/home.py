"""The home's background, buttons, balance pills and round signs.

    /usr/bin/python3 art/ui/home.py
"""

import math

import cairo
import numpy as np
from PIL import Image

import marks
from paint import Picture, box, down, face, fill, glow, mix, rgb, rim, save, save_photo, shadow, sphere
from style import BUTTONS, GOLD_RIM

TOUR, ATLAS, PILLS = (
    "VRXMobileApkTour16V355052/",
    "VRXMobileApkHomeV355046/OriginalAtlas/",
    "VRXMobileApkHomeV355046/OriginalHD/",
)
COMMON = "vantrelglobal/Texture2D/"


def background():
    """Night blue with a lighter pool behind the cards. The noise keeps the long gradient free of steps."""
    h, w = 768, 1280
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    x, y = x / w, y / h
    top, low, pool = (np.array(rgb(v), np.float32) for v in (0x12284F, 0x1B4272, 0x2E62B0))
    out = top + (low - top) * y[..., None]
    light = np.exp(-(((x - 0.52) / 0.34) ** 2 + ((y - 0.42) / 0.42) ** 2))[..., None]
    out += (pool - out) * light * 0.75
    far = np.clip(np.hypot((x - 0.5) / 0.62, (y - 0.48) / 0.78), 0, 1.3)
    out *= (1 - 0.62 * np.clip((far - 0.45) / 0.85, 0, 1) ** 1.6)[..., None]
    noise = np.random.default_rng(4).normal(0, 1.1 / 255, (h, w, 1))
    save_photo(
        Image.fromarray(((out + noise).clip(0, 1) * 255).round().astype(np.uint8)), ATLAS + "backgroundBlueGradient", 94
    )


# --- skins: the game turns them by a quarter, so what shows above lies at the file's left


def skin(name, w, h, stops, gold=False):
    picture = Picture(w, h, 2)
    face(picture.draw, 0.5, 0.5, w - 1, h - 1, 10, stops)
    if gold:
        rim(picture.draw, 0.5, 0.5, w - 1, h - 1, 10, 1.6, GOLD_RIM)
    save(picture.image().transpose(Image.ROTATE_90), TOUR + name, density=2)


def skins():
    skin("buttonMainSimpleDark", 160, 48, (0x4A505A, 0x22262C, 0x16181C))
    skin("buttonLevelPlayWin", 349, 153, BUTTONS["go"])
    skin("buttonLevelPlayWithFriend", 349, 103, BUTTONS["blue"])
    skin("buttonPracticeSingleplayer", 349, 86, BUTTONS["warm"])


def button_frame():
    picture = Picture(128, 120, 2)
    c = picture.draw
    box(c, 0.5, 0.5, 127, 119, 17)
    fill(c, 0x050B16)
    box(c, 1.5, 1.5, 125, 117, 16)
    fill(c, down(0, 120, 0x1A2B4A, 0x0C1526, 0x070D18))
    box(c, 2.2, 2.2, 123.6, 115.6, 15.4)
    c.set_source(down(0, 120, (0, 0x8FB8F0, 0.65), (0.2, 0x6E9AD8, 0.3), (1, 0x6E9AD8, 0.16)))
    c.set_line_width(0.9)
    c.stroke()
    picture.save(TOUR + "menuButtonFrameNoFlap")


def arrows():
    for name, stops in (
        ("tutorialNextButton", BUTTONS["blue"]),
        ("tutorialNextButtonPressed", [mix(s, 0x000000, 0.15) for s in BUTTONS["blue"]]),
    ):
        picture = Picture(144, 108)
        c = picture.draw
        face(c, 2, 2, 140, 104, 46, stops)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        for dy, color, width in ((2.5, mix(stops[2], 0x000000, 0.4), 16), (0, 0xFFFFFF, 15)):
            c.move_to(60, 29 + dy)
            c.line_to(86, 54 + dy)
            c.line_to(60, 79 + dy)
            c.set_source_rgb(*rgb(color))
            c.set_line_width(width)
            c.stroke()
        picture.save(TOUR + name)


def pills():
    """Cut by the game: emblem to column 58, columns 55 to 57 stretched, the end from 58 or, without a plus, from 66."""
    for name, mark, plus in (
        ("buttonWon", marks.rosette, False),
        ("buttonCoins", marks.chip, True),
        ("buttonGold", marks.gold, True),
    ):
        picture = Picture(98, 66, 2)
        c = picture.draw
        end = 91 if plus else 79.5

        def body(d, grow=0.0):
            r = 24 + grow
            y0, y1 = 33 - r, 33 + r
            d.move_to(20, y0)
            d.line_to(end - (r if plus else 13), y0)
            if plus:
                d.arc(end - r, 33, r, -math.pi / 2, math.pi / 2)
            else:  # fourteen columns for the whole end
                d.curve_to(end - 4.5, y0, end + grow, 33 - 13, end + grow, 33)
                d.curve_to(end + grow, 33 + 13, end - 4.5, y1, end - 13, y1)
            d.line_to(20, y1)
            d.close_path()

        body(c)
        fill(c, down(9, 48, 0x081226, 0x0F2244, 0x142C54))
        c.save()
        body(c)
        c.clip()
        body(c, -0.5)
        c.set_source(down(9, 48, (0, 0x000000, 0.75), (0.5, 0x4A7AC0, 0.25), (1, 0x8FBCF4, 0.85)))
        c.set_line_width(1.1)
        c.stroke()
        c.restore()
        c.save()  # the emblem's shadow must end before the stretched columns
        c.rectangle(0, 0, 55, 66)
        c.clip()
        c.arc(27.5, 35.5, 27.4, 0, 7)
        c.set_source_rgba(0, 0, 0, 0.35)
        c.fill()
        mark(c, 27.3, 33, 26.8)
        c.restore()
        if plus:
            marks.button_disc(c, 78, 33, 18.4, BUTTONS["go"])
            marks.plus(c, 78, 33, 8.6, 4.6)
        picture.save(PILLS + name)


def signs():
    dot = Picture(48, 48)
    dot.draw.arc(24, 24, 20, 0, 7)
    fill(dot.draw, 0xFFFFFF)
    dot.save(COMMON + "VRXOrig pageIndicator")

    trophy = Picture(168, 176)
    marks.cup(trophy.draw, 84, 88, 164, flat=0xFFFFFF)
    trophy.save(COMMON + "VRXOrig trophiesicon")

    gear = Picture(96, 96)
    marks.button_disc(gear.draw, 48, 48, 47, (0x5A616C, 0x2A2E35, 0x17191D))
    marks.gear(gear.draw, 48, 48, 29)
    gear.save("VRXMobileHomeNavV355078/SettingsCircleGear")

    screen = Picture(96, 96)
    marks.button_disc(screen.draw, 48, 48, 47, (0x5A616C, 0x2A2E35, 0x17191D))
    c = screen.draw
    c.set_line_width(6.5)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    for sx in (-1, 1):
        for sy in (-1, 1):
            c.move_to(48 + sx * 9, 48 + sy * 21)
            c.line_to(48 + sx * 21, 48 + sy * 21)
            c.line_to(48 + sx * 21, 48 + sy * 9)
    c.set_source_rgb(1, 1, 1)
    c.stroke()
    screen.save("SlotsGoldenWheel/mobile/FullScreenCircle")

    badge = Picture(248, 96)
    c = badge.draw
    face(c, 1, 1, 246, 94, 18, (0x565C66, 0x24282E, 0x17191D))
    rim(c, 1, 1, 246, 94, 18, 3, GOLD_RIM)
    marks.cup(c, 124, 48, 74, laurel=True)
    badge.save("VRXMobileHomeTopV355087/TopGoldTrophyBadge")


def cue(c, x0, y0, x1, y1, width):
    """A cue for signs: chalked tip first, dark red butt, pale end."""
    length = math.hypot(x1 - x0, y1 - y0)
    c.save()
    c.translate(x0, y0)
    c.rotate(math.atan2(y1 - y0, x1 - x0))
    for start, end, color in (
        (0, 0.035, 0x3F86D8),
        (0.035, 0.085, 0xFFFFFF),
        (0.085, 0.56, 0xECC48A),
        (0.56, 0.92, 0x8A2A1C),
        (0.92, 1, 0xEDE4D0),
    ):
        half = [width * (0.30 + 0.30 * t) for t in (start, end)]
        c.move_to(start * length, -half[0])
        c.line_to(end * length, -half[1])
        c.line_to(end * length, half[1])
        c.line_to(start * length, half[0])
        c.close_path()
        fill(c, down(-half[1], 2 * half[1], mix(color, 0xFFFFFF, 0.35), color, mix(color, 0x000000, 0.35)))
    c.restore()


def cue_shop():
    picture = Picture(188, 122, 2)
    c = picture.draw
    face(c, 1, 1, 186, 120, 12, (0x565C66, 0x24282E, 0x17191D))
    rim(c, 1, 1, 186, 120, 12, 2, GOLD_RIM)
    shadow(
        picture,
        lambda d: (d.move_to(30, 24), d.line_to(160, 92), d.line_to(156, 100), d.line_to(28, 30), d.close_path()),
        dy=4,
        soft=6,
        alpha=0.5,
    )
    cue(c, 28, 24, 160, 96, 15)
    cue(c, 160, 24, 28, 96, 15)
    c.arc(94, 64, 26, 0, 7)
    fill(c, glow(94, 66, 29, (0.6, 0x000000, 0.5), (1, 0x000000, 0)))
    picture.paste(sphere(98, 0xF5BD16, 1.1), 69.5, 35)
    marks.button_disc(c, 161, 95, 21, BUTTONS["go"])  # here one gets more
    c.arc(161, 95, 20.6, 0, 7)
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(2)
    c.stroke()
    marks.plus(c, 161, 95, 8.5, 5.5)
    picture.save(TOUR + "apkTopLeftCuesIconReference")


def slots_circle():
    picture = Picture(216, 216)
    c = picture.draw
    c.arc(108, 108, 98, 0, 7)
    fill(c, glow(108, 78, 120, (0, 0x2F6CE0, 1), (0.6, 0x1A3F9E, 1), (1, 0x0E2260, 1)))
    marks.gold_ring(c, 108, 108, 107, 13)
    for side in (-1, 1):
        for dx, dy in ((-33, 50), (0, 56), (33, 50)):
            c.arc(108 + dx, 108 + side * dy, 5.6, 0, 7)
            fill(c, glow(108 + dx, 108 + side * dy, 6, (0, 0xFFFFF0, 1), (1, 0xFFD86A, 1)))
    box(c, 33, 69, 150, 78, 12)
    fill(c, down(69, 78, 0xFFF0B0, 0xE0A92E, 0xA86E10))
    for i in range(3):
        x = 40 + i * 46
        box(c, x, 76, 44, 64, 6)
        fill(c, down(76, 64, 0xD4D8E0, 0xFFFFFF, 0xD4D8E0))
        c.move_to(x + 8, 86)
        for px, py in ((36, 86), (36, 95), (24, 131), (13, 131), (25, 97), (8, 97)):
            c.line_to(x + px, py)
        c.close_path()
        fill(c, down(86, 45, 0xFF4A38, 0xB40E12))
    picture.save("SlotsGoldenWheel/mobile/SlotsCircle")


def main():
    for draw in (background, skins, button_frame, arrows, pills, signs, cue_shop, slots_circle):
        draw()


if __name__ == "__main__":
    main()
