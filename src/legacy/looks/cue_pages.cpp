/*
 * Shows the cues of the open fan as pages of cards, and hands the player's choice back to that
 * fan. Update watches which fan is open and starts at the first page when it changes. Turning a
 * page builds the whole screen anew from the page number and the fan's list. Neither a card nor
 * the veil closes the screen: they tell the fan, and Update takes the screen away once another
 * fan, or none, is open.
 */
#include "legacy/looks/cue_pages.h"

#include "engine/data/text.h"
#include "kit/button.h"
#include "kit/layers.h"
#include "kit/window.h"
#include "shop/shop_parts.h"

#include <algorithm>

namespace {

constexpr size_t CuePickerItemsPerPage = 8, Columns = 4;
// Measured from the screen's middle: the columns stand at -444, -148, 148 and 444, the rows at 150
// and -114.
constexpr Vec2 First{-444, 150}, Pitch{296, 264}, Card{280, 240};
constexpr float CueLength = 250;

} // namespace

size_t CuePages::PagesFor(size_t cues)
{
    // Rounds up: 8 cues need one page, 9 need two. An empty list still has one page, which keeps
    // Turned from dividing by zero.
    return std::max((cues + CuePickerItemsPerPage - 1) / CuePickerItemsPerPage, size_t(1));
}

// Adding pages first keeps the sum from going below zero on a step back: page 0 of 3 with -1 gives
// 2 % 3 = 2.
size_t CuePages::Turned(size_t page, int by, size_t pages) { return size_t(int(page + pages) + by) % pages; }

std::string CuePages::FormatCuePickerName(std::string_view cueId)
{
    if (engine::ToLower(cueId).starts_with("cue_")) cueId.remove_prefix(4);
    if (cueId.empty()) return "CUE";
    // A space goes before a large letter unless the one before it is large too, so a run of
    // capitals stays together: "cue_oldVIP" reads "Old VIP".
    const auto isLarge = [](char c) { return c >= 'A' && c <= 'Z'; };
    std::string name = engine::ToUpper(cueId.substr(0, 1));
    for (size_t i = 1; i < cueId.size(); ++i) {
        if (isLarge(cueId[i]) && !isLarge(cueId[i - 1])) name += ' ';
        name += cueId[i];
    }
    return name;
}

void CuePages::OnDestroy()
{
    if (screen) engine::Destroy(screen);
}

void CuePages::Update()
{
    const Ref<CueFan> now = CueFan::Opened();
    if (now == fan) return;
    // The new fan must be stored before Show, which reads the list from it.
    fan = now;
    page = 0;
    if (screen) ui::Vanish(screen);
    if (fan) Show();
}

void CuePages::Show()
{
    if (screen) engine::Destroy(screen);
    const std::vector<std::string>& ids = fan->Listed();
    const size_t pages = PagesFor(ids.size());
    screen = kit::NewScreen("CUES SELECTOR", kit::layer::OlderCuePages);
    const auto veil = kit::Shield(screen, "VEIL", Color::Hex(0x080a0e, 0.94f));
    veil->Add<ui::Button>()->transition = ui::Button::Transition::None;
    veil->Get<ui::Button>()->OnClick([this] { fan->Take(""); });
    const auto turn = [this, pages](int by) {
        return [this, pages, by] {
            page = Turned(page, by, pages);
            Show();
        };
    };
    ui::Build(screen, {{"CUES SELECTOR TITLE", ui::Label{"CUES", 44, ui::Bold}, ui::Centre{0, 330, 400, 60}},
                       {"CUES SELECTOR PAGE", ui::Label{std::to_string(page + 1) + " / " + std::to_string(pages), 30},
                        ui::Centre{0, -330, 160, 50}}});
    if (pages > 1)
        ui::Build(screen, {{"CUES SELECTOR BACK", kit::Button("<", turn(-1)), ui::Centre{-130, -330, 80, 56}},
                           {"CUES SELECTOR NEXT", kit::Button(">", turn(1)), ui::Centre{130, -330, 80, 56}}});
    // The last page may be short: with 10 cues, page 1 runs from 8 up to 10 and fills slots 0 and
    // 1.
    const size_t first = page * CuePickerItemsPerPage, behind = std::min(first + CuePickerItemsPerPage, ids.size());
    for (size_t i = first; i < behind; ++i) AddCue(i - first, ids[i]);
}

void CuePages::AddCue(size_t slot, const std::string& id)
{
    const float x = First.x + Pitch.x * float(slot % Columns), y = First.y - Pitch.y * float(slot / Columns);
    const auto card = ui::Build(screen, {"CUE PICKER - " + id, ui::Press{"", "", [this, id] { fan->Take(id); }},
                                         ui::Centre{x, y, Card.x, Card.y}});
    card->Get<ui::Image>()->color = Color::Hex(0x2b303a);
    const auto made = ui::Build(
        card, {{"PICTURE", ui::Box{}, ui::Centre{0, 20, 10, CueLength}},
               {"CUE PICKER NAME - " + id, ui::Label{FormatCuePickerName(id), 24, false, engine::White}.ShrinksTo(14),
                ui::Centre{0, -80, Card.x - 16, 34}}});
    // The picture is an upright strip, so a quarter turn lays the cue's length across the card.
    made[0]->transform.SetLocalRotation(engine::TurnZ(90));
    shop::ShowProduct(made[0]->Get<ui::Image>(), id, [](ui::Image& image, Vec2 size) {
        // Keeps the picture's proportions at the fixed length: 40 by 1000 becomes 10 by 250. The 1
        // guards against a height of zero.
        image.Owner().transform.SetSize({size.x * CueLength / std::max(size.y, 1.0f), CueLength});
    });
}
