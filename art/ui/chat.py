"""The chat's small parts. Black text lies on the light ones, white text on the frame.

    /usr/bin/python3 art/ui/chat.py
"""

from paint import Picture, box, down, fill

CHAT = "OriginalSourceUtility/DonorChatV1063/"


def light(path, w, h, r):
    picture = Picture(w, h, 2)
    c = picture.draw
    box(c, 0.5, 0.5, w - 1, h - 1, r)
    fill(c, 0x8A97A8)
    box(c, 1.5, 1.5, w - 3, h - 3, r - 1)
    fill(c, down(0, h, 0xFFFFFF, 0xE6ECF6))
    picture.save(path)


def arrow(name, w, h, up, color=0xFFFFFF):
    picture = Picture(w, h, 2)
    c = picture.draw
    points = ((w / 2, 1), (w - 1, h - 1), (1, h - 1)) if up else ((w - 1, h / 2), (1, 1), (1, h - 1))
    for point in points:
        c.line_to(*point)
    c.close_path()
    fill(c, color)
    picture.save(CHAT + name)


def main():
    light(CHAT + "Chat bubble", 64, 48, 11)
    light("vantrelglobal/Texture2D/Chat bubble", 96, 64, 10)
    arrow("Triangle_0", 16, 20, False)
    arrow("Triangle_0_Up", 20, 16, True)
    arrow("scroll up", 27, 20, True, 0xD0D8E4)


if __name__ == "__main__":
    main()
