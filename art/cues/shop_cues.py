"""The cues as the shop for players at a desk shows them: large, aslant, lit like lacquer and metal. Tip at the top.

    /usr/bin/python3 art/cues/shop_cues.py [NAME ...]

What makes them real: one narrow window of light along the stick and dark beside it, metal only in thin rings, and
grooves next to these. Cues that are alive have frames of their own and are not drawn here.
"""

import json
import os
import sys

import numpy as np
from PIL import Image, ImageFilter

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))
from paint import ASSETS, rgb as channels, save  # noqa: E402

WIDTH, LENGTH = 48, 1200  # units
FINE, DENSITY = 5, 1.5  # pixels for each unit: as it is computed, and in the file
TIP_RADIUS, BUTT_RADIUS, UNROLLED = 8.4, 22.6, 22.0

GOLD, SILVER, COPPER, IVORY, BLACK, EBONY = 0xF0BE4A, 0xD5DCE6, 0xE9935C, 0xF4ECD8, 0x14151A, 0x1A1210
SHAFT, WRAP, SLEEVE, CAP = 718, 996, 1086, 1166  # where each begins; up to there the cue is maple
RINGS = ((720, 2.2), (WRAP, 2.0), (SLEEVE, 2.4), (CAP, 2.2))


def design(wood, sleeve, points, inlay, ink, cap, wrap, fleck, metal=GOLD, burl=0.8, stripes=()):
    return locals()


def country(wood, sleeve, *stripes, ink=None, points=None):
    """Three colours lie round the grip."""
    return design(
        wood, sleeve, points or (0xFFE9B0, stripes[1]), "gem", ink or stripes[1], BLACK, stripes[0], stripes[0],
        stripes=stripes,
    )  # fmt: skip


CUES = {
    "cornerPub": design(0x6A3018, 0x3A1A10, (0xE8C890, 0x1F5A44), "bar", 0xE8C890, 0x14100E, 0x241812, 0x8A6A4A),
    "maple": design(0xC27C36, 0xB06A2A, (0x2C1408, 0x6A3312), "bar", 0x3A1A0A, 0x2A1710, 0x5A3820, 0xC08A50),
    "midnight": design(
        0x142250, 0x0A1230, (0xC8DAFF, 0x3C5CC0), "moon", 0xDCE8FF, 0x0A0C16, 0x0E1428, 0x7088C0, SILVER
    ),
    "eightBall": design(
        0x17181C, 0x0C0D10, (0xF6F1E4, 0x2A2C32), "eight", 0xF6F1E4, 0xF2EEE2, 0x1C1D22, 0x8A8C94, SILVER, 0.4
    ),
    "star": design(0x5E1420, 0x10245A, (0xF4E2A0, 0xE8A81C), "star", 0xFFD34A, 0x14100C, 0x1E1418, 0xC09040),
    "heart3": design(0x8E1E48, 0x3A0A20, (0xFFE0EA, 0xF05A8E), "heart", 0xFF6A9C, 0x1A0A10, 0x2A0E1A, 0xD8608C),
    "copper": design(
        0x5A2E1A, 0x24120A, (0xF2C09A, 0xC9663A), "bar", 0xF0A878, 0x160E0A, 0x1E120C, 0xC07A50, COPPER, 1.0
    ),
    "jade": design(0x0C5A40, 0x06281C, (0xDDF6E4, 0x2FB884), "rose", 0x58E0A8, 0x0A1410, 0x0C1E18, 0x3FA880),
    "ruby": design(0x7E0A1C, 0x2A0408, (0xF6E3B0, 0xE0203C), "gem", 0xFF2848, 0x16080A, 0x1C0A0E, 0xC02A3C),
    "sapphire": design(
        0x0E2F86, 0x060F30, (0xE9F2FF, 0x2F7BF0), "gem", 0x3E9BFF, 0x0A0E1C, 0x0C1226, 0x4F86E0, SILVER
    ),
    "ivory": design(
        0xE8D9B4, 0xF4ECD8, (0x6A3C14, 0xC98A30), "rose", 0x9A5A1C, IVORY, 0xC6A676, 0x8A6434, GOLD, 0.25
    ),
    "obsidian": design(
        0x14131A, 0x0A0A0E, (0xB9A4F0, 0x8A2BE8), "shard", 0xA24BFF, 0x08080A, 0x101018, 0x6A4AA0, 0xAEB6C6, 0.5
    ),
    "flagBRA": country(0x0A5A2A, 0x0B2A66, 0x009C3B, 0xFFDF00, 0x002776),
    "flagDEU": country(0x1A1614, 0x1A1210, 0x141414, 0xDD0000, 0xFFCE00, ink=0xFFCE00),
    "flagEGY": country(0x6E0E18, 0x141414, 0xCE1126, 0xF4F4F4, 0x141414, ink=0xF0BE4A),
    "flagESP": country(0x7A1216, 0x3A0A0C, 0xAA151B, 0xF1BF00, 0xAA151B),
    "flagFRA": country(0x0A2450, 0x061430, 0x002654, 0xF4F4F4, 0xED2939, ink=0xED2939),
    "flagGBR": country(0x0C1E5A, 0x081238, 0x012169, 0xF4F4F4, 0xC8102E, ink=0xC8102E),
    "flagITA": country(0x0A4A28, 0x062414, 0x009246, 0xF4F4F4, 0xCE2B37, ink=0xCE2B37),
    "flagSAU": country(0x0A4A2C, 0x062818, 0x006C35, 0xF4F4F4, 0x006C35, ink=0xF4F4F4),
}

# What falls on its card from each cue, also from those that are alive.
LIGHTS = {
    "cornerPub": 0xE09A50, "maple": 0xFF9F3E, "midnight": 0x5E8CFF, "eightBall": 0xC8D6F0, "star": 0xFFC030,
    "heart3": 0xFF5A96, "copper": 0xFF8A50, "jade": 0x2EE09A, "ruby": 0xFF2E4A, "sapphire": 0x2F86FF,
    "ivory": 0xFFDC96, "obsidian": 0x9A46FF, "flagBRA": 0x18B85A, "flagDEU": 0xE8A018, "flagEGY": 0xE0404C,
    "flagESP": 0xF0B020, "flagFRA": 0x4A7CFF, "flagGBR": 0x4A6CE8, "flagITA": 0x2AC070, "flagSAU": 0x1EB868,
    "nebula": 0xB060FF, "dragon": 0xFF6A14, "arcaneMoon": 0x4AC8FF, "phoenix": 0xFF9A2A,
}  # fmt: skip


def rgb(value):
    return np.array(channels(value), np.float32)


def linear(color):
    return np.where(color <= 0.04045, color / 12.92, ((color + 0.055) / 1.055) ** 2.4)


def encoded(color):
    color = np.clip(color, 1e-9, None)
    return np.where(color <= 0.0031308, color * 12.92, 1.055 * color ** (1 / 2.4) - 0.055)


def step(low, high, value):
    t = np.clip((value - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def inside(kind, u, v):
    """The shape of an inlay around its middle, on the unrolled wood."""
    r, turn = np.hypot(u, v), np.arctan2(u, -v)
    if kind == "gem":
        return np.abs(u) / 8.5 + np.abs(v) / 19 < 1
    if kind == "shard":
        return np.abs(u) / 6 + np.abs(v) / 26 < 1
    if kind == "bar":
        return (np.abs(u) < 3.2) & (np.abs(v) < 21)
    if kind == "moon":
        return (r < 11) & (np.hypot(u - 5, v + 1) > 9.2)
    if kind == "eight":
        return r < 12.5
    if kind == "rose":
        return r < 12 * (0.62 + 0.38 * np.abs(np.cos(turn * 2)))
    if kind == "heart":
        x, y = u / 11, -v / 12 + 0.15
        return (x * x + y * y - 0.62) ** 3 - x * x * y**3 < 0
    fold = np.abs(np.mod(turn + np.pi / 5, 2 * np.pi / 5) - np.pi / 5)  # a star
    x, y, low = r * np.cos(fold), r * np.sin(fold), 6.4
    corner = (low * np.cos(np.pi / 5), low * np.sin(np.pi / 5))
    return (corner[0] - 14.5) * y - corner[1] * (x - 14.5) > 0


class Stick:
    """The surface of one cue: colour, which parts are metal, and how much lacquer lies on it."""

    def __init__(self, look, seed):
        self.look, self.seed = look, seed
        self.rows, self.columns = LENGTH * FINE, WIDTH * FINE
        y = ((np.arange(self.rows) + 0.5) / FINE)[:, None].astype(np.float32)
        x = ((np.arange(self.columns) + 0.5) / FINE - WIDTH / 2)[None, :].astype(np.float32)
        radius = TIP_RADIUS + (BUTT_RADIUS - TIP_RADIUS) * (y / LENGTH) ** 0.92
        for at, half in RINGS:  # they stand out a little
            radius = np.maximum(radius, radius + 0.75 * np.sqrt(np.clip(1 - ((y - at) / (half + 2.6)) ** 2, 0, 1)))
        for end in ((y - 1191) / 9, (3 - y) / 3):
            radius = radius * np.sqrt(np.clip(1 - (np.clip(end, 0, 1) * 0.8) ** 2, 0, 1))
        self.side = np.clip(x / radius, -1, 1)
        self.angle = np.arcsin(self.side)
        self.u = self.angle * UNROLLED
        self.y = np.broadcast_to(y, (self.rows, self.columns))
        self.alpha = np.clip((radius - np.abs(x)) * FINE * 0.9 + 0.5, 0, 1)
        self.color = np.zeros((self.rows, self.columns, 3), np.float32)
        self.metal = np.zeros((self.rows, self.columns), np.float32)
        self.coat = np.ones((self.rows, self.columns), np.float32)

    def noise(self, along, across, number):
        random = np.random.default_rng(self.seed + number)
        along, across = along * FINE, across * FINE
        field = random.random((int(self.rows / along) + 3, int(self.columns / across) + 3)).astype(np.float32)
        size = (int(field.shape[1] * across), int(field.shape[0] * along))
        return np.asarray(Image.fromarray(field).resize(size, Image.BICUBIC))[: self.rows, : self.columns] - 0.5

    def band(self, begin, end):
        return (self.y >= begin) & (self.y < end)

    def put(self, where, value, light=1.0, metal=None):
        light = np.broadcast_to(np.asarray(light, np.float32), self.y.shape)[where]
        self.color[where] = linear(rgb(value)) * light[:, None]
        if metal is not None:
            self.metal[where] = metal

    def paint(self):
        grain, fine = self.noise(90, 2.2, 0), self.noise(26, 0.8, 1)
        self.burl, self.knots = self.noise(9, 5, 2), self.noise(3.2, 2.6, 3)
        self.grain = grain
        self.put(self.band(0, 7), 0x2E6EB8)
        self.coat[self.band(0, 7)] = 0
        self.put(self.band(7, 27), 0xF6F0E2)
        self.put(self.band(27, 702), 0xE7BE82, 1 + 0.30 * grain + 0.22 * fine)
        self.put(self.band(702, SHAFT), IVORY)
        figure = 1 + self.look["burl"] * (0.9 * self.burl + 0.6 * self.knots + 0.5 * grain)
        self.put(self.band(SHAFT, WRAP), self.look["wood"], np.clip(figure, 0.25, 2.2))
        self.points()
        self.wrap()
        self.sleeve()
        self.put(self.band(CAP, 1190), self.look["cap"])
        self.put(self.band(1190, LENGTH), 0x101012)
        self.coat[self.band(1190, LENGTH)] = 0.25
        self.rings()

    def points(self):
        """Long ones with veneers, in two lengths, rising from the grip."""
        veneer, ink = self.look["points"]
        for middle, top, half in ((-34.5, 770, 9.6), (0, 770, 9.6), (34.5, 770, 9.6), (-17.2, 850, 7.4), (17.2, 850, 7.4)):
            share = np.clip((self.y - top) / (WRAP - 2 - top), 0, 1)
            for i, (color, grow) in enumerate(((veneer, 1.0), (self.look["sleeve"], 0.80), (ink, 0.62))):
                where = (np.abs(self.u - middle) < half * share * grow - 0.35 * i) & self.band(top + 9 * i, WRAP)
                self.put(where, color, 1 + 0.25 * self.knots if i == 2 else 1)

    def wrap(self):
        """Linen with flecks, or a country's colours."""
        twist, grip = np.sin(self.y * 2 * np.pi / 1.9 + self.u * 0.08), self.band(WRAP, SLEEVE)
        self.put(grip, self.look["wrap"], 1 + 0.35 * twist)
        self.put(grip & (self.noise(1.1, 1.9, 5) > 0.20), self.look["fleck"], 0.55 + 0.25 * twist)
        self.coat[grip] = 0.12
        for i, stripe in enumerate(self.look["stripes"]):
            where = self.band(WRAP + 30 * i, WRAP + 30 * (i + 1))
            self.put(where, stripe, 1 + 0.22 * twist)
            self.coat[where] = 0.35

    def sleeve(self):
        part, kind, ink = self.band(SLEEVE, CAP), self.look["inlay"], self.look["ink"]
        self.put(part, self.look["sleeve"], np.clip(1 + 0.5 * self.burl + 0.35 * self.grain, 0.4, 2))
        v = self.y - 1126
        for middle in (-34.5, 0, 34.5):
            u = self.u - middle + 2
            rim, body = inside(kind, u / 1.16, v / 1.10) & part, inside(kind, u, v) & part
            self.put(rim, self.look["metal"], metal=0.8)
            facets = 1.0
            if kind in ("gem", "shard"):
                facets = np.where(u + v * 0.35 < 0, 1.45, 0.62) * np.where(v < 0, 1.1, 0.85)
            self.put(body, ink, facets, metal=0)
            if kind == "eight":
                self.eight(u, v, part)
            line = (np.abs(self.u - middle - 17.2) < 0.7) & (np.abs(v) < 30) & part
            self.put(line, self.look["metal"], metal=0.8)

    def eight(self, u, v, part):
        self.put((np.hypot(u, v) < 12.5) & part, BLACK)
        self.put((np.hypot(u, v) < 7.4) & part, 0xF6F1E4)
        for at, outer, hole in ((-2.3, 2.9, 1.1), (2.5, 3.3, 1.3)):
            r = np.hypot(u, v - at)
            self.put((r < outer) & (r > hole) & part, BLACK)

    def rings(self):
        ground = 0x5A3414 if self.look["sleeve"] == IVORY else self.look["sleeve"]
        for at, half in RINGS:
            self.put(np.abs(self.y - at) < half + 2.6, ground)
            for line in (at - half - 0.9, at + half + 0.9):
                self.put(np.abs(self.y - line) < 1.15, self.look["metal"], metal=1)
            self.put((np.mod(self.u + 100, 5.75) < 3.9) & (np.abs(self.y - at) < half - 0.9), self.look["metal"], metal=1)

    def lit(self):
        """A long soft window at the left, a narrow one at the right, a dark room between."""
        facing, ray = np.cos(self.angle), 2 * self.angle
        mirrored = (
            1.05 * step(-1.36, -1.22, ray) * (1 - step(-1.16, -0.55, ray))
            + 0.22 * step(1.0, 1.2, ray) * (1 - step(1.3, 1.75, ray))
            + 0.03
            + 0.07 * np.exp(-(((ray + 0.9) / 0.8) ** 2))
        )
        soft = 0.35 * np.exp(-(((self.angle + 0.52) / 0.34) ** 2))
        diffuse = 0.10 + 1.02 * np.clip(facing * 0.80 - self.side * 0.60, 0, None) ** 1.15
        diffuse = diffuse + 0.16 * np.clip(self.side, 0, 1) ** 3
        edge = 0.045 + 0.955 * (1 - facing) ** 5
        lacquer = self.coat * (mirrored * (0.05 + edge) * 3.3 + soft * 0.035)
        wood = self.color * diffuse[..., None] + lacquer[..., None] * np.array([1.0, 0.97, 0.92])
        bright = self.color * (0.16 + 2.3 * mirrored + 0.55 * soft)[..., None] + (mirrored**2 * 0.35)[..., None]
        out = wood + (bright - wood) * self.metal[..., None]
        for at, half in RINGS:  # grooves beside them
            out *= (1 - 0.65 * np.exp(-(((np.abs(self.y - at) - half - 3.3) / 0.8) ** 2)))[..., None]
        out *= (0.55 + 0.45 * step(0, 0.28, 1 - np.abs(self.side)))[..., None]
        return encoded(out / (1 + np.maximum(out - 0.7, 0) * 0.55))

    def picture(self):
        self.paint()
        data = np.concatenate([np.clip(self.lit(), 0, 1), self.alpha[..., None]], -1)
        whole = Image.fromarray((data * 255).round().astype(np.uint8), "RGBA")
        return whole.resize((round(WIDTH * DENSITY), round(LENGTH * DENSITY)), Image.LANCZOS)


def write_lights():
    lights = [{"id": "cue_" + name, "color": value} for name, value in LIGHTS.items()]
    with open(os.path.join(ASSETS, "VantrelGlobalV392", "Cues", "Lights.json"), "w") as file:
        json.dump({"lights": lights}, file, indent=1)
        file.write("\n")


def soft_shape():
    """White and blurred: the glow around a cue, and its shadow. All cues are turned alike."""
    room = 16
    alpha = Image.fromarray((Stick(CUES["maple"], 0).alpha * 255).astype(np.uint8)).resize((WIDTH, LENGTH), Image.BOX)
    whole = Image.new("L", (WIDTH + 2 * room, LENGTH + 2 * room))
    whole.paste(alpha, (room, room))
    made = Image.new("RGBA", whole.size, (255, 255, 255, 0))
    made.putalpha(whole.filter(ImageFilter.GaussianBlur(3.8)).point(lambda v: min(int(v * 1.3), 255)))
    save(made, "VantrelGlobalV392/Cues/Soft")


def main():
    write_lights()
    soft_shape()
    for name in sys.argv[1:] or CUES:
        picture = Stick(CUES[name], sum(map(ord, name))).picture()
        save(picture, "VantrelGlobalV392/Cues/cue_" + name)


if __name__ == "__main__":
    main()
