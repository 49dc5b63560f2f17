#include "match/presentation/number_pins.h"

#include "engine/core/time.h"
#include "engine/graphics/painting.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "match/core/prototype_ball.h"
#include "match/replay/player.h"

#include <algorithm>

using engine::Input;

namespace {

constexpr float AnimSeconds = 0.3f;
constexpr int Sort = 25000;
constexpr float PinScale = 1.1109154f, DiscScale = 0.33f, Head = 0.1f; // of the pin, in its own units
constexpr float HeightPerRadius = 32 / 19.0f;

Color Rgb(int r, int g, int b) { return {float(r) / 255, float(g) / 255, float(b) / 255}; }

Ref<Sprite> Disc()
{
    static const Ref<Sprite> sprite = [] {
        constexpr int Size = 64;
        const auto texture = engine::Paint(Size, Size, [](Vec2 pixel) {
            return engine::White.WithAlpha(engine::Clamp01((Size - 1) / 2.0f - glm::length(pixel)));
        });
        return Sprite::Create(texture, {.pixelsPerUnit = Size}, "Number Disc");
    }();
    return sprite;
}

} // namespace

void PoolDonorNumberPreviewV1053::Boot()
{
    const auto object = Object::Create("VANTREL GLOBAL NUMBER PREVIEW V1053");
    object->KeepAcrossLoads();
    object->Add<PoolDonorNumberPreviewV1053>();
}

Color PoolDonorNumberPreviewV1053::DonorColor(int ballNumber, int snookerValue)
{
    static const Color Snooker[] = {Rgb(210, 10, 12),  Rgb(255, 225, 0),  Rgb(0, 150, 55), Rgb(145, 72, 25),
                                    Rgb(20, 100, 220), Rgb(245, 85, 155), Rgb(17, 17, 17)};
    static const Color Pool[] = {Rgb(255, 255, 0), Rgb(0, 0, 187), Rgb(255, 0, 0),  Rgb(187, 0, 187),
                                 Rgb(255, 102, 0), Rgb(0, 187, 0), Rgb(170, 34, 0), Rgb(17, 17, 17)};
    if (snookerValue >= 1 && snookerValue <= 7) return Snooker[snookerValue - 1];
    if (ballNumber < 1 || ballNumber > 15) return engine::White;
    return Pool[(ballNumber - 1) % 8];
}

Ref<Object> PoolDonorNumberPreviewV1053::CreatePin(const PrototypeBall& ball)
{
    const std::string number = std::to_string(ball.SnookerValue > 0 ? ball.SnookerValue : ball.BallNumber);
    const auto root = Object::Create("DONOR Number Preview " + number);
    const auto pin = Object::Create("NumberPreviewAsset", root)->Add<SpriteRenderer>();
    pin->sprite = engine::Assets::Sprite("vantrelglobal/Texture2D/NumberPreviewAsset");
    pin->color = DonorColor(ball.BallNumber, ball.SnookerValue);
    pin->Pose().SetLocalScale(PinScale);
    pin->SetSortingOrder(Sort);
    const auto disc = Object::Create("DONOR Number White Circle", root)->Add<SpriteRenderer>();
    disc->sprite = Disc();
    disc->Pose().SetLocalPosition({0, Head, -0.01f});
    disc->Pose().SetLocalScale(DiscScale);
    disc->SetSortingOrder(Sort + 1);
    const auto text = Object::Create("DONOR Number Text", root)->Add<engine::WorldText>();
    text->Pose().SetLocalPosition({0, Head, -0.02f});
    text->fontSize = 42;
    text->characterSize = number.size() == 1 ? 0.092f : 0.075f;
    text->bold = true;
    text->richText = false;
    text->foreign = true;
    text->color = engine::Black;
    text->anchor = text->alignment = engine::Anchor::MiddleCenter;
    text->SetText(number);
    text->SetSortingOrder(Sort + 2);
    return root;
}

void PoolDonorNumberPreviewV1053::CreateMarkers()
{
    for (const auto& ball : engine::FindAll<PrototypeBall>())
        if (!ball->IsCueBall() && ball->IsOnTable() &&
            std::ranges::none_of(markers, [&](const Marker& m) { return m.ball == ball; }))
            markers.push_back({ball, CreatePin(*ball)});
}

void PoolDonorNumberPreviewV1053::Update()
{
    const bool wanted = Input::IsHeld(engine::Key::Space) && !Input::SomebodyTypes();
    if (wanted && !preview && engine::FindFirst<VRXReplayTvPlayerV30>()) return; // there Space means pause
    if (wanted && !preview) CreateMarkers();
    preview = wanted;
}

bool PoolDonorNumberPreviewV1053::Animate(Marker& marker) const
{
    if (!marker.ball || !marker.root) return false;
    const float step = engine::Time::UnscaledDelta() / AnimSeconds;
    marker.anim = engine::Clamp01(marker.anim + (preview && marker.ball->IsOnTable() ? step : -step));
    const float radius = marker.ball->Radius, shown = (1 - std::cos(engine::Pi * marker.anim)) / 2;
    const Vec2 at = marker.ball->Position() + Vec2(0, radius * HeightPerRadius);
    marker.root->transform.SetPosition({at.x, at.y, -1.15f});
    marker.root->transform.SetLocalScale(4 * radius * shown);
    return marker.anim > 0 || preview;
}

void PoolDonorNumberPreviewV1053::LateUpdate()
{
    std::erase_if(markers, [this](Marker& marker) {
        if (Animate(marker)) return false;
        if (marker.root) engine::Destroy(marker.root);
        return true;
    });
}
