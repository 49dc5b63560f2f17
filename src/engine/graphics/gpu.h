#pragma once

#include "engine/graphics/material.h"
#include "engine/graphics/texture.h"

#include <GLES3/gl3.h>

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A compiled shader and where its values go. Every shader gets the view, the object's place, the time and a tint.
struct Program {
    struct Value {
        std::string name;
        GLint location = -1;
        bool isTexture = false;
        int unit = 0;
    };
    GLuint name = 0;
    GLint view = -1, place = -1, time = -1;
    bool shades = false;
    std::vector<Value> values; // in the order of every material that uses it
};

// The card's side of textures, meshes and programs. Colours are multiplied by their alpha on the way in, so that
// soft edges never darken and off-screen pictures can be drawn again like any other.
class Gpu {
public:
    static bool IsOpen();
    static void Open(); // with a current GL context
    static void Close();
    static void Blend(); // as all is drawn: over what is there

    static void Bind(Texture& texture, int unit);
    static void Fill(Texture& texture, size_t& bytesLeft); // with as many rows as that reaches for
    static void MakeRoom(Texture& texture);                // for what is drawn there, without pixels of its own
    static bool IsOnCard(const Texture& texture);
    static std::vector<Color32>& PixelsOf(const Texture& texture);
    static void FreePixels(Texture& texture); // the card has them, or they can be had again
    static const Program* Find(std::string_view shader);
    static void UseMesh(Mesh& mesh); // binds its vertices; draw with `DrawMesh`
    static void DrawMesh(Mesh& mesh);
    static void Release(Texture& texture);
    static void Release(Mesh& mesh);

    static inline bool draws = true; // off for measurements: all is prepared and nothing drawn
    static inline int shown = 0;     // pictures, for measurements
    static inline double copied = 0; // pixels, likewise
};

} // namespace engine
