/*
 * Draws the table's rails and pockets as lines and lets a press drag their points, keeping the
 * result in a file. PointsOf lists the points, rails first and pocket centers after them, and
 * picking, saving and loading all rely on that order. A drag writes straight into the game's
 * table, announces it through TableChanged and draws again; the file is written when the press
 * ends. As long as a point is dragged, the cue controller's isHeld is set.
 */
#include "legacy/prototype/table_outlines.h"

#include "engine/core/math_records.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "legacy/prototype/pool_bootstrap.h"
#include "legacy/prototype/pool_cue_controller.h"
#include "legacy/prototype/table_setup.h"
#include "match/layout/saved_record.h"

using engine::Color;
using engine::TouchPhase;
using engine::Vec2;

namespace {

constexpr float Reach = 0.14f, HandleSize = 0.06f;
constexpr Color RailColor{0.2f, 0.95f, 1, 0.9f}, PocketColor{1, 0.65f, 0.15f, 0.95f};

// The first point isn't repeated at the end, so the line has to be drawn closed.
std::vector<engine::Vec3> Circle(Vec2 center, float radius, int corners)
{
    std::vector<engine::Vec3> points;
    for (int i = 0; i < corners; ++i) {
        const float angle = 2 * engine::Pi * float(i) / float(corners);
        points.push_back({center + Vec2(std::cos(angle), std::sin(angle)) * radius, 0});
    }
    return points;
}

// Placed tables and those built in code are kept apart: level 3 has Placed_3.json and
// Level_3.json.
std::string FileOf(const PoolBootstrap& game)
{
    return std::string("Vantrel/TableOutlines/") + (game.sceneAuthored ? "Placed_" : "Level_") +
           std::to_string(game.currentLevel) + ".json";
}

// The pointers lead into the table's own vectors, so they are good only until its rails are
// replaced or resized. The order is also that of the saved file: changing it would put old places
// on the wrong points.
std::vector<Vec2*> PointsOf(PoolBootstrap& game)
{
    std::vector<Vec2*> points;
    for (auto& rail : game.table.rails)
        for (Vec2& point : rail.points) points.push_back(&point);
    for (auto& pocket : game.table.pockets) points.push_back(&pocket.center);
    return points;
}

void Save(PoolBootstrap& game)
{
    std::vector<Vec2> places;
    for (const Vec2* point : PointsOf(game)) places.push_back(*point);
    if (!engine::Files::Write(FileOf(game), engine::ToJson(places)))
        engine::LogWarning("The table's outlines can't be written.");
}

} // namespace

void TableOutlines::ApplySaved(PoolBootstrap& game)
{
    const auto saved = ReadSaved<std::vector<Vec2>>(FileOf(game));
    const auto points = PointsOf(game);
    // Only the number of points is compared. Six rails of four points and six pockets make 30.
    if (!saved || saved->size() != points.size()) return; // the table has been built anew since
    for (size_t i = 0; i < points.size(); ++i) *points[i] = (*saved)[i];
    game.TableChanged();
}

void TableOutlines::Reset(PoolBootstrap& game)
{
    engine::Files::Remove(FileOf(game));
    // Only the bodies are taken from the new setup; balls and picture stay as they are.
    game.table =
        (game.sceneAuthored ? TableSetup::Placed(game.currentLevel) : TableSetup::InCode(game.currentLevel)).bodies;
    game.TableChanged();
}

void TableOutlines::Awake()
{
    root = engine::Object::Create("TABLE OUTLINES", &Owner());
    // One line for each rail, each pocket and each handle: 6 + 6 + 30 = 42 on a table with four
    // points to a rail. Draw takes them in turn without checking, so it must not need more than
    // are made here.
    for (size_t i = 0; i < game.table.rails.size() + game.table.pockets.size() + PointsOf(game).size(); ++i) {
        lines.push_back(engine::Object::Create("OUTLINE", root)->Add<engine::LineRenderer>());
        lines.back()->SetSortingOrder(PoolBootstrap::CueSortingOrder + 10);
        lines.back()->width = 0.025f;
    }
    Draw();
}

void TableOutlines::Draw()
{
    size_t next = 0;
    const auto draw = [&](std::vector<engine::Vec3> points, bool closed, const Color& color) {
        lines[next]->points = std::move(points);
        lines[next]->closed = closed;
        lines[next++]->color = color;
    };
    for (const auto& rail : game.table.rails) {
        std::vector<engine::Vec3> points;
        for (const Vec2 point : rail.points) points.push_back({point, 0});
        draw(points, rail.isClosed, RailColor);
    }
    for (const auto& pocket : game.table.pockets) draw(Circle(pocket.center, pocket.radius, 48), true, PocketColor);
    for (const Vec2* point : PointsOf(game)) draw(Circle(*point, HandleSize, 8), true, engine::White);
}

void TableOutlines::Update()
{
    const engine::Touch* button = engine::Input::FindTouch(0);
    if (!button || button->phase == TouchPhase::Ended || button->phase == TouchPhase::Cancelled) {
        // The exchange lets go of the point and saves once; a press that caught nothing writes no
        // file.
        if (std::exchange(dragged, nullptr)) Save(game);
        game.cueController->isHeld = false;
        return;
    }
    const Vec2 at(game.camera->ScreenToWorld({button->position, 10}));
    if (button->phase == TouchPhase::Began)
        for (Vec2* point : PointsOf(game))
            if (glm::distance(*point, at) < (dragged ? glm::distance(*dragged, at) : Reach)) dragged = point;
    game.cueController->isHeld = dragged;
    // A resting pointer changes nothing, so the table isn't announced and drawn again each frame.
    if (!dragged || *dragged == at) return;
    *dragged = at;
    game.TableChanged();
    Draw();
}

void TableOutlines::OnDestroy()
{
    // The outlines may close in the middle of a drag, and the cue would then stay held.
    if (game.cueController) game.cueController->isHeld = false; // it may have gone with the scene
    if (root) engine::Destroy(root);
}
