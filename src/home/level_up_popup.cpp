/*
 * Keeps level gains in preferences and shows them once, after a match. TryShowIfLeveledUp only
 * records: a level above both the seen and the pending one becomes the pending one.
 * ShowPendingAfterMatch uses that record up, marks the level as seen and creates a canvas with the
 * component on it. Awake then builds the panel, and Update keeps stars flying from the picture
 * until OK, the close key or back destroys the canvas.
 */
#include "home/level_up_popup.h"

#include "Online/session/player_identity.h"
#include "app/prefs.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "engine/storage/preferences.h"
#include "home/account_level.h"
#include "settings/dark_panel.h"

#include <algorithm>
#include <random>

using engine::Color;
using engine::Object;
using engine::Preferences;
using engine::Ref;
using engine::Time;
using engine::Vec2;

namespace {

constexpr const char *LastSeenLevelKey = "VRX_LEVELUP_LAST_SEEN_V1_", *PendingLevelKey = "VRX_LEVELUP_PENDING_V1_";
constexpr int OverTheHome = 32000;
constexpr int HardDezirAdivov = 14; // the level that opens its table without aim assist
constexpr Color GoldColor{1, 0.82f, 0.2f}, PanelColor = Color::Hex(0x101a2b), HeaderColor = Color::Hex(0x060a12),
                                           Rim = Color::Hex(0xb9913c), Soft{0.9f, 0.9f, 0.9f};
// Measured from the middle of the panel, like the stars themselves, because the Sparks area has
// the panel's size and middle. It lies over the ArtFrame picture.
constexpr Vec2 PlaneCenter{-340, -60};
constexpr float SparksEvery = 0.15f;

// Both keys are built anew at each use and never stored, so a different answer from AccountKey
// takes effect at once.
std::string SeenKey() { return PlayerIdentity::AccountKey(LastSeenLevelKey); }
std::string PendingKey() { return PlayerIdentity::AccountKey(PendingLevelKey); }

float Between(float from, float to)
{
    static std::minstd_rand random{std::random_device{}()};
    return std::uniform_real_distribution<float>(from, to)(random);
}

ui::Label Words(const char* text, float size, const Color& color = engine::White)
{
    return {text, size, false, color, engine::Anchor::MiddleLeft, {}, 16};
}

} // namespace

// Shows nothing itself. With 5 seen and nothing pending, 7 becomes pending, a later 6 is ignored
// and 8 replaces 7, so several gains end in one popup for the highest.
void VRXLevelUpPopupV1::TryShowIfLeveledUp(int accountLevel)
{
    accountLevel = std::clamp(accountLevel, 1, 100);
    const std::string seen = SeenKey(), pending = PendingKey();
    if (!Preferences::Has(seen))
        VRXPrefsV1::SetInt(seen, accountLevel); // what the player already has is no news
    else if (accountLevel > std::max(Preferences::GetInt(seen), Preferences::GetInt(pending)))
        VRXPrefsV1::SetInt(pending, accountLevel);
}

void VRXLevelUpPopupV1::ShowPendingAfterMatch()
{
    const std::string seen = SeenKey(), pending = PendingKey();
    // An account without a seen level gets its present one as the base, so that later gains have
    // something to be compared with.
    if (!Preferences::Has(seen)) TryShowIfLeveledUp(PoolAccountLevelProgression::ResolveAccountLevel());
    const int level = Preferences::GetInt(pending);
    // A pending level below 1 stands for no news.
    if (level < 1) return;
    // The record is moved from pending to seen and saved before the popup exists, so a second call
    // finds nothing pending and cannot show the same level again.
    VRXPrefsV1::DeleteKey(pending);
    VRXPrefsV1::SetInt(seen, level);
    VRXPrefsV1::Save();
    ui::CreateCanvas("VRX_LevelUpPopupV1", ui::Canvas::Scaling::Expand, {1240, 720}, OverTheHome)
        ->Owner()
        .Add<VRXLevelUpPopupV1>(level);
}

void VRXLevelUpPopupV1::Awake()
{
    const Ref<Object> canvas(&Owner());
    dark::Shield(canvas, "Backdrop", {0, 0, 0, 0.65f});
    // Three units larger than the panel on each side, so what stays visible behind the panel is a
    // thin golden edge.
    dark::Board(canvas, "Rim", {0, 0, 1106, 626}, Rim);
    const auto panel = dark::Board(canvas, "Panel", {0, 0, 1100, 620}, PanelColor, true);
    dark::Board(panel, "Header", {0, 265, 1084, 76}, HeaderColor);
    ui::Build(panel, {{"Title",
                       ui::Label{"Leveled up to level " + std::to_string(level),
                                 38,
                                 ui::Bold,
                                 engine::White,
                                 engine::Anchor::MiddleCenter,
                                 {},
                                 20},
                       ui::Centre{0, 265, 860, 70}},
                      {"ArtFrame", ui::Picture{"VRXLevelUp/level-up", {}, true}, ui::Centre{-300, -25, 430, 430}}});
    // Built after the picture but before the words and keys, so the stars pass over the picture
    // and behind the text.
    area = ui::Build(panel, {"Sparks", ui::Empty{}, ui::Centre{0, 0, 1100, 620}});

    // Level 14 gets its own two paragraphs. Other levels get one general line, and LineThree is
    // still built but stays empty.
    const bool opensHardTable = level == HardDezirAdivov;
    const char* what = opensHardTable ? "Now you can enjoy Dezir Adivov without aim assist. It's more difficult, but "
                                        "the prizes are bigger, meaning you can level up faster."
                                      : "Keep playing to unlock new rewards and reach higher levels.";
    const char* choice = opensHardTable ? "Of course, if you prefer, you can stay at the level with aim assist and "
                                          "continue leveling up."
                                        : "";
    ui::Build(panel, {{"LineOne", Words("That's it! With this win, you level up", 31), ui::Centre{165, 160, 360, 84}},
                      {"LevelStar",
                       ui::Picture{"vantrelglobal/Texture2D/Level Start"},
                       ui::Centre{465, 162, 92, 92},
                       {{"StarLevel", ui::Label{std::to_string(level), 32, ui::Bold, {0.25f, 0.15f, 0}},
                         ui::Centre{0, -3, 70, 50}}}},
                      {"LineTwo", Words(what, 25, Soft), ui::Centre{245, 35, 520, 130}},
                      {"LineThree", Words(choice, 25, Soft), ui::Centre{245, -95, 520, 110}}});
    dark::AddKey(panel, "OkButton", "OK", {245, -225, 320, 76}, 34, [this] { Close(); }).Show("OK", true);
    dark::AddCloseKey(panel, "Close", {496, 265, 68, 60}, 32, [this] { Close(); });
    // Needed for TakeBack(this) in Update. OnDestroy closes the screen again, whichever way the
    // popup ends.
    engine::Input::OpenScreen(this);
}

void VRXLevelUpPopupV1::OnDestroy() { engine::Input::CloseScreen(this); }
// The owner is the canvas, so the panel and all flying stars go with it.
void VRXLevelUpPopupV1::Close() { engine::Destroy(Ref<Object>(&Owner())); }

void VRXLevelUpPopupV1::AddSparks()
{
    constexpr Color Palette[] = {{1, 0.85f, 0.2f}, {1, 1, 1}, {1, 0.55f, 0.15f}, {0.5f, 0.85f, 1}};
    for (int i = 0; i < 4; ++i) {
        // The two angles are independent: start places the star within 60 units of PlaneCenter,
        // angle sets where it flies.
        const float size = Between(18, 34), angle = Between(0, 2 * engine::Pi), start = Between(0, 2 * engine::Pi);
        const auto star = ui::Build(area, {"Spark", ui::Picture{"vantrelglobal/Texture2D/tab_white_star", {}, true},
                                           ui::Centre{0, 0, size, size}})
                              ->Get<ui::Image>();
        // The cast cuts off the fraction, so 2.7 picks colour 2. The upper bound stays below 4 to
        // keep the index within the four colours.
        star->color = Palette[size_t(Between(0, 3.99f))];
        // The second vector is the whole way of 120 to 220 units, covered during the star's life
        // of 0.9 to 1.4 seconds, not a speed.
        sparks.push_back({star, PlaneCenter + 60 * Between(0, 1) * Vec2(std::cos(start), std::sin(start)),
                          Between(120, 220) * Vec2(std::cos(angle), std::sin(angle)), Time::Unscaled(),
                          Between(0.9f, 1.4f)});
    }
}

void VRXLevelUpPopupV1::Update()
{
    if (engine::Input::TakeBack(this)) return Close();
    const float now = Time::Unscaled();
    if (now >= nextSparks) {
        AddSparks();
        // Counted from now and not from the missed moment, so a long frame brings one burst of
        // four and no backlog.
        nextSparks = now + SparksEvery;
    }
    // A star is destroyed and dropped from the list in the same pass, so no later frame touches a
    // dead one. Halfway through its life k is 0.5: the star has gone half its way, has 0.8 of its
    // size and is still 0.75 opaque, because the fading speeds up towards the end.
    std::erase_if(sparks, [now](const Spark& spark) {
        const float k = (now - spark.bornAt) / spark.life;
        if (k >= 1) {
            engine::Destroy(Ref<Object>(&spark.star->Owner()));
            return true;
        }
        spark.star->Pose().SetAnchoredPosition(spark.from + spark.way * k);
        spark.star->Pose().SetLocalScale(1 - 0.4f * k);
        spark.star->color.a = 1 - k * k;
        return false;
    });
}
