#include "engine/graphics/render_target.h"

#include "engine/data/log.h"
#include "engine/graphics/gpu.h"
#include "engine/graphics/touched.h"

#include <algorithm>
#include <set>

namespace engine {

namespace {

// All of them. A phone may take the card away while the game is in the background: then they are opened anew.
std::set<RenderTarget*>& All()
{
    static auto* all = new std::set<RenderTarget*>; // some may live until the very end
    return *all;
}

void Blit(const RenderTarget& from, const RenderTarget& to, const Rect& part)
{
    const Vec2 in(from.Width(), from.Height()), out(to.Width(), to.Height());
    const Vec2 low(part.x, part.y), high(part.Right(), part.Top());
    const glm::ivec2 a(in * low), b(in * high), c(out * low), d(out * high);
    glBlitFramebuffer(a.x, a.y, b.x, b.y, c.x, c.y, d.x, d.y, GL_COLOR_BUFFER_BIT, in == out ? GL_NEAREST : GL_LINEAR);
}

} // namespace

Ref<RenderTarget> RenderTarget::Create(int width, int height, int samples)
{
    return Create(width, height, samples, false);
}

Ref<RenderTarget> RenderTarget::CreateForBodies(int width, int height) { return Create(width, height, 1, true); }

Ref<RenderTarget> RenderTarget::Create(int width, int height, int samples, bool knowsDepth)
{
    auto* target = new RenderTarget;
    target->picture = Texture::Create(width, height, std::vector<Color32>{});
    target->samples = samples;
    target->knowsDepth = knowsDepth;
    if (knowsDepth) target->finished = Texture::Create(width, height, std::vector<Color32>{});
    if (Gpu::IsOpen()) target->Open();
    return target;
}

void RenderTarget::Destroy(Ref<RenderTarget> target) { delete target.Get(); }

RenderTarget::~RenderTarget()
{
    All().erase(this);
    for (const GLuint* buffer : {&frameBuffer, &resolveBuffer})
        if (*buffer) glDeleteFramebuffers(1, buffer);
    for (const GLuint* buffer : {&colorBuffer, &depthBuffer})
        if (*buffer) glDeleteRenderbuffers(1, buffer);
    Texture::Destroy(picture);
    if (finished) Texture::Destroy(finished);
}

void RenderTarget::OpenAll()
{
    for (RenderTarget* target : All()) target->Open();
}

void RenderTarget::ForgetCard()
{
    for (RenderTarget* target : All())
        target->frameBuffer = target->resolveBuffer = target->colorBuffer = target->depthBuffer = 0;
}

void RenderTarget::Open()
{
    All().insert(this);
    Gpu::MakeRoom(*picture);
    if (finished) Gpu::MakeRoom(*finished);
    const int w = picture->PixelWidth(), h = picture->PixelHeight();
    const auto add = [&](GLuint& buffer, GLenum kind, GLenum place) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, kind, w, h);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    glGenFramebuffers(1, &frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    if (samples > 1) add(colorBuffer, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    if (knowsDepth)
        add(depthBuffer, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
    else
        add(depthBuffer, GL_STENCIL_INDEX8, GL_STENCIL_ATTACHMENT);

    if (samples > 1) glGenFramebuffers(1, &resolveBuffer);
    Attach();
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        LogError("The card cannot draw to a picture of " + std::to_string(w) + " x " + std::to_string(h));
}

void RenderTarget::Attach() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, Resolved());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture->gpuName, 0);
}

Ref<Texture> RenderTarget::TakeFinished()
{
    std::swap(picture, finished);
    if (frameBuffer) Attach();
    return finished;
}

void RenderTarget::Use() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glViewport(0, 0, picture->PixelWidth(), picture->PixelHeight());
}

void RenderTarget::Clear(bool colors)
{
    if (colors) Touched::Everywhere();
    glClearColor(0, 0, 0, 1);
    glClear(GL_STENCIL_BUFFER_BIT | (colors ? GL_COLOR_BUFFER_BIT : 0));
}

void RenderTarget::Resolve(const Rect& part) const
{
    if (!resolveBuffer) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frameBuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, resolveBuffer);
    Blit(*this, *this, part);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
}

std::vector<Color32> RenderTarget::Read() const
{
    const int w = picture->PixelWidth(), h = picture->PixelHeight();
    std::vector<Color32> pixels(size_t(w) * size_t(h));
    Resolve();
    glBindFramebuffer(GL_FRAMEBUFFER, Resolved());
    glReadPixels(0, 0, w, h, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    for (Color32& p : pixels) {
        if (p.a == 255 || p.a == 0) continue;
        const auto restore = [a = uint32_t(p.a)](uint8_t c) { return uint8_t(std::min((c * 255u + a / 2) / a, 255u)); };
        p = {restore(p.r), restore(p.g), restore(p.b), p.a};
    }
    return pixels;
}

void RenderTarget::TakeFrom(const RenderTarget& other, const Rect& part)
{
    if (!Gpu::draws) return;
    Gpu::copied += double(part.w * part.h) * Width() * Height();
    other.Resolve();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, other.Resolved());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frameBuffer);
    Blit(other, *this, part);
}

void RenderTarget::ShowOnWindow(int windowWidth, int windowHeight) const
{
    ++Gpu::shown;
    if (!Gpu::draws) return;
    // Nobody needs the clips' marks again: a card that works in tiles saves writing them.
    constexpr GLenum Marks[] = {GL_STENCIL_ATTACHMENT};
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, Marks);
    Resolve();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, Resolved());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, picture->PixelWidth(), picture->PixelHeight(), 0, 0, windowWidth, windowHeight,
                      GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

} // namespace engine
