"""The cues: upright pictures, tip at the top. The butt carries the design, since that is what one sees at the table.

    /usr/bin/python3 art/cues/cues.py
"""

import os
import sys

import numpy as np
from PIL import Image

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "ui"))
from paint import rgb, save  # noqa: E402

WIDTH, LENGTH, OVER = 48, 1200, 4  # drawn larger, then reduced
TIP_RADIUS, BUTT_RADIUS = 8.4, 22.5  # pixels

# From the tip: length share, colour, grain. Rings are thin and bright.
BRASS, IVORY, BLACK = 0xE8C062, 0xF2EBDA, 0x16171A


def cue(butt, sleeve, accent, wrap=0x2A1A14, ring=BRASS, shaft=0xE9C48C, points=True):
    return dict(butt=butt, sleeve=sleeve, accent=accent, wrap=wrap, ring=ring, shaft=shaft, points=points)


def flag(*stripes):
    """A country's colours lie round the grip."""
    return dict(cue(0x5A3A24, 0x2A1A12, stripes[0], wrap=stripes[1]), stripes=stripes)


CUES = {
    "cue_cornerPub": cue(0x7A2C1E, 0x2B1712, 0xC9973B),
    "cue_railAndChalkBar": cue(0x74522E, 0x1F4F4D, 0xC4452E),
    "cue_oldTownPoolHall": cue(0x243B6B, 0x14203C, 0xDCE9FF, ring=0xCFD6E0),
    "cue_harbourSkyloft": cue(0x2B2F36, 0x0E1114, 0x49C3E8, ring=0xD8DEE6),
    "cue_villaBilliard": cue(0x5A2B4A, 0x2A1226, 0xE0C68A),
    "cue_nineBallHall": cue(0x16181C, 0x090A0C, 0xD0558F, ring=0xE8E8F0),
    "cue_dezirAdivov": cue(0x7E461C, 0x2A1608, 0xF1C24E),
    "cue_crownSnookerClub": cue(0x1E3D28, 0x0E1C13, 0xE4B300),
    "cue_maple": cue(0xC98A4A, 0x8A5426, 0x5A2E14, wrap=0x6A4426, points=False),
    "cue_midnight": cue(0x18244A, 0x0C1228, 0x8FB8F0, ring=0xCFD6E0),
    "cue_eightBall": cue(0x17191D, 0x0A0B0D, 0xF6F1E4, ring=0xF2F2F2),
    "cue_star": cue(0x8E1F2A, 0x3A0A10, 0xF5BE00),
    "cue_heart3": cue(0xC23A6A, 0x5A1430, 0xFFD0E0, ring=0xFFE4EE),
    "cue_copper": cue(0x8A4A26, 0x40200E, 0xE8A070, ring=0xE8A070, wrap=0x24120A),
    "cue_jade": cue(0x0F6A4A, 0x063020, 0xA8F0CC, ring=0xF2E2B0),
    "cue_ruby": cue(0x9A0E22, 0x4A0410, 0xFF8A9A, ring=0xF5D070, wrap=0x1A0A0C),
    "cue_sapphire": cue(0x123F9E, 0x081E52, 0x9CD0FF, ring=0xF5D070, wrap=0x0C1020),
    "cue_ivory": cue(0xEFE4C8, 0xD8C69A, 0x8A5A1E, wrap=0xB89A6A, ring=0xD8A63A, shaft=0xF2DFB8),
    "cue_obsidian": cue(0x0E0F12, 0x08090A, 0x9A3AE0, ring=0xB8BEC8, shaft=0xD8C09A),
    "cue_flagESP": flag(0xAA151B, 0xF1BF00, 0xAA151B),
    "cue_flagEGY": flag(0xCE1126, 0xFFFFFF, 0x101010),
    "cue_flagDEU": flag(0x101010, 0xDD0000, 0xFFCE00),
    "cue_flagBRA": flag(0x009C3B, 0xFFDF00, 0x002776),
    "cue_flagFRA": flag(0x002654, 0xFFFFFF, 0xED2939),
    "cue_flagITA": flag(0x009246, 0xFFFFFF, 0xCE2B37),
    "cue_flagGBR": flag(0x012169, 0xFFFFFF, 0xC8102E),
    "cue_flagSAU": flag(0x006C35, 0xFFFFFF, 0x006C35),
    # These four also move, see animated.py.
    "cue_nebula": cue(0x3A1A6E, 0x160A30, 0xE08AFF, ring=0xD8C8FF, wrap=0x140A24),
    "cue_dragon": cue(0x6A1208, 0x240604, 0xFF9A2A, ring=0xF2B632, wrap=0x1A0806),
    "cue_arcaneMoon": cue(0x0C2A4E, 0x061428, 0x7AE8FF, ring=0xE0F4FF, wrap=0x081018),
    "cue_phoenix": cue(0xB84A0E, 0x5A1E04, 0xFFE27A, ring=0xFFE27A, wrap=0x3A1204),
}


def smooth_noise(rows, columns, seed, along):
    random = np.random.default_rng(seed)
    field = random.random((rows // along + 2, columns)).astype(np.float32)
    at = np.linspace(0, field.shape[0] - 1.001, rows)
    low = at.astype(int)
    t = (at - low)[:, None]
    return field[low] * (1 - t) + field[low + 1] * t


def render(design, seed):
    h, w = LENGTH * OVER, WIDTH * OVER
    at = (np.arange(h) / h)[:, None]  # 0 at the tip
    radius = (TIP_RADIUS + (BUTT_RADIUS - TIP_RADIUS) * np.clip(at, 0, 1) ** 0.92) * OVER
    radius = np.where(
        at > 0.988, radius * np.sqrt(np.clip(1 - ((at - 0.988) / 0.012) ** 2, 0, 1)) * 0.12 + radius * 0.88, radius
    )
    x = (np.arange(w) + 0.5 - w / 2)[None, :]
    side = x / radius  # -1 to 1 across the round stick
    # Cues are shown at little more than half this size, and at any angle: a sharper edge would be jagged.
    inside = np.clip((radius - np.abs(x)) / (2 * OVER) + 0.5, 0, 1)

    color = np.zeros((h, w, 3), np.float32)

    def band(start, end, value, grain=0.0, step=90):
        rows = ((at >= start) & (at < end))[:, 0]
        base = np.array(rgb(value), np.float32)
        noise = smooth_noise(h, w, seed + int(start * 1000), step)[rows] - 0.5
        fine = smooth_noise(h, w, seed + 7 + int(start * 1000), step * 4)[rows] - 0.5
        color[rows] = base * (1 + grain * (noise + fine)[..., None])

    shaft_end, wrap_start, wrap_end = 0.585, 0.745, 0.895
    band(0, 0.006, 0x3A78C2)  # chalked leather
    band(0.006, 0.022, IVORY)  # ferrule
    band(0.022, shaft_end, design["shaft"], 0.20)
    band(shaft_end, wrap_start, design["butt"], 0.45, 60)
    band(wrap_start, wrap_end, design["wrap"], 0.25, 3)
    for i, stripe in enumerate(design.get("stripes", ())):
        third = (wrap_end - wrap_start) / 3
        band(wrap_start + third * i, wrap_start + third * (i + 1), stripe, 0.06)
    band(wrap_end, 0.975, design["sleeve"], 0.35, 60)
    band(0.975, 1.01, BLACK)
    if design["points"]:  # four long inlaid points run up the forearm
        low, high = shaft_end + 0.018, wrap_start - 0.006
        share = np.clip((at - low) / (high - low), 0, 1)
        for centre in (-0.62, 0.18, 0.86):
            inlay = (np.abs(side - centre) < 0.17 * share) & (at > low) & (at < high)
            line = (np.abs(side - centre) < 0.17 * share + 0.05) & (at > low) & (at < high)
            color[line] = np.array(rgb(0xF2E8D0))
            color[inlay] = np.array(rgb(design["accent"]))
        diamond = np.abs(at - 0.935) / 0.016 + np.abs(side - 0.1) / 0.42 < 1
        color[diamond] = np.array(rgb(design["accent"]))
    for place, width in ((shaft_end, 0.0042), (wrap_start, 0.0032), (wrap_end, 0.0032), (0.972, 0.0036)):
        rows = (np.abs(at - place) < width)[:, 0]
        color[rows] = np.array(rgb(design["ring"]))

    # Round wood under lacquer: darker towards the edges, one soft and one sharp line of light along the stick.
    normal = np.sqrt(np.clip(1 - side * side, 0, 1))
    light = 0.30 + 0.78 * np.clip(normal * 0.85 - side * 0.35, 0, 1)
    shine = np.exp(-(((side + 0.36) / 0.10) ** 2)) * 0.34 + np.exp(-(((side + 0.30) / 0.30) ** 2)) * 0.12
    wrapped = ((at > wrap_start + 0.004) & (at < wrap_end - 0.004)).astype(np.float32)
    color = color * light[..., None] + (shine * (1 - 0.7 * wrapped))[..., None]
    data = np.concatenate([np.clip(color, 0, 1), inside[..., None]], -1)
    return Image.fromarray((data * 255).round().astype(np.uint8), "RGBA").resize((WIDTH, LENGTH), Image.LANCZOS)


def stick(name):
    return render(CUES[name], list(CUES).index(name) * 100)


def main():
    for name in CUES:
        save(stick(name), "vantrelglobal/Cues/" + name)
    # The same stick lies in the power bar, tip to the right.
    starter = stick("cue_cornerPub")
    save(starter.rotate(-90, expand=True).resize((560, 44), Image.LANCZOS), "VRXMobileControlProV122568/mob_powerCue")


if __name__ == "__main__":
    main()
