"""The mascot, a cube of billiard chalk with a cue. It chalks up and hops while the game loads: 29 frames, a round of 1.21 s.

    blender -b -P art/mascot/mascot.py -- [still] [FRAME ...]
"""

import math
import os
import sys

from PIL import Image

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, ".."), os.path.join(HERE, "..", "ui")]
from paint import save  # noqa: E402
from solids import bent, blob, block, lamp, material, merged, shot, stage, turned  # noqa: E402

FRAMES = 29
CHALK, PAPER, GLOVE, SHOE = 0x2F7AE0, 0x183A8C, 0xFBFAF6, 0xD8302A


def cube(squash, lift):
    """Chalk above, its paper wrapper below; the top is worn hollow."""
    wide, high = 1.86 * (1 + squash * 0.5), 1.86 * (1 - squash)
    middle = lift + 0.62 + high / 2
    chalk, paper = material(CHALK, 0.92, sheen=0.8), material(PAPER, 0.55, coat=0.3)
    whole = block((wide, wide * 0.92, high), (0, 0, middle), chalk, 0.20)
    whole.modifiers["edge"].segments = 8
    hollow = blob((0, 0, middle + high / 2 + 0.42), (0.62, 0.62, 0.56), chalk)
    cut = whole.modifiers.new("worn", "BOOLEAN")
    cut.operation, cut.object = "DIFFERENCE", hollow
    hollow.hide_render = True
    wrap = block((wide + 0.05, wide * 0.92 + 0.05, high * 0.33), (0, 0, middle - high * 0.325), paper, 0.20)
    wrap.modifiers["edge"].segments = 8
    block((wide + 0.07, wide * 0.92 + 0.07, 0.045), (0, 0, middle - high * 0.165), material(0xF5BE00, 0.4), 0.02)
    return middle, -(wide * 0.92) / 2, wide


def eyes(middle, y, blink, look):
    for side in (-1, 1):
        x, z = side * 0.36, middle + 0.36
        open_up = 1 - blink
        blob((x, y + 0.02, z), (0.27, 0.13, 0.34 * max(open_up, 0.10)), material(0xFBFBF8, 0.15, coat=1))
        if open_up > 0.3:
            blob(
                (x + look * 0.07 - side * 0.04, y - 0.085, z - 0.01),
                (0.145, 0.05, 0.19 * open_up),
                material(0x0C1020, 0.1, coat=1),
            )
            shine = material(0xFFFFFF, 0.3)
            shine.node_tree.nodes["Principled BSDF"].inputs["Emission"].default_value = (1, 1, 1, 1)
            blob((x + look * 0.07 - side * 0.04 + 0.05, y - 0.13, z + 0.07), 0.042, shine)
        bent(
            [
                (x - 0.21, y - 0.02, z + 0.41 + side * 0.03),
                (x, y - 0.05, z + 0.49),
                (x + 0.21, y - 0.02, z + 0.41 - side * 0.03),
            ],
            0.045,
            material(0x0E2A66, 0.7),
        )
    blob((0, y + 0.015, middle - 0.03), (0.30, 0.05, 0.20), material(0x5A1420, 0.5))
    blob((0, y - 0.012, middle - 0.135), (0.165, 0.045, 0.075), material(0xE8606A, 0.4))
    blob((0, y + 0.01, middle + 0.11), (0.40, 0.075, 0.145), material(CHALK, 0.92, sheen=0.8))


def hand(at, look, thumb):
    x, y, z = at
    merged(
        [
            ((x, y, z), (0.19, 0.17, 0.20)),
            ((x + thumb * 0.13, y - 0.10, z + 0.12), (0.075, 0.075, 0.13), (0, thumb * 30, 0)),
            ((x - thumb * 0.10, y - 0.10, z + 0.08), (0.085, 0.085, 0.11)),
            ((x - thumb * 0.08, y - 0.12, z - 0.06), (0.085, 0.085, 0.10)),
        ],
        look,
        0.025,
        4,
    )


def cue(low, high):
    """A short cue from butt to tip, through both points."""
    length = math.dist(low, high)
    stick = turned([(0, 0), (0.085, 0.02), (0.080, length * 0.34)], material(0x7A2418, 0.25, coat=1), steps=32)
    ring = turned([(0.083, length * 0.34), (0.083, length * 0.36)], material(0xF2B632, 0.2, metal=1), steps=32)
    shaft = turned([(0.076, length * 0.36), (0.045, length * 0.955)], material(0xE9C48C, 0.3, coat=1), steps=32)
    end = turned([(0.045, length * 0.955), (0.045, length * 0.985)], material(0xF6F1E4, 0.3), steps=32)
    tip = turned([(0.045, length * 0.985), (0.040, length), (0, length)], material(CHALK, 0.9), steps=32)
    turn = (
        math.atan2(math.dist(low[:2], high[:2]), high[2] - low[2]),
        math.atan2(high[0] - low[0], -(high[1] - low[1])),
    )
    for part in (stick, ring, shaft, end, tip):
        part.location = low
        part.rotation_euler = (turn[0], 0, turn[1])


def pose(t):
    """One hop in a round: crouch, up, down, settle; the cue dips and rises, the free hand waves."""
    hop = max(0.0, math.sin(2 * math.pi * (t - 0.18))) ** 0.9
    crouch = max(0.0, math.sin(2 * math.pi * (t + 0.32))) ** 2
    lift = 0.46 * hop
    squash = 0.13 * crouch - 0.07 * hop
    middle, y, wide = cube(squash, lift)
    blink = max(0.0, 1 - abs(t - 0.86) / 0.06)
    eyes(middle, y, blink, math.sin(2 * math.pi * t) * 0.6)

    glove, limb, shoe = material(GLOVE, 0.8, sheen=0.5), material(0x14285E, 0.6), material(SHOE, 0.35, coat=0.7)
    for side in (-1, 1):  # legs hang a little while it flies
        x = side * 0.46
        foot = (x + side * 0.06, -0.10, lift * 0.80 + 0.12)
        bent(
            [(x, 0, lift + 0.72), (x + side * 0.05 * (1 + 3 * crouch), -0.06, lift * 0.9 + 0.44), foot],
            0.085,
            limb,
            False,
        )
        merged(
            [
                ((foot[0], foot[1] - 0.14, foot[2] + 0.01), (0.21, 0.33, 0.15)),
                ((foot[0], foot[1] + 0.04, foot[2] + 0.08), (0.17, 0.19, 0.17)),
            ],
            shoe,
            0.03,
            4,
        )
        blob((foot[0], foot[1] - 0.12, foot[2] - 0.095), (0.225, 0.345, 0.055), material(0xF6F4EE, 0.5))

    holds = (wide / 2 + 0.42, -0.42, middle - 0.12 + 0.16 * hop)
    bent([(wide / 2 - 0.06, 0, middle - 0.15), (wide / 2 + 0.30, -0.06, middle - 0.46), holds], 0.080, limb, False)
    hand(holds, glove, -1)
    lean = 0.14 * math.sin(2 * math.pi * t)
    cue(
        (holds[0] - 0.10 - lean * 0.7, holds[1] - 0.06, holds[2] - 1.35),
        (holds[0] + 0.12 + lean, holds[1] - 0.02, holds[2] + 1.95),
    )

    wave = math.sin(4 * math.pi * t)
    waves = (-wide / 2 - 0.46 - 0.10 * wave, -0.22, middle + 0.62 + 0.10 * hop)
    bent([(-wide / 2 + 0.06, 0, middle - 0.12), (-wide / 2 - 0.42, -0.08, middle + 0.02), waves], 0.080, limb, False)
    hand(waves, glove, 1)


def render(t, width, height, samples, tall=5.25, middle=2.02):
    stage(width, height, tall, middle, samples, ((0, 0x7A86A0, 0.5), (1, 0xDCE6F8, 0.8)), 4)
    lamp((-3.2, -5.0, 5.6), 2.6, 460, 0xFFEFD8, (0, 0, 1.4))
    lamp((4.2, -3.6, 2.0), 3.2, 170, 0xD6E4FF, (0, 0, 1.4))
    lamp((2.0, 4.0, 4.6), 2.2, 380, 0xFFE0B0, (0, 0, 1.6))
    pose(t)
    return shot()


def still():
    """It flies beside the words "tap to continue", on black."""
    black = Image.new("RGB", (760, 1080))
    figure = render(0.42, 760, 1080, 96)
    black.paste(figure, (0, 0), figure)
    save(black, "RoyalPass/rp_art_9_click_mascot")


def main():
    wanted = sys.argv[sys.argv.index("--") + 1 :] if "--" in sys.argv else ["still", *range(FRAMES)]
    for frame in wanted:
        if frame == "still":
            still()
        else:
            save(render(int(frame) / FRAMES, 512, 768, 64), f"VantrelGlobalStart/DonorPreloader/{frame}")


if __name__ == "__main__":
    main()
