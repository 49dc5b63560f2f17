#include "match/hud/top_row_layout.h"

#include "device/doors.h"
#include "device/level_scenes.h"
#include "engine/core/scenes.h"
#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"
#include "engine/ui/painter.h"
#include "engine/ui/widgets.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <optional>

using engine::Object;
using engine::Rect;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float LeftGroupRightPx = 18, ChatLeftPx = 14;
const std::string Folder = "VRX_DIAGNOSTICS/", Prefix = "TOP_HUD_ICON_LAYOUT_V2_";

std::string PathOf(const Object& object)
{
    std::string path = object.Name();
    for (auto above = object.Parent(); above; above = above->Parent()) path = above->Name() + "/" + path;
    return path;
}

std::string RectText(const Rect& r)
{
    char text[80];
    std::snprintf(text, sizeof text, "(%.1f,%.1f,%.1f,%.1f)", r.x, r.y, r.w, r.h);
    return text;
}

// Pixels from the lower left.
std::optional<Rect> RectOf(const Object& object)
{
    Rect found;
    if (object.transform.IsRect()) {
        found = ui::ScreenBox(object);
    } else {
        const auto sprite = object.Get<engine::SpriteRenderer>();
        const auto camera = engine::Camera::Main();
        if (!sprite || !camera) return {};
        const engine::Bounds bounds = sprite->Bounds();
        const Vec3 low = camera->WorldToScreen(bounds.Min()), high = camera->WorldToScreen(bounds.Max());
        if (low.z <= 0 || high.z <= 0) return {};
        found = {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    if (found.w <= 0.5f || found.h <= 0.5f) return {};
    return found;
}

Ref<Object> Unique(const char* name)
{
    const auto all = engine::FindObjects(name, true);
    return all.size() == 1 ? all.front() : Ref<Object>{};
}

bool IsNamed(const Object& object, std::initializer_list<const char*> words)
{
    const std::string path = engine::ToLower(PathOf(object));
    return std::ranges::any_of(words, [&](const char* word) { return path.find(word) != path.npos; });
}

void MoveRight(Object& object, float pixels)
{
    if (object.transform.IsRect()) {
        const auto canvas = object.GetAbove<ui::Canvas>();
        const float scale = canvas ? canvas->ScaleFactor() : 1;
        object.transform.SetAnchoredPosition(object.transform.AnchoredPosition() + Vec2(pixels / scale, 0));
    } else if (const auto camera = engine::Camera::Main()) {
        const Vec3 at = camera->WorldToScreen(object.transform.Position());
        object.transform.SetPosition(camera->ScreenToWorld(at + Vec3(pixels, 0, 0)));
    }
}

// What shows something and isn't part of the stars or cups, with its middle in the band.
template <class Wanted>
std::vector<Ref<Object>> VisibleIn(const Rect& band, Wanted wanted)
{
    std::vector<Ref<Object>> found;
    const auto consider = [&](Object& object, float alpha) {
        if (alpha <= 0.02f || IsNamed(object, {"level star", "cup", "close", "exit"})) return;
        const auto at = RectOf(object);
        if (at && band.Contains(at->Center()) && wanted(object, *at) &&
            std::ranges::find(found, Ref<Object>(&object)) == found.end())
            found.push_back(&object);
    };
    for (const auto& sprite : engine::FindAll<engine::SpriteRenderer>())
        if (sprite->IsActiveAndEnabled() && sprite->WasVisible()) consider(sprite->Owner(), sprite->color.a);
    for (const auto& image : engine::FindAll<ui::Image>())
        if (image->IsActiveAndEnabled()) consider(image->Owner(), image->color.a);
    return found;
}

} // namespace

void VRXTopHudIconLayoutV2::Bootstrap()
{
    const auto object = Object::Create("VRX TOP HUD ICON LAYOUT V2 - RUNTIME RESOLVED");
    object->KeepAcrossLoads();
    object->Add<VRXTopHudIconLayoutV2>();
}

void VRXTopHudIconLayoutV2::OnEnable()
{
    const auto start = [this] {
        StopRoutines();
        if (PoolLevelSceneUtility::IsGameplaySceneName(engine::Scenes::Active().name)) StartRoutine(ResolveAndApply());
    };
    loaded = engine::Scenes::Loaded.Subscribe([start](const engine::Scene&) { start(); });
    start();
}

engine::Routine VRXTopHudIconLayoutV2::ResolveAndApply()
{
    co_await engine::NextFrame();
    co_await engine::Seconds(0.75f);
    Resolve();
    WriteReport();
}

void VRXTopHudIconLayoutV2::Resolve()
{
    const std::string& scene = engine::Scenes::Active().name;
    report = {"VRX TOP HUD ICON LAYOUT V2 RUNTIME RESOLVED", "Scene=" + scene,
              "Screen=" + std::to_string(engine::Screen::Width()) + "x" + std::to_string(engine::Screen::Height())};
    if (!IsPhone()) { // the line above a desk's table has icons of its own, each in its place already
        report.push_back("DESK=ALL_KEPT");
        return;
    }
    const auto player = Unique("Player Level Star"), opponent = Unique("Opponent Level Star");
    if (!player || !opponent) {
        report.push_back("SAFETY_STOP=missing exact Player/Opponent Level Star anchors");
        return;
    }
    const auto playerStar = RectOf(*player), opponentStar = RectOf(*opponent);
    if (!playerStar || !opponentStar) {
        report.push_back("SAFETY_STOP=could not calculate level-star screen bounds");
        return;
    }
    report.push_back("PlayerStarRect=" + RectText(*playerStar));
    report.push_back("OpponentStarRect=" + RectText(*opponentStar));
    ReportCups(*playerStar, *opponentStar);
    int level = 0;
    PoolLevelSceneUtility::TryGetLevelFromSceneName(scene, level);
    if (level != 1) {
        report.push_back("NON_BASE_GAME=CUPS_ONLY_NO_OTHER_TOP_HUD_NUDGES");
        return;
    }
    MoveLeftUtilities(*playerStar);
    MoveChat(*opponentStar);
}

// They stay where the trophies' display puts them in each frame.
void VRXTopHudIconLayoutV2::ReportCups(const Rect& playerStar, const Rect& opponentStar)
{
    const auto first = Unique("Static cup 0"), second = Unique("Static cup 1");
    const auto a = first ? RectOf(*first) : std::nullopt, b = second ? RectOf(*second) : std::nullopt;
    if (!a || !b) {
        report.push_back("PLAYER_CUP=SAFETY_SKIP_NOT_UNIQUE");
        report.push_back("OPPONENT_CUP=SAFETY_SKIP_NOT_UNIQUE");
        return;
    }
    report.push_back("CUP_RESOLUTION=EXACT_STATIC_NAMES");
    const bool inOrder =
        std::abs(a->Center().x - playerStar.Center().x) <= std::abs(b->Center().x - playerStar.Center().x);
    const auto line = [&](const char* side, const Object& cup, const Rect& at, const Rect& star) {
        report.push_back(std::string(side) + "_CUP=KEPT path=" + PathOf(cup) + " rect=" + RectText(at) + " fromStar=" +
                         RectText({at.Center().x - star.Center().x, at.Center().y - star.Center().y, 0, 0}));
    };
    line("PLAYER", inOrder ? *first : *second, inOrder ? *a : *b, playerStar);
    line("OPPONENT", inOrder ? *second : *first, inOrder ? *b : *a, opponentStar);
}

void VRXTopHudIconLayoutV2::MoveLeftUtilities(const Rect& star)
{
    constexpr float Least = 16, Most = 62, Together = 13, WorstScore = 180;
    const Rect band{star.x - 10, star.y - std::max(100.0f, 1.9f * star.h), std::max(180.0f, 2.8f * star.w),
                    std::max(115.0f, 2.1f * star.h)};
    report.push_back("LeftBand=" + RectText(band));
    struct Cluster {
        std::vector<Ref<Object>> members;
        Vec2 center;
    };
    std::vector<Cluster> clusters;
    for (const auto& icon : VisibleIn(band, [=](const Object&object, const Rect&r) {
             const float shape = r.w / std::max(r.h, 1.0f);
             return r.w >= Least && r.w <= Most && r.h >= Least && r.h <= Most && shape >= 0.58f && shape <= 1.72f &&
                    !IsNamed(object,
                             {"chat", "avatar", "timer", "flag", "network", "score", "coin", "winner", "name back"});
         })) {
        const Vec2 at = RectOf(*icon)->Center();
        const auto near =
            std::ranges::find_if(clusters, [&](const Cluster& c) { return glm::length(c.center - at) <= Together; });
        if (near == clusters.end()) {
            clusters.push_back({{icon}, at});
        } else {
            near->members.push_back(icon);
            near->center += (at - near->center) / float(near->members.size());
        }
    }
    const auto score = [&](const Cluster& c) {
        return 1.35f * std::abs(c.center.y - (star.y - 43)) + std::abs(c.center.x - (star.x + star.w / 2 + 25));
    };
    std::erase_if(clusters, [&](const Cluster& c) { return score(c) > WorstScore; });
    std::ranges::stable_sort(clusters, {}, score);
    if (clusters.size() < 2) {
        report.push_back("LEFT_UTILITIES=SAFETY_SKIP sourceLayout=false visualClusters=" +
                         std::to_string(clusters.size()));
        return;
    }
    for (size_t i = 0; i < 2; ++i)
        for (const auto& icon : clusters[i].members) {
            report.push_back("LEFT_CLUSTER_" + std::to_string(i) + "=" + PathOf(*icon));
            const bool movesWithAnother = std::ranges::any_of(
                clusters[i].members, [&](const auto& other) { return other != icon && icon->IsBelow(*other); });
            if (!movesWithAnother) MoveRight(*icon, LeftGroupRightPx);
        }
    report.push_back("LEFT_UTILITIES=VISUAL_CLUSTER_MOVED_TWO_RIGHT_18");
}

void VRXTopHudIconLayoutV2::MoveChat(const Rect& star)
{
    const Rect band{star.x - std::max(150.0f, 2.4f * star.w), star.y - std::max(105.0f, 1.8f * star.h),
                    std::max(190.0f, 3 * star.w), std::max(120.0f, 2.1f * star.h)};
    report.push_back("ChatBand=" + RectText(band));
    const auto all =
        VisibleIn(band, [](const Object& object, const Rect&) { return bool(object.GetAbove<ui::Button>()); });
    std::vector<Ref<Object>> semantic;
    for (const auto& control : all) {
        report.push_back("CHAT_CANDIDATE=" + PathOf(*control));
        if (IsNamed(*control, {"chat", "message", "conversation", "bubble"})) semantic.push_back(control);
    }
    const Ref<Object> target = semantic.size() == 1 ? semantic.front() : all.size() == 1 ? all.front() : Ref<Object>{};
    if (!target) {
        report.push_back("CHAT=SAFETY_SKIP sourceLayout=false semantic=" + std::to_string(semantic.size()) +
                         " all=" + std::to_string(all.size()));
        return;
    }
    MoveRight(*target, -ChatLeftPx);
    report.push_back("CHAT=MOVED_LEFT_14 path=" + PathOf(*target));
}

void VRXTopHudIconLayoutV2::WriteReport()
{
    const std::time_t now = std::time(nullptr);
    std::tm parts{};
    localtime_r(&now, &parts);
    char stamp[32];
    std::strftime(stamp, sizeof stamp, "%Y%m%d_%H%M%S", &parts);
    const std::string file = Folder + Prefix + stamp + ".txt";
    std::string text;
    for (const std::string& line : report) text += line + "\n";
    if (!engine::Files::Write(file, text))
        return engine::LogWarning("VRX TOP HUD ICON LAYOUT V2 report failed: " + file + " could not be written.");
    engine::LogInfo("VRX TOP HUD ICON LAYOUT V2 report: " + engine::Files::FullPath(file));

    auto reports = engine::Files::List(Folder);
    std::erase_if(reports, [](const std::string& name) { return name.find(Prefix) == name.npos; });
    std::ranges::sort(reports); // by date
    for (int extra = int(reports.size()) - KeptReports, i = 0; i < extra; ++i)
        engine::Files::Remove(Folder + reports[size_t(i)]);
}
