"""Pictures that players put on their cloth: flags and motifs. They lie in the felt at less than half strength, so they are made of few,
strong, flat shapes. The local server hands them out.

    /usr/bin/python3 art/prints/prints.py
"""

import os
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, "..", "ui"), os.path.join(HERE, "..", "flags")]
import flags  # noqa: E402
from flags import FLAGS, bars, disc, poly, star as flag_star, with_sign  # noqa: E402
from paint import ASSETS, Picture, box, fill  # noqa: E402
from vector import bar, render, ring, star  # noqa: E402

FOLDER = "server/prints/"


def england(c):
    c.rectangle(41, 0, 14, 64)
    c.rectangle(0, 25, 96, 14)
    fill(c, 0xCE1124)


def bosnia(c):
    poly(c, 0xFECB00, (26, 0), (76, 0), (76, 64))
    for i in range(8):
        flag_star(c, 0xFFFFFF, 20 + i * 7.6, -1 + i * 9.6, 4.4)


def croatia(c):
    for i in range(5):
        for k in range(5):
            c.rectangle(38 + i * 4, 18 + k * 5, 4, 5)
            fill(c, 0xFF0000 if (i + k) % 2 == 0 else 0xFFFFFF)


def ecuador(c):
    disc(c, 0x8A5A1E, 48, 30, 9)
    disc(c, 0x9AD4F0, 48, 31, 6.4)


def uruguay(c):
    for i in range(4):
        c.rectangle(0, 7.1 + i * 14.2, 96, 7.1)
        fill(c, 0x0038A8)
    c.rectangle(0, 0, 36, 35.5)
    fill(c, 0xFFFFFF)
    flag_star(c, 0xFCD116, 18, 18, 13, 16, inner=0.6)


MORE_FLAGS = {
    "ENG": with_sign(bars(0xFFFFFF), england),
    "BIH": with_sign(bars(0x002395), bosnia),
    "HRV": with_sign(bars(0xFF0000, 0xFFFFFF, 0x171796), croatia),
    "COL": bars(0xFCD116, 0x003893, 0xCE1126, shares=(2, 1, 1)),
    "CRI": bars(0x002B7F, 0xFFFFFF, 0xCE1126, 0xFFFFFF, 0x002B7F, shares=(1, 1, 2, 1, 1)),
    "ECU": with_sign(bars(0xFFDD00, 0x034EA2, 0xED1C24, shares=(2, 1, 1)), ecuador),
    "URY": with_sign(bars(0xFFFFFF), uruguay),
}
KNOWN_FLAGS = {
    "ARG": "ar",
    "AUS": "au",
    "BEL": "be",
    "BRA": "br",
    "CHE": "ch",
    "CHL": "cl",
    "DEU": "de",
    "DZA": "dz",
    "ESP": "es",
    "FRA": "fr",
    "GRC": "gr",
    "ITA": "it",
    "MEX": "mx",
    "NLD": "nl",
    "PRT": "pt",
    "USA": "us",
}
FLAG_SIZES = {"BIH": (523, 288), "GRC": (525, 276), "DZA": (374, 288)}


def eyes(x, y, r=8, color="#111"):
    return [("both", [(f"flat:{color}", ring(x, y, r))])]


# Size on the cloth, and the outlines in a field of 200 x 200 round the middle (wider prints use more).
MOTIFS = {
    "easterBunny": (
        525,
        288,
        [
            (
                "both",
                [
                    ("white", "M10 -30C-4 -96 8 -118 26 -112C48 -100 44 -60 34 -26Z"),
                    ("flat:#F7A8C4", "M20 -40C16 -80 20 -96 27 -94C36 -88 34 -60 29 -38Z"),
                ],
            ),
            ("white", ring(0, 22, 62, 56)),
            *eyes(22, 8),
            ("flat:#E8608A", "M-9 24H9L0 34Z"),
            ("line:#7A5A60:4", "M0 34V42M-14 46Q0 58 14 46"),
            (
                "both",
                [
                    ("orange", "M112 96C84 96 74 70 82 46C90 22 134 22 142 46C150 70 140 96 112 96Z"),
                    ("line:#FFF:7", "M82 58Q96 48 112 58T142 58"),
                ],
            ),
        ],
    ),
    "inca": (
        525,
        288,
        [
            ("gold", star(0, 0, 104, 0.78, 16)),
            ("orange", ring(0, 0, 74)),
            ("gold", ring(0, 0, 60)),
            (
                "both",
                [
                    ("flat:#5A2A08", bar(14, -24, 28, 14, 4)),
                    ("flat:#5A2A08", bar(36, 4, 12, 34, 4)),
                    ("gold", bar(112, -54, 34, 108, 6)),
                    ("flat:#8A3A0C", bar(120, -40, 18, 26, 3)),
                    ("flat:#8A3A0C", bar(120, 12, 18, 26, 3)),
                ],
            ),
            ("flat:#5A2A08", "M-8 -14H8L14 18H-14Z"),
            ("flat:#5A2A08", bar(-24, 30, 48, 12, 4)),
        ],
    ),
    "ramadan": (
        525,
        288,
        [
            ("gold", "M20 -100A100 100 0 1 0 20 100A120 120 0 0 1 20 -100Z"),
            ("gold", star(36, -10, 32)),
            (
                "both",
                [
                    ("line:#F5C030:4", "M128 -110V-52"),
                    ("gold", "M108 -40L128 -58L148 -40Z"),
                    ("orange", "M110 -38H146L154 20H102Z"),
                    ("gold", bar(98, 20, 60, 12, 4)),
                ],
            ),
        ],
    ),
    "stNicholas": (
        525,
        288,
        [
            ("red", "M-60 -14Q-58 -100 0 -108Q58 -100 60 -14Z"),
            ("gold", bar(-5, -92, 10, 62, 2)),
            ("gold", bar(-24, -72, 48, 10, 2)),
            ("tan", ring(0, 6, 48, 40)),
            ("white", "M-62 0Q-70 104 0 112Q70 104 62 0Q40 34 0 26Q-40 34 -62 0Z"),
            *eyes(18, -2, 6),
            ("red", ring(0, 46, 11, 6)),
            ("white", bar(-68, -24, 136, 18, 9)),
            ("line:#F5C030:10", "M112 110V-60Q112 -100 140 -96Q160 -88 148 -66"),
        ],
    ),
    "world": (
        525,
        288,
        [
            ("blue", ring(0, 0, 108)),
            ("green", "M-84 -50Q-40 -96 -8 -78L-24 -46L-4 -20L-38 8L-30 56L-52 70Q-66 20 -92 6Z"),
            ("green", "M18 -84Q78 -70 98 -16L60 -10L44 -40L14 -44Z"),
            ("green", "M16 0L58 6L66 40L36 82L20 46Z"),
            ("line:#F5C030:9", "M-150 40Q0 120 150 -40"),
        ],
    ),
    "grandMaster": (
        519,
        248,
        [
            ("gold", "M-74 40L-92 -54L-44 -14L0 -84L44 -14L92 -54L74 40Z"),
            ("gold", bar(-76, 46, 152, 24, 6)),
            (
                "both",
                [
                    ("line:#8A5A08:10", "M104 84Q168 30 152 -64"),
                    ("gold", "M120 60Q156 60 158 30Q130 30 120 60Z"),
                    ("gold", "M138 18Q176 10 170 -20Q142 -14 138 18Z"),
                    ("gold", "M146 -26Q178 -42 164 -70Q140 -56 146 -26Z"),
                ],
            ),
            ("red", ring(0, 10, 15)),
            ("text:26:#5A2A08", (0, 98, "GRAND MASTER")),
        ],
    ),
    "fastCar": (
        515,
        145,
        [
            ("red", "M-176 34Q-172 0 -110 -8Q-60 -52 10 -52Q62 -52 96 -12Q160 -6 176 24V42H-176Z"),
            ("black", "M-86 -10Q-44 -40 4 -40V-10Z"),
            ("black", "M16 -40Q56 -38 76 -10H16Z"),
            ("black", ring(-104, 40, 33)),
            ("black", ring(108, 40, 33)),
            ("silver", ring(-104, 40, 17)),
            ("silver", ring(108, 40, 17)),
            ("line:#FFD84A:8", "M-176 18H-60M-190 2H-128"),
        ],
    ),
    "striker": (
        503,
        283,
        [
            ("white", ring(0, 0, 96)),
            ("flat:#17191D", star(0, 0, 40, 0.81)),
            ("line:#17191D:7", "M0 -40V-72M38 -12L68 -22M24 32L42 58M-24 32L-42 58M-38 -12L-68 -22"),
        ]
        + [
            ("flat:#17191D", d)
            for d in (
                "M-28 -92L0 -70L28 -92Z",
                "M92 -26L68 -20L74 8L94 12Z",
                "M-92 -26L-68 -20L-74 8L-94 12Z",
                "M62 72L42 56L24 72L36 90Z",
                "M-62 72L-42 56L-24 72L-36 90Z",
            )
        ]
        + [
            (
                "both",
                [
                    ("orange", "M104 -50Q170 -50 176 -84Q182 -20 108 -10Z"),
                    ("red", "M106 16Q160 26 176 2Q170 66 100 50Z"),
                ],
            )
        ],
    ),
    "frankenstein": (
        394,
        231,
        [
            ("green", bar(-62, -78, 124, 164, 20)),
            ("black", "M-68 -40V-92H68V-40L50 -56L34 -38L16 -56L0 -38L-16 -56L-34 -38L-50 -56Z"),
            (
                "both",
                [
                    ("silver", bar(60, 20, 30, 16, 5)),
                    ("white", ring(26, -8, 16, 12)),
                    ("flat:#111", ring(26, -6, 6)),
                    ("flat:#16401A", bar(8, -32, 40, 9, 4)),
                ],
            ),
            ("flat:#16401A", bar(-36, 44, 72, 9, 4)),
            ("line:#16401A:4", "M-18 36V60M4 36V60M24 36V60"),
            ("flat:#2A7A2A", "M-8 2H8L12 24H-12Z"),
        ],
    ),
    "sixShooter": (
        387,
        270,
        [
            ("silver", bar(-150, -66, 210, 34, 8)),
            ("silver", "M20 -72H92Q112 -60 104 -30L70 4H0L-10 -34Z"),
            ("black", ring(40, -34, 26)),
            ("silver", ring(40, -34, 9)),
            ("brown", "M64 -10L104 -30Q140 30 132 92Q106 104 84 88Q86 30 64 -10Z"),
            ("line:#5E6A7C:9", "M4 2Q8 42 48 34Q66 26 60 4"),
            ("black", bar(-146, -82, 14, 18, 3)),
            ("gold", star(106, 52, 16)),
        ],
    ),
    "vrwRocks": (
        352,
        287,
        [
            ("red", "M-26 -110H26L20 20Q60 20 70 62Q62 110 0 110Q-62 110 -70 62Q-60 20 -20 20Z"),
            ("black", bar(-9, -110, 18, 150, 4)),
            ("line:#E8ECF4:2", "M-4 -104V76M0 -104V76M4 -104V76"),
            ("white", ring(0, 66, 20)),
            ("text:34:#111", (0, 78, "8")),
            ("both", [("gold", "M92 -70L66 -10H88L70 50L124 -26H100L120 -70Z")]),
        ],
    ),
    "pool": (
        349,
        182,
        [
            ("turn:28 0 0", [("tan", bar(-170, -6, 250, 12, 4)), ("red", bar(70, -8, 100, 16, 5))]),
            ("turn:-28 0 0", [("tan", bar(-80, -6, 250, 12, 4)), ("red", bar(-170, -8, 100, 16, 5))]),
            ("black", ring(0, 0, 66)),
            ("white", ring(0, 0, 32)),
            ("text:52:#111", (0, 18, "8")),
        ],
    ),
    "dracula": (
        339,
        261,
        [
            ("red", "M-118 110Q-130 -20 -64 -30L0 50L64 -30Q130 -20 118 110Z"),
            ("black", "M-96 110Q-104 10 -56 0L0 70L56 0Q104 10 96 110Z"),
            ("white", ring(0, -26, 54, 64)),
            ("black", "M-58 -20Q-66 -104 0 -104Q66 -104 58 -20Q44 -58 22 -60L0 -38L-22 -60Q-44 -58 -58 -20Z"),
            (
                "both",
                [
                    ("flat:#C01020", ring(20, -18, 7)),
                    ("line:#111:6", "M8 -34L34 -42"),
                    ("flat:#FFF", "M10 14H20L15 30Z"),
                ],
            ),
            ("line:#8A0C10:6", "M-26 10Q0 24 26 10"),
        ],
    ),
    "celtic": (
        290,
        291,
        [("line:#0A3A1A:30", ring(0, 0, 78)), ("line:#F5C030:20", ring(0, 0, 78))]
        + [
            (
                f"turn:{a} 0 0",
                [
                    ("line:#0A3A1A:26", "M0 0C-60 -30 -50 -100 0 -104C50 -100 60 -30 0 0"),
                    ("line:#3FBF5A:16", "M0 0C-60 -30 -50 -100 0 -104C50 -100 60 -30 0 0"),
                ],
            )
            for a in (0, 90, 180, 270)
        ]
        + [("gold", ring(0, 0, 15))],
    ),
    "jadeLotus": (
        285,
        286,
        [
            (f"turn:{a} 0 70", [("green", "M0 70C-44 10 -32 -60 0 -100C32 -60 44 10 0 70Z")])
            for a in (-78, 78, -52, 52, -26, 26, 0)
        ]
        + [("line:#BFF0C8:4", "M0 60V-60"), ("cyan", "M-110 92Q0 60 110 92Q0 116 -110 92Z")],
    ),
    "wolf": (
        277,
        277,
        [
            (
                "both",
                [
                    ("black", "M0 -40L30 -56L64 -108L76 -40L100 16L66 22L70 58L34 62L0 108Z"),
                    ("silver", "M0 -30L26 -40L56 -10L50 30L22 44L0 92Z"),
                    ("flat:#17191D", "M44 -54L60 -86L66 -48Z"),
                    ("flat:#FFD84A", "M16 2L46 -12L38 10Z"),
                    ("white", "M0 24L22 44L12 78L0 92Z"),
                ],
            ),
            ("flat:#17191D", "M-15 56H15L0 78Z"),
        ],
    ),
    "christmas": (
        260,
        232,
        [
            ("green", "M0 -100L44 -44H24L66 10H38L84 66H-84L-38 10H-66L-24 -44H-44Z"),
            ("brown", bar(-13, 66, 26, 34, 4)),
            ("gold", star(0, -96, 24)),
        ]
        + [
            (c, ring(x, y, 10))
            for c, x, y in (
                ("red", -16, -34),
                ("gold", 18, -10),
                ("red", 34, 46),
                ("blue", -30, 34),
                ("gold", -4, 44),
                ("red", -8, 8),
            )
        ],
    ),
    "lion": (
        259,
        285,
        [
            ("orange", star(0, 0, 112, 0.80, 14)),
            ("brown", star(0, 0, 88, 0.84, 14)),
            ("gold", "M-54 -44Q0 -76 54 -44L60 10Q46 70 0 84Q-46 70 -60 10Z"),
            (
                "both",
                [
                    ("gold", ring(50, -52, 18)),
                    ("flat:#3A1A08", "M14 -14L42 -24L38 -4Z"),
                    ("white", ring(15, 42, 18, 15)),
                ],
            ),
            ("flat:#3A1A08", "M-17 18H17L0 36Z"),
            ("line:#3A1A08:5", "M0 34V52"),
        ],
    ),
    "poolShark": (
        253,
        265,
        [
            ("blue", "M0 -112Q30 -90 34 -40L100 20L44 14Q40 60 0 96Q-40 60 -44 14L-100 20L-34 -40Q-30 -90 0 -112Z"),
            ("white", "M-30 6Q0 -24 30 6Q28 52 0 74Q-28 52 -30 6Z"),
            ("flat:#6A0A14", "M-24 14Q0 -6 24 14Q20 46 0 58Q-20 46 -24 14Z"),
            ("flat:#FFF", "M-22 12L-14 26L-7 8L0 24L7 8L14 26L22 12L10 2H-10Z"),
            *eyes(18, -40, 6),
            ("black", ring(0, 84, 20)),
            ("white", ring(0, 84, 10)),
            ("text:16:#111", (0, 90, "8")),
        ],
    ),
    "eagle": (
        233,
        287,
        [
            (
                "both",
                [
                    ("brown", "M0 -10Q40 -60 104 -104Q112 -40 92 -10Q92 30 60 44Q40 70 0 60Z"),
                    ("line:#4A240A:4", "M30 -20L90 -78M36 4L96 -40M34 26L82 2"),
                    ("gold", "M8 76L30 104L14 100L4 112Z"),
                ],
            ),
            ("brown", "M-22 0H22L26 60L0 96L-26 60Z"),
            ("white", "M-26 -20Q-26 -70 0 -74Q26 -70 26 -20L12 -2L0 8L-12 -2Z"),
            ("gold", "M-10 -40H10L0 -12Z"),
            *eyes(13, -48, 4),
        ],
    ),
    "pirate": (
        230,
        270,
        [
            ("turn:45 0 20", [("white", bar(-110, 12, 220, 17, 8))]),
            ("turn:-45 0 20", [("white", bar(-110, 12, 220, 17, 8))]),
            ("white", "M-52 -40Q0 -76 52 -40Q66 10 34 34V62H-34V34Q-66 10 -52 -40Z"),
            ("both", [("flat:#111", ring(23, -4, 15, 17))]),
            ("flat:#111", "M0 14L9 30H-9Z"),
            ("line:#111:5", "M-16 44V62M0 44V62M16 44V62"),
            ("black", "M-92 -40Q-50 -64 -40 -104H40Q50 -64 92 -40Q0 -66 -92 -40Z"),
            ("red", "M-54 -52Q0 -72 54 -52V-40Q0 -58 -54 -40Z"),
        ],
    ),
}

# A film of the player's own: a play sign on a strip of film, until there is a picture of it.
HOLES = [("flat:#CFE4FF", bar(x - 9, y, 18, 12, 4)) for x in range(-180, 181, 40) for y in (-94, 82)]
VIDEO = [
    ("gold", bar(-212, -115, 424, 230, 26)),
    ("blue", bar(-200, -103, 400, 206, 18)),
    ("flat:#08306A", bar(-190, -70, 380, 140, 10)),
    *HOLES,
    ("white", "M-38 -50Q-38 -60 -28 -55L56 -7Q66 0 56 7L-28 55Q-38 60 -38 50Z"),
]


def flag(code, draw):
    """With round corners and a white seam, like cloth that was sewn on."""
    w, h = (
        2 * v
        for v in FLAG_SIZES.get(
            code,
            (525, 288) if code not in ("ARG", "BRA", "CHE", "CHL", "FRA", "ITA", "MEX", "PRT", "USA") else (524, 288),
        )
    )
    picture = Picture(w, h)
    c = picture.draw
    box(c, 0, 0, w, h, 26)
    fill(c, 0xFFFFFF)
    box(c, 9, 9, w - 18, h - 18, 19)
    c.clip()
    c.translate(9, 9)
    c.scale((w - 18) / flags.W, (h - 18) / flags.H)
    draw(c)
    picture.save(f"{FOLDER}print_flag{code}")


def main():
    for code, known in KNOWN_FLAGS.items():
        flag(code, FLAGS[known][1])
    for code, draw in MORE_FLAGS.items():
        flag(code, draw)
    video = {"vip_video_print": (525, 288, VIDEO)}
    for name, (w, h, parts) in ({f"print_{name}": motif for name, motif in MOTIFS.items()} | video).items():
        tall = 236
        if w / h > 2.5:
            tall = 130
        wide = tall * w / h
        path = os.path.join(ASSETS, FOLDER, f"{name}.png")
        render(path, parts, w * 2, h * 2, (-wide / 2, -tall / 2 + (2 if w / h <= 2.5 else 8), wide, tall), shadow=False)


if __name__ == "__main__":
    main()
