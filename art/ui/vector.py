"""Pictures from outlines: each part has a colour, which brings its gradient, outline and lighter upper edge with it."""

import math
import subprocess

# Each colour runs from a light stop over its own to a dark one.
COLORS = {
    "gold": ("#FFF2A8", "#F5B81E", "#A86A08"),
    "red": ("#FF8A78", "#E02424", "#8A0C10"),
    "blue": ("#9CD0FF", "#2A78E0", "#0E3A8E"),
    "green": ("#A8F07A", "#2FA02A", "#0E5A14"),
    "white": ("#FFFFFF", "#F0F3F8", "#B4BECE"),
    "black": ("#5A626E", "#22262C", "#08090B"),
    "pink": ("#FFC4E8", "#F0408E", "#8E0C4C"),
    "violet": ("#E0B0FF", "#8E3ADA", "#44107E"),
    "brown": ("#D09A60", "#8A4E20", "#4A240A"),
    "tan": ("#FFE4B4", "#D8A45E", "#8E5E24"),
    "cyan": ("#E0FFFF", "#5AD0F0", "#14789E"),
    "silver": ("#FFFFFF", "#B4C0D0", "#5E6A7C"),
    "orange": ("#FFD08A", "#FF8A1E", "#B84A00"),
}


def ring(x, y, r, s=None):
    s = s or r
    return f"M{x - r} {y}A{r} {s} 0 1 0 {x + r} {y}A{r} {s} 0 1 0 {x - r} {y}Z"


def bar(x, y, w, h, r=6):
    return f"M{x + r} {y}H{x + w - r}Q{x + w} {y} {x + w} {y + r}V{y + h - r}Q{x + w} {y + h} {x + w - r} {y + h}H{x + r}Q{x} {y + h} {x} {y + h - r}V{y + r}Q{x} {y} {x + r} {y}Z"


def star(x, y, r, inner=0.45, points=5):
    dots = [
        (
            x + math.sin(math.pi * i / points) * (r if i % 2 == 0 else r * inner),
            y - math.cos(math.pi * i / points) * (r if i % 2 == 0 else r * inner),
        )
        for i in range(2 * points)
    ]
    return "M" + "L".join(f"{px:.1f} {py:.1f}" for px, py in dots) + "Z"


def draw(parts):
    """Solid parts get an outline, a gradient and a lighter upper edge; the other kinds say for
    themselves."""
    out = []
    for look, what in parts:
        kind, _, value = look.partition(":")
        if kind == "turn":
            out.append(f'<g transform="rotate({value})">{draw(what)}</g>')
        elif kind == "both":  # a half and its mirror image
            out.append(f'{draw(what)}<g transform="scale(-1 1)">{draw(what)}</g>')
        elif kind == "inner":  # a little smaller, about a middle at x
            out.append(f'<g transform="translate({value} 0) scale(.84) translate(-{value} 0)">{draw(what)}</g>')
        elif kind == "flat":
            out.append(f'<path d="{what}" fill="{value}"/>')
        elif kind == "line":
            color, width = value.split(":")
            out.append(
                f'<path d="{what}" fill="none" stroke="{color}" stroke-width="{width}" stroke-linecap="round" stroke-linejoin="round"/>'
            )
        elif kind == "shine":
            out.append(f'<path d="{what}" fill="#fff" fill-opacity="{value}"/>')
        elif kind == "text":
            size, color = value.split(":")
            x, y, word = what
            out.append(
                f'<text x="{x}" y="{y}" font-family="Roboto" font-weight="900" font-size="{size}" text-anchor="middle" fill="{color}">{word}</text>'
            )
        else:
            out.append(
                f'<path d="{what}" fill="url(#{look})" stroke="{COLORS[look][2]}" stroke-width="6" stroke-linejoin="round" paint-order="stroke"/>'
                f'<path d="{what}" fill="url(#upper)"/>'
            )
    return "".join(out)


def _gradient(name, *stops):
    inside = "".join(f'<stop offset="{at}" stop-color="{color}" stop-opacity="{alpha}"/>' for at, color, alpha in stops)
    return f'<linearGradient id="{name}" x1="0" y1="0" x2="0" y2="1">{inside}</linearGradient>'


SHADOW = (
    '<filter id="shadow" x="-20%" y="-20%" width="140%" height="150%"><feGaussianBlur in="SourceAlpha" stdDeviation="5"/>'
    '<feOffset dy="6"/><feComponentTransfer><feFuncA type="linear" slope=".45"/></feComponentTransfer>'
    '<feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/></feMerge></filter>'
)


def render(path, parts, width, height, field, shadow=True):
    """Writes a PNG; `field` is (x, y, w, h), the part of the drawing that fills it."""
    defs = SHADOW + _gradient("upper", (0, "#fff", 0.45), (0.35, "#fff", 0.06), (0.6, "#fff", 0))
    defs += "".join(_gradient(name, (0, a, 1), (0.45, b, 1), (1, c, 1)) for name, (a, b, c) in COLORS.items())
    group = '<g filter="url(#shadow)">' if shadow else "<g>"
    picture = (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="{" ".join(map(str, field))}">'
        f"<defs>{defs}</defs>{group}{draw(parts)}</g></svg>"
    )
    subprocess.run(["rsvg-convert", "-o", path], input=picture.encode(), check=True)
