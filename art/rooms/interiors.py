"""The eight rooms: what stands in each, and where the camera is. The table stands right of the middle; the floor at
the lower left stays bare, since a trophy stand covers it, and a sign hangs over part of the upper half."""

import math

import numpy as np

import kit
import views
from floors import FLOORS
from kit import ball, box, brass, brick, glowing, lamp, plain, rod, turned, wood
from table_model import HIGH, table
from venues import VENUES, seed

CAMERA = ((-0.80, -2.95, 1.78), (0.20, 0.35, 0.95), 30)
TABLE = ((0.62, -0.28), 0.30)  # place and turn
PUB_RACK = [
    "#B8141B",
    "#F5BD16",
    "#B8141B",
    "#F5BD16",
    "#17191D",
    "#B8141B",
    "#B8141B",
    "#F5BD16",
    "#B8141B",
    "#F5BD16",
    "#F5BD16",
    "#B8141B",
    "#F5BD16",
    "#F5BD16",
    "#B8141B",
]
RACK = [
    "#F5BD16",
    "#1D3F9E",
    "#D22B20",
    "#5A2A86",
    "#17191D",
    "#EF7B1A",
    "#0B6B3A",
    "#7A1A1C",
    "#F5BD16",
    "#1D3F9E",
    "#D22B20",
    "#5A2A86",
    "#EF7B1A",
    "#0B6B3A",
    "#7A1A1C",
]


def ground(venue, metres=3.86, **finish):
    name = next(n for n, look in VENUES.items() if look["venue"] == venue)
    pixels = FLOORS[venue][0](seed(name) + 500).astype(np.float32)
    box((16, 16, 0.02), (0, 0, -0.01), kit.floor(pixels, metres, **finish), 0)


def walls(material, left=-3.0, right=3.3, back=3.7, front=-3.8, high=2.95, open_back=False):
    deep = back - front
    if not open_back:
        box((right - left + 0.4, 0.2, high), ((left + right) / 2, back + 0.1, high / 2), material, 0)
    box((deep, 0.2, high), (left - 0.1, (front + back) / 2, high / 2), material, 0, math.pi / 2)
    box((deep, 0.2, high), (right + 0.1, (front + back) / 2, high / 2), material, 0, math.pi / 2)


def over_table(points, height=0.0):
    """Places along the table's long middle line, as (along, height over the floor)."""
    (x, y), turn = TABLE
    return [(x - a * math.sin(turn), y + a * math.cos(turn), z) for a, z in points]


def shades(
    colour, inside="#FFF1D6", watts=42, light="#FFD9A0", trim="#C9973B", wide=0.21, gap=0.62, top=2.95, bar=True
):
    """Three enamel shades on a brass bar over the table."""
    metal = brass(colour=trim)
    for x, y, z in over_table([(a, 1.66) for a in (-gap, 0, gap)]):
        turned(
            [(0.03, 0.17), (0.045, 0.165), (0.07, 0.13), (wide * 0.72, 0.06), (wide, 0)],
            (x, y, z),
            plain(colour, 0.18, coat=0.8),
        )
        turned(
            [(0.03, 0.16), (0.065, 0.125), (wide * 0.70, 0.055), (wide - 0.006, 0.001)],
            (x, y, z),
            plain(inside, 0.6, glow=0.9),
        )
        turned([(wide - 0.004, -0.004), (wide + 0.004, -0.004), (wide + 0.004, 0.006)], (x, y, z), metal)
        rod((x, y, z + 0.16), (x, y, z + 0.34), 0.008, metal)
        glowing(ball((x, y, z + 0.07), 0.035, plain(light, glow=22)))
        lamp("SPOT", (x, y, z + 0.02), watts, light, 0.09, (x, y, 0))
    if bar:
        (ax, ay, _), (bx, by, _) = over_table([(-gap - 0.14, 0), (gap + 0.14, 0)])
        rod((ax, ay, 2.0), (bx, by, 2.0), 0.013, metal)
        for x, y, _ in over_table([(-gap * 0.6, 0), (gap * 0.6, 0)]):
            rod((x, y, 2.0), (x, y, top), 0.007, metal)


def fill(watts=130, colour="#FFE2C0", top=60):
    """Soft light from behind the camera and from the ceiling."""
    lamp("AREA", (-1.4, -3.5, 2.6), watts, colour, 2.2, (0.3, 0.6, 0.7))
    lamp("AREA", (0, 0.3, 2.68), top, colour, 3.2, (0, 0.3, 0))


def bottles(x0, x1, y, z, seed):
    rng = np.random.default_rng(seed)
    x = x0
    while x < x1:
        radius, high = rng.uniform(0.03, 0.043), rng.uniform(0.2, 0.3)
        colour = str(rng.choice(["#6B2F0E", "#B5651D", "#1E4A2A", "#D9A441", "#7A1A12", "#CFC7B0", "#27406B"]))
        turned(
            [
                (0, 0),
                (radius, 0),
                (radius, high * 0.58),
                (radius * 0.35, high * 0.74),
                (radius * 0.35, high),
                (0, high),
            ],
            (x, y + rng.uniform(-0.02, 0.02), z),
            plain(colour, 0.08, coat=1.0),
            14,
        )
        box((radius * 1.5, 0.004, high * 0.2), (x, y - radius - 0.001, z + high * 0.3), plain("#D8CBAA", 0.7), 0)
        x += radius * 2 + rng.uniform(0.01, 0.05)


def sconce(place, light="#FFC98A", watts=13, out=(0, -1, 0)):
    x, y, z = place
    turned([(0.05, 0), (0.085, 0.17)], (x + 0.11 * out[0], y + 0.11 * out[1], z), plain("#FFDDB0", 0.7, glow=2.6))
    rod((x, y, z - 0.03), (x + 0.11 * out[0], y + 0.11 * out[1], z - 0.01), 0.01, brass())
    lamp("POINT", (x + 0.2 * out[0], y + 0.2 * out[1], z + 0.12), watts, light, 0.06)


def stool(x, y, high=0.74, seat="#5A1B14"):
    turned(
        [(0, high), (0.17, high), (0.185, high + 0.03), (0.17, high + 0.07), (0, high + 0.085)],
        (x, y, 0),
        plain(seat, 0.35, coat=0.2),
    )
    for a in np.arange(4) * math.pi / 2 + 0.4:
        rod(
            (x + 0.11 * math.cos(a), y + 0.11 * math.sin(a), high),
            (x + 0.2 * math.cos(a), y + 0.2 * math.sin(a), 0),
            0.016,
            wood("#1E0F08", "#6B4228"),
        )
    turned([(0.165, 0.26), (0.172, 0.268), (0.165, 0.276)], (x, y, 0), brass())


def bench(x, y, length, turn, leather="#5A1B14", timber=("#1E0F08", "#5B3A28")):
    """An upholstered bench with a buttoned back, its front to the turned -y."""
    c, s = math.cos(turn), math.sin(turn)
    at = lambda u, v, z: (x + u * c - v * s, y + u * s + v * c, z)
    box((length, 0.52, 0.30), at(0, 0, 0.17), wood(*timber), 0.01, turn)
    parts = max(1, round(length / 0.62))
    for k in range(parts):
        u = (k + 0.5) * length / parts - length / 2
        box((length / parts - 0.012, 0.54, 0.15), at(u, -0.02, 0.40), plain(leather, 0.38, coat=0.15), 0.05, turn)
        box((length / parts - 0.012, 0.14, 0.52), at(u, 0.22, 0.74), plain(leather, 0.38, coat=0.15), 0.055, turn)


def window(x, y, z, wide, high, turn=0.0, panes=(2, 3), sky=views.old_town, glow=0.8, frame="#2A1A10"):
    c, s = math.cos(turn), math.sin(turn)
    at = lambda u, v, h: (x + u * c - v * s, y + u * s + v * c, h)
    glowing(box((wide, 0.01, high), at(0, 0.02, z), kit.view(sky.__name__, sky(), wide, high, glow), 0, turn))
    bar = plain(frame, 0.5, coat=0.3)
    for k in range(panes[0] + 1):
        box((0.035, 0.06, high), at(wide * (k / panes[0] - 0.5), 0, z), bar, 0.004, turn)
    for k in range(panes[1] + 1):
        box((wide + 0.03, 0.055, 0.035), at(0, 0, z + high * (k / panes[1] - 0.5)), bar, 0.004, turn)


def picture_frame(x, y, z, wide, high, inside, turn=0.0, frame="#6B4A22"):
    c, s = math.cos(turn), math.sin(turn)
    box((wide, 0.03, high), (x, y, z), wood("#2A160A", frame), 0.008, turn)
    wide, high = wide - 0.09, high - 0.09
    painted = (
        plain(inside, 0.3, coat=0.6)
        if isinstance(inside, str)
        else kit.view(inside.__name__, inside(), wide, high, 0.16)
    )
    box((wide, 0.034, high), (x, y, z), painted, 0.003, turn)


def cue_rack(x, y, turn=0.0, count=6):
    c, s = math.cos(turn), math.sin(turn)
    for z in (0.42, 1.36):
        box((count * 0.085 + 0.08, 0.06, 0.07), (x, y, z), wood("#2A160A", "#7A5030"), 0.008, turn)
    for k in range(count):
        u = (k - (count - 1) / 2) * 0.085
        px, py = x + u * c + 0.05 * s, y + u * s - 0.05 * c
        rod((px, py, 0.30), (px, py, 0.82), 0.014, plain(("#3A120C", "#15171C", "#5B3418")[k % 3], 0.25, coat=1), 0.011)
        rod((px, py, 0.82), (px, py, 1.74), 0.011, plain("#D9A968", 0.3, coat=0.6), 0.006)


def corner_pub():
    ground("cornerPub", rough=0.34, coat=0.3)
    walls(brick("#7E4630", "#4E281C"))
    dado = wood("#190C06", "#4A2A18", upright=True)
    box((6.3, 0.06, 0.95), (0.15, 3.67, 0.475), dado, 0.004)
    box((6.3, 0.09, 0.06), (0.15, 3.66, 0.96), wood("#190C06", "#5B3620"), 0.01)
    box((7.5, 0.06, 0.95), (-2.97, 0, 0.475), dado, 0.004, math.pi / 2)
    beam = wood("#140A05", "#4A2C19")
    box((6.6, 7.6, 0.04), (0.15, 0, 2.97), wood("#140A05", "#38200F"), 0)
    for y in (-1.6, 0.0, 1.6, 3.2):
        box((6.6, 0.17, 0.2), (0.15, y, 2.83), beam, 0.012)
    table("Pair_01_02", *TABLE, 1.98, "turned", PUB_RACK)
    shades("#1C4A30")
    # The bar: counter, shelves with a strip of light over each row of bottles.
    box((2.5, 0.5, 1.05), (0.95, 2.95, 0.525), wood("#1E0E06", "#6B3D22", upright=True), 0.012)
    box((2.64, 0.62, 0.05), (0.95, 2.93, 1.075), wood("#2A1409", "#8A5230", coat=1.0), 0.015)
    rod((-0.3, 2.62, 0.2), (2.2, 2.62, 0.2), 0.02, brass())
    for k, z in enumerate((1.30, 1.66, 2.02)):
        box((2.3, 0.2, 0.03), (0.95, 3.56, z), wood("#2A1409", "#7A4828"), 0.004)
        bottles(-0.12, 2.02, 3.55, z + 0.015, 5 + k)
        lamp("AREA", (0.95, 3.5, z + 0.34), 9, "#FFB765", 2.1, (0.95, 3.62, z), size_y=0.05)
    for x in (-0.22, 2.12):
        box((0.09, 0.24, 1.3), (x, 3.56, 1.72), wood("#1E0E06", "#6B3D22", upright=True), 0.01)
    box((2.5, 0.28, 0.12), (0.95, 3.55, 2.40), wood("#1E0E06", "#6B3D22"), 0.02)
    stool(0.2, 2.3)
    stool(0.95, 2.25)
    stool(1.7, 2.28)
    bench(-2.62, 1.4, 2.6, math.pi / 2)
    window(-2.1, 3.62, 1.75, 0.95, 1.0)
    lamp("AREA", (-2.1, 3.4, 1.8), 22, "#7FA0FF", 0.9, (-1.2, 0, 0.4))
    sconce((-0.75, 3.58, 1.72))
    sconce((2.75, 3.58, 1.72))
    sconce((-2.92, 0.2, 1.72), out=(1, 0, 0))
    picture_frame(-2.93, 1.7, 1.7, 0.7, 0.5, views.yard, math.pi / 2)
    cue_rack(3.18, 2.3, -math.pi / 2)
    for k, colour in enumerate(("#15110E", "#D8C8A0", "#15110E", "#9A241C", "#1C5A34")):  # a dartboard
        rod(
            (3.19 - 0.008 * k, 1.3, 1.78),
            (3.17 - 0.008 * k, 1.3, 1.78),
            (0.25, 0.2, 0.13, 0.06, 0.025)[k],
            plain(colour, 0.8),
            steps=40,
        )
    fill()
    return dict(camera=CAMERA, exposure=1.9)


def goods_shed():
    ground("railAndChalkBar", rough=0.5)
    walls(brick("#8A6A50", "#5B4534", "#4A4038"), high=3.3)
    timber, iron = wood("#2E1C0E", "#8A6238", coat=0.0, rough=0.6), plain("#2B2B2E", 0.45, metal=0.8)
    post = wood("#2E1C0E", "#8A6238", coat=0.0, rough=0.6, upright=True)
    for x in (-2.85, 3.1):
        for y in (-1.4, 1.1, 3.55):
            box((0.2, 0.2, 3.0), (x, y, 1.5), post, 0.015)
    for y in (-1.4, 1.1, 3.5):
        box((6.6, 0.2, 0.22), (0.1, y, 2.9), timber, 0.015)
        for x in (-1, 1):
            rod((0.1 + x * 2.85, y, 2.15), (0.1 + x * 2.1, y, 2.85), 0.06, timber)
    box((6.8, 8, 0.05), (0.1, 0, 3.28), wood("#241509", "#6B4A2A", coat=0, rough=0.7), 0)
    # The gate where the wagons came in, half open on the evening.
    glowing(box((1.25, 0.01, 2.1), (-1.25, 3.66, 1.05), kit.view("yard", views.yard(), 1.25, 2.1, 0.9), 0))
    for k in range(6):
        box(
            (0.2, 0.05, 2.25),
            (-2.6 + k * 0.205, 3.58, 1.13),
            wood("#3A120B", "#A3402A", coat=0, rough=0.6, upright=True),
            0.006,
        )
    rod((-2.8, 3.54, 2.32), (0.2, 3.54, 2.32), 0.025, iron)
    lamp("AREA", (-1.2, 3.4, 1.4), 20, "#7F9AE0", 1.0, (-0.4, 0, 0.2))
    # Slate boards with the scores in chalk.
    for x, hand in ((0.95, 3), (2.05, 4)):
        picture_frame(x, 3.64, 1.78, 0.95, 1.15, "#1E2426", frame="#8A6238")
        rng = np.random.default_rng(hand)
        for row in range(7):
            for k in range(int(rng.integers(2, 6))):
                box((0.008, 0.004, 0.06), (x - 0.34 + k * 0.035, 3.618, 2.18 - row * 0.13), plain("#D8DAD2", 0.9), 0)
            box((rng.uniform(0.12, 0.28), 0.004, 0.008), (x + 0.2, 3.618, 2.17 - row * 0.13), plain("#D8DAD2", 0.9), 0)
    lamp("SPOT", (1.5, 2.7, 2.7), 46, "#FFE2B8", 0.05, (1.5, 3.65, 1.6), 75)
    for x, y, z in ((2.7, 2.9, 0.3), (2.62, 3.2, 0.86), (2.72, 2.25, 0.28)):
        box((0.56, 0.56, 0.55), (x, y, z), wood("#4A3018", "#B08850", coat=0, rough=0.7), 0.01, 0.12 * x)
    for x in (0.3, 0.75):
        turned([(0.24, 0), (0.29, 0.22), (0.30, 0.42), (0.29, 0.62), (0.24, 0.86), (0, 0.86)], (x * 1.25, 3.3, 0), post)
    cue_rack(-2.86, 2.3, math.pi / 2)
    table("Pair_03_04", *TABLE, 1.98, "square", RACK)
    shades("#A33A26", watts=40, light="#FFE2B8", trim="#8E8A84", top=3.25)
    sconce((0.25, 3.58, 1.9), "#FFD9A0")
    sconce((-2.9, 0.0, 1.8), "#FFD9A0", out=(1, 0, 0))
    fill(130, "#FFE6C8", 60)
    return dict(camera=CAMERA, exposure=1.9)


def arch_wall(y, spans, high, material, sky, glow):
    """A wall of round arches with tall windows in them, all looking out on one view."""
    pane = kit.view(sky.__name__, sky(), 7.4, 3.4, glow)
    for x, wide in spans:
        panes = [(x + wide / 2 * math.cos(a), high + wide / 2 * math.sin(a)) for a in np.linspace(0, math.pi, 15)]
        panes += [(x - wide / 2, 0.85), (x + wide / 2, 0.85)]
        mesh = kit.bpy.data.meshes.new("pane")
        mesh.from_pydata([(px, 0, pz - 1.6) for px, pz in panes], [], [tuple(range(len(panes)))])
        glowing(kit.add(mesh, pane, (0, y - 0.02, 1.6)))
        frame = plain("#1B1714", 0.5)
        for (ax, az), (bx, bz) in zip(panes, panes[1:] + panes[:1]):
            rod((ax, y - 0.05, az), (bx, y - 0.05, bz), 0.035, material, steps=8)
        for k in (-0.25, 0, 0.25):
            top = high + math.sqrt(max(0.25 - k * k, 0)) * wide
            box((0.025, 0.03, top - 0.85), (x + k * wide, y - 0.04, (top + 0.85) / 2), frame, 0)
        for z in (1.35, 1.85, high):
            box((wide, 0.03, 0.025), (x, y - 0.04, z), frame, 0)


def old_hall():
    ground("oldTownPoolHall", 3.4, rough=0.16, uneven=0.05)
    stone = plain("#6E6A68", 0.8)
    walls(stone, high=3.8)
    arch_wall(
        3.7, ((-2.05, 1.15), (-0.45, 1.15), (1.15, 1.15), (2.7, 1.0)), 1.9, plain("#8E877E", 0.7), views.old_town, 0.9
    )
    for x in (-2.86, -1.25, 0.35, 1.95):
        turned(
            [(0.17, 0), (0.17, 0.12), (0.12, 0.2), (0.11, 2.36), (0.17, 2.48), (0.19, 2.56)],
            (x, 3.25, 0),
            plain("#A39B90", 0.55, coat=0.2),
        )
        box((0.42, 0.42, 0.09), (x, 3.25, 2.60), plain("#A39B90", 0.6), 0.01)
    box((6.6, 0.42, 0.16), (0.1, 3.25, 2.73), plain("#8E877E", 0.7), 0.01)
    glowing(box((6.6, 0.02, 0.03), (0.1, 3.02, 2.70), plain("#5B7DFF", glow=5), 0))
    lamp("AREA", (0.1, 2.95, 2.65), 34, "#5B7DFF", 6, (0.1, 1.2, 0), size_y=0.08)
    lamp("AREA", (-1.6, 3.1, 2.0), 60, "#7F9CFF", 2.0, (-0.8, 0, 0))
    box((6.8, 8, 0.05), (0.1, 0, 3.78), plain("#3A3438", 0.8), 0)
    table("Pair_05_06", *TABLE, 2.12, "turned", RACK, cue=True)
    shades("#20356E", watts=44, light="#F2F0FF", trim="#C9A45B", top=3.75)
    bench(-2.55, 0.9, 2.4, math.pi / 2, "#1E2C55")
    cue_rack(3.18, 2.2, -math.pi / 2)
    sconce((-2.9, 2.3, 1.9), "#FFD2A0", out=(1, 0, 0))
    sconce((3.2, 1.2, 1.9), "#FFD2A0", out=(-1, 0, 0))
    fill(120, "#E4E8FF", 60)
    return dict(camera=CAMERA, exposure=1.9)


def sky_loft():
    ground("harbourSkyloft", 5.2, rough=0.2, uneven=0.06)
    concrete = plain("#5A5F64", 0.7)
    walls(concrete, open_back=True, high=3.2)
    glowing(box((25, 0.02, 14), (0.4, 9, 2.5), kit.view("harbour", views.harbour(), 25, 14, 1.0), 0))
    steel = plain("#20252B", 0.35, metal=0.7)
    for x in np.linspace(-3.0, 3.3, 6):
        box((0.07, 0.12, 3.2), (x, 3.7, 1.6), steel, 0.005)
    for z in (0.06, 2.45, 3.1):
        box((6.4, 0.12, 0.07), (0.15, 3.7, z), steel, 0.005)
    box((6.8, 8, 0.06), (0.1, 0, 3.2), plain("#31363C", 0.8), 0)
    for y in (-1.5, 1.0, 3.4):
        box((6.6, 0.12, 0.24), (0.1, y, 3.05), steel, 0.005)
    glowing(box((0.02, 6.6, 0.03), (-2.97, 0.2, 2.75), plain("#49C3E8", glow=8), 0))
    lamp("AREA", (-2.85, 0.4, 2.7), 36, "#49C3E8", 6, (-2.2, 0.4, 0), size_y=0.1)
    table("Pair_07_08", *TABLE, 2.12, "steel", RACK)
    long_lamp("#20252B", "#DDF0FF", 90, 3.2)
    box((2.3, 0.85, 0.28), (-1.55, 2.85, 0.26), plain("#39424C", 0.8), 0.08)
    box((2.3, 0.22, 0.46), (-1.55, 3.2, 0.55), plain("#39424C", 0.8), 0.08)
    for x in (-2.2, -0.95):
        box((0.5, 0.16, 0.36), (x, 3.0, 0.56), plain("#49829A", 0.8), 0.07, 0.1 * x)
    turned([(0.14, 0), (0.02, 0.02), (0.014, 1.5), (0, 1.5)], (-2.72, 2.5, 0), steel)
    turned([(0.14, 1.42), (0.10, 1.66)], (-2.72, 2.5, 0), plain("#FFDFB8", 0.7, glow=2.2))
    lamp("POINT", (-2.72, 2.5, 1.5), 20, "#FFC98A", 0.1)
    cue_rack(3.18, 2.0, -math.pi / 2)
    lamp("POINT", (2.6, 2.9, 2.2), 40, "#FFC98A", 0.2)
    fill(150, "#F2F0FF", 80)
    return dict(camera=CAMERA, exposure=1.9)


def long_lamp(case, light, watts, top, length=1.7, wide=0.42, fringe=None, trim="#C9973B"):
    """One long box of light over the table."""
    (x, y), turn = TABLE
    box((length, wide, 0.09), (x, y, 1.80), plain(case, 0.3, coat=0.6), 0.012, turn + math.pi / 2)
    glowing(box((length - 0.06, wide - 0.06, 0.01), (x, y, 1.752), plain(light, glow=3.2), 0, turn + math.pi / 2))
    for ax, ay, _ in over_table([(-length * 0.36, 0), (length * 0.36, 0)]):
        rod((ax, ay, 1.84), (ax, ay, top), 0.006, brass(colour=trim))
    if fringe:
        box((length + 0.03, wide + 0.03, 0.11), (x, y, 1.775), plain(fringe, 0.8), 0.004, turn + math.pi / 2)
        glowing(box((length - 0.04, wide - 0.04, 0.01), (x, y, 1.715), plain(light, glow=3.2), 0, turn + math.pi / 2))
    for px, py, _ in over_table([(length * k, 0) for k in (-0.33, 0, 0.33)]):
        lamp("SPOT", (px, py, 1.70), watts / 2.3, light, 0.16, (px, py, 0), 150)


def curtain(x, y, high, wide, colour, turn=0.0):
    """Cloth hanging in folds."""
    steps = 60
    u = np.linspace(-wide / 2, wide / 2, steps)
    v = 0.035 * np.sin(u / wide * 44) + 0.012 * np.sin(u / wide * 97)
    points = [(a, b, z) for z in (0.02, high) for a, b in zip(u, v)]
    mesh = kit.bpy.data.meshes.new("curtain")
    mesh.from_pydata(points, [], [(k, k + 1, steps + k + 1, steps + k) for k in range(steps - 1)])
    kit.add(mesh, plain(colour, 0.8), (x, y, 0), turn, smooth=True)


def villa():
    ground("villaBilliard", 3.6, rough=0.28, coat=0.3)
    plaster = plain("#8A7A5E", 0.85)
    walls(plaster, high=3.1)
    panel = plain("#CFC3A4", 0.5, coat=0.2)
    box((6.3, 0.05, 0.9), (0.15, 3.68, 0.45), panel, 0.004)
    box((6.3, 0.08, 0.05), (0.15, 3.67, 0.92), panel, 0.01)
    for k in range(7):
        box((0.68, 0.07, 0.6), (-2.6 + k * 0.9, 3.67, 0.45), panel, 0.02)
    box((7.5, 0.05, 0.9), (-2.98, 0, 0.45), panel, 0.004, math.pi / 2)
    box((6.8, 8, 0.05), (0.1, 0, 3.1), plain("#C8BC9E", 0.8), 0)
    # Garden doors, with the last light on the lawn.
    for x in (-1.75, -0.95):
        window(x, 3.6, 1.22, 0.76, 2.3, panes=(2, 5), sky=views.garden, glow=0.75, frame="#E4DAC0")
    for side in (-2.42, -0.28):
        curtain(side, 3.5, 2.65, 0.5, "#3C2450")
    rod((-2.75, 3.5, 2.67), (0.05, 3.5, 2.67), 0.018, brass())
    lamp("AREA", (-1.35, 3.35, 1.5), 40, "#A8D8C4", 1.5, (-0.6, 0, 0.2))
    # Fireplace with a picture over it.
    marble = plain("#D8D0C0", 0.25, coat=0.5)
    box((0.24, 0.34, 1.0), (1.02, 3.5, 0.5), marble, 0.01)
    box((0.24, 0.34, 1.0), (2.18, 3.5, 0.5), marble, 0.01)
    box((1.7, 0.44, 0.12), (1.6, 3.48, 1.06), marble, 0.015)
    box((0.95, 0.05, 0.95), (1.6, 3.64, 0.47), plain("#0C0806", 0.9), 0)
    for k in range(9):
        turned(
            [(0.035, 0), (0.05, 0.07), (0.02, 0.2), (0.0, 0.27 + 0.03 * (k % 3))],
            (1.28 + k * 0.08, 3.52, 0.1),
            plain("#FF8A2A", glow=5),
            10,
        )
    for x in (1.4, 1.8):
        rod((x - 0.3, 3.5, 0.08), (x + 0.2, 3.46, 0.12), 0.045, wood("#160B05", "#3E2614"))
    lamp("POINT", (1.6, 3.3, 0.35), 34, "#FF9A45", 0.15)
    picture_frame(1.6, 3.66, 1.78, 1.05, 0.8, views.old_town, frame="#C29A4A")
    table("Pair_09_10", *TABLE, 2.2, "turned", RACK)
    shades("#51316E", watts=44, light="#FFE8C8", trim="#D2A957", top=3.05)
    for x in (0.62, 2.65):
        sconce((x, 3.6, 1.75), "#FFD9A8")
    box((0.8, 0.75, 0.26), (-2.35, 1.5, 0.32), plain("#6B3F5E", 0.75), 0.07)
    box((0.2, 0.78, 0.62), (-2.72, 1.5, 0.66), plain("#6B3F5E", 0.75), 0.07)
    for y in (1.12, 1.88):
        box((0.78, 0.13, 0.2), (-2.38, y, 0.53), plain("#6B3F5E", 0.75), 0.05)
    fill(120, "#FFF0DA", 70)
    return dict(camera=CAMERA, exposure=1.55)


def arena():
    ground("nineBallHall", 4.2, rough=0.12, uneven=0.04)
    walls(plain("#101014", 0.7), high=4.2)
    box((6.8, 8, 0.05), (0.1, 0, 4.15), plain("#08080A", 0.8), 0)
    rng = np.random.default_rng(12)
    for row in range(5):  # the stands, their seats just catching the light
        y, z = 2.35 + row * 0.34, 0.42 + row * 0.30
        box((6.2, 0.5, z), (0.15, y + 0.1, z / 2), plain("#16161C", 0.7), 0.004)
        glowing(
            box(
                (6.2, 0.012, 0.014),
                (0.15, y - 0.155, z - 0.01),
                plain("#D0558F" if row % 2 else "#2294D2", glow=3.0),
                0,
            )
        )
        for k in range(11):
            box(
                (0.42, 0.07, 0.36),
                (-2.65 + k * 0.56, y + 0.18, z + 0.2),
                plain(str(rng.choice(["#22222C", "#2A2A36", "#1C1C26"])), 0.5),
                0.03,
            )
    truss = plain("#A8ACB4", 0.35, metal=0.9)
    for y in (0.6, 0.9):
        for z in (3.0, 3.26):
            rod((-3, y, z), (3.3, y, z), 0.02, truss)
    for k in range(21):
        x = -3 + k * 0.3
        rod((x, 0.6, 3.0 if k % 2 else 3.26), (x + 0.3, 0.6, 3.26 if k % 2 else 3.0), 0.011, truss, steps=8)
        rod((x, 0.6, 3.0), (x + 0.3, 0.9, 3.0), 0.011, truss, steps=8)
    for k, x in enumerate((-2.4, -1.4, -0.4, 1.6, 2.5)):
        turned([(0, 0.26), (0.08, 0.26), (0.10, 0.05), (0.11, 0)], (x, 0.7, 2.68), plain("#0C0C10", 0.4))
        colour = ("#D0558F", "#6FB7FF", "#FFFFFF")[k % 3]
        glowing(ball((x, 0.7, 2.70), 0.07, plain(colour, glow=9)))
        lamp("SPOT", (x, 0.7, 2.62), 85, colour, 0.05, (x * 0.8, 2.8, 0.6), 50)
    for x, face in ((-1.75, "#14537A"), (2.0, "#6B2A4C")):
        glowing(box((1.5, 0.04, 0.78), (x, 3.6, 2.85), plain(face, glow=0.8), 0.01))
        for k in range(3):
            glowing(ball((x - 0.4 + k * 0.4, 3.56, 2.85), 0.13, plain(("#F5BD16", "#F6F1E4", "#D22B20")[k], glow=0.5)))
    table("Pair_11_12", *TABLE, 2.2, "steel", ["#F5BD16", "#1D3F9E", "#D22B20"], cue=True)
    long_lamp("#0E0E12", "#F6F9FF", 110, 4.1, wide=0.7)
    for x in (-2.9, 3.2):
        glowing(box((0.02, 6.0, 0.03), (x, 0.2, 0.25), plain("#D0558F", glow=6), 0))
        lamp("AREA", (x * 0.97, 0.2, 0.3), 26, "#D0558F", 5.5, (0, 0.2, 0.0), size_y=0.08)
    for x in (-1.8, 0.2, 2.2):
        lamp("SPOT", (x, 1.2, 3.6), 70, "#B9A8FF", 0.1, (x, 3.2, 1.1), 80)
    fill(130, "#E6ECFF", 60)
    return dict(camera=CAMERA, exposure=2.0)


def chandelier(x, y, z, size=1.0):
    gold = brass(0.2, "#D8A63A")
    rod((x, y, z + 0.2 * size), (x, y, 4.2), 0.012, gold)
    turned([(0, -0.28), (0.05, -0.22), (0.02, -0.12), (0.09, 0), (0.03, 0.14), (0.05, 0.24)], (x, y, z), gold)
    rng = np.random.default_rng(int(x * 10) + 77)
    for ring, (radius, level, count) in enumerate(((0.52, 0.0, 12), (0.32, 0.22, 8))):
        turned(
            [(radius * size - 0.012, level), (radius * size + 0.012, level), (radius * size, level + 0.02)],
            (x, y, z),
            gold,
        )
        for k in range(count):
            a = 2 * math.pi * k / count + ring * 0.2
            px, py = x + radius * size * math.cos(a), y + radius * size * math.sin(a)
            rod((x, y, z + level - 0.05), (px, py, z + level), 0.008, gold, steps=8)
            glowing(
                turned(
                    [(0.014, 0), (0.018, 0.03), (0, 0.09)], (px, py, z + level + 0.07), plain("#FFD08A", glow=16), 10
                )
            )
            rod((px, py, z + level), (px, py, z + level + 0.07), 0.011, plain("#F4EBD6", 0.6), steps=8)
            for drop in range(3):
                ball((px, py, z + level - 0.05 - drop * 0.045), 0.013, plain("#FFF4E0", 0.02, coat=1.0, glow=0.25))
    lamp("POINT", (x, y, z + 0.15), 100 * size, "#FFCF8A", 0.35)


def casino():
    ground("dezirAdivov", 5.0, rough=0.13, uneven=0.05)
    walls(plain("#5E1616", 0.75), high=4.2)
    gold, marble = brass(0.28, "#D8A63A"), plain("#CDB998", 0.2, coat=0.6)
    box((6.8, 8, 0.05), (0.1, 0, 4.18), plain("#8E6E44", 0.7), 0)
    for x in (-2.7, -1.15, 1.35, 2.95):
        turned([(0.24, 0), (0.24, 0.14), (0.17, 0.24), (0.16, 2.7)], (x, 3.25, 0), marble)
        turned([(0.165, 2.66), (0.19, 2.72), (0.17, 2.78), (0.27, 3.02), (0.29, 3.08)], (x, 3.25, 0), gold)
        turned([(0.185, 0.22), (0.20, 0.25), (0.185, 0.28)], (x, 3.25, 0), gold)
    box((6.7, 0.6, 0.24), (0.1, 3.3, 3.2), marble, 0.02)
    box((6.7, 0.64, 0.05), (0.1, 3.3, 3.1), gold, 0.01)
    for x, wide in ((-1.95, 0.9), (0.1, 1.9), (2.15, 0.9)):
        curtain(x - wide * 0.36, 3.6, 3.05, wide * 0.45, "#7A1420")
        curtain(x + wide * 0.36, 3.6, 3.05, wide * 0.45, "#7A1420")
    # A mirror between the curtains, and slim tables in the depth.
    box((0.95, 0.04, 1.9), (0.1, 3.62, 1.75), gold, 0.02)
    box((0.82, 0.05, 1.77), (0.1, 3.615, 1.75), plain("#C8C0B4", 0.04, metal=1.0), 0.005)
    for x in (-2.0, 2.2):
        turned(
            [(0.28, 0), (0.06, 0.06), (0.05, 0.7), (0.40, 0.74), (0.42, 0.78), (0, 0.79)],
            (x, 2.45, 0),
            wood("#2E0F08", "#95502C"),
        )
        turned([(0.36, 0.792), (0, 0.793)], (x, 2.45, 0), plain("#1E5A38", 0.9))
        for k in range(4):
            turned(
                [(0, 0.03 * (k + 1)), (0.03, 0.03 * (k + 1)), (0.03, 0)],
                (x - 0.15 + 0.09 * k, 2.35 + 0.05 * k, 0.79),
                plain(("#3B6CF4", "#B8141B", "#F5BE00", "#17191D")[k], 0.35),
            )
    table("Pair_13_14", *TABLE, 2.2, "turned", RACK)
    chandelier(0.55, 0.1, 2.35, 1.0)
    chandelier(-1.75, 2.2, 2.75, 0.8)
    chandelier(2.3, 2.6, 2.8, 0.7)
    for x, y, _ in over_table([(-0.6, 0), (0, 0), (0.6, 0)]):
        lamp("SPOT", (x, y, 2.1), 78, "#FFE4BC", 0.12, (x, y, 0), 110)
    for x in (-2.7, 2.95):
        sconce((x, 3.06, 1.9), "#FFCF8A")
    box((6.4, 0.06, 0.95), (3.17, 0.2, 0.475), wood("#2E0F08", "#7E3E24", upright=True), 0.004, math.pi / 2)
    box((6.4, 0.08, 0.05), (3.16, 0.2, 0.97), gold, 0.01, math.pi / 2)
    picture_frame(3.17, 1.5, 2.0, 1.0, 1.3, views.garden, math.pi / 2, "#D8A63A")
    fill(110, "#FFE8C8", 60)
    return dict(camera=CAMERA, exposure=1.5)


def snooker_club():
    ground("crownSnookerClub", 3.4, rough=0.95, uneven=0.0)
    panel = wood("#1B0F08", "#5E3E26", upright=True, rough=0.35)
    walls(panel, high=3.1)
    mould = wood("#24140A", "#744C2C", rough=0.3, coat=0.6)
    for x in np.arange(-2.6, 3.2, 0.92):
        box((0.74, 0.05, 0.72), (x, 3.68, 0.5), mould, 0.02)
        box((0.60, 0.06, 0.58), (x, 3.675, 0.5), panel, 0.02)
        box((0.74, 0.05, 1.45), (x, 3.68, 1.78), mould, 0.02)
        box((0.60, 0.06, 1.31), (x, 3.675, 1.78), panel, 0.02)
    box((6.4, 0.1, 0.07), (0.15, 3.66, 0.96), mould, 0.012)
    box((6.4, 0.16, 0.14), (0.15, 3.63, 2.72), mould, 0.02)
    box((6.8, 8, 0.05), (0.1, 0, 3.08), plain("#5E5240", 0.8), 0)
    for y in (-0.6, 1.4, 3.2):
        box((6.5, 0.16, 0.14), (0.1, y, 2.99), mould, 0.012)
    for x, tone in ((-1.68, views.garden), (0.16, views.yard), (2.0, views.old_town)):
        picture_frame(x, 3.62, 1.85, 0.78, 0.62, tone, frame="#B08A3C")
        lamp("SPOT", (x, 3.2, 2.7), 34, "#FFE0B0", 0.04, (x, 3.65, 1.8), 70)
    bench(-2.62, 1.3, 2.9, math.pi / 2, "#3E1A12")
    bench(0.1, 3.28, 2.8, 0.0, "#3E1A12")
    for x in (-1.22, 2.5):
        sconce((x, 3.58, 1.95), "#FFD9A0")
    sconce((-2.9, -0.4, 1.8), "#FFD9A0", out=(1, 0, 0))
    cue_rack(3.18, 2.1, -math.pi / 2, 8)
    picture_frame(3.17, 0.7, 1.85, 0.9, 0.66, views.garden, math.pi / 2, "#B08A3C")
    reds = ["#B8141B"] * 15
    table("Pair_15_16", (0.75, 0.12), TABLE[1], 2.75, "turned", reds)
    long_lamp("#1E3A28", "#FFE6B0", 110, 3.0, length=1.9, wide=0.36, fringe="#1E4A30", trim="#E4B300")
    fill(120, "#FFE8C4", 60)
    return dict(camera=CAMERA, exposure=1.9)


INTERIORS = dict(
    cornerPub=corner_pub,
    railAndChalkBar=goods_shed,
    oldTownPoolHall=old_hall,
    harbourSkyloft=sky_loft,
    villaBilliard=villa,
    nineBallHall=arena,
    dezirAdivov=casino,
    crownSnookerClub=snooker_club,
)
