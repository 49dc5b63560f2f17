"""The shop for players at a desk: its pages, tabs, cards and buttons.

    /usr/bin/python3 art/shop/desk_shop.py [PART ...]

The cards are dark quilted cases and the page is lit from above, so that the cues are the brightest things. Green is
only what costs or confirms, gold only rims, amounts and the chosen page.
"""

import math
import os
import sys

import cairo
import numpy as np
from PIL import Image, ImageChops, ImageFilter

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, "..", "ui"))
import marks  # noqa: E402
from paint import ASSETS, Picture, box, down, face, fill, glow, rgb, rim, save  # noqa: E402
from shop import quilt  # noqa: E402
from style import BUTTONS, GOLD_RIM  # noqa: E402

CLASSIC, CARDS, BOXES = "VantrelGlobalV392/Texture2D/", "VRXCardRecoveryV1/", "MysteryBoxes/"
BRASS, BRIGHT_BRASS = (0xE9C877, 0x6B4B18, 0xB98C3C), (0xFFF4C8, 0xF0B93A, 0xFFE59A)
LOCKED = (0x47505E, 0x2A313C, 0x181C24)
QUIET = (0x5A626E, 0x343A44, 0x1D2128)


def color(value):
    return np.array(rgb(value), np.float32)


def grid(w, h, density):
    """Places of all pixels in units, from the upper left corner."""
    y, x = np.mgrid[0 : round(h * density), 0 : round(w * density)].astype(np.float32)
    return (x + 0.5) / density, (y + 0.5) / density


def picture(light, alpha=None):
    """Of numbers from 0 to 1."""
    if alpha is None:
        alpha = np.ones(light.shape[:2], np.float32)
    light = np.broadcast_to(light, (*alpha.shape, 3))
    data = np.concatenate([np.clip(light, 0, 1), np.clip(alpha, 0, 1)[..., None]], -1)
    return Image.fromarray((data * 255).round().astype(np.uint8), "RGBA")


def rounded(image, w, h, r, density):
    """With its corners cut off."""
    shape = Picture(round(w), round(h), density) if density == int(density) else None
    if shape is None:
        shape = Picture(image.width, image.height)
        w, h, r = image.width, image.height, r * density
    box(shape.draw, 0, 0, w, h, r)
    fill(shape.draw, 0)
    image.putalpha(ImageChops.multiply(image.getchannel("A"), shape.image().getchannel("A")))
    return image


def band(c, x, y, w, h, header, r):
    """The darker strip behind a page's title."""
    c.save()
    box(c, x + 3, y + 3, w - 6, h - 6, r - 3)
    c.clip()
    c.rectangle(x, y, w, header)
    fill(c, down(y, header, 0x0A4180, 0x053261, 0x04284F))
    c.rectangle(x, y + header - 1, w, 1.4)
    c.set_source_rgba(1, 1, 1, 0.18)
    c.fill()
    c.restore()


def page():
    w, h, r, header = 1171, 974, 24, 223.5
    x, y = grid(w, h, 1)
    u = x / w
    t = np.clip((y - header) / (h - header), 0, 1)[..., None]
    top, middle, low = color(0x0F61BA), color(0x0E3D7E), color(0x081D40)
    light = np.where(t < 0.45, top + (middle - top) * (t / 0.45) ** 0.8, middle + (low - middle) * ((t - 0.45) / 0.55))
    lamp = np.exp(-(((u - 0.5) / 0.42) ** 2 + ((y / h - 0.30) / 0.30) ** 2))
    light = light + lamp[..., None] * np.array([0.03, 0.08, 0.13])
    light *= (1 - 0.30 * np.abs(u * 2 - 1) ** 3)[..., None]
    seams = [np.abs((x + side * y) / 46 % 1 - 0.5) for side in (1, -1)]  # diamonds, hardly seen
    light += ((np.minimum(*seams) < 0.018) * 0.016 * (1 - t[..., 0] * 0.5))[..., None]
    sheet = Picture(w, h, 2)
    ground = picture(light).resize((w * 2, h * 2), Image.BICUBIC)
    sheet.paste(rounded(ground, w, h, r, 2))
    band(sheet.draw, 0, 0, w, h, header, r)
    rim(sheet.draw, 1, 1, w - 2, h - 2, r - 1, 3.4, GOLD_RIM)
    sheet.save(CLASSIC + "VRXBlue Shop Page")


def asking():
    """The page that asks before a cue is bought or sold, and the large one for table prints."""
    w, h, r = 771, 353, 20
    x, y = grid(w, h, 2)
    t = (y / h)[..., None]
    light = color(0x1263BC) * (1 - t) + color(0x08244F) * t
    lamp = np.exp(-(((x / w - 0.5) / 0.34) ** 2 + ((y / h - 0.43) / 0.24) ** 2))
    sheet = Picture(w, h, 2)
    sheet.paste(rounded(picture(light + lamp[..., None] * np.array([0.10, 0.24, 0.34])), w, h, r, 2))
    band(sheet.draw, 0, 0, w, h, 54, r)
    rim(sheet.draw, 1, 1, w - 2, h - 2, r - 1, 3.4, GOLD_RIM)
    sheet.save(CLASSIC + "VRXBlue Confirm Page")

    w, h, r = 1040, 820, 22
    x, y = grid(w, h, 1)
    bright = (1 - np.abs(y / h * 2 - 1))[..., None]
    light = np.concatenate([0 * bright, 0.25 + 0.33 * bright, 0.53 + 0.43 * bright], -1) * 0.62 + color(0x0A2450) * 0.38
    light *= (1 - 0.34 * np.clip(np.hypot(x / w * 2 - 1, y / h * 2 - 1) - 0.5, 0, 1))[..., None]
    sheet = Picture(w, h, 2)
    sheet.paste(rounded(picture(light).resize((w * 2, h * 2), Image.BICUBIC), w, h, r, 2))
    rim(sheet.draw, 1, 1, w - 2, h - 2, r - 1, 3.4, GOLD_RIM)
    sheet.save(CLASSIC + "VRXBlue Print Page")


def tabs():
    """Bright at the top when chosen, else night blue. The upper corners are round; cut in three to any width."""
    w, h, r = 64, 70, 16
    for name, chosen in (("VRXBlue Filter", False), ("VRXBlue Filter Selected", True)):
        x, y = grid(w, h, 2)
        fall = y / h
        a = np.clip(1.45 * fall, 0, 1)
        channels = (137 * (1 - a), 221 - 128 * a, 237 - 56 * a) if chosen else (0 * a, 19 + 24 * fall, 72 + 19 * fall)
        sheet = Picture(w, h, 2)
        c = sheet.draw
        sheet.paste(picture(np.stack(channels, -1) / 255))
        c.set_operator(cairo.OPERATOR_DEST_IN)
        box(c, 0, 0, w, h + r, r)
        fill(c, 0)
        c.set_operator(cairo.OPERATOR_OVER)
        if chosen:
            box(c, 14, 1.2, w - 28, 1.4, 0.7)
            c.set_source_rgba(1, 1, 1, 0.75)
            c.fill()
        sheet.save(CLASSIC + name, border=[20, 0, 20, 0])


def signs():
    """On the tabs, 42 across."""
    size, r = 42, 9

    def tile(top, low, draw, name):
        sheet = Picture(size, size, 3)
        c = sheet.draw
        box(c, 0, 0, size, size, r)
        fill(c, down(0, size, top, low))
        c.save()
        box(c, 0, 0, size, size, r)
        c.clip()
        c.translate(size / 2, size / 2)
        draw(c, sheet)
        c.restore()
        box(c, 0.7, 0.7, size - 1.4, size - 1.4, r - 0.7)
        c.set_source_rgba(1, 1, 1, 0.35)
        c.set_line_width(1.2)
        c.stroke()
        sheet.save(CLASSIC + name)

    def cues(c, sheet):
        for i, name in enumerate(("ruby", "ivory", "sapphire")):
            cue = Image.open(os.path.join(ASSETS, "VantrelGlobalV392", "Cues", f"cue_{name}.png"))
            cue = cue.crop((0, cue.height * 25 // 36, cue.width, cue.height)).resize((20, 186), Image.LANCZOS)
            cue = cue.rotate(-35, Image.BICUBIC, expand=True)
            sheet.paste(cue, size / 2 + (i - 1) * 11 - cue.width / 6 + 3, size / 2 - cue.height / 6 - 6)

    def prints(c, _):
        c.rotate(math.radians(-14))
        for (x, y, w, h, r), source in (
            ((-15, -10, 30, 20, 3), 0x5A3418),
            ((-12.5, -7.5, 25, 15, 1.5), down(-8, 16, 0x2FC07A, 0x0E7A48)),
        ):
            box(c, x, y, w, h, r)
            fill(c, source)
        marks.soft_star(c, 0, 0.5, 6.2)
        fill(c, 0xFFE27A)

    def bought(c, _):
        c.rotate(math.radians(7))
        for (x, y, w, h, r), source in (
            ((-11, -14, 22, 29, 3), down(-14, 29, 0xFFFFFF, 0xD4DEEA)),
            ((-5.5, -17, 11, 6, 2), 0x9AA6B4),
        ):
            box(c, x, y, w, h, r)
            fill(c, source)
        c.set_line_width(3.6)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        for place in ((-5.5, 2), (-1.5, 6.5), (6, -4)):
            c.line_to(*place)
        c.set_source_rgb(*rgb(0x2A8A12))
        c.stroke()

    tile(0x2FAE5C, 0x0C5A2C, cues, "VRXBlue Tab Cues")
    tile(0x3E86E0, 0x123F86, prints, "VRXBlue Tab Table Prints")
    tile(0x3E86E0, 0x123F86, bought, "VRXBlue Tab Purchased")


def buttons():
    """Cut in nine: they keep their corners at any size."""
    for name, stops in (
        ("Buying currency button Default", BUTTONS["go"]),
        ("VRXBlue Select Button", BUTTONS["blue"]),
        ("Selling button_2", QUIET),
        ("VRXBlue Locked Button", LOCKED),
    ):
        sheet = Picture(60, 48, 2)
        face(sheet.draw, 0, 0, 60, 48, 11, stops)
        sheet.save(CLASSIC + name, border=[14, 14, 14, 14])

    arrow = Picture(56, 56, 2)
    c = arrow.draw
    marks.button_disc(c, 28, 28, 24, BUTTONS["blue"])
    marks.gold_ring(c, 28, 28, 26.5, 4.2)
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    for place in ((24, 18.5), (33.6, 28), (24, 37.5)):
        c.line_to(*place)
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(6.2)
    c.stroke()
    arrow.save(CLASSIC + "VRXBlue Arrow")

    for name, current in (("VRXBlue Dot Active", True), ("VRXBlue Dot", False)):
        dot = Picture(20, 20, 3)
        c = dot.draw
        if current:
            c.arc(10, 10, 10, 0, 7)
            c.set_source_rgba(1, 1, 1, 0.28)
            c.fill()
        c.arc(10, 10, 7 if current else 6.5, 0, 7)
        c.set_source_rgba(*((1, 1, 1, 1) if current else (*rgb(0x8FB6EC), 0.75)))
        c.fill()
        dot.save(CLASSIC + name)

    warning = Picture(46, 42, 2)
    c = warning.draw
    for place in ((23, 4), (42, 37), (4, 37)):
        c.line_to(*place)
    c.close_path()
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_width(6)
    c.set_source_rgb(*rgb(0xFFD640))
    c.stroke_preserve()
    c.fill()
    box(c, 20.6, 12, 4.8, 15, 2)
    c.arc(23, 33, 2.9, 0, 7)
    fill(c, 0x2A1C00)
    warning.save(CLASSIC + "VRXBlue Warning")

    star = Picture(30, 30, 3)
    marks.level_star(star.draw, 15, 15, 14, False)
    star.save(CLASSIC + "VRXBlue Rank Star")


def waiting():
    """Twelve dots in a ring, each paler than the one before: the game turns them."""
    sheet = Picture(52, 52, 3)
    for i in range(12):
        turn = i * math.pi / 6
        sheet.draw.arc(26 + 20 * math.cos(turn), 26 + 20 * math.sin(turn), 4.2, 0, 7)
        sheet.draw.set_source_rgba(1, 1, 1, (i + 1) / 12)
        sheet.draw.fill()
    sheet.save(CLASSIC + "VRXBlue Waiting")


def soft(w, h, r, around, blur, value=0, alpha=1.0):
    """A blurred box with `around` units of room at each side; cut in nine."""
    shape = Picture(w + 2 * around, h + 2 * around)
    box(shape.draw, around, around, w, h, r)
    fill(shape.draw, value)
    mask = shape.image().getchannel("A").filter(ImageFilter.GaussianBlur(blur)).point(lambda v: int(v * alpha))
    made = Image.new("RGBA", mask.size, (*(int(v * 255) for v in rgb(value)), 0))
    made.putalpha(mask)
    return made


def shadows():
    edge = 44
    save(soft(60, 60, 14, 24, 9, alpha=0.7), CLASSIC + "VRXBlue Shadow", border=[edge] * 4)
    save(soft(60, 60, 14, 24, 10, 0xFFD978), CLASSIC + "VRXBlue Glow", border=[edge] * 4)


def cards():
    """A case for one cue, lit from above; another rim for those that can do everything."""
    w, h, r = 247, 303, 13
    x, y = grid(w, h, 2)
    u, v = x / w, y / h
    fall = (1 - v[..., None]) ** 1.3
    light = color(0x1B3F76) * fall + color(0x081428) * (1 - fall)
    lamp = np.exp(-(((u - 0.5) / 0.55) ** 2 + ((v + 0.02) / 0.30) ** 2))
    light = light + lamp[..., None] * np.array([0.16, 0.22, 0.32]) * 0.75
    light *= quilt(x, y, w, h, 30, 26)[..., None]
    case = rounded(picture(light), w, h, r, 2)
    save(case, CARDS + "NonMax", density=2)
    for name, width, metal in (("Rim", 1.7, BRASS), ("Max Rim", 3.4, BRASS), ("Hot Rim", 2.6, BRIGHT_BRASS)):
        sheet = Picture(w + 2, h + 2, 2)
        rim(sheet.draw, 1, 1, w, h, r, width, metal)
        sheet.save(CARDS + name)

    # What falls on the case from the cue's own colour: white, to be tinted.
    away = (x - w * 0.47 - (h * 0.46 - y)) / math.sqrt(2)
    along = (x - w * 0.47 + (h * 0.46 - y)) / math.sqrt(2)
    pool = np.exp(-((away / 58) ** 2)) * np.exp(-(((along - 2) / 125) ** 2)) * 0.72
    edge = np.minimum(np.minimum(x, w - x), np.minimum(y, h - y))
    pool *= np.clip(edge / 10, 0, 1)
    save(picture(np.ones((1, 1, 3)), pool).resize((124, 152), Image.LANCZOS), CARDS + "Light")


def ratings():
    """Eight fields, all lit or none: the game shows as many of the lit ones as a cue has."""
    w, h, gap = 64, 11, 1.7
    for name, source in (("Ranges_default", 0x0A3A78), ("Ranges_Active", down(0, h, 0xFFE68A, 0xFDC734, 0xE09A10))):
        sheet = Picture(w, h, 4)
        for i in range(8):
            field = (w - 7 * gap) / 8
            box(sheet.draw, i * (field + gap), 0, field, h, 1.6)
            fill(sheet.draw, source)
        sheet.save(CLASSIC + name)


def offers():
    """The tall cards of the mystery boxes and the golden wheel, with faint rays behind what they hold."""
    w, h, r = 257, 650, 18
    x, y = grid(w, h, 1)
    for name, edge, shining in (
        ("SilverCard", 0x426874, 0xBFE5EB),
        ("GoldenCard", 0xB55F00, 0xFFE576),
        ("LuxuryCard", 0x720300, 0xFF4012),
        ("WheelCard", 0xFF8A06, 0xFFEE70),
    ):
        shine = np.exp(-(((x / w * 160 - 79.5) / 115) ** 2) - (((1 - y / h) * 400 - 215) / 160) ** 2)
        shine = (np.clip((shine - 0.28) / 0.72, 0, 1) ** 1.5)[..., None]
        light = color(edge) * 0.62 * (1 - shine) + color(shining) * shine * 0.92
        dx, dy = (x - w / 2) / w, (y - h * 0.47) / w
        ray, far = np.clip(np.cos(np.arctan2(dy, dx) * 12 + 0.4) * 0.5 + 0.5, 0, 1), np.hypot(dx, dy)
        ray = ray * ray * (3 - 2 * ray) * np.exp(-((far / 0.62) ** 2)) * np.clip(far * 4, 0, 1) * 0.20
        light = (light + ray[..., None] * color(shining)) * (1 - 0.45 * np.clip((y / h - 0.60) / 0.4, 0, 1))[..., None]
        sheet = Picture(w, h, 2)
        sheet.paste(rounded(picture(light).resize((w * 2, h * 2), Image.BICUBIC), w, h, r, 2))
        rim(sheet.draw, 1, 1, w - 2, h - 2, r - 1, 3, (0xFFFFFF, 0xB8B29A, 0xF4F2E6))
        sheet.save(BOXES + name)


def sunburst():
    """Behind a cue that was just bought; the page stretches it."""
    size = 384
    y, x = ((v + 0.5) / size * 2 - 1 for v in np.mgrid[0:size, 0:size].astype(np.float32))
    r = np.clip(np.hypot(x, y), 0, 1)
    ray = np.clip(np.cos(18 * np.arctan2(y, x)) * 0.5 + 0.5, 0, 1)
    ray = ray * ray * (3 - 2 * ray)
    alpha = np.clip(1 - 1.6 * r, 0, 1) * 0.55 + (1 - r) ** 2 * (0.18 + 0.42 * ray) + ray * (1 - r) ** 1.1 * 0.42
    warm = np.exp(-((r / 0.42) ** 2))[..., None]
    light = np.array([150, 225, 255]) / 255 * (1 - warm) + np.array([1, 0.97, 0.84]) * warm
    save(picture(light, alpha), CLASSIC + "VRXBlue Sunburst")


def balance():
    """Coins and gold above the page, as the home's head has them: a plate with a plus at its end."""
    sheet = Picture(92, 46, 2)
    c = sheet.draw
    box(c, 0, 0, 92, 46, 23)
    fill(c, down(0, 46, 0x0A1428, 0x1A3768))
    box(c, 0.7, 0.7, 90.6, 44.6, 22.3)
    c.set_source_rgba(*rgb(0x6E9FE0), 0.65)
    c.set_line_width(1.4)
    c.stroke()
    marks.button_disc(c, 71, 23, 15.5, BUTTONS["go"])
    for w, h in ((16.8, 6.4), (6.4, 16.8)):
        box(c, 71 - w / 2, 23 - h / 2, w, h, 1.2)
        fill(c, 0xFFFFFF)
    sheet.save(CLASSIC + "VRXBlue Balance", border=[23, 0, 42, 0])


PARTS = (page, asking, tabs, signs, buttons, waiting, shadows, cards, ratings, offers, sunburst, balance)


def main():
    for part in PARTS:
        if not sys.argv[1:] or part.__name__ in sys.argv[1:]:
            part()


if __name__ == "__main__":
    main()
