"""The replay's name tabs, control bar, glyphs and summary.

    /usr/bin/python3 art/ui/replay.py
"""

import math

import cairo

import marks
from paint import Picture, box, down, face, fill, glow, mix, rgb, sphere, text
from style import BALLS, BUTTONS

REPLAY = "ReplayTv/V30/"


def boxes():
    for name, stops, light in (
        ("HudBox", (0x2C4470, 0x152444, 0x0C1730), 0.3),
        ("HudBoxOn", (0x6FB8F8, 0x2A78D6, 0x1554B0), 0.8),
    ):
        picture = Picture(250, 82, 2)  # hangs from the screen's upper edge
        c = picture.draw
        c.rectangle(0, 0, 250, 82)
        c.clip()
        box(c, 0.5, -30, 249, 111.5, 14)
        fill(c, mix(stops[2], 0, 0.5))
        box(c, 1.5, -30, 247, 110.5, 13)
        fill(c, down(0, 82, *stops))
        box(c, 2.2, -30, 245.6, 109.8, 12)
        c.set_source_rgba(*rgb(0xB4D1FB), light)
        c.set_line_width(1.2)
        c.stroke()
        picture.save(REPLAY + name, border=[20, 20, 20, 20])
    white = Picture(64, 64, 2)
    box(white.draw, 0, 0, 64, 64, 15)
    fill(white.draw, 0xFFFFFF)
    white.save(REPLAY + "RoundWhite", border=[18, 18, 18, 18])
    card = Picture(96, 96, 2)
    box(card.draw, 0, 0, 96, 96, 20)
    fill(card.draw, down(0, 96, 0xFFFFFF, 0xE8EFFA))
    card.save(REPLAY + "VsCard", border=[28, 28, 28, 28])


def rays():
    picture = Picture(1600, 1080)
    c = picture.draw
    c.rectangle(0, 0, 1600, 1080)
    fill(c, glow(800, 540, 960, (0, 0x3C84E4, 1), (0.5, 0x1B4FA4, 1), (1, 0x0B1F4A, 1)))
    for i in range(24):
        a = i * math.pi / 12 + 0.06
        c.move_to(800, 540)
        c.arc(800, 540, 1100, a, a + math.pi / 24)
        c.close_path()
        c.set_source(glow(800, 540, 1000, (0, 0xBFE0FF, 0.34), (1, 0xBFE0FF, 0.04)))
        c.fill()
    picture.save(REPLAY + "VsRays")


def summary():
    """As the one that closes the match."""
    picture = Picture(690, 410, 2)
    c = picture.draw
    box(c, 0.5, 0.5, 689, 409, 17)
    fill(c, 0x0A1738)
    c.save()
    box(c, 1.5, 1.5, 687, 407, 16)
    c.clip()
    c.rectangle(0, 0, 690, 58)
    fill(c, down(0, 58, 0x4A8AE2, 0x2456A8))
    for i, y in enumerate((60, 115, 171, 227, 282, 337)):
        c.rectangle(0, y, 690, 55)
        fill(c, (0x10214E, 0x22478C)[i % 2])
    c.restore()
    box(c, 2, 2, 686, 406, 16)
    c.set_source(down(0, 410, 0xFCE9A8, 0xE3B95A, 0x8C6420, 0xE3B95A))
    c.set_line_width(3)
    c.stroke()
    picture.save(REPLAY + "SummaryPanel", border=[22, 22, 22, 22])


def balls():
    """The eight as slider knob; and the ball that decided the match, in a ring beside the potted count."""
    colours = {8: 0x1C1E24, 9: 0xF2B71B} | {number: BALLS[number - 8] for number in range(10, 16)}
    rings = [(f"Ring{number}", str(number), colour, True) for number, colour in colours.items()]
    for name, number, colour, ring in (*rings, ("ThumbBall", "8", colours[8], False)):
        picture = Picture(96, 96)
        c = picture.draw
        picture.paste(sphere(92 if not ring else 78, colour, 1.1), 2 if not ring else 9, 2 if not ring else 9)
        if ring:
            marks.gold_ring(c, 48, 48, 47, 8)
        c.arc(48, 49, 22, 0, 7)
        fill(c, 0xF6F1E4)
        text(c, number, 48, 50, 37 if len(number) == 1 else 30, 0x101114, "Roboto Black", False)
        picture.save(REPLAY + name)


def bar():
    strip = Picture(64, 24)
    strip.draw.rectangle(0, 0, 64, 24)
    fill(strip.draw, down(0, 24, 0xFFE27A, 0xF5BE00, 0xD99A00))
    strip.save(REPLAY + "TimelineFill")
    ground = Picture(256, 116)
    ground.draw.rectangle(0, 0, 256, 116)
    fill(ground.draw, down(0, 116, 0x2A3038, 0x14171B, 0x0C0E10))
    ground.draw.rectangle(0, 0, 256, 2)
    fill(ground.draw, 0x7C8894)
    ground.save(REPLAY + "ControlBar")
    for name, stops in (
        ("PillButton", BUTTONS["blue"]),
        ("PillButtonHover", [mix(s, 0xFFFFFF, 0.16) for s in BUTTONS["blue"]]),
    ):
        picture = Picture(250, 80)
        face(picture.draw, 1, 1, 248, 78, 38, stops)
        picture.save(REPLAY + name)
    circle = Picture(104, 104)
    marks.button_disc(circle.draw, 52, 52, 51, BUTTONS["blue"])
    circle.save(REPLAY + "CircleButton")


def glyphs():
    """White, one stroke weight, round ends, in a field of 72."""

    def corners(c, out, far):
        for sx in (-1, 1):
            for sy in (-1, 1):
                x, y = 36 + sx * out, 36 + sy * out
                c.move_to(x - sx * far, y)
                c.line_to(x, y)
                c.line_to(x, y - sy * far)
        c.stroke()

    def play(c):
        for point in ((24, 15), (56, 36), (24, 57)):
            c.line_to(*point)
        c.close_path()
        c.stroke_preserve()
        c.fill()

    def pause(c):
        for x in (22, 41):
            box(c, x, 14, 11, 44, 4)
        c.fill()

    def restart(c):
        c.arc(36, 38, 21, -0.9, math.pi * 1.45)
        c.stroke()
        for point in ((27, 6), (43, 17), (27, 28)):
            c.line_to(*point)
        c.close_path()
        c.fill()

    def speaker(c):
        for point in ((8, 28), (18, 28), (32, 16), (32, 56), (18, 44), (8, 44)):
            c.line_to(*point)
        c.close_path()
        c.stroke_preserve()
        c.fill()

    def sound(c):
        speaker(c)
        for r in (12, 23):
            c.arc(37, 36, r, -0.8, 0.8)
            c.stroke()

    def mute(c):
        speaker(c)
        marks.cross(c, 54, 36, 8.5, 7)

    for name, sign in {
        "Play": play,
        "Pause": pause,
        "Restart": restart,
        "Sound": sound,
        "Mute": mute,
        "Exit": lambda c: corners(c, 23, 13),
        "Shrink": lambda c: corners(c, 9, -15),
        "Close": lambda c: marks.cross(c, 36, 36, 19, 8),
    }.items():
        picture = Picture(72, 72)
        c = picture.draw
        c.set_source_rgb(1, 1, 1)
        c.set_line_width(7)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        sign(c)
        picture.save(REPLAY + "Glyph" + name)


def clapper():
    picture = Picture(140, 140)
    c = picture.draw
    marks.button_disc(c, 70, 70, 69, BUTTONS["blue"])
    box(c, 32, 62, 76, 46, 6)
    fill(c, down(62, 46, 0x2E343C, 0x121417))
    for tilt, y in ((-0.26, 60), (0, 64)):
        c.save()
        c.translate(33, y)
        c.rotate(tilt)
        box(c, 0, -13, 76, 13, 3)
        c.clip_preserve()
        fill(c, 0xFFFFFF)
        for i in range(5):
            x = i * 18 - 2
            for point in ((x, 0), (x + 9, 0), (x + 16, -13), (x + 7, -13)):
                c.line_to(*point)
            c.close_path()
            fill(c, 0x16181C)
        c.restore()
    for point in ((63, 75), (82, 86), (63, 97)):
        c.line_to(*point)
    c.close_path()
    fill(c, 0xF5BE00)
    picture.save(REPLAY + "ReplayClapper")


def main():
    for draw in (boxes, rays, summary, balls, bar, glyphs, clapper):
        draw()


if __name__ == "__main__":
    main()
