#pragma once

#include "avatars/avatar_packet.h"
#include "avatars/layer_stack.h"
#include "engine/ui/widgets.h"

#include <string_view>

// A player's avatar in any rectangle of the interface, kept current: it follows what the player changes, what the
// opponent's phone sends, and pictures that arrive late. The slot's own image is hidden as long as this is there.
class PoolAvatarHudView final : public engine::Component {
public:
    // Attaching again only changes whose avatar it is.
    static void TryAttach(engine::Ref<engine::Object> slot); // the local player's
    static void TryAttachOpponent(engine::Ref<engine::Object> slot);
    static bool TryAttachTopAvatarV1225659(engine::Ref<engine::Object> slot, std::string_view payload);

    engine::Ref<engine::Sprite> Face() const; // alone, without what it wears

    void Update() override;
    void OnDestroy() override;

private:
    enum class Source : uint8_t { Local, Opponent, Pinned };
    static void Attach(engine::Ref<engine::Object> slot, Source source, AvatarSyncPacket packet);
    void Refresh();
    void Fit(); // the layers into this place
    engine::Ref<engine::Sprite> Photo() const;
    engine::Ref<engine::Sprite> PlainPicture() const; // of who wears nothing

    Source source = Source::Local;
    AvatarSyncPacket packet;
    engine::Ref<engine::Object> clip;
    engine::Ref<VRXAvatarPlusView> layers;
    int seenData = -1;
    float nextOpponentPoll = 0;
};
