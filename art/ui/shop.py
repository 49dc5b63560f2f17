"""The shop's section titles, plates and badges, and the pages of profile and avatar editor.

    /usr/bin/python3 art/ui/shop.py [LANGUAGE]
"""

import math
import os
import sys

import cairo
from PIL import Image

import marks
from paint import ASSETS, Picture, box, down, face, fill, glow, rgb, rim, shadow, text
from style import BUTTONS, GOLD_RIM

COMMON, SHOP, ATLAS = (
    "vantrelglobal/Texture2D/",
    "VRXMobileTourOriginalV3550/individual/",
    "VRXMobileTourOriginalV3550/atlas/shared__",
)
WORDS = {
    "en": {
        "profile": "My Profile",
        "accessories": "ACCESSORIES",
        "select": "SELECT",
        "edit": "EDIT",
        "shop": "SHOP",
        "save": "SAVE",
        "avatars": "AVATARS",
    }
}


def cue_picture(name, height):
    image = Image.open(os.path.join(ASSETS, "vantrelglobal", "Cues", name + ".png"))
    return image.resize((round(image.width * height / image.height), height), Image.LANCZOS)


def dividers():
    """A tall picture before each section. It must speak without words."""

    def fan(picture, names):
        for i, name in enumerate(names):
            turn = (i - (len(names) - 1) / 2) * 12  # butts up: they carry the design
            cue = cue_picture(name, 660).rotate(180 + turn, Image.BICUBIC, expand=True)
            black = Image.new("RGBA", cue.size, (0, 0, 0, 0))
            black.putalpha(cue.getchannel("A").point(lambda v: v // 2))
            x, y = 176 - cue.width / 2 - turn * 4.4, 396 - cue.height / 2
            picture.paste(black, x + 5, y + 10)
            picture.paste(cue, x, y)

    def badge(picture, draw, color):
        c = picture.draw
        c.arc(176, 660, 92, 0, 7)
        fill(c, glow(176, 668, 112, (0.7, 0x000000, 0.55), (1, 0x000000, 0)))
        marks.button_disc(c, 176, 656, 84, color)
        marks.gold_ring(c, 176, 656, 88, 11)
        draw(c)

    def person(c):
        c.arc(176, 634, 21, 0, 7)
        fill(c, 0xFFFFFF)
        c.arc(176, 704, 40, math.pi, 0)
        c.close_path()
        fill(c, 0xFFFFFF)

    def globe(c):
        c.set_source_rgb(1, 1, 1)
        c.set_line_width(6)
        c.arc(176, 656, 45, 0, 7)
        c.stroke()
        for squeeze in (0.45,):
            c.save()
            c.translate(176, 656)
            c.scale(squeeze, 1)
            c.arc(0, 0, 45, 0, 7)
            c.restore()
            c.stroke()
        for y, half in ((634, 39), (656, 45), (678, 39)):
            c.move_to(176 - half, y)
            c.line_to(176 + half, y)
            c.stroke()

    def cloth(picture):
        c = picture.draw
        shadow(picture, lambda d: box(d, 58, 260, 236, 330, 14), dy=8, soft=20, alpha=0.6)
        box(c, 58, 260, 236, 330, 14)
        fill(c, down(260, 330, 0x8A5030, 0x4A2818))
        box(c, 78, 280, 196, 290, 6)
        fill(c, glow(176, 400, 220, (0, 0x3FAE70, 1), (1, 0x1A5E38, 1)))
        marks.soft_star(c, 176, 428, 84)
        c.set_source_rgba(*rgb(0xFFE27A), 0.75)
        c.fill()
        for x in (82, 270):
            for y in (284, 425, 566):
                c.arc(x, y, 13, 0, 7)
                fill(c, 0x060606)

    def sparks(picture):
        c = picture.draw
        for x, y, r, value in ((150, 300, 108, 0xFFD62E), (238, 190, 76, 0x5AD9FF), (104, 500, 70, 0xFF73D9)):
            c.arc(x, y, r * 1.2, 0, 7)
            fill(c, glow(x, y, r * 1.2, (0, value, 0.5), (1, value, 0)))
            c.set_line_cap(cairo.LINE_CAP_ROUND)
            for i in range(24):
                way = (math.cos(i * math.pi / 12), math.sin(i * math.pi / 12))
                far = r * (1 if i % 2 else 0.76)
                c.move_to(x + way[0] * r * 0.26, y + way[1] * r * 0.26)
                c.line_to(x + way[0] * far, y + way[1] * far)
                c.set_line_width(4.5)
                c.set_source_rgb(*rgb(value))
                c.stroke()
                c.arc(x + way[0] * far, y + way[1] * far, 5.5, 0, 7)
                fill(c, 0xFFFFFF)

    def crown(c):
        for x, y in ((134, 690), (126, 632), (153, 655), (176, 618), (199, 655), (226, 632), (218, 690)):
            c.line_to(x, y)
        c.close_path()
        fill(c, 0xFFFFFF)

    cues = (
        "cue_cornerPub",
        "cue_railAndChalkBar",
        "cue_oldTownPoolHall",
        "cue_harbourSkyloft",
        "cue_villaBilliard",
        "cue_nineBallHall",
        "cue_dezirAdivov",
        "cue_crownSnookerClub",
    )
    for name, names, sign, color in (
        ("MyCues", cues[:1], person, "blue"),
        (
            "FeaturedCues",
            (cues[5], cues[6], cues[3]),
            lambda c: (marks.soft_star(c, 176, 658, 52), fill(c, 0xFFFFFF)),
            "warm",
        ),
        ("TourCues", (cues[1], cues[4], cues[7]), crown, "go"),
        ("CountryCues", (cues[2], cues[4]), globe, "blue"),
        ("Prints", (), lambda c: marks.plus(c, 176, 656, 34, 17), "go"),
        ("Celebrations", (), lambda c: (marks.soft_star(c, 176, 658, 52), fill(c, 0xFFFFFF)), "leave"),
    ):
        picture = Picture(352, 856)
        c = picture.draw
        box(c, 12, 8, 328, 840, 26)
        fill(c, down(8, 840, 0x30353D, 0x1C1F24, 0x141619))
        box(c, 12, 8, 328, 840, 26)
        c.clip()
        c.rectangle(0, 0, 352, 856)
        fill(c, glow(176, 380, 420, (0, BUTTONS[color][1], 0.55), (1, BUTTONS[color][1], 0)))
        fan(picture, names) if names else (sparks if name == "Celebrations" else cloth)(picture)
        badge(picture, sign, BUTTONS[color])
        c.reset_clip()
        rim(c, 12, 8, 328, 840, 26, 4, GOLD_RIM)
        picture.save(ATLAS + "graphicShopDivider" + name)


def small():
    for name, side in (("arrowPrev", 1), ("arrowNext", -1)):
        picture = Picture(46, 90)
        c = picture.draw
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        for x in (15, -15, 15):
            c.line_to(23 + side * x, 45 + (36 if c.has_current_point() and x > 0 else 0 if x < 0 else -36))
        c.set_line_width(9)
        c.set_source_rgb(1, 1, 1)
        c.stroke()
        picture.save(ATLAS + name)
    for name, stops in (("buttonBuy", BUTTONS["blue"]), ("buttonBuyGold", BUTTONS["warm"])):
        picture = Picture(102, 117)
        face(picture.draw, 1, 1, 100, 115, 22, stops)
        picture.save(SHOP + name)
    for name, chosen in (("buttonSelectCue", False), ("buttonSelectedCue", True)):
        picture = Picture(460, 116)
        c = picture.draw
        face(c, 1, 1, 458, 114, 20, BUTTONS["go"] if chosen else BUTTONS["blue"])
        box(c, 27, 32, 52, 52, 11)
        fill(c, down(32, 52, 0x0A1A38, 0x14305E) if not chosen else down(32, 52, 0xFFFFFF, 0xDCEBD0))
        box(c, 27, 32, 52, 52, 11)
        c.set_source_rgba(1, 1, 1, 0.8)
        c.set_line_width(4)
        c.stroke()
        if chosen:
            c.set_line_cap(cairo.LINE_CAP_ROUND)
            c.set_line_join(cairo.LINE_JOIN_ROUND)
            for x, y in ((38, 58), (50, 71), (74, 38)):
                c.line_to(x, y)
            c.set_line_width(11)
            c.set_source_rgb(*rgb(0x2A7D05))
            c.stroke()
        picture.save(SHOP + name)


def locked():
    picture = Picture(284, 284)
    c = picture.draw
    marks.level_star(c, 142, 138, 132, False)
    c.set_line_width(15)
    c.arc(142, 122, 25, math.pi, 0)
    c.line_to(167, 142)
    c.move_to(117, 122)
    c.line_to(117, 142)
    c.set_source_rgb(*rgb(0x6A4400))
    c.stroke()
    box(c, 104, 136, 76, 58, 10)
    fill(c, 0x6A4400)
    box(c, 92, 236, 100, 46, 12)
    fill(c, down(236, 46, 0xFFFFFF, 0xE4E8F0))
    picture.save(SHOP + "productLockedBadge")


def page(path, w, h, title=None, density=1, band=0, r=16):
    """A dark window with one light line; `band` is the height of its title bar."""
    picture = Picture(w, h, density)
    c = picture.draw
    box(c, 0.5, 0.5, w - 1, h - 1, r)
    fill(c, 0x050506)
    box(c, 2, 2, w - 4, h - 4, r - 1.5)
    fill(c, down(0, h, 0x232529, 0x181819))
    if band:
        c.save()
        box(c, 2, 2, w - 4, h - 4, r - 1.5)
        c.clip()
        c.rectangle(0, 0, w, band)
        fill(c, 0x141417)
        c.rectangle(0, band, w, 1.5)
        fill(c, 0x33393B)
        c.restore()
    box(c, 2.6, 2.6, w - 5.2, h - 5.2, r - 2)
    c.set_source_rgba(*rgb(0x7C868E), 0.5)
    c.set_line_width(1.4)
    c.stroke()
    if title:
        text(c, title, w / 2, band / 2, 30, 0xF4F7FF)
    if path:
        picture.save(path)
    return picture


def profile(words):
    """The title's middle is 447 above the page's, the strip of tabs 377 above it."""
    picture = page(None, 1106, 951, None, 1, 57)
    c = picture.draw
    text(c, words["profile"], 553, 951 / 2 - 447, 31, 0xF4F7FF)
    c.rectangle(3, 58, 1100, 81)
    fill(c, down(58, 81, 0x1E2126, 0x191B1F))
    c.rectangle(3, 139, 1100, 1.5)
    fill(c, 0x33393B)
    picture.save(COMMON + "My profile 1")

    ledger = Picture(1106, 822)
    c = ledger.draw
    c.rectangle(0, 0, 1106, 822)
    fill(c, 0x181819)
    for i in range(20):  # lines 37 apart, the first with its middle at 50
        box(c, 22, 50 + 37 * i - 17, 1062, 34, 5)
        fill(c, (0x24272B, 0x1E2023)[i % 2])
    for x in (553 - 415, 553 - 268, 553 + 268):
        c.rectangle(x, 33, 1.5, 737)
        fill(c, 0x33393B)
    ledger.save(COMMON + "Transactions")


def labelled(path, w, h, word, stops, r=12):
    """`w` and `h` as they appear; the file holds twice as many."""
    picture = Picture(w * 2, h * 2)
    face(picture.draw, 1, 1, w * 2 - 2, h * 2 - 2, r * 2, stops)
    if word:
        text(picture.draw, word, w, h, min(h * 0.95, w * 3.2 / len(word)), 0xFFFFFF)
    picture.save(COMMON + path)


def avatars(words):
    picture = page(None, 1106, 536)
    c = picture.draw
    box(c, 28, 20, 427, 497, 14)
    fill(c, glow(241, 220, 360, (0, 0x3E74B8, 1), (1, 0x152F66, 1)))
    rim(c, 28, 20, 427, 497, 14, 2.4, GOLD_RIM)
    picture.save(COMMON + "Editing Panel")
    page(COMMON + "Shop Page", 1171, 928, None, 1, 70)
    page(COMMON + "Buying & Selling confirmation page", 771, 353, None, 1, 52)
    blue, dark = BUTTONS["blue"], (0x4A505A, 0x2A2E35, 0x17191D)
    labelled("Editing accessorize Button Selected", 237, 38, words["accessories"], blue)
    for name in ("Select", "Edit", "Shop"):
        labelled(name + " avatar button", 138, 40, words[name.lower()], blue)
    labelled("Save_avatar_button_highlighted__pressed", 119, 44, words["save"], BUTTONS["go"])
    labelled("Avatars Button Selected", 272, 51, words["avatars"], blue)
    labelled("Cues_Purchased Button", 177, 52, None, dark)
    labelled("Cues_Purchased Button_Pressed", 177, 52, None, blue)

    strip = Picture(309, 8, 2)
    box(strip.draw, 0, 0, 309, 8, 4)
    fill(strip.draw, down(0, 8, 0x0A0C10, 0x4A5058))
    strip.save(COMMON + "Resizing and Rotating Bar")
    knob = Picture(36, 36)
    marks.button_disc(knob.draw, 18, 18, 17, BUTTONS["blue"])
    knob.save(COMMON + "Triangle")

    arrow = Picture(142, 138)
    c = arrow.draw
    face(c, 2, 2, 138, 134, 30, blue)
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    for x, y in ((58, 37), (90, 69), (58, 101)):
        c.line_to(x, y)
    c.set_line_width(17)
    c.set_source_rgb(1, 1, 1)
    c.stroke()
    arrow.save(COMMON + "Scroll  level")

    card = Picture(246, 300)  # light: the game tints it
    box(card.draw, 0, 0, 246, 300, 16)
    fill(card.draw, down(0, 300, 0xFFFFFF, 0xC8CCD2))
    card.save(COMMON + "Square")
    frame = Picture(249, 306)
    rim(frame.draw, 1, 1, 247, 304, 17, 4, (0xE8ECF2, 0x5A626C, 0xA8B0BA))
    frame.save(COMMON + "modelViewInfoCue_T_B")


def main():
    words = WORDS[sys.argv[1] if len(sys.argv) > 1 else "en"]
    dividers()
    small()
    locked()
    profile(words)
    avatars(words)


if __name__ == "__main__":
    main()
