"""Four cues that live: 24 frames each, and the records that tell the game how to play them.

    /usr/bin/python3 art/cues/animated.py
"""

import json
import os
import sys

import numpy as np
from PIL import Image, ImageFilter

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, "..", "ui")]
from cues import LENGTH, stick  # noqa: E402
from paint import ASSETS, rgb, save  # noqa: E402

FRAMES, ON_A_SHEET = 24, 6  # a phone stops for a moment when its card has to find room for a large sheet
DATA = os.path.join(ASSETS, "VantrelGlobalV403", "Data")

# Colours of the light from dim to bright, how it moves, and the frame's width: the game holds the nebula 78.5 px from its left edge.
LIVING = {
    "cue_nebula": ((0x5A1AA8, 0xC04AF0, 0xFFE0FF), "neon", 157),
    "cue_dragon": ((0xA81A04, 0xFF7A14, 0xFFF0A0), "fire", 96),
    "cue_arcaneMoon": ((0x0A4A8E, 0x3AC8F0, 0xF0FFFF), "laser", 96),
    "cue_phoenix": ((0xB84A04, 0xFFB42A, 0xFFFFE0), "gleam", 96),
}


def tiled_noise(rows, columns, cells, seed):
    """Soft noise that closes from top to bottom, so that scrolling it by its whole height makes a loop."""
    random = np.random.default_rng(seed)
    field = random.random((cells, columns)).astype(np.float32)
    at = np.arange(rows) / rows * cells
    low = at.astype(int)
    t = (at - low)[:, None]
    t = t * t * (3 - 2 * t)
    field = (field + np.roll(field, 1, 1) + np.roll(field, -1, 1)) / 3
    return field[low % cells] * (1 - t) + field[(low + 1) % cells] * t


def glow_field(kind, t, width, noises):
    """Strength of the light over the picture at the moment t, 0 to 1."""
    y = (np.arange(LENGTH) / LENGTH)[:, None]
    x = (np.arange(width) + 0.5 - width / 2)[None, :]
    butt = np.clip((y - 0.56) / 0.06, 0, 1) * np.clip((0.985 - y) / 0.02, 0, 1)
    if kind == "fire":  # flames climb from the butt
        flames = sum(np.roll(noise, -int(t * LENGTH) * (i + 1), 0) for i, noise in enumerate(noises)) / len(noises)
        return (
            np.clip(flames * 2.3 - 0.85 - np.clip(0.66 - y, 0, 1) * 5, 0, 1)
            * np.clip((y - 0.50) / 0.08, 0, 1)
            * np.clip((0.985 - y) / 0.02, 0, 1)
        )
    if kind == "laser":  # bolts run to the tip
        runs = sum(np.exp(-(((y - (1 - (t + k / 3) % 1) * 1.1 + 0.05) / 0.035) ** 2)) for k in range(3))
        return np.clip(
            runs * np.exp(-((x / 5) ** 2))
            + 0.35 * butt * (0.6 + 0.4 * np.sin(2 * np.pi * (t * 2 + y * 14))) * np.exp(-(((np.abs(x) - 13) / 4) ** 2)),
            0,
            1,
        )
    if kind == "neon":  # clouds drift, stars twinkle
        clouds = np.roll(noises[0], int(t * LENGTH), 0) * 0.6 + np.roll(noises[1], -int(t * LENGTH), 0) * 0.6
        stars = (noises[2] > 0.93) * (0.5 + 0.5 * np.sin(2 * np.pi * (t * 2 + noises[1] * 5)))
        return np.clip((clouds - 0.42) * 2.2 + stars, 0, 1) * butt
    gleam = np.exp(-(((y + x * 0.0012 - (t * 1.5 - 0.25)) / 0.05) ** 2))  # one band of light, then embers
    embers = np.clip(np.roll(noises[0], -int(t * LENGTH), 0) * 2.6 - 1.7, 0, 1) * butt
    return np.clip(gleam + embers, 0, 1)


def frame(base, colors, strength):
    """Light lies on the stick and shines a little beyond it, but never as far as the frame's edge."""
    width = base.width
    alpha = np.asarray(base.getchannel("A")).astype(np.float32) / 255
    on = np.asarray(base.convert("RGB")).astype(np.float32) / 255
    dim, own, bright = (np.array(rgb(c), np.float32) for c in colors)
    s = strength[..., None]
    light = dim * np.clip(s * 2, 0, 1) * (1 - s) + own * s * (1 - s * s) + bright * s**3
    lit = on * (1 - 0.5 * s) + light
    halo = Image.fromarray((strength * alpha * 255).astype(np.uint8)).filter(ImageFilter.GaussianBlur(7))
    edge = np.clip((width / 2 - np.abs(np.arange(width) + 0.5 - width / 2)) / 12, 0, 1)[None, :]
    ends = np.clip(np.minimum(np.arange(LENGTH), LENGTH - 1 - np.arange(LENGTH)) / 10, 0, 1)[:, None]
    around = np.asarray(halo).astype(np.float32) / 255 * 1.1 * edge * ends
    whole = alpha + (1 - alpha) * np.clip(around, 0, 0.8)
    color = (lit * alpha[..., None] + own * ((1 - alpha) * np.clip(around, 0, 0.8))[..., None]) / np.maximum(
        whole, 1e-3
    )[..., None]
    return Image.fromarray(
        (np.concatenate([color.clip(0, 1), whole[..., None]], -1) * 255).round().astype(np.uint8), "RGBA"
    )

# After its first picture the moon swings slowly between these frames.
SWINGS = {"cue_arcaneMoon": {"frameRate": 10, "swingFrom": 4, "swingTo": 10}}


def main():
    animations, index = [], []
    for seed, (name, (colors, kind, width)) in enumerate(LIVING.items()):
        base = Image.new("RGBA", (width, LENGTH), (0, 0, 0, 0))
        still = stick(name)
        base.paste(still, ((width - still.width) // 2, 0))
        noises = [tiled_noise(LENGTH, width, cells, seed * 10 + cells) for cells in (22, 40, 150)]
        strip = Image.new("RGBA", (width * FRAMES, LENGTH), (0, 0, 0, 0))
        for i in range(FRAMES):
            strip.paste(frame(base, colors, glow_field(kind, i / FRAMES, width, noises)), (i * width, 0))
            index.append(
                {
                    "atlasKey": name,
                    "frameName": f"{i:02d}",
                    "imagePath": f"vantrelglobal/CueAnimations/{name}_{i // ON_A_SHEET}",
                    "x": i % ON_A_SHEET * width,
                    "y": 0,
                    "w": width,
                    "h": LENGTH,
                }
            )
        strip = strip.quantize(255, Image.Quantize.FASTOCTREE)
        for sheet, x in enumerate(range(0, strip.width, ON_A_SHEET * width)):
            part = strip.crop((x, 0, x + ON_A_SHEET * width, LENGTH))
            save(part, f"vantrelglobal/CueAnimations/{name}_{sheet}")
        animations.append(
            {
                "key": name,
                "frames": [{"key": name, "frame": f"{i:02d}"} for i in range(FRAMES)],
                "frameRate": 20,
                "repeat": -1,
                "skipMissedFrames": True,
                **SWINGS.get(name, {}),
            }
        )
    for file, record in (
        ("cues_anims", {"anims": animations}),
        ("AnimationAtlasIndex", {"frames": index}),
    ):
        with open(os.path.join(DATA, file + ".json"), "w") as out:
            json.dump(record, out, separators=(",", ":"))
            out.write("\n")


if __name__ == "__main__":
    main()
