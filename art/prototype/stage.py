"""Level one of the older game as one picture: the table with its controls below, where the game expects them.

    /usr/bin/python3 art/prototype/stage.py
"""

from tables import CLOTH, OUTER, VENUES, cloth, frame
from paint import Picture, box, down, fill, glow, mix, save_photo, shadow

W, H, UNIT = 1343, 1171, 115.152  # pixels for a unit of the table's world
MIDDLE = W / 2 - 0.026 * UNIT, H / 2 - 0.191 * UNIT
SPIN = 676, 1061


def main():
    p = Picture(W, H)
    c = p.draw
    c.rectangle(0, 0, W, H)
    fill(c, glow(W / 2, 500, 900, (0, 0x4A2C1A, 1), (1, 0x1C100A, 1)))
    c.rectangle(0, 0, W, 172)
    fill(c, down(0, 172, 0x1E120B, 0x2A1A10))
    felt, outer, inner = VENUES[0]
    w, h = OUTER[0] * UNIT, OUTER[1] * UNIT
    shadow(p, lambda d: box(d, MIDDLE[0] - w / 2, MIDDLE[1] - h / 2, w, h, 40), dy=16, soft=30, alpha=0.7)
    for layer, size in ((cloth(felt, UNIT), CLOTH), (frame(felt, outer, inner, UNIT), OUTER)):
        p.paste(layer, MIDDLE[0] - size[0] * UNIT / 2, MIDDLE[1] - size[1] * UNIT / 2)
    box(c, 510, 960, 352, 200, 30)  # the plate that is drawn down
    fill(c, down(960, 200, 0x5A3A22, 0x2C1A10))
    for x in (552, 800):
        for y in (1004, 1052, 1100):
            c.move_to(x - 14, y - 9)
            c.line_to(x + 14, y - 9)
            c.line_to(x, y + 12)
            c.close_path()
            fill(c, 0x35B22A)
    c.arc(*SPIN, 84, 0, 7)
    fill(c, mix(0xC9973B, 0x000000, 0.2))
    c.arc(*SPIN, 79, 0, 7)
    fill(c, glow(SPIN[0] - 12, SPIN[1] - 26, 120, (0, 0xFFFFFF, 1), (0.55, 0xF0E8D6, 1), (1, 0xA89A80, 1)))
    c.set_source_rgba(0.4, 0.34, 0.26, 0.4)
    c.set_line_width(1.6)
    for r in (30, 61):
        c.arc(*SPIN, r, 0, 7)
        c.stroke()
    save_photo(p.image(), "LevelOneSingleImage/Level1_Base", 90)


if __name__ == "__main__":
    main()
