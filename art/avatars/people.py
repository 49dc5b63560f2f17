"""Busts from simple solids: head, hair, beard, hat or crown, collar. Runs inside Blender; see faces.py for who is who."""

import math
import os
import sys

import bpy

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), ".."))
from solids import bent, blob, finish, material, merged  # noqa: E402


def head(look):
    skin = material(look["skin"], 0.48, sheen=0.25)
    width = look.get("width", 1.0)
    merged(
        [
            ((0, 0, 0.42), (0.90 * width, 0.84, 0.92)),
            ((0, -0.10, -0.02), (0.74 * width, 0.70, 0.66)),
            ((0, -0.80, 0.17), (0.125, 0.16, 0.13)),
            ((0, -0.74, 0.34), (0.075, 0.12, 0.20)),
            ((-0.90 * width, 0.06, 0.26), (0.13, 0.17, 0.23)),
            ((0.90 * width, 0.06, 0.26), (0.13, 0.17, 0.23)),
            ((-0.40, -0.36, 0.05), (0.34, 0.335, 0.30)),
            ((0.40, -0.36, 0.05), (0.34, 0.335, 0.30)),
            ((0, 0.05, -0.85), (0.36, 0.34, 0.45)),
        ],
        skin,
        0.03,
        6,
    )
    for side in (-1, 1):
        eye(side, look)
    if look.get("smile", True):
        wide = look.get("mouth", 0.23)
        bent(
            [
                (-wide, -0.70, -0.17),
                (-wide * 0.5, -0.79, -0.255),
                (0, -0.81, -0.275),
                (wide * 0.5, -0.79, -0.255),
                (wide, -0.70, -0.17),
            ],
            0.032,
            material(look.get("lips", 0x8A3A34), 0.4),
        )


def eye(side, look):
    x, y, z = 0.315 * side, -0.700, 0.40
    blob((x, y, z), (0.195, 0.125, 0.235), material(0xFAFAF6, 0.15, coat=1))
    blob(
        (x - side * 0.020, y - 0.082, z - 0.012),
        (0.118, 0.055, 0.142),
        material(look.get("eyes", 0x5A3A1E), 0.2, coat=1),
    )
    blob((x - side * 0.022, y - 0.110, z - 0.010), (0.074, 0.036, 0.090), material(0x0A0A0C, 0.1, coat=1))
    shine = material(0xFFFFFF, 0.3)
    shine.node_tree.nodes["Principled BSDF"].inputs["Emission"].default_value = (1, 1, 1, 1)
    blob((x + 0.035, y - 0.145, z + 0.055), 0.027, shine)
    lash = 0.030 if look.get("lashes") else 0.018
    bent(
        [
            (x - side * 0.19, y - 0.03, z + 0.10),
            (x - side * 0.08, y - 0.085, z + 0.215),
            (x + side * 0.10, y - 0.06, z + 0.225),
            (x + side * (0.26 if look.get("lashes") else 0.20), y + 0.02, z + (0.17 if look.get("lashes") else 0.08)),
        ],
        lash,
        material(0x2A1712, 0.6),
    )
    stern = look.get("stern", 0.0)  # brows drawn together
    thick = look.get("brow", 0.050)
    bent(
        [
            (x - side * 0.20, y - 0.075, z + 0.335 - stern),
            (x, y - 0.065, z + 0.415),
            (x + side * 0.235, y + 0.05, z + 0.335 + stern * 0.5),
        ],
        thick,
        material(look.get("brows", look["hair"]), 0.7),
    )


HAIR = {
    "short": [
        ((0, 0.14, 0.66), (0.96, 0.86, 0.78)),
        ((0, -0.42, 1.10), (0.62, 0.38, 0.26)),
        ((-0.42, -0.40, 1.02), (0.36, 0.32, 0.24)),
        ((0.42, -0.40, 1.02), (0.36, 0.32, 0.24)),
    ],
    "swept": [
        ((0, 0.14, 0.66), (0.97, 0.86, 0.80)),
        ((0.10, -0.50, 1.16), (0.60, 0.34, 0.26), (0, 14, 0)),
        ((0.52, -0.42, 1.22), (0.36, 0.36, 0.28)),
        ((-0.46, -0.44, 1.02), (0.34, 0.32, 0.22)),
    ],
    "curly": [((0, 0.16, 0.66), (0.98, 0.86, 0.82))]
    + [
        ((0.94 * math.cos(a) * 0.86, -0.34 + 0.1 * math.sin(3 * a), 0.98 + 0.36 * math.sin(a)), 0.27)
        for a in (0.05, 0.45, 0.85, 1.25, 1.65, 2.05, 2.45, 2.85, 3.1)
    ],
    "long": [
        ((0, 0.16, 0.66), (0.98, 0.88, 0.82)),
        ((-0.36, -0.46, 1.06), (0.46, 0.34, 0.26), (0, -24, 0)),
        ((0.40, -0.44, 1.06), (0.42, 0.34, 0.24), (0, 26, 0)),
        ((-0.92, 0.10, -0.05), (0.26, 0.40, 0.85)),
        ((0.92, 0.10, -0.05), (0.26, 0.40, 0.85)),
        ((0, 0.50, -0.30), (0.90, 0.34, 0.95)),
    ],
    "bob": [
        ((0, 0.16, 0.64), (1.0, 0.88, 0.84)),
        ((0, -0.52, 1.02), (0.66, 0.30, 0.24)),
        ((-0.90, -0.02, 0.22), (0.26, 0.42, 0.60)),
        ((0.90, -0.02, 0.22), (0.26, 0.42, 0.60)),
        ((0, 0.5, 0.1), (0.90, 0.34, 0.70)),
    ],
    "bun": [
        ((0, 0.14, 0.66), (0.96, 0.86, 0.78)),
        ((-0.30, -0.44, 1.06), (0.42, 0.32, 0.22), (0, -20, 0)),
        ((0.34, -0.44, 1.06), (0.40, 0.32, 0.22), (0, 20, 0)),
        ((0, 0.05, 1.60), (0.36, 0.34, 0.32)),
    ],
    "tail": [
        ((0, 0.14, 0.66), (0.96, 0.86, 0.78)),
        ((-0.24, -0.46, 1.07), (0.50, 0.32, 0.22), (0, -12, 0)),
        ((0.44, -0.42, 1.04), (0.34, 0.32, 0.22), (0, 26, 0)),
        ((0.98, 0.3, 0.30), (0.24, 0.26, 0.74), (0, -16, 0)),
    ],
    "sides": [
        ((0, 0.34, 0.40), (0.98, 0.66, 0.62)),
        ((-0.86, 0.02, 0.36), (0.16, 0.36, 0.34)),
        ((0.86, 0.02, 0.36), (0.16, 0.36, 0.34)),
    ],
    "mane": [
        ((0, 0.20, 0.60), (1.02, 0.86, 0.84)),
        ((-0.92, 0.06, 0.02), (0.26, 0.42, 0.70)),
        ((0.92, 0.06, 0.02), (0.26, 0.42, 0.70)),
        ((-0.84, 0.04, -0.60), 0.32),
        ((0.84, 0.04, -0.60), 0.32),
    ],
}

BEARDS = {
    "full": [
        ((0, -0.30, -0.42), (0.72, 0.50, 0.44)),
        ((-0.66, -0.18, -0.06), (0.24, 0.42, 0.42)),
        ((0.66, -0.18, -0.06), (0.24, 0.42, 0.42)),
        ((0, -0.42, -0.72), (0.50, 0.38, 0.30)),
    ],
    "long": [
        ((0, -0.34, -0.42), (0.74, 0.50, 0.42)),
        ((-0.68, -0.18, -0.06), (0.25, 0.42, 0.44)),
        ((0.68, -0.18, -0.06), (0.25, 0.42, 0.44)),
        ((0, -0.58, -0.86), (0.58, 0.40, 0.46)),
        ((-0.22, -0.72, -1.20), (0.28, 0.28, 0.36)),
        ((0.22, -0.72, -1.20), (0.28, 0.28, 0.36)),
        ((0, -0.76, -1.36), (0.26, 0.26, 0.36)),
    ],
    "goatee": [((0, -0.60, -0.52), (0.26, 0.22, 0.26)), ((0, -0.56, -0.74), (0.17, 0.16, 0.20))],
    "pointed": [
        ((0, -0.36, -0.42), (0.60, 0.44, 0.34)),
        ((-0.66, -0.14, -0.04), (0.19, 0.36, 0.36)),
        ((0.66, -0.14, -0.04), (0.19, 0.36, 0.36)),
        ((0, -0.54, -0.76), (0.34, 0.28, 0.30)),
        ((0, -0.62, -1.04), (0.18, 0.18, 0.26)),
    ],
    "stubble": [((0, -0.16, -0.24), (0.70, 0.635, 0.45))],
}


def moustache(look):
    hair = material(look.get("beard_color", look["hair"]), 0.65, sheen=0.4)
    merged(
        [
            ((-0.16, -0.84, -0.045), (0.20, 0.10, 0.085), (0, -16, 0)),
            ((0.16, -0.84, -0.045), (0.20, 0.10, 0.085), (0, 16, 0)),
            ((-0.36, -0.74, -0.07), (0.14, 0.10, 0.07), (0, 18, 0)),
            ((0.36, -0.74, -0.07), (0.14, 0.10, 0.07), (0, -18, 0)),
        ],
        hair,
        0.02,
        4,
    )


def crown(look):
    kind = look["crown"]
    metal = material(look.get("metal", 0xF2B632), 0.18, metal=1)
    base, radius = 1.00, 0.80
    bpy.ops.mesh.primitive_torus_add(
        location=(0, 0.10, base), major_radius=radius, minor_radius=0.085, major_segments=64
    )
    finish(bpy.context.object, metal)
    bpy.ops.mesh.primitive_torus_add(
        location=(0, 0.10, base + 0.26), major_radius=radius + 0.02, minor_radius=0.04, major_segments=64
    )
    finish(bpy.context.object, metal)
    bpy.ops.mesh.primitive_cylinder_add(vertices=64, location=(0, 0.10, base + 0.14), radius=radius - 0.005, depth=0.28)
    finish(bpy.context.object, metal)
    blob(
        (0, 0.10, base + 0.30),
        (0.74, 0.74, look.get("cap_height", 0.48)),
        material(look.get("velvet", 0x8E1626), 0.8, sheen=1),
    )
    stones = look.get("stones", (0xD8203A, 0x2A62D8))
    count = 8
    for i in range(count):
        a = 2 * math.pi * i / count - math.pi / 2
        x, y = math.cos(a), math.sin(a)
        out = radius + 0.05
        blob(
            (x * out, 0.10 + y * out, base + 0.13),
            (0.075, 0.075, 0.085),
            material(stones[i % len(stones)], 0.08, coat=1),
        )
        if kind == "points":
            bpy.ops.mesh.primitive_cone_add(
                vertices=24,
                radius1=0.21,
                radius2=0.02,
                depth=0.52,
                location=(x * (radius + 0.05), 0.10 + y * (radius + 0.05), base + 0.48),
            )
            spike = bpy.context.object
            spike.scale = (1, 0.35, 1)
            spike.rotation_euler = (0, 0, a + math.pi / 2)
            finish(spike, metal)
            blob((x * (radius + 0.05), 0.10 + y * (radius + 0.05), base + 0.78), 0.075, metal)
        elif kind == "lilies":
            blob((x * (radius + 0.03), 0.10 + y * (radius + 0.03), base + 0.44), (0.075, 0.075, 0.19), metal)
            for side in (-1, 1):
                blob(
                    (x * (radius + 0.03) - y * side * 0.12, 0.10 + y * (radius + 0.03) + x * side * 0.12, base + 0.38),
                    0.075,
                    metal,
                )
        elif kind == "arches" and i % 2 == 0:
            bent(
                [
                    (x * radius, 0.10 + y * radius, base + 0.25),
                    (x * (radius + 0.10), 0.10 + y * (radius + 0.10), base + 0.62),
                    (x * 0.5, 0.10 + y * 0.5, base + 0.95),
                    (0, 0.10, base + 0.86),
                ],
                0.055,
                metal,
                False,
            )
    if kind == "arches":
        blob((0, 0.10, base + 0.98), 0.12, metal)


def hat(look):
    kind, color = look["hat"], look.get("hat_color", 0x3A5A8A)
    cloth = material(color, 0.85, sheen=0.6)
    if kind == "cap":
        merged([((0, 0.12, 0.92), (0.99, 0.92, 0.52)), ((0, -0.10, 1.10), (0.86, 0.86, 0.36))], cloth, 0.03, 8)
        merged([((0, -0.92, 0.92), (0.62, 0.42, 0.055), (10, 0, 0))], cloth, 0.02, 3)
    elif kind == "flat":
        merged(
            [((0, 0.06, 1.02), (1.08, 1.02, 0.34)), ((0, -0.30, 1.02), (0.96, 0.74, 0.26), (12, 0, 0))], cloth, 0.03, 10
        )
        merged([((0, -0.96, 0.90), (0.56, 0.26, 0.05), (14, 0, 0))], cloth, 0.02, 3)
    elif kind == "beanie":
        merged([((0, 0.12, 0.84), (0.99, 0.90, 0.72))], cloth, 0.03, 6)
        bpy.ops.mesh.primitive_torus_add(
            location=(0, 0.10, 0.90), major_radius=0.90, minor_radius=0.14, major_segments=64, rotation=(0.10, 0, 0)
        )
        finish(bpy.context.object, material(look.get("trim", color), 0.9, sheen=0.6))
    elif kind == "hood":
        merged([((0, 0.44, 0.42), (1.12, 0.80, 1.12)), ((0, 0.40, -0.30), (1.02, 0.70, 0.80))], cloth, 0.035, 8)
        ring = [
            (1.02 * math.cos(a), -0.16 - 0.10 * math.sin(a), 0.44 + 1.12 * math.sin(a))
            for a in (math.radians(d) for d in range(-40, 221, 20))
        ]
        bent(ring, 0.13, cloth, False)
    elif kind == "fedora":
        merged(
            [
                ((0, 0.06, 1.18), (0.78, 0.74, 0.44)),
                ((-0.2, 0.06, 1.44), (0.46, 0.6, 0.2)),
                ((0.2, 0.06, 1.44), (0.46, 0.6, 0.2)),
            ],
            cloth,
            0.03,
            5,
        )
        merged([((0, -0.02, 0.94), (1.22, 1.16, 0.05), (-4, 0, 0))], cloth, 0.025, 3)
        bpy.ops.mesh.primitive_torus_add(
            location=(0, 0.06, 1.02), major_radius=0.78, minor_radius=0.07, major_segments=64
        )
        finish(bpy.context.object, material(look.get("trim", 0x16130F), 0.5))


def glasses(look):
    frame = material(look.get("frame", 0x16181C), 0.25, coat=0.5)
    glass = material(look.get("glass", 0x0E1014), 0.05, coat=1)
    for side in (-1, 1):
        x = 0.335 * side
        ring = [
            (x + 0.255 * math.cos(a), -0.93 + 0.07 * abs(x + 0.255 * math.cos(a)), 0.40 + 0.215 * math.sin(a))
            for a in (2 * math.pi * i / 16 for i in range(17))
        ]
        bent(ring, 0.030, frame, False)
        if look["glasses"] == "dark":
            blob((x, -0.90, 0.40), (0.25, 0.035, 0.21), glass, (0, 0, 6 * side))
        bent([(side * 0.58, -0.88, 0.46), (side * 0.86, -0.55, 0.48), (side * 0.95, 0.0, 0.40)], 0.026, frame, False)
    bent([(-0.09, -0.935, 0.43), (0, -0.96, 0.47), (0.09, -0.935, 0.43)], 0.026, frame, False)


def body(look):
    cloth = material(look["cloth"], 0.8, sheen=0.7)
    wide = look.get("shoulders", 1.22)
    merged(
        [
            ((0, 0.15, -1.75), (wide, 0.72, 0.78)),
            ((0, 0.18, -1.20), (0.62, 0.52, 0.34)),
            ((0, 0.15, -2.4), (wide, 0.72, 0.9)),
        ],
        cloth,
        0.04,
        10,
    )
    trim = look.get("collar")
    if trim == "ermine":
        white, tail = material(0xF6F2EA, 0.9, sheen=1), material(0x17140F, 0.8)
        ring = []
        for i in range(26):
            a = 2 * math.pi * i / 26
            ring.append(
                ((math.cos(a) * 0.86, 0.08 + math.sin(a) * 0.66, -1.16 - 0.10 * abs(math.cos(a)) - 0.05), 0.235)
            )
        merged(ring, white, 0.035, 5)
        merged([((0, -0.60, -1.62), (0.15, 0.12, 0.42)), ((0, -0.66, -2.1), (0.16, 0.12, 0.5))], white, 0.03, 4)
        for a in (-150, -122, -58, -30, -176, -4):
            r = math.radians(a)
            blob(
                (math.cos(r) * 1.04, 0.08 + math.sin(r) * 0.87, -1.24 - 0.10 * abs(math.cos(r))),
                (0.042, 0.042, 0.085),
                tail,
            )
    elif trim == "shirt":
        shirt = material(look.get("shirt", 0xF4F4F0), 0.7)
        for side in (-1, 1):
            merged([((side * 0.26, -0.44, -1.10), (0.25, 0.09, 0.15), (0, side * 34, side * 16))], shirt, 0.02, 3)
        merged([((0, -0.50, -1.55), (0.20, 0.10, 0.50))], shirt, 0.02, 3)
        if look.get("tie"):
            merged(
                [((0, -0.60, -1.26), (0.09, 0.07, 0.08)), ((0, -0.62, -1.62), (0.105, 0.05, 0.34))],
                material(look["tie"], 0.5),
                0.02,
                3,
            )
    elif trim == "crew":
        bpy.ops.mesh.primitive_torus_add(
            location=(0, 0.06, -1.06), major_radius=0.46, minor_radius=0.075, rotation=(0.24, 0, 0)
        )
        finish(bpy.context.object, material(look.get("shirt", 0xFFFFFF), 0.85))
    elif trim == "chain":
        gold = material(0xF2B632, 0.2, metal=1)
        for i in range(21):
            a = math.pi * (i - 10) / 22 - math.pi / 2
            blob(
                (math.cos(a) * 0.62, -0.30 + math.sin(a) * 0.36, -1.06 - 0.52 * math.cos(a + math.pi / 2) ** 2),
                0.062,
                gold,
            )


def person(look):
    head(look)
    beard = look.get("beard")
    if beard:
        merged(BEARDS[beard], material(look.get("beard_color", look["hair"]), 0.7, sheen=0.4), 0.035, 5)
    if beard and beard != "stubble" or look.get("moustache"):
        moustache(look)
    if beard in ("full", "long", "pointed"):
        bent([(-0.13, -0.845, -0.20), (0, -0.875, -0.235), (0.13, -0.845, -0.20)], 0.035, material(0xA8524A, 0.4))
    style = look.get("style")
    if style:
        # under a hat or a crown only what hangs below it
        limit = 0.95 if look.get("hat") else 1.13 if look.get("crown") else 9
        locks = [part for part in HAIR[style] if part[0][2] < limit]
        merged(locks, material(look["hair"], 0.6, sheen=0.4), 0.035, 5)
    if look.get("crown"):
        crown(look)
    if look.get("hat"):
        hat(look)
    if look.get("glasses"):
        glasses(look)
    if look.get("earrings"):
        for side in (-1, 1):
            blob((side * 0.95, -0.05, 0.02), 0.06, material(look["earrings"], 0.15, metal=1))
    if "cloth" in look:
        body(look)
