#include "GameRebuild/match/table_layout.h"

#include "GameRebuild/match/prototype_ball.h"
#include "GameRebuild/match/table_physics.h"
#include "engine/data/log.h"
#include "engine/storage/files.h"

#include <cstdio>

using physics::VRXTableGeometry;

namespace {

constexpr const char* SharedPath = "TablePhysicsLayouts/TablePhysicsLayout.json";
constexpr const char *CueBallStartName = "START - Cue Ball", *RackStartName = "START - Rack Break";
constexpr int LastPoolLevel = 14, FirstRoyalLevel = 13;

constexpr float PhysicsLayoutFile::*BallScales[]{
    &PhysicsLayoutFile::level1To2BallScale,  &PhysicsLayoutFile::level3To4BallScale,
    &PhysicsLayoutFile::level5To6BallScale,  &PhysicsLayoutFile::level7To8BallScale,
    &PhysicsLayoutFile::level9To10BallScale, &PhysicsLayoutFile::nineBallBallScale,
    &PhysicsLayoutFile::nineBallBallScale};

bool BreakSourcePixelsValidV152(Vec2 pixel)
{
    return pixel.x >= 0 && pixel.x <= VRXTableGeometry::SourceWidth && pixel.y >= 0 &&
           pixel.y <= VRXTableGeometry::SourceHeight;
}

PhysicsElementState StartElement(const char* name, Vec2 place)
{
    PhysicsElementState element;
    element.name = name;
    element.localX = place.x;
    element.localY = place.y;
    return element;
}

} // namespace

std::string PhysicsLayoutFile::PathOf(int level)
{
    char path[80];
    std::snprintf(path, sizeof path, "TablePhysicsLayouts/Level_%02d/TablePhysicsLayout.json", level);
    return path;
}

std::optional<PhysicsLayoutFile> PhysicsLayoutFile::Read(int level)
{
    auto text = engine::Files::Read(PathOf(level));
    if (!text) text = engine::Files::Read(SharedPath);
    if (!text) return {};
    auto file = engine::FromJson<PhysicsLayoutFile>(*text);
    if (!file) {
        engine::LogWarning("The table's layout file is damaged: level " + std::to_string(level));
        return {};
    }
    return *file;
}

void ManualTablePhysics::LoadLayout()
{
    cueBallStartPoint = ToEngine(physics::PrintedPoolBreakSpotSourcePixelV152(level, true));
    rackStartPoint = ToEngine(physics::PrintedPoolBreakSpotSourcePixelV152(level, false));
    const auto file = level <= LastPoolLevel ? PhysicsLayoutFile::Read(level) : std::nullopt;
    if (!file) return;
    const auto& f = *file;
    const struct {
        bool isSet;
        Vec2 cue, rack;
    } sets[]{
        {f.allPoolBreakPixelsSetV152, {f.allPoolCueXv152, f.allPoolCueYv152}, {f.allPoolRackXv152, f.allPoolRackYv152}},
        {level >= FirstRoyalLevel && f.royal1314BreakSourcePixelsSet,
         {f.royal1314CueSourceX, f.royal1314CueSourceY},
         {f.royal1314RackSourceX, f.royal1314RackSourceY}}};
    for (const auto& [isSet, cue, rack] : sets) {
        if (!isSet || !BreakSourcePixelsValidV152(cue) || !BreakSourcePixelsValidV152(rack)) continue;
        cueBallStartPoint = cue;
        rackStartPoint = rack;
        return;
    }
}

bool ManualTablePhysics::SaveLayout() const
{
    if (level > LastPoolLevel) return false; // snooker's spots follow from its table
    const Vec2 cue = cueBallStartPoint, rack = rackStartPoint;
    PhysicsLayoutFile file;
    file.elements = {StartElement(CueBallStartName, SourcePixelToWorld(cue)),
                     StartElement(RackStartName, SourcePixelToWorld(rack))};
    file.allPoolBreakPixelsSetV152 = true;
    file.allPoolCueXv152 = cue.x;
    file.allPoolCueYv152 = cue.y;
    file.allPoolRackXv152 = rack.x;
    file.allPoolRackYv152 = rack.y;
    if (level >= FirstRoyalLevel) {
        file.royal1314BreakSourcePixelsSet = true;
        file.royal1314CueSourceX = cue.x;
        file.royal1314CueSourceY = cue.y;
        file.royal1314RackSourceX = rack.x;
        file.royal1314RackSourceY = rack.y;
    }
    file.*BallScales[(level - 1) / 2] = 1;
    const std::string path = PhysicsLayoutFile::PathOf(level);
    // The old file stays until the new one is whole.
    if (!engine::Files::Write(path, engine::ToJson(file, engine::JsonStyle::Indented))) {
        engine::LogError("The table's layout could not be saved to " + path);
        return false;
    }
    engine::LogInfo("VANTREL V147: Level " + std::to_string(level) + " USER table physics saved to " +
                    engine::Files::FullPath(path));
    return true;
}
