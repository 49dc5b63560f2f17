"""Small tools on float32 pictures: seeded noise, blur, smooth steps, colours."""

import numpy as np
from PIL import Image


def resize(a, width, height, kind=Image.BICUBIC):
    """Resamples one channel, or each channel of a colour picture."""
    if a.ndim == 3:
        return np.stack([resize(a[..., c], width, height, kind) for c in range(a.shape[2])], -1)
    return np.asarray(Image.fromarray(np.ascontiguousarray(a, np.float32), "F").resize((width, height), kind))


def _blur_axis(a, sigma, axis):
    reach = max(1, int(np.ceil(sigma * 3)))
    weights = np.exp(-0.5 * (np.arange(-reach, reach + 1) / sigma) ** 2)
    weights = (weights / weights.sum()).astype(np.float32)
    pad = [(0, 0)] * a.ndim
    pad[axis] = (reach, reach)
    padded = np.pad(a, pad, "edge")
    out = np.zeros_like(a)
    for i, w in enumerate(weights):
        part = [slice(None)] * a.ndim
        part[axis] = slice(i, i + a.shape[axis])
        out += w * padded[tuple(part)]
    return out


def blur(a, sigma):
    """Gaussian blur. Wide ones run on a smaller picture: nothing sharp is left to lose."""
    if sigma <= 0:
        return a
    shrink = int(max(1, sigma // 3))
    height, width = a.shape[:2]
    if shrink > 1:
        a = resize(a, max(4, width // shrink), max(4, height // shrink), Image.BOX)
    a = _blur_axis(_blur_axis(np.asarray(a, np.float32), sigma / shrink, 0), sigma / shrink, 1)
    return resize(a, width, height) if shrink > 1 else a


def noise(shape, size_x, size_y, seed):
    """Soft random field, mean 0 and deviation 1, whose lumps are size_x by size_y pixels."""
    height, width = shape
    cells_x = int(np.clip(width / max(size_x, 1) * 2, 4, width))
    cells_y = int(np.clip(height / max(size_y, 1) * 2, 4, height))
    grain = np.random.default_rng(seed).standard_normal((cells_y, cells_x)).astype(np.float32)
    grain = _blur_axis(_blur_axis(grain, 0.7, 0), 0.7, 1)
    field = resize(grain, width, height)
    return (field - field.mean()) / (field.std() + 1e-6)


def step(low, high, x):
    """0 below low, 1 above high, smooth between."""
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def mix(a, b, t):
    return a + (b - a) * t


def linear(colour):
    """'#RRGGBB' as three linear floats."""
    srgb = np.array([int(colour[i : i + 2], 16) for i in (1, 3, 5)], np.float32) / 255
    return np.where(srgb <= 0.04045, srgb / 12.92, ((srgb + 0.055) / 1.055) ** 2.4).astype(np.float32)


def to_srgb(a):
    a = np.clip(a, 0, 1)
    return np.where(a <= 0.0031308, a * 12.92, 1.055 * np.power(np.maximum(a, 1e-6), 1 / 2.4) - 0.055)
