#pragma once

#include "engine/graphics/material.h"
#include "match/core/match_types.h"

// What the older balls are made of, built once and shared.
namespace balls {

Ref<engine::Mesh> Sphere(int rings, int columns); // a unit across, with the wrap around the y axis
Ref<engine::Mesh> Disc();                         // the white patch with a ball's number, towards the viewer
Ref<Texture> PlainWrap(const PrototypeBall& ball, int level); // its colour, or a band of it on white
Ref<Texture> CleanWhite();

} // namespace balls
