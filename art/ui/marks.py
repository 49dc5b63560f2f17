"""Signs that return all over the game: coins, gold, winner's points, level star, cup, cross. One drawing serves every size."""

import math

import cairo

from paint import down, fill, glow, mix, rgb


def ring_of(c, x, y, outer, inner, count):
    """A closed line that swings between two radii."""
    for i in range(count * 2):
        a = math.pi * i / count - math.pi / 2
        r = outer if i % 2 == 0 else inner
        (c.move_to if i == 0 else c.line_to)(x + math.cos(a) * r, y + math.sin(a) * r)
    c.close_path()


def letter(c, word, x, y, size, rim, color=0xFFFFFF):
    """White in the heavy face, with a dark rim so that it holds on any ground."""
    c.select_font_face("Roboto Black", cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_NORMAL)
    c.set_font_size(size)
    extents = c.text_extents(word)
    c.move_to(x - extents.x_bearing - extents.width / 2, y - extents.y_bearing - extents.height / 2)
    c.text_path(word)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_width(size * 0.17)
    c.set_source_rgb(*rgb(rim))
    c.stroke_preserve()
    fill(c, color)


def chip(c, x, y, r, word="C"):
    """Coins: a blue enamel chip with eight light notches."""
    c.arc(x, y, r, 0, 7)
    fill(c, 0x0E2468)
    c.arc(x, y, r * 0.965, 0, 7)
    fill(c, down(y - r, 2 * r, 0x6C9BFF, 0x3B6CF4, 0x1C41B4))
    for i in range(8):
        a = math.pi * (i + 0.5) / 4
        c.arc(x, y, r * 0.965, a - 0.17, a + 0.17)
        c.arc_negative(x, y, r * 0.75, a + 0.17, a - 0.17)
        c.close_path()
        fill(c, down(y - r, 2 * r, 0xFFFFFF, 0xD2DFFB))
    c.arc(x, y, r * 0.735, 0, 7)
    fill(c, 0xDCE8FF)
    c.arc(x, y, r * 0.675, 0, 7)
    fill(c, down(y - r * 0.7, r * 1.4, 0x2A55D6, 0x4576F6))
    if word:
        letter(c, word, x, y, r * 1.12, 0x102C7C)


def gold(c, x, y, r, word="G"):
    """Gold: a coin with a ribbed rim."""
    c.arc(x, y, r, 0, 7)
    fill(c, 0x5C3C00)
    c.arc(x, y, r * 0.965, 0, 7)
    fill(c, down(y - r, 2 * r, 0xFFE98A, 0xF0B400, 0xA86C00))
    c.set_line_width(r * 0.045)
    for i in range(36):
        a = math.pi * i / 18
        c.move_to(x + math.cos(a) * r * 0.80, y + math.sin(a) * r * 0.80)
        c.line_to(x + math.cos(a) * r * 0.95, y + math.sin(a) * r * 0.95)
    c.set_source_rgba(*rgb(0x7A5000), 0.55)
    c.stroke()
    c.arc(x, y, r * 0.77, 0, 7)
    fill(c, down(y - r * 0.8, r * 1.6, 0xFFF6C8, 0xE8B420))
    c.arc(x, y, r * 0.71, 0, 7)
    fill(c, down(y - r * 0.7, r * 1.4, 0xD99A00, 0xFFCB2E))
    if word:
        letter(c, word, x, y, r * 1.12, 0x6E4600)


def rosette(c, x, y, r, word="W"):
    """Winner's points: an orange rosette."""
    ring_of(c, x, y, r, r * 0.86, 18)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_width(r * 0.06)
    c.set_source_rgb(*rgb(0x7A2A00))
    c.stroke()
    ring_of(c, x, y, r * 0.97, r * 0.83, 18)
    fill(c, down(y - r, 2 * r, 0xFF9A4A, 0xFE742E, 0xD0480C))
    c.arc(x, y, r * 0.74, 0, 7)
    fill(c, 0xFFD9B8)
    c.arc(x, y, r * 0.68, 0, 7)
    fill(c, down(y - r * 0.7, r * 1.4, 0xEE5A14, 0xFF8E44))
    if word:
        letter(c, word, x, y, r * 0.92, 0x7A2A00)


def soft_star(c, x, y, r, inner=0.56, bend=0.17):
    """Five rounded points."""
    points = []
    for i in range(10):
        a = math.pi * i / 5 - math.pi / 2
        d = r if i % 2 == 0 else r * inner
        points.append((x + math.cos(a) * d, y + math.sin(a) * d))
    for i, (px, py) in enumerate(points):
        ax, ay = points[i - 1]
        bx, by = points[(i + 1) % 10]
        t = bend if i % 2 == 0 else bend * 0.6
        start = (px + (ax - px) * t, py + (ay - py) * t)
        end = (px + (bx - px) * t, py + (by - py) * t)
        (c.move_to if i == 0 else c.line_to)(*start)
        c.curve_to(px, py, px, py, *end)
    c.close_path()


def level_star(c, x, y, r, pale=True):
    """Gold, with a pale middle for dark digits."""
    y += r * 0.05
    soft_star(c, x, y, r)
    c.set_line_join(cairo.LINE_JOIN_ROUND)
    c.set_line_width(r * 0.09)
    c.set_source_rgb(*rgb(0x7A4E00))
    c.stroke()
    soft_star(c, x, y, r * 0.975)
    fill(c, down(y - r, 2 * r, 0xFFE24A, 0xF9B914, 0xD98600))
    soft_star(c, x, y - r * 0.01, r * 0.80)
    fill(
        c,
        glow(x, y, r * 0.72, (0, 0xFFFBE2, 1), (0.62, 0xFFEFA0, 1), (1, 0xFFC92E, 1))
        if pale
        else down(y - r, 2 * r, 0xFFD84A, 0xF2A400),
    )


def cup(c, x, y, h, stops=(0xFFF0A0, 0xF0B400, 0x9A6400), laurel=False, flat=None):
    """A two-handled cup on a foot, `h` high, its middle at x, y. With `flat` one colour, to be tinted."""
    u = h / 100

    def across(w):
        if flat is not None:
            return flat
        gradient = cairo.LinearGradient(x - w * u, 0, x + w * u, 0)
        for at, color in ((0, stops[2]), (0.28, stops[0]), (0.5, stops[1]), (0.85, stops[2]), (1, stops[1])):
            gradient.add_color_stop_rgb(at, *rgb(color))
        return gradient

    c.save()
    c.set_line_width(6.5 * u)
    for side in (-1, 1):
        c.move_to(x + side * 27 * u, y - 38 * u)
        c.curve_to(x + side * 55 * u, y - 44 * u, x + side * 50 * u, y - 4 * u, x + side * 20 * u, y - 2 * u)
        if flat is not None:
            c.set_source_rgb(*rgb(flat))
        else:
            c.set_source(down(y - 44 * u, 44 * u, *stops))
        c.stroke()
    c.move_to(x - 31 * u, y - 48 * u)  # bowl
    c.line_to(x + 31 * u, y - 48 * u)
    c.curve_to(x + 31 * u, y - 14 * u, x + 22 * u, y + 4 * u, x + 6 * u, y + 12 * u)
    c.line_to(x + 6 * u, y + 24 * u)
    c.line_to(x + 18 * u, y + 33 * u)
    c.line_to(x - 18 * u, y + 33 * u)
    c.line_to(x - 6 * u, y + 24 * u)
    c.line_to(x - 6 * u, y + 12 * u)
    c.curve_to(x - 22 * u, y + 4 * u, x - 31 * u, y - 14 * u, x - 31 * u, y - 48 * u)
    fill(c, across(31))
    c.rectangle(x - 25 * u, y + 36 * u, 50 * u, 13 * u)
    fill(c, across(25))
    if flat is None:
        c.rectangle(x - 31 * u, y - 48 * u, 62 * u, 5 * u)
        fill(c, mix(stops[0], 0xFFFFFF, 0.3))
    if laurel:
        for side in (-1, 1):
            for i in range(6):
                a = math.radians(56 - i * 23)  # from the foot upwards
                c.save()
                c.translate(x + side * (60 + 20 * math.cos(a)) * u, y + 50 * math.sin(a) * u)
                c.rotate(side * (-0.2 - i * 0.26))
                c.scale(10.5 * u, 4.6 * u)
                c.arc(0, 0, 1, 0, 7)
                c.restore()
                fill(c, down(y - 50 * u, 100 * u, 0xFFD84A, 0xD99A00))
    c.restore()


def cross(c, x, y, r, width=None, color=0xFFFFFF):
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    c.set_line_width(width or r * 0.42)
    for side in (-1, 1):
        c.move_to(x - r, y - side * r)
        c.line_to(x + r, y + side * r)
    c.set_source_rgb(*rgb(color))
    c.stroke()


def plus(c, x, y, r, width=None):
    c.set_line_cap(cairo.LINE_CAP_ROUND)
    c.set_line_width(width or r * 0.5)
    for dx, dy in ((r, 0), (0, r)):
        c.move_to(x - dx, y - dy)
        c.line_to(x + dx, y + dy)
    c.set_source_rgb(1, 1, 1)
    c.stroke()


def button_disc(c, x, y, r, stops, line=0.35):
    """A round enamel button: dark outline, lighter top, light inner line."""
    c.arc(x, y, r, 0, 7)
    fill(c, mix(stops[2], 0x000000, 0.55))
    c.arc(x, y, r - max(r * 0.04, 1), 0, 7)
    fill(c, down(y - r, 2 * r, *stops))
    c.save()
    c.arc(x, y, r * 0.93, 0, 7)
    c.clip()
    c.rectangle(x - r, y - r, 2 * r, r * 0.92)
    fill(c, down(y - r, r, (0, 0xFFFFFF, 0.30), (1, 0xFFFFFF, 0.05)))
    c.restore()
    c.arc(x, y, r * 0.91, 0, 7)
    c.set_line_width(max(r * 0.035, 0.7))
    c.set_source(down(y - r, 2 * r, (0, 0xFFFFFF, line * 1.6), (1, 0xFFFFFF, line * 0.25)))
    c.stroke()


def gold_ring(c, x, y, r, width):
    """A turned metal ring."""
    c.save()
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    c.arc(x, y, r, 0, math.tau)
    c.new_sub_path()
    c.arc(x, y, r - width, 0, math.tau)
    fill(c, down(y - r, 2 * r, 0xFDF0B4, 0xE0AE3A, 0x7C5410, 0xD8A63A))
    c.restore()
    for at, alpha in ((r - 0.5, 0.5), (r - width + 0.4, 0.5)):
        c.arc(x, y, at, 0, 7)
        c.set_line_width(max(width * 0.1, 0.8))
        c.set_source_rgba(0.16, 0.09, 0, alpha)
        c.stroke()
    c.arc(x, y, r - width * 0.42, 0, 7)
    c.set_line_width(width * 0.18)
    c.set_source(down(y - r, 2 * r, (0, 0xFFFFFF, 0.75), (0.5, 0xFFF2C0, 0.25), (1, 0xFFF2C0, 0.1)))
    c.stroke()


def gear(c, x, y, r, color=0xFFFFFF):
    c.save()
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    teeth = 8
    for i in range(teeth):
        a = 2 * math.pi * i / teeth
        for at, half in ((r * 0.76, 0.235), (r, 0.165)):
            start = a - half
            (c.move_to if i == 0 and at < r else c.line_to)(x + math.cos(start) * at, y + math.sin(start) * at)
        for at, half in ((r, 0.165), (r * 0.76, 0.235)):
            c.line_to(x + math.cos(a + half) * at, y + math.sin(a + half) * at)
    c.close_path()
    c.new_sub_path()
    c.arc(x, y, r * 0.36, 0, math.tau)
    fill(c, color)
    c.restore()
