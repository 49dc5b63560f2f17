#include "table/physics/geometry_file.h"

#include "table/physics/table_geometry.h"

#include <charconv>

namespace physics {

namespace {

std::string Number(float value)
{
    char text[32];
    return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

std::string Point(Vec2 p) { return "[" + Number(p.x) + ", " + Number(p.y) + "]"; }

std::string Lines(const VRXTableGeometry& table, int from, int to)
{
    std::string text = "[";
    for (int line = from; line < to; ++line)
        text += (line > from ? ",\n      " : "\n      ") + ("[" + Point(table.LineA[line])) + ", " +
                Point(table.LineB[line]) + "]";
    return text + "]";
}

std::string Table(const VRXTableGeometry& table, const std::string& name, const std::string& more)
{
    std::string text = "    {\"name\": \"" + name + "\", \"ballRadius\": " + Number(table.BallRadiusPx) +
                       ",\n     \"left\": " + Number(table.Left) + ", \"right\": " + Number(table.Right) +
                       ", \"top\": " + Number(table.Top) + ", \"bottom\": " + Number(table.Bottom) + more +
                       ",\n     \"rails\": " + Lines(table, 0, table.RailCount);
    if (!table.HasPockets) return text + "}";
    text += ",\n     \"jaws\": " + Lines(table, table.RailCount, table.LineCount) + ",\n     \"pockets\": [";
    for (int i = 0; i < table.PocketCount; ++i)
        text += (i ? ",\n      {" : "\n      {") + ("\"capture\": " + Point(table.Capture[i])) +
                ", \"inside\": " + Point(table.Inside[i]) + ", \"pivot\": " + Point(table.Pivot[i]) +
                ", \"holeRadius\": " + Number(table.HoleRadiusPx[i]) + "}";
    return text + "]}";
}

std::string SnookerSpots(bool mini)
{
    const char* names[]{"yellow", "green", "brown", "blue", "pink", "black"};
    std::string text = ",\n     \"spots\": {";
    for (int value = 2; value <= 7; ++value)
        text +=
            (value > 2 ? ", \"" : "\"") + (names[value - 2] + ("\": " + Point(SnookerSpotSourcePixel(value, mini))));
    return text + "}";
}

} // namespace

std::string GeometryJson()
{
    std::string text = "{\"width\": " + Number(VRXTableGeometry::SourceWidth) +
                       ", \"height\": " + Number(VRXTableGeometry::SourceHeight) + ", \"tables\": [\n";
    for (int level = 1; level <= 15; level += 2) {
        auto twoDigits = [](int n) { return (n < 10 ? "0" : "") + std::to_string(n); };
        std::string more = ",\n     \"levels\": [" + std::to_string(level) + ", " + std::to_string(level + 1) + "]";
        if (level < 15)
            more += ", \"headSpot\": " + Point(PrintedPoolBreakSpotSourcePixelV152(level, true)) +
                    ", \"footSpot\": " + Point(PrintedPoolBreakSpotSourcePixelV152(level, false));
        else
            more += SnookerSpots(false);
        text += Table(GeometryForLevel(level), "Pair_" + twoDigits(level) + "_" + twoDigits(level + 1), more) + ",\n";
    }
    text += Table(LegendTournamentTableSource::MiniGeometry(), "MiniSnooker", SnookerSpots(true)) + ",\n";
    return text + Table(VRXTableGeometry::Carom(), "Carom", "") + "]}\n";
}

} // namespace physics
