#pragma once

#include "engine/graphics/texture.h"

namespace engine {

// A picture that is drawn to, and then used like any texture. Blends alpha apart from colour, so that edges stay
// clean when it is drawn again.
class RenderTarget final : public Managed {
public:
    static Ref<RenderTarget> Create(int width, int height, int samples = 1);
    // For solid bodies: it knows which of them is nearer. Who shows a picture that has just been drawn waits until it
    // is finished; so this one has two, and the last one can be shown while the next is drawn.
    static Ref<RenderTarget> CreateForBodies(int width, int height);
    static void Destroy(Ref<RenderTarget> target);
    Ref<Texture> Picture() const { return picture; }
    Ref<Texture> TakeFinished(); // what was drawn until now; from now on the other picture is drawn
    int Width() const { return picture->Width(); }
    int Height() const { return picture->Height(); }
    int Samples() const { return samples; }

    void Use() const; // all is drawn there from now on
    // The one in use. What is cleared first needn't be read from memory.
    static void Clear(bool colors);
    void Resolve(const Rect& part = {0, 0, 1, 1}) const;                       // its samples, into its picture
    std::vector<Color32> Read() const;                                         // bottom row first; waits for the card
    void TakeFrom(const RenderTarget& other, const Rect& part = {0, 0, 1, 1}); // its picture, scaled
    void ShowOnWindow(int windowWidth, int windowHeight) const;

private:
    friend class Gpu;
    static void OpenAll(); // on a new card
    static void ForgetCard();
    static Ref<RenderTarget> Create(int width, int height, int samples, bool knowsDepth);
    RenderTarget() = default;
    ~RenderTarget() override;
    void Open();
    void Attach() const;
    uint32_t Resolved() const { return resolveBuffer ? resolveBuffer : frameBuffer; }

    Ref<Texture> picture, finished;
    uint32_t frameBuffer = 0, resolveBuffer = 0, colorBuffer = 0, depthBuffer = 0;
    int samples = 1;
    bool knowsDepth = false;
};

} // namespace engine
