#include "tournaments/cups/selector.h"

#include "device/doors.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "home/home_screen.h"
#include "kit/button.h"
#include "kit/hover.h"
#include "languages/reading_order.h"
#include "online/cups/service.h"
#include "tournaments/cups/entry_dialogs.h"
#include "tournaments/cups/kinds.h"
#include "tournaments/cups/kit.h"
#include "tournaments/cups/overlay.h"
#include "tournaments/hint.h"

#include <algorithm>

using namespace cups;
using engine::Time;
using ui::TopLeft;

namespace {

constexpr int CardsAPage = 3;
constexpr float CardWidth = 244, CardHeight = 546, Pitch = 264, CardTop = 168, CardScale = 1.12f, SlideSeconds = 0.28f;
const Look Card{
    11, {{0, Color::Hex(0x2d6aa7)}, {0.5f, Color::Hex(0x2763a0)}, {1, Color::Hex(0x26619d)}}, Color::Hex(0x1b4f8b), 2},
    Frame{9, {{0, Color::Hex(0x1c3256)}, {1, Color::Hex(0x1c3256)}}, Color::Hex(0x13243f), 2},
    Arrow{
        27, {{0, Color::Hex(0x5cb2f5)}, {0.5f, Color::Hex(0x2a78d6)}, {1, Color::Hex(0x1554b0)}}, engine::White, 2.5f},
    LitArrow{
        27, {{0, Color::Hex(0xf6ff6a)}, {0.5f, Color::Hex(0xc9e21c)}, {1, Color::Hex(0x8fb30a)}}, engine::White, 2.5f},
    Outline{10, {{0, engine::Clear}, {1, engine::Clear}}, engine::White, 3},
    Question{15, {{0, Color::Hex(0xf4f7ff)}, {1, Color::Hex(0xcfdcf6)}}, Color::Hex(0x7f9fd8), 1},
    Help{9, {{0, {0.04f, 0.12f, 0.27f, 0.97f}}, {1, {0.03f, 0.09f, 0.21f, 0.97f}}}, Color::Hex(0x6f97d6), 1};

template <class Value>
std::string OrDash(const std::optional<Value>& value, const char* unit = "")
{
    return value ? std::to_string(*value) + unit : "—";
}

// What keeps a cup closed, in words for players.
std::string FriendlyAvailability(const std::string& reason)
{
    if (reason == "cup_configuration_required" || reason == "mode_engine_unavailable") return "Not available yet";
    if (reason == "cup_disabled") return "Currently unavailable";
    if (reason == "tournaments_unavailable") return "Tournaments are not available right now";
    return reason.ends_with("_unavailable") ? "Not available right now" : reason;
}

std::string WaitingPlayers(const LegendTournamentCup* cup)
{
    if (cup && !cup->available && !cup->reason.empty()) return FriendlyAvailability(cup->reason);
    if (!cup || !cup->waiting) return "— players waiting";
    if (*cup->waiting == 0) return "No one waiting";
    return std::to_string(*cup->waiting) + (*cup->waiting == 1 ? " player waiting" : " players waiting");
}

void AddHelp(Ref<Object> card, const LegendTournamentCup* cup)
{
    if (const auto open = card->Find("How to Play help")) return engine::Destroy(open);
    std::string text = "Pay the entry fee to join a knockout bracket. Win every match to reach the final.";
    if (cup && cup->prize) {
        const CupPrizes prizes = Prizes(*cup);
        if (prizes.second < 1)
            text += "\nThe winner takes " + engine::Grouped(prizes.first) + " coins.";
        else
            text += "\n1st place: " + engine::Grouped(prizes.first) +
                    " coins\n2nd place: " + engine::Grouped(prizes.second) + " coins";
    }
    const auto help = AddButton(card, "How to Play help", "", {8, 243, CardWidth - 16, 208}, Help, 0, [card] {
        if (const auto open = card->Find("How to Play help")) engine::Destroy(open);
    });
    ui::Build(help, {Words("How to Play title", "How to play", {10, 8, CardWidth - 36, 28}, 19, Color::Hex(0xffd34a)),
                     Words("How to Play text", text, {12, 40, CardWidth - 40, 160}, 17, engine::White,
                           engine::Anchor::UpperCenter)});
}

} // namespace

void CupSelector::Awake()
{
    std::vector<std::string> ids;
    for (const LegendTournamentCup& cup : Service().Offers()) ids.push_back(cup.id);
    if (ids.empty())
        for (const Kind& kind : AllKinds()) ids.emplace_back(kind.id);
    const std::string& trouble = Service().Status();
    ui::Build(&Owner(), Words("Live tournament status", trouble.empty() ? "Tournaments" : trouble, {240, 104, 800, 56},
                              trouble.empty() ? 42 : 28, trouble.empty() ? engine::White : Color::Hex(0xffd74f)));
    AddCards(ids);
    if (hasTabs) AddTabs();
}

void CupSelector::AddCards(const std::vector<std::string>& ids)
{
    const int count = int(ids.size()), seen = std::min(count, CardsAPage), last = count - seen;
    page = std::clamp(page, 0, last);
    const float span = float(seen - 1) * Pitch + CardWidth, left = (Stage.x - span * CardScale) / 2;
    // The next card at either side looks in, and a further one comes along when the page turns.
    const auto view = ui::Build(&Owner(), {"Tournament carousel viewport", ui::Empty{},
                                           TopLeft{left - Pitch * CardScale, CardTop, span + 2 * Pitch, CardHeight}});
    view->transform.SetLocalScale(CardScale);
    view->Add<ui::RectMask>();
    cards = ui::Build(view, {"Tournament carousel cards", ui::Empty{}, ui::Fill{}});
    for (int i = std::max(0, page - 2); i < std::min(count, page + seen + 2); ++i)
        AddCard(ids[size_t(i)], float(i - page + 1) * Pitch, i >= page && i < page + seen);
    if (page > 0) AddArrow(-1, left - 44);
    if (page < last) AddArrow(1, left + span * CardScale - 10);
}

void CupSelector::AddCard(const std::string& id, float x, bool isShown)
{
    const LegendTournamentCup* cup = Service().FindDefinition(id);
    const Kind& kind = KindOf(id);
    const auto card = AddPanel(cards, id + " source card", {x, 0, CardWidth, CardHeight}, Card);
    card->Add<ReadingOrder>();
    const auto frame = AddPanel(card, "Artwork frame", {6, 5, 232, 232}, Frame);
    ui::Build(frame, {"Original cover", ui::Picture{Art + kind.cover}, TopLeft{3, 3, 226, 226}});
    const std::string assist = cup && cup->assist ? (*cup->assist ? "Aim Assist" : "No Aim Assist") : "—";
    ui::Build(card, {Words("Tournament room", RoomOf(kind, cup), {6, 248, 232, 30}, 23),
                     Words("Aim assist", assist, {6, 280, 232, 26}, 19, Sky)});
    const auto row = [&](const char* title, const std::string& value, float y) {
        ui::Build(card, {Words(title, title, {13, y, 150, 28}, 18, Sky, engine::Anchor::MiddleLeft),
                         Words("Value", value, {163, y, 68, 28}, 20, engine::White, engine::Anchor::MiddleRight)});
    };
    row("Number of Players", OrDash(cup ? cup->players : std::nullopt), 314);
    row("Time to Complete", OrDash(cup ? cup->minutes : std::nullopt, " min"), 346);
    ui::Build(card,
              Words("Total Prize Money", "Total Prize Money", {13, 378, 136, 28}, 18, Sky, engine::Anchor::MiddleLeft));
    AddAmount(card, cup && cup->prize ? engine::Shortened(*cup->prize) : "—", {150, 378, 88, 28}, 20);
    ui::Build(card, Words("How to Play", "How to play", {13, 410, 160, 28}, 18, Sky, engine::Anchor::MiddleLeft));
    const auto question = AddButton(card, "How to Play button", "", {200, 409, 30, 30}, Question, 0,
                                    [card, id] { AddHelp(card, Service().FindDefinition(id)); });
    ui::Build(question, Words("Question mark", "?", {0, 0, 30, 30}, 20, Color::Hex(0x2763a0)));
    AddEntry(card, id, cup);
    if (isShown) {
        if (IsPhone()) return;
        card->Get<ui::Image>()->isTarget = true;
        card->Add<ShownOnHover>(AddPanel(card, "Hover outline", {4, 3, 236, 236}, Outline));
        return;
    }
    const auto group = card->Add<ui::CanvasGroup>();
    group->alpha = 0.5f;
    group->interactable = group->blocksTouches = false;
}

void CupSelector::AddEntry(Ref<Object> card, const std::string& id, const LegendTournamentCup* cup)
{
    const auto enter = AddButton(card, "Enter " + id, "", {12, 450, 220, 52}, Green, 0,
                                 [id] { LegendTournamentUI::OpenDialog<CupEntryDialog>(id); });
    enter->Add<ReadingOrder>();
    ui::Build(enter, Words("Enter for", "Enter for", {10, 0, 108, 52}, 25, engine::White, engine::Anchor::MiddleRight));
    AddAmount(enter, cup && cup->fee ? engine::Shortened(*cup->fee) : "—", {118, 0, 92, 52}, 25);
    const std::string why = cup ? Service().WhyNoEntry(*cup) : "-";
    enter->Get<ui::Button>()->interactable = why.empty() && !Service().IsBusy();
    if (!why.empty()) enter->Add<ui::CanvasGroup>()->alpha = 0.55f;
    if (cup) cups::AddHint(*enter, why);
    const bool isPoor = cup && cup->available && Service().AccountReady() && cup->fee && Service().Coins() < *cup->fee;
    ui::Build(card,
              Words("Live waiting count or server availability", isPoor ? "Not enough Coins." : WaitingPlayers(cup),
                    {4, 508, 236, 30}, 18, isPoor ? Color::Hex(0xffb0a0) : engine::White));
}

void CupSelector::AddArrow(int direction, float x)
{
    const auto arrow = AddButton(&Owner(), direction > 0 ? "Next tournaments arrow" : "Previous tournaments arrow", "",
                                 {x, 430, 54, 54}, Arrow, 0, [this, direction] { Page(direction); });
    cups::AddHint(*arrow, direction > 0 ? "Next Tournaments" : "Previous Tournaments");
    if (!IsPhone()) arrow->Add<ShownOnHover>(AddPanel(arrow, "Arrow hover", {0, 0, 54, 54}, LitArrow));
    const auto tip = ui::Build(arrow, {"Arrow triangle", ui::Empty{}, ui::Centre{0, 0, 54, 54}})->Add<ui::Shape>();
    const float side = float(direction);
    for (const engine::Vec2 corner : {engine::Vec2(-7, 12), {-7, -12}, {11, 0}})
        tip->triangles.push_back({{corner.x * side, corner.y}, engine::White});
    tip->isTarget = false;
}

void CupSelector::Page(int direction)
{
    page += direction;
    slideFrom = float(direction) * Pitch;
    slideSince = Time::Unscaled();
    LegendTournamentUI::Redraw();
}

void CupSelector::Update()
{
    const float left = 1 - std::min((Time::Unscaled() - slideSince) / SlideSeconds, 1.0f);
    cards->transform.SetAnchoredPosition({slideFrom * left * left * left, 0});
}

void CupSelector::AddTabs()
{
    const auto tab = [this](const char* name, const char* art, const TopLeft& place, std::function<void()> click) {
        const auto object = ui::Build(&Owner(), {name, ui::Press{Art + art, "", std::move(click)}, place});
        object->Get<ui::Image>()->type = ui::Image::Type::Simple;
        kit::AddClickSound(*object);
    };
    ui::Build(&Owner(), {"Tabs base line", ui::Box{{0.55f, 0.75f, 1, 0.45f}}, TopLeft{300, 879, 680, 2}});
    tab("World tab", "tab-world", {468, 822, 79, 58}, [] { LegendTournamentUI::CloseShared(); });
    tab("Weekly League tab", "tab-star", {545, 822, 79, 58}, [] {
        LegendTournamentUI::CloseShared();
        if (const auto home = engine::FindFirst<VRXMobileApkTourCarousel16V355052>())
            home->OpenWeeklyLeagueFromTournamentsV2();
    });
    tab("Tournaments tab", "tab-tournaments", {622, 810, 190, 70}, [] { LegendTournamentUI::Redraw(); });
}
