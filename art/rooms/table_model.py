"""The table of a venue as a solid: its top is the very height field and colours that the match shows from above."""

import math

import bpy
import numpy as np
from mathutils import Matrix, Vector

import kit
import shape
from surface import Surface
from venues import VENUES, seed

HIGH = 0.80  # of the cloth over the floor


def _top(name, surface, metre):
    """Mesh of the top, one point for each source pixel; what lies outside the wood is left out."""
    rows, columns = shape.HEIGHT, shape.WIDTH
    every = slice(None, None, surface.scale)
    holes = surface.is_hole[every, every]
    height = np.where(holes, -26, surface.height[every, every])
    keep = surface.outer[every, every] < 0.4
    t = surface.table
    x = (np.arange(columns) + 0.5 - (t["left"] + t["right"]) / 2) * metre
    y = ((t["top"] + t["bottom"]) / 2 - np.arange(rows) - 0.5) * metre
    points = np.stack(
        [np.broadcast_to(x, (rows, columns)), np.broadcast_to(y[:, None], (rows, columns)), height * metre], -1
    )
    number = np.arange(rows * columns).reshape(rows, columns)
    quads = np.stack([number[1:, :-1], number[1:, 1:], number[:-1, 1:], number[:-1, :-1]], -1)
    quads = quads[keep[1:, :-1] & keep[1:, 1:] & keep[:-1, 1:] & keep[:-1, :-1]]
    used, quads = np.unique(quads, return_inverse=True)
    quads = quads.reshape(-1, 4)
    mesh = bpy.data.meshes.new("top")
    mesh.vertices.add(len(used))
    mesh.vertices.foreach_set("co", points.reshape(-1, 3)[used].astype(np.float32).ravel())
    mesh.loops.add(quads.size)
    mesh.loops.foreach_set("vertex_index", quads.ravel())
    mesh.polygons.add(quads.size // 4)
    mesh.polygons.foreach_set("loop_start", np.arange(0, quads.size, 4))
    mesh.polygons.foreach_set("loop_total", np.full(quads.size // 4, 4))
    uv = mesh.uv_layers.new()
    flat = np.stack([(used % columns + 0.5) / columns, 1 - (used // columns + 0.5) / rows], -1)
    flat = flat[quads]
    hole = holes.ravel()[used]
    inside = hole[quads].any(1)  # the holes' walls are as dark as their ground, not cloth pulled down
    first = np.argmax(hole[quads[inside]], 1)
    flat[inside] = flat[inside, first][:, None]
    uv.data.foreach_set("uv", flat.astype(np.float32).ravel())
    mesh.update()
    return mesh


def _paint(surface):
    material, nodes, links, body = kit._new("table top")
    colours = nodes.new("ShaderNodeTexImage")
    # Close lamps lift the cloth, so it starts darker; at the holes it bends down into the dark.
    felt = 0.5 * (1 - 0.8 * np.exp(-np.clip(surface.rim, 0, None) / 4))
    shade = np.where(surface.is_bed | surface.is_cushion, felt, 1.0)[..., None]
    colours.image = kit.picture("table colours", surface.colour * shade)
    gloss = np.zeros(surface.size + (3,), np.float32)
    gloss[...] = (0.95, 0, 0)
    gloss[surface.is_wood] = (0.32, 0.9, 0)
    gloss[surface.is_collar] = (0.45, 0.1, 0)
    gloss[surface.is_metal] = (0.25, 0, 1)
    finish = nodes.new("ShaderNodeTexImage")
    finish.image = kit.picture("table gloss", gloss)
    split = nodes.new("ShaderNodeSeparateRGB")
    links.new(colours.outputs["Color"], body.inputs["Base Color"])
    links.new(finish.outputs["Color"], split.inputs["Image"])
    links.new(split.outputs["R"], body.inputs["Roughness"])
    links.new(split.outputs["G"], body.inputs["Clearcoat"])
    links.new(split.outputs["B"], body.inputs["Metallic"])
    body.inputs["Specular"].default_value = 0.12
    body.inputs["Clearcoat Roughness"].default_value = 0.10
    return material


def turned_leg(place, material, foot):
    kit.turned(
        [
            (0.045, 0),
            (0.06, 0.02),
            (0.06, 0.06),
            (0.04, 0.10),
            (0.05, 0.16),
            (0.085, 0.30),
            (0.09, 0.38),
            (0.06, 0.47),
            (0.05, 0.49),
            (0.075, 0.51),
            (0.075, 0.60),
        ],
        place,
        material,
    )


def square_leg(place, material, foot):
    kit.box((0.16, 0.16, 0.60), Vector(place) + Vector((0, 0, 0.30)), material, 0.012)
    kit.box((0.18, 0.18, 0.05), Vector(place) + Vector((0, 0, 0.025)), foot, 0.006)


def steel_leg(place, material, foot):
    kit.box((0.07, 0.24, 0.60), Vector(place) + Vector((0, 0, 0.30)), foot, 0.008)


LEGS = dict(turned=turned_leg, square=square_leg, steel=steel_leg)


def table(name, place, turn, length, leg="turned", colours=(), cue=True):
    """The playing length in metres lies along y before turning. Returns the middle of the cloth and its frame."""
    look = VENUES[name]
    surface = Surface(shape.load(name), look, 2, seed(name))
    t = surface.table
    metre = length / (t["right"] - t["left"])
    spin = Matrix.Translation(Vector((*place, HIGH))) @ Matrix.Rotation(turn + math.pi / 2, 4, "Z")
    before = set(bpy.data.objects)

    kit.add(_top(name, surface, metre), _paint(surface), smooth=True)
    half_x = ((t["right"] - t["left"]) / 2 + surface.margin) * metre
    half_y = ((t["bottom"] - t["top"]) / 2 + surface.margin) * metre
    rise = (1.34 * surface.ball + 9) * metre
    timber = kit.wood(*look["wood"], rough=0.3, coat=0.6, size=1.1)
    upright = kit.wood(*look["wood"], rough=0.3, coat=0.6, upright=True, size=1.1)
    foot = kit.brass(colour=look["metal"])
    # Below the top's edge: a rounded band, the apron set back under it, and a bead at its foot.
    band = [
        (0.010, 0.0),
        (0.002, -0.012),
        (0.0, -0.03),
        (0.004, -0.046),
        (0.022, -0.056),
        (0.034, -0.060),
        (0.036, -0.070),
        (0.036, -0.200),
        (0.028, -0.204),
        (0.022, -0.212),
        (0.022, -0.220),
        (0.030, -0.228),
        (0.09, -0.230),
        (0.4, -0.230),
    ]
    kit.moulding(half_x, half_y, (24 + 0.6 * surface.ball) * metre, band, (0, 0, rise - 0.006), timber)
    for sx in (-1, 1):
        for sy in (-1, 1):
            LEGS[leg]((sx * (half_x - 0.22), sy * (half_y - 0.2), -HIGH), upright, foot)
    _balls(surface, metre, colours)
    if cue:
        _cue(half_x, half_y, rise)
    for item in set(bpy.data.objects) - before:
        item.matrix_world = spin @ item.matrix_world
    return spin


def _balls(surface, metre, colours):
    """A rack at the foot spot, and the cue ball before it."""
    t, r = surface.table, surface.ball * metre
    middle = (t["left"] + t["right"]) / 2
    foot = (t["footSpot"][0] if "footSpot" in t else t["spots"]["pink"][0] + 22) - middle
    gloss = lambda colour: kit.plain(colour, 0.09, coat=1.0)
    deal = iter(colours)
    for row in range(5):
        for k in range(row + 1):
            colour = next(deal, None)
            if colour:
                kit.ball((foot * metre + row * r * 1.74, (2 * k - row) * r * 1.01, r), r, gloss(colour))
    if "spots" in t:
        paint = dict(
            yellow="#F4C81E", green="#0A4F30", brown="#6E3B1C", blue="#1F57C8", pink="#EE8FA8", black="#17191D"
        )
        up = (t["top"] + t["bottom"]) / 2
        for name, (x, y) in t["spots"].items():
            kit.ball(((x - middle) * metre, (up - y) * metre, r), r, gloss(paint[name]))
    kit.ball((-0.27 * (t["right"] - t["left"]) * metre, 0.08, r), r, gloss("#F6F1E4"))


def _cue(half_x, half_y, rise):
    """Laid across a corner, its butt over the edge."""
    start, end = Vector((-half_x + 0.42, -half_y - 0.05, rise + 0.026)), Vector(
        (-half_x + 1.62, -half_y + 0.32, rise + 0.012)
    )
    butt = start + (end - start) * 0.36
    kit.rod(start, butt, 0.0145, kit.plain("#3A120C", 0.2, coat=1), 0.012)
    kit.rod(butt, end, 0.012, kit.plain("#D9A968", 0.3, coat=0.6), 0.0062)
