#include "avatars/avatar_view.h"

#include "avatars/avatar_art.h"
#include "engine/core/time.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"

#include <algorithm>

using engine::Object;
using engine::Ref;
using engine::Vec2;
using View = PoolAvatarHudView;

namespace {

constexpr float WindowSize = 400, PhotoUnits = 200, PollEvery = 0.5f;
constexpr Vec2 WindowCenter{200, 218};

} // namespace

void View::Attach(Ref<Object> slot, Source source, AvatarSyncPacket packet)
{
    Ref<View> view = slot->Get<View>();
    if (!view) view = slot->Add<View>();
    view->source = source;
    view->packet = std::move(packet);
    view->Rebuild();
}

void View::TryAttach(Ref<Object> slot) { Attach(slot, Source::Local, {}); }
void View::TryAttachOpponent(Ref<Object> slot)
{
    Attach(slot, Source::Opponent, PoolAvatarSyncBridge::OpponentPacket());
}

bool View::TryAttachTopAvatarV1225659(Ref<Object> slot, std::string_view payload)
{
    auto packet = PoolAvatarSyncBridge::Parse(payload);
    if (packet) Attach(slot, Source::Pinned, std::move(*packet));
    return packet.has_value();
}

void View::Rebuild()
{
    const Ref<Object> slot(&Owner());
    if (clip) engine::Destroy(clip);
    clip = ui::Build(
        slot,
        {"VRX AVATAR PLUS", ui::Empty{}, ui::Fill{}, {{"AVATAR PLUS LAYERS", ui::Empty{}, ui::Centre{0, 0, 10, 10}}}});
    clip->Add<ui::RectMask>();
    content = clip->Child(0);
    if (const auto image = slot->Get<ui::Image>()) image->SetEnabled(false);

    AvatarLayers layers;
    if (source == Source::Local) {
        layers = VRXAvatarPlusData::LoadLocal();
    } else {
        for (const auto& layer : packet.plusLayers)
            if (!layer.n.empty()) layers.push_back(VRXAvatarPlusData::Sanitize(layer));
        if (layers.empty()) layers = VRXAvatarPlusData::DefaultLayers();
    }
    pieces.clear();
    for (const auto& layer : layers) {
        const Vec2 at = Vec2(layer.X(), layer.Y()) - WindowCenter;
        const auto object =
            ui::Build(content, {"LAYER " + layer.n, ui::Box{engine::Clear}, ui::Centre{at.x, -at.y, 0, 0}});
        object->transform.SetLocalRotation(engine::TurnZ(-layer.a));
        object->transform.SetLocalScale({layer.fX ? -layer.sX : layer.sX, layer.sY, 1});
        pieces.push_back({layer, object});
    }
    ShowPictures();
}

// An item's picture has the size that it is worn at; the player's own fills a square.
void View::ShowPictures()
{
    seenData = VRXAvatarPlusData::Revision();
    seenArt = VRXAvatarPlusArt::Revision();
    for (const Piece& piece : pieces) {
        const bool isBase = piece.layer.IsBase();
        const auto image = piece.object->Get<ui::Image>();
        image->sprite = isBase ? Photo() : VRXAvatarPlusArt::Item(piece.layer.n);
        image->color = image->sprite ? engine::White : engine::Clear;
        image->keepAspect = isBase;
        if (image->sprite)
            piece.object->transform.SetSizeDelta(isBase ? Vec2(PhotoUnits, PhotoUnits)
                                                        : image->sprite->Pixels().Size());
    }
}

Ref<engine::Sprite> View::Photo() const
{
    if (source == Source::Local) return VRXAvatarPlusData::LocalPhoto();
    const std::string& sent = packet.photoImageBase64.empty() ? packet.customImageBase64 : packet.photoImageBase64;
    if (const auto photo = VRXAvatarPlusArt::PhotoFromBase64(sent)) return photo;
    if (const auto photo = VRXAvatarPlusArt::PhotoFromUrl(packet.photoUrl)) return photo;
    return engine::Assets::Sprite(VRXAvatarPlusData::DefaultPhotoResource);
}

Ref<engine::Sprite> View::Face() const
{
    const auto base = std::ranges::find_if(pieces, [](const Piece& piece) { return piece.layer.IsBase(); });
    return base != pieces.end() ? base->object->Get<ui::Image>()->sprite : Ref<engine::Sprite>{};
}

void View::Update()
{
    const auto size = Pose().LocalRect().Size();
    content->transform.SetLocalScale(std::max({1.0f, size.x, size.y}) / WindowSize);
    if (source == Source::Opponent && engine::Time::Unscaled() >= nextOpponentPoll) {
        nextOpponentPoll = engine::Time::Unscaled() + PollEvery;
        AvatarSyncPacket now = PoolAvatarSyncBridge::OpponentPacket();
        if (!now.DrawsAs(packet)) {
            packet = std::move(now);
            return Rebuild();
        }
    }
    if (source == Source::Local && seenData != VRXAvatarPlusData::Revision()) return Rebuild();
    if (seenArt != VRXAvatarPlusArt::Revision()) ShowPictures();
}

void View::OnDestroy()
{
    if (clip) engine::Destroy(clip);
    if (const auto image = Owner().Get<ui::Image>()) image->SetEnabled(true);
}
