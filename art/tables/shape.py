"""The table seen from above, from the very lines that the balls run on: where cloth, cushion, wood and pocket lie."""

import json
import os

import numpy as np

from fields import resize

ROOT = os.path.dirname(os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
WIDTH, HEIGHT = 1192, 697


def load(name):
    with open(os.path.join(ROOT, "assets/tables/geometry.json")) as file:
        table = next(t for t in json.load(file)["tables"] if t["name"] == name)
    if name == "Carom":  # counted in a space of its own; this is where its picture has the bed
        table.update(
            left=82.65,
            right=1109.36,
            top=101.37,
            bottom=595.63,
            ballRadius=16.4,
            pockets=[],
            headSpot=(339.3, 348.5),
            footSpot=(852.7, 348.5),
        )
    if name == "MiniSnooker":  # its spots are counted in the picture's 1174 x 681 pixels
        table["spots"] = {k: (x * WIDTH / 1174, y * HEIGHT / 681) for k, (x, y) in table["spots"].items()}
    return table


def grid(scale):
    """Sample positions in source pixels."""
    x = (np.arange(int(WIDTH * scale), dtype=np.float32) + 0.5) / scale
    y = (np.arange(int(HEIGHT * scale), dtype=np.float32) + 0.5) / scale
    return x[None, :], y[:, None]


def _tangent(point, other, centre, radius):
    """Where the line from a jaw's end touches the hole, on the side away from the other jaw."""
    away = point - centre
    distance = np.hypot(*away)
    if distance <= radius:
        return None
    angle = np.arccos(radius / distance)
    spots = []
    for turn in (angle, -angle):
        c, s = np.cos(turn), np.sin(turn)
        spots.append(centre + radius * np.array([c * away[0] - s * away[1], s * away[0] + c * away[1]]) / distance)
    return max(spots, key=lambda spot: np.hypot(*(spot - other)))


def play_line(table):
    """The closed line round the cloth: rails, jaws, and through the middle of each hole."""
    if not table["pockets"]:
        t = table
        return np.array(
            [(t["left"], t["top"]), (t["right"], t["top"]), (t["right"], t["bottom"]), (t["left"], t["bottom"])]
        )
    jaws = np.array(table["jaws"])
    pockets = table["pockets"]
    # For each pocket, clockwise on the screen: the jaw before it, then the one after it. Jaws begin at the rail.
    corner = lambda before, after, k: ((jaws[before], jaws[after]), k)
    order = [
        corner(2, 0, 0),
        corner(3, 7, 1),
        corner(8, 10, 2),
        corner(21, 19, 5),
        corner(18, 14, 4),
        corner(11, 13, 3),
    ]
    line = []
    for (before, after), k in order:
        centre, radius = np.array(pockets[k]["capture"]), pockets[k]["holeRadius"]
        (a0, a1), (b0, b1) = _from_rail(before, centre), _from_rail(after, centre)
        line += [a0, a1, _tangent(a1, b1, centre, radius), centre, _tangent(b1, a1, centre, radius), b1, b0]
    return np.array([p for p in line if p is not None])


def _from_rail(jaw, centre):
    """A jaw from its end at the rail to its end at the hole; some are stored the other way round."""
    near, far = sorted(jaw, key=lambda p: np.hypot(*(p - centre)))
    return far, near


def polygon_distance(points, scale=2):
    """Signed distance to a closed line, negative inside, at the given samples per source pixel."""
    x, y = grid(scale)
    nearest = np.full((y.size, x.size), 1e9, np.float32)
    inside = np.zeros((y.size, x.size), bool)
    for a, b in zip(points, np.roll(points, -1, 0)):
        edge = b - a
        length = float(edge @ edge)
        if length < 1e-9:
            continue
        t = np.clip(((x - a[0]) * edge[0] + (y - a[1]) * edge[1]) / length, 0, 1)
        nearest = np.minimum(nearest, (x - a[0] - t * edge[0]) ** 2 + (y - a[1] - t * edge[1]) ** 2)
        crosses = (a[1] > y) != (b[1] > y)
        if a[1] != b[1]:
            inside ^= crosses & (x < (b[0] - a[0]) * (y - a[1]) / (b[1] - a[1]) + a[0])
    distance = np.sqrt(nearest)
    return np.where(inside, -distance, distance)


def box_distance(x, y, left, top, right, bottom, radius=0.0):
    """Signed distance to a box with round corners, negative inside."""
    dx = np.abs(x - (left + right) / 2) - ((right - left) / 2 - radius)
    dy = np.abs(y - (top + bottom) / 2) - ((bottom - top) / 2 - radius)
    return np.hypot(np.maximum(dx, 0), np.maximum(dy, 0)) + np.minimum(np.maximum(dx, dy), 0) - radius


def upsample(a, scale):
    return resize(a, int(WIDTH * scale), int(HEIGHT * scale))
