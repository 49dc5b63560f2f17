"""Checks the tables' pictures against the lines that the balls run on; says what is wrong and fails.

The game reads these pictures' transparency: prints and falling balls show only where the cloth is opaque, and the
holes must lie exactly where balls drop."""

import sys

import numpy as np
from PIL import Image

import shape
from tables import files
from venues import VENUES


def faults(name):
    table = shape.load(name)
    cloth, frame = (np.asarray(Image.open(path).convert("RGBA")) for path in files(name)[:2])
    scale = cloth.shape[1] / shape.WIDTH
    if cloth.shape != frame.shape or abs(cloth.shape[0] - scale * shape.HEIGHT) > 1:
        return [f"sizes {cloth.shape[1::-1]} and {frame.shape[1::-1]} do not stand for {shape.WIDTH}x{shape.HEIGHT}"]
    alpha = lambda picture, x, y: int(picture[int(y * scale), int(x * scale), 3])
    wrong = []

    def expect(what, picture, x, y, value):
        if abs(alpha(picture, x, y) - value) > 25:  # edges are a little softer than on the lines
            wrong.append(f"{what} at ({x:.0f}, {y:.0f}): alpha {alpha(picture, x, y)}, not {value}")

    spots = table.get("spots", {}).values() or [table["headSpot"], table["footSpot"]]
    for x, y in spots:
        expect("cloth on a spot", cloth, x, y, 255)
        expect("frame on a spot", frame, x, y, 0)
    for pocket in table["pockets"]:
        (x, y), radius = pocket["capture"], pocket["holeRadius"]
        for angle in np.arange(0, 2 * np.pi, np.pi / 8):
            px, py = x + (radius - 1) * np.cos(angle), y + (radius - 1) * np.sin(angle)
            expect("cloth in a hole", cloth, px, py, 0)
            expect("frame in a hole", frame, px, py, 255)
        if frame[int(y * scale), int(x * scale), :3].max() > 4:
            wrong.append(f"the hole at ({x:.0f}, {y:.0f}) is not black")
        expect("frame before a pocket", frame, *pocket["inside"], 0)
        expect("cloth before a pocket", cloth, *pocket["inside"], 255)
    for (ax, ay), (bx, by) in table["rails"]:
        x, y = (ax + bx) / 2, (ay + by) / 2
        out = np.sign([x - shape.WIDTH / 2 if ax == bx else 0, y - shape.HEIGHT / 2 if ay == by else 0])
        expect("frame behind a cushion's edge", frame, x + 1.5 * out[0], y + 1.5 * out[1], 255)
        expect("frame before a cushion's edge", frame, x - 1.5 * out[0], y - 1.5 * out[1], 0)
        expect("cloth below a cushion", cloth, x + 2.5 * out[0], y + 2.5 * out[1], 255)
        expect("cloth behind a cushion", cloth, x + 8 * out[0], y + 8 * out[1], 0)
    return wrong


if __name__ == "__main__":
    found = [f"{name}: {fault}" for name in VENUES for fault in faults(name)]
    print("\n".join(found) or "all tables fit")
    sys.exit(bool(found))
