"""Cloths that the black eight ball shows: the board for beginners and a waving flag.

    /usr/bin/python3 art/mascot/banners.py
"""

import os
import sys

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))
from marks import letter  # noqa: E402
from paint import Picture, down, fill, rim  # noqa: E402
from style import GOLD_RIM  # noqa: E402

WORDS = {"board": "NOOB", "flag": "PERU"}


def board():
    picture = Picture(512, 160)
    c = picture.draw
    c.rectangle(0, 0, 512, 160)
    fill(c, down(0, 160, 0x2C3A66, 0x131A33))
    rim(c, 5, 5, 502, 150, 10, 9, GOLD_RIM)
    letter(c, WORDS["board"], 256, 80, 112, 0x0A0E1E)
    picture.save("VRXCinematicsV2/NoobBanner")


def flag():
    picture = Picture(384, 192)
    c = picture.draw
    for x, color in ((0, 0xD8101E), (128, 0xFCF8F0), (256, 0xD8101E)):
        c.rectangle(x, 0, 128, 192)
        fill(c, color)
    letter(c, WORDS["flag"], 192, 96, 38, 0x8A5A14, 0xFFD873)
    picture.save("VRXCinematicsV2/PeruFlag")


if __name__ == "__main__":
    board()
    flag()
