/*
 * Asks for the item's sprite in each update and, when another one comes, puts it on the image and
 * sizes the object to fit. Until a first sprite is there, the image stays as it was.
 */
#include "avatars/item_picture.h"

#include "avatars/avatar_art.h"
#include "avatars/folder_catalog.h"
#include "engine/ui/widgets.h"

#include <algorithm>
#include <cmath>

using engine::Rect;
using engine::Ref;
using engine::Sprite;

namespace {

Ref<Sprite> Cut(const Ref<Sprite>& whole, const Rect& seen)
{
    const Rect all = whole->Pixels();
    // Rounds outward to whole pixels but stays inside the sprite: at 101 pixels wide, x 0.25 and
    // width 0.5 give left 25 and width 51.
    const float left = std::floor(seen.x * all.w), bottom = std::floor(seen.y * all.h);
    const Rect part{all.x + left, all.y + bottom, std::min(std::ceil(seen.w * all.w), all.w - left),
                    std::min(std::ceil(seen.h * all.h), all.h - bottom)};
    return Sprite::Create(whole->Picture(), {.rect = part}, whole->name + " as it is seen");
}

} // namespace

void ItemPicture::Update()
{
    const auto sprite = VRXAvatarPlusArt::Item(id);
    const auto image = Owner().Get<ui::Image>();
    if (!sprite || sprite == whole) return;
    whole = sprite;
    const Rect seen = onlyWhatIsSeen ? AvatarFolderCatalog::SeenPartOf(id) : Rect{0, 0, 1, 1};
    image->sprite = seen == Rect{0, 0, 1, 1} ? sprite : Cut(sprite, seen);
    image->color = engine::White;
    const engine::Vec2 size = image->sprite->Pixels().Size();
    // One factor for both sides keeps the proportions: 400 by 200 in a box of 100 by 100 becomes
    // 100 by 50.
    Pose().SetSizeDelta(size * std::min({box.x / size.x, box.y / size.y, mostScale}));
}
