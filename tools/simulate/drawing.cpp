#include "drawing.h"

#include "table/physics/table_geometry.h"

#include <cstdarg>
#include <cstdio>

using namespace physics;

namespace {

[[gnu::format(printf, 1, 2)]] std::string Text(const char* format, ...)
{
    char text[400];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    return text;
}

std::string Circle(Vec2 at, float radius, const char* style)
{
    return Text("<circle cx='%.1f' cy='%.1f' r='%.1f' %s/>\n", at.x, at.y, radius, style);
}

const char* Colour(int number)
{
    constexpr const char* pool[]{"#f6f1e4", "#f5bd16", "#1d3f9e", "#d22b20", "#5a2a86",
                                 "#ef7b1a", "#0b6b3a", "#7a1a1c", "#17191d"};
    constexpr const char* snooker[]{"#f4c81e", "#0a4f30", "#6e3b1c", "#1f57c8", "#ee8fa8", "#17191d"};
    if (number >= 202 && number <= 207) return snooker[number - 202];
    if (number > 100) return "#b8141b";
    return number < 0 || number > 15 ? "#888888" : pool[number > 8 ? number - 8 : number];
}

std::string Table(const VRXTableGeometry& table)
{
    std::string svg;
    for (int i = 0; i < table.PocketCount; ++i) {
        svg += Circle(table.Capture[i], table.HoleRadiusPx[i], "fill='#101214'");
        svg += Circle(table.Capture[i], 2 * table.BallRadiusPx, "fill='none' stroke='#ffffff55' stroke-dasharray='4'");
    }
    for (int i = 0; i < table.LineCount; ++i)
        svg += Text("<path d='M%g %gL%g %g' stroke='%s' stroke-width='2'/>\n", table.LineA[i].x, table.LineA[i].y,
                    table.LineB[i].x, table.LineB[i].y, table.NoAim[i] ? "#c9973b" : "#ffffff");
    return svg;
}

std::string Ball(const Shot::Ball& ball, float radius)
{
    const char* colour = Colour(ball.number);
    std::string svg = Circle(ball.path.front(), radius, Text("fill='none' stroke='%s'", colour).c_str());
    svg += Text("<path fill='none' stroke-width='1.5' stroke='%s' d='M", colour);
    for (Vec2 point : ball.path) svg += Text("%.1f %.1f ", point.x, point.y);
    Vec2 end = ball.path.back();
    svg +=
        "'/>\n" +
        Circle(end, radius,
               Text("fill='%s' fill-opacity='%s' stroke='#00000088'", colour, ball.pocket < 0 ? "1" : "0.4").c_str());
    return svg + Text("<text x='%.1f' y='%.1f' font-size='%.0f' text-anchor='middle' fill='%s'>%d</text>\n", end.x,
                      end.y + radius * 0.35f, radius, ball.number == 0 ? "#000000" : "#ffffff", ball.number);
}

} // namespace

std::string Draw(int level, const Shot& shot)
{
    const VRXTableGeometry& table = GeometryForLevel(level);
    std::string svg = "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 1192 697' width='1192' height='697' "
                      "font-family='sans-serif'>\n<rect width='1192' height='697' fill='#2a6a4c'/>\n" +
                      Table(table);
    for (const Shot::Ball& ball : shot.balls) svg += Ball(ball, table.BallRadiusPx);
    for (const ShotEvent& event : shot.events)
        svg += Circle(event.at, 2.5f, event.kind == ShotEvent::Cushion ? "fill='#49c3e8'" : "fill='#ff5533'");
    return svg + Text("<text x='20' y='24' font-size='18' fill='white'>level %d, %d ticks</text>\n</svg>\n", level,
                      shot.ticks);
}
