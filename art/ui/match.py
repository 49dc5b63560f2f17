"""What stands around the table in a match: controls, aim guide, names and faces, trays, buttons.

    /usr/bin/python3 art/ui/match.py
"""

import math

import cairo
import numpy as np
from PIL import Image, ImageFilter

from paint import Picture, box, down, fill, glow, gloss, mix, rgb, rim, save, shadow, sphere, text
from style import BALLS, BUTTONS, GOLD_RIM, SNOOKER

STEEL = (0x5C6470, 0x2C3138, 0x474E58)
CONTROLS, WHEEL, COMMON = "VRXMobileControlProV122568/", "VRXMobileRightFineAimV1225619/", "vantrelglobal/Texture2D/"
STATUS, HUD = "VRXMobileClassicStatusV357/", "VRXMatchHudClassicV1/"


def frame(picture, x, y, w, h, r, hole, hole_radius):
    """A steel body with a gold rim around an opening; `hole` is (x, y, w, h)."""
    c = picture.draw

    def body(d):
        d.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
        box(d, x, y, w, h, r)
        box(d, *hole, hole_radius)

    shadow(picture, lambda d: box(d, x, y, w, h, r), dy=0, soft=8, alpha=0.5)
    c.save()
    c.set_operator(cairo.OPERATOR_CLEAR)
    box(c, *hole, hole_radius)
    c.fill()
    c.restore()
    c.save()
    body(c)
    fill(c, down(y, h, *STEEL))
    c.restore()
    rim(c, x, y, w, h, r, 3.4, GOLD_RIM)
    hx, hy, hw, hh = hole
    rim(c, hx - 2.4, hy - 2.4, hw + 4.8, hh + 4.8, hole_radius + 2.4, 2.4, (0x10141A, 0x3A4049, 0x8A93A0))


# --- power bar: all pictures lie on their side, the right end becomes the top

def power_bar():
    w, h = 624, 112
    picture = Picture(w, h)
    hole = (40, 24, 556, 64)  # the left end is the foot, the spin button covers it
    frame(picture, 12, 4, w - 18, h - 8, 34, hole, 26)
    c = picture.draw
    for i in range(1, 10):  # a scale along both edges
        x = 40 + 556 * i / 10
        for y0, y1 in ((26, 26 + (9 if i % 5 else 15)), (86, 86 - (9 if i % 5 else 15))):
            c.move_to(x, y0)
            c.line_to(x, y1)
        c.set_source_rgba(1, 1, 1, 0.30 if i % 5 else 0.55)
        c.set_line_width(2)
        c.stroke()
    box(c, 44, 27, 548, 20, 10)  # glass
    c.set_source(down(27, 20, (0, 0xFFFFFF, 0.20), (1, 0xFFFFFF, 0.02)))
    c.fill()
    picture.save(CONTROLS + "mob_powerBar")


def power_fill():
    w, h = 576, 68
    picture = Picture(w, h)
    c = picture.draw
    box(c, 0, 0, w, h, 28)
    hot = cairo.LinearGradient(0, 0, w, 0)
    for place, color in ((0, 0xFF2A1E), (0.25, 0xFF6A1C), (0.5, 0xFFC428), (0.75, 0x8ED23A), (1, 0x2FA35A)):
        hot.add_color_stop_rgb(place, *rgb(color))
    fill(c, hot)
    box(c, 0, 0, w, h, 28)
    c.set_source(down(0, h, (0, 0xFFFFFF, 0.30), (0.45, 0xFFFFFF, 0.04), (0.55, 0x000000, 0.06), (1, 0x000000, 0.42)))
    c.fill()
    picture.save(CONTROLS + "mob_powerActive")
    cover = Picture(w, h)
    box(cover.draw, 0, 0, w, h, 28)
    fill(cover.draw, down(0, h, 0x0A1420, 0x122536, 0x081019))
    cover.save(CONTROLS + "mob_powerBlur")


def spin_faces():
    for path, size, edge in ((CONTROLS + "mob_powerSpin", 256, 13), (COMMON + "Spin", 512, 16)):
        picture = Picture(size, size)
        middle = size / 2
        shadow(picture, lambda d: d.arc(middle, middle, middle - 6, 0, 7), dy=0, soft=6, alpha=0.5)
        picture.draw.arc(middle, middle, middle - 5, 0, 7)
        fill(picture.draw, down(5, size - 10, *GOLD_RIM))
        picture.draw.arc(middle, middle, middle - edge + 2, 0, 7)
        fill(picture.draw, 0x2A2016)
        inner = size - 2 * edge
        picture.paste(cue_ball(inner), edge, edge)
        c = picture.draw
        if size == 256:
            for turn in range(4):
                triangle(c, middle, middle, middle * 0.60, 13, turn * math.pi / 2, 0x8A8478, 0.75)
        else:
            for r in (0.34, 0.68):
                c.arc(middle, middle, inner / 2 * r, 0, 7)
                c.set_source_rgba(0.45, 0.42, 0.36, 0.35)
                c.set_line_width(2)
                c.stroke()
        picture.save(path)


def cue_ball(size):
    n = size * 2
    y, x = np.mgrid[0:n, 0:n].astype(np.float32)
    x, y = (x + 0.5) / n * 2 - 1, 1 - (y + 0.5) / n * 2
    r = np.sqrt(x * x + y * y)
    z = np.sqrt(np.clip(1 - r * r, 0, 1))
    light = np.clip(0.42 + 0.16 * y + 0.52 * z, 0, 1.04)
    light += np.exp(-((x * 0.9) ** 2 + (y - 0.62) ** 2) / 0.045) * 0.10
    out = np.array([0.985, 0.965, 0.92]) * light[..., None]
    alpha = np.clip((1 - r) * n / 2, 0, 1)
    data = np.concatenate([np.clip(out, 0, 1), alpha[..., None]], -1)
    return Image.fromarray((data * 255).astype(np.uint8), "RGBA").resize((size, size), Image.LANCZOS)


def triangle(c, cx, cy, distance, size, angle, color, alpha=1.0):
    """Points outwards, `distance` from the middle."""
    c.save()
    c.translate(cx, cy)
    c.rotate(angle)
    c.move_to(distance + size, 0)
    c.line_to(distance, -size * 0.62)
    c.line_to(distance, size * 0.62)
    c.close_path()
    c.set_source_rgba(*rgb(color), alpha)
    c.fill()
    c.restore()


def spin_marks():
    save(sphere(64, 0xE0252A, 1.15), COMMON + "Red dot")
    arrows = Picture(160, 156)
    for turn in range(4):
        triangle(arrows.draw, 80, 78, 44, 26, turn * math.pi / 2, 0x3A3A40, 0.8)
    arrows.save(COMMON + "Arrows")


# --- fine-aim wheel

def wheel():
    picture = Picture(216, 1086)
    hole = (58, 52, 140, 960)
    frame(picture, 6, 4, 204, 1078, 34, hole, 12)
    c = picture.draw
    c.move_to(56, 543)  # the pointer at the wheel's middle
    c.line_to(30, 528)
    c.line_to(30, 558)
    c.close_path()
    fill(c, down(528, 30, 0xFFE9A6, 0xC89A3A))
    box(c, *hole, 12)
    c.set_source(down(52, 960, (0, 0x000000, 0.92), (0.22, 0x000000, 0.25), (0.5, 0x000000, 0), (0.78, 0x000000, 0.25), (1, 0x000000, 0.92)))
    c.fill()
    picture.save(WHEEL + "powerbar-4")

    strip = Picture(144, 1038)
    count = 48
    step = 1038 / count
    for i in range(count):
        y = (i + 0.5) * step
        for offset, color, alpha, width in ((-3.5, 0xF7DD9A, 0.95, 3), (0, 0xA97C34, 1, 5), (4, 0x1A120A, 0.9, 4)):
            strip.draw.rectangle(4, y + offset - width / 2, 136, width)
            strip.draw.set_source_rgba(*rgb(color), alpha)
            strip.draw.fill()
    strip.save(WHEEL + "powerbar-5")

    backing = Picture(144, 1038)
    backing.draw.rectangle(0, 0, 144, 1038)
    fill(backing.draw, down(0, 1038, 0x080604, 0x3A2A18, 0x8A6A38, 0x3A2A18, 0x080604))
    across = cairo.LinearGradient(0, 0, 144, 0)
    for place, alpha in ((0, 0.7), (0.2, 0.1), (0.8, 0.1), (1, 0.7)):
        across.add_color_stop_rgba(place, 0, 0, 0, alpha)
    backing.draw.rectangle(0, 0, 144, 1038)
    backing.draw.set_source(across)
    backing.draw.fill()
    backing.save(WHEEL + "powerbar-52")


# --- aim guide: white shapes that the game tints

def aim_pieces():
    white = Image.new("RGBA", (4, 4), (255, 255, 255, 255))
    save(white, COMMON + "White1px")
    dash = Picture(1903, 4)
    for x in range(0, 1903, 29):
        dash.draw.rectangle(x, 0, 18, 4)
    fill(dash.draw, 0xFFFFFF)
    dash.save(COMMON + "Line-Test")

    ghost = Picture(256, 256)
    c = ghost.draw
    c.arc(128, 128, 120, 0, 7)
    c.set_source(glow(128, 128, 120, (0, 0xFFFFFF, 0.02), (0.7, 0xFFFFFF, 0.05), (1, 0xFFFFFF, 0.20)))
    c.fill()
    for width, alpha in ((15, 0.35), (9, 1)):
        c.arc(128, 128, 118, 0, 7)
        c.set_source_rgba(1, 1, 1, alpha)
        c.set_line_width(width)
        c.stroke()
    ghost.save(COMMON + "dotAim")

    for name in ("aimBig", "aimBigT"):
        y, x = np.mgrid[0:50, 0:167].astype(np.float32)
        along = np.clip(1 - x / 167, 0, 1) ** 1.4 * np.clip(x / 8, 0, 1)
        across = np.exp(-((y - 24.5) / (5 + 9 * x / 167)) ** 2)
        data = np.full((50, 167, 4), 255, np.uint8)
        data[..., 3] = (along * across * 235).astype(np.uint8)
        save(Image.fromarray(data, "RGBA"), COMMON + name)

    head = Picture(68, 84)
    c = head.draw
    c.move_to(66, 42)
    c.line_to(4, 4)
    c.curve_to(16, 26, 16, 58, 4, 80)
    c.close_path()
    fill(c, 0xFFFFFF)
    head.save(COMMON + "Triangle_0")

    ring = Picture(128, 128)
    ring.draw.arc(64, 64, 57, 0, 7)
    ring.draw.set_source_rgb(1, 1, 1)
    ring.draw.set_line_width(11)
    ring.draw.stroke()
    ring.save("Level12Rules/Foul_Red_circle")


def placement_arrows():
    for i in range(12):
        picture = Picture(256, 256)
        push = 7 * (0.5 - 0.5 * math.cos(2 * math.pi * i / 12))
        for turn in range(4):
            for offset, alpha in ((0, 0.95), (16, 0.45)):
                c = picture.draw
                c.save()
                c.translate(128, 128)
                c.rotate(turn * math.pi / 2)
                c.translate(70 + push + offset, 0)
                c.move_to(20, 0)
                c.line_to(-4, -22)
                c.line_to(4, 0)
                c.line_to(-4, 22)
                c.close_path()
                c.set_source_rgba(0, 0, 0, 0.4 * alpha)
                c.set_line_width(5)
                c.stroke_preserve()
                c.set_source_rgba(1, 1, 1, alpha)
                c.fill()
                c.restore()
        picture.save(f"Snooker/FoulArrows/Foul Arrows_{i:02d}")


def pocket_arrow():
    picture = Picture(420, 700)

    def shape(c):
        c.move_to(210, 561)
        for x, y in ((60, 380), (140, 380), (140, 140), (280, 140), (280, 380), (360, 380)):
            c.line_to(x, y)
        c.close_path()

    shadow(picture, shape, dy=10, soft=26, alpha=0.7)
    c = picture.draw
    shape(c)
    fill(c, down(140, 421, 0xFFE27A, 0xFFB400, 0xF08A00))
    shape(c)
    c.set_line_width(12)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    fill_line = down(140, 421, 0xFFFBE8, 0xFFE9A0)
    c.set_source(fill_line)
    c.stroke()
    picture.save(COMMON + "Selecting pocket animation ( Arrow)_00001")


# --- names, scores, faces

def status():
    plate = Picture(652, 124)
    shadow(plate, lambda d: box(d, 6, 4, 640, 112, 56), dy=2, soft=7, alpha=0.6)
    c = plate.draw
    box(c, 6, 4, 640, 112, 56)
    fill(c, down(4, 112, 0x6FB0F2, 0x3478D0, 0x1F57AE))
    gloss(c, 6, 4, 640, 112, 56, 0.20)
    rim(c, 6, 4, 640, 112, 56, 3.6, GOLD_RIM)
    plate.save(STATUS + "playerSelectionBackground")

    for name, color in (("redScoreCircle", 0xC81E26), ("goldScoreCircle", 0xF0B010)):
        save(score_ball(160, color), STATUS + name)
    for name, color in (("avatarBackground_blue", 0x3E74B8), ("avatarBackground_yellow", 0x6A4A8A)):
        disc = Picture(240, 240)
        disc.draw.arc(120, 120, 120, 0, 7)
        fill(disc.draw, glow(120, 90, 150, (0, mix(color, 0xFFFFFF, 0.35), 1), (1, color, 1)))
        disc.save(STATUS + name)
    for name, stops in (("avatarActiveBorderWhite", (0xFFFFFF, 0xE8ECF2, 0xFFFFFF)), ("avatarInactiveBorder", (0x8A94A2, 0x3A424E, 0x6A7480))):
        ring = Picture(240, 240)
        ring.draw.arc(120, 120, 119, 0, 7)
        fill(ring.draw, down(0, 240, *stops))
        ring.save(STATUS + name)


def score_ball(size, color):
    """A ball with a pale field for the number that the game writes."""
    ball = Picture(size, size)
    ball.paste(sphere(size, color, 1.05))
    c = ball.draw
    c.arc(size / 2, size / 2, size * 0.285, 0, 7)
    fill(c, glow(size / 2, size * 0.42, size * 0.36, (0, 0xFFFDF4, 1), (1, 0xD8CDB0, 1)))
    return ball.image()


def score_balls():
    """A side's last ball, with a pale field for the count: pool balls by number, snooker balls by value."""
    for number in range(1, 16):
        ball = score_ball(160, BALLS[number if number <= 8 else number - 8])
        if number > 8:
            ball = with_caps(ball)
        save(ball, f"{STATUS}Ball_{number:02d}")
    for value, name in enumerate(("Red", "Yellow", "Green", "Brown", "Blue", "Pink", "Black"), 1):
        save(score_ball(160, mix(SNOOKER[name], 0xFFFFFF, 0.06)), f"{STATUS}Snooker_{value}")


def with_caps(ball):
    """White above and below a striped ball's band."""
    white = sphere(160, 0xF2EEE2, 1.0)
    mask = Image.new("L", (160, 160), 0)
    for y in range(160):
        if abs(y - 79.5) > 44 + 4:
            mask.paste(255, (0, y, 160, y + 1))
    return Image.composite(white, ball, mask)


def default_faces():
    """Two friendly balls, for players without a picture of their own."""
    for name, size, color in (("avatar8ball_blue", 256, 0x2F74D8), ("avatar8ball_yellow", 416, 0xF3B41C)):
        picture = Picture(size, size)
        c = picture.draw
        c.rectangle(0, 0, size, size)
        fill(c, glow(size / 2, size * 0.4, size * 0.75, (0, mix(color, 0xFFFFFF, 0.55), 1), (1, mix(color, 0x000000, 0.45), 1)))
        ball = int(size * 0.78)
        picture.paste(sphere(ball, color, 1.08), (size - ball) // 2, int(size * 0.15))
        u, mid = size / 256, size / 2
        for side in (-1, 1):
            c.save()
            c.translate(mid + side * 31 * u, 132 * u)
            c.scale(1, 1.25)
            c.arc(0, 0, 20 * u, 0, 7)
            fill(c, 0xFFFFFF)
            c.arc(side * -3 * u, 2 * u, 10.5 * u, 0, 7)
            fill(c, 0x1A2030)
            c.arc(side * -3 * u + 4 * u, -3 * u, 3.6 * u, 0, 7)
            fill(c, 0xFFFFFF)
            c.restore()
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.arc(mid, 160 * u, 30 * u, math.radians(25), math.radians(155))
        c.set_source_rgb(*rgb(0x2A1620))
        c.set_line_width(7 * u)
        c.stroke()
        picture.save(STATUS + name)


def hamburger():
    picture = plate(258, 196, (0x4A3F38, 0x2C2520, 0x1C1713), 30)
    c = picture.draw
    box(c, 5, 5, 248, 183, 30)
    c.set_source_rgba(*rgb(0x9C8A78), 0.8)
    c.set_line_width(5)
    c.stroke()
    for y in (58, 97, 136):
        box(c, 66, y - 7, 126, 14, 7)
        fill(c, 0xFFFFFF)
    picture.save("VRXMatchHudClassicV1/Menu")


def unseen_placeholders():
    for name, size in (("MatchSummaryBar", (240, 34)), ("CoinIcon", (40, 40)), ("WinnerCoinPanel", (150, 88))):
        picture = Picture(*size)
        box(picture.draw, 0, 0, *size, 8)
        fill(picture.draw, 0x1C3256)
        picture.save("OriginalVideoUI/TurnHud/" + name)


# --- trays: lying tubes, entrance at the left; the game stands them up

TRAYS = {"01_02": (0x5B3A28, 0xC9973B), "03_04": (0x74522E, 0xC4452E), "05_06": (0x3E2A22, 0x9FB4D8), "07_08": (0x2B2F36, 0x49C3E8),
         "09_10": (0x6B3F2A, 0xD8C08A), "11_12": (0x1E1E24, 0xD0558F), "13_14": (0x7E461C, 0xD8A63A), "15_16": (0x4A3A24, 0xE4B300)}


def trays():
    for pair, (wood, accent) in TRAYS.items():
        w, h = (1230, 269) if pair == "13_14" else (1260, 224)
        picture = Picture(w, h)
        c = picture.draw
        shadow(picture, lambda d: box(d, 10, 8, w - 20, h - 16, (h - 16) / 2), dy=0, soft=12, alpha=0.6)
        box(c, 10, 8, w - 20, h - 16, (h - 16) / 2)
        fill(c, down(8, h - 16, mix(wood, 0xFFFFFF, 0.30), wood, mix(wood, 0x000000, 0.35)))
        metal = (mix(accent, 0xFFFFFF, 0.6), mix(accent, 0x000000, 0.35), mix(accent, 0xFFFFFF, 0.25))
        rim(c, 10, 8, w - 20, h - 16, (h - 16) / 2, 7, metal)
        edge = h * 0.19
        box(c, 10 + edge, edge, w - 20 - 2 * edge, h - 2 * edge, h / 2 - edge)
        fill(c, down(edge, h - 2 * edge, 0x050608, 0x16191E, 0x07080A))
        box(c, 10 + edge, edge, w - 20 - 2 * edge, h - 2 * edge, h / 2 - edge)
        c.set_source_rgba(0, 0, 0, 0.8)
        c.set_line_width(5)
        c.stroke()
        step = h * 0.545 * 1.02
        for i in range(8):  # where the balls will lie
            c.arc(w - 10 - edge - step * (i + 0.62), h / 2, step * 0.47, 0, 7)
            c.set_source_rgba(1, 1, 1, 0.05)
            c.set_line_width(2.5)
            c.stroke()
        box(c, 10 + edge + 26, edge + 8, w - 72 - 2 * edge, h * 0.10, h * 0.05)
        c.set_source(down(edge, h * 0.16, (0, 0xFFFFFF, 0.34), (1, 0xFFFFFF, 0.04)))
        c.fill()
        picture.save(f"OriginalVideoUI/LevelPairs/Pair_{pair}_Cabinet")


# --- buttons at the corners

def plate(w, h, stops, r=None, inset=4):
    picture = Picture(w, h)
    r = r or h * 0.16
    shadow(picture, lambda d: box(d, inset, inset, w - 2 * inset, h - 2 * inset - 3, r), dy=2, soft=6, alpha=0.6)
    c = picture.draw
    box(c, inset, inset, w - 2 * inset, h - 2 * inset - 3, r)
    fill(c, down(inset, h - 2 * inset, *stops))
    gloss(c, inset, inset, w - 2 * inset, h - 2 * inset - 3, r)
    return picture


def shop_button():
    for name, pressed in (("buttonCues", 0), ("buttonCuesPressed", 0.18)):
        stops = [mix(s, 0x000000, pressed) for s in BUTTONS["go"]]
        picture = plate(284, 192, stops, 26)
        rim(picture.draw, 4, 4, 276, 181, 26, 4, GOLD_RIM)
        c = picture.draw
        for angle in (0.62, math.pi - 0.62):  # two crossed cues under a ball
            c.save()
            c.translate(142, 104)
            c.rotate(angle)
            for width, color in ((13, 0x1A120C), (9, 0xF3D9A6)):
                c.move_to(-88, 0)
                c.line_to(88, 0)
                c.set_source_rgb(*rgb(color))
                c.set_line_width(width)
                c.set_line_cap(cairo.LINE_CAP_ROUND)
                c.stroke()
            c.move_to(28, 0)
            c.line_to(88, 0)
            c.set_source_rgb(*rgb(0x8A2A1C))
            c.set_line_width(10)
            c.stroke()
            c.restore()
        picture.paste(sphere(62, 0xF6F1E4), 111, 26)
        picture.save("VRXMobileGameShopV3550/" + name)


def small_buttons():
    """Effect, table prints and chat: one dark plate with a bright sign each."""
    def effect(c):
        for i in range(12):
            a = i * math.pi / 6
            c.move_to(88 + math.cos(a) * 16, 82 + math.sin(a) * 16)
            c.line_to(88 + math.cos(a) * (50 if i % 2 else 36), 82 + math.sin(a) * (50 if i % 2 else 36))
            c.set_source_rgb(*rgb((0xFFD24A, 0xFFFFFF)[i % 2]))
            c.set_line_width(8)
            c.set_line_cap(cairo.LINE_CAP_ROUND)
            c.stroke()

    def prints(c):
        box(c, 36, 48, 104, 68, 10)
        fill(c, down(48, 68, 0x3FC27A, 0x1E8A4E))
        box(c, 36, 48, 104, 68, 10)
        c.set_source_rgb(1, 1, 1)
        c.set_line_width(7)
        c.stroke()
        star(c, 88, 82, 22, 0xFFD24A)

    for name, sign in (("SkinsFireworks", effect), ("SkinsPrints", prints)):
        picture = plate(176, 172, BUTTONS["dark"], 26, 3)
        sign(picture.draw)
        picture.save(HUD + name)
    for name, muted in (("ChatMute", False), ("ChatMuteSelected", True)):
        picture = plate(134, 132, BUTTONS["dark"], 20, 3)
        c = picture.draw
        box(c, 29, 34, 76, 50, 18)
        c.move_to(48, 80)
        c.line_to(44, 102)
        c.line_to(70, 82)
        fill(c, 0xF4F7FF)
        for x in (49, 67, 85):
            c.arc(x, 59, 6, 0, 7)
            fill(c, 0x22262C)
        if muted:
            c.move_to(28, 102)
            c.line_to(106, 30)
            c.set_source_rgb(*rgb(0xEE4B26))
            c.set_line_width(11)
            c.stroke()
        picture.save(HUD + name)


def star(c, cx, cy, r, color):
    for i in range(10):
        a = -math.pi / 2 + i * math.pi / 5
        d = r if i % 2 == 0 else r * 0.46
        (c.move_to if i == 0 else c.line_to)(cx + math.cos(a) * d, cy + math.sin(a) * d)
    c.close_path()
    fill(c, color)


def cues_tab():
    for name, color in (("CuesTab", 0x4A2C1C), ("CuesTabSelected", 0x8A5A2C)):
        picture = Picture(98, 306)
        c = picture.draw
        box(c, 3, 3, 110, 300, 22)
        fill(c, down(3, 300, mix(color, 0xFFFFFF, 0.22), color, mix(color, 0, 0.35)))
        box(c, 3, 3, 110, 300, 22)
        c.set_source(down(3, 300, *GOLD_RIM))
        c.set_line_width(5)
        c.stroke()
        c.save()
        c.translate(52, 153)
        c.rotate(-math.pi / 2)
        text(c, "CUES", 0, 0, 52, 0xF7EBD0)
        c.restore()
        picture.save(HUD + name)
    joint = Picture(80, 306)
    joint.draw.rectangle(0, 30, 80, 246)
    fill(joint.draw, down(30, 246, 0x3A2416, 0x24140C))
    joint.save(HUD + "CuesTabPart1")


def battery():
    for path, charged in ((COMMON + "Empty Battery", False), ("VantrelGlobalV392/assets/images/Battery 100", True)):
        picture = Picture(96, 256)
        c = picture.draw
        box(c, 32, 4, 32, 24, 7)
        fill(c, down(4, 24, 0xD8DEE6, 0x7A828E))
        box(c, 6, 20, 84, 230, 18)
        fill(c, down(20, 230, 0xC8D0DA, 0x6A727E, 0x9AA2AE))
        box(c, 14, 28, 68, 214, 12)
        fill(c, down(28, 214, 0x0C1016, 0x1C222A))
        if charged:
            box(c, 19, 33, 58, 204, 9)
            fill(c, down(33, 204, 0xA6F04A, 0x3FB41E, 0x1E8010))
            for i, (x, y) in enumerate(((56, 84), (30, 146), (46, 146), (38, 196), (66, 128), (50, 128))):
                (c.move_to if i == 0 else c.line_to)(x, y)
            c.close_path()
            fill(c, 0xFFFFFF)
        box(c, 19, 33, 18, 204, 9)
        c.set_source_rgba(1, 1, 1, 0.22)
        c.fill()
        picture.save(path)


def close_cross():
    for name, pressed in (("Exit  Page button", 0), ("Exit  Page button selected & pressed", 0.25)):
        picture = Picture(120, 115)
        c = picture.draw
        c.arc(60, 57, 50, 0, 7)
        fill(c, down(7, 100, *[mix(s, 0, pressed) for s in (0x4A515B, 0x22262C, 0x14171B)]))
        c.arc(60, 57, 50, 0, 7)
        c.set_source_rgba(1, 1, 1, 0.55)
        c.set_line_width(4)
        c.stroke()
        for a, b in (((40, 37), (80, 77)), ((80, 37), (40, 77))):
            c.move_to(*a)
            c.line_to(*b)
        c.set_source_rgb(*rgb(mix(0xFFFFFF, 0, pressed)))
        c.set_line_width(12)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.stroke()
        picture.save(COMMON + name)


def main():
    for draw in (power_bar, power_fill, spin_faces, spin_marks, wheel, aim_pieces, placement_arrows, pocket_arrow, status, score_balls,
                 default_faces, hamburger, unseen_placeholders, trays, shop_button, small_buttons, cues_tab, battery, close_cross):
        draw()


if __name__ == "__main__":
    main()
