#include "engine/graphics/mesh_file.h"

#include <sstream>
#include <string>

namespace engine {

Ref<Mesh> ReadMesh(std::span<const std::byte> file)
{
    std::istringstream lines(std::string(reinterpret_cast<const char*>(file.data()), file.size()));
    Ref<Mesh> mesh = Mesh::Create();
    const auto damaged = [&] {
        Mesh::Destroy(mesh);
        return Ref<Mesh>{};
    };
    for (std::string kind; lines >> kind;) {
        if (kind == "v") {
            Vec3 point, normal;
            Vec2 uv;
            if (!(lines >> point.x >> point.y >> point.z >> normal.x >> normal.y >> normal.z >> uv.x >> uv.y))
                return damaged();
            mesh->points.push_back(point);
            mesh->normals.push_back(normal);
            mesh->uv.push_back(uv);
        } else if (kind == "t") {
            for (int corner = 0; corner < 3; ++corner) {
                uint32_t index = 0;
                if (!(lines >> index) || index >= mesh->points.size()) return damaged();
                mesh->triangles.push_back(index);
            }
        } else {
            return damaged();
        }
    }
    return mesh->triangles.empty() ? damaged() : mesh;
}

} // namespace engine
