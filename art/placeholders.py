"""Sees to it that every picture in art/pictures.txt exists.

    /usr/bin/python3 art/placeholders.py          writes a plain labelled picture for each that is missing
    /usr/bin/python3 art/placeholders.py --check  tells what is missing, of a wrong size, or an alias that leads nowhere
"""

import json
import os
import re
import struct
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
ASSETS = os.path.join(HERE, "..", "assets")


def expand(path):
    found = re.search(r"\{([^}]*)\}", path)
    if not found:
        return [path]
    numbers = re.fullmatch(r"(\d+)-(\d+)", found[1])
    if numbers:
        width = len(numbers[1]) if numbers[1].startswith("0") and len(numbers[1]) > 1 else 1
        words = [f"{n:0{width}d}" for n in range(int(numbers[1]), int(numbers[2]) + 1)]
    else:
        words = found[1].split(",")
    return [full for word in words for full in expand(path[: found.start()] + word + path[found.end() :])]


def listed():
    """Path, width, height, and whether the size must be exact."""
    with open(os.path.join(HERE, "pictures.txt")) as lines:
        for line in lines:
            if line.strip() and not line.startswith("#"):
                size, paths = line.rstrip("\n").split(None, 1)
                width, height = map(int, size.lstrip("=").split("x"))
                for path in expand(paths):
                    yield path, width, height, size.startswith("=")


class Package:
    """The files as the game finds them: without extension and letter case, and through aliases."""

    def __init__(self):
        self.files = {}
        for folder, _, names in os.walk(ASSETS):
            for name in names:
                full = os.path.join(folder, name)
                stem, kind = os.path.splitext(os.path.relpath(full, ASSETS))
                self.files.setdefault(stem.lower(), {})[kind] = full
        with open(os.path.join(ASSETS, "index.json")) as index:
            self.aliases = {a.lower(): b.lower() for a, b in json.load(index)["aliases"].items()}

    def find(self, path):
        path = path.lower()
        for _ in range(8):
            if path in self.files:
                return self.files[path]
            if path not in self.aliases:
                return None
            path = self.aliases[path]
        return None


def is_whole(png):
    with open(png, "rb") as file:
        return file.read()[-8:-4] == b"IEND"


def size_of(kinds):
    """In counted pixels: a picture may hold more, by the density in the note beside it."""
    density = 1
    if ".sprite" in kinds:
        with open(kinds[".sprite"]) as notes:
            density = json.load(notes).get("density", 1)
    if ".png" in kinds:
        with open(kinds[".png"], "rb") as file:
            width, height = struct.unpack(">II", file.read(24)[16:])
    else:
        width, height = jpeg_size(kinds[".jpg"])
    return width / density, height / density


def jpeg_size(path):
    with open(path, "rb") as file:
        data = file.read()
    at = 2
    while data[at + 1] not in (0xC0, 0xC1, 0xC2):
        at += 2 + struct.unpack(">H", data[at + 2 : at + 4])[0]
    height, width = struct.unpack(">HH", data[at + 5 : at + 9])
    return width, height


def check():
    package = Package()
    wrong = []
    for path, width, height, exact in listed():
        kinds = package.find(path)
        if not kinds or not {".png", ".jpg"} & set(kinds):
            wrong.append(f"missing: {path}")
        elif ".png" in kinds and not is_whole(kinds[".png"]):
            wrong.append(f"cut off: {path}")
        elif exact and size_of(kinds) != (width, height):
            wrong.append(f"must be {width} x {height}: {path} is {size_of(kinds)}")
    wrong += [f"alias to nothing: {alias} -> {to}" for alias, to in package.aliases.items() if not package.find(to)]
    print("\n".join(wrong) or "Every picture is there.")
    return bool(wrong)


def write_missing():
    from PIL import Image, ImageDraw, ImageFont

    package = Package()
    for path, width, height, _ in listed():
        if package.find(path):
            continue
        picture = Image.new("P", (width, height), 0)
        picture.putpalette([0x23, 0x53, 0x8D, 0xF4, 0xF7, 0xFF])
        draw = ImageDraw.Draw(picture)
        draw.fontmode = "1"
        draw.rectangle((0, 0, width - 1, height - 1), outline=1)
        label = os.path.basename(path)
        size = max(8, min(40, int(width * 1.6 / max(len(label), 1)), height // 2))
        font = ImageFont.truetype("/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-Bold.ttf", size)
        draw.text((width / 2, height / 2), label, 1, font, "mm")
        full = os.path.join(ASSETS, path + ".png")
        os.makedirs(os.path.dirname(full), exist_ok=True)
        picture.save(full, optimize=True, bits=1)
        print(path)


if __name__ == "__main__":
    if "--check" in sys.argv:
        sys.exit(check())
    write_missing()
