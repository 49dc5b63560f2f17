"""What the home at a desk is drawn with: its ground, round arrows, the signs on its keys.

    /usr/bin/python3 art/ui/desk_home.py
"""

import math

import cairo
import numpy as np
from PIL import Image, ImageFilter

import marks
from home import cue
from paint import ASSETS, Picture, box, down, face, fill, rgb, rim, save_photo, text
from style import BUTTONS, GOLD_RIM

FOLDER = "DeskHome/"
WIDTH, HEIGHT = 1920, 1080


def hall():
    """The sign-in's room, so far out of focus that only its lamps are left."""
    with Image.open(f"{ASSETS}/VantrelGlobalLogin/Login Page Background.jpg") as room:
        room = room.convert("RGB").resize((WIDTH * room.width // 2400, HEIGHT * room.height // 1080))
    left = (room.width - WIDTH) // 2
    return room.crop((left, 0, left + WIDTH, HEIGHT)).filter(ImageFilter.GaussianBlur(16))


def ground():
    """Night blue with a lighter pool behind the cards. The noise keeps the long gradients free of steps."""
    far = np.asarray(hall()).astype(np.float32) / 255
    grey = (far @ np.array([0.3, 0.59, 0.11], np.float32))[..., None]
    y, x = np.mgrid[0:HEIGHT, 0:WIDTH].astype(np.float32)
    u, v = x / WIDTH, y / HEIGHT
    top, low, pool = (np.array(rgb(c), np.float32) for c in (0x0E2044, 0x143460, 0x2C62B4))
    out = top + (low - top) * v[..., None]
    light = np.exp(-(((u - 0.5) / 0.40) ** 2 + ((v - 0.43) / 0.46) ** 2))[..., None]
    out += (pool - out) * light * 0.78
    near = (1 - np.clip((v - 0.26) / 0.34, 0, 1) ** 0.8)[..., None]
    night = np.array([0.55, 0.80, 1.35], np.float32)
    room = out * (0.62 + 0.95 * grey) + (far * 0.30 + grey * night * 0.12) * 0.55
    out = out * 0.94 * (1 - near) + room * near
    lamps(out, x, y)
    edge = np.clip(np.hypot((u - 0.5) / 0.66, (v - 0.46) / 0.82), 0, 1.3)
    out *= (1 - 0.60 * np.clip((edge - 0.42) / 0.85, 0, 1) ** 1.5)[..., None]
    out += np.random.default_rng(5).normal(0, 1.0 / 255, (HEIGHT, WIDTH, 1))
    save_photo(Image.fromarray((out.clip(0, 1) * 255).round().astype(np.uint8)), FOLDER + "Ground", 90)


def lamps(out, x, y):
    """Soft discs at both sides, as a lens makes them of distant lights."""
    random = np.random.default_rng(11)
    tones = ((1.0, 0.66, 0.34), (0.45, 0.70, 1.0), (0.70, 0.84, 1.0))
    for i in range(46):
        cx = random.beta(1.1, 1.7) * 620
        cx = cx if i % 2 else WIDTH - cx
        cy, r = 40 + random.random() ** 1.3 * 900, random.uniform(10, 44)
        tone = np.array(tones[random.choice(3, p=(0.34, 0.4, 0.26))], np.float32)
        part = np.s_[
            int(max(cy - r - 3, 0)) : int(min(cy + r + 3, HEIGHT)), int(max(cx - r - 3, 0)) : int(min(cx + r + 3, WIDTH))
        ]
        away = np.hypot(x[part] - cx, y[part] - cy)
        disc = np.clip((r - away) / 2.5, 0, 1) * (0.72 + 0.5 * np.clip(away / r, 0, 1) ** 5)
        out[part] += disc[..., None] * tone * random.uniform(0.02, 0.085)


def league_room():
    """The hall of lights, its upper part dark behind the title, and the cups to be won."""
    w, h = 1080, 720
    with Image.open(f"{ASSETS}/VRXMobileApkTour16V355052/nineBallHall_MenuImage.jpg") as room:
        cut = room.width * h / w
        room = room.crop((0, round((room.height - cut) / 2), room.width, round((room.height + cut) / 2)))
        light = np.asarray(room.convert("RGB").resize((w, h), Image.LANCZOS)).astype(np.float32)
    y = np.linspace(0, 1, h)[:, None, None]
    light *= 0.10 + 1.05 * np.clip((y - 0.15) / 0.20, 0, 1)
    light += np.exp(-(((y - 0.12) / 0.13) ** 2)) * np.array([14, 26, 62])
    picture = Image.fromarray(light.clip(0, 255).astype(np.uint8)).convert("RGBA")
    for name, x, height, floor in (
        ("magic9-emblem", 82, 125, 645),
        ("majestic8-emblem", 328, 125, 645),
        ("royal8-emblem-hd", 205, 258, 680),
    ):
        with Image.open(f"{ASSETS}/RariviZavevivarav/{name}.png") as cup:
            cup = cup.convert("RGBA").crop(cup.convert("RGBA").getbbox())
            cup = cup.resize((round(cup.width * height / cup.height), height), Image.LANCZOS)
        below = Image.new("RGBA", picture.size)
        below.paste((0, 0, 0, 150), (x - cup.width // 2, floor - height + 12), cup.getchannel("A"))
        picture.alpha_composite(below.filter(ImageFilter.GaussianBlur(12)))
        picture.alpha_composite(cup, (x - cup.width // 2, floor - height))
    save_photo(picture.convert("RGB"), FOLDER + "League", 90)


def arrow():
    """Points to the right; the game turns it round."""
    picture = Picture(76, 76, 2)
    c = picture.draw
    c.arc(38, 38, 37.5, 0, math.tau)
    c.set_source_rgba(0.015, 0.018, 0.025, 0.92)
    c.fill()
    c.arc(38, 38, 36.6, 0, math.tau)
    c.set_source(down(0, 76, (0, 0xBFD8FF, 0.9), (0.4, 0x7AA8EC, 0.35), (1, 0x7AA8EC, 0.2)))
    c.set_line_width(1.8)
    c.stroke()
    for place in ((55, 38), (27, 20), (27, 56)):
        c.line_to(*place)
    c.close_path()
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_width(4)
    c.set_source_rgb(1, 1, 1)
    c.stroke_preserve()
    c.fill()
    picture.save(FOLDER + "Arrow")


def pill():
    """Behind a balance, stretched to any width."""
    picture = Picture(92, 46, 2)
    c = picture.draw
    box(c, 0, 0, 92, 46, 23)
    fill(c, down(0, 46, 0x081226, 0x112650, 0x17325E))
    box(c, 0.6, 0.6, 90.8, 44.8, 22.4)
    c.set_source(down(0, 46, (0, 0x000000, 0.75), (0.5, 0x4A7AC0, 0.25), (1, 0x8FBCF4, 0.85)))
    c.set_line_width(1.2)
    c.stroke()
    picture.save(FOLDER + "Pill", border=[24, 22, 24, 22])


def silver_ring():
    picture = Picture(86, 86, 2)
    c = picture.draw
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    c.arc(43, 43, 43, 0, math.tau)
    c.new_sub_path()
    c.arc(43, 43, 37.4, 0, math.tau)
    fill(c, down(0, 86, 0xFFFFFF, 0xB8C4D4, 0x5A6678, 0xC8D2E0))
    for r in (42.5, 37.8):
        c.arc(43, 43, r, 0, math.tau)
        c.set_line_width(1)
        c.set_source_rgba(0.04, 0.07, 0.12, 0.6)
        c.stroke()
    picture.save(FOLDER + "Silver Ring")


def cues(c):
    for k in range(3):
        cue(c, 9 + 6 * k, -13 + 3 * k, -16 + 6 * k, 11 + 1.5 * k, 4.6)


def coins(c):
    for x, y in ((-9, -7), (9, 7)):
        marks.chip(c, x, y, 9, "")
    marks.chip(c, 0, 0, 13, "C")


def invite(c):
    c.arc(-3, -6, 6.5, 0, math.tau)
    fill(c, 0xFFFFFF)
    c.arc(-3, 14, 12, math.pi, 0)
    c.close_path()
    fill(c, 0xFFFFFF)
    c.arc(10, 8, 7, 0, math.tau)
    fill(c, 0x3E9A10)
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(2.4)
    for x0, y0, x1, y1 in ((6.4, 8, 13.6, 8), (10, 4.4, 10, 11.6)):
        c.move_to(x0, y0)
        c.line_to(x1, y1)
        c.stroke()


def sevens(c):
    box(c, -15, -11, 30, 22, 4)
    fill(c, down(-11, 22, 0xFFF0B0, 0xB07A1A))
    for k in range(3):
        box(c, -13 + k * 9, -9, 8, 18, 1.5)
        fill(c, 0xFFFFFF)
        text(c, "7", -9 + k * 9, 0, 15, 0xD4202A)


TILES = {
    "Shop": (cues, (0x72C23A, 0x2E8A10, 0x0F6B11)),
    "Free Coins": (coins, (0xFFC640, 0xF08A00, 0xC05A00)),
    "Invite": (invite, (0x40C8F4, 0x128CC8, 0x0464A0)),
    "Slots": (sevens, (0xF4D470, 0xD49A24, 0x9A6A0C)),
}


def tiles():
    """At the left end of the keys above the rooms."""
    for name, (draw, stops) in TILES.items():
        picture = Picture(46, 34, 2)
        c = picture.draw
        box(c, 0, 0, 46, 34, 9)
        c.clip()
        face(c, 0, 0, 46, 34, 9, stops, False)
        c.translate(23, 17)
        draw(c)
        picture.save(FOLDER + name)


def friends(c):
    for x, size, alpha in ((-10.5, 0.82, 0.72), (7, 1.0, 1.0)):
        c.set_source_rgba(1, 1, 1, alpha)
        c.arc(25 + x, 25 - 7.5 * size, 6.8 * size, 0, math.tau)
        c.fill()
        c.arc(25 + x, 39.5, 12.5 * size, math.pi, 0)
        c.close_path()
        c.fill()


def podium(c):
    c.set_source_rgb(1, 1, 1)
    for x, h in ((2, 18), (18, 31), (34, 13)):
        box(c, x, 46 - h, 14, h, 3)
        c.fill()
    marks.soft_star(c, 25, 6.5, 7.5)
    c.fill()


def world(c):
    c.set_source_rgb(1, 1, 1)
    c.set_line_width(3.2)
    c.arc(25, 25, 21, 0, math.tau)
    c.stroke()
    c.save()
    c.translate(25, 25)
    c.scale(0.46, 1)
    c.arc(0, 0, 21, 0, math.tau)
    c.restore()
    c.stroke()
    for x0, y0, x1, y1 in ((25, 4, 25, 46), (4, 25, 46, 25)):
        c.move_to(x0, y0)
        c.line_to(x1, y1)
    c.stroke()


def note(c):
    c.set_source_rgb(1, 1, 1)
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    for x, y in ((14, 38), (37, 33)):
        c.save()
        c.translate(x, y)
        c.rotate(-0.35)
        c.scale(7.5, 5.5)
        c.arc(0, 0, 1, 0, math.tau)
        c.restore()
        c.fill()
    c.set_line_width(4.5)
    for place in ((21, 36), (21, 12), (44, 7), (44, 31)):
        c.line_to(*place)
    c.stroke()
    c.move_to(21, 17)
    c.line_to(44, 12)
    c.stroke()


def speaker(c):
    c.set_source_rgb(1, 1, 1)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    for place in ((5, 19), (13.5, 19), (24, 10), (24, 40), (13.5, 31), (5, 31)):
        c.line_to(*place)
    c.close_path()
    c.set_line_width(2.5)
    c.fill_preserve()
    c.stroke()
    c.set_line_width(4)
    for r in (8, 16):
        c.new_sub_path()
        c.arc(26, 25, r, -0.8, 0.8)
        c.stroke()


def signs():
    drawn = {"Friends": friends, "Podium": podium, "World": world, "Music": note, "Sounds": speaker}
    for name, draw in drawn.items():
        picture = Picture(50, 50, 2)
        draw(picture.draw)
        picture.save(FOLDER + name)


def popup(name, title, draw):
    """A page of the lobby, as one picture."""
    picture = Picture(1459, 1078)
    c = picture.draw
    face(c, 4, 4, 1451, 1070, 40, (0x2A5298, 0x163266, 0x0C1C3C))
    rim(c, 4, 4, 1451, 1070, 40, 5, GOLD_RIM)
    text(c, title, 730, 78, 64)
    c.rectangle(60, 140, 1339, 3)
    c.set_source_rgba(0.85, 0.66, 0.31, 0.8)
    c.fill()
    draw(picture)
    picture.save("PoolUI/LobbyPopups/" + name)


def profile(picture):
    c = picture.draw
    with Image.open(f"{ASSETS}/Select/Male/Adam.png") as portrait:
        picture.paste(portrait.convert("RGBA").resize((420, 420), Image.LANCZOS), 110, 220)
    rim(c, 106, 216, 428, 428, 18, 6, GOLD_RIM)
    for i, (mark, words) in enumerate(((marks.rosette, "Winner points"), (marks.chip, "Coins"), (marks.gold, "Gold"))):
        y = 290 + 140 * i
        box(c, 610, y - 52, 740, 104, 26)
        c.set_source_rgba(0.02, 0.05, 0.12, 0.6)
        c.fill()
        mark(c, 676, y, 38)
        text(c, words, 750, y, 46, align=0)
    for i in range(5):
        marks.level_star(c, 300 + 215 * i, 830, 80)


def add_gold(picture):
    c = picture.draw
    for i, (amount, price) in enumerate((("100", "1"), ("550", "5"), ("1,200", "10"))):
        x = 270 + 460 * i
        face(c, x - 200, 200, 400, 780, 30, (0x35507E, 0x1D335C, 0x122344))
        for k in range(3 + 3 * i):
            marks.gold(c, x + (k % 3 - 1) * 92, 560 - 74 * (k // 3), 62)
        text(c, amount, x, 720, 70, 0xFFD84A)
        face(c, x - 150, 840, 300, 96, 24, BUTTONS["go"])
        text(c, price + " $", x, 888, 48)


if __name__ == "__main__":
    ground()
    league_room()
    arrow()
    pill()
    silver_ring()
    tiles()
    signs()
    popup("ProfilePopup", "My Profile", profile)
    popup("AddGoldPopup", "Add gold", add_gold)
