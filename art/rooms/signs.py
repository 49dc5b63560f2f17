"""Hanging signs for the rooms' cards: with aim guide (01) or without (02). Pictures in place of words need no translation.

Drawn as a relief and lit from above: bright sky over it, dark ground below, so that metal has something to mirror."""

import os
import sys

import numpy as np
from PIL import Image

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "../tables"))
from fields import blur, linear, mix, noise, step, to_srgb  # noqa: E402
from venues import VENUES  # noqa: E402

FOLDER = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../assets/VRXMobileApkTour16V355052")
FINE = 3
RIMS = dict(cornerPub="#1C4A30", railAndChalkBar="#8E3422", oldTownPoolHall="#24407E", harbourSkyloft="#24566B",
            villaBilliard="#51316E", nineBallHall="#8A2F5A", dezirAdivov="#6B1420", crownSnookerClub="#1E5A38")


class Relief:
    def __init__(self, width, height):
        self.x = (np.arange(width * FINE, dtype=np.float32)[None, :] + 0.5) / FINE
        self.y = (np.arange(height * FINE, dtype=np.float32)[:, None] + 0.5) / FINE
        self.size = (height * FINE, width * FINE)
        self.colour = np.zeros(self.size + (3,), np.float32)
        self.height, self.metal, self.gloss, self.cover = (np.zeros(self.size, np.float32) for _ in range(4))

    def put(self, distance, colour, level, round=2.0, metal=0.0, gloss=0.06, shadow=0.0):
        """Lays a shape down; distance is negative inside it, round is how far its edge curves down."""
        if shadow:
            dark = blur((distance < 0).astype(np.float32), shadow * FINE)
            dark = np.roll(dark, int(shadow * 0.8 * FINE), 0)
            self.colour *= (1 - 0.55 * dark)[..., None]
        inside = distance < 0
        fall = np.clip(1 + distance / round, 0, 1)
        high = level + round * np.sqrt(1 - fall ** 2)
        self.colour[inside] = linear(colour) if isinstance(colour, str) else np.broadcast_to(colour, self.colour.shape)[inside]
        for field, value in ((self.height, high), (self.metal, metal), (self.gloss, gloss)):
            field[inside] = np.broadcast_to(value, self.size)[inside]
        self.cover[inside] = 1

    def box(self, left, top, right, bottom, radius):
        dx = np.abs(self.x - (left + right) / 2) - (right - left) / 2 + radius
        dy = np.abs(self.y - (top + bottom) / 2) - (bottom - top) / 2 + radius
        return np.hypot(np.maximum(dx, 0), np.maximum(dy, 0)) + np.minimum(np.maximum(dx, dy), 0) - radius

    def disc(self, x, y, radius):
        return np.hypot(self.x - x, self.y - y) - radius

    def bar(self, ax, ay, bx, by, radius):
        ux, uy = bx - ax, by - ay
        t = np.clip(((self.x - ax) * ux + (self.y - ay) * uy) / (ux * ux + uy * uy), 0, 1)
        return np.hypot(self.x - ax - t * ux, self.y - ay - t * uy) - radius

    def develop(self):
        dy, dx = np.gradient(self.height * FINE)
        dx, dy = np.clip(dx, -6, 6), np.clip(dy, -6, 6)
        length = np.sqrt(dx * dx + dy * dy + 1)
        nx, ny, nz = -dx / length, -dy / length, 1 / length
        light = 0.34 + 0.78 * np.clip(-0.55 * ny + 0.83 * nz - 0.10 * nx, 0, None)
        up = -2 * nz * ny  # how far a mirrored ray goes up
        sky = 0.10 + 1.5 * step(0.15, 0.55, up) * (1 - 0.4 * step(0.75, 1, up)) + 0.28 * step(-0.4, -0.9, up)
        lamp = 9 * np.exp(-((2 * nz * nx + 0.25) ** 2 + (up - 0.62) ** 2) / 0.02)
        glance = self.gloss + (1 - self.gloss) * 0.5 * (1 - nz) ** 4
        matt = self.colour * light[..., None] + ((sky + lamp) * glance)[..., None]
        metal = self.colour * (0.25 + 1.15 * sky + 0.5 * lamp)[..., None]
        out = mix(matt, metal, self.metal[..., None]) * self.cover[..., None]
        shrink = lambda a: a.reshape(a.shape[0] // FINE, FINE, a.shape[1] // FINE, FINE, -1).mean((1, 3))
        out, cover = shrink(out), shrink(self.cover)[..., 0]
        shadow = 0.5 * np.roll(blur(cover, 5), 6, 0) * (1 - cover)
        total = cover + shadow
        rgb = to_srgb(1 - np.exp(-1.25 * out / np.maximum(total, 1e-3)[..., None]))
        return np.dstack([rgb, np.clip(total, 0, 1)])


def chain(relief, x, top, bottom, metal):
    links = max(2, round((bottom - top) / 9))
    for k in range(links):
        y = top + (k + 0.5) * (bottom - top) / links
        if k % 2:
            relief.put(relief.bar(x, y - 5, x, y + 5, 1.7), metal, 6, 1.7, 1)
        else:
            relief.put(np.abs(np.hypot((relief.x - x) / 0.62, relief.y - y) - 5.6) - 1.9, metal, 5, 1.6, 1)


def sign(venue, aim):
    wide = venue in ("dezirAdivov", "crownSnookerClub")
    width, height = (450, 396) if wide else (350, 428)
    look = next(v for v in VENUES.values() if v["venue"] == venue)
    metal, rim = look["metal"], RIMS[venue]
    r = Relief(width, height)
    left, right, top, bottom = 14, width - 14, 96, height - 18
    r.put(r.bar(26, 26, width - 26, 26, 5.5), "#3A3A3E", 4, 5.5, 0.6, 0.1)
    for x in (22, width - 22):
        r.put(r.disc(x, 26, 11), metal, 4, 11, 1)
    for x in (width * 0.27, width * 0.73):
        r.put(r.bar(x, 19, x, 33, 4), metal, 9, 4, 1)
        chain(r, x, 32, top + 8, metal)

    corner = 74
    layer = lambda inset: r.box(left + inset, top + inset, right - inset, bottom - inset, corner - inset)
    r.put(layer(0), metal, 8, 5, 1)
    enamel = linear(rim) * (1 + 0.04 * noise(r.size, 5, 5, 3))[..., None]
    r.put(layer(8), enamel, 9, 2.5, 0, 0.08)
    r.put(layer(23), metal, 9, 3, 1)
    face = linear("#EFE4C6") * (0.92 + 0.02 * noise(r.size, 40, 40, 5) - 0.10 * step(-16, 0, layer(28)))[..., None]
    r.put(layer(28), face, 8, 1.5, 0, 0.03)

    # The line of a shot: cue ball, guide, the place of contact, object ball and where it goes.
    cx, cy = width / 2, (top + bottom) / 2
    at = lambda u, v: (cx + u * (1.35 if wide else 1.08), cy + v * (0.90 if wide else 1.08))
    cue, ghost, target, goal = at(-72, 72), at(18, -8), at(50, -42), at(100, -92)
    ink = "#24513A" if aim else "#B9AE92"
    steps = 4
    for k in range(steps):
        a, b = 0.34 + 0.46 * k / (steps - 1) * 0.9, 0.34 + 0.46 * (k + 0.4) / (steps - 1) * 0.9
        p = [cue[i] + (ghost[i] - cue[i]) * a for i in (0, 1)] + [cue[i] + (ghost[i] - cue[i]) * b for i in (0, 1)]
        r.put(r.bar(*p, 3.6), ink, 9, 1.5)
    r.put(np.abs(r.disc(*ghost, 22)) - 3, ink, 9, 1.5)
    ux, uy = goal[0] - target[0], goal[1] - target[1]
    far = np.hypot(ux, uy)
    ux, uy = ux / far, uy / far
    tip = (target[0] + ux * 62, target[1] + uy * 62)
    r.put(r.bar(target[0] + ux * 30, target[1] + uy * 30, tip[0] - ux * 8, tip[1] - uy * 8, 3.8), ink, 9, 1.5)
    for side in (-1, 1):
        r.put(r.bar(*tip, tip[0] - ux * 17 - side * uy * 12, tip[1] - uy * 17 + side * ux * 12, 3.8), ink, 9, 1.5)
    r.put(r.disc(*target, 25), "#C01B1E", 9, 25, 0, 0.07, shadow=4)
    r.put(r.disc(*cue, 29), "#FBF6EA", 9, 29, 0, 0.07, shadow=4)
    if not aim:
        a, b = at(-92, -92), at(92, 92)
        r.put(r.bar(*a, *b, 13), "#F6EEDA", 26, 3, shadow=5)
        r.put(r.bar(*a, *b, 9.5), "#B3201C", 28, 4, 0, 0.06)
    return r.develop()


if __name__ == "__main__":
    for venue in sys.argv[1:] or RIMS:
        for number, aim in ((1, True), (2, False)):
            rgba = (sign(venue, aim) * 255 + 0.5).astype(np.uint8)
            Image.fromarray(rgba, "RGBA").save(f"{FOLDER}/{venue}_MenuSign_{number:02}.png", optimize=True)
