#include "engine/graphics/material.h"

#include "engine/data/log.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/shaders.h"

namespace engine {

namespace {

const ShaderSource* FindSource(std::string_view shader)
{
    for (const ShaderSource& source : AllShaders())
        for (const std::string_view name : source.names)
            if (name == shader) return &source;
    return nullptr;
}

} // namespace

Ref<Material> Material::Create(std::string_view shader)
{
    const ShaderSource* source = FindSource(shader);
    if (!source) return {};
    auto* material = new Material;
    material->shader = shader;
    material->known = source->values;
    for (const ShaderValue& value : source->values) material->values.push_back({value.initial, {}, {1, 1, 0, 0}});
    return material;
}

Ref<Material> Material::Copy(const Material& other)
{
    auto* material = new Material;
    material->shader = other.shader;
    material->known = other.known;
    material->values = other.values;
    material->queue = other.queue;
    return material;
}

void Material::Destroy(Ref<Material> material) { delete material.Get(); }

const MaterialValue* Material::Find(std::string_view name) const
{
    for (size_t i = 0; i < known.size(); ++i)
        if (known[i].name == name) return &values[i];
    return nullptr;
}

bool Material::Has(std::string_view name) const { return Find(name); }

void Material::SetVector(std::string_view name, Vec4 value)
{
    if (MaterialValue* found = Find(name)) found->number = value;
}

void Material::SetTexture(std::string_view name, Ref<Texture> texture, Vec4 tiling)
{
    MaterialValue* found = Find(name);
    if (!found) return;
    found->texture = texture;
    found->tiling = tiling;
}

float Material::GetFloat(std::string_view name) const
{
    const MaterialValue* found = Find(name);
    return found ? found->number.x : 0;
}

Color Material::GetColor(std::string_view name) const
{
    const MaterialValue* found = Find(name);
    if (!found) return White;
    const Vec4 v = found->number;
    return {v.x, v.y, v.z, v.w};
}

Ref<Texture> Material::GetTexture(std::string_view name) const
{
    const MaterialValue* found = Find(name);
    return found ? found->texture : Ref<Texture>{};
}

Ref<Mesh> Mesh::Create() { return new Mesh; }
void Mesh::Destroy(Ref<Mesh> mesh) { delete mesh.Get(); }
Mesh::~Mesh() { Gpu::Release(*this); }

Ref<Mesh> Mesh::Square()
{
    static Ref<Mesh> square = [] {
        Ref<Mesh> mesh = Create();
        mesh->points = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
        mesh->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        mesh->triangles = {0, 1, 2, 0, 2, 3};
        mesh->ComputeNormals();
        return mesh;
    }();
    return square;
}

void Mesh::ComputeNormals()
{
    normals.assign(points.size(), Vec3(0, 0, 0));
    for (size_t t = 0; t + 2 < triangles.size(); t += 3) {
        const uint32_t a = triangles[t], b = triangles[t + 1], c = triangles[t + 2];
        const Vec3 normal = glm::cross(points[b] - points[a], points[c] - points[a]); // longer for larger triangles
        for (const uint32_t corner : {a, b, c}) normals[corner] += normal;
    }
    for (Vec3& n : normals)
        if (const float length = glm::length(n); length > 0) n /= length;
}

Bounds Mesh::Bounds() const
{
    if (points.empty()) return {};
    Vec3 low = points.front(), high = low;
    for (const Vec3& p : points) {
        low = glm::min(low, p);
        high = glm::max(high, p);
    }
    return {(low + high) * 0.5f, high - low};
}

} // namespace engine
