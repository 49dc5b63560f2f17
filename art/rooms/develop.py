"""Renders the scene and develops it: smooths the grain that few samples leave, then exposure, glow and curve."""

import os
import tempfile

import bpy
import numpy as np

import kit  # noqa: F401  (opens the way to the tables' modules)
from fields import blur, step, to_srgb
from PIL import Image

PASSES = dict(Image="Image", Colour="DiffCol", Gloss="GlossCol", Normal="Normal", Depth="Depth")


def _passes(folder):
    scene = bpy.context.scene
    layer = scene.view_layers[0]
    layer.use_pass_diffuse_color = layer.use_pass_glossy_color = layer.use_pass_normal = layer.use_pass_z = True
    scene.use_nodes = True
    nodes, links = scene.node_tree.nodes, scene.node_tree.links
    nodes.clear()
    source = nodes.new("CompositorNodeRLayers")
    sink = nodes.new("CompositorNodeOutputFile")
    sink.base_path = folder
    sink.format.file_format, sink.format.color_depth = "OPEN_EXR", "32"
    sink.file_slots.clear()
    for name, socket in PASSES.items():
        sink.file_slots.new(name)
        links.new(source.outputs[socket], sink.inputs[name])
    bpy.ops.render.render()
    found = {}
    for name in PASSES:
        image = bpy.data.images.load(os.path.join(folder, f"{name}{scene.frame_current:04d}.exr"))
        image.colorspace_settings.name = "Non-Color"
        width, height = image.size
        pixels = np.empty(width * height * 4, np.float32)
        image.pixels.foreach_get(pixels)
        found[name] = pixels.reshape(height, width, 4)[::-1, :, :3].copy()
    return found


def smooth(found, reach=4, strength=1.0):
    """Averages each pixel with neighbours of like colour, normal, depth and brightness. The surfaces' own colours are
    divided out before and put back after, so that grain and print stay sharp."""
    colour = np.clip(found["Colour"] + found["Gloss"] * 0.35, 0.10, None)
    light = found["Image"] / colour
    # Single bright grains would outlive any average of like neighbours.
    grey = light.mean(-1)
    around = np.median(np.stack([np.roll(grey, (dy, dx), (0, 1)) for dy in (-1, 0, 1) for dx in (-1, 0, 1)]), 0)
    light *= np.minimum(1, (2.2 * around + 0.02) / np.maximum(grey, 1e-5))[..., None]
    bright = np.log(light.mean(-1) + 0.03)  # keeps window bars apart from the sky; grain differs by far less
    guide = np.log1p(blur(light.mean(-1), 1.6) * 6)
    normal, depth, own = found["Normal"], found["Depth"][..., 0], found["Colour"]
    total, weights = np.zeros_like(light), np.zeros(light.shape[:2] + (1,), np.float32)
    for dy in range(-reach, reach + 1):
        for dx in range(-reach, reach + 1):
            move = lambda a: np.roll(a, (dy, dx), (0, 1))
            unlike = ((normal - move(normal)) ** 2).sum(-1) * 14 + ((own - move(own)) ** 2).sum(-1) * 30
            unlike += (np.abs(depth - move(depth)) / (0.02 * depth + 1e-3)) ** 2 * 0.15
            unlike += np.clip(np.abs(bright - move(bright)) - 0.9, 0, None) ** 2 * 1.5
            unlike += (guide - move(guide)) ** 2 * 26 / strength + (dx * dx + dy * dy) / (reach * reach * 0.9)
            w = np.exp(-unlike)[..., None]
            total += w * move(light)
            weights += w
    return total / weights * colour


def develop(picture, exposure):
    height, width = picture.shape[:2]
    picture = picture * exposure
    bright = np.clip(picture - 1.0, 0, 6)
    for share, reach in ((0.10, 0.006), (0.05, 0.03)):
        picture = picture + share * np.stack([blur(bright[..., c], reach * height) for c in range(3)], -1)
    grey = picture @ np.array([0.21, 0.72, 0.07], np.float32)
    picture = np.clip(grey[..., None] + 0.97 * (picture - grey[..., None]), 0, None)
    y, x = np.linspace(-1, 1, height)[:, None], np.linspace(-1, 1, width)[None, :]
    picture = picture * (1 - 0.34 * step(0.75, 1.4, np.hypot(x, y)))[..., None]
    toe = picture * picture / (picture + 0.022)  # deep shadows settle
    return 1 - np.exp(-toe * 1.15 - 0.25 * toe * toe)  # and lights roll off softly


def render(path, exposure):
    with tempfile.TemporaryDirectory() as folder:
        found = _passes(folder)
    out = to_srgb(develop(smooth(found), exposure))
    os.makedirs(os.path.dirname(path), exist_ok=True)
    pixels = (np.clip(out, 0, 1) * 255 + 0.5).astype(np.uint8)
    Image.fromarray(pixels).save(path + ".jpg", quality=92, subsampling=0)
