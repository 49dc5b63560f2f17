"""Solids, materials and lights for the rooms, in metres. Runs inside Blender."""

import math
import os
import sys

import bmesh
import bpy
import numpy as np
from mathutils import Matrix, Vector

sys.path.insert(0, os.path.join(os.path.dirname(os.path.abspath(__file__)), "../tables"))
from fields import linear  # noqa: E402
from wood import board  # noqa: E402

_materials = {}


def picture(name, pixels):
    """An image from an array, top row first; taken as it stands, without any colour curve."""
    height, width = pixels.shape[:2]
    image = bpy.data.images.new(name, width, height, float_buffer=True)
    image.colorspace_settings.name = "Non-Color"
    rgba = np.ones((height, width, 4), np.float32)
    rgba[..., :3] = pixels if pixels.ndim == 3 else pixels[..., None]
    image.pixels.foreach_set(rgba[::-1].ravel())
    image.pack()
    return image


def _new(name):
    material = bpy.data.materials.new(name)
    material.use_nodes = True
    return material, material.node_tree.nodes, material.node_tree.links, material.node_tree.nodes["Principled BSDF"]


def plain(colour, rough=0.5, metal=0.0, coat=0.0, glow=0.0, clear=0.0):
    key = ("plain", colour, rough, metal, coat, glow, clear)
    if key not in _materials:
        material, _, _, body = _new(str(key))
        rgba = (*linear(colour), 1)
        body.inputs["Base Color"].default_value = rgba
        body.inputs["Roughness"].default_value = rough
        body.inputs["Metallic"].default_value = metal
        body.inputs["Clearcoat"].default_value = coat
        body.inputs["Clearcoat Roughness"].default_value = 0.06
        body.inputs["Emission"].default_value = rgba
        body.inputs["Emission Strength"].default_value = glow
        body.inputs["Transmission"].default_value = clear
        _materials[key] = material
    return _materials[key]


def brass(rough=0.24, colour="#C9973B"):
    return plain(colour, rough, metal=1.0)


def _at(nodes, links, scale, turn=(0, 0, 0)):
    place = nodes.new("ShaderNodeTexCoord")
    mapping = nodes.new("ShaderNodeMapping")
    mapping.inputs["Scale"].default_value = (scale,) * 3 if np.isscalar(scale) else scale
    mapping.inputs["Rotation"].default_value = turn
    links.new(place.outputs["Object"], mapping.inputs["Vector"])
    return mapping.outputs["Vector"]


def _grain():
    if "grain" not in bpy.data.images:
        tone, pores = board(1600, 500, 1, 31, ring=11, slant=0.03)
        picture("grain", np.clip(0.5 + 0.3 * tone - 0.25 * pores, 0, 1))
    return bpy.data.images["grain"]


def wood(dark, light, rough=0.32, coat=0.4, upright=False, size=1.4):
    """Boards of one wood; the grain runs along x, or upwards."""
    key = ("wood", dark, light, rough, coat, upright, size)
    if key not in _materials:
        material, nodes, links, body = _new(str(key))
        image = nodes.new("ShaderNodeTexImage")
        image.image, image.projection, image.projection_blend = _grain(), "BOX", 0.1
        turn = (0, math.pi / 2, 0) if upright else (0, 0, 0)
        links.new(
            _at(
                nodes,
                links,
                (1 / size, 3.2 / size, 3.2 / size) if not upright else (3.2 / size, 3.2 / size, 1 / size),
                turn,
            ),
            image.inputs["Vector"],
        )
        ramp = nodes.new("ShaderNodeValToRGB")
        ramp.color_ramp.elements[0].position, ramp.color_ramp.elements[0].color = 0.12, (*linear(dark), 1)
        ramp.color_ramp.elements[1].position, ramp.color_ramp.elements[1].color = 0.9, (*linear(light), 1)
        links.new(image.outputs["Color"], ramp.inputs["Fac"])
        links.new(ramp.outputs["Color"], body.inputs["Base Color"])
        body.inputs["Roughness"].default_value = rough
        body.inputs["Clearcoat"].default_value = coat
        body.inputs["Clearcoat Roughness"].default_value = 0.15
        _materials[key] = material
    return _materials[key]


def brick(colour, dark, mortar="#3A322C"):
    key = ("brick", colour, dark, mortar)
    if key not in _materials:
        material, nodes, links, body = _new(str(key))
        flat = _at(nodes, links, 1, (math.pi / 2, 0, 0))
        bend = nodes.new("ShaderNodeTexNoise")
        bend.inputs["Scale"].default_value = 5
        links.new(flat, bend.inputs["Vector"])
        shifted = nodes.new("ShaderNodeMixRGB")
        shifted.inputs["Fac"].default_value = 0.016
        links.new(flat, shifted.inputs["Color1"])
        links.new(bend.outputs["Color"], shifted.inputs["Color2"])
        stones = nodes.new("ShaderNodeTexBrick")
        for name, value in (
            ("Scale", 1.0),
            ("Brick Width", 0.23),
            ("Row Height", 0.078),
            ("Mortar Size", 0.007),
            ("Mortar Smooth", 0.4),
        ):
            stones.inputs[name].default_value = value
        stones.inputs["Color1"].default_value = (*linear(colour), 1)
        stones.inputs["Color2"].default_value = (*linear(dark), 1)
        stones.inputs["Mortar"].default_value = (*linear(mortar), 1)
        links.new(shifted.outputs["Color"], stones.inputs["Vector"])
        rough = nodes.new("ShaderNodeTexNoise")
        rough.inputs["Scale"].default_value = 38
        links.new(flat, rough.inputs["Vector"])
        shade = nodes.new("ShaderNodeMixRGB")
        shade.blend_type = "OVERLAY"
        shade.inputs["Fac"].default_value = 0.7
        links.new(stones.outputs["Color"], shade.inputs["Color1"])
        links.new(rough.outputs["Fac"], shade.inputs["Color2"])
        links.new(shade.outputs["Color"], body.inputs["Base Color"])
        height = nodes.new("ShaderNodeMath")
        height.operation = "MULTIPLY_ADD"
        height.inputs[1].default_value = -0.7
        links.new(stones.outputs["Fac"], height.inputs[0])
        links.new(rough.outputs["Fac"], height.inputs[2])
        bump = nodes.new("ShaderNodeBump")
        bump.inputs["Distance"].default_value = 0.012
        links.new(height.outputs["Value"], bump.inputs["Height"])
        links.new(bump.outputs["Normal"], body.inputs["Normal"])
        body.inputs["Roughness"].default_value = 0.85
        _materials[key] = material
    return _materials[key]


def floor(pixels, metres, rough=0.3, coat=0.0, uneven=0.1):
    """A floor from a flat picture, repeated as its own mirror image."""
    material, nodes, links, body = _new("floor")
    image = nodes.new("ShaderNodeTexImage")
    image.image, image.extension = picture("floor", pixels), "REPEAT"
    vector = _at(nodes, links, (1 / metres, 1 / metres * pixels.shape[1] / pixels.shape[0], 1))
    fold = nodes.new("ShaderNodeVectorMath")
    fold.operation = "WRAP"
    mirror = nodes.new("ShaderNodeVectorMath")
    mirror.operation = "ABSOLUTE"
    fold.inputs[1].default_value, fold.inputs[2].default_value = (1, 1, 1), (-1, -1, -1)
    links.new(vector, fold.inputs[0])
    links.new(fold.outputs["Vector"], mirror.inputs[0])
    links.new(mirror.outputs["Vector"], image.inputs["Vector"])
    links.new(image.outputs["Color"], body.inputs["Base Color"])
    patches = nodes.new("ShaderNodeTexNoise")
    patches.inputs["Scale"].default_value = 2.2
    links.new(_at(nodes, links, 1), patches.inputs["Vector"])
    sheen = nodes.new("ShaderNodeMath")
    sheen.operation = "MULTIPLY_ADD"
    sheen.inputs[1].default_value, sheen.inputs[2].default_value = 2 * uneven, rough - uneven
    links.new(patches.outputs["Fac"], sheen.inputs[0])
    links.new(sheen.outputs["Value"], body.inputs["Roughness"])
    body.inputs["Clearcoat"].default_value = coat
    body.inputs["Clearcoat Roughness"].default_value = 0.2
    return material


def view(name, pixels, wide, high, glow):
    """A picture that shines by itself, for an upright pane of the given size about its own middle."""
    key = ("view", name, wide, high, glow)
    if key not in _materials:
        material, nodes, links, body = _new(str(key))
        image = nodes.new("ShaderNodeTexImage")
        image.image, image.extension = bpy.data.images.get(name) or picture(name, pixels), "EXTEND"
        mapping = nodes.new("ShaderNodeMapping")
        mapping.inputs["Rotation"].default_value = (-math.pi / 2, 0, 0)  # x and z of the pane become x and y
        mapping.inputs["Scale"].default_value = (1 / wide, 1, 1 / high)
        mapping.inputs["Location"].default_value = (0.5, 0.5, 0)
        links.new(nodes.new("ShaderNodeTexCoord").outputs["Object"], mapping.inputs["Vector"])
        links.new(mapping.outputs["Vector"], image.inputs["Vector"])
        shine = nodes.new("ShaderNodeEmission")
        shine.inputs["Strength"].default_value = glow
        links.new(image.outputs["Color"], shine.inputs["Color"])
        links.new(shine.outputs["Emission"], nodes["Material Output"].inputs["Surface"])
        _materials[key] = material
    return _materials[key]


def add(mesh, material, place=(0, 0, 0), turn=0.0, smooth=False, name="solid"):
    item = bpy.data.objects.new(name, mesh)
    bpy.context.scene.collection.objects.link(item)
    item.matrix_world = Matrix.Translation(Vector(place)) @ Matrix.Rotation(turn, 4, "Z")
    if material:
        mesh.materials.append(material)
    if smooth:
        mesh.polygons.foreach_set("use_smooth", [True] * len(mesh.polygons))
    return item


def box(size, place, material, round=0.006, turn=0.0):
    """A box by its middle; its edges are rounded, since the light line on them is what makes it look real."""
    mesh, form = bpy.data.meshes.new("box"), bmesh.new()
    bmesh.ops.create_cube(form, size=1, matrix=Matrix.Diagonal((*size, 1)))
    if round > 0:
        bmesh.ops.bevel(form, geom=form.edges, offset=min(round, min(size) * 0.45), segments=2, affect="EDGES")
    form.to_mesh(mesh)
    form.free()
    return add(mesh, material, place, turn)


def turned(profile, place, material, steps=40, tilt=None):
    """A solid turned on a lathe from (radius, height) pairs."""
    points = [
        (r * math.cos(a), r * math.sin(a), z) for r, z in profile for a in np.linspace(0, 2 * math.pi, steps, False)
    ]
    faces = [
        (i * steps + j, i * steps + (j + 1) % steps, (i + 1) * steps + (j + 1) % steps, (i + 1) * steps + j)
        for i in range(len(profile) - 1)
        for j in range(steps)
    ]
    mesh = bpy.data.meshes.new("turned")
    mesh.from_pydata(points, [], faces)
    mesh.use_auto_smooth, mesh.auto_smooth_angle = True, math.radians(40)
    item = add(mesh, material, place, smooth=True)
    if tilt:
        item.matrix_world = item.matrix_world @ Matrix(tilt).to_4x4()
    return item


def moulding(half_x, half_y, radius, profile, place, material, steps=10):
    """A profile of (inset, height) pairs led round a box with round corners."""
    corners = ((1, 1, 0), (-1, 1, 1), (-1, -1, 2), (1, -1, 3))
    ways = [(sx, sy, (quarter + k / steps) * math.pi / 2) for sx, sy, quarter in corners for k in range(steps + 1)]
    points = [
        (
            sx * (half_x - radius) + (radius - inset) * math.cos(a),
            sy * (half_y - radius) + (radius - inset) * math.sin(a),
            z,
        )
        for inset, z in profile
        for sx, sy, a in ways
    ]
    n = len(ways)
    faces = [
        (i * n + j, (i + 1) * n + j, (i + 1) * n + (j + 1) % n, i * n + (j + 1) % n)
        for i in range(len(profile) - 1)
        for j in range(n)
    ]
    mesh = bpy.data.meshes.new("moulding")
    mesh.from_pydata(points, [], faces)
    mesh.use_auto_smooth, mesh.auto_smooth_angle = True, math.radians(35)
    return add(mesh, material, place, smooth=True)


def rod(start, end, radius, material, end_radius=None, steps=20):
    start, end = Vector(start), Vector(end)
    along = end - start
    tilt = along.to_track_quat("Z", "Y").to_matrix()
    last = radius if end_radius is None else end_radius
    return turned([(0, 0), (radius, 0), (last, along.length), (0, along.length)], start, material, steps, tilt)


def ball(place, radius, material):
    mesh, form = bpy.data.meshes.new("ball"), bmesh.new()
    bmesh.ops.create_uvsphere(form, u_segments=32, v_segments=18, radius=radius)
    form.to_mesh(mesh)
    form.free()
    return add(mesh, material, place, smooth=True)


def glowing(item):
    """Seen and mirrored, but no light for others: lamps do that without noise."""
    item.visible_diffuse = False
    item.visible_shadow = False
    return item


def lamp(kind, place, watts, colour, size=0.3, aim=None, angle=142, size_y=None, blend=0.8):
    data = bpy.data.lights.new("lamp", kind)
    data.energy, data.color = watts, linear(colour)
    if kind == "AREA":
        data.shape, data.size, data.size_y = "RECTANGLE", size, size_y or size
    else:
        data.shadow_soft_size = size
    if kind == "SPOT":
        data.spot_size, data.spot_blend = math.radians(angle), blend
    item = bpy.data.objects.new("lamp", data)
    bpy.context.scene.collection.objects.link(item)
    item.location = place
    if aim is not None:
        item.rotation_euler = (Vector(aim) - Vector(place)).to_track_quat("-Z", "Y").to_euler()
    item.visible_glossy = False  # the glowing solids are mirrored instead
    return item
