"""The pictures on celebrations' cards, taken while they play on a plain ground. The game must have been built.

    /usr/bin/python3 art/mascot/cards.py [NAME ...]
"""

import os
import subprocess
import sys
import tempfile

from PIL import Image, ImageDraw

HERE = os.path.dirname(os.path.abspath(__file__))
ROOT = os.path.join(HERE, "..", "..")
sys.path.insert(0, os.path.join(HERE, "..", "ui"))
from paint import save  # noqa: E402

WIDTH, HEIGHT = 320, 272
# Ground, seconds from the beginning, and the middle and width of what is seen, in pixels of a phone of 2400 x 1080.
SHOTS = {
    "vrx_fx_grand_fireworks_v1": (0x1E3070, 1.62, 830, 500, 980),
    "vrx_fx_rainbow_ribbon_v1": (0x6A4AB4, 1.90, 1180, 570, 1120),
    "vrx_fx_star_confetti_v1": (0x7A48B0, 1.90, 1210, 320, 600),
    "vrx_fx_supercar_run_3d_v2": (0x3C6ACC, 2.62, 1235, 610, 1040),
    "vrx_fx_black_poolshot_3d_v2": (0x2C8C4A, 1.35, 900, 560, 860),
    "vrx_fx_black_fire_attack_3d_v2": (0x8C7A3C, 1.34, 930, 480, 760),
    "vrx_fx_black_noob_banner_3d_v2": (0x3C60B4, 2.10, 868, 470, 800),
    "vrx_fx_black_peru_dance_3d_v2": (0xB4483C, 1.95, 1000, 510, 880),
}


def card(name):
    ground, seconds, x, y, wide = SHOTS[name]
    with tempfile.TemporaryDirectory() as folder:
        picture = os.path.join(folder, "shot.png")
        command = [
            os.path.join(ROOT, "build", "release", "vantrel"), "--headless", "--size", "2400x1080",
            "--data", os.path.join(folder, "data"), "--scene", "celebration", "--link", f"{name} {ground:06x}",
            "--script", "-",
        ]  # fmt: skip
        environment = {**os.environ, "SDL_VIDEODRIVER": "offscreen", "ALSOFT_DRIVERS": "null"}
        script = f"wait {seconds}\nshot {picture}\n"
        subprocess.run(command, input=script, text=True, env=environment, check=True, stdout=subprocess.DEVNULL)
        shot = Image.open(picture).convert("RGB")
    high = wide * HEIGHT / WIDTH
    shot = shot.crop((int(x - wide / 2), int(y - high / 2), int(x + wide / 2), int(y + high / 2)))
    shot = shot.resize((WIDTH * 2, HEIGHT * 2), Image.LANCZOS).convert("RGBA")
    corners = Image.new("L", (WIDTH * 4, HEIGHT * 4))
    ImageDraw.Draw(corners).rounded_rectangle((0, 0, WIDTH * 4 - 1, HEIGHT * 4 - 1), 64, 255)
    shot.putalpha(corners.resize(shot.size, Image.LANCZOS))
    save(shot, "VRXProgrammedCelebrationsV1/" + name, density=2)


for each in sys.argv[1:] or SHOTS:
    card(each)
