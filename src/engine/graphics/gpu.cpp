#include "engine/graphics/gpu.h"

#include "engine/core/per_run.h"
#include "engine/data/log.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/picture_memory.h"
#include "engine/graphics/shaders.h"
#include "engine/graphics/still_world.h"
#include "engine/graphics/touched.h"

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
    int version = 0;
} quality;
std::map<std::string, Program, std::less<>> programs; // by every name of the shader
// Names that lost their owner while no context was at hand, or in the middle of a frame.
std::vector<GLuint> freedTextures;
const PerRun run(Gpu::draws);

// Who has names on the card. A phone may take it away while the game is in the background: then all get new ones.
struct Named {
    std::set<Texture*> textures;
    std::set<Mesh*> meshes;
    std::map<RenderTarget*, bool> targets; // with or without depth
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
    const GLint shrink = !s.mips                                  ? (point ? GL_NEAREST : GL_LINEAR)
                         : s.filter == Texture::Filter::Trilinear ? GL_LINEAR_MIPMAP_LINEAR
                                                                  : GL_LINEAR_MIPMAP_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrink);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, point ? GL_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, Wrapping(s.x));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, Wrapping(s.y));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, quality.halved && s.mips);
    if (knowsAnisotropy)
        glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, quality.finely ? float(s.anisotropy) : 1);
}

void Blit(const RenderTarget& from, const RenderTarget& to, const Rect& part)
{
    const Vec2 in(from.Width(), from.Height()), out(to.Width(), to.Height());
    const Vec2 low(part.x, part.y), high(part.Right(), part.Top());
    const glm::ivec2 a(in * low), b(in * high), c(out * low), d(out * high);
    glBlitFramebuffer(a.x, a.y, b.x, b.y, c.x, c.y, d.x, d.y, GL_COLOR_BUFFER_BIT, in == out ? GL_NEAREST : GL_LINEAR);
}

bool IsOpaque(std::span<const Color32> pixels)
{
    uint8_t all = 255;
    for (const Color32& p : pixels) all &= p.a;
    return all == 255;
}

std::vector<Color32> WithAlphaMultiplied(std::span<const Color32> pixels)
{
    std::vector<Color32> out(pixels.begin(), pixels.end());
    for (Color32& p : out) {
        if (p.a == 255) continue;
        const auto scale = [a = uint32_t(p.a)](uint8_t c) { return uint8_t((c * a + 127) / 255); };
        p = {scale(p.r), scale(p.g), scale(p.b), p.a};
    }
    return out;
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
        for (const std::string_view name : source.names) programs.emplace(name, program);
    }
    for (const auto& [target, depth] : std::map(OnCard().targets)) MakeTarget(*target, depth);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    Blend();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);

    // The first smaller copies of a picture make the driver build a program: now, not while a match opens.
    GLuint first = 0;
    glGenTextures(1, &first);
    glBindTexture(GL_TEXTURE_2D, first);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 4, 4, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glGenerateMipmap(GL_TEXTURE_2D);
    glDeleteTextures(1, &first);
}

void Gpu::Blend() { glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); }

void Gpu::Close()
{
    StillWorld::Forget();
    programs.clear();
    freedTextures.clear();
    open = false;
    PictureMemory::ForgetCard();
    Batch::Shared().ForgetCard();
    for (Texture* texture : std::exchange(OnCard().textures, {})) texture->gpuName = 0;
    for (Mesh* mesh : std::exchange(OnCard().meshes, {})) mesh->gpuName = mesh->buffers[0] = mesh->uploaded = 0;
    for (const auto& [target, depth] : OnCard().targets)
        target->frameBuffer = target->resolveBuffer = target->colorBuffer = target->depthBuffer = 0;
}

const Program* Gpu::Find(std::string_view shader)
{
    const auto found = programs.find(shader);
    return found == programs.end() ? nullptr : &found->second;
}

void Gpu::Bind(Texture& texture, int unit)
{
    if (!freedTextures.empty()) {
        glDeleteTextures(GLsizei(freedTextures.size()), freedTextures.data());
        freedTextures.clear();
    }
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    size_t all = std::numeric_limits<size_t>::max();
    bool isNew = !IsOnCard(texture);
    if (isNew) Fill(texture, all);
    glBindTexture(GL_TEXTURE_2D, texture.gpuName);
    isNew |= PictureMemory::Drawn(texture);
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
        PictureMemory::SetOpaque(texture, true);
        // Room for a large one is work enough for a frame.
        if (texture.pixels.size() * sizeof(Color32) > bytesLeft) {
            bytesLeft = 0;
            return;
        }
    }
    const size_t width = size_t(texture.pixelWidth);
    const int from = texture.changedFrom;
    const int rows = int(std::min(size_t(texture.changedTo - from), bytesLeft / (4 * width) + 1));
    const auto changed = std::span(texture.pixels).subspan(size_t(from) * width, size_t(rows) * width);
    const bool asTheyAre = IsOpaque(changed); // large ones mostly are, and copying them costs a frame
    const auto multiplied = asTheyAre ? std::vector<Color32>() : WithAlphaMultiplied(changed);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, texture.pixelWidth, rows, GL_RGBA, GL_UNSIGNED_BYTE,
                    asTheyAre ? changed.data() : multiplied.data());
    if (!asTheyAre) PictureMemory::SetOpaque(texture, false);
    bytesLeft -= std::min(bytesLeft, size_t(rows) * width * 4);
    texture.changedFrom += rows;
    if (texture.changedFrom == texture.changedTo) texture.changedFrom = texture.changedTo = 0;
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
    if (halved != quality.halved || finely != quality.finely) quality = {halved, finely, quality.version + 1};
}

void Gpu::Release(Texture& texture)
{
    if (texture.gpuName && open) freedTextures.push_back(texture.gpuName);
    if (texture.gpuName) OnCard().textures.erase(&texture);
    texture.gpuName = 0;
}

namespace {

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
    glBindVertexArray(mesh.gpuName);
    if (mesh.uploaded == mesh.version) return;
    mesh.uploaded = mesh.version;
    if (!mesh.buffers[0]) glGenBuffers(2, mesh.buffers);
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
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(MeshVertex), at(offsetof(MeshVertex, color)));
    glEnableVertexAttribArray(3);
    glVertexAttribPointer(3, 3, GL_FLOAT, GL_FALSE, sizeof(MeshVertex), at(offsetof(MeshVertex, normal)));
}

void Gpu::DrawMesh(Mesh& mesh)
{
    if (!draws) return;
    UseMesh(mesh);
    glDrawElements(GL_TRIANGLES, GLsizei(mesh.triangles.size()), GL_UNSIGNED_INT, nullptr);
    glBindVertexArray(0);
}

void Gpu::Release(Mesh& mesh)
{
    if (!mesh.gpuName) return;
    OnCard().meshes.erase(&mesh);
    glDeleteBuffers(2, mesh.buffers);
    glDeleteVertexArrays(1, &mesh.gpuName);
    mesh.gpuName = 0;
}

void Gpu::MakeTarget(RenderTarget& t, bool depth)
{
    const int w = t.picture->pixelWidth, h = t.picture->pixelHeight;
    Bind(*t.picture, 0);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, w, h, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    ApplySampling(t.picture->sampling);
    t.picture->outdated = false;
    OnCard().targets[&t] = depth;

    glGenFramebuffers(1, &t.frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, t.frameBuffer);
    glGenRenderbuffers(1, &t.depthBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, t.depthBuffer);
    const GLenum stencil = depth ? GL_DEPTH24_STENCIL8 : GL_STENCIL_INDEX8;
    if (t.samples > 1) {
        glGenRenderbuffers(1, &t.colorBuffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, t.samples, stencil, w, h);
        glBindRenderbuffer(GL_RENDERBUFFER, t.colorBuffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, t.samples, GL_RGBA8, w, h);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, t.colorBuffer);
        glGenFramebuffers(1, &t.resolveBuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, t.resolveBuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, t.picture->gpuName, 0);
        glBindFramebuffer(GL_FRAMEBUFFER, t.frameBuffer);
    } else {
        glRenderbufferStorage(GL_RENDERBUFFER, stencil, w, h);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, t.picture->gpuName, 0);
    }
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, depth ? GL_DEPTH_STENCIL_ATTACHMENT : GL_STENCIL_ATTACHMENT,
                              GL_RENDERBUFFER, t.depthBuffer);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        LogError("The card cannot draw to a picture of " + std::to_string(w) + " x " + std::to_string(h));
}

void Gpu::ReleaseTarget(RenderTarget& t)
{
    OnCard().targets.erase(&t);
    for (GLuint* buffer : {&t.frameBuffer, &t.resolveBuffer})
        if (*buffer) glDeleteFramebuffers(1, buffer);
    for (GLuint* buffer : {&t.colorBuffer, &t.depthBuffer})
        if (*buffer) glDeleteRenderbuffers(1, buffer);
}

void Gpu::UseTarget(const RenderTarget& t)
{
    glBindFramebuffer(GL_FRAMEBUFFER, t.frameBuffer);
    glViewport(0, 0, t.picture->pixelWidth, t.picture->pixelHeight);
}

void Gpu::ClearTarget(bool colors)
{
    if (colors) Touched::Everywhere();
    glClearColor(0, 0, 0, 1);
    glClear(GL_STENCIL_BUFFER_BIT | (colors ? GL_COLOR_BUFFER_BIT : 0));
}

void Gpu::ResolveTarget(const RenderTarget& t, const Rect& part)
{
    if (!t.resolveBuffer) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, t.frameBuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, t.resolveBuffer);
    Blit(t, t, part);
    glBindFramebuffer(GL_FRAMEBUFFER, t.frameBuffer);
}

std::vector<Color32> Gpu::Read(const RenderTarget& t)
{
    std::vector<Color32> pixels(size_t(t.picture->pixelWidth) * size_t(t.picture->pixelHeight));
    ResolveTarget(t);
    glBindFramebuffer(GL_FRAMEBUFFER, t.resolveBuffer ? t.resolveBuffer : t.frameBuffer);
    glReadPixels(0, 0, t.picture->pixelWidth, t.picture->pixelHeight, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, t.frameBuffer);
    for (Color32& p : pixels) {
        if (p.a == 255 || p.a == 0) continue;
        const auto restore = [a = uint32_t(p.a)](uint8_t c) { return uint8_t(std::min((c * 255u + a / 2) / a, 255u)); };
        p = {restore(p.r), restore(p.g), restore(p.b), p.a};
    }
    return pixels;
}

void Gpu::CopyScaled(const RenderTarget& from, const RenderTarget& to, const Rect& part)
{
    if (!draws) return;
    copied += double(part.w * part.h) * to.Width() * to.Height();
    ResolveTarget(from);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from.resolveBuffer ? from.resolveBuffer : from.frameBuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.frameBuffer);
    Blit(from, to, part);
}

void Gpu::ShowOnWindow(const RenderTarget& t, int windowWidth, int windowHeight)
{
    ++shown;
    if (!draws) return;
    // Nobody needs the clips' marks again: a card that works in tiles saves writing them.
    constexpr GLenum Marks[] = {GL_STENCIL_ATTACHMENT};
    glBindFramebuffer(GL_FRAMEBUFFER, t.frameBuffer);
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, Marks);
    ResolveTarget(t);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, t.resolveBuffer ? t.resolveBuffer : t.frameBuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, t.picture->pixelWidth, t.picture->pixelHeight, 0, 0, windowWidth, windowHeight,
                      GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

} // namespace engine
