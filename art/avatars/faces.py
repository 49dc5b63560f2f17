"""The computer opponents' ten faces, and the portraits that players choose from.

    blender -b -P art/avatars/faces.py -- [kings] [heads] [portraits] [figures] [NAME ...]
"""

import os
import sys

from PIL import Image

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.join(HERE, ".."), os.path.join(HERE, "..", "ui")]
import people  # noqa: E402
from paint import Picture, fill, glow, mix, save  # noqa: E402
from solids import portrait_light, shot, stage  # noqa: E402

FAIR, ROSY, TAN, OLIVE, BROWN, DARK = 0xF0BE98, 0xF2B08C, 0xDDA070, 0xC98A58, 0x94582F, 0x5C3420
BLACK, CHESTNUT, BLOND, RED, GREY, WHITE = 0x17120F, 0x4A2814, 0xD9A545, 0xA8431A, 0x8C8C90, 0xECE8E0


def king(skin, hair, **more):
    return dict(
        dict(skin=skin, hair=hair, collar="ermine", cloth=0x8E1626, crown="points", style="short", shoulders=1.14),
        **more,
    )


KINGS = {
    "avatar_blackKing": king(
        DARK,
        BLACK,
        cloth=0x1A1A20,
        velvet=0x17171C,
        metal=0xDADFE8,
        stones=(0xF2F6FF, 0x2A62D8),
        beard="full",
        stern=0.05,
    ),
    "avatar_royalKing": king(FAIR, WHITE, beard="long", style="mane", crown="arches", brow=0.06),
    "avatar_urbanKing": king(
        OLIVE,
        BLACK,
        cloth=0x2A4E8E,
        collar="chain",
        beard="stubble",
        beard_color=0xA06C44,
        glasses="dark",
        velvet=0x2A4E8E,
        style="short",
    ),
    "avatar_streetKing": king(
        BROWN,
        BLACK,
        cloth=0xE07A1E,
        collar="chain",
        beard="goatee",
        hat="hood",
        hat_color=0xE07A1E,
        velvet=0x2A1A10,
        style=None,
    ),
    "avatar_darkPrince": king(
        FAIR,
        BLACK,
        cloth=0x2C1444,
        velvet=0x2C1444,
        crown="lilies",
        metal=0x9AA0B0,
        stones=(0xA040F0, 0x40E0C0),
        style="long",
        eyes=0x5A8A3A,
        stern=0.06,
        lips=0x6A2A3A,
    ),
    "avatar_goldenKing": king(
        TAN, BLOND, cloth=0xD89A1C, velvet=0xE8B42A, beard="full", stones=(0xFFFFFF, 0xE0203A), crown="arches"
    ),
    "avatar_sharpKing": king(
        FAIR,
        CHESTNUT,
        cloth=0x16503A,
        velvet=0x16503A,
        beard="pointed",
        stones=(0x30C070, 0xF2F6FF),
        crown="lilies",
        stern=0.05,
    ),
    "avatar_brownPrince": king(
        TAN, CHESTNUT, cloth=0x6A3A1E, velvet=0x6A3A1E, crown="lilies", metal=0xD89A5A, style="long", eyes=0x7A4A1E
    ),
    "avatar_wildKing": king(
        ROSY,
        RED,
        cloth=0x5A3A1E,
        velvet=0x5A3A1E,
        beard="long",
        style="mane",
        metal=0xC98A4A,
        brow=0.065,
        stones=(0x30A060, 0xE8B42A),
    ),
    "avatar_youngKing": king(ROSY, BLOND, cloth=0x2A62D8, velvet=0x2A62D8, eyes=0x2A6AB8, mouth=0.27),
    "avatar_classicKing": king(FAIR, GREY, beard="full", style="sides", cloth=0x6A1A5A, velvet=0x6A1A5A, brow=0.055),
}


# Heads alone, for players who dress them up: width and height of the picture.
HEADS = {
    "avatar_faceMan": (dict(skin=FAIR, hair=CHESTNUT, style="short", mouth=0.27), 108, 169),
    "avatar_faceWoman": (
        dict(skin=ROSY, hair=CHESTNUT, style="bun", lashes=True, lips=0xB83A48, brow=0.034, width=0.96, mouth=0.25),
        108,
        161,
    ),
}


def someone(skin, hair, cloth, **more):
    return dict(
        dict(skin=skin, hair=hair, cloth=cloth, style="short", collar="crew", ground=0x3E74B8, shoulders=1.45), **more
    )


MEN = {
    "Adam": someone(FAIR, CHESTNUT, 0x1E6A48, beard="full", collar="shirt", tie=0xA8201E, ground=0x2F5FA8),
    "Bruno": someone(
        TAN,
        BLACK,
        0x2A2E38,
        beard="stubble",
        beard_color=0xAE7C54,
        style="swept",
        collar="shirt",
        shirt=0xC8D8F0,
        ground=0xC47A2A,
    ),
    "Dario": someone(OLIVE, BLACK, 0xC4452E, style="curly", ground=0x2A8A86),
    "Elias": someone(BROWN, BLACK, 0xF2B632, beard="goatee", ground=0x5A3A8E, shirt=0x1A1A20),
    "Felix": someone(ROSY, RED, 0x2A62A8, hat="cap", hat_color=0xC4302A, style="short", ground=0x3E8A4E),
    "Hugo": someone(
        FAIR,
        GREY,
        0x4A3A2E,
        moustache=True,
        glasses="clear",
        style="sides",
        collar="shirt",
        tie=0x2A4E8E,
        ground=0x8A6A3A,
    ),
    "Ivan": someone(
        FAIR,
        BLOND,
        0x34383E,
        hat="beanie",
        hat_color=0x2A4E6E,
        trim=0xE0E4EA,
        beard="stubble",
        beard_color=0xD0A070,
        ground=0x5A7A9A,
    ),
    "Jamal": someone(DARK, BLACK, 0x16A0A0, style="curly", smile=True, mouth=0.28, ground=0xD8A030),
    "Leon": someone(
        TAN, CHESTNUT, 0x6A1E2E, hat="fedora", hat_color=0x4A3A2E, beard="pointed", collar="shirt", ground=0x9A4A5A
    ),
    "Marco": someone(OLIVE, BLACK, 0xE8ECF2, glasses="dark", style="swept", ground=0x2A8AC8, shirt=0xB8C4D4),
    "Oscar": someone(ROSY, WHITE, 0x23538D, beard="long", style="sides", ground=0x6A8A4A),
    "Tom": someone(
        ROSY,
        CHESTNUT,
        0x2F5FA8,
        hat="flat",
        hat_color=0x5A6650,
        collar="shirt",
        mouth=0.26,
        ground=0x3E74B8,
        eyes=0x3A6A3A,
    ),
}
WOMEN = {
    "Alma": dict(hair=BLACK, skin=OLIVE, cloth=0xC4302A, style="long", ground=0xE0A030),
    "Bella": dict(hair=CHESTNUT, skin=FAIR, cloth=0x16503A, style="bob", ground=0x3E8A8A),
    "Clara": dict(hair=BLOND, skin=ROSY, cloth=0x2A62D8, style="long", eyes=0x2A6AB8, ground=0xC85A7A),
    "Dina": dict(hair=BLACK, skin=BROWN, cloth=0xF2B632, style="curly", ground=0x5A3A8E),
    "Emma": dict(hair=RED, skin=ROSY, cloth=0x1A5A6A, style="tail", eyes=0x3A7A3A, ground=0x4A8A5A),
    "Freya": dict(hair=BLOND, skin=FAIR, cloth=0x6A1E2E, style="bun", eyes=0x4A7AA8, ground=0x5A7AB0),
    "Gina": dict(hair=CHESTNUT, skin=TAN, cloth=0x34383E, style="long", glasses="clear", ground=0xB07A3A),
    "Hana": dict(hair=BLACK, skin=FAIR, cloth=0xD8608A, style="bob", ground=0x3E74B8),
    "Iris": dict(hair=GREY, skin=FAIR, cloth=0x4A2A6A, style="bun", glasses="clear", ground=0x7A8A5A),
    "Julia": dict(hair=BLACK, skin=TAN, cloth=0xE8ECF2, style="tail", glasses="dark", ground=0x2A8AC8, shirt=0xC0CCDC),
    "Kira": dict(hair=BLACK, skin=DARK, cloth=0x16A0A0, style="bun", ground=0xC4582A),
    "Luna": dict(
        hair=0x5A2A8E,
        skin=ROSY,
        cloth=0x1A1A24,
        hat="beanie",
        hat_color=0x8E3A9E,
        trim=0xE8D0F0,
        style="long",
        ground=0x4A5AA8,
    ),
}


def photograph(look, width, height, tall, middle, samples=96):
    stage(width, height, tall, middle, samples)
    portrait_light()
    people.person(look)
    return shot()


def bust(look):
    """Rendered twice as large, then reduced: the file's size is the size on the avatar."""
    return photograph(look, 137 * 2, 245 * 2, 4.42, 0.12).resize((137, 245), Image.LANCZOS)


def head(look, width, height):
    return photograph(look, width * 3, height * 3, 3.3, 0.25).resize((width, height), Image.LANCZOS)


def portrait(look):
    ground = Picture(512, 512)
    ground.draw.rectangle(0, 0, 512, 512)
    color = look["ground"]
    fill(
        ground.draw,
        glow(256, 210, 400, (0, mix(color, 0xFFFFFF, 0.35), 1), (0.6, color, 1), (1, mix(color, 0, 0.35), 1)),
    )
    return (
        Image.alpha_composite(ground.image(), photograph(look, 512, 512, 3.05, 0.22))
        .convert("RGB")
        .resize((256, 256), Image.LANCZOS)
    )


def figure(look):
    """The same person without ground, with room above the head for what players put on it."""
    return photograph(look, 512, 512, 3.9, 0.44)


def main():
    wanted = sys.argv[sys.argv.index("--") + 1 :] if "--" in sys.argv else ["kings", "heads", "portraits", "figures"]
    for name, (look, width, height) in HEADS.items():
        if "heads" in wanted or name in wanted:
            save(head(look, width, height), "server/faces/" + name)
    for name, look in KINGS.items():
        if "kings" in wanted or name in wanted:
            save(bust(look), "server/faces/" + name)
    for folder, people_of in (
        ("Male", MEN),
        (
            "Female",
            {
                n: someone(**dict(dict(lashes=True, lips=0xB83A48, brow=0.034, width=0.96, earrings=0xF2B632), **w))
                for n, w in WOMEN.items()
            },
        ),
    ):
        for name, look in people_of.items():
            if "portraits" in wanted or name in wanted:
                save(portrait(look), f"Select/{folder}/{name}")
            if "figures" in wanted or name in wanted:
                save(figure(look), "Select/Figures/" + name)


if __name__ == "__main__":
    main()
