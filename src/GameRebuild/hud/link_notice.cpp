#include "GameRebuild/hud/link_notice.h"

#include "GameRebuild/presentation/match_page.h"
#include "Localization/language_selector.h"
#include "Online/online_runtime.h"
#include "engine/graphics/screen.h"
#include "engine/gui/gui.h"

void LinkNotice::OnGui()
{
    gui::SetDepth(-25000);
    if (gui::Current() != gui::Event::Repaint || !PoolOnlineRuntime::Ensure()->IsLinkLost()) return;
    const float unit = MatchPage().scale;
    const Vec2 middle(float(engine::Screen::Width()) / 2, float(engine::Screen::Height()) / 2);
    const Rect plate{middle.x - 330 * unit, middle.y - 45 * unit, 660 * unit, 90 * unit};
    gui::Rounded(plate, {0.02f, 0.03f, 0.05f, 0.86f});
    engine::TextStyle style;
    style.size = 34 * unit;
    style.bold = true;
    style.color = engine::White;
    gui::Label(plate, VantrelGlobalLanguageSelectorV172::LocalizeForExternalGui("Reconnecting to server..."), style);
}
