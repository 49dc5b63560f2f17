"""Drawing with cairo: plates, gold rims, gloss, soft shadows. Light comes straight from above."""

import json
import math
import os

import cairo
import numpy as np
from PIL import Image, ImageFilter

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "assets")


def rgb(value):
    return (value >> 16 & 255) / 255, (value >> 8 & 255) / 255, (value & 255) / 255


def mix(a, b, t):
    """Between two colours, both as 0xRRGGBB."""
    return sum(round((a >> s & 255) * (1 - t) + (b >> s & 255) * t) << s for s in (16, 8, 0))


class Picture:
    """A transparent picture. `draw` is a cairo context in counted pixels, y down; with a density of 2 the file holds
    twice as many, so that it stays sharp where the game enlarges it."""

    def __init__(self, width, height, density=1):
        self.width, self.height, self.density = width, height, density
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, width * density, height * density)
        self.draw = cairo.Context(self.surface)
        self.draw.scale(density, density)

    def image(self):
        """As a PIL image with straight alpha."""
        self.surface.flush()
        shape = (self.height * self.density, self.width * self.density, 4)
        data = np.ndarray(shape, np.uint8, self.surface.get_data()).astype(np.float32)
        alpha = data[..., 3:4]
        color = np.where(alpha > 0, data[..., :3] * 255 / np.maximum(alpha, 1), 0)
        return Image.fromarray(
            np.concatenate([color[..., ::-1], alpha], -1).round().clip(0, 255).astype(np.uint8), "RGBA"
        )

    def paste(self, image, x=0, y=0):
        """Lays a PIL image over what is drawn, pixel for pixel."""
        data = np.asarray(image.convert("RGBA")).astype(np.float32)
        alpha = data[..., 3:4] / 255
        packed = np.concatenate([data[..., 2::-1] * alpha, data[..., 3:4]], -1).round().astype(np.uint8).copy()
        surface = cairo.ImageSurface.create_for_data(packed, cairo.FORMAT_ARGB32, image.width, image.height)
        self.draw.save()
        self.draw.identity_matrix()
        self.draw.set_source_surface(surface, round(x * self.density), round(y * self.density))
        self.draw.paint()
        self.draw.restore()

    def save(self, path, **notes):
        save(self.image(), path, **({"density": self.density} if self.density != 1 else {}), **notes)


def save(image, path, **notes):
    """Below the game's assets, by the path that the game asks for. The notes tell the game how to cut the picture."""
    full = os.path.join(ASSETS, path)
    os.makedirs(os.path.dirname(full), exist_ok=True)
    image.save(full + ".part", "PNG", optimize=True)
    os.replace(full + ".part", full + ".png")  # nobody ever finds half a picture
    if notes:
        with open(full + ".sprite", "w") as file:
            json.dump(notes, file)
            file.write("\n")
    elif os.path.exists(full + ".sprite"):
        os.remove(full + ".sprite")


def box(c, x, y, w, h, r):
    r = min(r, w / 2, h / 2)
    c.new_sub_path()
    for cx, cy, a in ((x + w - r, y + r, -90), (x + w - r, y + h - r, 0), (x + r, y + h - r, 90), (x + r, y + r, 180)):
        c.arc(cx, cy, r, math.radians(a), math.radians(a + 90))
    c.close_path()


def down(y, h, *stops):
    """A gradient from top to bottom; a stop is a colour or (place, colour[, alpha])."""
    gradient = cairo.LinearGradient(0, y, 0, y + h)
    for i, stop in enumerate(stops):
        place, color, alpha = (i / max(len(stops) - 1, 1), stop, 1) if isinstance(stop, int) else (*stop, 1)[:3]
        gradient.add_color_stop_rgba(place, *rgb(color), alpha)
    return gradient


def glow(cx, cy, r, *stops):
    """A gradient from a middle outwards; stops are (place, colour, alpha)."""
    gradient = cairo.RadialGradient(cx, cy, 0, cx, cy, r)
    for place, color, alpha in stops:
        gradient.add_color_stop_rgba(place, *rgb(color), alpha)
    return gradient


def fill(c, source):
    if isinstance(source, int):
        c.set_source_rgb(*rgb(source))
    else:
        c.set_source(source)
    c.fill()


def shadow(picture, shape, dx=0, dy=4, soft=8, alpha=0.55):
    """A soft shadow of what `shape(context)` paths, below what follows."""
    under = Picture(picture.width, picture.height, picture.density)
    shape(under.draw)
    fill(under.draw, 0x000000)
    mask = (
        under.image()
        .getchannel("A")
        .filter(ImageFilter.GaussianBlur(soft / 2 * picture.density))
        .point(lambda v: int(v * alpha))
    )
    black = Image.new("RGBA", mask.size, (0, 0, 0, 0))
    black.putalpha(mask)
    picture.paste(black, dx, dy)


def rim(c, x, y, w, h, r, width, stops):
    """A metal rim: light, dark and light from top to bottom, with a thin dark line at both sides."""
    c.save()
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    box(c, x - 1, y - 1, w + 2, h + 2, r + 1)
    box(c, x + width + 1, y + width + 1, w - 2 * width - 2, h - 2 * width - 2, max(r - width - 1, 0))
    c.set_source_rgba(0, 0, 0, 0.55)
    c.fill()
    box(c, x, y, w, h, r)
    box(c, x + width, y + width, w - 2 * width, h - 2 * width, max(r - width, 0))
    fill(c, down(y, h, *stops))
    c.restore()


def gloss(c, x, y, w, h, r, alpha=0.22, share=0.45):
    """The softly lighter band over the upper part of plates and buttons, with a light line along its edge."""
    c.save()
    box(c, x, y, w, h, r)
    c.clip()
    box(c, x + 1.5, y + 1.5, w - 3, h * share, r - 1)
    fill(c, down(y, h * share, (0, 0xFFFFFF, alpha), (1, 0xFFFFFF, alpha * 0.35)))
    c.restore()
    box(c, x + 1.5, y + 1.5, w - 3, h - 3, r - 1.5)
    c.set_source(down(y, h, (0, 0xFFFFFF, 0.5), (0.3, 0xFFFFFF, 0.08), (1, 0xFFFFFF, 0.04)))
    c.set_line_width(1.2)
    c.stroke()


def text(c, words, x, y, size, color=0xFFFFFF, face="Roboto Condensed", bold=True, align=0.5):
    """`x` is where the share `align` of the words stands, `y` their middle."""
    c.select_font_face(face, cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD if bold else cairo.FONT_WEIGHT_NORMAL)
    c.set_font_size(size)
    extents = c.text_extents(words)
    cap = c.text_extents("H")
    c.move_to(x - extents.x_bearing - extents.width * align, y + cap.height / 2)
    c.set_source_rgb(*rgb(color))
    c.show_text(words)
    c.new_path()


def sphere(size, color, light=1.0, ground=0x0A0C10):
    """A glossy ball as a PIL image, filling the picture: wide soft window above, dark surroundings."""
    n = size * 3
    y, x = np.mgrid[0:n, 0:n].astype(np.float32)
    x, y = (x + 0.5) / n * 2 - 1, 1 - (y + 0.5) / n * 2
    r2 = x * x + y * y
    z = np.sqrt(np.clip(1 - r2, 0, 1))
    base = np.array(rgb(color), np.float32)
    lit = np.clip(0.34 + 0.5 * y + 0.55 * z, 0.12, 1.25)[..., None] * light
    out = base * lit
    out += np.array(rgb(ground)) * (1 - z[..., None]) ** 2
    yy = y + x * x * 0.35
    window = _step(0.22, 0.36, yy) * (1 - _step(0.66, 0.80, yy)) * (1 - _step(0.42, 0.60, np.abs(x)))
    out += (window * (0.22 + 0.5 * np.clip(y, 0, 1)))[..., None]
    edge = _step(0.80, 0.97, np.sqrt(r2)) * np.clip(-y, 0, 1) * 0.28
    out += edge[..., None] * (base * 0.8 + 0.2)
    alpha = np.clip((1 - np.sqrt(r2)) * n / 2 + 0.5, 0, 1)
    data = np.concatenate([np.clip(out, 0, 1), alpha[..., None]], -1)
    return Image.fromarray((data * 255).round().astype(np.uint8), "RGBA").resize((size, size), Image.LANCZOS)


def _step(a, b, v):
    t = np.clip((v - a) / (b - a), 0, 1)
    return t * t * (3 - 2 * t)


def face(c, x, y, w, h, r, stops, outline=True):
    """The enamel of all buttons: three stops, a lighter band above, a light line just inside a dark one."""
    if outline:
        box(c, x, y, w, h, r)
        fill(c, mix(stops[2], 0x000000, 0.62))
        x, y, w, h, r = x + 1, y + 1, w - 2, h - 2, r - 1
    box(c, x, y, w, h, r)
    fill(c, down(y, h, (0, stops[0]), (0.48, stops[1]), (1, stops[2])))
    c.save()
    box(c, x, y, w, h, r)
    c.clip()
    c.rectangle(x, y, w, h * 0.46)
    fill(c, down(y, h * 0.46, (0, 0xFFFFFF, 0.22), (1, 0xFFFFFF, 0.03)))
    c.restore()
    box(c, x + 0.8, y + 0.8, w - 1.6, h - 1.6, r - 0.8)
    c.set_source(down(y, h, (0, 0xFFFFFF, 0.60), (0.25, 0xFFFFFF, 0.22), (1, 0xFFFFFF, 0.12)))
    c.set_line_width(1.2)
    c.stroke()


def save_photo(image, path, quality=92):
    """Opaque pictures without hard edges take a tenth of the room as JPEG."""
    full = os.path.join(ASSETS, path)
    os.makedirs(os.path.dirname(full), exist_ok=True)
    if os.path.exists(full + ".png"):
        os.remove(full + ".png")
    image.convert("RGB").save(full + ".jpg", quality=quality, subsampling=0, optimize=True)
