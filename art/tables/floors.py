"""The rooms' floors from above, for the screen behind each table: floors.py [Pair_01_02 ...]

The phone shows only strips of them at the sides and the top, with buttons on them: quiet, dark at the edges, and
a little out of focus, so that the table stands out sharp."""

import os
import sys

import numpy as np
from PIL import Image

import shape
from fields import blur, linear, mix, noise, step, to_srgb
from venues import CUPS, VENUES, seed
from wood import board

WIDTH, HEIGHT = 2400, 1080
PICTURE = (355, 127, 1.339)  # where the table's picture lies on the screen, and its size there
X = np.arange(WIDTH, dtype=np.float32)[None, :] + 0.5
Y = np.arange(HEIGHT, dtype=np.float32)[:, None] + 0.5
SIZE = (HEIGHT, WIDTH)
MIDDLE = (1153, 572)


def line(distance, half, soft=1.0):
    return step(half + soft, half - soft, np.abs(distance))


def paint(picture, colour, share):
    return mix(picture, np.asarray(colour, np.float32), share[..., None])


def boards(dark, light, width, seed, lying=True, ring=9.0):
    """Floor boards side by side, each from its own tree, butted at odd places."""
    rows, length = (HEIGHT, WIDTH) if lying else (WIDTH, HEIGHT)
    rng = np.random.default_rng(seed)
    tone, gap = np.zeros((rows, length), np.float32), np.zeros((rows, length), np.float32)
    for k, top in enumerate(range(0, rows, width)):
        start = -int(rng.integers(0, 900))
        high = min(width, rows - top)
        while start < length:
            long = int(rng.integers(900, 1500))
            t, pores = board(long, width, 1, seed + 17 * k + start % 97, ring, slant=0.05)
            a, b = max(start, 0), min(start + long, length)
            if b > a:
                part = (slice(top, top + high), slice(a, b))
                tone[part] = (0.8 * t - pores + rng.uniform(-0.75, 0.75))[:high, a - start : b - start]
                gap[top : top + high, max(start, 0) : max(start + 2, 0)] = 1
            start += long
        gap[top : top + 2] = 1
    if not lying:
        tone, gap = tone.T, gap.T
    wood = mix(linear(dark), linear(light), np.clip(0.5 + 0.28 * tone, 0, 1.3)[..., None])
    return wood * (1 - 0.85 * gap)[..., None]


def rug(picture, ground, border, thread, mark, box):
    """A woven rug under the table: a border of lozenges between two bands, and fringes at its short ends."""
    left, top, right, bottom = box
    edge = shape.box_distance(X, Y, left, top, right, bottom)
    weave = 1 + 0.16 * np.sin(X * 1.9) * np.sin(Y * 1.9) + 0.10 * noise(SIZE, 3, 2, 77)
    fringe = (
        ((X < left) | (X > right))
        & (np.abs(X - (left + right) / 2) < (right - left) / 2 + 26)
        & (Y > top)
        & (Y < bottom)
    )
    strands = 0.55 + 0.45 * np.sin(Y * 1.15 + 2 * np.sin(X * 0.12 + Y * 0.05))
    picture = paint(picture, linear(thread) * 0.7, fringe * strands * 0.9)
    picture = np.where((edge < 0)[..., None], linear(ground) * weave[..., None], picture)
    band = (edge < -16) & (edge > -66)
    picture = np.where(band[..., None], linear(border) * weave[..., None], picture)
    for at in (-14, -18, -64, -70):
        picture = paint(picture, linear(thread), line(edge - at, 1.2) * 0.6)
    upright = np.minimum(X - left, right - X) < np.minimum(Y - top, bottom - Y)
    along = np.where(upright, Y - (top + bottom) / 2, X - (left + right) / 2)
    cell = (along / 44) % 1 - 0.5
    lozenge = np.abs(cell) * 44 / 13 + np.abs(edge + 41) / 17
    picture = paint(picture, linear(thread), band * step(1.06, 0.94, lozenge) * 0.75)
    picture = paint(picture, linear(mark), band * step(0.66, 0.54, lozenge))
    knot = np.hypot((np.abs(cell) - 0.5) * 44, edge + 41)
    picture = paint(picture, linear(mark), band * step(6, 5, knot) * 0.8)
    dx, dy = np.minimum(X - left, right - X) - 41, np.minimum(Y - top, bottom - Y) - 41
    block = np.maximum(np.abs(dx), np.abs(dy)) < 25
    star = np.abs(dx) + np.abs(dy)
    picture = np.where(block[..., None], linear(border) * weave[..., None], picture)
    picture = paint(picture, linear(thread), block * step(21, 19, star) * 0.75)
    return paint(picture, linear(mark), block * step(13, 11, star))


def corner_pub(seed):
    return boards("#2A170B", "#8A5B30", 72, seed)


def goods_shed(seed):
    """Worn planks, and the rails of a goods trolley let into them."""
    floor = boards("#33261A", "#8C6F4E", 120, seed, lying=False, ring=12)
    dust = np.clip(noise(SIZE, 260, 160, seed + 5), -1.5, 1.5)
    floor = floor * (1 + 0.14 * dust)[..., None]
    for x in (96, 2022, 2318):
        bed = line(X - x, 22, 2) + 0 * Y
        floor = paint(floor, linear("#120E0B"), bed * 0.92)
        steel = line(X - x, 12, 1.5) + 0 * Y
        scuff = 0.75 + 0.25 * noise(SIZE, 2, 90, seed + 6)
        worn = np.exp(-(((X - x + 3) / 5) ** 2)) * 0.9 + 0.25
        floor = np.where((steel > 0.5)[..., None], linear("#9A938A") * (worn * scuff)[..., None], floor)
        for y in range(90, HEIGHT, 240):
            floor = paint(floor, linear("#5B544C"), step(7, 5.5, np.hypot(X - x - 17, Y - y)) * 0.8)
    stripe = line(Y - 78, 9) * step(-0.8, 0.4, noise(SIZE, 14, 9, seed + 7)) + 0 * X
    return paint(floor, linear("#A33A26"), stripe * 0.5)


def old_hall(seed):
    """Chequered tiles."""
    a, b = (X - MIDDLE[0]) / 118, (Y - MIDDLE[1]) / 118
    dark_tile = (np.floor(a) + np.floor(b)) % 2
    veins = np.exp(-np.abs(noise(SIZE, 90, 50, seed) + 0.4 * noise(SIZE, 18, 14, seed + 1)) * 9)
    cell = np.random.default_rng(seed).uniform(0.82, 1.12, (40, 40)).astype(np.float32)
    own = cell[np.floor(b).astype(int) % 40, np.floor(a).astype(int) % 40]
    floor = mix(linear("#8E8C88"), linear("#1B1E26"), dark_tile[..., None]) * own[..., None]
    floor = floor * (1 + (0.5 * dark_tile - 0.18) * veins)[..., None]
    joint = np.maximum(line((a % 1) * 118, 1.6), line((b % 1) * 118, 1.6))
    return paint(floor, linear("#15141A"), joint * 0.85)


def dusk(floor):
    """The sky's last light, cast on the floor by tall windows."""
    light = np.ones(SIZE + (3,), np.float32) * 0.62
    for centre in (170, 2170):  # the windows' panes, cast slanting on the floor
        u, v = X - centre - (Y - 560) * 0.22, Y - 560
        pane = step(0, 14, 105 - np.abs(u)) * step(0, 20, 470 - np.abs(v)) * step(0, 10, np.abs(u) - 5)
        pane = pane * step(0, 10, np.abs((v + 60) % 230 - 115) - 4)
        light += blur(pane, 5)[..., None] * linear("#6D8FE8") * 1.5
    return floor * light


def sky_loft(seed):
    """Polished concrete."""
    cloud = noise(SIZE, 300, 210, seed) + 0.6 * noise(SIZE, 70, 60, seed + 1) + 0.25 * noise(SIZE, 3, 3, seed + 2)
    floor = linear("#4C5258") * (1 + 0.15 * cloud)[..., None]
    for x in (210, 2180):
        floor = paint(floor, linear("#101317"), line(X - x, 1.8) * 0.9 + 0 * Y)
    return paint(floor, linear("#101317"), line(Y - 92, 1.8) * 0.9 + 0 * X)


def city_lights(floor):
    """Lights from across the water, drawn long by the polish."""
    rng = np.random.default_rng(59)
    for _ in range(26):
        x = rng.choice([rng.uniform(30, 330), rng.uniform(1990, 2370)])
        y, long = rng.uniform(60, 1020), rng.uniform(60, 240)
        glow = np.exp(-(((X - x) / rng.uniform(3, 9)) ** 2) - ((Y - y) / long) ** 2)
        colour = linear(str(rng.choice(["#49C3E8", "#2E7FA8", "#FFC98A", "#8FD8F2"])))
        floor = floor + glow[..., None] * colour * rng.uniform(0.05, 0.16)
    return floor


def villa(seed):
    """Herringbone parquet."""
    wide, long = 38, 190
    c = np.float32(np.sqrt(0.5))
    u, v = (X + Y) * c, (Y - X) * c
    # Blocks one way and the other by turns: the classic pattern has its period along the diagonal of the lattice.
    i, j = np.floor(u / wide).astype(int), np.floor(v / wide).astype(int)
    times = long // wide
    phase = (i - j) % (2 * times)
    flat = phase < times
    start_i, start_j = np.where(flat, i - phase, i), np.where(flat, j, j - (2 * times - 1 - phase))
    along = np.where(flat, u - start_i * wide, v - start_j * wide)
    across = np.where(flat, v - j * wide, u - i * wide)
    pick = np.random.default_rng(seed).random((4096, 2), dtype=np.float32)
    own = (start_i * 73 + start_j * 151 + flat * 977) % 4096
    plank, pores = board(1400, 480, 1, seed, 8)
    px = (along + pick[own, 0] * 1200).astype(int) % 1400
    py = (across + pick[own, 1] * 440).astype(int) % 480
    tone = plank[py, px] * 0.8 - pores[py, px] + (pick[own, 0] - 0.5) * 1.5
    floor = mix(linear("#3B2010"), linear("#9C6A3C"), np.clip(0.5 + 0.25 * tone, 0, 1.2)[..., None])
    seam = np.minimum(np.minimum(across, wide - across), np.minimum(along, long - along))
    return floor * (0.25 + 0.75 * step(0.2, 1.8, seam))[..., None]


def arena(seed):
    """A black stage."""
    floor = np.ones(SIZE + (3,), np.float32) * linear("#191A20") * (1 + 0.10 * noise(SIZE, 5, 5, seed))[..., None]
    for x in range(-47, WIDTH, 300):
        floor = paint(floor, linear("#050507"), line(X - x, 1.6) + 0 * Y)
    return floor


def light_strips(floor):
    """Two rounds of light let into the stage."""
    edge = shape.box_distance(X, Y, 262, 58, 2044, 1200, 46)
    floor = floor + (np.exp(-np.abs(edge) / 46) * 0.07)[..., None] * linear("#D0558F") * 3
    floor = paint(floor, linear("#E77BAF"), line(edge, 2.6, 1.2) * 0.85)
    outer = shape.box_distance(X, Y, 120, -60, 2186, 1300, 60)
    floor = floor + (np.exp(-np.abs(outer) / 30) * 0.05)[..., None] * linear("#2294D2") * 2.5
    return paint(floor, linear("#2E8FC4"), line(outer, 1.6, 1.2) * 0.55)


def casino(seed):
    """Marble set on its corners, with gold let in between and a flower in every light stone."""
    cell = 236
    u, v = (X - MIDDLE[0] + Y - MIDDLE[1]) / cell, (Y - MIDDLE[1] - X + MIDDLE[0]) / cell
    dark = (np.floor(u) + np.floor(v)) % 2
    flow = noise(SIZE, 150, 90, seed) + 0.5 * noise(SIZE, 40, 30, seed + 1) + 0.2 * noise(SIZE, 9, 7, seed + 2)
    veins = np.exp(-np.abs(flow) * 7) + 0.5 * np.exp(-np.abs(flow - 0.9) * 12)
    light_stone = linear("#A58B66") * (1 + 0.10 * flow - 0.28 * veins)[..., None]
    dark_stone = linear("#2A1812") * (1 + 0.18 * flow)[..., None] + veins[..., None] * linear("#8A6A4A") * 0.30
    floor = np.where((dark > 0.5)[..., None], dark_stone, light_stone)
    fu, fv = u % 1 - 0.5, v % 1 - 0.5
    inlay = np.minimum(0.5 - np.abs(fu), 0.5 - np.abs(fv)) * cell * 0.7071
    gold = linear("#C89A3E") * (0.9 + 0.2 * noise(SIZE, 30, 30, seed + 4))[..., None]
    x, y = (fu - fv) * cell / 2, (fu + fv) * cell / 2
    radius, angle = np.hypot(x, y), np.arctan2(y, x)
    flower = step(2, 0, radius - 33 * np.sqrt(np.abs(np.cos(2 * angle)) + 0.02)) * (dark < 0.5)
    share = np.clip(line(inlay, 3.4) + line(inlay - 13, 1.1) * 0.7 * dark + flower * 0.8, 0, 1)
    return mix(floor, gold, share[..., None] * 0.9)


def crown(x, y, size):
    """A crown's outline: three points with pearls on a band."""
    x, y = x / size, y / size
    tips = 0.62 - 0.62 * np.abs(((x + 0.5) * 2 + 0.5) % 1 - 0.5) * 2
    body = (np.abs(x) < 0.5) & (y < 0.28) & (y > -0.42 + 0.75 * (0.62 - tips) - 0.05 * (np.abs(x) < 0.2))
    band = (np.abs(x) < 0.5) & (y > 0.34) & (y < 0.46)
    pearls = np.minimum(np.hypot(x, y + 0.56), np.hypot(np.abs(x) - 0.5, y + 0.5)) < 0.085
    return (body | band | pearls).astype(np.float32)


def snooker_club(seed):
    """A deep red carpet woven with crowns."""
    pile = 1 + 0.20 * noise(SIZE, 2.2, 2.2, seed) + 0.08 * noise(SIZE, 60, 60, seed + 1)
    floor = linear("#6E1414") * pile[..., None]
    wide, high = 118, 118
    u, v = (X - MIDDLE[0]) / wide, (Y - MIDDLE[1]) / high
    lattice = np.minimum(np.abs((u + v) % 1 - 0.5), np.abs((u - v) % 1 - 0.5)) * wide * 0.7071
    thread = linear("#B8842E") * pile[..., None]
    row = np.round(v * 2)
    shift = (row % 2) * 0.5
    marks = crown(((u - shift + 0.5) % 1 - 0.5) * wide, (v * 2 - row) * high / 2, 27)
    share = np.maximum(line(lattice, 1.6) * 0.36, marks * 0.62)
    return mix(floor, thread, share[..., None])


PUB_RUG = dict(ground="#4A1712", border="#1E0E0A", thread="#B08A50", mark="#7A2A1C", box=(352, 60, 1956, 1160))
VILLA_RUG = dict(ground="#3A1F3C", border="#251127", thread="#C2A36A", mark="#6B3A66", box=(330, 66, 1978, 1160))

# The ground itself, what lies or falls on it, and how brightly the room's lamps reach it.
FLOORS = dict(
    cornerPub=(corner_pub, lambda floor: rug(floor, **PUB_RUG), 0.8),
    railAndChalkBar=(goods_shed, None, 0.85),
    oldTownPoolHall=(old_hall, dusk, 0.6),
    harbourSkyloft=(sky_loft, city_lights, 0.8),
    villaBilliard=(villa, lambda floor: rug(floor, **VILLA_RUG), 1.0),
    nineBallHall=(arena, light_strips, 1.0),
    dezirAdivov=(casino, None, 0.62),
    crownSnookerClub=(snooker_club, None, 0.62),
)


def light_floor(floor, name, colour, level):
    """The lamp's pool, the table's wide and close shadows, and dark edges."""
    table = shape.load(name)
    x0, y0, size = PICTURE
    margin = table["top"] - 5
    box = [
        x0 + (table["left"] - margin) * size,
        y0 + (table["top"] - margin) * size,
        x0 + (table["right"] + margin) * size,
        y0 + (table["bottom"] + margin) * size,
    ]
    under = (shape.box_distance(X, Y, *box, 40) < 0).astype(np.float32)
    shadow = (1 - 0.80 * blur(under, 70)) * (1 - 0.62 * blur(np.roll(under, 7, 0), 16))
    pool = np.exp(-(((X - MIDDLE[0]) / 1150) ** 2) - ((Y - MIDDLE[1]) / 900) ** 2)
    sides = step(-60, 330, np.minimum(X, WIDTH - X)) * (0.35 + 0.65 * step(-40, 110, np.minimum(Y, HEIGHT - Y)))
    light = pool * shadow * sides * 0.62 * level
    warm = linear(colour)
    return floor * light[..., None] * (warm / warm.mean())


def make(name):
    look = {**VENUES, **CUPS}[name]
    ground, over, level = FLOORS[look["venue"]]
    floor = ground(seed(name) + 500)
    floor = over(floor) if over else floor
    picture = light_floor(floor.astype(np.float32), name, look["lamps"]["colour"], level)
    picture = np.stack([blur(picture[..., c], 1.3) for c in range(3)], -1)
    dither = np.random.default_rng(1).uniform(-0.5, 0.5, SIZE + (1,))  # keeps the long dark slopes free of bands
    out = np.clip(to_srgb(picture) * 255 + 0.5 + dither, 0, 255).astype(np.uint8)
    path = (
        "RariviZavevivarav/CaromGameBackground" if name == "Carom" else f"OriginalVideoUI/LevelPairs/{name}_Background"
    )
    Image.fromarray(out).save(os.path.join(shape.ROOT, f"assets/{path}.jpg"), quality=90, subsampling=0)


if __name__ == "__main__":
    for each in sys.argv[1:] or [*VENUES, "Carom"]:
        make(each)
