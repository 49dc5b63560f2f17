"""Sawn boards: growth rings cut at a slant, fibres, pores, and the shimmer across the grain."""

import numpy as np

from fields import noise, step


def board(length, width, scale, seed, ring=5.0, slant=0.02, figure=0.5):
    """Tone of a board (about -1 dark to 1 light) and its pores (0 to 1), grain along x.

    length and width in source pixels, scale in samples per source pixel, ring = distance of two growth rings,
    slant = how fast the cut leaves the tree's axis (more makes longer "cathedrals")."""
    rng = np.random.default_rng(seed)
    shape = (int(round(width * scale)), int(round(length * scale)))
    u = (np.arange(shape[1], dtype=np.float32) / scale)[None, :]
    v = (np.arange(shape[0], dtype=np.float32) / scale)[:, None]

    heart = width * rng.uniform(0.2, 0.8) + noise((1, shape[1]), 260 * scale, 1, seed + 1) * width * 0.12
    depth = width * rng.uniform(0.15, 0.5) + slant * (u - length * rng.uniform(0.2, 0.8))
    wave = noise(shape, 170 * scale, 14 * scale, seed + 2) * 3.2 + noise(shape, 60 * scale, 5 * scale, seed + 3) * 0.7
    rings = (np.sqrt((v - heart) ** 2 + depth**2 * 4) + wave) / ring
    phase = rings - np.floor(rings)
    late = step(0.25, 0.86, phase) * (1 - step(0.9, 1.0, phase))  # soft into the dark late wood, sharp out of it
    strength = 0.65 + 0.35 * np.tanh(noise(shape, 90 * scale, 8 * scale, seed + 4))

    fibre = noise(shape, 46 * scale, 0.9 * scale, seed + 5)
    broad = noise(shape, 200 * scale, 12 * scale, seed + 6)
    flame = noise(shape, 7 * scale, 34 * scale, seed + 7) * (
        0.6 + 0.4 * np.tanh(noise(shape, 120 * scale, 60 * scale, seed + 8))
    )
    pores = step(1.25, 2.3, noise(shape, 9 * scale, 0.55 * scale, seed + 9) + 0.45 * late)

    tone = 0.35 - 0.95 * late * strength + 0.26 * fibre + 0.30 * broad + 0.16 * figure * flame
    return tone.astype(np.float32), pores.astype(np.float32)
