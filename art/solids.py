"""Simple solids, materials, light and camera for small renders of things and people. Runs inside Blender."""

import math
import os
import tempfile

import bpy
from mathutils import Vector
from PIL import Image


def linear(value):
    channels = ((value >> shift & 255) / 255 for shift in (16, 8, 0))
    return (*(v / 12.92 if v < 0.04045 else ((v + 0.055) / 1.055) ** 2.4 for v in channels), 1)


def material(color, rough=0.5, metal=0.0, coat=0.0, sheen=0.0):
    made = bpy.data.materials.new("m")
    made.use_nodes = True
    shader = made.node_tree.nodes["Principled BSDF"].inputs
    shader["Base Color"].default_value = linear(color)
    shader["Roughness"].default_value = rough
    shader["Metallic"].default_value = metal
    shader["Clearcoat"].default_value = coat
    shader["Sheen"].default_value = sheen
    return made


def finish(made, look):
    made.data.materials.clear()
    made.data.materials.append(look)
    for face in made.data.polygons:
        face.use_smooth = True
    return made


def blob(at, size, look, turn=(0, 0, 0)):
    bpy.ops.mesh.primitive_uv_sphere_add(
        segments=48, ring_count=24, location=at, rotation=[math.radians(v) for v in turn]
    )
    made = bpy.context.object
    made.scale = size if isinstance(size, tuple) else (size,) * 3
    return finish(made, look)


def merged(parts, look, grain=0.035, smooth=10):
    """Ellipsoids grown into one body: each part is place, radii and turn."""
    bpy.ops.object.select_all(action="DESELECT")
    made = [blob(part[0], part[1], look, part[2] if len(part) > 2 else (0, 0, 0)) for part in parts]
    for each in made:
        each.select_set(True)
    bpy.context.view_layer.objects.active = made[0]
    bpy.ops.object.join()
    whole = bpy.context.object
    bpy.ops.object.transform_apply(location=True, rotation=True, scale=True)
    remesh = whole.modifiers.new("grow", "REMESH")
    remesh.mode, remesh.voxel_size, remesh.use_smooth_shade = "VOXEL", grain, True
    soften = whole.modifiers.new("soften", "SMOOTH")
    soften.iterations, soften.factor = smooth, 0.5
    return whole


def bent(points, radius, look, taper=True):
    """A round stroke through the points: brows, mouth, rims."""
    curve = bpy.data.curves.new("c", "CURVE")
    curve.dimensions, curve.bevel_depth, curve.bevel_resolution, curve.use_fill_caps = "3D", radius, 6, True
    line = curve.splines.new("NURBS")
    line.points.add(len(points) - 1)
    for i, (point, place) in enumerate(zip(line.points, points)):
        point.co = (*place, 1)
        point.radius = 0.45 if taper and i in (0, len(points) - 1) else 1
    line.use_endpoint_u, line.order_u = True, 3
    made = bpy.data.objects.new("c", curve)
    made.data.materials.append(look)
    bpy.context.collection.objects.link(made)
    return made


def turned(profile, look, at=(0, 0, 0), steps=72):
    """What a lathe makes of a line of (radius, height)."""
    points = [
        (r * math.cos(2 * math.pi * i / steps), r * math.sin(2 * math.pi * i / steps), z)
        for r, z in profile
        for i in range(steps)
    ]
    faces = [
        (row * steps + i, row * steps + (i + 1) % steps, (row + 1) * steps + (i + 1) % steps, (row + 1) * steps + i)
        for row in range(len(profile) - 1)
        for i in range(steps)
    ]
    mesh = bpy.data.meshes.new("t")
    mesh.from_pydata(points, [], faces)
    made = bpy.data.objects.new("t", mesh)
    made.location = at
    bpy.context.collection.objects.link(made)
    finish(made, look)
    mesh.use_auto_smooth, mesh.auto_smooth_angle = True, math.radians(40)
    return made


def block(size, at, look, round_by=0.02):
    bpy.ops.mesh.primitive_cube_add(size=1, location=at)
    made = bpy.context.object
    made.scale = size
    bpy.ops.object.transform_apply(scale=True)
    finish(made, look)
    edge = made.modifiers.new("edge", "BEVEL")
    edge.width, edge.segments = round_by, 3
    made.data.use_auto_smooth = True
    return made


def lamp(at, size, power, color, target=(0, 0, 0.2)):
    bpy.ops.object.light_add(type="AREA", location=at)
    light = bpy.context.object
    light.data.size, light.data.energy, light.data.color = size, power, linear(color)[:3]
    light.rotation_euler = (Vector(target) - Vector(at)).to_track_quat("-Z", "Y").to_euler()


def stage(width, height, tall, middle, samples, sky=((0, 0xB4B8C6, 0.6),), tilt=2.4):
    """An empty scene with a camera that sees `tall` units. The sky, from below to above, is what metal mirrors: stops are
    (place, colour, strength)."""
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene = bpy.context.scene
    scene.render.engine = "CYCLES"
    scene.cycles.samples, scene.cycles.use_denoising = samples, False
    scene.cycles.max_bounces, scene.cycles.sample_clamp_indirect = 5, 3
    scene.render.threads_mode, scene.render.threads = "FIXED", 2
    scene.render.film_transparent = True
    scene.render.resolution_x, scene.render.resolution_y = width, height
    scene.view_settings.view_transform = "Standard"
    scene.world = bpy.data.worlds.new("w")
    scene.world.use_nodes = True
    nodes, links = scene.world.node_tree.nodes, scene.world.node_tree.links
    ramp = nodes.new("ShaderNodeValToRGB")
    while len(ramp.color_ramp.elements) < len(sky):
        ramp.color_ramp.elements.new(0.5)
    while len(ramp.color_ramp.elements) > len(sky):
        ramp.color_ramp.elements.remove(ramp.color_ramp.elements[-1])
    for element, (place, color, strength) in zip(ramp.color_ramp.elements, sky):
        element.position = place
        element.color = (*(v * strength for v in linear(color)[:3]), 1)
    coordinates, split, shift = (
        nodes.new("ShaderNodeTexCoord"),
        nodes.new("ShaderNodeSeparateXYZ"),
        nodes.new("ShaderNodeMapRange"),
    )
    shift.inputs["From Min"].default_value = -1
    links.new(coordinates.outputs["Generated"], split.inputs[0])
    links.new(split.outputs["Z"], shift.inputs["Value"])
    links.new(shift.outputs["Result"], ramp.inputs[0])
    links.new(ramp.outputs[0], nodes["Background"].inputs[0])
    distance = 14
    angle = math.radians(tilt)
    bpy.ops.object.camera_add(
        location=(0, -distance * math.cos(angle), middle + distance * math.sin(angle)),
        rotation=(math.pi / 2 - angle, 0, 0),
    )
    camera = bpy.context.object
    camera.data.type, camera.data.ortho_scale = "ORTHO", tall * max(1, width / height)
    scene.camera = camera


def portrait_light():
    lamp((-3.2, -5.0, 4.4), 2.6, 400, 0xFFE9CC)
    lamp((4.2, -3.6, 1.2), 3.2, 150, 0xD6E4FF)
    lamp((2.6, 4.0, 3.4), 2.2, 300, 0xFFE0B0)


def shot():
    """The scene as a PIL image."""
    with tempfile.TemporaryDirectory() as folder:
        bpy.context.scene.render.filepath = os.path.join(folder, "shot.png")
        bpy.ops.render.render(write_still=True)
        return Image.open(bpy.context.scene.render.filepath).convert("RGBA").copy()
