"""What stands around the table in a match besides its controls: names and faces, trays, buttons, battery.

    /usr/bin/python3 art/ui/match.py
"""

import math

import cairo
from PIL import Image

from paint import Picture, box, down, face, fill, glow, gloss, mix, rgb, rim, save, shadow, sphere, text
from style import BALLS, BUTTONS, GOLD_RIM, SNOOKER

COMMON, STATUS, HUD = "vantrelglobal/Texture2D/", "VRXMobileClassicStatusV357/", "VRXMatchHudClassicV1/"


def status():
    plate = Picture(652, 124)
    shadow(plate, lambda d: box(d, 6, 4, 640, 112, 56), dy=2, soft=7, alpha=0.6)
    c = plate.draw
    face(c, 6, 4, 640, 112, 56, (0x4F94E4, 0x2463BE, 0x153F86))
    rim(c, 6, 4, 640, 112, 56, 4.6, GOLD_RIM)
    plate.save(STATUS + "playerSelectionBackground")

    for name, color in (("redScoreCircle", 0xC81E26), ("goldScoreCircle", 0xF0B010)):
        save(score_ball(160, color), STATUS + name)
    for name, color in (("avatarBackground_blue", 0x3E74B8), ("avatarBackground_yellow", 0x6A4A8A)):
        disc = Picture(240, 240)
        disc.draw.arc(120, 120, 120, 0, 7)
        fill(disc.draw, glow(120, 90, 150, (0, mix(color, 0xFFFFFF, 0.35), 1), (1, color, 1)))
        disc.save(STATUS + name)
    for name, stops in (
        ("avatarActiveBorderWhite", (0xFFFFFF, 0xE8ECF2, 0xFFFFFF)),
        ("avatarInactiveBorder", (0xA2ACBA, 0x8A94A2, 0x7A8492)),
    ):
        ring = Picture(240, 240)
        ring.draw.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
        ring.draw.arc(120, 120, 119, 0, 2 * math.pi)
        ring.draw.new_sub_path()
        ring.draw.arc(120, 120, 114.4, 0, 2 * math.pi)  # the game draws it over a face that it cuts out roughly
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
        fill(
            c,
            glow(
                size / 2,
                size * 0.4,
                size * 0.75,
                (0, mix(color, 0xFFFFFF, 0.55), 1),
                (1, mix(color, 0x000000, 0.45), 1),
            ),
        )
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


TRAYS = {
    "01_02": (0x5B3A28, 0xC9973B),
    "03_04": (0x74522E, 0xC4452E),
    "05_06": (0x3E2A22, 0x9FB4D8),
    "07_08": (0x2B2F36, 0x49C3E8),
    "09_10": (0x6B3F2A, 0xD8C08A),
    "11_12": (0x1E1E24, 0xD0558F),
    "13_14": (0x7E461C, 0xD8A63A),
    "15_16": (0x4A3A24, 0xE4B300),
}


def trays():
    """Lying tubes, entrance at the left; the game stands them up. Lit alike from both sides, since one is a mirror image."""
    for pair, (wood, accent) in TRAYS.items():
        w, h = (1230, 269) if pair == "13_14" else (1260, 224)
        picture = Picture(w, h)
        c = picture.draw
        tall = h - 16
        shadow(picture, lambda d: box(d, 10, 8, w - 20, tall, tall / 2), dy=0, soft=14, alpha=0.7)
        box(c, 10, 8, w - 20, tall, tall / 2)
        fill(
            c,
            down(
                8,
                tall,
                mix(wood, 0xFFFFFF, 0.16),
                mix(wood, 0, 0.15),
                mix(wood, 0, 0.35),
                mix(wood, 0, 0.15),
                mix(wood, 0xFFFFFF, 0.16),
            ),
        )
        metal = [mix(accent, 0xFFFFFF, t) for t in (0.55, 0.25, 0.15, 0.25, 0.55)]
        rim(c, 10, 8, w - 20, tall, tall / 2, h * 0.040, metal)
        edge = h * 0.175
        inner = h - 2 * edge
        box(c, 10 + edge, edge, w - 20 - 2 * edge, inner, inner / 2)
        fill(c, down(edge, inner, 0x040405, 0x17181A, 0x101113, 0x17181A, 0x040405))
        box(c, 10 + edge, edge, w - 20 - 2 * edge, inner, inner / 2)
        c.set_source_rgba(0, 0, 0, 0.85)
        c.set_line_width(6)
        c.stroke()
        step = h * 0.545 * 1.02
        for i in range(8):  # where the balls will lie
            c.arc(w - 10 - edge - step * (i + 0.62), h / 2, step * 0.47, 0, 7)
            c.set_source_rgba(1, 1, 1, 0.07)
            c.set_line_width(3)
            c.stroke()
        for y, height, strength in ((edge + h * 0.055, h * 0.050, 0.38), (h - edge - h * 0.105, h * 0.050, 0.38)):
            box(c, 10 + edge + inner * 0.36, y, w - 20 - 2 * edge - inner * 0.72, height, height / 2)
            along = cairo.LinearGradient(0, 0, w, 0)
            along.add_color_stop_rgba(0, 1, 1, 1, strength)
            along.add_color_stop_rgba(1, 1, 1, 1, strength * 0.25)
            fill(c, along)
        picture.save(f"OriginalVideoUI/LevelPairs/Pair_{pair}_Cabinet")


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
    """Two crossed cues under the white ball. 142 x 96 on a phone."""
    for name, pressed in (("buttonCues", 0), ("buttonCuesPressed", 0.15)):
        picture = Picture(142, 96, 2)
        c = picture.draw
        shadow(picture, lambda d: box(d, 3, 2, 136, 89, 14), dy=2, soft=5, alpha=0.6)
        face(c, 3, 2, 136, 89, 14, [mix(stop, 0, pressed) for stop in BUTTONS["go"]])
        rim(c, 3, 2, 136, 89, 14, 2.6, GOLD_RIM)
        for side in (1, -1):
            c.save()
            c.translate(71, 52)
            c.scale(side, 1)
            c.rotate(0.70)
            for grow, dy in ((1.4, 2.5), (0, 0)):
                for start, end, color in (
                    (-47, -44, 0x3A8AE0),
                    (-44, 14, 0xF6E8CA),
                    (14, 18, 0xD8A63A),
                    (18, 37, 0x8E2218),
                    (37, 40, 0xD8A63A),
                    (40, 49, 0x22262C),
                ):
                    a, b = (2.0 + (v + 47) * 0.027 + grow for v in (start, end))
                    for px, py in ((start, -a), (end, -b), (end, b), (start, a)):
                        c.line_to(px, py + dy)
                    c.close_path()
                    if grow:
                        c.set_source_rgba(0, 0.12, 0, 0.35)
                        c.fill()
                    else:
                        fill(c, down(-b, 2 * b, mix(color, 0xFFFFFF, 0.4), color, mix(color, 0, 0.35)))
            c.restore()
        picture.paste(sphere(58, 0xF6F1E4, 1.05), 56.5, 13)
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
    for name, muted in (("Loudspeaker", False), ("LoudspeakerMuted", True)):  # whether the opponent is heard
        picture = plate(134, 132, BUTTONS["dark"], 20, 3)
        c = picture.draw
        for x, y in ((28, 52), (43, 52), (64, 33), (64, 99), (43, 80), (28, 80)):
            c.line_to(x, y)
        c.close_path()
        c.set_line_join(cairo.LINE_JOIN_ROUND)
        c.set_line_cap(cairo.LINE_CAP_ROUND)
        c.set_line_width(6)
        c.set_source_rgb(*rgb(0xF4F7FF))
        c.fill_preserve()
        c.stroke()
        for radius in () if muted else (17, 34):
            c.arc(69, 66, radius, -0.85, 0.85)
            c.set_line_width(8)
            c.stroke()
        if muted:
            for way in (-1, 1):
                c.move_to(80, 66 - 13 * way)
                c.line_to(106, 66 + 13 * way)
            c.set_source_rgb(*rgb(0xFF5A48))
            c.set_line_width(9)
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
    """A plate, and the joint that leads from its middle into whatever stands beside it."""
    for name, color, w in (("CuesTab", 0x4A2C1C, 86), ("CuesTabPart1", 0x4A2C1C, 130), ("CuesTabSelected", 0x8A5A2C, 86)):
        picture = Picture(80 if name == "CuesTabPart1" else 98, 306)
        c = picture.draw
        x = -25 if name == "CuesTabPart1" else 6
        box(c, x, 6, w, 294, 22)
        fill(c, down(6, 294, mix(color, 0xFFFFFF, 0.16), color, mix(color, 0, 0.22)))
        box(c, x, 6, w, 294, 22)
        c.set_source(down(6, 294, *GOLD_RIM))
        c.set_line_width(6)
        c.stroke()
        # As small as it is shown: it turns with the cues, and finer edges would be jagged.
        save(picture.image().resize((picture.width // 2, picture.height // 2), Image.LANCZOS), HUD + name, density=0.5)


def battery():
    """Empty and full have one outline: the full one is cut from the top as shots are spent."""
    for path, w, h, charged in (
        (COMMON + "Empty Battery", 96, 256, False),
        ("VantrelGlobalV392/assets/images/Battery 100", 96, 256, True),
        ("VantrelGlobalV392/Texture2D/Empty Battery", 170, 452, False),
    ):
        picture = Picture(w, h)
        c = picture.draw
        c.scale(w / 96, h / 256)
        across = cairo.LinearGradient(4, 0, 92, 0)
        for at, color in ((0, 0x5E6672), (0.25, 0xC4CBD6), (0.6, 0x7E8794), (1, 0x4A515C)):
            across.add_color_stop_rgb(at, *rgb(color))
        box(c, 30, 2, 36, 30, 9)
        fill(c, across)
        box(c, 4, 18, 88, 234, 19)
        fill(c, across)
        box(c, 13, 27, 70, 216, 12)
        fill(c, 0x0B0F15)
        if charged:
            green = cairo.LinearGradient(18, 0, 78, 0)
            for at, color in ((0, 0x2E8E12), (0.35, 0xB6F45A), (0.7, 0x4CBA1E), (1, 0x1F7A0C)):
                green.add_color_stop_rgb(at, *rgb(color))
            box(c, 18, 32, 60, 206, 8)
            fill(c, green)
            for x, y in ((56, 88), (28, 148), (46, 148), (38, 196), (68, 130), (50, 130)):
                c.line_to(x, y)
            c.close_path()
            fill(c, 0xFFFFFF)
        picture.save(path)


def main():
    for draw in (
        status,
        score_balls,
        default_faces,
        hamburger,
        unseen_placeholders,
        trays,
        shop_button,
        small_buttons,
        cues_tab,
        battery,
    ):
        draw()


if __name__ == "__main__":
    main()
