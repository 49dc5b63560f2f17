#pragma once

#include "engine/graphics/texture.h"

#include <memory>
#include <string>

namespace engine::platform {

// Plays a film without its sound, round and round. A thread of its own decodes it, one picture ahead of what is shown:
// no frame of the game waits. Only this one file is read, whatever else it names.
class VideoPlayer {
public:
    static constexpr int Width = 640, Height = 360; // of every picture, whatever the film's own
    enum class State : uint8_t { Opening, Playing, Failed };

    explicit VideoPlayer(const std::string& file);
    ~VideoPlayer();

    State Now() const;
    float Aspect() const;         // width by height, as the film is meant to be seen
    void Advance(float seconds);  // without it the film stands still
    Ref<Texture> Picture() const; // none before the first is there

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
    Ref<Texture> picture;
};

} // namespace engine::platform
