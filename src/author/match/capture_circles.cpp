/*
 * Edits and draws the circles at a table's six pockets. Both methods read the circles from the
 * table, which keeps them, so a change shows in the fields and over the table alike. A circle's x
 * and y are offsets from the middle of its pocket.
 */
#include "author/match/capture_circles.h"

#include "GameRebuild/match/table_physics.h"

#include <cmath>

void CaptureCircles::DrawProperties(Column& column)
{
    column.Heading({"Capture circles", "دائرة التقاط الجيب"});
    const int pressed = column.Buttons({{"Top left", "أعلى يسار"},
                                        {"Top middle", "أعلى وسط"},
                                        {"Top right", "أعلى يمين"},
                                        {"Bottom left", "أسفل يسار"},
                                        {"Bottom middle", "أسفل وسط"},
                                        {"Bottom right", "أسفل يمين"}},
                                       pocket);
    if (pressed >= 0) pocket = pressed;
    column.Text({"Kept with this table. Balls drop where its pockets are drawn.",
                 "تحفظ مع الطاولة، والكرات تسقط في الجيوب المرسومة."});
    column.Toggle({"Show them", "إظهار الدوائر"}, areShown);
    SnookerCaptureCircle now = table->CaptureCircleOf(pocket);
    // The fields are refilled from the table on each pass, so choosing another pocket shows its
    // values at once.
    x = now.x;
    y = now.y;
    radius = now.radius;
    bool isChanged = column.Value({"Across X", "أفقي X"}, x, {-0.6f, 0.6f, 0, 0.01f});
    isChanged |= column.Value({"Up Y", "رأسي Y"}, y, {-0.6f, 0.6f, 0, 0.01f});
    isChanged |= column.Value({"Radius", "نصف القطر"}, radius, {0.05f, 0.7f, 0.2f, 0.01f});
    now = {x, y, radius};
    const int reset = column.Buttons({{"Reset", "إرجاع"}, {"On the pocket", "توسيط على الجيب"}});
    // These come after the fields and win over them: the first gives a default circle, the second
    // centres it and keeps the radius.
    if (reset == 0) now = {};
    if (reset == 1) now.x = now.y = 0;
    if (isChanged || reset >= 0) table->KeepCaptureCircle(pocket, now);
}

void CaptureCircles::DrawOverTable(const std::function<gui::Vec2(gui::Vec2 world)>& onPage) const
{
    if (!areShown) return;
    for (int i = 0; i < 6; ++i) {
        const SnookerCaptureCircle circle = table->CaptureCircleOf(i);
        const gui::Vec2 middle = table->PocketMiddle(i) + gui::Vec2(circle.x, circle.y), at = onPage(middle);
        // Mapping a point one radius to the right turns the radius into page units: where 1 of the
        // world is 300 on the page, 0.2 gives 60.
        const float reach = std::abs(onPage(middle + gui::Vec2(circle.radius, 0)).x - at.x);
        gui::Ring(at, reach, 3, i == pocket ? gui::Color(1, 0.86f, 0.18f, 0.98f) : gui::Color(0.1f, 0.95f, 1, 0.72f));
    }
}
