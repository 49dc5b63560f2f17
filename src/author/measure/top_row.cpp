#include "author/measure/top_row.h"

#include "author/measure/report_text.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/text.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"
#include "engine/ui/painter.h"
#include "engine/ui/widgets.h"
#include "match/core/game_rebuild_bootstrap.h"
#include "match/core/turn_clock.h"
#include "match/hud/hud_build.h"

#include <algorithm>

using engine::SpriteRenderer;
using engine::WorldText;
using report::Flag;
using report::Format;
using report::FullPath;

namespace {

constexpr const char* FileName = "VRX_TOP_TURN_HUD_RUNTIME_DIAG_V1.txt";
constexpr float Interval = 0.75f;

std::string N(float v) { return engine::UpToDecimals(v, 4); }
std::string V(Vec3 v) { return "(" + N(v.x) + "," + N(v.y) + "," + N(v.z) + ")"; }
std::string V(Vec2 v) { return "(" + N(v.x) + "," + N(v.y) + ")"; }
std::string ColorText(const Color& c) { return Format("(%.3g,%.3g,%.3g,%.3g)", c.r, c.g, c.b, c.a); }

std::string OnScreen(const engine::Transform& pose)
{
    const auto camera = engine::Camera::Main();
    return camera ? " screen=" + V(camera->WorldToScreen(pose.Position())) : "";
}

std::string Describe(Ref<SpriteRenderer> r)
{
    if (!r) return "<null>";
    return "SpriteRenderer /" + FullPath(&r->Owner()) + " sprite=" + (r->sprite ? r->sprite->name : "<null>") +
           " enabled=" + Flag(r->Enabled()) + " order=" + std::to_string(r->SortingOrder()) +
           " bounds=" + V(r->Bounds().size) + " world=" + V(r->Pose().Position()) + OnScreen(r->Pose());
}

std::string Describe(Ref<WorldText> t)
{
    if (!t) return "<null>";
    return "WorldText /" + FullPath(&t->Owner()) + " text=[" + t->Text() + "] charSize=" + N(t->characterSize) +
           " world=" + V(t->Pose().Position()) + OnScreen(t->Pose());
}

// What the match keeps of its top row, by the names that authors know it by.
std::string MatchFields(const GameRebuildBootstrap& match)
{
    const HudBuild& hud = match.hud;
    const std::pair<const char*, std::string> fields[] = {
        {"playerNameBackRenderer", Describe(hud.nameBack.player)},
        {"opponentNameBackRenderer", Describe(hud.nameBack.opponent)},
        {"playerAvatarHudRenderer", Describe(hud.avatar.player)},
        {"opponentAvatarHudRenderer", Describe(hud.avatar.opponent)},
        {"playerSavedAvatarHudRoot", "<missing>"},
        {"opponentSavedAvatarHudRoot", "<missing>"},
        {"playerSavedAvatarHudCanvasGroup", "<missing>"},
        {"opponentSavedAvatarHudCanvasGroup", "<missing>"},
        {"timerBackRenderer", Describe(hud.timerBack)},
        {"timerText", Describe(hud.timerText)},
        {"idleTimerLoadingLine", "<missing>"},
        {"currentTurn", match.currentTurn == MatchTurn::Player ? "Player" : "Opponent"},
        {"turnTimeRemaining", N(match.clock.turnTimeRemaining)},
        {"playerNameBarActiveSprite", "<missing>"},
        {"playerNameBarInactiveSprite", "<missing>"},
        {"timerBarActiveSprite", "<missing>"},
        {"timerBarInactiveSprite", "<missing>"},
        {"gameCamera",
         "Camera /" + FullPath(&match.gameCamera->Owner()) + " pos=" + V(match.gameCamera->Pose().Position())}};
    std::string text = "BOOTSTRAP=/" + FullPath(&match.Owner()) + "\n";
    for (const auto& [name, value] : fields) text += std::string("FIELD ") + name + "=" + value + "\n";
    return text + "PROPERTY CurrentTurnDurationSeconds=" + N(match.clock.CurrentTurnDurationSeconds()) + "\n";
}

bool SoundsLikeTopRow(const std::string& name)
{
    std::string upper = name;
    std::ranges::transform(upper, upper.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    constexpr const char* Words[] = {"PLAYER", "OPPONENT",       "AVATAR",  "NAME",     "TIMER", "TURN", "FLAG",
                                     "STAR",   "VANTREL GLOBAL", "TOP HUD", "LIVE HUD", "LEVEL", "SCORE"};
    return std::ranges::any_of(Words, [&](const char* word) { return upper.find(word) != upper.npos; });
}

std::string Candidate(const engine::Object& o)
{
    const engine::Transform& pose = o.transform;
    std::string text = "OBJECT /" + FullPath(&o) + "\n  active=" + Flag(o.IsActiveInHierarchy()) +
                       " localPos=" + V(pose.LocalPosition()) + " worldPos=" + V(pose.Position()) +
                       " localScale=" + V(pose.LocalScale()) + " lossyScale=" + V(pose.LossyScale()) + "\n";
    if (const auto camera = engine::Camera::Main())
        text += "  screenCenter=" + V(camera->WorldToScreen(pose.Position())) + "\n";
    if (const auto r = o.Get<SpriteRenderer>()) text += "  " + Describe(r) + " color=" + ColorText(r->color) + "\n";
    if (const auto t = o.Get<WorldText>()) text += "  " + Describe(t) + "\n";
    if (pose.IsRect()) {
        const Rect box = ui::ScreenBox(o);
        text += "  Rect anchored=" + V(pose.AnchoredPosition()) + " size=" + V(pose.LocalRect().Size()) +
                "\n  rectScreenBL=" + V(Vec2(box.x, box.y)) + " rectScreenTR=" + V(Vec2(box.Right(), box.Top())) + "\n";
    }
    if (const auto image = o.Get<ui::Image>())
        text += std::string("  Image enabled=") + Flag(image->Enabled()) +
                " sprite=" + (image->sprite ? image->sprite->name : "<null>") + " color=" + ColorText(image->color) +
                "\n";
    if (const auto words = o.Get<ui::Text>())
        text += "  Text text=[" + report::OneLine(words->Value()) + "] fontSize=" + std::to_string(words->fontSize) +
                " color=" + ColorText(words->color) + "\n";
    if (const auto canvas = o.Get<ui::Canvas>())
        text += "  Canvas sortingOrder=" + std::to_string(canvas->SortingOrder()) + "\n";
    return text;
}

} // namespace

void VRXTopTurnHudRuntimeDiagV1::Awake()
{
    engine::Files::Write(FileName,
                         "\xef\xbb\xbf=== VRX TOP TURN HUD RUNTIME DIAG V1 ===\nNo visual changes are made by this "
                         "diagnostic.\nProject=" +
                             engine::Files::Folder() + "\nStarted=" + engine::LocalTime("%Y-%m-%d %H:%M:%S") + "\n\n");
}

void VRXTopTurnHudRuntimeDiagV1::LateUpdate()
{
    const float now = engine::Time::Unscaled();
    if (now < nextWrite) return;
    nextWrite = now + Interval;
    std::string text = std::string(60, '=') + Format("\nSNAPSHOT=%d time=%.3f\nSCENE=%s\nSCREEN=%dx%d\n", ++snapshot,
                                                     now, engine::Scenes::Active().name.c_str(),
                                                     engine::Screen::Width(), engine::Screen::Height());
    if (const auto camera = engine::Camera::Main())
        text += "CAMERA=/" + FullPath(&camera->Owner()) + " pos=" + V(camera->Pose().Position()) +
                " ortho=" + Flag(camera->orthographic) + " orthoSize=" + N(camera->halfHeight) + "\n";
    else
        text += "CAMERA=<none>\n";
    text += "-- GAME REBUILD BOOTSTRAP PRIVATE FIELDS --\n";
    for (const auto& match : engine::FindAll<GameRebuildBootstrap>(true)) text += MatchFields(*match);
    text += "-- TOP HUD CANDIDATES --\n";
    for (const auto* scene : {&engine::Scenes::Active(), &engine::Scenes::Kept()})
        for (const auto& root : engine::Scenes::Roots(*scene))
            root->Walk([&](const engine::Object& o) {
                if (SoundsLikeTopRow(o.Name())) text += Candidate(o);
            });
    engine::Files::Append(FileName, text + "\n");
}
