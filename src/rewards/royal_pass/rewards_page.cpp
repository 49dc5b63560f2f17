// The two tiers, and what each day brings in them.
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "rewards/royal_pass/pass_parts.h"
#include "shop/product_art.h"
#include "shop/shop_catalog.h"

#include <cmath>

using engine::Color;
using engine::Object;
using engine::Ref;
using ui::TopLeft;

namespace pass {

namespace {

constexpr float BasicY = 56, PremiumY = 339, TierHeight = 275, CellHeight = 255;
constexpr float ColumnsApart = 157, CellWidth = 148, MaxWidth = 380;
constexpr std::string_view CueItem = "cue:";

void AddPadlock(Ref<Object> cell, float x, float y)
{
    constexpr Color Steel{0.85f, 0.85f, 0.88f};
    const auto shackle = AddPlate(cell, "LOCK SHACKLE", Steel, {x + 3, y, 12, 14}, 6);
    AddPlate(shackle, "LOCK HOLE", CellLocked, {3, 3, 6, 8}, 3);
    const auto body = AddPlate(cell, "LOCK BODY", Steel, {x, y + 8, 18, 14}, 3);
    ui::Build(body, {"LOCK KEYHOLE", ui::Box{engine::Black}, TopLeft{7, 4, 4, 6}});
}

// Stands in for an item without a picture.
void AddEightBall(Ref<Object> row)
{
    const auto ball = AddPlate(row, "BALL", {0.04f, 0.04f, 0.05f}, {0, 0, 40, 40}, 20);
    AddPlate(ball, "BALL SPOT", engine::White, {9.6f, 9.6f, 20.8f, 20.8f}, 10);
    AddWords(ball, "BALL NUMBER", "8", 14, engine::Black, {0, 0, 40, 40});
}

// Leans at the cell's right side: in a row it would be a hair.
void AddCue(Ref<Object> cell, const std::string& id, bool isOwn)
{
    const ShopProduct* cue = VantrelGlobalShopCatalog::Find(id);
    const auto picture = cue ? shop::PictureOf(*cue) : Ref<engine::Sprite>{};
    if (!picture) return;
    const auto image = ui::Build(cell, {"CUE", ui::Box{{1, 1, 1, isOwn ? 1 : 0.35f}},
                                        ui::Exactly{{1, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}, {-66, 22}, {40, 190}}})
                           ->Get<ui::Image>();
    image->sprite = picture;
    image->keepAspect = true;
    image->Pose().SetLocalRotation(engine::TurnZ(-14));
}

void AddReward(Ref<Object> cell, const RoyalPassReward& reward, float width, bool isOwn)
{
    const Color words = isOwn ? engine::White : Color(0.6f, 0.6f, 0.6f);
    const float wide = std::min(width - 12, 180.0f), left = (width - wide) / 2;
    float y = 12;
    const auto addRow = [&](const char* icon, const std::string& text) {
        const auto row = ui::Build(cell, {"REWARD", ui::Empty{}, TopLeft{left, y, wide, 40}});
        if (icon)
            ui::Build(row, {"ICON", ui::Picture{icon, {1, 1, 1, isOwn ? 1 : 0.35f}, true}, TopLeft{0, 0, 40, 40}});
        else
            AddEightBall(row);
        AddWords(row, "AMOUNT", text, 24, words, {48, 0, wide - 48, 40}, engine::Anchor::MiddleLeft);
        y += 46;
    };
    if (reward.coins > 0) addRow(CoinIcon, engine::Grouped(reward.coins));
    if (reward.gold > 0) addRow(GoldIcon, std::to_string(reward.gold));
    if (!engine::IsBlank(reward.item)) {
        const bool isCue = reward.item.starts_with(CueItem);
        if (isCue) AddCue(cell, std::string(engine::Trim(reward.item.substr(CueItem.size()))), isOwn);
        addRow(nullptr, isCue ? "x1  Special cue" : "x1  Special item");
    }
    if (!engine::IsBlank(reward.titleId)) AddWords(cell, "TITLE", "Royal title", 20, words, {6, y, width - 12, 40});
}

struct CellLook {
    Color color;
    std::string foot;
};
CellLook LookOf(const RoyalPassDay* day, bool isOwn, bool premium)
{
    if (!isOwn) return {CellLocked, premium ? "Requires Premium pass" : "Requires Basic pass"};
    if (!day) return {Cell, "-"};
    if (day->claimed) return {Done, "Claimed"};
    if (day->locked) return {Cell, "Locked until day 6 is done"};
    if (day->canClaim) return {Claimable, ""};
    return {Cell, std::to_string(day->MissionsLeft()) + " missions left"};
}

void AddCell(Ref<Object> column, const RoyalPassStatus& status, int number, bool premium, float width,
             const std::function<void(int)>& claim)
{
    const RoyalPassDay* day = FindDay(status, number);
    const bool isOwn = IsOwnTier(status, premium), isMax = number == 7;
    const auto& [color, foot] = LookOf(day, isOwn, premium);
    const float rim = isMax ? 4 : 2, y = premium ? PremiumY : BasicY;
    const Color edge = premium || isMax ? Gold : BasicTier;
    AddPlate(column, "CELL RIM", isOwn ? edge : edge.WithAlpha(0.45f), {0, y, width, CellHeight + 20}, 10);
    const auto cell = AddPlate(column, "CELL", color, {rim, y + rim, width - 2 * rim, CellHeight + 20 - 2 * rim});
    AddReward(cell, day ? (premium ? day->rewardPremium : day->rewardBasic) : RoyalPassReward{}, width - 2 * rim,
              isOwn);
    if (!isOwn || !day || day->locked || !(day->claimed || day->canClaim)) AddPadlock(cell, width - 2 * rim - 28, 10);
    if (foot.empty())
        AddButton(cell, "CLAIM", "Claim", 22, Gold, {12, 216, width - 2 * rim - 24, 44}, [=] { claim(number); });
    else
        AddWords(cell, "FOOT", foot, 18, {0.9f, 0.9f, 0.9f}, {6, 206, width - 2 * rim - 12, 56});
}

void AddColumn(Ref<Object> parent, const RoyalPassStatus& status, int number, const TopLeft& place,
               const std::function<void(int)>& claim)
{
    const RoyalPassDay* day = FindDay(status, number);
    const auto column = ui::Build(parent, {"DAY " + std::to_string(number), ui::Empty{}, place});
    const bool isMax = number == 7;
    const auto header = AddPlate(column, "DAY HEADER", isMax ? HeaderMax : Header, {0, 0, place.w, 52});
    AddWords(header, "TITLE", isMax ? "MAX - Day 7" : "Day " + std::to_string(number), 24, Gold,
             {4, 2, place.w - 8, 28});
    const int count = day ? int(day->missions.size()) : 0;
    AddWords(header, "SUB",
             day ? std::to_string(count - day->MissionsLeft()) + "/" + std::to_string(count) + " missions" : "-", 17,
             engine::White, {4, 28, place.w - 8, 20});
    for (const bool premium : {false, true}) AddCell(column, status, number, premium, place.w, claim);
}

void ShowContact(Ref<Object> body, bool premium, const std::string& contact)
{
    const auto popup = AddPlate(body, "BUY POPUP", {0.03f, 0.04f, 0.03f, 0.98f}, {380, 150, 860, 300});
    popup->Get<ui::Image>()->isTarget = true;
    AddWords(popup, "BUY TEXT",
             std::string(premium ? "Royal Pass Premium - 20$" : "Royal Pass Basic - 10$") +
                 "\n\nTo buy this pass, contact us at: " + contact,
             30, engine::White, {30, 30, 800, 170});
    AddButton(popup, "BUY CLOSE", "Close", 26, Header, {330, 220, 200, 56}, [popup] { engine::Destroy(popup); });
}

// "P" or "B" in a hexagon that stands on its tip.
void AddBadge(Ref<Object> card, bool premium)
{
    constexpr float Radius = 30;
    const auto badge = ui::Build(card, {"HEX", ui::Empty{}, TopLeft{10, 10, 54, 60}});
    const auto ground = ui::Build(badge, {"HEX GROUND", ui::Empty{}, ui::Centre{0, 0, 54, 60}})->Add<ui::Shape>();
    ground->isTarget = false;
    const auto corner = [&](int i) {
        const float turn = (float(i) / 6 + 0.25f) * 2 * engine::Pi;
        return ui::Shape::Vertex{{Radius * std::cos(turn), Radius * std::sin(turn)}, premium ? Gold : BasicTier};
    };
    for (int i = 1; i < 5; ++i)
        ground->triangles.insert(ground->triangles.end(), {corner(0), corner(i), corner(i + 1)});
    AddWords(badge, "HEX TEXT", premium ? "P" : "B", 30, premium ? DarkText : engine::White, {0, 10, 54, 40});
}

void AddTier(Ref<Object> body, const RoyalPassStatus& status, bool premium)
{
    const float width = 270, y = premium ? PremiumY : BasicY;
    const auto card =
        ui::Build(body, {premium ? "TIER premium" : "TIER basic",
                         ui::Picture{premium ? "RoyalPass/rp_art_8_premium_red" : "RoyalPass/rp_art_7_basic_blue"},
                         TopLeft{0, y, width, TierHeight}});
    const Color words = premium ? Gold : engine::White;
    AddBadge(card, premium);
    AddWords(card, "NAME", "Royal Pass", 26, words, {16, 22, width - 32, 34});
    AddWords(card, "TIER NAME", premium ? "Premium" : "Basic", 30, words, {16, 58, width - 32, 40});
    AddWords(card, "PRICE", premium ? "20$" : "10$", 60, engine::White, {16, 112, width - 32, 70});
    if (status.hasPass) {
        AddWords(card, "STATE", IsOwnTier(status, premium) ? "Subscribed" : "Other pass active", 22,
                 IsOwnTier(status, premium) ? Gold : engine::White, {16, 200, width - 32, 40});
        return;
    }
    // Passes are sold by whoever runs the game: without a word on how to reach him there is nothing to press.
    if (const auto contact = engine::Assets::Text("RoyalPass/contact"))
        AddButton(card, "BUY", premium ? "Subscribe 20$" : "Subscribe 10$", 20, Gold, {16, 200, width - 32, 44},
                  [=] { ShowContact(body, premium, *contact); });
}

} // namespace

void BuildRewards(Ref<Object> body, const RoyalPassStatus& status, std::function<void(int day)> claim)
{
    AddTier(body, status, false);
    AddTier(body, status, true);
    for (int day = 1; day <= 6; ++day)
        AddColumn(body, status, day, {290 + ColumnsApart * float(day - 1), 0, CellWidth, 614}, claim);
    AddColumn(body, status, 7, {1240, 0, MaxWidth, 614}, claim);
}

} // namespace pass
