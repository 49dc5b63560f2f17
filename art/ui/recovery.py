"""Makes the spare pictures that a match takes when the proper ones are missing: /usr/bin/python3 art/ui/recovery.py"""

import os

from PIL import Image

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "assets")
SPARES = {
    "avatar8ball_yellow": "VRXMobileClassicStatusV357/avatar8ball_yellow",
    "avatar8bot": "OriginalGame/avatar8bot",
    "spinnHitPoint": "vantrelglobal/Texture2D/Red dot",
    "spinnBallWhite": "vantrelglobal/Texture2D/Spin",
    "aimDashedLine": "OriginalGame/aimDashedLine",
    "ballShadow": "OriginalGame/Balls/shadow",
}
LARGEST = 128

if __name__ == "__main__":
    folder = os.path.join(ASSETS, "GameRebuildUI/Recovery")
    os.makedirs(folder, exist_ok=True)
    for name, source in SPARES.items():
        picture = Image.open(os.path.join(ASSETS, source + ".png")).convert("RGBA")
        picture.thumbnail((LARGEST, LARGEST), Image.LANCZOS)
        picture.save(os.path.join(folder, name + ".png"), optimize=True)
