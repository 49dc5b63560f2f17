/*
 * Puts together the table a level starts with: name, bodies, picture and balls. InCode works it
 * all out from constants. Placed starts from that result and replaces parts of it with what the
 * packaged scene file holds, so whatever can't be used there falls back to the built one. The
 * Placed records mirror the file's JSON, and Numbered turns its named balls into numbered ones.
 */
#include "legacy/prototype/table_setup.h"

#include "engine/data/log.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"

#include <charconv>
#include <cstdio>

using engine::Vec2;

namespace {

constexpr const char* SceneFile = "OriginalGame/PlacedTables";

struct PlacedBall {
    std::string name;
    Vec2 place{0, 0};
    RECORD(PlacedBall, name, place)
};
struct PlacedTable {
    std::string name;
    int picture = 1;
    engine::Rect cloth;
    std::optional<PoolEditableBoundaryGrid> lines; // none: its cushions are boxes
    RECORD(PlacedTable, name, picture, cloth, lines)
};
struct PlacedScene {
    std::vector<PlacedTable> tables;
    std::vector<PlacedBall> balls;
    RECORD(PlacedScene, tables, balls)
};

std::vector<TableSetup::Ball> Numbered(const std::vector<PlacedBall>& placed)
{
    std::vector<TableSetup::Ball> balls;
    for (const PlacedBall& ball : placed) {
        // The cue ball goes to the front wherever the file has it; the others keep their order.
        if (const auto number = TableSetup::NumberOfBall(ball.name))
            balls.insert(*number == 0 ? balls.begin() : balls.end(), {*number, ball.place});
        else
            engine::LogWarning("The placed ball '" + ball.name + "' has no number and is left out.");
    }
    return balls;
}

} // namespace

TableSetup TableSetup::InCode(int level)
{
    constexpr int Rack[] = {1, 9, 2, 10, 8, 3, 11, 4, 12, 5, 13, 6, 14, 7, 15};
    constexpr float Between = 0.369f, RowStep = 0.3195634f; // a little air between them
    TableSetup setup;
    // Two levels share a picture: 1 and 2 give 1, 15 and 16 give 8.
    setup.picture = (level - 1) / 2 + 1;
    char name[48];
    std::snprintf(name, sizeof name, "LEVEL %02d TABLE %02d - EDITABLE", level, setup.picture);
    setup.name = name;
    setup.bodies = TableBodies::Around({-TableWidth / 2, TableCenterY - TableHeight / 2, TableWidth, TableHeight},
                                       CushionFaceInset);
    setup.balls.push_back({0, {-2.28f, TableCenterY}});
    // Row 0 has one ball and row 4 has five, 15 in all, as many as Rack holds. Rows are centered,
    // so row 2 lies at -0.369, 0 and 0.369 from the middle, with the 8 at 0. Neighbors are 0.369
    // apart in and between rows, a little more than the ball's 0.36 across.
    for (int row = 0, next = 0; row < 5; ++row)
        for (int i = 0; i <= row; ++i)
            setup.balls.push_back(
                {Rack[next++], {1.62f + float(row) * RowStep, TableCenterY + (float(i) - float(row) / 2) * Between}});
    return setup;
}

std::optional<int> TableSetup::NumberOfBall(std::string_view name)
{
    if (engine::EqualIgnoringCase(name, "Cue Ball")) return 0;
    // Without a digit the search gives npos; cut to the length, it leaves nothing to read, and
    // from_chars reports an error.
    const size_t digits = std::min(name.find_first_of("0123456789"), name.size());
    int number = 0;
    const auto [end, error] = std::from_chars(name.data() + digits, name.data() + name.size(), number);
    // The number must end the name and be from 1 to 15, so "Ball 7b", "Ball 0" and "Ball 16" give
    // none. What stands before the digits isn't checked.
    if (error != std::errc() || end != name.data() + name.size() || number < 1 || number > 15) return {};
    return number;
}

TableSetup TableSetup::Placed(int level)
{
    TableSetup setup = InCode(level);
    const auto scene = engine::FromJson<PlacedScene>(engine::Assets::Text(SceneFile).value_or(""));
    char prefix[16];
    // Two digits and a space keep level 1 from matching level 10. If several tables match, the
    // last one is taken.
    std::snprintf(prefix, sizeof prefix, "LEVEL %02d ", level);
    const PlacedTable* table = nullptr;
    if (scene)
        for (const PlacedTable& one : scene->tables)
            if (one.name.starts_with(prefix)) table = &one;
    if (!table) {
        engine::LogWarning(std::string(SceneFile) + " has no table for level " + std::to_string(level));
        return setup;
    }
    setup.name = table->name;
    setup.picture = std::clamp(table->picture, 1, 8);
    setup.bodies = table->lines ? table->lines->Around(table->cloth) : TableBodies::Around(table->cloth);
    // The pictures show the cushions a little inside the cloth; here they lie on its edge.
    setup.pictureScale = table->cloth.Size() / (Vec2(TableWidth, TableHeight) - 2 * CushionFaceInset);
    const auto balls = Numbered(scene->balls);
    // The placed balls are taken as a whole or not at all: 16 of them, with the cue ball in front.
    // Comparing sizes first also keeps front() off an empty list.
    if (balls.size() == setup.balls.size() && balls.front().number == 0) setup.balls = balls;
    return setup;
}
