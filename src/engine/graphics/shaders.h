#pragma once

#include "engine/core/math.h"

#include <span>
#include <string_view>

namespace engine {

// A value that a material may set. Textures start as plain white.
struct ShaderValue {
    std::string_view name;
    bool isTexture = false;
    Vec4 initial{0, 0, 0, 0};
};

// A shader by all names under which materials ask for it.
struct ShaderSource {
    std::span<const std::string_view> names;
    std::string_view vertex, fragment; // empty vertex: the common one
    std::span<const ShaderValue> values;
    bool shades = false; // what lies below is multiplied by twice the colour: grey leaves it as it is
};
std::span<const ShaderSource> AllShaders();
void AddShader(const ShaderSource& shader); // of static storage; before anything asks for it

struct Program;
Program BuildProgram(const ShaderSource& source);

// What stands before every shader, and before every vertex part; and the vertex part of those that bring none.
extern const std::string_view ShaderHead, VertexInputs, CommonVertex;

} // namespace engine
