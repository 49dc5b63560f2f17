"""Renders the venues at eye level, for the cards of the home:

blender -b --python rooms.py -- cornerPub [--size 512] [--samples 40] [--out folder]"""

import os
import sys

import bpy

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import develop  # noqa: E402
import kit  # noqa: E402
from interiors import INTERIORS  # noqa: E402

FOLDER = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../assets/VRXMobileApkTour16V355052")


def option(words, name, otherwise):
    return type(otherwise)(words[words.index(name) + 1]) if name in words else otherwise


def camera(eye, aim, lens):
    data = bpy.data.cameras.new("camera")
    data.lens, data.sensor_width = lens, 36
    item = bpy.data.objects.new("camera", data)
    bpy.context.scene.collection.objects.link(item)
    item.location = eye
    item.rotation_euler = (kit.Vector(aim) - kit.Vector(eye)).to_track_quat("-Z", "Y").to_euler()
    bpy.context.scene.camera = item


def prepare(size, samples, threads):
    scene = bpy.context.scene
    scene.render.engine = "CYCLES"
    scene.render.resolution_x = scene.render.resolution_y = size
    scene.render.threads_mode, scene.render.threads = "FIXED", threads
    cycles = scene.cycles
    cycles.samples, cycles.use_denoising, cycles.seed = samples, False, 1
    cycles.use_adaptive_sampling = False
    cycles.max_bounces, cycles.diffuse_bounces, cycles.glossy_bounces, cycles.transmission_bounces = 6, 4, 4, 4
    cycles.sample_clamp_indirect = 4
    cycles.caustics_reflective = cycles.caustics_refractive = False
    scene.world = bpy.data.worlds.new("night")
    scene.world.use_nodes = True
    scene.world.node_tree.nodes["Background"].inputs["Color"].default_value = (0.01, 0.012, 0.02, 1)


def main(words):
    venue = words[0]
    size, samples = option(words, "--size", 768), option(words, "--samples", 180)
    folder = option(words, "--out", FOLDER)
    for item in list(bpy.data.objects):
        bpy.data.objects.remove(item)
    prepare(size, samples, option(words, "--threads", 3))
    look = INTERIORS[venue]()
    camera(*look["camera"])
    develop.render(os.path.join(folder, f"{venue}_MenuImage"), look["exposure"])


if __name__ == "__main__":
    main(sys.argv[sys.argv.index("--") + 1 :])
