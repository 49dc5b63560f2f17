#include "tournaments/league/leaderboard.h"

#include "device/flags.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/ui/appear.h"
#include "languages/language_selector.h"
#include "languages/reading_order.h"
#include "tournaments/cups/kit.h"
#include "tournaments/league/service.h"

#include <algorithm>
#include <cmath>

using cups::Words;
using engine::Anchor;
using engine::Color;
using engine::Input;
using engine::Object;
using engine::Ref;
using ui::TopLeft;
using UI = LegendWeeklyLeagueUI;
using Language = VantrelGlobalLanguageSelectorV172;

namespace {

constexpr int OverTheHome = 32003;
constexpr float Width = 660, Height = 690, ListWidth = 601, ListHeight = 480, LineHeight = 34, RailHeight = 432;
constexpr float Page = 108, Whole = 100000; // what a tap on an arrow moves, and what leads to either end
constexpr Color Gold = Color::Hex(0xeac447), Mine = Color::Hex(0xedc343), Plain = Color::Hex(0xeeeeee);

struct Column {
    const char* title;
    float x, width;
};
constexpr Column Position{"Position", 0, 72}, Player{"Player", 112, 216}, Played{"Played", 372, 70},
    Points{"Points", 443, 72}, Prize{"Prize", 517, 84};

TopLeft In(const Column& column, float y, float height) { return {column.x, y, column.width, height}; }

cups::Look Even(uint32_t color, float radius = 0) { return {radius, {{0, Color::Hex(color)}}}; }

} // namespace

Ref<UI> UI::shared;

void UI::OpenShared()
{
    if (shared) return;
    const auto canvas =
        ui::CreateCanvas("Legend original League Leaderboard", ui::Canvas::Scaling::Expand, {1280, 740}, OverTheHome);
    shared = canvas->Owner().Add<UI>();
}

void UI::CloseShared()
{
    if (shared) ui::Vanish(&shared->Owner());
    shared = {};
}

void UI::Awake()
{
    service = LegendWeeklyLeagueService::Ensure();
    Input::OpenScreen(this);
    BuildFrame();
    BuildList();
    changed = service->Changed.Subscribe([this] { isNew = true; });
    service->SetBoardVisible(true);
    Render();
    ui::Appear(*Owner().Child(0), *stage);
}

void UI::OnDestroy()
{
    if (service) service->SetBoardVisible(false);
    Input::CloseScreen(this);
}

void UI::BuildFrame()
{
    const Ref<Object> root(&Owner());
    ui::Build(root, {"Backdrop", ui::Box{{0.1f, 0.1f, 0.1f, 0.8f}, true}, ui::Fill{}});
    stage = ui::Build(root, {"Original 660px leaderboard", ui::Empty{}, ui::Centre{0, 0, Width, Height}});
    cups::AddPanel(stage, "Original panel", {0, 0, Width, Height},
                   {10, {{0, Color::Hex(0x050505)}, {1, Color::Hex(0x202020)}}, Color::Hex(0x303030), 2});
    ui::Build(stage, Words("Title", "League Leaderboard", {60, 10, Width - 120, 40}, 24));
    cups::AddPanel(stage, "This Week bar", {16, 57, 628, 46},
                   {15, {{0, Color::Hex(0x777777)}, {1, Color::Hex(0x161616)}}});
    ui::Build(stage, Words("This Week", "This Week", {26, 57, 608, 46}, 23, Color::Hex(0xf2c445)));
    const cups::Look round{20, {{0, Color::Hex(0x777777)}, {1, Color::Hex(0x080808)}}};
    cups::AddButton(stage, "Close League Leaderboard", "×", {Width - 48, 8, 40, 40}, round, 32, CloseShared);

    const auto headings = ui::Build(stage, {"Column headings", ui::Empty{}, TopLeft{16, 107, ListWidth, 45}});
    headings->Add<ReadingOrder>();
    cups::AddPanel(headings, "Header background", {0, 0, ListWidth, 45}, Even(0x111111));
    for (const Column& column : {Position, Played, Points, Prize})
        ui::Build(headings, Words(column.title, column.title, In(column, 0, 45), 19, Gold));
    // As a text of its own it would be taken for the name of somebody who has none.
    ui::Build(headings, Words("Player", Language::LocalizeForExternalGui(Player.title), In(Player, 0, 45), 19, Gold,
                              Anchor::MiddleLeft))
        ->Get<ui::Text>()
        ->foreign = true;
    status = ui::Build(stage, Words("Status", "", {16, 668, 628, 20}, 16, Gold))->Get<ui::Text>();
}

void UI::BuildList()
{
    const auto viewport = ui::Build(
        stage, {"Original scrolling list", ui::Box{engine::Clear, true}, TopLeft{16, 152, ListWidth, ListHeight}});
    viewport->Add<ui::RectMask>();
    content = ui::Build(viewport, {"Actual server rows", ui::Empty{}, TopLeft{0, 0, ListWidth, ListHeight}});
    scroll = viewport->Add<ui::ScrollView>();
    scroll->content = content;
    scroll->wheelStep = 2 * LineHeight;
    empty =
        ui::Build(viewport, Words("Nobody yet", "", {0, 14, ListWidth, 50}, 19, Color::Hex(0xaaaaaa)))->Get<ui::Text>();
    pinned = ui::Build(stage, {"Pinned authenticated player", ui::Empty{}, TopLeft{16, 634, ListWidth, LineHeight}});

    rail = ui::Build(stage, {"Original scrollbar rail", ui::Empty{}, TopLeft{620, 152, 24, ListHeight}});
    cups::AddPanel(rail, "Rail", {0, 0, 24, ListHeight}, Even(0x080808, 8));
    thumb = cups::AddPanel(rail, "Source silver thumb", {2, 24, 20, 60},
                           {8, {{0, Color::Hex(0xdddddd)}, {1, Color::Hex(0x777777)}}});
    const cups::Look arrow{5, {{0, Color::Hex(0x999999)}, {1, Color::Hex(0x050505)}}};
    cups::AddButton(rail, "Scroll up", "▲", {0, 0, 24, 24}, arrow, 12, [this] { ScrollBy(-Page); });
    cups::AddButton(rail, "Scroll down", "▼", {0, ListHeight - 24, 24, 24}, arrow, 12, [this] { ScrollBy(Page); });
}

void UI::ScrollBy(float units)
{
    const float range = content->transform.SizeDelta().y - ListHeight;
    if (range <= 0) return;
    scroll->Stop();
    scroll->SetNormalized({0, engine::Clamp01(scroll->Normalized().y - units / range)});
}

void UI::AddFaceAndFlag(Ref<Object> line, const TopLeft& face, const TopLeft& flag, const WeeklyLeagueRow& row)
{
    constexpr float Closer = 1.5f;
    const auto made = ui::Build(line, {{"Portrait",
                                        ui::Box{Color::Hex(0x1d4a86)},
                                        face,
                                        {{"Face", ui::Picture{cups::Art + "AvatarDefault"},
                                          ui::Centre{0, (1 - Closer) * face.h / 4, Closer * face.w, Closer * face.h}}}},
                                       {"Flag", ui::Box{}, flag}});
    made[0]->Add<ui::RectMask>();
    const LegendTournamentPlayer player{row.uid, row.name, row.country, row.photoURL, row.avatar_data, row.rank};
    cups::ShowFace(made[0]->Child(0), &player);
    ZQOriginalFlags::Show(*made[1]->Get<ui::Image>(), row.country);
}

void UI::Fill(Line& line, Ref<Object> parent, int index, const WeeklyLeagueRow* row)
{
    if (!isNew && line.index == index) return;
    const std::string wanted = row ? engine::ToJson(*row) : "";
    if (line.index == index && line.content == wanted) return;
    line.index = index;
    line.content = wanted;
    if (line.root) engine::Destroy(line.root);
    if (!row) return;
    const bool isOwn = index < 0;
    const float y = LineHeight * float(std::max(index, 0));
    line.root = ui::Build(parent, {"Server player " + row->uid,
                                   ui::Box{Color::Hex(isOwn            ? 0x111111
                                                      : index % 2 == 0 ? 0x181818
                                                                       : 0x1d1d1d)},
                                   TopLeft{0, y, ListWidth, LineHeight}});
    line.root->Add<ReadingOrder>();
    const Color color = isOwn || row->uid == service->LocalId() ? Mine : Plain;
    const auto cell = [&](const Column& column, const std::string& text, const Color& ink) {
        return Words(column.title, text, In(column, 0, LineHeight), 19, ink);
    };
    const auto made =
        ui::Build(line.root, {Words("Name", row->name, In(Player, 0, LineHeight), 19, color, Anchor::MiddleLeft),
                              cell(Position, std::to_string(row->position), color),
                              cell(Played, std::to_string(row->played), Plain),
                              cell(Points, std::to_string(row->points), Color::Hex(0xff9655)),
                              cell(Prize, row->prize < 1 ? "—" : engine::Shortened(row->prize), Color::Hex(0xc0cfff))});
    made[0]->Get<ui::Text>()->foreign = true;
    AddFaceAndFlag(line.root, {75, 2, 30, 30}, {334, 5, 36, 24}, *row);
}

// The lines change places with the list: each shows every sixteenth player.
void UI::Render()
{
    const WeeklyLeague* league = service->Data();
    const int count = league ? int(league->rows->size()) : 0;
    const float height = std::max(ListHeight, LineHeight * float(count));
    content->transform.SetSizeDelta({ListWidth, height});
    const float range = height - ListHeight, passed = range > 0 ? engine::Clamp01(1 - scroll->Normalized().y) : 0;
    const int first = int(range * passed / LineHeight);
    for (int i = first; i < first + int(Lines); ++i)
        Fill(lines[size_t(i) % Lines], content, i, i < count ? &(*league->rows)[size_t(i)] : nullptr);
    Fill(own, pinned, -1, league && league->own ? &*league->own : nullptr);
    isNew = false;

    rail->SetActive(range > 0.5f);
    const float size = std::max(RailHeight * ListHeight / height, 36.0f);
    ui::Put(*thumb, TopLeft{2, 24 + (RailHeight - size) * passed, 20, size});

    const bool isLoading = !league && service->Status().empty();
    const bool isClosed = league && !league->enabled && service->Status().empty();
    status->SetValue(isLoading ? "Loading…" : isClosed ? "Weekly League is disabled in Zuve Rade." : service->Status());
    empty->SetValue(league && count == 0 ? "No players registered yet." : "");
}

void UI::Update()
{
    if (Input::WentDown(engine::Key::Up)) ScrollBy(-Page);
    if (Input::WentDown(engine::Key::Down)) ScrollBy(Page);
    if (Input::WentDown(engine::Key::Home)) ScrollBy(-Whole);
    if (Input::WentDown(engine::Key::End)) ScrollBy(Whole);
    Render();
    if (Input::TakeBack(this)) CloseShared();
}
