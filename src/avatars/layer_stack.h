#pragma once

#include "avatars/avatar_layers.h"
#include "engine/ui/widgets.h"

#include <functional>
#include <vector>

// Draws an avatar's layers, in units of the avatar's canvas. What of it others see lies around the object's middle.
class VRXAvatarPlusView final : public engine::Component {
public:
    static constexpr float WindowSize = 400, PhotoUnits = 200; // the latter: a side of the player's own picture
    static constexpr engine::Vec2 WindowCenter{200, 218};
    using Photo = std::function<engine::Ref<engine::Sprite>()>; // asked again when pictures have arrived

    void Show(const AvatarLayers& layers, Photo photo);
    void Update() override;

    engine::Ref<engine::Sprite> BasePicture() const; // none where it isn't seen
    int LayerAt(engine::Vec2 screen) const;          // the topmost one there, or -1
    engine::Vec2 SizeOf(size_t layer) const;         // before the layer's own scale
    engine::Vec2 ToCanvas(engine::Vec2 screen) const;

private:
    void ShowPictures();

    AvatarLayers layers;
    std::vector<engine::Ref<engine::Object>> pieces; // one for each layer
    Photo photo;
    int seenArt = -1;
    bool isAlive = false;
};
