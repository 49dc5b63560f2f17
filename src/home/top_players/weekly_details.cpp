#include "home/top_players/weekly_details.h"

#include "engine/data/text.h"
#include "kit/button.h"
#include "kit/looks.h"
#include "kit/window.h"
#include "languages/reading_order.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using Details = WeeklyRewardDetails;

namespace {

constexpr Color Gold = Color::Hex(0xffdb75), Pale = Color::Hex(0xbad1f0);

std::string Amount(int64_t value) { return value > 0 ? engine::Grouped(value) : "Not configured"; }

void AddPrize(Ref<Object> parent, const char* name, const char* icon, int64_t amount, float x, const Color& ground)
{
    const auto card = ui::Build(parent, {std::string(name) + " REWARD", ui::Box{}, ui::Centre{x, 0, 378, 112}});
    kit::Look look = kit::looks::Board;
    look.colors = ground;
    kit::Wear(*card, look);
    card->Add<ReadingOrder>();
    ui::Build(
        card,
        {{"ICON", ui::Fitted(icon), ui::Centre{-135, 0, 66, 66}},
         {"REWARD LABEL", ui::Label{name, 21, ui::Bold, Pale, engine::Anchor::MiddleLeft}, ui::Centre{50, 24, 250, 34}},
         {"REAL ADMIN AWARD AMOUNT", ui::Label{Amount(amount), 26, ui::Bold, Gold, engine::Anchor::MiddleLeft},
          ui::Centre{50, -16, 250, 38}}});
}

} // namespace

const WeeklyLeader* FindLeader(const WeeklyState& state, int rank)
{
    const auto found = std::ranges::find(state.leaders, rank, &WeeklyLeader::rank);
    return found == state.leaders.end() ? nullptr : &*found;
}

Ref<Details> Details::Open(Ref<Object> window, int rank, std::function<void()> viewRanking)
{
    const auto shade = ui::Build(window, {"VRX WEEKLY PREMIUM INFO SHADE V10", ui::Empty{}, ui::Fill{}});
    return shade->Add<Details>(rank, std::move(viewRanking));
}

void Details::Awake()
{
    const std::string number = std::to_string(rank);
    const auto board = kit::BuildWindow(
        &Owner(), {.title = "WEEKLY TOP " + number + " REWARD", .place = {0, 0, 930, 500}, .darkness = 0.86f});
    const auto made = ui::Build(
        board, {{"CONFIGURABLE PRIZES", ui::Label{"", 20, ui::Bold, Pale}, ui::Centre{0, 153, 774, 30}},
                {"V18 PLAYER TITLE", ui::Label{"CURRENT TOP " + number + " PLAYER", 19, ui::Bold, Pale},
                 ui::Centre{0, 117, 730, 28}},
                {"CURRENT PLAYER", ui::Label{"", 28, ui::Bold}, ui::Centre{0, 78, 730, 40}},
                {"V18 PLAYER ID", ui::Label{"", 19, ui::Bold, Gold}, ui::Centre{0, 47, 730, 28}},
                {"PRIZES", ui::Empty{}, ui::Centre{0, -30, 800, 112}},
                {"WEEKLY UTC TIMER", ui::Label{"", 19, ui::Bold, Pale}.ShrinksTo(14), ui::Centre{0, -122, 880, 30}}});
    terms = made[0]->Get<ui::Text>();
    name = made[2]->Get<ui::Text>();
    id = made[3]->Get<ui::Text>();
    id->foreign = true;
    prizes = made[4];
    status = made[5]->Get<ui::Text>();
    kit::AddKey(board, "VIEW WEEKLY RANKING", "VIEW WEEKLY RANKING", {-144, -188, 488, 56}, 24, [this] {
        Close();
        viewRanking();
    });
    kit::AddKey(board, "CLOSE", "CLOSE", {255, -188, 266, 56}, 24, [this] { Close(); });
    const auto beside = Owner().Find("SHIELD")->Add<ui::Button>();
    beside->transition = ui::Button::Transition::None;
    beside->OnClick([this] { Close(); });
}

void Details::Close() { ui::Vanish(&Owner()); }

void Details::Show(const WeeklyState& state, const std::string& otherwise)
{
    const WeeklyLeader* leader = FindLeader(state, rank);
    const bool isNamed = leader && !leader->name.empty();
    name->foreign = isNamed;
    name->SetValue(isNamed ? leader->name : otherwise);
    id->SetValue(leader && !leader->publicId.empty() ? "ID " + leader->publicId : "");
    terms->SetValue(state.awardsConfigured ? "WEEKLY COINS AND GOLD REWARDS"
                                           : "Prize amounts have not been configured");
    status->SetValue(std::string(state.frozen ? "RANKS LOCKED" : "LIVE WEEKLY TOP 3") +
                     "  |  Locks Wednesday 23:55 GMT  |  Resets Thursday 00:00 GMT");
    ShowPrizes(leader ? leader->coins : 0, leader ? leader->gold : 0);
}

void Details::ShowPrizes(int64_t coins, int64_t gold)
{
    for (const auto& old : prizes->Children()) engine::Destroy(old);
    const bool showsBoth = (coins > 0) == (gold > 0);
    if (showsBoth || coins > 0)
        AddPrize(prizes, "Coins", "vantrelglobal/Texture2D/Coins Symbol", coins, showsBoth ? -199 : 0,
                 Color::Hex(0x0b1b30));
    if (showsBoth || gold > 0)
        AddPrize(prizes, "Gold", "vantrelglobal/Texture2D/Gold_Symbol", gold, showsBoth ? 199 : 0,
                 Color::Hex(0x291c11));
}
