/*
 * Draws a card for each player at the top of the camera's view and a large number over the table,
 * both filled anew from the match in LateUpdate. Awake builds the pieces and puts another status
 * row away; OnDestroy shows that row again. The two cards share one green frame, which moves to
 * the side to play and whose texture UpdateMask repaints as the turn's time shrinks. SecondsLeft
 * feeds the cards, the large number and LastFiveSeconds, so they change at the same moment.
 */
#include "legacy/looks/turn_cards.h"

#include "engine/graphics/camera.h"
#include "engine/storage/assets.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/turn_clock.h"
#include "match/hud/status_overlay.h"
#include "match/presentation/match_scene.h"

using engine::Assets;
using engine::WorldText;
using Cards = VRXTurnHudExactArtDriverV6;

namespace {

const std::string Art = "VRXTurnHudExactV6/";
constexpr int CardOrder = 32600, CountdownOrder = 32680;
constexpr Vec2 BarSize{2.15f, 0.433f}, FrameSize{1.3f, 1.55f};
constexpr float FaceSize = 1.04f, MaskStep = 0.004f;
constexpr int MaskWidth = 131, MaskHeight = 156;

Ref<WorldText> AddText(Ref<Object> parent, const char* name, float size, int order)
{
    const auto text = Object::Create(name, parent)->Add<WorldText>();
    text->fontSize = 64;
    text->characterSize = size;
    text->anchor = text->alignment = engine::Anchor::MiddleCenter;
    text->richText = false;
    text->foreign = true;
    text->SetSortingOrder(order);
    return text;
}

void ShowTodaysRow(bool on)
{
    for (const auto& row : engine::FindObjects("VRX V35.7 LEVEL 15 MOBILE CLASSIC STATUS HUD", true))
        row->SetActive(on);
}

// In whole seconds, while a turn is played.
int SecondsLeft(const GameRebuildBootstrap& match)
{
    // Rounding up makes 4.2 read 5 and 0.1 read 1, so 0 comes only when the time is out or a shot
    // is running. The negated test also sends a NaN to 0 before it reaches the cast.
    const float left = match.clock.turnTimeRemaining;
    return match.shotInProgress || !(left > 0) ? 0 : int(std::ceil(left));
}

} // namespace

int LastFiveSeconds(const GameRebuildBootstrap& match)
{
    const int left = SecondsLeft(match);
    return left <= 5 ? left : 0;
}

void Cards::Awake()
{
    ShowTodaysRow(false);
    root = Object::Create("VRX TURN HUD EXACT ART V6");
    const auto add = [&](const char* name, const std::string& picture, Vec2 size, int order) {
        return match.scene.CreateSpriteVisual(root, name, Assets::Sprite(picture), {0, 0, -1.4f}, size,
                                              CardOrder + order);
    };
    for (const MatchTurn side : {MatchTurn::Player, MatchTurn::Opponent}) {
        Card& card = cards[side];
        card.face = add("FACE", "VRXMobileClassicStatusV357/avatar8ball_blue", {FaceSize, FaceSize}, 0);
        card.frame = add("INACTIVE TIMER FRAME", Art + "TimerFrameInactive", FrameSize, 2);
        card.bar = add("NAME BACK", Art + "PlayerNameBackBlue", BarSize, 4);
        card.name = AddText(root, "NAME", 0.034f, CardOrder + 5);
        card.clock = AddText(root, "TIMER TEXT", 0.024f, CardOrder + 5);
    }
    activeFrame = add("ACTIVE GREEN TIMER FRAME", Art + "TimerFrameGreenActive", FrameSize, 3);

    mask = Texture::Create(MaskWidth, MaskHeight);
    activeFrame->sprite = Sprite::Create(mask);
    // The mask has replaced the picture the frame was made with, and its own size may differ, so
    // the scale is worked out again from the new sprite.
    activeFrame->Pose().SetLocalScale(Vec3(FrameSize / activeFrame->sprite->Size(), 1));
    clockwise.reserve(size_t(MaskWidth * MaskHeight));
    for (int y = 0; y < MaskHeight; ++y)
        for (int x = 0; x < MaskWidth; ++x) {
            // With x before y the angle starts straight up and grows to the right, around pixel
            // (65, 90). A pixel right of that point gets 0.25, one below it 0.5, and one to the
            // left -0.25, which becomes 0.75.
            const float angle = std::atan2(float(x - 65), float(y - (MaskHeight - 66))) / (2 * engine::Pi);
            clockwise.push_back(angle < 0 ? angle + 1 : angle);
        }
}

void Cards::OnDestroy()
{
    if (root) engine::Destroy(root);
    ShowTodaysRow(true);
}

// The green frame goes clockwise as time does.
void Cards::UpdateMask(float remaining)
{
    // Painting goes over 20436 pixels, so a change under 0.004 of the turn is passed over. The
    // starting value -1 lies far enough from any share to force the first painting.
    if (std::abs(remaining - maskRemaining) < MaskStep) return;
    maskRemaining = remaining;
    const auto frame = Assets::Texture(Art + "TimerFrameGreenActive");
    if (!frame) return;
    const auto pixels = mask->Edit();
    for (int y = 0; y < MaskHeight; ++y)
        for (int x = 0; x < MaskWidth; ++x) {
            const size_t i = size_t(y * MaskWidth + x);
            // With 0.25 left only angles from about 0.75 on stay open, the last quarter of the way
            // round. At 1 the limit lies just under 0, so the whole frame shows.
            const bool isOpen = clockwise[i] >= 1 - remaining - 0.00015f;
            pixels[i] =
                isOpen ? engine::ToBytes(frame->Sample((float(x) + 0.5f) / MaskWidth, (float(y) + 0.5f) / MaskHeight))
                       : engine::Color32{0, 0, 0, 0};
        }
}

void Cards::LateUpdate()
{
    const auto& camera = *match.gameCamera;
    const float top = camera.ViewportToWorld({0, 1, 0}).y;
    const float middle = camera.ViewportToWorld({0.5f, 0, 0}).x;
    for (const MatchTurn side : {MatchTurn::Player, MatchTurn::Opponent}) {
        const Card& card = cards[side];
        // The cards mirror each other about the view's middle: faces 0.85 to either side, bars 1.8
        // further out.
        const float out = side == MatchTurn::Player ? -1 : 1;
        const bool active = match.currentTurn == side;
        const Vec2 face(middle + out * 0.85f, top - 0.66f), bar(face.x + out * 1.8f, top - 0.34f);
        const auto put = [](const auto& piece, Vec2 at) { piece->Pose().SetPosition({at.x, at.y, -1.4f}); };
        put(card.face, face);
        put(card.frame, face + Vec2(0, -0.115f));
        put(card.bar, bar);
        put(card.name, bar);
        put(card.clock, face + Vec2(0, -0.732f));
        if (const auto shown = match.statusOverlay->FaceOf(side)) {
            card.face->sprite = shown;
            // The longer side is fitted: a 2 by 1 sprite is scaled by 0.52 and fills 1.04 by 0.52,
            // so faces keep their shape.
            card.face->Pose().SetLocalScale(FaceSize / std::max(shown->Size().x, shown->Size().y));
        }
        card.bar->sprite = Assets::Sprite(Art + (active ? "PlayerNameBackGreen" : "PlayerNameBackBlue"));
        card.name->SetText(match.displayName[side]);
        card.clock->SetText(active ? std::to_string(SecondsLeft(match)) : "");
        if (active) put(activeFrame, face + Vec2(0, -0.115f));
    }
    UpdateMask(engine::Clamp01(match.clock.turnTimeRemaining / match.clock.CurrentTurnDurationSeconds()));
}

void LargeTurnCountdownV8::Awake()
{
    number = AddText(Ref<Object>(&Owner()), "DONOR TURN COUNTDOWN 7 TO 1", 0.72f, CountdownOrder);
}

void LargeTurnCountdownV8::OnDestroy()
{
    if (number) engine::Destroy(Ref<Object>(&number->Owner()));
}

void LargeTurnCountdownV8::LateUpdate()
{
    constexpr int First = 7;
    const int left = SecondsLeft(match);
    const bool shown = left > 0 && left <= First;
    number->SetText(shown ? std::to_string(left) : "");
    const Vec3 table = match.scene.tableSurface->Pose().Position();
    number->Pose().SetPosition({table.x, table.y, -1.45f});
    // Grows more solid as time runs out: alpha 0.18 at 7, 0.26 at 4, 0.34 at 1. Outside that range
    // the text is empty, so the value doesn't matter.
    number->color = {1, 1, 1, engine::Lerp(0.34f, 0.18f, float(left - 1) / (First - 1))};
}
