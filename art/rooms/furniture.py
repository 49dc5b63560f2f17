"""What rooms are furnished with: floor and walls, lamps over the table, windows, benches, bottles and the like."""

import math

import kit
import numpy as np
import views
from floors import FLOORS
from kit import ball, box, brass, glowing, lamp, plain, rod, turned, wood
from venues import VENUES, seed

TABLE = ((0.62, -0.28), 0.30)  # place and turn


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
