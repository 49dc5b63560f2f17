"""The golden wheel, the daily wheel and the free coins.

    /usr/bin/python3 art/ui/wheels.py
"""

import math

import cairo

import marks
from paint import Picture, box, down, face, fill, glow, mix, rgb, rim, shadow, text
from style import BUTTONS, GOLD_RIM

COMMON, GOLDEN, DAILY = "vantrelglobal/Texture2D/", "SlotsGoldenWheel/goldenWheel/", "DailySpinOriginal/"

# Clockwise from nine o'clock, where the pointer stands: what one reads there, and its mark.
PRIZES = (
    ("1", "gem"),
    ("5", "gold"),
    ("5K", "coin"),
    ("10", "gold"),
    ("25K", "coin"),
    ("25", "gold"),
    ("2", "gem"),
    ("2K", "coin"),
    ("55", "gold"),
    ("1K", "coin"),
    ("200", "gold"),
    ("500", "coin"),
)
SECTORS = {"gem": (0xE0455A, 0x8A1424), "gold": (0xF2BE3A, 0xA8700E), "coin": (0x3E74E0, 0x16357E)}


def gem(c, x, y, r, stops=(0xFFC0E4, 0xF0408A, 0x8A0C48)):
    """A cut stone, its table above."""
    top = [(-0.52, -0.78), (0.52, -0.78), (1, -0.24), (0, 0.92), (-1, -0.24)]
    c.move_to(x + top[0][0] * r, y + top[0][1] * r)
    for px, py in top[1:]:
        c.line_to(x + px * r, y + py * r)
    c.close_path()
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_width(r * 0.14)
    c.set_source_rgb(*rgb(mix(stops[2], 0, 0.45)))
    c.stroke_preserve()
    fill(c, stops[1])
    for shape, color in (
        (((-0.52, -0.78), (0, -0.78), (-0.38, -0.24)), 0.55),
        (((0, -0.78), (0.52, -0.78), (0.38, -0.24)), 0.30),
        (((0, -0.78), (-0.38, -0.24), (0.38, -0.24)), 0.80),
        (((-0.52, -0.78), (-1, -0.24), (-0.38, -0.24)), 0.22),
        (((0.52, -0.78), (1, -0.24), (0.38, -0.24)), -0.15),
        (((-1, -0.24), (-0.38, -0.24), (0, 0.92)), 0.10),
        (((-0.38, -0.24), (0.38, -0.24), (0, 0.92)), -0.12),
        (((0.38, -0.24), (1, -0.24), (0, 0.92)), -0.50),
    ):
        for i, (px, py) in enumerate(shape):
            (c.move_to if i == 0 else c.line_to)(x + px * r, y + py * r)
        c.close_path()
        fill(c, mix(stops[1], stops[0] if color > 0 else stops[2], abs(color)))


def golden_wheel():
    picture = Picture(848, 850)
    c = picture.draw
    x, y, r = 424, 425, 420
    for i, (label, mark) in enumerate(PRIZES):
        middle = math.pi + i * math.pi / 6
        c.move_to(x, y)
        c.arc(x, y, r, middle - math.pi / 12, middle + math.pi / 12)
        c.close_path()
        light, deep = SECTORS[mark]
        fill(c, glow(x, y, r, (0, deep, 1), (0.45, mix(light, deep, 0.45), 1), (1, light, 1)))
        c.save()
        c.translate(x, y)
        c.rotate(i * math.pi / 6)
        text(
            c,
            label,
            -262,
            0,
            62 if len(label) < 3 else 54,
            0x3A1C00 if mark == "gold" else 0xFFFFFF,
            "Roboto Black",
            False,
        )
        {"gem": gem, "gold": marks.gold, "coin": marks.chip}[mark](c, -362, 0, 34)
        c.restore()
    for i in range(12):
        a = math.pi / 12 + i * math.pi / 6
        c.move_to(x + math.cos(a) * 90, y + math.sin(a) * 90)
        c.line_to(x + math.cos(a) * r, y + math.sin(a) * r)
        for width, color in ((8, 0x6E4A10), (4, 0xF4D88A)):
            c.set_line_width(width)
            c.set_source_rgb(*rgb(color))
            c.stroke_preserve()
        c.new_path()
    marks.gold_ring(c, x, y, r, 24)
    for i in range(12):
        a = math.pi / 12 + i * math.pi / 6
        c.arc(x + math.cos(a) * 408, y + math.sin(a) * 408, 8, 0, 7)
        fill(c, 0xFFFBE8)
    hub(c, x, y, 74)
    picture.save(GOLDEN + "GW_spin")


def hub(c, x, y, r):
    c.arc(x, y + r * 0.10, r * 1.10, 0, 7)
    fill(c, glow(x, y + r * 0.1, r * 1.12, (0.8, 0x000000, 0.5), (1, 0x000000, 0)))
    marks.gold_ring(c, x, y, r, r * 0.24)
    c.arc(x, y, r * 0.77, 0, 7)
    fill(c, glow(x, y - r * 0.35, r * 1.15, (0, 0xFFF6CC, 1), (0.35, 0xF3BE30, 1), (1, 0x8A5A0C, 1)))


def golden_parts():
    picture = Picture(1934, 1658)
    c = picture.draw
    box(c, 6, 6, 1922, 1646, 56)
    fill(c, down(0, 1658, 0x23538D, 0x152F66, 0x0B1830))
    c.save()
    box(c, 6, 6, 1922, 1646, 56)
    c.clip()
    c.rectangle(0, 0, 1934, 1658)
    fill(c, glow(1210, 990, 950, (0, 0x6EA8F0, 0.5), (1, 0x6EA8F0, 0)))
    for i in range(24):  # rays behind the wheel
        a = i * math.pi / 12
        c.move_to(1210, 990)
        c.arc(1210, 990, 1900, a, a + math.pi / 24)
        c.close_path()
        c.set_source_rgba(1, 1, 1, 0.035)
        c.fill()
    c.restore()
    rim(c, 6, 6, 1922, 1646, 56, 10, GOLD_RIM)
    picture.save(GOLDEN + "GW_bg")

    line = Picture(1296, 32)
    box(line.draw, 0, 10, 1296, 12, 6)
    fill(line.draw, down(10, 12, *GOLD_RIM))
    line.save(GOLDEN + "GW_Rounded")

    rimmed = Picture(1000, 1022)
    c = rimmed.draw
    c.arc(500, 511, 499, 0, 7)
    fill(c, glow(500, 511, 500, (0.9, 0x2A1A04, 1), (1, 0x5A3A08, 1)))
    marks.gold_ring(c, 500, 511, 498, 74)
    for i in range(24):
        a = i * math.pi / 12
        bx, by = 500 + math.cos(a) * 463, 511 + math.sin(a) * 463
        c.arc(bx, by, 20, 0, 7)
        fill(c, glow(bx, by, 21, (0, 0xFFFFFF, 1), (0.5, 0xFFE99A, 1), (1, 0xC07A10, 0.9)))
    rimmed.save(GOLDEN + "GW_spinBig")

    won = Picture(1000, 1022)
    c = won.draw
    c.arc(500, 511, 424, 0, 7)
    fill(c, glow(500, 420, 560, (0, 0x2F66C0, 0.97), (1, 0x0A1A3C, 0.97)))
    won.save(GOLDEN + "GW_bgWin")

    middle = Picture(308, 314)
    hub(middle.draw, 154, 155, 138)
    middle.save(GOLDEN + "GW_ring2")

    pointer = Picture(196, 168)
    c = pointer.draw

    def tip(d):
        d.move_to(186, 84)
        d.line_to(60, 22)
        d.curve_to(0, 10, 0, 158, 60, 146)
        d.close_path()

    shadow(pointer, tip, dy=6, soft=12, alpha=0.6)
    tip(c)
    fill(c, down(16, 136, 0xFF8A6A, 0xE32A20, 0x8A0C0C))
    tip(c)
    c.set_source(down(16, 136, *GOLD_RIM))
    c.set_line_width(9)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.stroke()
    c.arc(52, 84, 17, 0, 7)
    fill(c, down(67, 34, 0xFFF6CC, 0xC9973B))
    pointer.save(GOLDEN + "GW_cross")

    button = Picture(476, 134)
    face(button.draw, 2, 2, 472, 130, 30, BUTTONS["go"])
    rim(button.draw, 2, 2, 472, 130, 30, 5, GOLD_RIM)
    button.save(GOLDEN + "GW_btn")

    stone = Picture(208, 188)
    gem(stone.draw, 104, 90, 94)
    stone.save(GOLDEN + "GW_gem")
    empty = Picture(74, 78)
    gem(empty.draw, 37, 38, 33, (0x5A6C8C, 0x2C3C58, 0x16223A))
    empty.save(GOLDEN + "GW_dot")


def daily_wheel():
    outer = Picture(1152, 1152)
    c = outer.draw
    marks.gold_ring(c, 576, 576, 574, 66)
    for i in range(36):  # a lamp between every two sectors
        a = math.pi / 2 + (i + 0.5) * math.pi / 18
        x, y = 576 + math.cos(a) * 541, 576 + math.sin(a) * 541
        c.arc(x, y, 13, 0, 7)
        fill(c, glow(x, y, 14, (0, 0xFFFFFF, 1), (0.5, 0xFFEDB0, 1), (1, 0xB87410, 0.9)))
    outer.save(DAILY + "dailySpinWheelOuter")

    middle = Picture(1050, 1050)
    c = middle.draw
    colors = ((0x4F92EE, 0x1B4FA8), (0xF6F9FF, 0xBFD0EA))
    for i in range(36):
        a = math.pi / 2 + i * math.pi / 18
        c.move_to(525, 525)
        c.arc(525, 525, 523, a - math.pi / 36, a + math.pi / 36)
        c.close_path()
        light, deep = (0xFFC84A, 0xC47A0A) if i % 9 == 0 else colors[i % 2]
        fill(c, glow(525, 525, 523, (0.3, deep, 1), (1, light, 1)))
    c.set_line_width(2.5)
    for i in range(36):
        a = math.pi / 2 + (i + 0.5) * math.pi / 18
        c.move_to(525, 525)
        c.line_to(525 + math.cos(a) * 523, 525 + math.sin(a) * 523)
    c.set_source_rgba(*rgb(0x8A6420), 0.7)
    c.stroke()
    middle.save(DAILY + "dailySpinWheelMiddle")

    inner = Picture(480, 480)
    c = inner.draw
    marks.gold_ring(c, 240, 240, 238, 34)
    c.arc(240, 240, 205, 0, 7)
    fill(c, glow(240, 170, 260, (0, 0xFFF2BC, 1), (0.5, 0xEEB82E, 1), (1, 0xA06A10, 1)))
    marks.soft_star(c, 240, 250, 118)
    fill(c, down(130, 230, 0xFFFDF0, 0xF8D66A))
    inner.save(DAILY + "dailySpinInnerMiddle")

    pointer = Picture(132, 154)
    c = pointer.draw

    def tip(d):
        d.move_to(66, 8)
        d.line_to(118, 104)
        d.curve_to(124, 150, 8, 150, 14, 104)
        d.close_path()

    shadow(pointer, tip, dy=4, soft=10, alpha=0.6)
    tip(c)
    fill(c, down(8, 132, 0xFF8A6A, 0xE32A20, 0x9A1010))
    tip(c)
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(7)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.stroke()
    pointer.save(DAILY + "dailySpinPointer")


def home_icon():
    """The home shows only a square of 235 with its middle at (256, 261): the wheel fills it."""
    picture = Picture(512, 512)
    c = picture.draw
    x, y, r = 255.7, 264, 112
    for i in range(8):
        a = -math.pi / 2 + i * math.pi / 4
        c.move_to(x, y)
        c.arc(x, y, r - 6, a - math.pi / 8, a + math.pi / 8)
        c.close_path()
        light, deep = ((0xFBFCFF, 0xC8D6EE), (0x4F92EE, 0x1B4FA8))[i % 2]
        fill(c, glow(x, y, r, (0, deep, 1), (1, light, 1)))
    marks.gold_ring(c, x, y, r, 13)
    for i in range(8):
        a = -math.pi / 2 + (i + 0.5) * math.pi / 4
        c.arc(x + math.cos(a) * (r - 6), y + math.sin(a) * (r - 6), 3.6, 0, 7)
        fill(c, 0xFFFFFF)
    hub(c, x, y, 28)
    c.move_to(x, y - 76)
    c.line_to(x - 23, y - 118)
    c.line_to(x + 23, y - 118)
    c.close_path()
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(7)
    c.stroke_preserve()
    fill(c, down(y - 118, 42, 0xFF7A5A, 0xD81E18))
    picture.save(DAILY + "dailySpinHomeIcon")


def free_coins():
    picture = Picture(160, 160)
    marks.chip(picture.draw, 80, 80, 79, None)
    picture.draw.arc(80, 80, 53, 0, 7)
    fill(picture.draw, glow(80, 60, 70, (0, 0x2A55D6, 1), (1, 0x122A72, 1)))
    picture.save(COMMON + "VRXFreeCoins Button")

    ready = Picture(80, 80)
    c = ready.draw
    c.arc(40, 40, 39, 0, 7)
    fill(c, 0xFFFFFF)
    c.arc(40, 40, 34.5, 0, 7)
    fill(c, down(5, 70, 0xFF5A4A, 0xD81E26))
    c.move_to(34, 18)
    c.line_to(46, 18)
    c.line_to(43.5, 47)
    c.line_to(36.5, 47)
    c.close_path()
    fill(c, 0xFFFFFF)
    c.arc(40, 57, 5.6, 0, 7)
    fill(c, 0xFFFFFF)
    ready.save(COMMON + "VRXOrig exclamationMark")

    bubble = Picture(64, 48, 2)
    box(bubble.draw, 0, 0, 64, 48, 11)
    fill(bubble.draw, down(0, 48, 0xFFFFFF, 0xEEF3FC))
    bubble.save(COMMON + "VRXOrig speechBubble", border=[14, 14, 14, 14])
    tip = Picture(34, 20)
    tip.draw.move_to(17, 0)
    tip.draw.line_to(34, 20)
    tip.draw.line_to(0, 20)
    tip.draw.close_path()
    fill(tip.draw, 0xFFFFFF)
    tip.save(COMMON + "VRXOrig speechBubbleTip")


def main():
    for draw in (golden_wheel, golden_parts, daily_wheel, home_icon, free_coins):
        draw()


if __name__ == "__main__":
    main()
