/*
 * Fills the list of looks with what can be changed during a match, and ties each choice to its
 * effect. Some choices add or remove a component on the match, some draw over it, and others are
 * asked for at the moment they matter. Because components go with their match, the handler on
 * Doors::matchBuilt puts the chosen ones onto each new match. Choices are looked up by their
 * English text, so a renamed row must be renamed at its lookups too.
 */
#include "legacy/looks/looks.h"

#include "device/doors.h"
#include "device/visual_settings.h"
#include "editing/choices.h"
#include "editing/keys.h"
#include "engine/core/time.h"
#include "engine/graphics/screen.h"
#include "engine/storage/assets.h"
#include "legacy/looks/cue_pages.h"
#include "legacy/looks/first_bot.h"
#include "legacy/looks/older_ball.h"
#include "legacy/looks/pocket_frames.h"
#include "legacy/looks/reference_guide.h"
#include "legacy/looks/spin_pulse.h"
#include "legacy/looks/turn_cards.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/prototype_ball.h"

namespace {

// Empty when there is no match, so callers test it before use.
Ref<GameRebuildBootstrap> Match() { return engine::FindFirst<GameRebuildBootstrap>(); }

// A choice that is a component on the match: there while the choice stands, in this match and the next.
template <class T>
void Have(GameRebuildBootstrap& match, bool wanted)
{
    // Compares what is there with what is wanted, so a repeated call neither adds a second
    // component nor destroys one twice.
    const auto there = match.Owner().Get<T>();
    if (wanted && !there)
        match.Owner().Add<T>(match);
    else if (!wanted && there)
        engine::Destroy(Ref<engine::Component>(there));
}

template <class T>
Choice Row(std::string text, std::string arabic, std::vector<std::string> values)
{
    Choice row{std::move(text), std::move(arabic), std::move(values), IsAtMatch};
    // Value 1 adds the component and any other removes it, so this suits rows of two values with
    // today's look first.
    row.set = [](int value) {
        if (const auto match = Match()) Have<T>(*match, value == 1);
    };
    return row;
}

// The finest edges and textures that the card gives, whatever the player's choice of quality.
void DrawFinely()
{
    constexpr int64_t ManyPixels = 7'000'000;
    engine::Screen::SetLines(0);
    // Four samples below 7 million pixels, two from there on: 2560 by 1440 is about 3.7 million
    // and gets 4, while 3840 by 2160 is about 8.3 million and gets 2. The product is taken in 64
    // bits.
    engine::Screen::SetSmoothing(int64_t(engine::Screen::Width()) * engine::Screen::Height() < ManyPixels ? 4 : 2);
    Texture::SetQuality(false, true);
}

bool PlayFirstEngine(GameRebuildBootstrap& match)
{
    // False means that this player does not take the turn. The choice is read at each turn, so the
    // component may stay on the match after a change back; it does nothing until BeginTurn starts
    // it.
    if (Choices::Looks().Chosen("Opponent") != 1) return false;
    Have<FirstBot>(match, true);
    return match.Owner().Get<FirstBot>()->BeginTurn();
}

void DrawPocket(const gui::Rect& rect, int which)
{
    using Frames = PocketAnimationFrames;
    const auto& frame = Frames::At(which == 1 ? Frames::Corner : Frames::Middle, engine::Time::Unscaled());
    const auto picture = engine::Assets::Texture(frame.textureResource);
    if (!picture) return;
    // A rect 180 high shows the frame at its own size; one of 150 shows it at 0.83.
    const float w = float(picture->Width()), h = float(picture->Height()), scale = rect.h / 180;
    // Each picture's pivot stays where it is.
    const Vec2 corner = rect.Center() - Vec2(frame.pivot.x, 1 - frame.pivot.y) * frame.rect.Size() * scale;
    // The part of the picture to draw is given in shares of its width and height, not in pixels.
    gui::Draw({corner.x, corner.y, frame.rect.w * scale, frame.rect.h * scale}, picture,
              {frame.rect.x / w, frame.rect.y / h, frame.rect.w / w, frame.rect.h / h});
}

void DrawLastSeconds(const gui::Rect& rect, int)
{
    const auto match = Match();
    const int left = match ? LastFiveSeconds(*match) : 0;
    if (left == 0) return;
    // A square as high as the rect, centred across it. The second, lighter disc is 3 smaller on
    // each side, which leaves a dark ring.
    const gui::Rect badge{rect.Center().x - rect.h / 2, rect.y, rect.h, rect.h};
    gui::Rounded(badge, Color::Hex(0x2b3135), int(rect.h / 2));
    gui::Rounded({badge.x + 3, badge.y + 3, badge.w - 6, badge.h - 6}, Color::Hex(0xfafbfc), int(rect.h / 2) - 3);
    gui::PlainLabel(badge, std::to_string(left), rect.h * 0.6f, 0, gui::tone::Ground);
}

} // namespace

void AddMatchLooks()
{
    Choices& looks = Choices::Looks();

    // The place of a name in this list is cast straight to BallStyle, so the order here must be
    // that of the enum.
    Choice balls{
        "Balls",
        "الكرات",
        {"Today", "Lit spheres", "Flat", "Fine spheres", "9-ball skins", "9-ball sprites", "Rolling", "Six parts"},
        [] { return IsAtMatch() && HasBallsToDress(*Match()); }};
    balls.set = [](int style) {
        if (const auto match = Match()) DressBalls(*match, BallStyle(style));
    };
    balls.isOffered = [](int style) {
        const auto match = Match();
        return match && IsOffered(BallStyle(style), match->currentGameLevel);
    };
    balls.draw = [](const gui::Rect& rect, int style) {
        if (const auto match = Match()) gui::DrawFitted(rect, PortraitOf(BallStyle(style), match->currentGameLevel));
    };
    looks.Add(balls);
    using Settings = PoolRuntimeVisualSettingsV1044;
    Choice fine{"Finest drawing", "أدق رسم", {"Off", "On"}, IsAtMatch};
    // Sets the present preset over again whether the choice is now on or off. With "On", the
    // Applied handler below lays the finest drawing over the preset; with "Off", the preset's own
    // values stand.
    fine.set = [](int) { Settings::SetQualityPreset(Settings::GetQualityPreset()); };
    looks.Add(fine);
    // Asks for the choice each time settings are applied, so that a later change of quality does
    // not undo the finest drawing.
    Settings::Applied.Always([] {
        if (Choices::Looks().Chosen("Finest drawing") == 1) DrawFinely();
    });
    looks.Add(Row<ReferenceAimGuide>("Aim guide", "دليل التصويب", {"Today", "Reference"}));
    looks.Add({"Opponent", "الخصم", {"Today", "First engine"}, IsAtMatch}); // asked at each of its turns
    looks.Add(Row<VRXMobileLevel15NormalSpinPowerPulseV3537>("Spin ball", "كرة السبين", {"Today", "Old"}));
    looks.Add(Row<CuePages>("Cue list", "قائمة العصي", {"Today", "Pages"}));
    looks.Add(Row<VRXTurnHudExactArtDriverV6>("Turn cards", "بطاقات الدور", {"Today", "Exact art"}));
    looks.Add(Row<LargeTurnCountdownV8>("Large countdown", "عداد كبير", {"Off", "On"}));
    // This row and the pocket frames have no set: they change nothing on the match and draw when
    // shown, so they need no part in matchBuilt either.
    Choice seconds{"Last five seconds", "آخر خمس ثوان", {"Off", "On"}, IsAtMatch};
    seconds.show = DrawLastSeconds;
    looks.Add(seconds);
    Choice pockets{"Pocket frames", "صور الجيوب", {"Off", "Corner", "Middle"}, IsAtMatch};
    pockets.show = DrawPocket;
    pockets.showHeight = 150;
    looks.Add(pockets);

    Doors::playComputersTurn = PlayFirstEngine;
    // The opponent is left out here, since PlayFirstEngine adds its component when a turn comes.
    Doors::matchBuilt.Always([](GameRebuildBootstrap& match) { // what was chosen holds for the next match, too
        DressBalls(match, BallStyle(Choices::Looks().Chosen("Balls")));
        const auto is = [](const char* text) { return Choices::Looks().Chosen(text) == 1; };
        Have<ReferenceAimGuide>(match, is("Aim guide"));
        Have<VRXMobileLevel15NormalSpinPowerPulseV3537>(match, is("Spin ball"));
        Have<CuePages>(match, is("Cue list"));
        Have<VRXTurnHudExactArtDriverV6>(match, is("Turn cards"));
        Have<LargeTurnCountdownV8>(match, is("Large countdown"));
    });
}
