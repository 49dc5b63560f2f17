"""The three slot machines: pages, reels, buttons and cards. Their symbols are in slot_symbols.py.

    /usr/bin/python3 art/ui/slots.py
"""

import math
import os

import cairo
from PIL import Image

import slot_symbols
from paint import Picture, box, down, face, fill, glow, mix, rim, text
from style import BUTTONS, GOLD_RIM

TOUR = "SlotsGoldenWheel/OriginalTour/"

# Ground from top to bottom, the glow behind the reels, cabinet, and the light of its lamps.
MACHINES = {
    "Slots": ((0x1D5AB4, 0x123A80, 0x081C44), 0x6EB4FF, (0x3A82E0, 0x1A4CA0, 0x0E2E6A), 0xFFF2C0),
    "GoldenSlots": ((0xC8783A, 0x7A3A18, 0x2E1208), 0xFFD080, (0x9A5A2C, 0x5E3014, 0x341808), 0xFFD860),
    "SuperSlots": ((0x5A1E86, 0x2E0E52, 0x120424), 0xF080E0, (0x6A2AA0, 0x3A1466, 0x1E0838), 0xFFB8F0),
}


# The stage is 1364 x 768 units; long screens show more to both sides.
STAGE, PAGE = 1364, 1820


def page(name, stops, light, cabinet, lamp):
    """Drawn in units of the stage; the reels stand at the middle and 337 to both sides."""
    picture = Picture(PAGE * 3 // 2, 1152)
    c = picture.draw
    c.scale(1.5, 1.5)
    c.translate((PAGE - STAGE) / 2, 0)
    left = (STAGE - PAGE) / 2
    c.rectangle(left, 0, PAGE, 768)
    fill(c, down(0, 768, *stops))
    for i in range(28):
        a = i * math.pi / 14
        c.move_to(682, 362)
        c.arc(682, 362, 1100, a, a + math.pi / 28)
        c.close_path()
        c.set_source_rgba(1, 1, 1, 0.05)
        c.fill()
    c.rectangle(left, 0, PAGE, 768)
    fill(c, glow(682, 340, 860, (0, light, 0.45), (1, light, 0)))
    box(c, 142, 84, 1080, 546, 40)
    c.set_source_rgba(0, 0, 0, 0.45)
    c.set_line_width(22)
    c.stroke()
    box(c, 142, 84, 1080, 546, 40)
    fill(c, down(84, 546, *cabinet))
    rim(c, 142, 84, 1080, 546, 40, 9, GOLD_RIM)
    for x in (170, 1194):
        for i in range(13):
            y = 126 + i * 38.5
            c.arc(x, y, 8, 0, 7)
            fill(
                c,
                glow(x, y, 8.2, (0, 0xFFFFFF, 1), (0.5, lamp, 1), (1, mix(lamp, 0x6A3A00, 0.6), 1))
                if i % 2
                else mix(lamp, 0x3A1E00, 0.55),
            )
    for x in (-336.5, -1.5, 333.5):
        box(c, 682 + x - 152, 362 - 256, 304, 512, 16)
        fill(c, 0x07080C)
        rim(c, 682 + x - 150, 362 - 254, 300, 508, 15, 6, GOLD_RIM)
    c.rectangle(left, 640, PAGE, 128)
    fill(c, down(640, 128, mix(cabinet[1], 0, 0.25), mix(cabinet[2], 0, 0.5)))
    c.rectangle(left, 640, PAGE, 3)
    fill(c, 0xE3B95A)
    picture.save(TOUR + f"background{name}Overlay")


def reel(name, stops):
    picture = Picture(420, 747)
    c = picture.draw
    box(c, 0, 0, 420, 747, 16)
    fill(c, down(0, 747, *stops))
    for y in (249, 498):
        c.rectangle(0, y - 1, 420, 2)
        c.set_source_rgba(0, 0, 0, 0.10)
        c.fill()
    across = cairo.LinearGradient(0, 0, 420, 0)
    for at, alpha in ((0, 0.22), (0.08, 0), (0.92, 0), (1, 0.22)):
        across.add_color_stop_rgba(at, 0, 0, 0, alpha)
    box(c, 0, 0, 420, 747, 16)
    fill(c, across)
    picture.save(TOUR + name)


def plate(name, w, h, stops, r, draw=None, metal=True):
    picture = Picture(w, h)
    face(picture.draw, 2, 2, w - 4, h - 4, r, stops)
    if metal:
        rim(picture.draw, 2, 2, w - 4, h - 4, r, 4, GOLD_RIM)
    if draw:
        draw(picture.draw)
    picture.save(TOUR + name)


def buttons():
    def back(c):
        c.set_line_width(26)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        for x, y in ((214, 84), (154, 144), (214, 204)):
            c.line_to(x, y)
        c.set_source_rgb(1, 1, 1)
        c.stroke()

    plate("gameMenuBackLeft", 372, 288, (0x4A505A, 0x22262C, 0x121417), 60, back)
    for name, stops in (("buttonSlots", BUTTONS["blue"]), ("buttonGoldenSlots", BUTTONS["warm"])):
        plate(name + "Help", 160, 64, stops, 20, lambda c: text(c, "?", 80, 33, 46, 0xFFFFFF, "Roboto Black", False))
        for sign, both in (("Minus", False), ("Plus", True)):

            def draw(c, both=both):
                c.set_source_rgb(1, 1, 1)
                box(c, 36, 88, 68, 18, 9)
                if both:
                    box(c, 61, 63, 18, 68, 9)
                c.fill()

            plate(f"{name}Bet{sign}", 140, 194, stops, 30, draw)
    plate("slotsBlueBlackField", 446, 160, (0x0A1430, 0x060C1E, 0x0C1A3C), 26)
    plate("goldenSlotsGoldBrownField", 446, 160, (0x2E1608, 0x1A0C04, 0x3A1E0C), 26)
    plate("buttonSlotsGreen", 256, 98, BUTTONS["go"], 22, metal=False)


def popups():
    for name, stops in (
        ("backgroundSlotsPopups", MACHINES["Slots"][0]),
        ("backgroundSuperSlotsPopups", MACHINES["SuperSlots"][0]),
    ):
        picture = Picture(930, 930)
        c = picture.draw
        box(c, 3, 3, 924, 924, 44)
        fill(c, down(0, 930, *stops))
        rim(c, 3, 3, 924, 924, 44, 9, GOLD_RIM)
        picture.save(TOUR + name)


def symbol(name, height):
    image = Image.open(os.path.join(slot_symbols.FOLDER, name + ".png"))
    return image.resize((round(image.width * height / image.height), height), Image.LANCZOS)


def tables_and_cards():
    for names, table, card, machine in (
        (slot_symbols.CLASSIC, "slotsPaytable", "minigamesSlots", "Slots"),
        (slot_symbols.WESTERN, "goldenSlotsPaytable", "minigamesGoldenSlots", "GoldenSlots"),
        (slot_symbols.LUXURY, "superSlotsPaytable", "minigamesSuperSlots", "SuperSlots"),
    ):
        picture = Picture(450, 900)
        for i, name in enumerate(names):
            small = symbol(name, 96)
            picture.paste(small, 225 - small.width / 2, i * 100 + 2)
        picture.save(TOUR + table)

        stops, light, cabinet, _ = MACHINES[machine]
        picture = Picture(350, 752)
        c = picture.draw
        box(c, 3, 3, 344, 746, 34)
        c.clip()
        c.rectangle(0, 0, 350, 752)
        fill(c, down(0, 752, *stops))
        c.rectangle(0, 0, 350, 752)
        fill(c, glow(175, 270, 330, (0, light, 0.75), (1, light, 0)))
        for row, name in enumerate(names[:3]):
            box(c, 45, 52 + row * 160, 260, 146, 18)
            fill(c, down(52 + row * 160, 146, 0xFFFFFF, 0xD8DEE8))
            rim(c, 45, 52 + row * 160, 260, 146, 18, 4, GOLD_RIM)
            large = symbol(name, 134)
            picture.paste(large, 175 - large.width / 2, 58 + row * 160)
        box(c, 20, 560, 310, 150, 22)
        c.set_source_rgba(0, 0, 0, 0.45)
        c.fill()
        c.reset_clip()
        rim(c, 3, 3, 344, 746, 34, 7, GOLD_RIM)
        picture.save(TOUR + card)


def main():
    slot_symbols.main()
    for name, looks in MACHINES.items():
        page(name, *looks)
    reel("slotsReelFrame", (0xD4DAE6, 0xFFFFFF, 0xD4DAE6))
    reel("goldenSlotsReelFrame", (0xE0C48A, 0xFFF2D0, 0xE0C48A))
    buttons()
    popups()
    tables_and_cards()


if __name__ == "__main__":
    main()
