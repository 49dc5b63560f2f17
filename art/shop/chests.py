"""The three mystery boxes: open chests full of coins.

    blender -b -P art/shop/chests.py -- [NAME ...]
"""

import math
import os
import random
import sys

import bpy
from mathutils import Matrix, Vector

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [os.path.join(HERE, ".."), os.path.join(HERE, "..", "ui")]
from paint import save  # noqa: E402
from solids import blob, block, finish, lamp, linear, material, shot, stage  # noqa: E402

SAMPLES, GOLD = 96, 0xF5B82A
SKY = ((0, 0x8A6A40, 0.55), (0.45, 0xB8A890, 0.55), (0.60, 0xFFFFFF, 1.3), (0.75, 0x9AA6BC, 0.7), (1, 0xE8EEFF, 1))
# Wood, fittings, the light from within, and the gems among the coins.
CHESTS = {
    "SilverBox": (0x3C5C78, 0xD8E2EE, 0xBFE5EB, 0, ()),
    "GoldenBox": (0xA8500C, 0xFFC940, 0xFFE576, 7, (0x2A7AF0, 0xE0203A)),
    "LuxuryBox": (0x8E0A12, 0xFFC23A, 0xFF6A30, 12, (0xE0203A, 0x2A7AF0, 0x24C06A, 0xF2F6FF)),
}
WIDE, DEEP, HIGH = 1.9, 1.25, 0.82


def barrel(radius, width, x, look):
    """Half a barrel, as long as `width`."""
    count, points, faces = 40, [], []
    for side in (-1, 1):
        for i in range(count + 1):
            turn = math.pi * i / count
            points.append((x + side * width / 2, -math.cos(turn) * radius, math.sin(turn) * radius * 0.80))
    faces = [(i, i + 1, count + 2 + i, count + 1 + i) for i in range(count)]
    faces += [tuple(range(count, -1, -1)), tuple(range(count + 1, 2 * count + 2)), (0, count + 1, 2 * count + 1, count)]
    mesh = bpy.data.meshes.new("lid")
    mesh.from_pydata(points, [], faces)
    made = bpy.data.objects.new("lid", mesh)
    bpy.context.collection.objects.link(made)
    return sharp(finish(made, look), 40)


def sharp(made, degrees):
    made.data.use_auto_smooth = True
    made.data.auto_smooth_angle = math.radians(degrees)
    return made


def body(wood, metal):
    dark = material(0x120A06, 0.8)
    parts = [
        block((WIDE, DEEP, HIGH), (0, 0, 0), wood, 0.05),
        block((WIDE - 0.22, DEEP - 0.22, 0.06), (0, 0, HIGH / 2 + 0.005), dark, 0.01),
    ]
    parts += [block((0.17, DEEP + 0.07, HIGH + 0.05), (x, 0, 0), metal, 0.03) for x in (-0.62, 0.62)]
    for z in (-HIGH / 2 + 0.05, HIGH / 2 - 0.05):
        parts.append(block((WIDE + 0.06, DEEP + 0.06, 0.11), (0, 0, z), metal, 0.03))
    for x in (-1, 1):
        for y in (-1, 1):
            at = (x * (WIDE / 2 - 0.05), y * (DEEP / 2 - 0.05), 0)
            parts.append(block((0.17, 0.17, HIGH + 0.06), at, metal, 0.03))
    return parts


def lid(wood, metal, gold):
    parts = [barrel(DEEP / 2, WIDE, 0, wood)]
    parts += [barrel(DEEP / 2 + 0.035, 0.17, x, metal) for x in (-0.62, 0.62)]
    parts += [barrel(DEEP / 2 + 0.035, 0.12, x, metal) for x in (-WIDE / 2 + 0.04, WIDE / 2 - 0.04)]
    parts += [block((WIDE + 0.06, 0.08, 0.13), (0, y, 0.06), metal, 0.02) for y in (-DEEP / 2, DEEP / 2)]
    parts.append(block((0.34, 0.10, 0.30), (0, -DEEP / 2 - 0.05, -0.02), gold, 0.04))
    parts.append(blob((0, -DEEP / 2 - 0.11, 0), (0.07, 0.04, 0.07), material(0x120A06, 0.8)))
    bpy.context.view_layer.update()
    hinge = Vector((0, DEEP / 2, HIGH / 2 + 0.02))
    opened = Matrix.Translation(hinge) @ Matrix.Rotation(math.radians(-40), 4, "X")
    for part in parts:
        part.matrix_world = opened @ Matrix.Translation(Vector((0, -DEEP / 2, 0))) @ part.matrix_world
    return parts


def coin(at, tilt, gold, radius=0.155):
    bpy.ops.mesh.primitive_cylinder_add(
        vertices=40, radius=radius, depth=0.045, location=at, rotation=(*tilt, random.random() * 3)
    )
    made = sharp(finish(bpy.context.object, gold), 34)
    edge = made.modifiers.new("edge", "BEVEL")
    edge.width, edge.segments = 0.012, 2
    return made


def treasure(gold, count, colors):
    random.seed(3)
    parts = []
    for _ in range(120):
        x, y = random.uniform(-0.76, 0.76), random.uniform(-0.50, 0.30)
        heap = 0.27 * (1 - (x / 0.98) ** 2) * (1 - ((y + 0.05) / 0.80) ** 2) * random.uniform(0.35, 1.1)
        tilt = (random.uniform(-0.7, 0.5), random.uniform(-0.5, 0.5))
        parts.append(coin((x, y, HIGH / 2 + 0.03 + heap), tilt, gold))
    for _ in range(count):
        x, y = random.uniform(-0.62, 0.62), random.uniform(-0.50, 0)
        at = (x, y, HIGH / 2 + 0.30 * (1 - (x / 0.95) ** 2) + 0.16)
        bpy.ops.mesh.primitive_ico_sphere_add(subdivisions=1, radius=0.12, location=at)
        bpy.context.object.data.materials.append(material(random.choice(colors), 0.05, coat=1))
        parts.append(bpy.context.object)
    for x, y in ((-1.12, -0.72), (-0.82, -0.98), (0.98, -0.86), (1.22, -0.52), (0.62, -1.04)):  # on the ground
        parts.append(coin((x, y, -HIGH / 2 + 0.02), (0, 0), gold, 0.17))
    return parts


def chest(name):
    color, fittings, glow, gems, gem_colors = CHESTS[name]
    stage(660, 640, 3.15, 0.30, SAMPLES, SKY, tilt=20)
    lamp((-3.2, -5.0, 4.6), 2.4, 430, 0xFFE9CC)
    lamp((0.5, -6.0, 1.0), 3.0, 170, 0xFFF0DC)
    lamp((4.4, -3.4, 1.4), 3.0, 150, 0xD6E4FF)
    lamp((2.4, 4.0, 3.6), 2.2, 340, 0xFFE0B0)
    wood, metal, gold = material(color, 0.30, coat=1), material(fittings, 0.17, metal=1), material(GOLD, 0.16, metal=1)
    parts = body(wood, metal) + lid(wood, metal, gold) + treasure(gold, gems, gem_colors)
    bpy.ops.object.light_add(type="POINT", location=(0, -0.1, HIGH / 2 + 0.62))
    light = bpy.context.object
    light.data.energy, light.data.color, light.data.shadow_soft_size = 26, linear(glow)[:3], 0.2
    bpy.context.view_layer.update()
    for part in parts + [light]:
        part.matrix_world = Matrix.Rotation(math.radians(-24), 4, "Z") @ part.matrix_world
    picture = shot()
    save(picture.crop(picture.getchannel("A").getbbox()), "MysteryBoxes/" + name)


for wanted in (sys.argv[sys.argv.index("--") + 1 :] if "--" in sys.argv else []) or CHESTS:
    chest(wanted)
