"""The pictures on celebrations' cards. What has a figure is taken while it plays on a plain ground, for which the game
must have been built; lights and paper, which are too thin for a card, are painted in the celebration's colours.

    /usr/bin/python3 art/mascot/cards.py [NAME ...]
"""

import math
import os
import subprocess
import sys
import tempfile

import numpy as np
from PIL import Image, ImageDraw

HERE = os.path.dirname(os.path.abspath(__file__))
ROOT = os.path.join(HERE, "..", "..")
sys.path.insert(0, os.path.join(HERE, "..", "ui"))
from paint import Picture, fill, glow, rgb, save  # noqa: E402

WIDTH, HEIGHT = 320, 272
# Ground, seconds from the beginning, and the middle and width of what is seen, in pixels of a phone of 2400 x 1080.
SHOTS = {
    "vrx_fx_rainbow_ribbon_v1": (0x8A5CE0, 2.66, 1155, 560, 970),
    "vrx_fx_supercar_run_3d_v2": (0x3C6ACC, 2.62, 1240, 600, 980),
    "vrx_fx_black_poolshot_3d_v2": (0x2C8C4A, 1.30, 880, 540, 780),
    "vrx_fx_black_fire_attack_3d_v2": (0x8C7A3C, 1.34, 930, 480, 760),
    "vrx_fx_black_noob_banner_3d_v2": (0x3C60B4, 2.10, 868, 470, 800),
    "vrx_fx_black_peru_dance_3d_v2": (0xB4483C, 1.95, 1050, 490, 910),
}


def taken(name):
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
    return shot.crop((int(x - wide / 2), int(y - high / 2), int(x + wide / 2), int(y + high / 2)))


def burst(light, middle, reach, color, sparks, dice):
    """Adds one ball of sparks with tails to a picture of linear light."""
    depth, turn = dice.uniform(-1, 1, sparks), dice.uniform(0, 2 * math.pi, sparks)
    far = reach * np.sqrt(1 - depth**2) * dice.uniform(0.86, 1.04, sparks)
    white = np.where(np.arange(sparks) % 4 == 0, 0.6, 0.03)[:, None]
    colors = np.array(color) * (1 - white) + white
    for part in np.linspace(0.34, 1, 260):  # from the tail's end to the head
        x = middle[0] + np.cos(turn) * far * part
        y = middle[1] + np.sin(turn) * far * part + 0.13 * reach * part**2
        inside = (x >= 0) & (x < light.shape[1]) & (y >= 0) & (y < light.shape[0])
        strength = 0.5 * ((part - 0.34) / 0.66) ** 2.2 + (9 if part > 0.985 else 0)
        np.add.at(light, (y[inside].astype(int), x[inside].astype(int)), colors[inside] * strength)


def fireworks():
    wide, high = WIDTH * 4 + 128, HEIGHT * 4 + 128  # glows run on over the edges, and come back at the other side
    dice, light = np.random.default_rng(5), np.zeros((high, wide, 3), np.float32)
    burst(light, (470, 560), 455, (1, 0.42, 0.07), 300, dice)
    burst(light, (985, 300), 350, (0.06, 0.26, 1), 240, dice)
    burst(light, (985, 850), 300, (1, 0.05, 0.16), 220, dice)
    waves = np.fft.fftfreq(high)[:, None] ** 2 + np.fft.rfftfreq(wide) ** 2
    tones = np.fft.rfft2(light, axes=(0, 1))
    blurred = lambda radius: np.fft.irfft2(
        tones * np.exp(-2 * (math.pi * radius) ** 2 * waves)[..., None], (high, wide), (0, 1)
    ).clip(0)
    y, x = np.mgrid[0:high, 0:wide] / high
    night = np.array([0.004, 0.010, 0.050]) * (1.5 - ((x - 0.6) ** 2 + (y - 0.5) ** 2))[..., None]
    light = night + 8 * blurred(2.4) + 4.5 * blurred(8) + 3 * blurred(40)
    seen = Image.fromarray(((1 - np.exp(-1.4 * light)) ** (1 / 2.2) * 255).astype(np.uint8))
    return seen.crop((0, 0, WIDTH * 4, HEIGHT * 4))


def star(c, x, y, radius, turn):
    """Of beaten gold: each ray has a side in the light, which comes from above, and one in the shade."""
    at = lambda k, share: (
        x + math.sin(turn + k * math.pi / 5) * radius * share * (0.50 if k % 2 else 1),
        y - math.cos(turn + k * math.pi / 5) * radius * share * (0.50 if k % 2 else 1),
    )
    c.arc(x, y, radius * 1.9, 0, 7)
    fill(c, glow(x, y, radius * 1.9, (0, 0xFFC04A, 0.75), (0.45, 0xFFA030, 0.32), (1, 0xFF9020, 0)))
    for k in range(10):
        c.line_to(*at(k, 1))
    c.close_path()
    c.set_line_join(1)
    c.set_line_width(radius * 0.17)
    c.set_source_rgb(*rgb(0x7A3E08))
    c.stroke()
    for k in range(10):
        c.move_to(x, y)
        c.line_to(*at(k, 1))
        c.line_to(*at(k + 1, 1))
        c.close_path()
        way = turn + (k + 0.5) * math.pi / 5 + (0.62 if k % 2 else -0.62)  # where this side looks
        lit = 0.5 + 0.5 * math.cos(way + 0.5)
        c.set_source_rgb(*(a + (b - a) * lit for a, b in zip(rgb(0xF0960E), rgb(0xFFF08C))))
        c.fill_preserve()
        c.set_line_width(0.4)
        c.stroke()


def stars():
    picture, dice = Picture(WIDTH, HEIGHT, 4), np.random.default_rng(11)
    c = picture.draw
    c.paint()
    c.rectangle(0, 0, WIDTH, HEIGHT)
    fill(c, glow(WIDTH / 2, HEIGHT * 0.48, 215, (0, 0xB070E8, 1), (0.5, 0x7038B0, 1), (1, 0x38186A, 1)))
    papers = (0xFF4070, 0x40D0FF, 0x60E860, 0xFFD040, 0xFF70E0, 0x5070FF)
    for i in range(64):
        x, y = (i % 8 + dice.uniform(0.1, 0.9)) * WIDTH / 8, (i // 8 + dice.uniform(0.1, 0.9)) * HEIGHT / 8
        c.save()
        c.translate(x, y)
        c.rotate(dice.uniform(0, math.pi))
        wide, high = dice.uniform(7, 13), dice.uniform(3, 5.5)
        c.rectangle(-wide / 2, -high / 2, wide, high)
        fill(c, papers[i % len(papers)])
        c.restore()
    for place in ((62, 66, 33, -0.25), (262, 62, 33, 0.3), (58, 208, 30, 0.2), (264, 210, 34, -0.2), (160, 134, 78, 0)):
        star(c, *place)
    return picture.image()


PAINTED = {"vrx_fx_grand_fireworks_v1": fireworks, "vrx_fx_star_confetti_v1": stars}


def card(name):
    picture = PAINTED[name]() if name in PAINTED else taken(name)
    picture = picture.resize((WIDTH * 2, HEIGHT * 2), Image.LANCZOS).convert("RGBA")
    corners = Image.new("L", (WIDTH * 4, HEIGHT * 4))
    ImageDraw.Draw(corners).rounded_rectangle((0, 0, WIDTH * 4 - 1, HEIGHT * 4 - 1), 64, 255)
    picture.putalpha(corners.resize(picture.size, Image.LANCZOS))
    save(picture, "VRXProgrammedCelebrationsV1/" + name, density=2)


for each in sys.argv[1:] or [*PAINTED, *SHOTS]:
    card(each)
