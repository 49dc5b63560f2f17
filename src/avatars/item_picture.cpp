#include "avatars/item_picture.h"

#include "avatars/avatar_art.h"
#include "engine/ui/widgets.h"

#include <algorithm>

void ItemPicture::Update()
{
    const auto sprite = VRXAvatarPlusArt::Item(id);
    const auto image = Owner().Get<ui::Image>();
    if (!sprite || sprite == image->sprite) return;
    image->sprite = sprite;
    image->color = engine::White;
    const engine::Vec2 size = sprite->Pixels().Size();
    Pose().SetSizeDelta(size * std::min({box.x / size.x, box.y / size.y, mostScale}));
}
