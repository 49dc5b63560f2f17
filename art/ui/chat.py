"""The chat's small parts. Black text lies on the light ones, white text on the frame.

    /usr/bin/python3 art/ui/chat.py
"""

from paint import Picture, box, down, face, fill, rgb
from style import BUTTONS

CHAT = "OriginalSourceUtility/DonorChatV1063/"


def frame():
    picture = Picture(459, 81, 2)
    c = picture.draw
    box(c, 0.5, 0.5, 458, 80, 9)
    fill(c, 0x050506)
    box(c, 1.5, 1.5, 456, 78, 8)
    fill(c, 0x1B1D21)
    c.save()
    box(c, 1.5, 1.5, 456, 78, 8)
    c.clip()
    c.rectangle(0, 0, 459, 20)
    fill(c, down(0, 20, 0x343A42, 0x1B1D21))
    c.restore()
    box(c, 2, 2, 455, 77, 7.5)
    c.set_source_rgba(*rgb(0x8A949C), 0.5)
    c.set_line_width(1)
    c.stroke()
    picture.save(CHAT + "Chat box")


def light(path, w, h, r):
    picture = Picture(w, h, 2)
    c = picture.draw
    box(c, 0.5, 0.5, w - 1, h - 1, r)
    fill(c, 0x8A97A8)
    box(c, 1.5, 1.5, w - 3, h - 3, r - 1)
    fill(c, down(0, h, 0xFFFFFF, 0xE6ECF6))
    picture.save(path)


def button(name, w, h, stops):
    picture = Picture(w, h, 2)
    face(picture.draw, 0.5, 0.5, w - 1, h - 1, 10, stops)
    picture.save(CHAT + name)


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
    frame()
    light(CHAT + "Text Box", 423, 36, 9)
    light(CHAT + "Chat bubble", 64, 48, 11)
    light("vantrelglobal/Texture2D/Chat bubble", 96, 64, 10)
    button("Send Messege button", 44, 43, BUTTONS["go"])
    button("btnIconNew", 44, 41, BUTTONS["blue"])
    button("Scrolling bar", 27, 80, (0x9AA4B0, 0x6C7682, 0x4A525C))
    arrow("Triangle_0", 16, 20, False)
    arrow("Triangle_0_Up", 20, 16, True)
    arrow("scroll up", 27, 20, True, 0xD0D8E4)


if __name__ == "__main__":
    main()
