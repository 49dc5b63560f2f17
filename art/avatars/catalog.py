#!/usr/bin/python3
"""Tells the shop which part of each thing's picture isn't empty, so that it shows all of them equally large.

    art/avatars/catalog.py        # after the pictures in assets/server/faces have changed
"""

import glob
import os

from PIL import Image

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "assets")
HEAD = """# Things for avatars: drawer (none: as their names say), id, and the part of their picture that isn't empty.
# Written by art/avatars/catalog.py.
"""


def seen(path):
    """Its left and lower edge, width and height, in shares of the picture."""
    alpha = Image.open(path).convert("RGBA").getchannel("A")
    left, top, right, bottom = alpha.point(lambda a: 255 if a > 12 else 0).getbbox()
    width, height = alpha.size
    return left / width, 1 - bottom / height, (right - left) / width, (bottom - top) / height


with open(os.path.join(ASSETS, "AvatarFolderCatalog.txt"), "w") as catalog:
    catalog.write(HEAD)
    for path in sorted(glob.glob(os.path.join(ASSETS, "server", "faces", "*.png"))):
        shares = "|".join(f"{share:.3f}" for share in seen(path))
        catalog.write(f"|{os.path.splitext(os.path.basename(path))[0]}|{shares}\n")
