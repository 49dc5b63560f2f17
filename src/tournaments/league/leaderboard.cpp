#include "tournaments/league/leaderboard.h"

#include "avatars/avatar_view.h"
#include "device/flags.h"
#include "device/player_identity.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/ui/appear.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/looks.h"
#include "kit/window.h"
#include "languages/language_selector.h"
#include "languages/reading_order.h"
#include "tournaments/cups/kit.h"
#include "tournaments/league/service.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::Anchor;
using engine::Color;
using engine::Input;
using engine::Object;
using engine::Ref;
using ui::TopLeft;
using UI = LegendWeeklyLeagueUI;
using Language = VantrelGlobalLanguageSelectorV172;

namespace {

constexpr engine::Vec2 Room{1868, 1080}; // on a phone a unit is a pixel of the sheet
constexpr float Width = 1460, Height = 1008, Header = 84, ListWidth = 1350, ListHeight = 671, LineHeight = 61;
constexpr float WholeHeight = 12 * LineHeight; // of the list, when no line of the player's own stands below it
constexpr float ArrowHeight = 56;
constexpr float Page = 3 * LineHeight, Whole = 100000; // what a tap on an arrow moves, and what leads to either end
constexpr Color Gold = Color::Hex(0xeac447), Mine = Color::Hex(0xedc343), Plain = Color::Hex(0xeeeeee);

struct Column {
    const char* title;
    float x, width;
};
constexpr Column Position{"Position", 0, 180}, Player{"Player", 256, 456}, Played{"Played", 850, 160},
    Points{"Points", 1012, 156}, Prize{"Prize", 1180, 160};

const kit::Look OwnLook{.radius = 14,
                        .colors = {{0, Color::Hex(0x3566b8)}, {1, Color::Hex(0x1e4288)}},
                        .rim = kit::looks::Gold,
                        .rimWidth = 3,
                        .line = 1};

TopLeft In(const Column& column, float y, float height) { return {column.x, y, column.width, height}; }

ui::Piece Words(std::string name, std::string text, const TopLeft& place, float size, const Color& color,
                Anchor alignment = Anchor::MiddleCenter)
{
    constexpr int Readable = 26;
    return {std::move(name), ui::Label{std::move(text), size, ui::Bold, color, alignment}.ShrinksTo(Readable), place};
}

} // namespace

Ref<UI> UI::shared;

void UI::OpenShared()
{
    if (shared) return;
    const auto canvas = ui::CreateCanvas("Legend original League Leaderboard", ui::Canvas::Scaling::Expand, Room,
                                         kit::layer::Leaderboard);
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
    BuildFrame();
    BuildList();
    changed = service->Changed.Subscribe(this, [this] { isNew = true; });
    service->SetBoardVisible(true);
    Render();
}

void UI::OnDestroy()
{
    if (service) service->SetBoardVisible(false);
}

void UI::BuildFrame()
{
    stage = kit::BuildWindow(&Owner(), {.name = "Original 660px leaderboard",
                                        .title = "League Leaderboard",
                                        .place = {0, 0, Width, Height},
                                        .close = CloseShared,
                                        .header = Header,
                                        .cross = "Close League Leaderboard"});
    const TopLeft week{5, 87, Width - 10, 60};
    ui::Build(stage, {{"This Week bar", ui::Box{Color::Hex(0x0a1738).WithAlpha(0.8f)}, week},
                      Words("This Week", "This Week", week, 38, Color::Hex(0xf2c445))});

    constexpr float HeadingHeight = 52;
    const auto headings =
        ui::Build(stage, {"Column headings", ui::Empty{}, TopLeft{28, 151, ListWidth, HeadingHeight}});
    headings->Add<ReadingOrder>();
    for (const Column& column : {Position, Played, Points, Prize})
        ui::Build(headings, Words(column.title, column.title, In(column, 0, HeadingHeight), 34, Gold));
    // As a text of its own it would be taken for the name of somebody who has none.
    ui::Build(headings, Words("Player", Language::LocalizeForExternalGui(Player.title), In(Player, 0, HeadingHeight),
                              34, Gold, Anchor::MiddleLeft))
        ->Get<ui::Text>()
        ->foreign = true;
    status = ui::Build(stage, Words("Status", "", {28, 966, 1404, 34}, 28, Gold))->Get<ui::Text>();
}

void UI::BuildList()
{
    const auto viewport = ui::Build(stage, {"Original scrolling list", ui::Box{engine::Clear, ui::Touchable},
                                            TopLeft{28, 207, ListWidth, ListHeight}});
    viewport->Add<ui::RectMask>();
    content = ui::Build(viewport, {"Actual server rows", ui::Empty{}, TopLeft{0, 0, ListWidth, ListHeight}});
    scroll = viewport->Add<ui::ScrollView>();
    scroll->content = content;
    scroll->wheelStep = 2 * LineHeight;
    empty =
        ui::Build(viewport, Words("Nobody yet", "", {0, 24, ListWidth, 80}, 38, Color::Hex(0xc7ccd9)))->Get<ui::Text>();
    pinned = ui::Build(stage, {"Pinned authenticated player", ui::Empty{}, TopLeft{28, 894, 1404, 70}});

    rail = ui::Build(stage, {"Original scrollbar rail", ui::Box{}, TopLeft{1388, 207, 44, ListHeight}});
    kit::Wear(*rail, kit::looks::Board);
    thumb = cups::AddPanel(rail, "Source silver thumb", {8, ArrowHeight + 4, 28, 120},
                           {14, {{0, Color::Hex(0xdde6f6)}, {1, Color::Hex(0x8fa3c8)}}});
    ui::Build(rail, {{"Scroll up",
                      kit::Button(
                          "▲", [this] { ScrollBy(-Page); }, kit::Style::Plain, 32),
                      TopLeft{0, 0, 44, ArrowHeight}},
                     {"Scroll down",
                      kit::Button(
                          "▼", [this] { ScrollBy(Page); }, kit::Style::Plain, 32),
                      TopLeft{0, ListHeight - ArrowHeight, 44, ArrowHeight}}});
}

void UI::GiveHeight(float height)
{
    if (std::exchange(listHeight, height) == height) return;
    ui::Put(scroll->Owner(), TopLeft{28, 207, ListWidth, height});
    ui::Put(*rail, TopLeft{1388, 207, 44, height});
    ui::Put(*rail->Find("Scroll down"), TopLeft{0, height - ArrowHeight, 44, ArrowHeight});
}

void UI::ScrollBy(float units)
{
    const float range = content->transform.SizeDelta().y - listHeight;
    if (range <= 0) return;
    scroll->Stop();
    scroll->SetNormalized({0, engine::Clamp01(scroll->Normalized().y - units / range)});
}

void UI::AddFaceAndFlag(Ref<Object> line, const TopLeft& face, const TopLeft& flag, const WeeklyLeagueRow& row)
{
    constexpr float Closer = 1.5f;
    const auto made = ui::Build(
        line, {{"Portrait",
                ui::Box{},
                face,
                {{"Ground", ui::Box{}, ui::Fill{}}, {"Face", ui::Picture{cups::Art + "AvatarDefault"}, ui::Fill{}}}},
               {"Flag", ui::Box{}, flag}});
    kit::CutRound(*made[0], 10);
    kit::Wear(*made[0]->Child(0), {.colors = {{0, Color::Hex(0x3c79d0)}, {1, Color::Hex(0x16305c)}}});
    const LegendTournamentPlayer player{row.uid, row.name, row.country, row.photoURL, row.avatar_data, row.rank};
    const auto shown = made[0]->Child(1);
    cups::ShowFace(shown, &player);
    if (!shown->Get<PoolAvatarHudView>()->Face()) // whole figures, which leave much room around the head
        ui::Put(*shown, ui::Centre{0, (1 - Closer) * face.h / 4, Closer * face.w, Closer * face.h});
    const bool isMe = row.uid == LegendWeeklyLeagueService::Ensure()->LocalId();
    ZQOriginalFlags::Show(*made[1]->Get<ui::Image>(), isMe ? PlayerIdentity::ShownCountry().code : row.country);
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
    const float height = isOwn ? pinned->transform.LocalRect().h : LineHeight;
    line.root = ui::Build(parent, {"Server player " + row->uid, ui::Box{kit::looks::Row(index)},
                                   TopLeft{0, y, isOwn ? pinned->transform.LocalRect().w : ListWidth, height}});
    if (isOwn) kit::Wear(*line.root, OwnLook);
    line.root->Add<ReadingOrder>();
    const Color color = isOwn || row->uid == service->LocalId() ? Mine : Plain;
    const auto cell = [&](const Column& column, const std::string& text, const Color& ink) {
        return Words(column.title, text, In(column, 0, height), 38, ink);
    };
    const auto made =
        ui::Build(line.root, {Words("Name", row->name, In(Player, 0, height), 40, color, Anchor::MiddleLeft),
                              cell(Position, std::to_string(row->position), color),
                              cell(Played, std::to_string(row->played), Plain),
                              cell(Points, std::to_string(row->points), Color::Hex(0xff9655)),
                              cell(Prize, row->prize < 1 ? "—" : engine::Shortened(row->prize), Color::Hex(0xc0cfff))});
    made[0]->Get<ui::Text>()->foreign = true;
    AddFaceAndFlag(line.root, {180, (height - 53) / 2, 53, 53}, {730, (height - 40) / 2, 60, 40}, *row);
}

// The lines change places with the list: each shows every sixteenth player.
void UI::Render()
{
    const WeeklyLeague* league = service->Data();
    const int count = league ? int(league->rows->size()) : 0;
    GiveHeight(league && !league->own ? WholeHeight : ListHeight);
    const float height = std::max(listHeight, LineHeight * float(count));
    content->transform.SetSizeDelta({ListWidth, height});
    const float range = height - listHeight, passed = range > 0 ? engine::Clamp01(1 - scroll->Normalized().y) : 0;
    const int first = int(range * passed / LineHeight);
    for (int i = first; i < first + int(Lines); ++i)
        Fill(lines[size_t(i) % Lines], content, i, i < count ? &(*league->rows)[size_t(i)] : nullptr);
    Fill(own, pinned, -1, league && league->own ? &*league->own : nullptr);
    isNew = false;

    rail->SetActive(range > 0.5f);
    const float way = listHeight - 2 * ArrowHeight - 8, size = std::max(way * listHeight / height, 60.0f);
    ui::Put(*thumb, TopLeft{8, ArrowHeight + 4 + (way - size) * passed, 28, size});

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
}
