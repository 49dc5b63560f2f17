"""The game's name: on the sign-in page, while it loads (an empty and a full one) and on the pass. Also the sign-in button.

    /usr/bin/python3 art/ui/logo.py
"""

import math

import cairo
from PIL import Image

from paint import Picture, box, down, fill, mix, rgb, shadow, sphere, text

# Outlines in a letter height of 100, all of one stroke weight. The A has no bar: a ball lies in it.
LETTERS = (
    (0, [(0, 0), (29, 0), (48, 62), (67, 0), (96, 0), (63, 100), (33, 100)]),
    (77, [(33, 0), (63, 0), (96, 100), (67, 100), (48, 38), (29, 100), (0, 100)]),
    (183, [(0, 0), (25, 0), (56, 54), (56, 0), (81, 0), (81, 100), (56, 100), (25, 46), (25, 100), (0, 100)]),
    (272, [(0, 0), (77, 0), (77, 25), (51, 25), (51, 100), (26, 100), (26, 25), (0, 25)]),
    (358, "R"),
    (
        448,
        [
            (0, 0),
            (66, 0),
            (66, 23),
            (25, 23),
            (25, 39),
            (59, 39),
            (59, 61),
            (25, 61),
            (25, 77),
            (66, 77),
            (66, 100),
            (0, 100),
        ],
    ),
    (523, [(0, 0), (25, 0), (25, 76), (63, 76), (63, 100), (0, 100)]),
)
WIDTH = 586


def word(c):
    for x, points in LETTERS:
        if points == "R":
            c.move_to(x, 0)
            c.line_to(x + 45, 0)
            c.arc(x + 45, 33, 33, -math.pi / 2, math.pi * 0.32)
            c.line_to(x + 82, 100)
            c.line_to(x + 53, 100)
            c.line_to(x + 34, 66)
            c.line_to(x + 25, 66)
            c.line_to(x + 25, 100)
            c.line_to(x, 100)
            c.close_path()
            c.move_to(x + 25, 23)  # its eye, the other way round
            c.line_to(x + 25, 44)
            c.line_to(x + 43, 44)
            c.arc_negative(x + 43, 33.5, 10.5, math.pi / 2, -math.pi / 2)
            c.close_path()
        else:
            for i, (px, py) in enumerate(points):
                (c.move_to if i == 0 else c.line_to)(x + px, py)
            c.close_path()


def sticks(c, empty):
    """Two cues cross behind the ball, butts below."""
    for side in (-1, 1):
        c.save()
        c.translate(515, 106)
        c.scale(side, 1)
        c.rotate(-0.295)
        for start, end, color in ((-300, -100, 0x6E2A16), (-100, 288, 0xF0CC90), (288, 300, 0xFFFFFF)):
            w0, w1 = (8.5 - 0.009 * (v + 300) for v in (start, end))
            for grow, ink in ((3, 0x14100C), (0, mix(color, 0x39465E, 0.85) if empty else color)):
                c.move_to(start, -w0 - grow)
                c.line_to(end, -w1 - grow)
                c.line_to(end, w1 + grow)
                c.line_to(start, w0 + grow)
                c.close_path()
                fill(c, ink if grow else down(-w0, 2 * w0, mix(ink, 0xFFFFFF, 0.3), ink, mix(ink, 0, 0.35)))
        c.restore()


def logo(width, height, empty=False):
    picture = Picture(width, height)
    c = picture.draw
    unit = min(width / 1030, height / 424)
    left = (width - 1030 * unit) / 2
    c.translate(left, 0)
    c.scale(unit, unit)

    def placed(d):
        d.save()
        d.translate(22, 212)
        d.scale((1030 - 44) / WIDTH, (1030 - 44) / WIDTH)
        word(d)
        d.restore()

    sticks(c, empty)
    c.arc(515, 106, 102, 0, 7)
    fill(c, 0x39465E if empty else down(4, 204, 0xFFE9A6, 0xC08A2A, 0x7A5212))
    size = round(194 * unit)
    ball = sphere(size, 0x1A1C22, 0.9)
    if empty:
        ball = Image.blend(
            ball, Image.merge("RGBA", (*Image.new("RGB", ball.size, 0x33261C).split(), ball.getchannel("A"))), 0.75
        )
    picture.paste(ball, left + (515 - 97) * unit, (106 - 97) * unit)
    c.arc(515, 108, 46, 0, 7)
    fill(c, 0x56627A if empty else down(62, 92, 0xFFFFFF, 0xD8D2C0))
    text(c, "8", 515, 109, 78, 0x1A2436 if empty else 0x101114, "Roboto Black", False)

    def soft(d):  # the shadow is drawn on a sheet of its own, in pixels
        d.translate(left, 0)
        d.scale(unit, unit)
        placed(d)

    shadow(picture, soft, dy=9 * unit, soft=26 * unit, alpha=0.75)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    for line, color in ((23, 0x0A1630), (15, None), (7, 0x12264E)):
        placed(c)
        c.set_line_width(line)
        c.set_source(
            down(205, 180, *((0x7C8AA4, 0x4A5870, 0x66748E) if empty else (0xFFF0B0, 0xC9973B, 0x8C6420, 0xE3B95A)))
            if color is None
            else cairo.SolidPattern(*rgb(color))
        )
        c.stroke()
    placed(c)
    if empty:
        fill(c, down(212, 168, 0x2A3850, 0x1C2840))
    else:
        fill(c, down(212, 168, (0, 0xFFFFFF), (0.5, 0xF0F4FF), (0.51, 0xC6D6F6), (1, 0xFFFFFF)))
    small = round(50 * unit)
    if empty:
        c.arc(22 + 125 * 1.6826, 212 + 84 * 1.6826, 24, 0, 7)
        fill(c, 0x56627A)
    else:
        picture.paste(
            sphere(small, 0xF5BD16, 1.15), left + (22 + 125 * 1.6826 - 25) * unit, (212 + 84 * 1.6826 - 25) * unit
        )
    return picture


def sign_in():
    """White, with the provider's own sign; the game writes the wording that it asks for behind it."""
    picture = Picture(950, 152)
    c = picture.draw
    shadow(picture, lambda d: box(d, 6, 4, 938, 138, 16), dy=4, soft=8, alpha=0.35)
    box(c, 6, 4, 938, 138, 16)
    fill(c, 0x747775)
    box(c, 8, 6, 934, 134, 14)
    fill(c, 0xFFFFFF)
    x, y, r = 184, 73, 27
    c.set_line_width(14.5)
    for start, end, color in (
        (-0.78, -2.62, 0xEA4335),
        (-2.62, -3.67, 0xFBBC05),
        (-3.67, -5.42, 0x34A853),
        (-5.42, -2 * math.pi, 0x4285F4),
    ):
        c.arc_negative(x, y, r, start, end)
        c.set_source_rgb(*rgb(color))
        c.stroke()
    c.rectangle(x, y - 7.2, 34.2, 14.4)
    fill(c, 0x4285F4)
    picture.save("VantrelGlobalLogin/Google Login Button")


def main():
    logo(1030, 424).save("VantrelGlobalLogin/Filling Logo")
    logo(728, 300).save("VantrelGlobalStart/DonorPreloader/Filling Logo")
    logo(728, 300, empty=True).save("VantrelGlobalStart/DonorPreloader/Empty Logo")
    logo(600, 164).save("RoyalPass/rp_art_6_logo_vantrel")
    sign_in()


if __name__ == "__main__":
    main()
