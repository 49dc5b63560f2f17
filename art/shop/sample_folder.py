"""The samples that authors copy for cues of their own: an art folder with the cue and the ground of its card, and a card
that is one picture.

    /usr/bin/python3 art/shop/sample_folder.py
"""

import os
import sys

import numpy as np
from PIL import Image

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


def ground(warm=0xE07A18, dark=0x1C1008):
    """Light behind the cue, in a case as dark as the others."""
    w, h = 247, 303
    x, y = grid(w, h, 2)
    along = np.hypot((x - w * 0.55) / w, (y - h * 0.40) / h)
    glow = np.exp(-((along / 0.38) ** 2))[..., None]
    rays = 0.88 + 0.12 * np.cos(np.arctan2(y - h * 0.40, x - w * 0.55) * 18)[..., None]
    light = color(dark) + glow * rays * color(warm) * 0.95
    edge = np.minimum(np.minimum(x, w - x), np.minimum(y, h - y))
    light *= (0.62 + 0.38 * np.clip(edge / 26, 0, 1) ** 0.7)[..., None]
    return rounded(picture(np.clip(light, 0, 1)), w, h, 13, 2)


def finished_card():
    """Spain's cue stands upright on its colours, which the game's own cards never do."""
    card = ground(0xF1BF00, 0x5A0C10)
    whole = cues.Stick(cues.CUES["flagESP"], 7).picture()
    butt = whole.crop((0, whole.height * 55 // 100, whole.width, whole.height))
    butt = butt.resize((round(butt.width * card.height * 0.74 / butt.height), round(card.height * 0.74)), Image.LANCZOS)
    card.alpha_composite(butt, (round(card.width * 0.29) - butt.width // 2, round(card.height * 0.05)))
    return card


if __name__ == "__main__":
    save(cues.Stick(AMBER, 7).picture(), FOLDER + "cue")
    save(ground(), FOLDER + "background", density=2)
    save(finished_card(), "VANTREL_SHOP/EXTRAS/FULLCARD__Spain", density=2)
