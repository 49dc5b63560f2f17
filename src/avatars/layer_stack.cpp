/*
 * Keeps one interface object for each layer, in the order of the stack, so an index means the same
 * in `layers` and `pieces`. Show builds and poses them and then fetches the pictures; Update
 * fetches only the pictures again. LayerAt and ToCanvas lead from the screen back to the layers.
 */
#include "avatars/layer_stack.h"

#include "avatars/avatar_art.h"
#include "engine/ui/build.h"

#include <algorithm>

using engine::Vec2;
using View = VRXAvatarPlusView;

void View::Show(const AvatarLayers& next, Photo source)
{
    // Only names count here, so moving or scaling a layer keeps its object; a changed order or
    // number of layers rebuilds them.
    const auto isSame = [](const VRXAvatarPlusLayer& a, const VRXAvatarPlusLayer& b) { return a.n == b.n; };
    if (!std::equal(layers.begin(), layers.end(), next.begin(), next.end(), isSame)) {
        for (const auto& piece : pieces) engine::Destroy(piece);
        pieces.clear();
        for (const auto& layer : next)
            pieces.push_back(ui::Build(&Owner(), {"LAYER " + layer.n, ui::Box{engine::Clear}, ui::Centre{0, 0, 0, 0}}));
    }
    layers = next;
    photo = std::move(source);
    for (size_t i = 0; i < layers.size(); ++i) {
        const VRXAvatarPlusLayer& layer = layers[i];
        auto& pose = pieces[i]->transform;
        // The canvas counts y downward and the interface upward: a layer at (250, 118) lands at
        // (50, 100). The angle changes its sign for the same reason.
        pose.SetAnchoredPosition({layer.X() - WindowCenter.x, WindowCenter.y - layer.Y()});
        pose.SetLocalRotation(engine::TurnZ(-layer.a));
        pose.SetLocalScale({layer.fX ? -layer.sX : layer.sX, layer.sY, 1});
    }
    ShowPictures();
}

// An item's picture has the size that it is worn at; the player's own fills a square.
void View::ShowPictures()
{
    // Noted before the pictures are asked for, so a change of revision during the loop brings
    // another pass in Update.
    seenArt = VRXAvatarPlusArt::Revision();
    isAlive = false;
    for (size_t i = 0; i < layers.size(); ++i) {
        const bool isBase = layers[i].IsBase();
        const auto image = pieces[i]->Get<ui::Image>();
        image->sprite = isBase ? photo() : VRXAvatarPlusArt::Item(layers[i].n);
        // A layer without a picture, or one that isn't seen, turns clear but keeps its object, so
        // the indices still match.
        image->color = image->sprite && VRXAvatarPlusData::IsSeen(layers, i) ? engine::White : engine::Clear;
        image->keepAspect = isBase;
        isAlive = isAlive || (!isBase && VRXAvatarPlusArt::IsAlive(layers[i].n));
        if (image->sprite)
            pieces[i]->transform.SetSizeDelta(isBase ? Vec2(PhotoUnits, PhotoUnits) : image->sprite->Pixels().Size());
    }
}

void View::Update()
{
    // Moving items need a new picture in each update; otherwise a changed revision is the only
    // reason to ask.
    if (isAlive || seenArt != VRXAvatarPlusArt::Revision()) ShowPictures();
}

engine::Ref<engine::Sprite> View::BasePicture() const
{
    for (size_t i = 0; i < layers.size(); ++i)
        if (layers[i].IsBase() && VRXAvatarPlusData::IsSeen(layers, i)) return photo();
    return {};
}

int View::LayerAt(Vec2 screen) const
{
    // Runs from the end, since later layers lie on top.
    for (int i = int(pieces.size()); i-- > 0;)
        if (VRXAvatarPlusData::IsSeen(layers, size_t(i)) && ui::RectContains(*pieces[size_t(i)], screen)) return i;
    return -1;
}

Vec2 View::SizeOf(size_t layer) const { return pieces[layer]->transform.SizeDelta(); }

Vec2 View::ToCanvas(Vec2 screen) const
{
    // The reverse of the placing in Show: (50, 100) from the middle gives (250, 118) again.
    const Vec2 local = ui::ScreenToLocal(Owner(), screen);
    return {WindowCenter.x + local.x, WindowCenter.y - local.y};
}
