#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "engine/graphics/texture.h"

#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

struct MaterialValue {
    Vec4 number{0, 0, 0, 0};
    Ref<Texture> texture;
    Vec4 tiling{1, 1, 0, 0}; // scale and offset of the texture
};
struct ShaderValue;
using MaterialValues = std::unordered_map<std::string, MaterialValue>;

// A shader with its values. A value is taken only when the shader has one of that name, so callers may offer the
// names of several shaders. The shaders stand in graphics/shaders.cpp.
class Material final : public Managed {
public:
    static Ref<Material> Create(std::string_view shader); // none when there is no such shader
    static Ref<Material> Copy(const Material& other);
    static void Destroy(Ref<Material> material);

    const std::string& Shader() const { return shader; }
    bool Has(std::string_view name) const;
    void SetFloat(std::string_view name, float value) { SetVector(name, {value, 0, 0, 0}); }
    void SetColor(std::string_view name, const Color& c) { SetVector(name, {c.r, c.g, c.b, c.a}); }
    void SetVector(std::string_view name, Vec4 value);
    void SetTexture(std::string_view name, Ref<Texture> texture, Vec4 tiling = {1, 1, 0, 0});
    float GetFloat(std::string_view name) const;
    Color GetColor(std::string_view name) const;
    Ref<Texture> GetTexture(std::string_view name) const;
    std::span<const MaterialValue> Values() const { return values; } // in the shader's order

    int queue = 3000; // draws later when higher, at equal layer and order

private:
    Material() = default;
    ~Material() override = default;
    const MaterialValue* Find(std::string_view name) const;
    MaterialValue* Find(std::string_view name) { return const_cast<MaterialValue*>(std::as_const(*this).Find(name)); }
    std::string shader;
    std::span<const ShaderValue> known;
    std::vector<MaterialValue> values; // of each known one
};

// Triangles; clockwise as the camera sees them is front.
class Mesh final : public Managed {
public:
    static Ref<Mesh> Create();
    static void Destroy(Ref<Mesh> mesh);
    static Ref<Mesh> Square();    // edge 1, around the middle, facing the viewer; shared
    void Changed() { ++version; } // after writing the lists below
    void ComputeNormals();
    engine::Bounds Bounds() const;

    std::vector<Vec3> points, normals;
    std::vector<Vec2> uv, uv2;
    std::vector<Color> colors;
    std::vector<uint32_t> triangles;

private:
    friend class Gpu;
    Mesh() = default;
    ~Mesh() override;
    uint32_t version = 1, uploaded = 0, gpuName = 0, buffers[2] = {0, 0};
};

} // namespace engine
