"""Small flat pictures of balls and cups: the summary's atlas, carom balls, shadow and shine, the cups won in a match.

    /usr/bin/python3 art/balls/small.py
"""

import os
import sys

import numpy as np
from PIL import Image

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))
import marks  # noqa: E402
from paint import Picture, fill, glow, mix, save, sphere, text  # noqa: E402
from style import BALLS, SNOOKER  # noqa: E402

COMMON = "vantrelglobal/Texture2D/"


def disc_of_light(path, color, strength):
    """`strength(radius)` from the middle, 0, to the border, 1; there it must have ended."""
    y, x = np.mgrid[0:128, 0:128].astype(np.float32)
    r = np.hypot(x - 63.5, y - 63.5) / 63.5
    data = np.zeros((128, 128, 4), np.uint8)
    data[..., :3] = color
    data[..., 3] = (np.clip(strength(r), 0, 1) * np.clip((1 - r) * 8, 0, 1) * 255).astype(np.uint8)
    save(Image.fromarray(data, "RGBA"), path)


def atlas():
    """Balls lie at fixed places: snooker values 1 to 7, the eight, the nine, the black, and a dirty one."""
    picture = Picture(416, 156, 2)

    def ball(x, y, size, color, number=None, ring=False):
        if ring:  # black needs a light edge on a dark row
            picture.draw.arc(x + size / 2, y + size / 2, size / 2, 0, 7)
            fill(picture.draw, 0xAEB6C2)
        inset = 1.2 if ring else 0
        picture.paste(sphere(round((size - 2 * inset) * 2), color, 1.08), x + inset, y + inset)
        if number:
            picture.draw.arc(x + size / 2, y + size / 2, size * 0.29, 0, 7)
            fill(picture.draw, 0xFBF8EE)
            text(picture.draw, number, x + size / 2, y + size / 2 + 0.3, size * 0.47, 0x101114, "Roboto Black", False)

    for value, name in enumerate(("Red", "Yellow", "Green", "Brown", "Blue", "Pink", "Black"), 1):
        ball(77 + 38 * (value - 1), 77, 35, SNOOKER[name], ring=name == "Black")
    ball(305, 39, 35, BALLS[8], "8", True)
    ball(381, 39, 35, BALLS[1], "9")
    ball(122, 116, 39, 0xC9BFA8)
    for x, y, r in ((134, 128, 4), (145, 139, 5), (136, 144, 3), (149, 127, 2.4)):
        picture.draw.arc(x, y, r, 0, 7)
        fill(picture.draw, glow(x, y, r, (0, 0x5A4A34, 0.8), (1, 0x5A4A34, 0)))
    picture.save("vantrelglobal/Paks/pak_balls")


def won_cups():
    """A dark cup waits in the match; once won it is gold, and a gleam runs over it. The gold one is drawn larger by the game."""
    dark = Picture(56, 60, 2)
    marks.cup(dark.draw, 28, 30, 56, (0x9AA6B8, 0x5A6678, 0x2A323E))
    dark.save(COMMON + "cup 1")
    for frame in range(6):
        picture = Picture(60, 64, 2)
        marks.cup(picture.draw, 23.4, 28.8, 47)
        image = picture.image()
        data = np.asarray(image).astype(np.float32).copy()
        y, x = np.mgrid[0 : data.shape[0], 0 : data.shape[1]]
        at = (x + y * 0.5) / 2 - (frame * 15 - 6)
        data[..., :3] += (np.exp(-((at / 5.0) ** 2)) * 190)[..., None]
        save(
            Image.fromarray(data.clip(0, 255).astype(np.uint8), "RGBA"),
            f"{COMMON}{frame + 1:02d}",
            density=2,
            pivot=[0.39, 0.55],
        )


def main():
    disc_of_light("ZQOriginalSnooker/OriginalShadow", (0, 0, 0), lambda r: np.clip(1 - r**2, 0, 1) ** 1.3)
    disc_of_light("vantrelglobal/Texture2D/BallsHD/Ball_Shine2", (255, 255, 255), lambda r: np.exp(-((r / 0.45) ** 2)))
    for name, color in (("0", 0xF6F1E4), ("1", 0xF5BD16), ("2", 0xC81E26), ("5", 0x1F57C8)):
        save(sphere(128, mix(color, 0xFFFFFF, 0.04), 1.08), "RariviZavevivarav/CaromBall" + name)
    atlas()
    won_cups()


if __name__ == "__main__":
    main()
