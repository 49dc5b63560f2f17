"""What is seen through the rooms' windows: small dark landscapes in the last light, drawn flat and a little blurred."""

import kit  # noqa: F401  (opens the way to the tables' modules)
import numpy as np
from fields import blur, linear, mix, noise, step

WIDTH, HEIGHT = 1024, 768


def _sky(top, low, horizon):
    y = np.arange(HEIGHT, dtype=np.float32)[:, None] / (HEIGHT * horizon)
    sky = mix(linear(top), linear(low), step(0.1, 1.0, y)[..., None]) * np.ones((HEIGHT, WIDTH, 1), np.float32)
    cloud = noise((HEIGHT, WIDTH), 300, 24, 4) + 0.5 * noise((HEIGHT, WIDTH), 90, 9, 5)
    return sky * (1 + 0.10 * cloud)[..., None]


def _soft(picture, reach):
    return np.stack([blur(picture[..., c], reach) for c in range(3)], -1).astype(np.float32)


def harbour():
    """Towers across the water, and their lights drawn long on it."""
    rng, shore = np.random.default_rng(8), int(HEIGHT * 0.60)
    picture = _sky("#12244A", "#5C86A8", 0.6) * 0.9
    for depth in (0.5, 1.0):
        x = -20
        while x < WIDTH:
            wide, high = int(rng.uniform(24, 62)), int(
                rng.uniform(50, 250) * (1.35 - 0.5 * depth) + 260 * np.exp(-(((x - 560) / 170) ** 2))
            )
            left, top = max(x, 0), max(shore - high, 20)
            picture[top:shore, left : x + wide] = linear("#0B1626") * (2.6 - 1.7 * depth)
            for wy in range(top + 6, shore - 6, 9):
                for wx in range(x + 5, x + wide - 6, 8):
                    if 0 <= wx < WIDTH and rng.random() < 0.26 * depth + 0.05:
                        colour = linear(str(rng.choice(["#FFD79A", "#FFE7C0", "#BFE3FF", "#49C3E8"])))
                        picture[wy : wy + 3, wx : wx + 4] = colour * rng.uniform(0.4, 1.2)
            x += wide + int(rng.uniform(0, 16))
    water = picture[:shore][::-1][: HEIGHT - shore]
    long = water.copy()
    for reach in (3, 8, 18, 34):
        long += np.roll(water, reach, 0) + np.roll(water, -reach, 0)
    ripple = 0.75 + 0.35 * noise(water.shape[:2], 44, 2.5, 9)
    picture[shore : shore + len(water)] = (
        long / 9 * np.clip(ripple, 0.2, 1.6)[..., None] * 1.3 + linear("#0A1A2A") * 0.3
    )
    return _soft(picture, 1.2)


def old_town():
    """Roofs, chimneys and a church tower against the dusk."""
    rng = np.random.default_rng(5)
    picture = _sky("#24418F", "#D9A07E", 0.66)
    y = np.arange(HEIGHT)[:, None]
    for depth, base in ((0.55, 0.60), (1.0, 0.72)):
        ink = mix(linear("#2B3A68"), linear("#0C1020"), depth)
        outline = np.full(WIDTH, HEIGHT * base)
        x = 0
        while x < WIDTH:
            wide, high = int(rng.uniform(60, 130)), rng.uniform(10, 90)
            u = np.arange(x, min(x + wide, WIDTH))
            gable = np.abs((u - x) / wide - 0.5) * 2
            outline[u] = HEIGHT * base - high + gable * 44
            if rng.random() < 0.6 and x + 30 < WIDTH:
                outline[x + 16 : x + 28] -= 36
            x += wide
        if depth < 1:
            u = np.arange(600, 650)
            outline[u] = HEIGHT * 0.26 + np.abs(u - 625) * 4.2
        picture[y >= outline[None, :]] = ink
        for _ in range(26 if depth == 1 else 0):
            wx, wy = int(rng.uniform(10, WIDTH - 20)), int(rng.uniform(0.74, 0.95) * HEIGHT)
            picture[wy : wy + 17, wx : wx + 10] = linear("#FFC77A") * 1.1
    return _soft(picture, 2.0)


def old_sky():
    """Nothing but the evening sky, deep blue where a name may stand on it."""
    return _sky("#101C5A", "#C9825E", 1.25)


def garden():
    """Lawn, hedge and trees after sunset."""
    picture = _sky("#587FA0", "#E8C79A", 0.55)
    y, x = np.arange(HEIGHT)[:, None], np.arange(WIDTH)[None, :]
    rough = noise((HEIGHT, WIDTH), 16, 16, 2) * 9
    for cx, cy, wide, high, tone in (
        (150, 330, 150, 190, 0.5),
        (420, 380, 110, 130, 0.7),
        (700, 320, 170, 210, 0.5),
        (930, 370, 130, 150, 0.7),
    ):
        crown = ((x - cx) / wide) ** 2 + ((y - cy) / high) ** 2 + rough / 60
        picture = mix(picture, linear("#1E3A28") * tone, step(1.06, 0.94, crown)[..., None])
    picture = mix(picture, linear("#16301F"), step(-3, 3, y - 430 - rough * 0.6)[..., None] * np.ones((1, WIDTH, 1)))
    lawn = linear("#4E7A3E") * (0.75 + 0.10 * noise((HEIGHT, WIDTH), 60, 5, 6))[..., None]
    picture = mix(picture, lawn, step(-2, 2, y - 520 + 0 * x)[..., None])
    return _soft(picture, 2.4)


def yard():
    """Signal lamps over the old goods yard."""
    picture = _sky("#1E2F5E", "#C98A6A", 0.62) * 0.9
    y = np.arange(HEIGHT)[:, None] + 0 * np.arange(WIDTH)[None, :]
    x = np.arange(WIDTH)[None, :] + 0 * y
    picture[y > 480] = linear("#1A1714")
    for left, right, top in ((60, 330, 390), (360, 620, 410), (700, 1000, 380)):
        picture[(x > left) & (x < right) & (y > top) & (y < 500)] = linear("#2B1A14")
    for k in (-2.2, -1.1, 1.0, 2.3):
        picture[(np.abs(x - 520 - k * (y - 470)) < 2 + (y - 470) * 0.012) & (y > 485)] = linear("#8A8F9C") * 0.8
    for px, py, colour in ((250, 250, "#FF4A30"), (660, 270, "#5BE08A"), (880, 240, "#FFC77A")):
        picture[(np.abs(x - px) < 3) & (y > py) & (y < 480)] = linear("#0C0C10")
        picture[np.hypot(x - px, y - py) < 10] = linear(colour) * 2.5
    return _soft(picture, 2.0)
