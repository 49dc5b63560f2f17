"""The sample of a cue's art folder, which authors copy for cues of their own: the cue, and the ground of its card.

    /usr/bin/python3 art/shop/sample_folder.py
"""

import os
import sys

import numpy as np

HERE = os.path.dirname(os.path.abspath(__file__))
for folder in ("../cues", "../ui", "."):
    sys.path.insert(0, os.path.join(HERE, folder))
import shop_cues as cues  # noqa: E402
from desk_shop import color, grid, picture, rounded  # noqa: E402
from paint import save  # noqa: E402

FOLDER = "VANTREL_SHOP/CUES_FOLDERS/Amber/"
AMBER = cues.design(
    0xB8560C, 0x4A1C04, (0xFFE2A0, 0xF28A14), "gem", 0xFFB02A, 0x1A0E06, 0x2A1608, 0xD08030, cues.GOLD, 1.0
)


def ground():
    """Warm light behind the cue, in a case as dark as the others."""
    w, h = 247, 303
    x, y = grid(w, h, 2)
    along = np.hypot((x - w * 0.55) / w, (y - h * 0.40) / h)
    glow = np.exp(-((along / 0.38) ** 2))[..., None]
    rays = 0.88 + 0.12 * np.cos(np.arctan2(y - h * 0.40, x - w * 0.55) * 18)[..., None]
    light = color(0x1C1008) + glow * rays * color(0xE07A18) * 0.95
    edge = np.minimum(np.minimum(x, w - x), np.minimum(y, h - y))
    light *= (0.62 + 0.38 * np.clip(edge / 26, 0, 1) ** 0.7)[..., None]
    return rounded(picture(np.clip(light, 0, 1)), w, h, 13, 2)


if __name__ == "__main__":
    save(cues.Stick(AMBER, 7).picture(), FOLDER + "cue")
    save(ground(), FOLDER + "background", density=2)
