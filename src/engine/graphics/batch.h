#pragma once

#include "engine/core/math.h"
#include "engine/graphics/material.h"
#include "engine/graphics/texture.h"

#include <array>
#include <functional>
#include <span>
#include <utility>

namespace engine {

struct BatchVertex {
    Vec3 place{0, 0, 0};
    Vec2 uv{0, 0};
    Color32 color{};
};

// Takes triangles in drawing order and sends them to the card in as few calls as possible. Cameras, canvases and
// the immediate-mode GUI all draw through it; only one is open at a time.
class Batch {
public:
    // `view` maps places to clip space: for canvases and GUI, pixels of the screen.
    void Begin(const Mat4& view);
    void End();

    void Quad(const std::array<BatchVertex, 4>& corners, Ref<Texture> texture, const Material* material = nullptr,
              const MaterialValues* overrides = nullptr);
    void Triangles(std::span<const BatchVertex> vertices, std::span<const uint16_t> indices, Ref<Texture> texture,
                   const Material* material = nullptr, const MaterialValues* overrides = nullptr);
    void Draw(Mesh& mesh, const Mat4& place, const Material& material, const MaterialValues* overrides = nullptr);

    // Clips to a quadrilateral in the batch's own places; nested ones cut each other.
    void PushClip(const std::array<Vec2, 4>& corners);
    // Clips to where the one picture drawn by `paint` is more opaque than the threshold.
    void PushShape(const std::function<void(Batch&)>& paint, float threshold);
    void PopClip();

    // Whether all pictures that `paint` draws are there; nothing is drawn.
    bool HasPicturesOf(const std::function<void(Batch&)>& paint);
    // The same number as before when `paint` draws the same; nothing is drawn.
    uint64_t DigestOf(const std::function<void(Batch&)>& paint);
    // Something was left out since the last call, because its picture is on its way.
    bool TakeLacks() { return std::exchange(lacks, false); }

    int Calls() const { return calls; } // of the last frame, for measurements

    static Batch& Shared();
    void ForgetCard(); // its context is gone

private:
    struct Inside;
    Inside& Self();
    void Flush();
    void DrawBuffers();
    int calls = 0;
    void Digest(std::string_view bytes);
    void Digest(const Material& material, const MaterialValues* overrides, Texture* texture);
    bool lacks = false, onlyAsks = false, onlyDigests = false;
    uint64_t digest = 0;
};

} // namespace engine
