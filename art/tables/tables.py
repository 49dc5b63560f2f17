"""Makes cloth and frame of the venues' tables: tables.py [--draft] [Pair_01_02 ...]

Both come from one picture, split along the cushions' edge, so that light and shadow meet without a seam."""

import os
import sys

import numpy as np
from PIL import Image

import light
import shape
from fields import blur, step, to_srgb
from surface import Surface
from venues import CUPS, TRIAL, VENUES, seed

ASSETS = os.environ.get("TABLES_OUT") or os.path.join(shape.ROOT, "assets")
# A phone shows a table 1270 pixels wide; more than this only costs memory. The game stretches pictures to the table.
SIZE = (1600, 936)
# The cups' pictures have other names and shapes.
CUP_FILES = dict(
    Carom=("carom-table", "carom-tab", (1600, 800)),
    MiniSnooker=("mini-snooker-table", "MiniSnookerFrame", (1600, 928)),
)
SAMPLES = 2  # stored samples per source pixel
UNDER = 3.5  # how far the cloth runs on below the cushions


def shrink(a, times):
    height, width = a.shape[0] // times, a.shape[1] // times
    a = a[: height * times, : width * times]
    return a.reshape((height, times, width, times) + a.shape[2:]).mean((1, 3))


def cut(picture, mask, fine):
    """The part of the picture under the mask. Its colours run on beyond the edge: filtering finds no dark seam."""
    share = shrink(mask.astype(np.float32), fine)
    colour = shrink(picture * mask[..., None], fine)
    filled, weight = colour.copy(), share.copy()
    for reach in (1.5, 6):
        near = blur(share, reach)
        spread = np.stack([blur(colour[..., c], reach) for c in range(3)], -1)
        empty = (weight < 0.02) & (near > 1e-3)
        filled[empty], weight[empty] = spread[empty], near[empty]
    return filled / np.maximum(weight, 1e-4)[..., None], share


def files(name):
    """Paths of cloth and frame, and their size."""
    if name in CUP_FILES:
        cloth, frame, size = CUP_FILES[name]
        return f"{ASSETS}/RariviZavevivarav/{cloth}.png", f"{ASSETS}/RariviZavevivarav/{frame}.png", size
    folder = "Levels" if name in TRIAL else "LevelPairs"
    return *(f"{ASSETS}/OriginalVideoUI/{folder}/{name}_{part}.png" for part in ("Table", "TableFrame")), SIZE


def save(path, rgb, alpha, size):
    os.makedirs(os.path.dirname(path), exist_ok=True)
    rgba = np.dstack([to_srgb(rgb), np.clip(alpha, 0, 1)])
    image = Image.fromarray((rgba * 255 + 0.5).astype(np.uint8), "RGBA")
    image.resize(size, Image.LANCZOS).save(path, optimize=True)


def floor_shadow(surface, fine):
    """What the frame darkens of the floor next to it, fading out before the picture ends."""
    outer = shrink(surface.outer, fine)
    x, y = shape.grid(SAMPLES)
    room = np.minimum(np.minimum(x, shape.WIDTH - x), np.minimum(y, shape.HEIGHT - y))
    return 0.6 * np.exp(-np.clip(outer, 0, None) / 9) * step(0, 12, room)


def make(name, look, draft=False):
    fine = 1 if draft else 2
    cloth_file, frame_file, size = files(name)
    surface = Surface(shape.load(look.get("shape", name)), look, SAMPLES * fine, seed(name))
    picture = light.grade(light.shade(surface), SAMPLES * fine)

    bed, _ = cut(picture, surface.is_bed, fine)
    felt = surface.is_bed | (surface.is_cushion & (surface.nose < UNDER))
    _, felt_alpha = cut(picture, felt, fine)
    save(cloth_file, bed, felt_alpha, size)

    solid = (surface.outer < 0) & ~surface.is_bed
    frame, alpha = cut(picture, solid, fine)
    shadow = np.where(shrink(surface.is_bed.astype(np.float32), fine) > 0, 0, floor_shadow(surface, fine)) * (1 - alpha)
    total = alpha + shadow
    save(frame_file, frame * (alpha / np.maximum(total, 1e-4))[..., None], total, size)


if __name__ == "__main__":
    chosen = [a for a in sys.argv[1:] if not a.startswith("--")]
    looks = {**VENUES, **CUPS, **TRIAL}
    for each in chosen or looks:
        make(each, looks[each], "--draft" in sys.argv)
