"""Country flags as geometry, 96 x 64. Arms are reduced to what one sees at the size of a thumbnail.

    /usr/bin/python3 art/flags/flags.py
"""

import json
import math
import os
import sys

import cairo

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))
from paint import ASSETS, Picture, fill, rgb, text  # noqa: E402

W, H = 96, 64
RED, WHITE, BLACK, GREEN, BLUE, YELLOW = 0xD2142A, 0xFFFFFF, 0x101010, 0x007A3D, 0x0B3D91, 0xFFCE00


def bars(*colors, up=False, shares=None):
    """Stripes from the top, or from the left."""

    def draw(c):
        sizes = shares or [1] * len(colors)
        at, whole = 0, sum(sizes)
        for color, size in zip(colors, sizes):
            length = size / whole * (W if up else H)
            c.rectangle(*((at, 0, length + 0.5, H) if up else (0, at, W, length + 0.5)))
            fill(c, color)
            at += length

    return draw


def poly(c, color, *points):
    for i, point in enumerate(points):
        (c.move_to if i == 0 else c.line_to)(*point)
    c.close_path()
    fill(c, color)


def disc(c, color, x, y, r):
    c.arc(x, y, r, 0, 7)
    fill(c, color)


def star(c, color, x, y, r, points=5, turn=0.0, inner=0.382):
    poly(
        c,
        color,
        *[
            (
                x + math.sin(math.pi * i / points + turn) * (r if i % 2 == 0 else r * inner),
                y - math.cos(math.pi * i / points + turn) * (r if i % 2 == 0 else r * inner),
            )
            for i in range(points * 2)
        ]
    )


def crescent(c, color, ground, x, y, r, shift, hole=0.8):
    disc(c, color, x, y, r)
    disc(c, ground, x + shift, y, r * hole)


def line(c, color, width, *points):
    for i, point in enumerate(points):
        (c.move_to if i == 0 else c.line_to)(*point)
    c.set_line_width(width)
    c.set_source_rgb(*rgb(color))
    c.stroke()


def nordic(ground, cross, inner=None):
    def draw(c):
        c.rectangle(0, 0, W, H)
        fill(c, ground)
        for color, width in ((cross, 16 if inner is None else 20), (inner, 9)):
            if color is not None:
                c.rectangle(0, H / 2 - width / 2, W, width)
                c.rectangle(35 - width / 2, 0, width, H)
                fill(c, color)

    return draw


def with_sign(ground, sign):
    def draw(c):
        ground(c)
        sign(c)

    return draw


def plain(color):
    return bars(color)


def egypt(c):
    c.save()
    c.translate(48, 32)
    poly(c, 0xC09300, (0, -8), (3, -5), (9, -7), (7, 5), (3, 4), (4, 9), (-4, 9), (-3, 4), (-7, 5), (-9, -7), (-3, -5))
    c.restore()


# Letters in their joined forms, in drawing order.
GOD = "\ufeea\ufee0\ufedf\ufe8d"


def arabic(c, color, words, x, y, size):
    text(c, words, x, y, size, color, "DejaVu Sans")


def saudi(c):
    arabic(c, WHITE, GOD + " \ufefb\ufe87 \ufeea\ufedf\ufe87 \ufefb", 48, 15, 13)
    arabic(c, WHITE, GOD + " \ufedd\ufeee\ufeb3\ufead \ufeaa\ufee4\ufea4\ufee3", 48, 32, 11)
    c.rectangle(24, 47, 46, 2.6)
    fill(c, WHITE)
    line(c, WHITE, 2.4, (66, 44), (66, 52.5))
    line(c, WHITE, 2.0, (66, 48), (73, 48), (73, 52))


def emirates(c):
    c.rectangle(0, 0, 24, H)
    fill(c, RED)


def qatar(c):
    c.rectangle(0, 0, W, H)
    fill(c, 0x8A1538)
    points = [(0, 0), (28, 0)]
    for i in range(9):
        points += [(38, (i + 0.5) * H / 9), (28, (i + 1) * H / 9)]
    poly(c, WHITE, *points, (0, H))


def kuwait(c):
    poly(c, BLACK, (0, 0), (24, 21.3), (24, 42.7), (0, 64))


def jordan(c):
    poly(c, 0xCE1126, (0, 0), (48, 32), (0, 64))
    star(c, WHITE, 16, 32, 5, 7, inner=0.5)


def palestine(c):
    poly(c, 0xCE1126, (0, 0), (34, 32), (0, 64))


def lebanon(c):
    for y, w in ((18, 5), (23, 9), (29, 12), (35, 15), (41, 17)):
        poly(c, 0x00843D, (48, y - 4), (48 + w, y + 4), (48 - w, y + 4))
    c.rectangle(46, 44, 4, 4)
    fill(c, 0x00843D)


def morocco(c):
    points = [(48 + 15 * math.sin(a), 33 - 15 * math.cos(a)) for a in (4 * math.pi * i / 5 for i in range(5))]
    for i, point in enumerate(points):
        (c.move_to if i == 0 else c.line_to)(*point)
    c.close_path()
    c.set_line_width(2.6)
    c.set_source_rgb(*rgb(0x006233))
    c.stroke()


def algeria(c):
    c.rectangle(48, 0, 48, H)
    fill(c, WHITE)
    c.push_group()
    disc(c, RED, 48, 32, 16)
    c.set_operator(cairo.OPERATOR_CLEAR)
    c.arc(52.5, 32, 12.8, 0, 7)
    c.fill()
    c.set_operator(cairo.OPERATOR_OVER)
    c.pop_group_to_source()
    c.paint()
    star(c, RED, 55, 32, 7.5, turn=math.pi / 2)


def tunisia(c):
    disc(c, WHITE, 48, 32, 17)
    crescent(c, 0xE70013, WHITE, 47, 32, 12, 4.2, 0.8)
    star(c, 0xE70013, 51, 32, 6.6, turn=-math.pi / 2)


def iraq(c):
    arabic(c, 0x007A3D, "\ufeae\ufe92\ufedb\ufe83 " + GOD, 48, 32, 17)


def kurdistan(c):
    star(c, 0xFEBD11, 48, 32, 16, 21, inner=0.56)


def syria(c):
    for x in (24, 48, 72):
        star(c, 0xCE1126, x, 32.5, 8)


def turkey(c):
    crescent(c, WHITE, 0xE30A17, 38, 32, 16, 4, 0.8)
    star(c, WHITE, 60, 32, 8, turn=-math.pi / 2)


def usa(c):
    for i in range(13):
        c.rectangle(0, i * H / 13, W, H / 13 + 0.3)
        fill(c, 0xB22234 if i % 2 == 0 else WHITE)
    c.rectangle(0, 0, 42, H * 7 / 13)
    fill(c, 0x3C3B6E)
    for row in range(5):
        for column in range(6 - row % 2):
            disc(c, WHITE, 5 + column * 6.4 + row % 2 * 3.2, 4.4 + row * 6.4, 1.35)


def union(c, w=W, h=H):
    c.save()
    c.rectangle(0, 0, w, h)
    c.clip()
    c.scale(w / W, h / H)
    c.rectangle(0, 0, W, H)
    fill(c, 0x012169)
    for a, b in (((0, 0), (W, H)), ((0, H), (W, 0))):
        line(c, WHITE, 13, a, b)
    for dx, dy, a, b in (
        (0, 2.2, (0, 0), (48, 32)),
        (0, -2.2, (48, 32), (96, 64)),
        (0, 2.2, (96, 0), (48, 32)),
        (0, -2.2, (48, 32), (0, 64)),
    ):
        line(c, 0xC8102E, 4.4, (a[0] + dx, a[1] + dy), (b[0] + dx, b[1] + dy))
    for color, width in ((WHITE, 21), (0xC8102E, 12.5)):
        c.rectangle(0, H / 2 - width / 2, W, width)
        c.rectangle(W / 2 - width / 2, 0, width, H)
        fill(c, color)
    c.restore()


def spain(c):
    c.rectangle(25, 25, 12, 13)
    fill(c, 0xAD1519)
    c.rectangle(31, 25, 6, 6.5)
    fill(c, WHITE)
    for x in (21.5, 38.5):
        c.rectangle(x, 25, 2.4, 14)
        fill(c, 0xD8D8D8)
    c.rectangle(26, 21.5, 10, 3)
    fill(c, 0xC8891A)


def portugal(c):
    disc(c, 0xFFE000, 38.4, 32, 12.5)
    disc(c, 0xA8841A, 38.4, 32, 10.4)
    disc(c, 0xFFE000, 38.4, 32, 9.2)
    poly(c, 0xD2142A, (32, 25), (44.8, 25), (44.8, 34), (38.4, 40), (32, 34))
    poly(c, WHITE, (34, 26.8), (42.8, 26.8), (42.8, 33.4), (38.4, 37.6), (34, 33.4))
    disc(c, 0x0B3D91, 38.4, 31.4, 2.4)


def swiss(c):
    c.rectangle(42, 14, 12, 36)
    c.rectangle(30, 26, 36, 12)
    fill(c, WHITE)


def greece(c):
    for i in range(9):
        c.rectangle(0, i * H / 9, W, H / 9 + 0.3)
        fill(c, 0x0D5EAF if i % 2 == 0 else WHITE)
    side = H * 5 / 9
    c.rectangle(0, 0, side, side)
    fill(c, 0x0D5EAF)
    c.rectangle(side / 2 - H / 18, 0, H / 9, side)
    c.rectangle(0, side / 2 - H / 18, side, H / 9)
    fill(c, WHITE)


def czech(c):
    poly(c, 0x11457E, (0, 0), (48, 32), (0, 64))


def brazil(c):
    poly(c, 0xFFDF00, (48, 6), (88, 32), (48, 58), (8, 32))
    disc(c, 0x002776, 48, 32, 11)
    c.save()
    c.arc(48, 32, 14, 0, 7)
    c.clip()
    c.arc(42, 60, 32, 0, 7)
    c.set_line_width(3.2)
    c.set_source_rgb(1, 1, 1)
    c.stroke()
    c.restore()
    for x, y in ((42, 38), (48, 41), (53, 37), (45, 34.5), (56, 40)):
        disc(c, WHITE, x, y, 0.9)


def argentina(c):
    star(c, 0xF6B40E, 48, 32, 9, 16, inner=0.6)
    disc(c, 0xE09A0A, 48, 32, 4.6)


def chile(c):
    c.rectangle(0, 0, 32, 32)
    fill(c, 0x0039A6)
    star(c, WHITE, 16, 16, 9)


def mexico(c):
    disc(c, 0x7A4A1E, 48, 30, 6.5)
    poly(c, 0x5A3414, (44, 24), (53, 22), (56, 30), (50, 37), (43, 35))
    c.arc(48, 32, 10, 0.35, math.pi - 0.35)
    c.set_line_width(2.6)
    c.set_source_rgb(*rgb(0x3A7A2A))
    c.stroke()


def canada(c):
    points = [
        (0, -18),
        (3.4, -11.5),
        (7.4, -13.6),
        (5.8, -4),
        (11, -9),
        (12.2, -6),
        (17.5, -7),
        (15.4, -1),
        (17.6, 1),
        (8.4, 8),
        (9.4, 11.4),
        (1, 10.2),
        (1.1, 18),
    ]
    shape = points + [(-x, y) for x, y in reversed(points)]
    poly(c, 0xE0001B, *[(48 + x, 32 + y) for x, y in shape])


def australia(c):
    c.rectangle(0, 0, W, H)
    fill(c, 0x012169)
    union(c, 48, 32)
    star(c, WHITE, 24, 48, 8.5, 7, inner=0.5)
    for x, y, r in ((72, 12, 4.4), (83, 26, 4.4), (72, 53, 4.4), (61, 30, 4.4), (77, 36, 2.6)):
        star(c, WHITE, x, y, r, 7 if r > 3 else 5, inner=0.5)


def india(c):
    disc(c, 0x06038D, 48, 32, 9)
    disc(c, WHITE, 48, 32, 7.4)
    for i in range(12):
        a = math.pi * i / 12
        line(
            c, 0x06038D, 0.8, (48 - math.cos(a) * 8, 32 - math.sin(a) * 8), (48 + math.cos(a) * 8, 32 + math.sin(a) * 8)
        )
    disc(c, 0x06038D, 48, 32, 1.8)


def china(c):
    star(c, 0xFFDE00, 16, 16, 10)
    for i, (x, y) in enumerate(((32, 6.4), (38.4, 12.8), (38.4, 22.4), (32, 28.8))):
        star(c, 0xFFDE00, x, y, 3.4, turn=0.3 * (i + 1))


def korea(c):
    c.save()
    c.translate(48, 32)
    c.rotate(math.atan2(2, 3))
    disc(c, 0xCD2E3A, 0, 0, 16)
    c.arc(0, 0, 16, 0, math.pi)
    fill(c, 0x0047A0)
    disc(c, 0xCD2E3A, -8, 0, 8)
    disc(c, 0x0047A0, 8, 0, 8)
    c.restore()
    for sx, sy, broken in ((-1, -1, (0, 0, 0)), (1, 1, (1, 1, 1)), (1, -1, (1, 0, 1)), (-1, 1, (0, 1, 0))):
        c.save()
        c.translate(48 + sx * 29, 32 + sy * 19)
        c.rotate(math.atan2(sy * 2, sx * 3))
        for i, gap in enumerate(broken):
            x = (i - 1) * 4
            c.rectangle(x - 1.3, -8, 2.6, 16)
            fill(c, BLACK)
            if gap:
                c.rectangle(x - 1.6, -0.9, 3.2, 1.8)
                fill(c, WHITE)
        c.restore()


def south_africa(c):
    c.rectangle(0, 0, W, 32)
    fill(c, 0xE03C31)
    c.rectangle(0, 32, W, 32)
    fill(c, 0x001489)
    for color, width in ((WHITE, 21.4), (0x007749, 12.8)):
        line(c, color, width, (-8, -10.6), (40, 32), (W, 32))
        line(c, color, width, (-8, 74.6), (40, 32), (W, 32))
    poly(c, 0xFFB81C, (0, 10.6), (32, 32), (0, 53.4))
    poly(c, BLACK, (0, 16), (24, 32), (0, 48))


FLAGS = {
    "eg": ("Egypt", with_sign(bars(0xCE1126, WHITE, BLACK), egypt)),
    "sa": ("Saudi Arabia", with_sign(plain(0x006C35), saudi)),
    "ae": ("United Arab Emirates", with_sign(bars(0x00732F, WHITE, BLACK), emirates)),
    "qa": ("Qatar", qatar),
    "kw": ("Kuwait", with_sign(bars(0x007A3D, WHITE, 0xCE1126), kuwait)),
    "jo": ("Jordan", with_sign(bars(BLACK, WHITE, 0x007A3D), jordan)),
    "lb": ("Lebanon", with_sign(bars(0xED1C24, WHITE, 0xED1C24, shares=(1, 2, 1)), lebanon)),
    "ma": ("Morocco", with_sign(plain(0xC1272D), morocco)),
    "dz": ("Algeria", with_sign(plain(0x006233), algeria)),
    "tn": ("Tunisia", with_sign(plain(0xE70013), tunisia)),
    "iq": ("Iraq", with_sign(bars(0xCE1126, WHITE, BLACK), iraq)),
    "krd": ("Kurdistan Region", with_sign(bars(0xED2024, WHITE, 0x278E43), kurdistan)),
    "sy": ("Syria", with_sign(bars(0x007A3D, WHITE, BLACK), syria)),
    "ps": ("Palestine", with_sign(bars(BLACK, WHITE, 0x007A3D), palestine)),
    "tr": ("Turkey", with_sign(plain(0xE30A17), turkey)),
    "us": ("United States", usa),
    "gb": ("United Kingdom", union),
    "fr": ("France", bars(0x002654, WHITE, 0xED2939, up=True)),
    "de": ("Germany", bars(BLACK, 0xDD0000, 0xFFCE00)),
    "it": ("Italy", bars(0x009246, WHITE, 0xCE2B37, up=True)),
    "es": ("Spain", with_sign(bars(0xAA151B, 0xF1BF00, 0xAA151B, shares=(1, 2, 1)), spain)),
    "pt": ("Portugal", with_sign(bars(0x046A38, 0xDA291C, up=True, shares=(2, 3)), portugal)),
    "nl": ("Netherlands", bars(0xAE1C28, WHITE, 0x21468B)),
    "be": ("Belgium", bars(BLACK, 0xFDDA24, 0xEF3340, up=True)),
    "ch": ("Switzerland", with_sign(plain(0xDA291C), swiss)),
    "at": ("Austria", bars(0xED2939, WHITE, 0xED2939)),
    "gr": ("Greece", greece),
    "se": ("Sweden", nordic(0x006AA7, 0xFECC02)),
    "no": ("Norway", nordic(0xBA0C2F, WHITE, 0x00205B)),
    "dk": ("Denmark", nordic(0xC8102E, WHITE)),
    "fi": ("Finland", nordic(WHITE, 0x002F6C)),
    "pl": ("Poland", bars(WHITE, 0xDC143C)),
    "cz": ("Czech Republic", with_sign(bars(WHITE, 0xD7141A), czech)),
    "ie": ("Ireland", bars(0x169B62, WHITE, 0xFF883E, up=True)),
    "ru": ("Russia", bars(WHITE, 0x0039A6, 0xD52B1E)),
    "ua": ("Ukraine", bars(0x0057B7, 0xFFD700)),
    "br": ("Brazil", with_sign(plain(0x009C3B), brazil)),
    "ar": ("Argentina", with_sign(bars(0x74ACDF, WHITE, 0x74ACDF), argentina)),
    "cl": ("Chile", with_sign(bars(WHITE, 0xD52B1E), chile)),
    "pe": ("Peru", bars(0xD91023, WHITE, 0xD91023, up=True)),
    "mx": ("Mexico", with_sign(bars(0x006847, WHITE, 0xCE1126, up=True), mexico)),
    "ca": ("Canada", with_sign(bars(0xE0001B, WHITE, 0xE0001B, up=True, shares=(1, 2, 1)), canada)),
    "au": ("Australia", australia),
    "in": ("India", with_sign(bars(0xFF9933, WHITE, 0x138808), india)),
    "cn": ("China", with_sign(plain(0xEE1C25), china)),
    "jp": ("Japan", with_sign(plain(WHITE), lambda c: disc(c, 0xBC002D, 48, 32, 19.2))),
    "kr": ("South Korea", with_sign(plain(WHITE), korea)),
    "za": ("South Africa", south_africa),
}

# Other spellings that players' records hold.
ALIASES = {
    "uk": "gb",
    "usa": "us",
    "uae": "ae",
    "en": "gb",
    "great britain": "gb",
    "england": "gb",
    "united states of america": "us",
    "america": "us",
    "emirates": "ae",
    "holland": "nl",
    "czechia": "cz",
    "korea": "kr",
    "kurdistan": "krd",
    "kurdistan region - iraq": "krd",
    "ku": "krd",
    "türkiye": "tr",
    "turkiye": "tr",
    "ksa": "sa",
}


def main():
    for code, (_, draw) in FLAGS.items():
        picture = Picture(W, H)
        picture.draw.rectangle(0, 0, W, H)
        picture.draw.clip()
        draw(picture.draw)
        picture.save("ZQOriginalFlags/Decoded/" + code)
    settings = {
        "flags": [{"code": code, "width": W, "height": H, "format": 0, "mips": 1} for code in FLAGS],
        "aliases": [{"name": name.lower(), "code": code} for code, (name, _) in FLAGS.items()]
        + [{"name": name, "code": code} for name, code in ALIASES.items()],
        "wave": {"speed": 2.2, "amplitude": 0.035, "frequency": 6.5, "depthStrength": 0.22, "brightness": 1.0},
    }
    with open(os.path.join(ASSETS, "ZQOriginalFlags", "Settings.json"), "w") as file:
        json.dump(settings, file, ensure_ascii=False, indent=1)
        file.write("\n")


if __name__ == "__main__":
    main()
