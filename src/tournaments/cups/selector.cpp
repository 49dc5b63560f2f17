#include "tournaments/cups/selector.h"

#include "device/doors.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "kit/hover.h"
#include "kit/looks.h"
#include "kit/signs.h"
#include "languages/language_selector.h"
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
constexpr float CardWidth = 440, CardHeight = 728, Pitch = 472, CardTop = 186, Inset = 12, RowTop = 440, RowHeight = 38,
                RowPitch = 40, PeeksIn = 150, SlideSeconds = 0.28f;
constexpr Color Soft = Color::Hex(0xd6e4fb), Grey = Color::Hex(0xc9d3e2), Lacking = Color::Hex(0xffb0a0),
                Night = Color::Hex(0x0a1636).WithAlpha(0.8f);
const Look Outline{.radius = 12, .rim = engine::White, .rimWidth = 4},
    Question{.radius = 18,
             .colors = {{0, Color::Hex(0xf4f7ff)}, {1, Color::Hex(0xcfdcf6)}},
             .rim = Color::Hex(0x7f9fd8),
             .rimWidth = 1.6f};

bool ReadsFromRight() { return VantrelGlobalLanguageSelectorV172::CurrentLanguageIsRtl(); }
// Where something stands that changes sides with the language.
TopLeft InOrder(float x, float y, float w, float h) { return OnSheet(ReadsFromRight() ? 2400 - x - w : x, y, w, h); }

template <class Value>
std::string OrDash(const std::optional<Value>& value, const char* unit = "")
{
    return value ? std::to_string(*value) + unit : "—";
}

std::string WaitingPlayers(const LegendTournamentCup* cup)
{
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
    Look ground = kit::looks::Board;
    ground.colors = Color::Hex(0x0a1636);
    const auto close = [card] {
        if (const auto open = card->Find("How to Play help")) engine::Destroy(open);
    };
    const auto help =
        AddButton(card, "How to Play help", "", {Inset, 318, CardWidth - 2 * Inset, 283}, ground, 0, close);
    kit::OnBack(*help, close);
    ui::Build(help,
              {Words("How to Play title", "How to play", {14, 10, 388, 36}, 30, Color::Hex(0xffd34a)),
               Words("How to Play text", text, {14, 52, 388, 218}, 27, engine::White, engine::Anchor::UpperCenter)});
}

} // namespace

void CupSelector::Awake()
{
    std::vector<std::string> ids;
    for (const LegendTournamentCup& cup : Service().Offers()) ids.push_back(cup.id);
    if (ids.empty())
        for (const Kind& kind : AllKinds()) ids.emplace_back(kind.id);
    const std::string& trouble = Service().Status();
    const auto title = ui::Build(&Owner(), Words("Live tournament status", trouble.empty() ? "Tournaments" : trouble,
                                                 OnSheet(700, 122, 1000, 62), trouble.empty() ? 46 : 34,
                                                 trouble.empty() ? engine::White : Color::Hex(0xffd74f)));
    kit::ShadeLetters(*title);
    AddCards(ids);
    if (hasTabs) AddTabs();
}

void CupSelector::AddCards(const std::vector<std::string>& ids)
{
    const int count = int(ids.size()), seen = std::min(count, CardsAPage), last = count - seen;
    page = std::clamp(page, 0, last);
    // The next card at either side looks in, and a further one comes along when the page turns. On a home whose ground
    // moves nothing can fade: there they go on to the window's edge.
    constexpr float Shadow = 32;
    firstX = 1200 - (float(seen) * Pitch - (Pitch - CardWidth)) / 2;
    const float reach = hasTabs ? Pitch - CardWidth + PeeksIn : 2 * Pitch;
    const auto place = OnSheet(firstX - reach, CardTop - Shadow, 2 * (1200 - firstX + reach), CardHeight + 2 * Shadow);
    const auto view = ui::Build(&Owner(), {"Tournament carousel viewport", ui::Empty{}, place});
    view->Add<ui::RectMask>();
    cards = ui::Build(view, {"Tournament carousel cards", ui::Empty{}, ui::Fill{}});
    for (int i = std::max(0, page - 2); i < std::min(count, page + seen + 2); ++i)
        AddCard(ids[size_t(i)], i - page, seen);
    for (const int direction : {-1, 1}) {
        if (direction < 0 ? page == 0 : page == last) continue;
        FadeSide(direction);
        AddArrow(direction);
    }
}

void CupSelector::AddCard(const std::string& id, int place, int seen)
{
    const LegendTournamentCup* cup = Service().FindDefinition(id);
    const Kind& kind = KindOf(id);
    const TopLeft at = InOrder(firstX + float(place) * Pitch, CardTop, CardWidth, CardHeight);
    const engine::Vec2 corner = cards->Parent()->transform.AnchoredPosition();
    const auto card =
        AddPanel(cards, id + " source card", {at.x - corner.x, at.y + corner.y, at.w, at.h}, kit::looks::Card);
    card->Add<ReadingOrder>();

    constexpr float CoverHeight = 380, Above = 32;
    const auto frame = ui::Build(card, {"Artwork frame", ui::Box{}, TopLeft{Inset, Inset, 416, CoverHeight}});
    kit::CutRound(*frame, 12);
    ui::Build(frame, {"Original cover", ui::Picture{Art + kind.cover}, TopLeft{0, -Above, 416, 416}});

    const std::string assist = cup && cup->assist ? (*cup->assist ? "Aim Assist" : "No Aim Assist") : "—";
    const auto help =
        ui::Build(card, Words("Aim assist", assist, {18, 396, 404, 42}, 28, Sky, engine::Anchor::MiddleRight));
    constexpr float Apart = 12, MostBesideName = 167;
    float room = 404 - Apart - help->Get<ui::Text>()->PreferredWidth();
    if (room < 404 - Apart - MostBesideName) { // where the words are long they stand between the trophy and its name
        constexpr TopLeft OnCover{Inset, Inset + 272, 416, 34};
        AddPanel(card, "Ground of aim assist", OnCover, {.colors = Night});
        ui::Put(*help, OnCover);
        help->Get<ui::Text>()->alignment = engine::Anchor::MiddleCenter;
        help->MakeLast();
        room = 404;
    }
    ui::Build(card, Words("Tournament room", RoomOf(kind, cup), {18, 396, room, 42}, 34, engine::White,
                          engine::Anchor::MiddleLeft));
    int rows = 0;
    const auto row = [&](const char* name, const char* title) {
        const float y = RowTop + RowPitch * float(rows);
        const Look ground{.radius = 8, .colors = Color::Hex(0x0a1636).WithAlpha(rows++ % 2 == 0 ? 0.42f : 0.2f)};
        AddPanel(card, "Row", {Inset, y, 416, RowHeight}, ground);
        ui::Build(card, Words(name, title, {23, y, 270, RowHeight}, 28, Sky, engine::Anchor::MiddleLeft));
        return TopLeft{293, y, 122, RowHeight};
    };
    const auto value = [&](const std::string& words, const TopLeft& where) {
        ui::Build(card, Words("Value", words, where, 30, engine::White, engine::Anchor::MiddleRight));
    };
    value(OrDash(cup ? cup->players : std::nullopt), row("Number of Players", "Number of Players"));
    value(OrDash(cup ? cup->minutes : std::nullopt, " min"), row("Time to Complete", "Time to Complete"));
    AddAmount(card, cup && cup->prize ? engine::Shortened(*cup->prize) : "—",
              row("Total Prize Money", "Total Prize Money"), 30, "", true);
    const TopLeft how = row("How to Play", "How to play");
    const auto question = AddButton(card, "How to Play button", "", {381, how.y + 1, 36, 36}, Question, 0,
                                    [card, id] { AddHelp(card, Service().FindDefinition(id)); });
    ui::Build(question, Words("Question mark", "?", {0, 0, 36, 36}, 28, Color::Hex(0x2763a0)));
    AddEntry(card, id, cup);
    if (place >= 0 && place < seen) {
        if (IsPhone()) return;
        card->Get<ui::Image>()->isTarget = true;
        card->Add<ShownOnHover>(AddPanel(card, "Hover outline", {Inset, Inset, 416, CoverHeight}, Outline));
        return;
    }
    const auto group = card->Add<ui::CanvasGroup>();
    group->interactable = group->blocksTouches = false;
    if (!hasTabs) group->alpha = 0.5f;
}

void CupSelector::AddEntry(Ref<Object> card, const std::string& id, const LegendTournamentCup* cup)
{
    const std::string why = cup ? Service().WhyNoEntry(*cup) : "-";
    const std::string closed = cup ? Service().WhyClosed(*cup) : "";
    const bool isPoor = cup && closed.empty() && Service().AccountReady() && cup->fee && Service().Coins() < *cup->fee;
    const std::string state = isPoor ? "Not enough Coins." : closed.empty() ? WaitingPlayers(cup) : closed;
    const auto line = ui::Build(card, Words("Live waiting count or server availability", state, {12, 682, 416, 40}, 27,
                                            isPoor ? Lacking : Soft))
                          ->Get<ui::Text>();
    const auto press = [id, why, line] {
        if (why.empty()) return LegendTournamentUI::OpenDialog<CupEntryDialog>(id);
        line->SetValue(why);
        line->color = Lacking;
    };
    const auto enter =
        ui::Build(card, {"Enter " + id, kit::Button("", press, why.empty() ? kit::Style::Go : kit::Style::Dark),
                         TopLeft{12, 605, 416, 74}});
    enter->Add<ReadingOrder>();
    AddAmount(enter, cup && cup->fee ? engine::Shortened(*cup->fee) : "—", {10, 0, 396, 74}, 38, "Enter for", false,
              why.empty() ? engine::White : Grey);
    enter->Get<ui::Button>()->interactable = cup && !Service().IsBusy();
    if (cup) cups::AddHint(*enter, why);
}

// The card that looks in fades into the page's own ground.
void CupSelector::FadeSide(int direction)
{
    const auto ground = hasTabs ? engine::Assets::Texture(LegendTournamentUI::Background) : nullptr;
    if (!ground) return;
    const engine::Vec2 page = Owner().Parent()->transform.LocalRect().Size();
    const auto fade = ui::Build(&Owner(), {"Side that fades", ui::Empty{}, ui::Centre{}})->Add<ui::Shape>();
    fade->isTarget = false;
    fade->texture = ground;
    const float side = ReadsFromRight() ? -float(direction) : float(direction);
    const float from = 1200 - firstX + Pitch - CardWidth;
    const auto at = [&](float x, float y, float strength) -> ui::Shape::Vertex {
        return {{x * side, y}, engine::White.WithAlpha(strength), {x * side / page.x + 0.5f, y / page.y + 0.5f}};
    };
    constexpr float Top = 540 - CardTop + 40, Bottom = 540 - CardTop - CardHeight - 40, Begins = 0.4f;
    const auto a = at(from - 6, Top, Begins), b = at(from - 6, Bottom, Begins), c = at(from + PeeksIn, Top, 1),
               d = at(from + PeeksIn, Bottom, 1);
    fade->triangles = {a, b, c, c, b, d};
}

void CupSelector::AddArrow(int direction)
{
    constexpr float Size = 92;
    const float x = direction > 0 ? 2400 - firstX + Pitch - CardWidth : firstX - (Pitch - CardWidth) - Size;
    const auto arrow = ui::Build(
        &Owner(), {direction > 0 ? "Next tournaments arrow" : "Previous tournaments arrow",
                   kit::RoundArrow(ReadsFromRight() ? -direction : direction, [this, direction] { Page(direction); }),
                   InOrder(x, 504, Size, Size)});
    cups::AddHint(*arrow, direction > 0 ? "Next Tournaments" : "Previous Tournaments");
}

void CupSelector::Page(int direction)
{
    page += direction;
    slideFrom = float(ReadsFromRight() ? -direction : direction) * Pitch;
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
    ui::Build(&Owner(), {"Tabs base line", ui::Box{{0.55f, 0.75f, 1, 0.45f}}, OnSheet(760, 1058, 880, 3)});
    tab("World tab", "tab-world", OnSheet(877, 952, 148, 106), [] { LegendTournamentUI::CloseShared(); });
    tab("Weekly League tab", "tab-star", OnSheet(1031, 952, 148, 106), [] {
        LegendTournamentUI::CloseShared();
        if (LegendTournamentUI::goToLeague) LegendTournamentUI::goToLeague();
    });
    tab("Tournaments tab", "tab-tournaments", OnSheet(1185, 932, 338, 126), [] { LegendTournamentUI::Redraw(); });
}
