#include "desk/shop/card.h"

#include "desk/shop/battery.h"
#include "desk/shop/overlay.h"
#include "desk/shop/sections.h"
#include "engine/data/text.h"
#include "engine/graphics/shapes.h"
#include "kit/plate.h"
#include "match/layout/screen_layout.h"
#include "shop/celebration_inventory.h"
#include "shop/cue_inventory.h"
#include "shop/product_art.h"
#include "shop/product_texts.h"
#include "shop/shelves.h"
#include "shop/video_link.h"

#include <algorithm>

using engine::Anchor;
using engine::Color;
using Cues = VantrelGlobalCueInventory;
using Shop = PoolClassicShopOverlay;

namespace classic {

namespace {

constexpr float Width = 247, Height = 303, Size = 1.04f;
constexpr int Corner = 13, Best = 8;
constexpr Color PrintLight = Color::Hex(0x1e78c8), Faint = Color::Hex(0x8b96a6), Pale = Color::Hex(0xc9d4e6);
constexpr ui::Centre KeyPlace{0, -119, 218, 41};

// The case, the light on it and its rim. What is built in between lies inside.
struct Case {
    Ref<Object> card, window;
    Ref<ui::Image> light;
};
Case AddCase(Ref<Object> page, int slot, const ShopProduct& product)
{
    const ui::Centre place{281.0f * float(slot % 4) - 422, slot < 4 ? 51.0f : -291.0f, Width, Height};
    const auto card = ui::Build(page, {"PRODUCT CARD " + product.id, ui::Box{engine::Clear, ui::Touchable}, place});
    card->transform.SetLocalScale(Size);
    card->Add<VantrelGlobalShopProductMarker>(product.id);
    card->Add<LayoutName>("CARD " + std::to_string(slot));
    // A folder of art brings the ground of its card along, beside the cue or its frames.
    const std::string& art = product.visualPath;
    const auto finished = finishedCards.find(product.id);
    const std::string ground = finished != finishedCards.end() ? finished->second
                               : art.starts_with(FolderArt)
                                   ? art.substr(0, std::min(art.rfind("/Frames/"), art.rfind('/'))) + "/background"
                                   : CardArt + "NonMax";
    const bool isBest = product.IsCue() && std::min({product.power, product.spin, product.aim}) >= Best;
    const auto made =
        ui::Build(card, {Shadow({0, 0, Width, Height}),
                         {"CASE", ui::Picture{ground}, ui::Fill{}},
                         {"LIGHT", ui::Picture{CardArt + "Light", PrintLight}, ui::Fill{}},
                         {"WINDOW", ui::Box{}, ui::Fill{}},
                         {"RIM", ui::Picture{CardArt + (isBest ? "Max Rim" : "Rim")}, ui::Fill{-1, -1, -1, -1}}});
    const auto shape = made[3]->Get<ui::Image>();
    shape->sprite = engine::RoundedBox(Corner);
    shape->type = ui::Image::Type::Sliced;
    made[3]->Add<ui::ShapeMask>()->showsImage = false;
    return {card, made[3], made[2]->Get<ui::Image>()};
}

void AddName(Ref<Object> card, const ShopProduct& product)
{
    ui::Build(card, {"DONOR PRODUCT NAME", Words(NameOf(product), 23, engine::White, Anchor::MiddleCenter, 12),
                     ui::Centre{0, 130, 232, 34}});
}

void LayCueIn(const Case& made, const ShopProduct& product)
{
    const auto cue = AddCue(made.window, CueOnCard, product.id, cueLay.butt, cueLay.length);
    cue->transform.SetLocalRotation(engine::TurnZ(cueLay.turn));
    cue->Add<LayoutName>(CueOnCard, true);
    made.light->color = shop::LightOf(product.id);
    static const auto shade =
        engine::RoundedGradient(4, 64, 0, Color(0, 0.04f, 0.05f, 0.42f), Color(0, 0.04f, 0.05f, 0));
    ui::Build(made.window, {"HEADER SHADE", ui::Box{}, ui::TopLeft{0, 0, Width, 58}})->Get<ui::Image>()->sprite = shade;
}

void AddRatings(Ref<Object> card, const ShopProduct& product)
{
    const auto plate = ui::Build(card, {"RATINGS", ui::Box{}, ui::Centre{66.5f, -37.5f, 101, 91}});
    kit::Dress(*plate, {9, {{0, Color(0.01f, 0.04f, 0.1f, 0.62f)}}, Color(0.1f, 0.13f, 0.19f, 0.66f), 1});
    const std::string icons = "VRXMobileTourOriginalV3550/atlas/shared__shopCueStats";
    const struct {
        const char* icon;
        int value;
        float y;
    } rows[] = {{"Aiming", product.aim, -8}, {"Power", product.power, -29}, {"Spin", product.spin, -50}};
    for (const auto& [icon, value, y] : rows) {
        const auto made =
            ui::Build(card, {{icon, ui::Fitted(icons + icon), ui::Centre{32, y, 24, 18}},
                             {"RANGE DEFAULT", ui::Picture{Art + "Ranges_default"}, ui::Centre{79, y, 64, 11}},
                             {"RANGE ACTIVE", ui::Picture{Art + "Ranges_Active"}, ui::Centre{79, y, 64, 11}}});
        const auto lit = made[2]->Get<ui::Image>();
        lit->type = ui::Image::Type::Filled;
        lit->fill = ui::Image::Fill::Horizontal;
        lit->fillAmount = float(std::clamp(value, 0, Best)) / Best;
    }
    if (!Cues::HasBatterySystemV8(product.id)) return;
    ui::Build(card,
              {{"RECHARGE", ui::Fitted(icons + "Battery", Color(1, 1, 1, 0.9f)), ui::Centre{32, -70, 24, 16}},
               {"RECHARGE COIN", ui::Fitted("vantrelglobal/Texture2D/Coins Symbol"), ui::Centre{57, -70, 16, 16}},
               {"RECHARGE PRICE",
                Words(engine::Shortened(Cues::GetChargePriceV8(product.id)), 15, engine::White, Anchor::MiddleLeft),
                ui::Centre{94, -70, 50, 22}}});
}

void AddBuy(Ref<Object> card, const ShopProduct& product, const ui::Centre& place, Shop& shop)
{
    const std::string id = product.id, obstacle = ObstacleTo(product);
    const auto key = ui::Build(
        card, {"BUY " + id, Key(obstacle.empty() ? Plate::Go : Plate::Locked, [&shop, id] { shop.Offer(id, false); }),
               place});
    key->Add<LayoutName>("BUY");
    const bool isGold = shop::IsPricedInGold(product);
    const std::string price = engine::Shortened(product.Price());
    if (obstacle.empty()) return AddPrice(key, isGold, price, 30, 24, engine::White);
    if (!product.purchasable) {
        ui::Build(key, {"REASON", Words(obstacle, 18, Pale), ui::Fill{}});
        return;
    }
    // The price stands beside what is in the way: so one knows what to save for.
    const float half = place.w / 2;
    const auto made = ui::Build(key, {{"PRICE", ui::Empty{}, ui::Centre{-half / 2, 0, half, place.h}},
                                      {"REASON", ui::Empty{}, ui::Centre{half / 2 - 4, 0, half, place.h}}});
    AddPrice(made[0], isGold, price, 26, 21, engine::White);
    if (obstacle.starts_with("RANK"))
        AddPair(made[1], Art + "VRXBlue Rank Star", obstacle, 22, 16, Pale);
    else
        ui::Build(made[1], {"WORDS", Words(obstacle, 15, Pale, Anchor::MiddleCenter, 9), ui::Fill{2, 0, 4, 0}});
}

void AddOwned(Ref<Object> card, const ShopProduct& product, const ui::Centre& place, Shop& shop)
{
    constexpr float Select = 98, Gap = 6;
    const std::string id = product.id;
    const bool isChosen = shop::StandingOf(product).isChosen, isSold = CanSell(product);
    const float sell = place.w - Select - Gap, left = place.x - place.w / 2;
    const auto choose = [&shop, id] { shop.Choose(id); };
    if (id == VRXVipVideoPrintSettings::ProductId) { // bought once and for all; what it shows has a window of its own
        ui::Build(card, {"SELECT " + id, Key(Plate::Choose, "Set video link", 20, choose), place})
            ->Add<LayoutName>("SELECT");
        return;
    }
    const auto made = ui::Build(
        card, {{"SELECT " + id,
                Key(isChosen ? Plate::Go : Plate::Choose, isChosen ? "SELECTED" : "SELECT", isChosen ? 15 : 18, choose),
                ui::Centre{left + Select / 2, place.y, Select, place.h}},
               {"SELL " + id, Key(isSold ? Plate::Quiet : Plate::Locked, [&shop, id] { shop.Offer(id, true); }),
                ui::Centre{left + Select + Gap + sell / 2, place.y, sell, place.h}}});
    made[0]->Add<LayoutName>("SELECT");
    made[1]->Add<LayoutName>("SELL");
    // Coin and amount stand in the sentence, so that it reads in every language's own direction.
    const auto price =
        ui::Build(made[1], {"PRICE",
                            Words("Sell for 🪙 " + (isSold ? engine::Shortened(product.SellPrice()) : "0"), 14,
                                  isSold ? engine::White : Faint, Anchor::MiddleCenter, 9),
                            ui::Fill{7, 0, 7, 0}});
    price->Get<ui::Text>()->wraps = false; // smaller letters rather than a second line
}

void AddKeys(Ref<Object> card, const ShopProduct& product, const ui::Centre& place, Shop& shop)
{
    const bool isOwned = !product.IsCelebration() && shop::StandingOf(product).isOwned;
    (isOwned ? AddOwned : AddBuy)(card, product, place, shop);
}

} // namespace

Ref<Object> AddCard(Ref<Object> page, int slot, const ShopProduct& product, Shop& shop)
{
    const Case made = AddCase(page, slot, product);
    const bool isFinished = finishedCards.contains(product.id);
    made.light->SetEnabled(!isFinished);
    if (product.IsCue()) {
        if (!isFinished) LayCueIn(made, product);
        AddRatings(made.card, product);
        AddBattery(made.card, product.id, ui::Centre{-94, 52, 26, 68});
    } else if (product.IsTablePrint()) {
        const bool isFilm = product.id == VRXVipVideoPrintSettings::ProductId;
        AddTable(made.card, product.id, {0, isFilm ? 34.0f : 14, 224, 131});
        if (isFilm)
            ui::Build(made.card,
                      {"VIDEO DESCRIPTION",
                       Words("Silent • Your turn only\nOnly on your device", 17, Pale, Anchor::MiddleCenter, 11),
                       ui::Centre{0, -66, 230, 44}});
    } else {
        const int64_t count = PoolCelebrationInventory::GetQuantity(product.id);
        ui::Build(made.card, {{"ITEM VISUAL", ui::Fitted("VRXProgrammedCelebrationsV1/" + product.id),
                               ui::Centre{0, 5, 200, 150}},
                              {"QUANTITY", Words(count > 0 ? "OWNED: " + std::to_string(count) : "", 18, Pale),
                               ui::Centre{0, 103, 220, 24}}});
    }
    AddName(made.card, product);
    AddKeys(made.card, product, product.IsCue() ? KeyPlace : ui::Centre{0, -120, 218, 46}, shop);
    return made.card;
}

} // namespace classic
