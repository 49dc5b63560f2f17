/*
 * Lays out the upright match screen once and then keeps its labels up to date. Open makes the
 * canvas and adds the component, whose Awake builds the parts under one root at fixed places in
 * 760 x 800 units. The texts and borders that change are kept as references, and Update fills them
 * each frame from the turn controller, the sound switch and the stored wins and coins. The turn
 * controller must exist before the screen opens, because Awake already asks it who is playing.
 */
#include "legacy/prototype/match_hud.h"

#include "device/level_scenes.h"
#include "device/pref_keys.h"
#include "device/sound_switches.h"
#include "device/wallet.h"
#include "engine/storage/preferences.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "languages/arabic_shaping.h"
#include "legacy/prototype/controls.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/turn_controller.h"

using engine::Anchor;
using engine::Color;
using engine::Preferences;
using engine::Ref;
using ui::TopLeft;

namespace {

constexpr float Width = 760, Height = 800;
constexpr Color Gold = Color::Hex(0xdec25f), Dark{0.04f, 0.04f, 0.04f};
const kit::Look Green{9,
                      {{0, Color::Hex(0x86cc2e)}, {0.5f, Color::Hex(0x539b09)}, {1, Color::Hex(0x3c7604)}},
                      Color::Hex(0x1c3a04),
                      1.5f};

std::string Words(BallGroup group)
{
    // An open table has no group to name yet, so the label stays blank.
    return group == BallGroup::Open ? "" : group == BallGroup::Solids ? "SOLIDS" : "STRIPES";
}

} // namespace

Ref<engine::Object> PoolVideoMatchedGameplay::Open(PoolBootstrap& game)
{
    const auto canvas =
        ui::CreateCanvas("PROTOTYPE SCREEN", ui::Canvas::Scaling::Expand, {Width, Height}, kit::layer::PrototypePage);
    canvas->Owner().Add<PoolVideoMatchedGameplay>(game);
    return &canvas->Owner();
}

void PoolVideoMatchedGameplay::Awake()
{
    root = ui::Build(&Owner(), {"VRW VIDEO MATCH GAMEPLAY V138", ui::Empty{}, ui::Centre{0, 0, Width, Height}});
    ui::Build(root, {{"TOP SHADE", ui::Box{{0.11f, 0.065f, 0.035f, 0.72f}}, TopLeft{0, 0, Width, 145}},
                     {"BOTTOM SHADE", ui::Box{{0.1f, 0.055f, 0.03f, 0.64f}}, TopLeft{0, 678, Width, 122}}});
    // The kind of opponent is read once, here and for the avatar below. A change of twoPlayers
    // during the match would not reach this screen.
    const char* other = game.turns->twoPlayers ? "Player 2" : "8-Bot";
    // The player's name is also read just once, with "Player" standing in when none is stored.
    AddNameBar("PLAYER NAME", Preferences::GetString(prefs::PlayerNameOfServer, "Player"), 38, Anchor::MiddleLeft);
    AddNameBar("OPPONENT NAME", other, 504, Anchor::MiddleRight);
    player = AddAvatar("PLAYER AVATAR", "VRXMobileClassicStatusV357/avatar8ball_blue", 146, true);
    opponent =
        AddAvatar("OPPONENT AVATAR",
                  game.turns->twoPlayers ? "VRXMobileClassicStatusV357/avatar8ball_yellow" : "OriginalGame/avatar8bot",
                  524, false);
    AddScore();
    const auto clock = ui::Build(root, {"VRW TURN TIMER", ui::Box{}, TopLeft{275, 8, 70, 34}});
    // Two equal stops give a flat plate with rounded corners. The score box and the chat bar use
    // the same trick.
    kit::Dress(*clock, {8, {{0, Dark}, {1, Dark}}});
    timer = ui::Build(clock, {"Timer Text", ui::Label{"", 20, ui::Bold}, ui::Fill{}})->Get<ui::Text>();
    // Power and spin get the game itself and work on their own; this class keeps no reference to
    // them.
    ui::Build(root, {"POWER - VIDEO MATCH", ui::Box{}, TopLeft{726, 180, 24, 380}})
        ->Add<PoolOriginalPowerRelease>(game);
    ui::Build(root, {"SPIN - VIDEO MATCH", ui::Box{{}, ui::Touchable}, TopLeft{326, 584, 108, 108}})
        ->Add<PoolSpinPad>(game);
    AddButtons();
    turn = ui::Build(root, {"TURN STATUS", ui::Label{"", 14, ui::Bold, {1, 1, 1, 0.82f}}, TopLeft{230, 750, 300, 28}})
               ->Get<ui::Text>();
}

// Builds the green bar first and the text inside it, 14 units in from the sides. A long name
// shrinks from size 18 down to 11 to stay within the 218 units of the bar.
Ref<ui::Text> PoolVideoMatchedGameplay::AddNameBar(const char* name, const std::string& value, float x,
                                                   Anchor alignment)
{
    const auto bar = ui::Build(root, {std::string(name) + " BAR", ui::Box{}, TopLeft{x, 8, 218, 34}});
    kit::Dress(*bar, Green);
    const auto text =
        ui::Build(bar, {name, ui::Label{"", 18, ui::Bold, {}, alignment}.ShrinksTo(11), ui::Fill{14, 2, 14, 2}})
            ->Get<ui::Text>();
    text->foreign = true;
    // Names go through the Arabic fix before they are shown, since a player may have written one
    // in that script.
    text->SetValue(VRXArabicPlayerNamesFixV1::FixArabicName(value));
    return text;
}

// Stacks three layers in a square of 90: the border fills it, the background leaves 3 units of it
// showing as a frame, and the picture sits 7 units in. The order of building matters, as the later
// ones cover the earlier. Score and group hang on the root and not on the avatar, so their places
// count from the screen's corner.
PoolVideoMatchedGameplay::Side PoolVideoMatchedGameplay::AddAvatar(const char* name, const char* picture, float x,
                                                                   bool isPlayer)
{
    Side side;
    const auto avatar = ui::Build(root, {name, ui::Empty{}, TopLeft{x, 42, 90, 90}});
    const auto border = ui::Build(avatar, {"BORDER", ui::Box{}, ui::Fill{}});
    kit::Dress(*border, {12, {{0, engine::White}, {1, engine::White}}});
    // Kept because Update recolours it to show whose turn it is.
    side.border = border->Get<ui::Image>();
    const auto back = ui::Build(avatar, {"BG", ui::Box{}, ui::Fill{3, 3, 3, 3}});
    kit::Dress(*back, isPlayer ? kit::Look{10, {{0, Color::Hex(0x8ed0ff)}, {1, Color::Hex(0x2a6ac0)}}}
                               : kit::Look{10, {{0, Color::Hex(0xffe08a)}, {1, Color::Hex(0xc08a1e)}}});
    ui::Build(avatar, {"IMAGE", ui::Fitted(picture), ui::Fill{7, 7, 7, 7}});
    // Balls potted of the own group, and in the end who has won.
    const float beside = isPlayer ? x + 94 : x - 70;
    // Both sides have their numbers towards the middle, 4 units from the face: the player's at 146
    // + 94 = 240, the opponent's at 524 - 70 = 454, which ends at 520.
    side.score = ui::Build(root, {"SCORE", ui::Label{"", 24, ui::Bold}, TopLeft{beside, 62, 66, 30}})->Get<ui::Text>();
    side.group =
        ui::Build(root, {"GROUP", ui::Label{"", 12, ui::Bold, Gold}, TopLeft{beside, 92, 66, 20}})->Get<ui::Text>();
    return side;
}

void PoolVideoMatchedGameplay::AddScore()
{
    const auto score = ui::Build(root, {"W C SCORE", ui::Box{}, TopLeft{330, 50, 100, 82}});
    kit::Dress(*score, {8, {{0, {0, 0, 0, 0.38f}}, {1, {0, 0, 0, 0.38f}}}});
    // Makes one line of the box, a round chip with its letter and the number beside it, and
    // returns the number's text for Update to fill. A radius of 14 on a chip of 28 makes the
    // circle.
    const auto row = [&](const char* letter, const Color& color, float y) {
        const auto chip = ui::Build(score, {std::string(letter) + " CHIP", ui::Box{}, TopLeft{20, y, 28, 28}});
        kit::Dress(*chip, {14, {{0, color * 1.25f}, {1, color}}, {1, 1, 1, 0.5f}, 1});
        ui::Build(chip, {"TEXT", ui::Label{letter, 18, ui::Bold}, ui::Fill{}});
        // Just 42 units are left for the number, so a long amount shrinks from size 17 down to 9.
        return ui::Build(score,
                         {std::string(letter) + " VALUE",
                          ui::Label{"", 17, ui::Bold, {}, Anchor::MiddleLeft}.ShrinksTo(9), TopLeft{56, y, 42, 28}})
            ->Get<ui::Text>();
    };
    wins = row("W", Color::Hex(0xd26f22), 10);
    coins = row("C", Color::Hex(0x2958c6), 45);
    // The stars mirror each other: one starts 18 units from the left, the other ends at 712 + 30 =
    // 742, 18 from the right.
    for (const float x : {18.0f, 712.0f})
        ui::Build(root, {"TROPHY", ui::Label{"★", 18, false, Gold}, TopLeft{x, 62, 30, 30}});
}

void PoolVideoMatchedGameplay::AddButtons()
{
    const auto home = [] { PoolNavigation::GoHome(); };
    ui::Build(root, {"CLOSE GAME", LeaveButton(), TopLeft{724, 11, 28, 28}});
    const auto chat = ui::Build(root, {"CHAT BAR", ui::Box{}, TopLeft{30, 703, 280, 45}});
    kit::Dress(*chat, {12, {{0, Dark}, {1, Dark}}, {1, 1, 1, 0.16f}, 1});
    ui::Build(chat, {{"CHAT TEXT", ui::Label{"▲  CHAT", 13, ui::Bold, {}, Anchor::MiddleLeft}, TopLeft{14, 4, 210, 37}},
                     {"CHAT GO", ui::Label{"▶", 14, false, Color::Hex(0xd2d2d2)}, TopLeft{228, 5, 42, 35}}});

    // Makes a round button and returns the text of its sign. With an empty action it becomes a
    // mere picture: it takes no touches, gets no click sound, and its sign is drawn at 0.35.
    const auto button = [&](const char* name, float x, const char* sign, std::function<void()> press) {
        const auto made = ui::Build(root, {name, ui::Box{{}, press != nullptr}, TopLeft{x, 704, 36, 36}});
        kit::Dress(*made, {18, {{0, Color::Hex(0x1c1c1c)}, {1, Color::Hex(0x101010)}}, {1, 1, 1, 0.22f}, 1});
        const Color ink(1, 1, 1, press ? 1 : 0.35f);
        if (press) {
            // The action is moved away here, so the tests for whether there is one have to come
            // before this line.
            made->Add<ui::Button>()->OnClick(std::move(press));
            kit::AddClickSound(*made);
        }
        return ui::Build(made, {"TEXT", ui::Label{sign, 20, ui::Bold, ink}, ui::Fill{}})->Get<ui::Text>();
    };
    button("CHAT BUTTON", 590, "●", {});
    button("HELP BUTTON", 630, "?", {});
    // The press flips the switch and no more; the next Update reads it and dims or lights the sign
    // through the reference kept here.
    sound = button("SOUND BUTTON", 670, "♪", [] { SoundSwitches::SetSound(!SoundSwitches::SoundIsOn()); });
    button("MENU BUTTON", 710, "≡", home);
}

void PoolVideoMatchedGameplay::Update()
{
    const PoolLevelOneTurnController& turns = *game.turns;
    timer->SetValue(turns.Clock());
    timer->color = turns.ClockColor();
    sound->color.a = SoundSwitches::SoundIsOn() ? 1 : 0.35f;
    // Until the groups are dealt out there is no count of potted balls to show.
    const bool isOpen = turns.playerGroup == BallGroup::Open;
    for (const bool first : {true, false}) {
        const Side& side = first ? player : opponent;
        // The score is blank on an open table, but a finished match shows it even then, as it also
        // tells who has won.
        side.score->SetValue(isOpen && !turns.matchOver ? "" : turns.Score(first));
        // Just the player's group is stored; the opponent's follows from it.
        side.group->SetValue(Words(first ? turns.playerGroup : Opposite(turns.playerGroup)));
        // The side to play has the white border. Comparing with first serves both: playerTurn
        // false equals first false for the opponent. When the match is over both borders are dull.
        side.border->color = turns.playerTurn == first && !turns.matchOver ? engine::White : Color::Hex(0x8a8072);
    }
    turn->SetValue(turns.TurnText());
    // Wins and coins are read from the store every frame, so a change made elsewhere shows without
    // a call to this screen.
    wins->SetValue(std::to_string(Preferences::GetInt(prefs::PlayerWins)));
    coins->SetValue(FormatWalletAmount(PoolCurrency64::GetCoins()));
}
