"""The symbols on the reels, as outlines in a field of 375 x 245 with its origin in the middle. The first of a row pays most."""

import os

from paint import ASSETS
from vector import bar, render, ring, star

FOLDER = os.path.join(ASSETS, "SlotsGoldenWheel", "OriginalTour")


def seven(x, y=0, s=1.0):
    return f"M{x - 34 * s} {y - 66 * s}H{x + 36 * s}V{y - 40 * s}L{x + 4 * s} {y + 66 * s}H{x - 30 * s}L{x + 2 * s} {y - 34 * s}H{x - 34 * s}Z"


def stone(x, y, w, h):
    return [
        (f"M{x - w * .55} {y - h}H{x + w * .55}L{x + w} {y - h * .4}L{x} {y + h}L{x - w} {y - h * .4}Z", 0),
        (
            f"M{x - w * .55} {y - h}L{x - w * .38} {y - h * .4}L{x} {y - h}L{x + w * .38} {y - h * .4}L{x + w * .55} {y - h}Z",
            1,
        ),
        (f"M{x - w * .38} {y - h * .4}H{x + w * .38}L{x} {y + h}Z", 2),
    ]


def gem(x, y, w, h, color):
    whole, top, middle = (d for d, _ in stone(x, y, w, h))
    return [(color, whole), ("shine:.55", top), ("shine:.22", middle)]


def ball(x, y, r, color, number):
    return [
        (color, ring(x, y, r)),
        ("flat:#FFFDF4", ring(x, y, r * 0.48)),
        (f"text:{r * .74:.0f}:#111", (x, y + r * 0.26, number)),
        ("shine:.4", ring(x - r * 0.2, y - r * 0.62, r * 0.34, r * 0.16)),
    ]


def die(x, y, turn, spots):
    inside = [("red", bar(x - 44, y - 44, 88, 88, 18))] + [
        ("flat:#FFFFFF", ring(x + px * 24, y + py * 24, 9)) for px, py in spots
    ]
    return [(f"turn:{turn} {x} {y}", inside)]


SYMBOLS = {
    "slotsReelIcon_crown": [
        ("red", "M-78 -8Q0 -96 78 -8L70 50H-70Z"),
        ("gold", "M-92 -52L-50 0L-26 -66L0 -8L26 -66L50 0L92 -52L76 66H-76Z"),
        ("gold", bar(-82, 52, 164, 30, 10)),
        ("gold", ring(-92, -58, 12)),
        ("gold", ring(-26, -74, 12)),
        ("gold", ring(26, -74, 12)),
        ("gold", ring(92, -58, 12)),
        ("blue", ring(0, 67, 10)),
        ("pink", ring(-44, 67, 8)),
        ("pink", ring(44, 67, 8)),
    ],
    "slotsReelIcon_sevens": [("red", seven(-82, 8, 1.1)), ("red", seven(82, 8, 1.1)), ("gold", seven(0, 0, 1.45))],
    "slotsReelIcon_bar": [
        ("black", bar(-136, -50, 272, 100, 18)),
        ("gold", bar(-124, -38, 248, 76, 12)),
        ("flat:#16181C", bar(-116, -31, 232, 62, 9)),
        ("text:60:#FFD84A", (0, 21, "BAR")),
    ],
    "slotsReelIcon_horseShoe": [("blue", "M-74 84Q-128 -92 0 -98Q128 -92 74 84H38Q82 -52 0 -56Q-82 -52 -38 84Z")]
    + [
        ("flat:#FFFFFF", ring(x, y, 7))
        for x, y in ((-70, 26), (-74, -20), (-46, -58), (0, -77), (46, -58), (74, -20), (70, 26))
    ],
    "slotsReelIcon_timeBomb": [
        ("black", ring(-6, 18, 78)),
        ("silver", "M30 -66L62 -40L48 -22L16 -48Z"),
        ("line:#C8A060:9", "M46 -52Q70 -104 104 -76"),
        ("orange", star(108, -76, 30, 0.45, 8)),
        ("white", ring(-6, 20, 46)),
        ("line:#22262C:8", "M-6 20V-12M-6 20L18 32"),
        ("shine:.35", ring(-38, -32, 20, 11)),
    ],
    "slotsReelIcon_balls": ball(-62, 34, 52, "red", "3")
    + ball(62, 34, 52, "blue", "2")
    + ball(0, -38, 56, "black", "8"),
    "slotsReelIcon_gem": gem(0, 4, 112, 94, "cyan"),
    "slotsReelIcon_clover": [("line:#1A6A1E:14", "M0 10Q10 64 40 92")]
    + [
        (f"turn:{a} 0 0", [("green", "M0 -4C-64 -34 -62 -96 -22 -92Q-4 -90 0 -72Q4 -90 22 -92C62 -96 64 -34 0 -4Z")])
        for a in (0, 90, 180, 270)
    ],
    "slotsReelIcon_dice": die(-54, 18, -14, ((-1, -1), (0, 0), (1, 1)))
    + die(56, -8, 12, ((-1, -1), (1, -1), (-1, 1), (1, 1), (0, 0))),
    "goldenSlotsReelIcon_sheriffStar": [("gold", star(0, -2, 92, 0.48, 6))]
    + [("gold", ring(x, y - 2, 13)) for x, y in ((0, -94), (81, -47), (81, 47), (0, 94), (-81, 47), (-81, -47))]
    + [("orange", ring(0, -2, 36)), ("flat:#FFF2C0", star(0, -2, 25))],
    "goldenSlotsReelIcon_goldSack": [
        ("tan", "M-30 -52C-112 0 -108 92 -60 94H60C108 92 112 0 30 -52Z"),
        ("tan", "M-36 -92Q0 -74 36 -92L28 -52H-28Z"),
        ("line:#7A2A14:12", "M-34 -52Q0 -40 34 -52"),
        ("gold", ring(0, 32, 38)),
        ("text:52:#7A4A00", (0, 50, "G")),
        ("gold", ring(92, 84, 24)),
        ("gold", ring(-98, 86, 20)),
    ],
    "goldenSlotsReelIcon_gems": gem(-62, 28, 56, 50, "red")
    + gem(66, 28, 56, 50, "green")
    + gem(0, -30, 68, 60, "violet"),
    "goldenSlotsReelIcon_dynamite": [
        ("red", bar(-78, -50, 46, 140, 9)),
        ("red", bar(32, -50, 46, 140, 9)),
        ("red", bar(-24, -64, 48, 154, 9)),
        ("black", bar(-86, 4, 172, 30, 6)),
        ("line:#D8B070:8", "M0 -64Q6 -104 46 -98"),
        ("orange", star(58, -96, 24, 0.45, 8)),
    ],
    "goldenSlotsReelIcon_pickaxe": [
        (
            "turn:38 0 0",
            [
                ("brown", bar(-11, -76, 22, 178, 8)),
                ("silver", "M-118 -34Q-60 -98 0 -98Q60 -98 118 -34Q60 -66 0 -62Q-60 -66 -118 -34Z"),
                ("silver", bar(-20, -102, 40, 44, 8)),
            ],
        )
    ],
    "goldenSlotsReelIcon_hat": [
        ("brown", "M-62 30Q-70 -84 -26 -78Q0 -62 26 -78Q70 -84 62 30Z"),
        ("red", "M-63 10Q0 30 63 10V36Q0 56 -63 36Z"),
        ("brown", "M-150 18Q-110 52 -62 36Q0 56 62 36Q110 52 150 18Q124 92 0 92Q-124 92 -150 18Z"),
        ("gold", ring(0, 34, 11)),
    ],
    "goldenSlotsReelIcon_boot": [
        ("brown", "M-52 -98Q-10 -82 34 -98L30 18Q92 26 108 66Q112 86 96 90H-52Q-40 0 -52 -98Z"),
        ("black", "M-54 84H108V100H14V92H-20V100H-54Z"),
        ("line:#FFD98A:7", "M-30 -62Q-10 -30 14 -62M-26 -34Q-8 -4 12 -34"),
        ("gold", star(-44, 62, 20, 0.45, 7)),
    ],
    "goldenSlotsReelIcon_cactus": [
        (
            "green",
            "M-24 98V30H-50Q-78 30 -78 0V-36Q-78 -50 -64 -50T-50 -36V2H-24V-72Q-24 -100 0 -100T24 -72V-16H50V-56Q50 -70 64 -70T78 -56V-14Q78 14 50 14H24V98Z",
        ),
        ("line:#BFF09A:4", "M-8 -70V84M10 -70V84"),
        ("pink", star(0, -98, 20, 0.5, 6)),
        ("tan", "M-90 98Q0 76 90 98Z"),
    ],
    "goldenSlotsReelIcon_buffaloSkull": [
        ("white", "M-58 -40Q0 -74 58 -40Q56 6 34 32L24 96Q0 108 -24 96L-34 32Q-56 6 -58 -40Z"),
        ("tan", "M-56 -38Q-128 -34 -142 -100Q-160 -10 -56 4Z"),
        ("tan", "M56 -38Q128 -34 142 -100Q160 -10 56 4Z"),
        ("flat:#3A2412", "M-40 -12L-14 0L-26 18Z"),
        ("flat:#3A2412", "M40 -12L14 0L26 18Z"),
        ("flat:#3A2412", "M-12 66L-4 92H-14Z"),
        ("flat:#3A2412", "M12 66L4 92H14Z"),
    ],
    "superSlotsIcon_yacht": [
        ("white", "M-150 22H150Q128 84 90 86H-108Q-140 66 -150 22Z"),
        ("blue", "M-142 50H140L128 68H-132Z"),
        ("white", "M-86 22L-66 -18H62L92 22Z"),
        ("black", "M-62 8L-52 -8H52L66 8Z"),
        ("white", "M-40 -18L-26 -50H34L48 -18Z"),
        ("line:#E8ECF4:7", "M0 -50V-92M-14 -76H18"),
        ("cyan", "M-166 92Q-124 72 -82 92T2 92T86 92T166 92V108H-166Z"),
    ],
    "superSlotsIcon_ferrari": [
        ("red", "M-158 30Q-156 -2 -104 -8Q-58 -52 0 -52Q46 -52 76 -14Q148 -6 158 22V44H-158Z"),
        ("black", "M-82 -10Q-48 -40 -8 -40V-10Z"),
        ("black", "M4 -40Q38 -40 58 -10H4Z"),
        ("black", ring(-94, 44, 32)),
        ("black", ring(96, 44, 32)),
        ("silver", ring(-94, 44, 17)),
        ("silver", ring(96, 44, 17)),
        ("flat:#FFE27A", "M132 4L156 14V22L128 16Z"),
        ("shine:.4", "M-140 8Q-90 -2 110 2L108 8Q-60 4 -140 16Z"),
    ],
    "superSlotsIcon_ring": [
        ("line:#7A4A00:34", ring(0, 40, 52)),
        ("line:#F5C030:24", ring(0, 40, 52)),
        ("line:#FFF2B0:6", ring(0, 40, 57)),
    ]
    + gem(0, -54, 58, 46, "cyan"),
    "superSlotsIcon_cashCase": [
        ("black", "M-36 -34V-62H36V-34H20V-46H-20V-34Z"),
        ("green", bar(-98, -50, 66, 40, 5)),
        ("green", bar(32, -50, 66, 40, 5)),
        ("green", bar(-34, -56, 68, 44, 5)),
        ("brown", bar(-126, -30, 252, 122, 16)),
        ("gold", bar(-126, 10, 252, 12, 3)),
        ("gold", bar(-20, 0, 40, 34, 6)),
        ("gold", bar(-98, 62, 22, 22, 4)),
        ("gold", bar(76, 62, 22, 22, 4)),
    ],
    "superSlotsIcon_necklace": [
        ("line:#8A5A08:13", "M-110 -88Q-96 44 0 52Q96 44 110 -88"),
        ("line:#FFD860:7", "M-110 -88Q-96 44 0 52Q96 44 110 -88"),
    ]
    + [
        ("white", ring(x, y, 13))
        for x, y in ((-107, -58), (-96, -20), (-74, 14), (-42, 40), (42, 40), (74, 14), (96, -20), (107, -58))
    ]
    + gem(0, 66, 38, 36, "pink"),
    "superSlotsIcon_pocketWatch": [
        ("gold", ring(0, -88, 17)),
        ("flat:#3A4A70", ring(0, -88, 8)),
        ("gold", bar(-12, -76, 24, 20, 4)),
        ("gold", ring(0, 20, 82)),
        ("white", ring(0, 20, 64)),
        ("line:#22262C:7", "M0 20V-22M0 20L28 34"),
        ("flat:#22262C", ring(0, 20, 7)),
    ]
    + [("flat:#8A5A08", ring(x, y, 5)) for x, y in ((0, -32), (52, 20), (0, 72), (-52, 20))],
    "superSlotsIcon_champagne": [
        (
            "turn:-18 0 0",
            [
                ("green", "M-18 -64H18Q18 -30 40 -6V92Q40 102 28 102H-28Q-40 102 -40 92V-6Q-18 -30 -18 -64Z"),
                ("gold", "M-18 -66H18L22 -28Q0 -14 -22 -28Z"),
                ("gold", bar(-40, 24, 80, 50, 3)),
                ("flat:#5A3A08", star(0, 49, 19)),
                ("tan", bar(-13, -84, 26, 24, 6)),
            ],
        )
    ]
    + [("gold", ring(x, y, r)) for x, y, r in ((62, -70, 10), (84, -40, 7), (40, -98, 7), (96, -84, 5))],
    "superSlotsIcon_martini": [
        ("cyan", "M-74 -48H74L4 30H-4Z"),
        ("line:#DCEBFA:9", "M-96 -74H96L0 34ZM0 34V92"),
        ("white", "M-46 92Q0 76 46 92V100H-46Z"),
        ("line:#8A5A20:6", "M70 -106L-18 -4"),
        ("green", ring(14, -38, 19)),
        ("red", ring(20, -45, 7)),
    ],
    "superSlotsIcon_sunglasses": [
        ("gold", "M-150 -36Q0 -62 150 -36V-18Q0 -42 -150 -18Z"),
        ("black", "M-142 -30Q-78 -44 -18 -28Q-16 54 -74 56Q-138 54 -142 -30Z"),
        ("black", "M142 -30Q78 -44 18 -28Q16 54 74 56Q138 54 142 -30Z"),
        ("shine:.4", "M-126 -18L-84 -24L-112 24Z"),
        ("shine:.4", "M36 -20L78 -24L50 24Z"),
    ],
}
CLASSIC = [name for name in SYMBOLS if name.startswith("slots")]
WESTERN = [name for name in SYMBOLS if name.startswith("golden")]
LUXURY = [name for name in SYMBOLS if name.startswith("super")]


def main():
    os.makedirs(FOLDER, exist_ok=True)
    for name, parts in SYMBOLS.items():
        render(os.path.join(FOLDER, name + ".png"), parts, 375, 245, (-191, -125, 382, 250))


if __name__ == "__main__":
    main()
