#pragma once

#include "engine/graphics/texture.h"

#include <memory>

namespace engine {

// A picture that is drawn to, and then used like any texture. Blends alpha apart from colour, so that edges stay
// clean when it is drawn again.
class RenderTarget final : public Managed {
public:
    static Ref<RenderTarget> Create(int width, int height, int samples = 1);
    // For solid bodies with smooth edges, which are drawn anew each time: what the card needs for that is large, and
    // all pictures of one size share it.
    static Ref<RenderTarget> CreateForBodies(int width, int height);
    static void Destroy(Ref<RenderTarget> target);
    Ref<Texture> Picture() const { return picture; }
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
    static Ref<RenderTarget> Create(int width, int height, int samples, bool isForBodies);
    RenderTarget() = default;
    ~RenderTarget() override;
    void Open();
    void MakeRoom();
    uint32_t Resolved() const { return resolveBuffer ? resolveBuffer : room->frame; }

    struct Room { // on the card
        ~Room();
        uint32_t frame = 0, color = 0, depth = 0;
        bool isDrawn = false;
    };
    Ref<Texture> picture;
    std::shared_ptr<Room> room = std::make_shared<Room>();
    uint32_t resolveBuffer = 0;
    int samples = 1;
    bool isForBodies = false;
};

} // namespace engine
