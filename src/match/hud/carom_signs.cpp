/*
 * Shows a caption at the table's lower edge and lets earned points float up from where they were
 * scored. The caption's words come from the state of the cup and the table, and are laid out again
 * when they, the page's scale or the language change; places are worked out each frame, so that
 * both follow the camera. The canvas counts in pixels, hence sizes in page units are multiplied by
 * the page's scale. Awake has to run before LateUpdate and ShowPoints, which use its objects.
 */
#include "match/hud/carom_signs.h"

#include "device/doors.h"
#include "engine/core/time.h"
#include "engine/ui/build.h"
#include "kit/layers.h"
#include "kit/plate.h"
#include "languages/language_selector.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/online/carom_table.h"
#include "match/presentation/match_page.h"
#include "match/presentation/match_scene.h"

#include <algorithm>

namespace {

// In units of the match's page.
constexpr float Height = 40, Letters = 27, Margin = 26, Gap = 26, DotSize = 5, PointsLetters = 46;
constexpr Vec2 BesideTheBall{56, 44};
constexpr PhoneOrDesk<float> AboveTheRail{-Height / 3, Height * 3 / 2}; // at a desk the cue ball's spin stands below it
constexpr float Rise = 63, PointsSeconds = 1.3f, FadeSeconds = 0.15f;
constexpr Color Gold = Color::Hex(0xf2c64f), PointsColor{1, 1, 0.65f};
const kit::Look Calm{20, {{0, Color::Hex(0x0b0d10, 0.92f)}, {1, Color::Hex(0x050608, 0.92f)}}, Color::Hex(0xc79b41), 2},
    Trouble{20, {{0, Color::Hex(0x5a1a16)}, {1, Color::Hex(0x4a120f)}}, Color::Hex(0xc79b41), 2};

} // namespace

void CaromSigns::Awake()
{
    const auto canvas = ui::CreateCanvas("Carom signs", ui::Canvas::Scaling::Pixels, {}, kit::layer::CaromSigns);
    // Touches go through to the table beneath.
    canvas->takesTouches = false;
    page = Ref<Object>(&canvas->Owner());
    caption = ui::Build(page, {"Carom live target and connection status", ui::Box{}, ui::Centre{0, 0, Height, Height}});
    caption->Add<ui::CanvasGroup>();
    plate = caption->Get<ui::Image>();
    const ui::Centre anywhere{0, 0, 10, Height};
    const auto made = ui::Build(caption, {{"Turn", ui::Label{"", Letters, ui::Bold}, anywhere},
                                          {"Dot", ui::Box{Gold}, ui::Centre{0, 0, DotSize, DotSize}},
                                          {"Target", ui::Label{"", Letters, ui::Bold, Gold}, anywhere}});
    words = made[0]->Get<ui::Text>();
    dot = made[1]->Get<ui::Image>();
    target = made[2]->Get<ui::Text>();
    // The labels start 10 units wide and get their real width in WriteCaption, so they must not
    // break into lines.
    for (const auto& text : {words, target}) text->wraps = false;
}

void CaromSigns::OnDestroy()
{
    // The caption and the floating points are built under the page and go with it.
    if (page) engine::Destroy(page);
}

Vec2 CaromSigns::OnCanvas(Vec2 world) const { return ui::ScreenToLocal(*page, match.scene.WorldToScreen(world)); }

std::string CaromSigns::WhatHappens() const
{
    // The order is the rank: an error hides whatever else happens, and a rolling shot comes before
    // waiting. Not being ready reads as waiting while the sequence is 0, and as a shot still
    // playing after that.
    if (!cup->Error().empty()) return cup->Error();
    const bool rollsAtServer = !cup->Ready() && cup->Match().sequence > 0; // a moment longer than here
    if (caromTable.IsBusy() || rollsAtServer) return "Playing shot…";
    if (!cup->Ready()) return "Waiting for opponent…";
    return match.currentTurn == MatchTurn::Player ? "Your turn" : "Opponent’s turn";
}

// A plate as wide as its words, which are read from the other side in some languages.
void CaromSigns::WriteCaption()
{
    // The target stands beside the words about the turn alone: these are the conditions under
    // which WhatHappens gets as far as its last line.
    const bool hasTarget = cup->Error().empty() && !caromTable.IsBusy() && cup->Ready() && cup->Cup().targetScore > 0;
    words->SetValue(WhatHappens());
    target->SetValue(hasTarget ? "Target " + std::to_string(cup->Cup().targetScore) : "");
    dot->SetEnabled(hasTarget);
    // Widths are measured after the texts are set. With words 100 and target 60 wide, inside is
    // 100 + 26 + 60 = 186 and the plate 238. The words' centre is then at -43, the target's at 63,
    // and the dot at 20, midway in the gap from 7 to 33.
    const float left = words->PreferredWidth(), right = hasTarget ? target->PreferredWidth() : 0;
    const float inside = left + (hasTarget ? Gap + right : 0), width = inside + 2 * Margin;
    // The sign mirrors the three places around the plate's middle.
    const float side = VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl() ? -1 : 1;
    caption->transform.SetLocalScale(MatchPage().scale);
    ui::Put(*caption, ui::Centre{0, 0, width, Height});
    ui::Put(words->Owner(), ui::Centre{side * (left - inside) / 2, 0, left + 2, Height});
    ui::Put(target->Owner(), ui::Centre{side * (inside - right) / 2, 0, right + 2, Height});
    ui::Put(dot->Owner(), ui::Centre{side * (left + Gap / 2 - inside / 2), 0, DotSize, DotSize});
    kit::Dress(*caption, cup->Error().empty() ? Calm : Trouble);
}

void CaromSigns::LateUpdate()
{
    // Has to come first, as WhatHappens reads the cup.
    if (!cup) return caption->SetActive(false); // it is over
    const float now = engine::Time::Unscaled(), unit = MatchPage().scale;
    // WhatHappens gives English words whatever the language, so the language's code is part of
    // what is compared. A new scale changes the layout even when the words stay.
    const std::string all =
        WhatHappens() + std::to_string(unit) + VantrelGlobalLanguageSelectorV172::CurrentLanguageCode();
    if (all != written) {
        written = all;
        writtenAt = now;
        WriteCaption();
    }
    // Counts from the last rewriting, so changed words fade in within 0.15 seconds.
    caption->Get<ui::CanvasGroup>()->alpha = engine::Clamp01((now - writtenAt) / FadeSeconds);
    const engine::Bounds table = match.scene.tableSurface->Bounds();
    const Vec2 foot = OnCanvas({table.center.x, table.Min().y});
    caption->Get<ui::Image>()->Pose().SetAnchoredPosition(foot + Vec2(0, unit * AboveTheRail.Here()));

    for (const Points& points : floating) {
        const float t = engine::Clamp01((now - points.since) / PointsSeconds);
        // Starts from the point on the table each time, so the text stays with it when the camera
        // moves. Halfway through its 1.3 seconds it stands 44 + 31.5 units above that point, at
        // half its alpha.
        points.text->Pose().SetAnchoredPosition(OnCanvas(points.at) + (BesideTheBall + Vec2(0, Rise * t)) * unit);
        points.text->color = PointsColor.WithAlpha(1 - t);
        if (t >= 1) engine::Destroy(Ref<Object>(&points.text->Owner()));
    }
    // Entries are taken out after the loop, since erasing inside it would upset the iteration.
    std::erase_if(floating, [](const Points& points) { return !points.text; });
}

void CaromSigns::ShowPoints(Vec2 at, int points)
{
    const auto text = ui::Build(page, {"Carom authoritative points",
                                       ui::Label{"+" + std::to_string(points), PointsLetters, ui::Bold, PointsColor},
                                       ui::Centre{0, 0, 100, 60}})
                          ->Get<ui::Text>();
    text->foreign = true;
    text->Owner().transform.SetLocalScale(MatchPage().scale);
    text->Owner().Add<ui::Shadow>()->offset = {0, -2};
    // The text gets its place in LateUpdate, from the point and the time kept here.
    floating.push_back({text, at, engine::Time::Unscaled()});
}
