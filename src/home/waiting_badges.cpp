#include "home/waiting_badges.h"

#include "device/server_address.h"
#include "engine/core/time.h"
#include "engine/data/json_document.h"
#include "engine/data/pieces.h"
#include "engine/data/text.h"
#include "engine/graphics/painting.h"
#include "engine/graphics/texture.h"
#include "engine/net/http.h"
#include "engine/ui/build.h"
#include "home/hidden_levels.h"
#include "wire/addresses.h"

#include <boost/json.hpp>

#include <charconv>
#include <cmath>

using engine::Color;
using engine::Vec2;

namespace {

constexpr float TimeoutSeconds = 8;
constexpr int Pixels = 96;

// A disc as a function of the place, -1 to 1 across.
template <class Shade>
engine::Ref<engine::Sprite> Disc(const char* name, Shade shade)
{
    const auto texture =
        engine::Paint(Pixels, Pixels, [shade](Vec2 pixel) { return shade(pixel / float(Pixels / 2)); });
    return engine::Sprite::Create(texture, {}, name);
}

// Red within a white ring, lighter at the upper left.
engine::Ref<engine::Sprite> RedDot()
{
    static const auto sprite = Disc("Waiting Red Dot", [](Vec2 at) {
        const float d = glm::length(at), soft = engine::Clamp01((0.96f - d) * Pixels / 2);
        const float light = 0.8f * engine::Clamp01(1 - glm::distance(at, Vec2(-0.29f, 0.33f)) / 0.58f);
        const Color red{0.93f + 0.07f * light, 0.1f + 0.32f * light, 0.1f + 0.28f * light};
        return engine::Lerp(red, engine::White, engine::Clamp01((d - 0.76f) * Pixels / 2)).WithAlpha(soft);
    });
    return sprite;
}

engine::Ref<engine::Sprite> Halo()
{
    static const auto sprite = Disc("Waiting Red Halo", [](Vec2 at) {
        const float near = engine::Clamp01(1 - glm::length(at));
        return engine::White.WithAlpha(near * near);
    });
    return sprite;
}

} // namespace

VRXLobbyWaitingBadgesV1::VRXLobbyWaitingBadgesV1(const std::vector<Place>& places)
{
    for (const auto& [level, dot] : places) {
        // The league's icon is large: there the badge sits in its corner.
        const bool isLeague = level == VRXHiddenTourLevelsV1::LastDestination;
        const ui::Between place =
            isLeague ? ui::Between{{0.45f, 0.45f}, {1.35f, 1.35f}} : ui::Between{{-0.55f, -0.55f}, {1.55f, 1.55f}};
        const auto root =
            ui::Build(dot, {"WAITING PLAYER HALO V1",
                            ui::Box{Color(1, 0.15f, 0.12f)},
                            place,
                            {{"WAITING PLAYER RED V1", ui::Box{}, ui::Between{{0.26f, 0.26f}, {0.74f, 0.74f}}}}});
        badges.push_back({level, root, root->Get<ui::Image>(), root->Child(0)->Get<ui::Image>()});
        badges.back().halo->sprite = Halo();
        badges.back().red->sprite = RedDot();
        root->SetActive(false);
    }
}

void VRXLobbyWaitingBadgesV1::OnEnable() { StartRoutine(Poll()); }

void VRXLobbyWaitingBadgesV1::Update()
{
    const float wave = 0.5f + 0.5f * std::sin(6.2f * engine::Time::Unscaled()), pulse = wave * wave * (3 - 2 * wave);
    for (const Badge& badge : badges) {
        badge.root->SetActive(latestWaiting.contains(badge.level));
        badge.halo->color.a = 0.95f * pulse;
        badge.red->color.a = 0.12f + 0.88f * pulse;
        badge.root->transform.SetLocalScale(0.85f + 0.25f * pulse);
    }
}

engine::Routine VRXLobbyWaitingBadgesV1::Poll()
{
    for (;; co_await engine::Seconds(PollSeconds)) {
        engine::HttpRequest request{"GET", GameServerAddress::Url(address::WaitingInLobby)};
        request.timeoutSeconds = TimeoutSeconds;
        const engine::HttpTransfer transfer = engine::HttpTransfer::Start(std::move(request));
        co_await transfer.Done();
        if (transfer.Reply().Ok()) Apply(transfer.Reply().body);
    }
}

void VRXLobbyWaitingBadgesV1::ApplyPush(const std::string& levels, int64_t serverTime)
{
    if (serverTime > 0 && serverTime < latestServerTime) return;
    latestServerTime = std::max(latestServerTime, serverTime);
    latestWaiting.clear();
    for (const std::string& piece : engine::Split(levels, ',')) {
        const std::string_view number = engine::Trim(piece);
        int level = 0;
        std::from_chars(number.data(), number.data() + number.size(), level);
        if (level >= 1 && level <= VRXHiddenTourLevelsV1::LastDestination) latestWaiting.insert(level);
    }
}

void VRXLobbyWaitingBadgesV1::Apply(const std::string& json)
{
    engine::JsonError error;
    const boost::json::value document = engine::ReadDocument(json, error);
    const auto* levels = document.is_object() ? document.get_object().if_contains("levels") : nullptr;
    if (!levels || !levels->is_object()) return;
    std::string waiting;
    for (const auto& [level, players] : levels->get_object())
        if (players.is_int64() && players.get_int64() > 0) waiting += std::string(level) + ",";
    const auto* time = document.get_object().if_contains("serverTime");
    ApplyPush(waiting, time && time->is_int64() ? time->get_int64() : 0);
}
