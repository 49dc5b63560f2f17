#include "avatars/avatar_view.h"

#include "avatars/avatar_art.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/ui/build.h"

#include <algorithm>

using engine::Object;
using engine::Ref;
using View = PoolAvatarHudView;

namespace {

constexpr float PollEvery = 0.5f;

} // namespace

void View::Attach(Ref<Object> slot, Source source, AvatarSyncPacket packet)
{
    Ref<View> view = slot->Get<View>();
    if (!view) view = slot->Add<View>();
    view->source = source;
    view->packet = std::move(packet);
    view->Refresh();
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

void View::Refresh()
{
    if (!clip) {
        clip = ui::Build(&Owner(), {"VRX AVATAR PLUS", ui::Empty{}, ui::Fill{}});
        clip->Add<ui::RectMask>();
        layers =
            ui::Build(clip, {"AVATAR PLUS LAYERS", ui::Empty{}, ui::Centre{0, 0, 10, 10}})->Add<VRXAvatarPlusView>();
        if (const auto image = Owner().Get<ui::Image>()) image->SetEnabled(false);
    }
    seenData = VRXAvatarPlusData::Revision();
    AvatarLayers shown;
    if (source == Source::Local) {
        shown = VRXAvatarPlusData::Shown();
    } else {
        for (const auto& layer : packet.plusLayers)
            if (!layer.n.empty()) shown.push_back(VRXAvatarPlusData::Sanitize(layer));
        if (shown.empty()) shown = VRXAvatarPlusData::DefaultLayers();
    }
    layers->Show(shown, [this] { return Photo(); });
    Fit();
}

void View::Fit()
{
    const auto size = Pose().LocalRect().Size();
    layers->Pose().SetLocalScale(std::max({1.0f, size.x, size.y}) / VRXAvatarPlusView::WindowSize);
}

Ref<engine::Sprite> View::PlainPicture() const
{
    const std::string& name = packet.baseAvatarId;
    if (name.empty() || name == AvatarSyncPacket{}.baseAvatarId) return {};
    return VRXAvatarPlusData::IsPackaged(name) ? engine::Assets::Sprite(name) : VRXAvatarPlusArt::Item(name);
}

Ref<engine::Sprite> View::Photo() const
{
    if (source == Source::Local) return VRXAvatarPlusData::LocalPhoto();
    const std::string& sent = packet.photoImageBase64.empty() ? packet.customImageBase64 : packet.photoImageBase64;
    if (const auto photo = VRXAvatarPlusArt::PhotoFromBase64(sent)) return photo;
    const bool isCartoon = engine::EqualIgnoringCase(packet.avatarType, "CARTOON");
    for (const bool fromWeb : {!isCartoon, isCartoon}) {
        const auto face = fromWeb ? VRXAvatarPlusArt::PhotoFromUrl(packet.photoUrl) : PlainPicture();
        if (face) return face;
    }
    return engine::Assets::Sprite(VRXAvatarPlusData::DefaultPhotoResource);
}

Ref<engine::Sprite> View::Face() const { return layers->BasePicture(); }

void View::Update()
{
    Fit();
    if (source == Source::Opponent && engine::Time::Unscaled() >= nextOpponentPoll) {
        nextOpponentPoll = engine::Time::Unscaled() + PollEvery;
        AvatarSyncPacket now = PoolAvatarSyncBridge::OpponentPacket();
        if (!now.DrawsAs(packet)) {
            packet = std::move(now);
            return Refresh();
        }
    }
    if (source == Source::Local && seenData != VRXAvatarPlusData::Revision()) Refresh();
}

void View::OnDestroy()
{
    if (clip) engine::Destroy(clip);
    if (const auto image = Owner().Get<ui::Image>()) image->SetEnabled(true);
}
