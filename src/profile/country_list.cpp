/*
 * Shows the countries as a scrolling column of rows with flags, coloured so that the current one
 * stands out. `Open` puts the component on the outer board, `Awake` fills it, and a click stores
 * the country, tells the opener and destroys the board with everything on it. The country itself
 * is kept in `PlayerIdentity`, so the colours are worked out from there whenever `ShowChosen` is
 * called.
 */
#include "profile/country_list.h"

#include "device/flags.h"
#include "device/player_identity.h"
#include "kit/button.h"
#include "kit/scroll_bar.h"
#include "kit/window.h"
#include "languages/reading_order.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

constexpr float RowHeight = 46, Margin = 8, BarWidth = 14;
constexpr Color Ground = Color::Hex(0x0f2148), Plain = Color::Hex(0x24498c), Chosen = Color::Hex(0x409306);

// The index comes from the distance between two addresses, so `ShownCountry` has to return a
// reference into the very array that `Countries` gives.
size_t Current() { return size_t(&PlayerIdentity::ShownCountry() - PlayerIdentity::Countries().data()); }

} // namespace

Ref<CountryList> CountryList::Open(Ref<Object> parent, const ui::Centre& place, std::function<void()> chosen)
{
    const auto rim = kit::Board(parent, "COUNTRY DROPDOWN V484", place, Color::Hex(0xe9b64b), true);
    return rim->Add<CountryList>(std::move(chosen));
}

void CountryList::Awake()
{
    const engine::Rect place = Pose().LocalRect();
    const float width = place.w - 3 * Margin - BarWidth, height = place.h - 2 * Margin;
    const auto panel = kit::Board(&Owner(), "GROUND", {0, 0, place.w - 4, place.h - 4}, Ground, true);
    const auto view =
        ui::Build(panel, {"VIEW", ui::Box{Ground, ui::Touchable}, ui::TopLeft{Margin - 2, Margin - 2, width, height}});
    view->Add<ui::RectMask>();

    const auto countries = PlayerIdentity::Countries();
    const float whole = RowHeight * float(countries.size());
    const auto content = ui::Build(view, {"CONTENT", ui::Empty{}, ui::TopLeft{0, 0, width, whole}});
    for (size_t i = 0; i < countries.size(); ++i) {
        const auto row = ui::Build(
            content,
            {"COUNTRY ROW " + std::to_string(i),
             ui::Box{Plain, ui::Touchable},
             ui::TopLeft{0, RowHeight * float(i), width, RowHeight - 3},
             {{"FLAG", ui::Box{}, ui::Centre{30 - width / 2, 0, 36, 25}},
              {"NAME", ui::Label{countries[i].name, 22, ui::Bold, {}, engine::Anchor::MiddleLeft}.ShrinksTo(21),
               ui::Fill{62, 0, 8, 0}}}});
        ZQOriginalFlags::Show(*row->Child(0)->Get<ui::Image>(), countries[i].code);
        row->Add<ReadingOrder>();
        // `country` refers to the entry in the table and not to the loop's variables, so it still
        // holds when the click comes. `chosen` is called before `Close`, which destroys the object
        // that owns this function.
        row->Add<ui::Button>()->OnClick([this, &country = countries[i]] {
            PlayerIdentity::ChooseCountry(country);
            chosen();
            Close();
        });
        kit::AddClickSound(*row);
        rows.push_back(row->Get<ui::Image>());
    }
    ShowChosen();
    // Puts the middle of the current row at the middle of the view: row 20 in a view 454 high
    // gives 46 * 20.5 - 227 = 716. The clamp keeps the first and last rows at the edges, and needs
    // a column at least as high as the view.
    const float toCurrent = RowHeight * (float(Current()) + 0.5f) - height / 2;
    content->transform.SetAnchoredPosition({0, std::clamp(toCurrent, 0.0f, whole - height)});
    const auto scroll = view->Add<ui::ScrollView>();
    scroll->content = content;
    scroll->wheelStep = 2 * RowHeight;
    ui::Build(panel, {"SCROLLBAR", ui::Empty{}, ui::TopLeft{width + 2 * Margin - 2, Margin - 2, BarWidth, height}})
        ->Add<kit::ScrollBar>(scroll);
}

void CountryList::ShowChosen()
{
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->color = i == Current() ? Chosen : Plain;
}

void CountryList::Close() { engine::Destroy(Ref<Object>(&Owner())); }
