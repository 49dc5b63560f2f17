/*
 * Owns what the game has on the graphics card: shader programs, texture names and mesh buffers.
 * Open builds the programs and sets the common state; Close forgets all names, and textures and
 * meshes get new ones when they are next used. Bind and UseMesh upload on demand, while Fill can
 * also send a texture in portions under a byte budget. Textures carry their own progress in
 * outdated, changedFrom and changedTo, and sampledFor tells which quality settings they were last
 * bound with.
 */
#include "engine/graphics/gpu.h"

#include "engine/core/per_run.h"
#include "engine/data/log.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/picture_memory.h"
#include "engine/graphics/render_target.h"
#include "engine/graphics/shaders.h"
#include "engine/graphics/still_world.h"

#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstring>
#include <limits>
#include <map>
#include <set>
#include <utility>

namespace engine {

namespace {

bool open = false, knowsAnisotropy = false;
struct {
    bool halved = false, finely = false;
    // Raised with each change of the settings. Textures compare it with sampledFor in Bind and
    // renew their sampling when it differs.
    int version = 0;
} quality;
std::map<std::string, Program, std::less<>> programs; // by every name of the shader
// Points into the map, whose nodes stay in place when others are added; clearing the map must
// reset it.
const decltype(programs)::value_type* lastAsked = nullptr;
// Names that lost their owner while no context was at hand, or in the middle of a frame.
std::vector<GLuint> freedTextures;
const PerRun run(Gpu::draws);

// Who has names on the card. A phone may take it away while the game is in the background: then all get new ones.
struct Named {
    // Bare pointers: a texture or mesh has to be released before it dies, or Close would write
    // into freed memory.
    std::set<Texture*> textures;
    std::set<Mesh*> meshes;
};
Named& OnCard()
{
    static auto* named = new Named; // textures may live until the very end
    return *named;
}

GLint Wrapping(Texture::Wrap wrap)
{
    switch (wrap) {
    case Texture::Wrap::Repeat:
        return GL_REPEAT;
    // Core GLES 3 has no wrapping that mirrors once, so both mirror without end.
    case Texture::Wrap::Mirror:
    case Texture::Wrap::MirrorOnce:
        return GL_MIRRORED_REPEAT;
    default:
        return GL_CLAMP_TO_EDGE;
    }
}

void ApplySampling(const Texture::Sampling& s)
{
    const bool point = s.filter == Texture::Filter::Point;
    // Without smaller copies the filter must not ask for them, or the texture would be incomplete.
    // With them, Point still shrinks smoothly and shows its hard pixels only when enlarged.
    const GLint shrink = !s.mips                                  ? (point ? GL_NEAREST : GL_LINEAR)
                         : s.filter == Texture::Filter::Trilinear ? GL_LINEAR_MIPMAP_LINEAR
                                                                  : GL_LINEAR_MIPMAP_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrink);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, point ? GL_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, Wrapping(s.x));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, Wrapping(s.y));
    // Halved quality starts at level 1: a picture 1024 wide is read as 512. Without smaller copies
    // there is no level 1, so those stay at 0.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, quality.halved && s.mips);
    if (knowsAnisotropy)
        glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, quality.finely ? float(s.anisotropy) : 1);
}

bool IsOpaque(std::span<const Color32> pixels)
{
    return std::ranges::all_of(pixels, [](const Color32& p) { return p.a == 255; });
}

Color32 WithAlphaMultiplied(Color32 p)
{
    if (p.a == 255) return p;
    // Adding 127 rounds to the nearest: 10 at alpha 20 gives 327 / 255 = 1, where plain division
    // would give 0.
    const auto scale = [a = uint32_t(p.a)](uint8_t c) { return uint8_t((c * a + 127) / 255); };
    return {scale(p.r), scale(p.g), scale(p.b), p.a};
}

void SendRows(int width, int from, std::span<const Color32> pixels)
{
    // Goes to whichever texture is bound and takes whole rows; their number follows from the count
    // of pixels.
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, width, GLsizei(pixels.size() / size_t(width)), GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels.data());
}

// A few rows at a time, always in the same room: asking the system for new room takes as long as the work.
void SendMultiplied(int width, int from, std::span<const Color32> pixels)
{
    constexpr size_t Room = 1 << 16; // pixels
    static std::vector<Color32> room;
    // Whole rows only: at width 1000 that is 65 rows, or 65000 pixels. A picture wider than the
    // room still gets one row at a time.
    const size_t most = std::max(Room / size_t(width), size_t(1)) * size_t(width);
    // The step runs after the body, so room.size() is the size of the portion just sent.
    for (; !pixels.empty(); pixels = pixels.subspan(room.size())) {
        room.resize(std::min(most, pixels.size()));
        std::ranges::transform(pixels.first(room.size()), room.begin(), WithAlphaMultiplied);
        SendRows(width, from, room);
        from += int(room.size() / size_t(width));
    }
}

// Smaller copies of a picture and a part that is cleared: for the first of each the driver builds a program. Now, not
// while a match opens.
void BuildDriversPrograms()
{
    GLuint first = 0;
    glGenTextures(1, &first);
    glBindTexture(GL_TEXTURE_2D, first);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 4, 4, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glGenerateMipmap(GL_TEXTURE_2D);
    glDeleteTextures(1, &first);

    constexpr int Side = 3; // no power of two: some drivers have another program for those
    const auto part = RenderTarget::CreateForBodies(Side, Side);
    part->Use();
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, 1, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
    RenderTarget::Destroy(part);
}

} // namespace

bool Gpu::IsOpen() { return open; }

void Gpu::Open()
{
    open = true;
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    knowsAnisotropy = extensions && std::strstr(extensions, "GL_EXT_texture_filter_anisotropic");
    for (const ShaderSource& source : AllShaders()) {
        const Program program = BuildProgram(source);
        // The names of one source share a program. If a name comes twice, the first program keeps
        // it.
        for (const std::string_view name : source.names) programs.emplace(name, program);
    }
    RenderTarget::OpenAll();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    Blend();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);

    // Comes last, since it creates and clears a render target of its own.
    BuildDriversPrograms();
}

// For colors already multiplied by their alpha, which is why SendMultiplied prepares the pixels.
void Gpu::Blend() { glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); }

void Gpu::Close()
{
    // Nothing is deleted on the card here: the names are only forgotten, as they mean nothing to
    // the next context. With open false, a texture released from then on no longer queues its
    // name.
    StillWorld::Forget();
    programs.clear();
    lastAsked = nullptr;
    freedTextures.clear();
    open = false;
    PictureMemory::ForgetCard();
    Batch::Shared().ForgetCard();
    // A name of 0 makes Fill ask for a new one and mark the whole texture as outdated.
    for (Texture* texture : std::exchange(OnCard().textures, {})) texture->gpuName = 0;
    for (Mesh* mesh : std::exchange(OnCard().meshes, {})) mesh->gpuName = mesh->buffers[0] = mesh->uploaded = 0;
    RenderTarget::ForgetCard();
}

const Program* Gpu::Find(std::string_view shader)
{
    if (lastAsked && lastAsked->first == shader) return &lastAsked->second; // most follow others of their kind
    const auto found = programs.find(shader);
    if (found == programs.end()) return nullptr;
    lastAsked = &*found;
    return &found->second;
}

void Gpu::Bind(Texture& texture, int unit)
{
    // Names freed earlier are deleted here, where a context is sure to be at hand.
    if (!freedTextures.empty()) {
        glDeleteTextures(GLsizei(freedTextures.size()), freedTextures.data());
        freedTextures.clear();
    }
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    // No budget: a texture that is about to be drawn must be complete, however long that takes.
    size_t all = std::numeric_limits<size_t>::max();
    bool isNew = !IsOnCard(texture);
    if (isNew) Fill(texture, all);
    glBindTexture(GL_TEXTURE_2D, texture.gpuName);
    isNew |= PictureMemory::Drawn(texture);
    // The usual way out: neither the pixels nor the quality changed, so the sampling set earlier
    // still holds.
    if (!isNew && texture.sampledFor == quality.version) return;
    if (isNew && texture.sampling.mips) {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, 0); // the smaller copies are made from the largest
        glGenerateMipmap(GL_TEXTURE_2D);
    }
    texture.sampledFor = quality.version;
    ApplySampling(texture.sampling);
}

// Leaves the texture bound. A render target's picture has no pixels here; it gets its size elsewhere.
void Gpu::Fill(Texture& texture, size_t& bytesLeft)
{
    if (!texture.gpuName) {
        glGenTextures(1, &texture.gpuName);
        OnCard().textures.insert(&texture);
        // A new name has no storage yet, so all rows must go again, not just the changed ones.
        texture.outdated = true;
    }
    glBindTexture(GL_TEXTURE_2D, texture.gpuName);
    PictureMemory::Restore(texture);
    if (texture.pixels.empty()) return;
    if (std::exchange(texture.outdated, false)) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.pixelWidth, texture.pixelHeight, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     nullptr);
        texture.changedFrom = 0;
        texture.changedTo = texture.pixelHeight;
        // Taken as opaque until a portion with other alpha is sent below.
        PictureMemory::SetOpaque(texture, true);
        // Room for a large one is work enough for a frame.
        if (texture.pixels.size() * sizeof(Color32) > bytesLeft) {
            // Uses up the budget. As outdated is already cleared, the next call goes straight to
            // the rows.
            bytesLeft = 0;
            return;
        }
    }
    const size_t width = size_t(texture.pixelWidth);
    const int from = texture.changedFrom;
    // The added 1 guarantees progress even with nothing left. At width 256 a row takes 1024 bytes,
    // so 4096 bytes left allow 5 rows; that overshoots, and the subtraction below is therefore
    // capped.
    const int rows = int(std::min(size_t(texture.changedTo - from), bytesLeft / (4 * width) + 1));
    const auto changed = std::span(texture.pixels).subspan(size_t(from) * width, size_t(rows) * width);
    const bool asTheyAre = IsOpaque(changed); // large ones mostly are, and copying them costs a frame
    (asTheyAre ? SendRows : SendMultiplied)(texture.pixelWidth, from, changed);
    if (!asTheyAre) PictureMemory::SetOpaque(texture, false);
    bytesLeft -= std::min(bytesLeft, size_t(rows) * width * 4);
    texture.changedFrom += rows;
    // Equal ends mean that nothing waits, which IsOnCard relies on.
    if (texture.changedFrom == texture.changedTo) texture.changedFrom = texture.changedTo = 0;
}

// Gives the texture storage of its size with undefined content. Bind comes first, because it makes
// the name and leaves it bound.
void Gpu::MakeRoom(Texture& texture)
{
    Bind(texture, 0);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.pixelWidth, texture.pixelHeight, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 nullptr);
    ApplySampling(texture.sampling);
    // Fill leaves this set when there are no pixels; without clearing it, each Bind would take the
    // texture for new.
    texture.outdated = false;
}

bool Gpu::IsOnCard(const Texture& texture)
{
    return texture.gpuName && !texture.outdated && texture.changedFrom == texture.changedTo;
}

std::vector<Color32>& Gpu::PixelsOf(const Texture& texture) { return const_cast<Texture&>(texture).pixels; }

// Not those that are only in part on the card.
void Gpu::FreePixels(Texture& texture)
{
    if (!texture.gpuName || IsOnCard(texture)) std::vector<Color32>().swap(texture.pixels); // {} would keep the memory
}

void Texture::SetQuality(bool halved, bool finely)
{
    // Touches no texture: each one follows when it is next bound.
    if (halved != quality.halved || finely != quality.finely) quality = {halved, finely, quality.version + 1};
}

void Gpu::Release(Texture& texture)
{
    // Queued rather than deleted, for Bind to clear away. When closed, the name went with its
    // context and is dropped.
    if (texture.gpuName && open) freedTextures.push_back(texture.gpuName);
    if (texture.gpuName) OnCard().textures.erase(&texture);
    texture.gpuName = 0;
}

namespace {

// Laid out as the card reads it: the fields are attributes 0 to 3 in UseMesh, in this order, and a
// change here has to be made there too.
struct MeshVertex {
    Vec3 place;
    Vec2 uv;
    Color32 color;
    Vec3 normal;
};

} // namespace

void Gpu::UseMesh(Mesh& mesh)
{
    if (!mesh.gpuName) {
        glGenVertexArrays(1, &mesh.gpuName);
        OnCard().meshes.insert(&mesh);
    }
    // Bound before the buffers, since the vertex array records the index buffer and the attributes
    // set while it is bound.
    glBindVertexArray(mesh.gpuName);
    if (mesh.uploaded == mesh.version) return;
    mesh.uploaded = mesh.version;
    if (!mesh.buffers[0]) glGenBuffers(2, mesh.buffers);
    // Missing values are filled in, so the lists may be shorter than points: uv becomes 0, and the
    // normal points to -z, towards a camera that looks along +z.
    std::vector<MeshVertex> vertices(mesh.points.size());
    for (size_t i = 0; i < vertices.size(); ++i)
        vertices[i] = {mesh.points[i], i < mesh.uv.size() ? mesh.uv[i] : Vec2(0, 0),
                       i < mesh.colors.size() ? ToBytes(mesh.colors[i]) : Color32{},
                       i < mesh.normals.size() ? mesh.normals[i] : Vec3(0, 0, -1)};
    glBindBuffer(GL_ARRAY_BUFFER, mesh.buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(MeshVertex)), vertices.data(), GL_DYNAMIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.triangles.size() * sizeof(uint32_t)), mesh.triangles.data(),
                 GL_DYNAMIC_DRAW);
    const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(MeshVertex), at(offsetof(MeshVertex, place)));
    glEnableVertexAttribArray(1);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(MeshVertex), at(offsetof(MeshVertex, uv)));
    glEnableVertexAttribArray(2);
    // GL_TRUE scales the bytes 0 to 255 to 0 to 1.
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(MeshVertex), at(offsetof(MeshVertex, color)));
    glEnableVertexAttribArray(3);
    glVertexAttribPointer(3, 3, GL_FLOAT, GL_FALSE, sizeof(MeshVertex), at(offsetof(MeshVertex, normal)));
}

void Gpu::DrawMesh(Mesh& mesh)
{
    if (!draws) return;
    UseMesh(mesh);
    glDrawElements(GL_TRIANGLES, GLsizei(mesh.triangles.size()), GL_UNSIGNED_INT, nullptr);
    // Unbound, so that an index buffer bound later doesn't replace the one this mesh has recorded.
    glBindVertexArray(0);
}

void Gpu::Release(Mesh& mesh)
{
    if (!mesh.gpuName) return;
    OnCard().meshes.erase(&mesh);
    // Deleted at once, unlike textures, so the context must be current. After Close the name is 0,
    // and nothing is left to do.
    glDeleteBuffers(2, mesh.buffers);
    glDeleteVertexArrays(1, &mesh.gpuName);
    mesh.gpuName = 0;
}

} // namespace engine
