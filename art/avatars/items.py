"""What players put on their faces: glasses, masks, hats, shirts, wings, hair. The size of a file is its size on the avatar.

    /usr/bin/python3 art/avatars/items.py
"""

import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, "..", "ui"))
from paint import ASSETS  # noqa: E402
from vector import bar, render, ring, star  # noqa: E402

# Outlines of a right lens in a field of 200 x 80; the left one is its mirror image.
LENSES = {
    "round": ring(46, 2, 34, 33),
    "wayfarer": "M10 -22Q52 -34 92 -26Q90 24 52 28Q16 28 10 -22Z",
    "blaze": "M6 -16Q50 -30 96 -28Q92 18 50 26Q14 24 6 -16Z",
    "flash": "M4 -12L50 -26L98 -32Q90 20 44 24Q12 22 4 -12Z",
    "vision": "M0 -34Q60 -36 98 -20Q98 26 54 32Q20 32 10 12L0 8Z",
    "shutter": bar(10, -26, 82, 52, 12),
    "goggles": ring(46, 0, 40, 38),
    "star": star(46, 2, 40, 0.5),
    "heart": "M46 34C-2 2 4 -34 28 -32Q42 -30 46 -16Q50 -30 64 -32C88 -34 94 2 46 34Z",
    "target": ring(46, 0, 34, 34),
    "pixel": "M2 -22H98V-8H90V6H80V20H20V6H10V-8H2Z",
}

# id: width, height, lens, frame, glass and what lies on the glass.
GLASSES = {
    "blackShadow": (214, 77, "flash", "black", "black"),
    "blueFlash": (214, 79, "flash", "black", "blue"),
    "goldenRound": (216, 84, "round", "gold", "tan"),
    "blackRound": (211, 83, "round", "black", "black"),
    "rubyRound": (210, 81, "round", "gold", "red"),
    "purpleRound": (210, 83, "round", "silver", "violet"),
    "blackWayfarer": (199, 71, "wayfarer", "black", "black"),
    "redBlaze": (206, 74, "blaze", "red", "black"),
    "greenBlaze": (210, 74, "blaze", "green", "black"),
    "purpleShade": (204, 74, "wayfarer", "violet", "black"),
    "brownShade": (197, 72, "wayfarer", "brown", "tan"),
    "pixelVision": (235, 67, "pixel", "black", "black"),
    "goldenShutter": (185, 73, "shutter", "gold", None),
    "redShutter": (177, 70, "shutter", "red", None),
    "blueShutter": (175, 70, "shutter", "blue", None),
    "blackPhantom": (214, 102, "vision", "black", "black"),
    "rainbowVision": (210, 103, "vision", "white", "violet"),
    "blueVision": (203, 99, "vision", "white", "blue"),
    "redVision": (214, 99, "vision", "black", "red"),
    "grayVision": (215, 101, "vision", "silver", "silver"),
    "blueVision_2": (241, 105, "vision", "black", "cyan"),
    "steamGoggles": (218, 100, "goggles", "brown", "orange"),
    "pilotGoggles": (195, 103, "goggles", "brown", "cyan"),
    "midnightRound": (192, 73, "round", "black", "blue"),
    "redTarget": (181, 78, "target", "red", "white"),
    "moneyEyes": (177, 77, "round", "gold", "green"),
    "starEyes": (184, 77, "star", "gold", "orange"),
    "heartEyes": (204, 68, "heart", "red", "pink"),
    "loveEyes": (226, 98, "heart", "white", "red"),
}


def glasses(name, lens, frame, glass):
    shape = LENSES[lens]
    half = [(frame, "M88 -14L100 -22V-10L90 -2Z")] if lens not in ("heart", "star", "pixel") else []
    half.append((frame, shape))
    if glass is None:  # slats instead of glass
        half += [("flat:#FFFFFF", bar(16, y, 70, 5, 2)) for y in (-19, -9, 1, 11)]
    else:
        half.append(("inner:46", [(glass, shape)]))
        half.append(("shine:.45", "M26 -16L46 -20L30 10L20 6Z"))
    if name == "redTarget":
        half += [("line:#D8202A:5", ring(46, 0, 17)), ("flat:#D8202A", ring(46, 0, 6))]
    if lens == "goggles":
        half += [("gold", ring(x, y, 4)) for x, y in ((46, -36), (46, 36), (82, 0), (12, 0))]
    parts = [("both", half), ("line:#1A1C22:7" if frame == "black" else "line:#C9973B:7", "M-14 -8Q0 -18 14 -8")]
    if name == "moneyEyes":
        parts += [("text:40:#FFF2A8", (x, 15, "$")) for x in (-46, 46)]
    if lens == "pixel":
        parts = [("flat:#111418", "M-98 -22H98V-8H90V6H80V20H26V6H16V-8H-16V6H-26V20H-80V6H-90V-8H-98Z")]
        parts += [
            ("flat:#FFFFFF", bar(x, y, 9, 9, 0))
            for side in (-1, 1)
            for x, y in ((side * 52 - 20, -16), (side * 52 - 11, -7), (side * 52 - 2, 2))
        ]
    return parts


def collar(cloth, trim):
    """What shows of a shirt below the chin, 200 x 74."""
    return [
        (cloth, "M-98 36Q-92 -4 -52 -18L-28 -32Q0 -2 28 -32L52 -18Q92 -4 98 36Z"),
        (trim, "M-32 -36L-52 -14L-22 12L0 -8L22 12L52 -14L32 -36Q0 -8 -32 -36Z"),
    ]


def hoodie(cloth, cord="white"):
    return [
        (cloth, "M-98 38Q-90 -10 -48 -26Q-56 -36 -40 -38Q0 2 40 -38Q56 -36 48 -26Q90 -10 98 38Z"),
        ("line:#FFFFFF:5", "M-16 -8V22M16 -8V22"),
        (cord, ring(-16, 26, 5)),
        (cord, ring(16, 26, 5)),
    ]


def wings(cloth, feather):
    half = [
        (cloth, "M8 6Q40 -44 98 -40Q100 -14 84 -4Q88 10 68 14Q66 30 44 28Q24 34 8 22Z"),
        (f"line:{feather}:3", "M20 8Q56 -22 90 -28M24 14Q56 -4 80 -6M28 20Q48 10 64 12"),
    ]
    return [("both", half)]


# Width, height, height of the drawing's field when its width is 200, and the parts.
OTHERS = {
    "elfCheerHat": (
        124,
        121,
        195,
        [
            ("green", "M-70 60Q-56 -50 40 -88Q78 -70 66 -40Q44 -56 30 -40Q66 0 70 60Z"),
            ("gold", ring(66, -30, 17)),
            ("white", bar(-88, 52, 176, 34, 17)),
            ("line:#D8202A:8", "M-58 20Q0 0 58 20M-40 -16Q0 -30 34 -18"),
        ],
    ),
    "chinaHat": (
        192,
        74,
        77,
        [
            ("tan", "M0 -34L94 26Q0 44 -94 26Z"),
            ("line:#8E5E24:2.5", "M0 -34L-56 30M0 -34L-20 34M0 -34L20 34M0 -34L56 30M-48 -4Q0 8 48 -4"),
            ("red", ring(0, -32, 5)),
        ],
    ),
    "holidayHat": (
        150,
        105,
        140,
        [
            ("red", "M-78 30Q-62 -58 30 -58Q78 -50 86 6Q66 -20 44 -14Q66 4 78 30Z"),
            ("white", ring(86, 14, 14)),
            ("white", bar(-94, 24, 188, 36, 18)),
        ],
    ),
    "royalHat": (
        116,
        119,
        205,
        [
            ("red", "M-62 40Q0 -70 62 40Z"),
            ("gold", "M-82 -46L-42 6L-22 -66L0 0L22 -66L42 6L82 -46L68 60H-68Z"),
            ("gold", bar(-74, 58, 148, 32, 8)),
            ("blue", ring(0, 74, 9)),
            ("red", ring(-42, 74, 8)),
            ("red", ring(42, 74, 8)),
            ("gold", ring(-22, -74, 10)),
            ("gold", ring(22, -74, 10)),
            ("gold", ring(-82, -54, 10)),
            ("gold", ring(82, -54, 10)),
        ],
    ),
    "sportShirt": (151, 45, 60, collar("blue", "white")),
    "whiteCollar": (157, 53, 68, collar("black", "white")),
    "greenCollar": (155, 53, 68, collar("white", "green")),
    "streetRider": (162, 58, 72, collar("black", "silver")),
    "goldenShirt": (164, 57, 70, collar("gold", "white")),
    "redSport": (160, 56, 70, collar("red", "white")),
    "darkHoodie": (150, 62, 82, hoodie("black")),
    "blueHoodie": (147, 62, 84, hoodie("blue")),
    "redHoodie": (153, 63, 82, hoodie("red")),
    "rubyMonocle": (
        86,
        125,
        291,
        [
            ("line:#C9973B:9", "M40 20Q84 80 60 140"),
            ("gold", ring(0, -66, 92)),
            ("red", ring(0, -66, 72)),
            ("shine:.5", "M-40 -92L-8 -116L-28 -56Z"),
        ],
    ),
    "pearlMonocle": (
        84,
        123,
        293,
        [
            ("line:#B4C0D0:9", "M40 20Q84 80 60 140"),
            ("silver", ring(0, -66, 92)),
            ("white", ring(0, -66, 72)),
            ("shine:.8", "M-40 -92L-8 -116L-28 -56Z"),
        ],
    ),
    "flameMask": (
        160,
        113,
        141,
        [
            ("red", "M-92 -30Q-40 -62 0 -40Q40 -62 92 -30Q96 40 0 64Q-96 40 -92 -30Z"),
            (
                "both",
                [
                    ("orange", "M6 40Q30 30 26 0Q50 20 44 -20Q84 0 82 -26Q88 30 6 58Z"),
                    ("flat:#1A0A04", "M20 -12Q48 -26 68 -10Q50 8 24 4Z"),
                ],
            ),
        ],
    ),
    "skullMask": (
        167,
        119,
        142,
        [
            ("white", "M-78 -40Q0 -80 78 -40Q92 10 50 26V58H-50V26Q-92 10 -78 -40Z"),
            (
                "both",
                [
                    ("flat:#14161A", ring(34, -10, 22, 19)),
                    ("flat:#14161A", bar(12, 34, 5, 24, 2)),
                    ("flat:#14161A", bar(30, 34, 5, 22, 2)),
                ],
            ),
            ("flat:#14161A", "M0 8L11 26H-11Z"),
        ],
    ),
    "gasMask": (
        160,
        113,
        141,
        [
            ("black", "M-88 -40Q0 -80 88 -40Q92 20 46 40H-46Q-92 20 -88 -40Z"),
            (
                "both",
                [
                    ("silver", ring(42, -18, 28)),
                    ("cyan", ring(42, -18, 20)),
                    ("silver", ring(62, 38, 21)),
                    ("black", ring(62, 38, 13)),
                ],
            ),
            ("silver", ring(0, 34, 27)),
            ("black", ring(0, 34, 18)),
        ],
    ),
    "cyberMask": (
        145,
        112,
        154,
        [
            ("silver", "M-86 -56H86L92 0L52 66H-52L-92 0Z"),
            ("black", "M-78 -34H78L70 0H-70Z"),
            ("line:#3AE8FF:6", "M-68 -17H68"),
            ("line:#3AE8FF:4", "M-30 18L-16 46H16L30 18"),
            ("both", [("flat:#22262C", bar(48, 14, 22, 6, 3)), ("flat:#22262C", bar(44, 28, 20, 6, 3))]),
        ],
    ),
    "angelWings": (217, 97, 89, wings("white", "#9AA8C0")),
    "batWings": (242, 80, 84, wings("black", "#8A1A2A")),
    "coolHair": (69, 25, 72, [("brown", "M-94 30Q-90 -34 0 -32Q90 -34 94 30Q60 -2 30 8Q10 -8 -20 10Q-54 -4 -94 30Z")]),
    "coolMustache": (
        69,
        25,
        72,
        [
            (
                "brown",
                "M0 -12Q30 -34 56 -6Q74 14 96 -8Q86 32 46 28Q14 24 0 6Q-14 24 -46 28Q-86 32 -96 -8Q-74 14 -56 -6Q-30 -34 0 -12Z",
            )
        ],
    ),
}


def main():
    folder = os.path.join(ASSETS, "server", "faces")
    for name, (w, h, lens, frame, glass) in GLASSES.items():
        tall = 208 * h / w
        render(
            os.path.join(folder, f"avatar_{name}.png"),
            glasses(name, lens, frame, glass),
            w,
            h,
            (-104, -tall / 2, 208, tall),
            shadow=False,
        )
    for name, (w, h, tall, parts) in OTHERS.items():
        render(
            os.path.join(folder, f"avatar_{name}.png"), parts, w, h, (-102, -tall / 2 - 2, 204, tall + 4), shadow=False
        )


if __name__ == "__main__":
    main()
