#include "profile/country_list.h"

#include "Online/session/player_identity.h"
#include "avatars/flags.h"
#include "kit/button.h"
#include "kit/window.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

constexpr float RowHeight = 46;
constexpr Color Ground = Color::Hex(0x101d42), Plain = Color::Hex(0x1f3668), Chosen = Color::Hex(0x497d48);

} // namespace

void CountryList::Open(Ref<Object> parent, const ui::Centre& place, std::function<void()> chosen)
{
    const auto cover = kit::Shield(parent, "COUNTRY DROPDOWN COVER", {0, 0, 0, 0.35f});
    const auto close = [cover] { ui::Vanish(cover); };
    cover->Add<ui::Button>()->OnClick(close);
    kit::Board(cover, "COUNTRY DROPDOWN RIM", {place.x, place.y, place.w + 4, place.h + 4}, Color::Hex(0xe9b64b));
    const auto panel = kit::Board(cover, "COUNTRY DROPDOWN V484", place, Ground, true);
    const auto view = ui::Build(panel, {"VIEW", ui::Box{Ground, true}, ui::Fill{8, 8, 8, 8}});
    view->Add<ui::RectMask>();

    const auto countries = PlayerIdentity::Countries();
    const float width = place.w - 16, height = place.h - 16, whole = RowHeight * float(countries.size());
    const auto content = ui::Build(view, {"CONTENT", ui::Empty{}, ui::TopLeft{0, 0, width, whole}});
    const size_t current = size_t(&PlayerIdentity::ShownCountry() - countries.data());
    for (size_t i = 0; i < countries.size(); ++i) {
        const auto row = ui::Build(
            content, {"COUNTRY ROW " + std::to_string(i),
                      ui::Box{i == current ? Chosen : Plain, true},
                      ui::TopLeft{0, RowHeight * float(i), width, RowHeight - 3},
                      {{"FLAG", ui::Box{}, ui::Centre{30 - width / 2, 0, 36, 25}},
                       {"NAME", ui::Label{countries[i].name, 20, ui::Bold, {}, engine::Anchor::MiddleLeft, {}, 12},
                        ui::Fill{62, 0, 8, 0}}}});
        ZQOriginalFlags::Show(*row->Child(0)->Get<ui::Image>(), countries[i].code);
        row->Add<ui::Button>()->OnClick([close, chosen, &country = countries[i]] {
            PlayerIdentity::ChooseCountry(country);
            chosen();
            close();
        });
        kit::AddClickSound(*row);
    }
    const float toCurrent = RowHeight * (float(current) + 0.5f) - height / 2;
    content->transform.SetAnchoredPosition({0, std::clamp(toCurrent, 0.0f, whole - height)});
    const auto scroll = view->Add<ui::ScrollView>();
    scroll->content = content;
    scroll->wheelStep = 2 * RowHeight;
}
