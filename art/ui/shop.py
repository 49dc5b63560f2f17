"""What things lie on in a phone's shop: quilted cases, walnut, a cloth; the picture before each section, and signs.

    /usr/bin/python3 art/ui/shop.py
"""

import math
import os

import cairo
import numpy as np
from PIL import Image, ImageFilter

import marks
from paint import ASSETS, Picture, box, down, face, fill, glow, mix, rgb, save_photo, shadow
from style import BUTTONS

SHOP, ATLAS = "VRXMobileTourOriginalV3550/individual/", "VRXMobileTourOriginalV3550/atlas/shared__"


def cue_picture(name, height):
    image = Image.open(os.path.join(ASSETS, "vantrelglobal", "Cues", name + ".png"))
    return image.resize((round(image.width * height / image.height), height), Image.LANCZOS)


def grain(length, across, boards, seed):
    """Walnut boards side by side, `length` along their grain: dark joints, fine streaks, each board of its own tone."""
    rng = np.random.default_rng(seed)
    tone = np.zeros((across, length), np.float32)
    wide = across / boards
    rows, along = np.arange(across)[:, None], np.arange(length)[None, :]
    for i in range(boards):
        inside = (rows >= i * wide) & (rows < (i + 1) * wide)
        bend = sum(
            a * np.sin(along / length * math.tau * f + rng.uniform(0, 7) + rows / across * rng.uniform(-2, 2))
            for a, f in ((9, 0.7), (4, 1.9), (1.5, 4.3))
        )
        rings = np.sin((rows + bend * (0.4 + rng.uniform(0, 0.8))) / wide * math.tau * rng.uniform(2.2, 3.4))
        # Old trunks shimmer across the grain, in bands that come and go.
        slant, start = rng.choice((-1, 1)) / 15, rng.uniform(0, 7)
        bands = along / 27 + rows * slant + 2.4 * np.sin(along / 120 + rows / 60 + start)
        curl = np.sin(bands) * np.sin(along / 170 + start) ** 2
        tone += inside * (0.52 + rng.uniform(-0.09, 0.09) + 0.09 * rings + 0.17 * curl)
    streaks = rng.standard_normal((across, length + 400)).astype(np.float32)
    for reach, share in ((180, 0.55), (30, 0.30)):  # pores lie along the grain
        sums = np.cumsum(streaks, 1)
        soft = (sums[:, reach:] - sums[:, :-reach])[:, :length] / math.sqrt(reach)
        tone += soft * 0.09 * share
    joint = np.abs((rows + wide / 2) % wide - wide / 2)
    joint = np.where((rows < wide / 2) | (rows > across - wide / 2), 99, joint)
    return tone, 1 - 0.62 * np.exp(-((joint / 1.5) ** 2)) - 0.10 * np.exp(-((joint / 6) ** 2))


def walnut(w, h, boards, upright, seed=3):
    """Lit from above, darker towards its edges."""
    tone, joints = grain(h if upright else w, w if upright else h, boards, seed)
    if upright:
        tone, joints = tone.T, joints.T
    tone = np.clip(tone, 0, 1)[..., None]
    light = np.array(rgb(0x34190A)) * (1 - tone) + np.array(rgb(0x8A5227)) * tone
    y, x = np.mgrid[0:h, 0:w].astype(np.float32)
    edge = np.minimum(np.minimum(x, w - x), np.minimum(y, h - y))
    if upright:
        lamp = 0.42 + 1.12 * np.exp(-(((x / w - 0.5) / 0.75) ** 2) - ((y / h - 0.20) / 0.50) ** 2)
    else:
        lamp = 0.26 + 1.02 * np.exp(-(((x / w - 0.5) / 0.8) ** 2) - ((y / h - 0.40) / 0.40) ** 2)
    light = light * (joints * lamp * (0.45 + 0.55 * np.clip(edge / 60, 0, 1) ** 0.6))[..., None]
    return Image.fromarray((np.clip(light, 0, 1) * 255).round().astype(np.uint8), "RGB")


def rail_of(length, wide, seed):
    """One board with its grain along it, rounded towards both edges."""
    tone = np.clip(grain(length, wide, 1, seed)[0], 0, 1)[..., None]
    light = np.array(rgb(0x42200E)) * (1 - tone) + np.array(rgb(0x96582A)) * tone
    bulge = 0.55 + 0.55 * np.sin(np.linspace(0.15, math.pi - 0.15, wide))[:, None, None]
    return Image.fromarray((np.clip(light * bulge, 0, 1) * 255).round().astype(np.uint8), "RGB")


def table(w, h, pocket):
    """A small table from above: cloth in a walnut rail, with six pockets."""
    picture = Picture(w, h)
    c = picture.draw
    rail = 20
    box(c, 0, 0, w, h, 12)
    c.clip()
    for x in (0, w - rail):
        picture.paste(rail_of(h, rail, 8 + x).transpose(Image.ROTATE_90), x, 0)
    for y in (0, h - rail):
        picture.paste(rail_of(w, rail, 9 + y), 0, y)
    box(c, rail, rail, w - 2 * rail, h - 2 * rail, 3)
    fill(c, glow(w / 2, h * 0.46, h * 0.56, (0, 0x27A05C, 1), (0.55, 0x1B7F47, 1), (1, 0x0C4A28, 1)))
    for i in range(9):  # the cushion's shadow
        box(c, rail + i, rail + i, w - 2 * (rail + i), h - 2 * (rail + i), 3)
        c.set_source_rgba(0, 0, 0, 0.30 * (1 - i / 9) ** 2)
        c.set_line_width(1.5)
        c.stroke()
    for x in (rail - 3, w - rail + 3):
        for y in (rail - 1, h / 2, h - rail + 1):
            c.arc(x, y, pocket + 1, 0, 7)
            fill(c, 0x1A0D05)
            c.arc(x, y, pocket, 0, 7)
            fill(c, 0x040404)
    return picture


def cloth():
    table(304, 600, 14).save(SHOP + "Cloth")


def ground():
    save_photo(walnut(1832, 796, 7, False), SHOP + "Walnut", 84)


def dividers():
    """A tall picture before each section. It must speak without words."""
    middle, badge_y = 126, 664

    def fan(picture, names):
        for i, name in enumerate(names):
            turn = (i - (len(names) - 1) / 2) * 8  # butts up: they carry the design
            cue = cue_picture(name, 590).rotate(180 + turn, Image.BICUBIC, expand=True)
            black = Image.new("RGBA", cue.size, (0, 0, 0, 0))
            black.putalpha(cue.getchannel("A").point(lambda v: v * 6 // 10))
            x, y = middle - cue.width / 2 - turn * 4.7, 338 - cue.height / 2
            picture.paste(black.filter(ImageFilter.GaussianBlur(4)), x + 6, y + 9)
            picture.paste(cue, x, y)

    def badge(picture, draw, color):
        c = picture.draw
        c.arc(middle, badge_y + 8, 84, 0, 7)
        fill(c, glow(middle, badge_y + 8, 84, (0.72, 0x000000, 0.6), (1, 0x000000, 0)))
        marks.button_disc(c, middle, badge_y, 62, color)
        marks.gold_ring(c, middle, badge_y, 68, 9)
        c.save()
        c.translate(middle, badge_y)
        draw(c)
        c.restore()

    def person(c):
        c.arc(0, -17, 17, 0, 7)
        fill(c, 0xFFFFFF)
        c.arc(0, 38, 31, math.pi, 0)
        c.close_path()
        fill(c, 0xFFFFFF)

    def star(c):
        marks.soft_star(c, 0, 1, 40)
        fill(c, 0xFFFFFF)

    def globe(c):
        c.set_source_rgb(1, 1, 1)
        c.set_line_width(4.6)
        for squeeze in (1, 0.45):
            c.save()
            c.scale(squeeze, 1)
            c.arc(0, 0, 34, 0, 7)
            c.restore()
            c.stroke()
        for y, half in ((-17, 29), (0, 34), (17, 29)):
            c.move_to(-half, y)
            c.line_to(half, y)
            c.stroke()

    def crown(c):
        for x, y in ((-32, 25), (-38, -18), (-17, -1), (0, -29), (17, -1), (38, -18), (32, 25)):
            c.line_to(x, y)
        c.close_path()
        fill(c, 0xFFFFFF)

    def small_table(picture):
        shadow(picture, lambda d: box(d, 42, 74, 168, 438, 12), dy=8, soft=20, alpha=0.7)
        small = table(174, 440, 14)
        c = small.draw
        marks.soft_star(c, 87, 222, 49)
        c.set_source_rgba(0, 0, 0, 0.35)
        c.fill()
        marks.level_star(c, 87, 216, 46)
        picture.paste(small.image(), middle - 87, 70)

    def sparks(picture):
        c = picture.draw
        for x, y, r, value in ((112, 214, 88, 0xFFD62E), (176, 118, 58, 0x5AD9FF), (72, 414, 60, 0xFF73D9)):
            c.arc(x, y, r * 1.35, 0, 7)
            fill(c, glow(x, y, r * 1.35, (0, value, 0.5), (1, value, 0)))
            c.set_line_cap(cairo.LINE_CAP_ROUND)
            for i in range(24):
                way = (math.cos(i * math.pi / 12), math.sin(i * math.pi / 12))
                far = r * (1 if i % 2 else 0.76)
                c.move_to(x + way[0] * r * 0.26, y + way[1] * r * 0.26)
                c.line_to(x + way[0] * far, y + way[1] * far)
                c.set_line_width(3.6)
                c.set_source_rgb(*rgb(value))
                c.stroke()
                c.arc(x + way[0] * far, y + way[1] * far, 4.4, 0, 7)
                fill(c, 0xFFFFFF)

    cues = (
        "cue_cornerPub",
        "cue_railAndChalkBar",
        "cue_oldTownPoolHall",
        "cue_ruby",
        "cue_villaBilliard",
        "cue_ivory",
        "cue_sapphire",
        "cue_crownSnookerClub",
    )
    for number, (name, names, sign, color) in enumerate(
        (
            ("MyCues", cues[:1], person, "blue"),
            ("FeaturedCues", (cues[6], cues[3], cues[5]), star, "warm"),
            ("TourCues", (cues[1], cues[4], cues[7]), crown, "go"),
            ("CountryCues", (cues[2], cues[4]), globe, "blue"),
            ("Prints", (), lambda c: marks.plus(c, 0, 0, 26, 13), "go"),
            ("Celebrations", (), star, "leave"),
        )
    ):
        picture = Picture(252, 800)
        picture.paste(walnut(252, 800, 4, True, 20 + number))
        fan(picture, names) if names else (sparks if name == "Celebrations" else small_table)(picture)
        badge(picture, sign, BUTTONS[color])
        save_photo(picture.image(), ATLAS + "graphicShopDivider" + name, 90)


def quilt(x, y, w, h, across, fall):
    """How light the lining of a case is: seams `across` apart, and darker within `fall` of its edges."""
    waves = [np.abs(np.cos((x - w / 2 + side * y * 0.86) / across * np.pi)) for side in (1, -1)]
    swell, seam = (waves[0] * waves[1]) ** 0.45, np.exp(-((np.minimum(*waves) / 0.055) ** 2))
    edge = np.minimum(np.minimum(x, w - x), np.minimum(y, h - y))
    return (0.90 + 0.17 * swell - 0.10 * seam) * (0.62 + 0.38 * np.clip(edge / fall, 0, 1) ** 0.7)


def cases():
    """Without colour: the game lights them in that of what lies in them."""
    for name, w, h, across in (("Case", 326, 800, 45), ("Case Wide", 1640, 316, 60), ("Case Small", 328, 404, 45)):
        y, x = np.mgrid[0:h, 0:w].astype(np.float32) + 0.5
        light = quilt(x, y, w, h, across, 39) / 1.07
        if w > h:  # it lies deep in its frame
            light *= 1 - 0.45 * np.exp(-y / 14)
        save_photo(Image.fromarray((light * 255).round().clip(0, 255).astype(np.uint8)), SHOP + name, 88)


def tab():
    """The open shelf's. Rounded above only, for it stands on a line; cut in three to any width."""
    picture = Picture(72, 94, 2)
    c = picture.draw
    c.rectangle(0, 0, 72, 94)
    c.clip()
    face(c, 1, 1, 70, 118, 18, [mix(stop, 0xFFFFFF, 0.04) for stop in BUTTONS["blue"]])
    picture.save(SHOP + "Tab", border=[24, 0, 24, 0])


def locked():
    """The level's star, and a lock beside it."""
    picture = Picture(132, 132)
    c = picture.draw
    marks.level_star(c, 62, 64, 62)
    x, y, r = 102, 102, 25
    c.arc(x, y + 2, r + 4, 0, 7)
    fill(c, glow(x, y + 2, r + 4, (0.75, 0x000000, 0.5), (1, 0x000000, 0)))
    c.arc(x, y, r, 0, 7)
    fill(c, 0xFFFFFF)
    c.arc(x, y, r - 3, 0, 7)
    fill(c, down(y - r, 2 * r, 0x3A3F47, 0x121417))
    box(c, x - 10.5, y - 3, 21, 16, 3.5)
    fill(c, 0xFFFFFF)
    c.arc(x, y - 4, 6.6, math.pi, 0)
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(3.6)
    c.stroke()
    picture.save(SHOP + "productLockedBadge")


def main():
    dividers()
    cloth()
    ground()
    cases()
    tab()
    locked()


if __name__ == "__main__":
    main()
