"""Lights a surface seen straight from above: lamps over the cloth, a soft ceiling, and what lacquer and brass mirror.

Every term is worked out, none is sampled by chance, so the picture has no noise and is the same each time."""

import numpy as np

from fields import blur, linear, resize, step

CEILING = 0.14  # soft light from everywhere above
SHINE = 0.045  # share of light that lacquer mirrors when seen from straight above


def lamp_points(lamps):
    """The lamps as points with shares that add up to 1, relative to the table's middle."""
    height, points = lamps["height"], []
    for px, py in lamps["places"]:
        if lamps["kind"] == "box":
            w, h = lamps["size"]
            points += [(px + w * (i / 11 - 0.5), py + h * (j / 2 - 0.5)) for i in range(12) for j in range(3)]
        elif lamps["kind"] == "ring":
            points += [(px + 150 * np.cos(a), py + 150 * np.sin(a)) for a in np.arange(6) * np.pi / 3]
        else:
            points.append((px, py))
    return [(x, y, height, 1 / len(points)) for x, y in points]


def normals(height, scale):
    dy, dx = np.gradient(height * scale)
    length = np.sqrt(dx * dx + dy * dy + 1)
    return -dx / length, -dy / length, 1 / length


def _panel(x, y, rx, ry, rz, panel, soft, soft_ends=None):
    """How much of a glowing box at a height a mirrored ray meets."""
    cx, cy, w, h, height, glow = panel
    rz = np.maximum(rz, 0.05)
    hx, hy = x + rx / rz * height - cx, y + ry / rz * height - cy
    along = step(-(soft_ends or soft), soft_ends or soft, w / 2 - np.abs(hx))
    across = step(-soft, soft, h / 2 - np.abs(hy))
    return glow * along * across * (rz > 0.06)


def shade(surface):
    t, lamps = surface.table, surface.look["lamps"]
    middle_x, middle_y = (t["left"] + t["right"]) / 2, (t["top"] + t["bottom"]) / 2
    x, y = surface.x - middle_x, surface.y - middle_y
    nx, ny, nz = normals(surface.height, surface.scale)
    warm = linear(lamps["colour"])
    warm = warm / (warm @ np.array([0.21, 0.72, 0.07], np.float32))

    # Light from the lamps as one vector for each place: right as long as no lamp sinks below a surface's horizon.
    small_x, small_y = x[:, ::8], y[::8]
    flow = np.zeros((3, small_y.size, small_x.size), np.float32)
    for px, py, pz, share in lamp_points(lamps):
        dx, dy, dz = px - small_x, py - small_y, pz - 20
        distance = np.sqrt(dx * dx + dy * dy + dz * dz)
        strength = share * dz / distance**5.4  # falls with the square, and the shade narrows to the side
        flow += np.stack([dx * strength, dy * strength, dz * strength])
    flow /= flow[2].max()
    fx, fy, fz = (resize(f, x.size, y.size) for f in flow)
    direct = np.clip(nx * fx + ny * fy + nz * fz, 0, None) ** 1.35  # a deeper pool of light, as a camera has it

    # Corners and the foot of the cushions get less of the ceiling, and the lamps' light is partly shut out there.
    hollow = blur(surface.height, 5 * surface.scale) - surface.height
    hollow_wide = blur(surface.height, 16 * surface.scale) - surface.height
    opening = np.exp(-np.clip(hollow, 0, None) / 16 - np.clip(hollow_wide, 0, None) / 40)
    foot = np.clip(-surface.nose, 0, None)
    near, far = surface.look.get("foot", (0.40, 0.22))
    shadow = 1 - near * np.exp(-((foot / 3.6) ** 1.3)) - far * np.exp(-foot / 10)
    shadow = np.where(surface.is_bed, shadow, 1)
    lip = np.where(surface.is_bed | surface.is_cushion, 1 - 0.6 * np.exp(-np.clip(surface.rim, 0, None) / 3.5), 1)
    light = (lamps.get("power", 1.1) * direct * shadow + CEILING * opening * (0.5 + 0.5 * nz)) * lip
    picture = surface.colour * light[..., None] * warm

    _add_gloss(picture, surface, x, y, nx, ny, nz, direct, warm)
    _holes(picture, surface, warm)
    return picture


def _add_gloss(picture, surface, x, y, nx, ny, nz, direct, warm):
    t, lamps = surface.table, surface.look["lamps"]
    rx, ry, rz = 2 * nz * nx, 2 * nz * ny, 2 * nz * nz - 1
    half_w, half_h = (t["right"] - t["left"]) / 2 + 60, (t["bottom"] - t["top"]) / 2 + 60
    wide, soft_edge = surface.look.get("strips", (45, 26))
    strips = [
        (0, -half_h, 2 * half_w, wide, 640, 1.5),
        (0, half_h, 2 * half_w, wide, 640, 1.0),
        (-half_w, 0, wide, 2 * half_h, 640, 1.2),
        (half_w, 0, wide, 2 * half_h, 640, 1.2),
    ]
    window = (0, -660, 1000, 300, 620, 4.0)
    mirrored = _panel(x, y, rx, ry, rz, window, 26, soft_ends=500)
    for strip in strips:
        mirrored = mirrored + _panel(x, y, rx, ry, rz, strip, soft_edge)
    size, glow = (130, 60) if lamps["kind"] == "discs" else (170, 17)
    for px, py, pz, share in lamp_points(lamps):
        mirrored = mirrored + _panel(x, y, rx, ry, rz, (px, py, size, size, pz, glow * share), 40)
    mirrored = mirrored + 0.07
    glance = SHINE + 0.4 * (1 - nz) ** 5
    lacquer = surface.is_wood & ~surface.is_metal
    picture += np.where(lacquer, mirrored * glance, 0)[..., None] * warm
    leather = surface.is_collar
    soft = blur(np.where(leather, mirrored, 0).astype(np.float32), 0.8 * surface.scale)
    picture += np.where(leather, soft * 0.02, 0)[..., None] * warm
    picture[surface.is_metal] = 0
    picture += np.where(surface.is_metal, _brass(surface, mirrored, direct), 0)[..., None] * surface.colour * warm


def _brass(surface, mirrored, direct):
    """Turned rings show fans of light that stand still round the hole; flat inlays a plain even sheen."""
    angle = np.arctan2(surface.hole_y, surface.hole_x)
    fans = 0.35 + 1.5 * np.abs(np.cos(angle - 0.9)) ** 10 + 0.9 * np.abs(np.cos(angle + 0.5)) ** 16
    round_top = np.sqrt(np.clip(1 - (2 * surface.brass_at - 1) ** 2, 0, 1))
    ring = (0.12 + fans * round_top**2) * (0.35 + 0.65 * direct)
    return np.where(surface.is_brass, ring, 0.16 + 0.65 * direct + 0.1 * mirrored)


def _holes(picture, surface, warm):
    """Black in the middle; the leather wall catches a little light near the rim, most where it faces the lamps."""
    inside = surface.is_hole
    depth = np.clip(-surface.rim, 0, None)
    facing = np.clip(0.55 + 0.45 * _towards_middle(surface), 0, 1)
    wall = 0.020 * np.exp(-depth / (0.16 * surface.hole_radius)) * facing
    tint = np.array([1.2, 1.0, 0.85], np.float32) * warm
    picture[inside] = (wall[..., None] * tint)[inside]


def _towards_middle(surface):
    """1 where the hole's wall looks at the middle of the table, -1 where it looks away."""
    t = surface.table
    cx = (t["left"] + t["right"]) / 2 - (surface.x - surface.hole_x)
    cy = (t["top"] + t["bottom"]) / 2 - (surface.y - surface.hole_y)
    length = np.hypot(cx, cy) * np.maximum(np.hypot(surface.hole_x, surface.hole_y), 1e-3)
    return -(surface.hole_x * cx + surface.hole_y * cy) / np.maximum(length, 1e-3)


def grade(picture, scale, exposure=1.0):
    """Straight up to 0.80, then a soft shoulder; a little glow round what is brighter than that."""
    picture = picture * exposure
    bright = np.clip(picture - 0.85, 0, 4)
    if bright.max() > 0:
        for share, reach in ((0.055, 5.2), (0.03, 19)):
            picture = picture + share * np.stack([blur(bright[..., c], reach * scale) for c in range(3)], -1)
    grey = picture @ np.array([0.21, 0.72, 0.07], np.float32)
    picture = np.clip(grey[..., None] + 1.05 * (picture - grey[..., None]), 0, None)
    over = np.clip(picture - 0.8, 0, None)
    return np.where(picture > 0.8, 0.8 + 0.2 * (1 - np.exp(-over / 0.2)), picture)
