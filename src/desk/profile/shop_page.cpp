#include "desk/profile/shop_page.h"

#include "avatars/avatar_inventory.h"
#include "avatars/item_picture.h"
#include "avatars/layer_stack.h"
#include "desk/home/places.h"
#include "desk/profile/face.h"
#include "desk/profile/parts.h"
#include "desk/profile/worn.h"
#include "device/wallet.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/ui/spends.h"
#include "kit/button.h"
#include "kit/follow.h"
#include "shop/product_texts.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using desk::Place;
using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using profile_desk::AddKey;
using profile_desk::Plate;
using profile_desk::Words;
using Catalog = VantrelGlobalShopCatalog;
using Server = PoolAvatarShopServerBridgeV1;

namespace {

constexpr int Columns = 7, Lines = 3, PerSheet = Columns * Lines;
constexpr Place Bar{1472, 475, 18, 320};
const std::string Coins = "vantrelglobal/Texture2D/Coins Symbol", Gold = "vantrelglobal/Texture2D/Gold_Symbol";

// A coin and a price beside it.
void AddPrice(Ref<Object> parent, const ShopProduct& product, float y, float letters)
{
    const bool isGold = shop::IsPricedInGold(product);
    const auto price =
        ui::Build(parent, {{"COIN", ui::Fitted(AvatarTrade::CoinOf(product)), ui::Centre{}},
                           {"PRICE",
                            Words(engine::Shortened(product.Price()), letters,
                                  isGold ? profile_desk::GoldText : profile_desk::CoinBlue, Anchor::MiddleLeft),
                            ui::Centre{0, y, 80, letters + 8}}});
    const auto text = price[1]->Get<ui::Text>();
    const float width = text->PreferredWidth(), coin = letters + 1, all = coin + 4 + width;
    ui::Put(*price[0], ui::Centre{(coin - all) / 2, y, coin, coin});
    ui::Put(*price[1], ui::Centre{(coin + 4) / 2 + 1, y, width + 2, letters + 8});
}

} // namespace

void AccessoryShop::Awake()
{
    BuildFrame();
    BuildCart();
    Refresh();
}

void AccessoryShop::BuildFrame()
{
    const Ref<Object> content(&Owner());
    ui::Build(content, profile_desk::Ground("SHOP PAGE", Plate::Panel, 16, Place{418, 306, 1086, 650}));
    ui::Build(
        content,
        {{"SHOP TITLE", Words("Get accessories", 30, engine::White, Anchor::MiddleLeft), Place{448, 324, 232, 44}},
         {"CHECKOUT", Words("Checkout...", 18, profile_desk::Quiet, Anchor::MiddleLeft), Place{1206, 330, 92, 32}},
         {"COINS MARK", ui::Fitted(Coins), Place{1302, 333, 26, 26}},
         {"GOLD MARK", ui::Fitted(Gold), Place{1404, 333, 26, 26}}});
    const auto amount = [&](const char* name, float x, const Color& color) {
        return ui::Build(content, {name, Words("", 21, color, Anchor::MiddleLeft), Place{x, 330, 70, 32}})
            ->Get<ui::Text>();
    };
    coins = amount("COINS", 1333, profile_desk::CoinBlue);
    gold = amount("GOLD", 1435, profile_desk::GoldText);
    AddKey(content, "ADJUST POSITION", "ADJUST POSITION", Plate::Owned, Place{690, 330, 190, 32}, 18,
           [this] { page.EditPart(); });

    const auto figure = profile_desk::AddMedal(content, "TRYING ON", Place{949, 213, 218, 218});
    avatar = ui::Build(figure, {"AVATAR PLUS LAYERS", ui::Empty{}, ui::Centre{0, 0, 10, 10}})->Add<VRXAvatarPlusView>();
    avatar->Pose().SetLocalScale(210 / VRXAvatarPlusView::WindowSize);
    speech = profile_desk::AddSpeechBubble(content, "SHOP SPEECH BUBBLE", Place{1196, 206, 298, 86}, 18.5f, -8);

    for (size_t i = 0; i < drawers.size(); ++i)
        drawers[i] = AddKey(content, std::string("AVATAR CATEGORY ") + avatar_wear::Categories[i],
                            avatar_wear::Categories[i], Plate::Grey, Place{454 + 199 * float(i), 438, 184, 38}, 20,
                            [this, i] { SetCategory(avatar_wear::Category(i)); });
    cards = ui::Build(content, {"AVATAR SHOP PRODUCT GRID", ui::Empty{}, ui::Fill{}});

    const auto rail = ui::Build(content, {"AVATAR SHOP SCROLLBAR", ui::Box{{}, ui::Touchable}, Bar});
    profile_desk::Dress(*rail, Plate::Track, 9);
    rail->Add<kit::Following>([this](engine::Vec2 at) {
        const float share = engine::Clamp01(0.5f - at.y / Bar.h);
        TurnTo(engine::RoundToEven(double(share) * (PageCount() - 1)));
    });
    thumb = ui::Build(rail, {"THUMB", ui::Empty{}, ui::Centre{0, 0, 14, Bar.h}});
}

void AccessoryShop::BuildCart()
{
    const Ref<Object> content(&Owner());
    ui::Build(content, profile_desk::Ground("AVATAR SHOPPING CART", Plate::Dark, 13, Place{451, 840, 870, 106}));
    ui::Build(content,
              {"CART TITLE", Words("Shopping cart", 18, engine::White, Anchor::MiddleLeft), Place{466, 844, 130, 24}});
    count = ui::Build(content,
                      {"CART COUNT", Words("", 16, profile_desk::Quiet, Anchor::MiddleLeft), Place{600, 844, 80, 24}})
                ->Get<ui::Text>();
    places = ui::Build(content, {"CART PLACES", ui::Empty{}, ui::Fill{}});

    ui::Build(content, profile_desk::Ground("BUY PANEL", Plate::Panel, 13, Place{1333, 840, 165, 106}));
    const auto buy =
        AddKey(content, "BUY CART", "Buy for", Plate::Go, Place{1345, 853, 142, 43}, 24, [this] { BuyCart(); });
    buy->Add<ui::Spends>();
    ui::Build(content, {{"COIN SUM MARK", ui::Fitted(Coins), Place{1350, 912, 20, 20}},
                        {"GOLD SUM MARK", ui::Fitted(Gold), Place{1420, 912, 20, 20}}});
    const auto sum = [&](const char* name, float x, const Color& color) {
        return ui::Build(content, {name, Words("0", 18, color, Anchor::MiddleLeft), Place{x, 908, 46, 28}})
            ->Get<ui::Text>();
    };
    coinSum = sum("COIN SUM", 1374, profile_desk::CoinBlue);
    goldSum = sum("GOLD SUM", 1444, profile_desk::GoldText);
}

void AccessoryShop::OnEnable()
{
    tried.clear();
    SyncInventory([this] { SaySheet(); });
    if (cards) Refresh();
}

void AccessoryShop::SyncInventory(const std::function<void()>& done)
{
    page.Say("SYNCING AVATAR INVENTORY...");
    AskForInventory([this, done](const std::string& refusal) {
        if (IsActiveAndEnabled()) refusal.empty() ? done() : page.Say(refusal);
    });
}

std::vector<const ShopProduct*> AccessoryShop::Products() const
{
    auto products = Goods();
    std::erase_if(products, [this](const auto* one) { return avatar_wear::CategoryOf(one->id) != category; });
    return products;
}

int AccessoryShop::PageCount() const { return std::max((int(Products().size()) + PerSheet - 1) / PerSheet, 1); }

void AccessoryShop::SetCategory(avatar_wear::Category next)
{
    category = next;
    tried.clear();
    sheet = 0;
    Refresh();
    SaySheet();
}

void AccessoryShop::TurnTo(int nextSheet)
{
    nextSheet = std::clamp(nextSheet, 0, PageCount() - 1);
    if (nextSheet == sheet) return;
    sheet = nextSheet;
    Refresh();
    SaySheet();
}

void AccessoryShop::SaySheet() { page.Say(std::to_string(sheet + 1) + " / " + std::to_string(PageCount())); }

bool AccessoryShop::IsInCart(const std::string& id) const { return std::ranges::find(cart, id) != cart.end(); }

void AccessoryShop::Refresh()
{
    std::erase_if(cart, [](const std::string& id) { return Server::IsServerOwned(id); }); // bought elsewhere meanwhile
    sheet = std::clamp(sheet, 0, PageCount() - 1);
    for (size_t i = 0; i < drawers.size(); ++i)
        profile_desk::Dress(*drawers[i], i == category ? Plate::Blue : Plate::Grey, 11);
    const float length = Bar.h / float(PageCount()) - 4;
    ui::Put(*thumb, ui::Centre{0, (Bar.h - length) / 2 - 2 - (length + 4) * float(sheet), 14, length});
    kit::Dress(*thumb, {7, {{0, Color::Hex(0xd6dee8)}, {1, Color::Hex(0x8d98a6)}}});
    ShowCards();
    ShowCart();
    ShowAvatar();
}

void AccessoryShop::ShowCards()
{
    for (const auto& card : cards->Children()) engine::Destroy(card);
    const auto products = Products();
    for (int place = 0; place < PerSheet; ++place)
        if (const size_t i = size_t(sheet * PerSheet + place); i < products.size()) AddCard(*products[i], place);
}

void AccessoryShop::AddCard(const ShopProduct& product, int place)
{
    const float x = 454 + 142 * float(place % Columns), y = 488 + 104 * float(place / Columns);
    const bool owned = Server::IsServerOwned(product.id), isWorn = owned && worn::Has(product.id),
               wanted = IsInCart(product.id);
    const auto card =
        ui::Build(cards, {"AVATAR SHOP ITEM " + product.id, ui::Box{{}, ui::Touchable}, Place{x, y, 128, 94}});
    profile_desk::Dress(*card, isWorn || wanted ? Plate::Chosen : owned ? Plate::Owned : Plate::Card, 11);
    card->Add<ui::Button>()->OnClick([this, id = product.id] { Press(id); });
    kit::AddClickSound(*card);
    ui::Build(card, {{"FOOT", ui::Box{Color(0, 0, 0, 0.28f)}, ui::Centre{0, -34.5f, 125, 23}},
                     {"ACCESSORY", ui::Box{engine::Clear}, ui::Centre{0, 11, 0, 0}}});
    card->Find("ACCESSORY")->Add<ItemPicture>(product.id, engine::Vec2(100, 56), 2.0f, true);
    if (owned)
        ui::Build(card, {"STATE", Words(isWorn ? "EQUIPPED" : "OWNED", 15, profile_desk::GoldText),
                         ui::Centre{0, -34, 116, 22}});
    else if (!product.purchasable)
        ui::Build(card, {"STATE", Words("NOT FOR SALE", 15, Color::Hex(0xbebebe)), ui::Centre{0, -34, 116, 22}});
    else
        AddPrice(card, product, -34, 18);
    if (wanted) ui::Build(card, {"TICK", ui::Picture{profile_desk::Art + "Tick"}, ui::Centre{51, 34, 24, 24}});
    if (isWorn) ui::Build(card, {"WORN RIM", ui::Sliced(profile_desk::Art + "Rim"), ui::Fill{-1, -1, -1, -1}});
    profile_desk::AddHotRim(card);
}

void AccessoryShop::ShowCart()
{
    for (const auto& place : places->Children()) engine::Destroy(place);
    int64_t sums[2] = {};
    for (size_t i = 0; i < MostInCart; ++i) {
        const Place at{493 + 92 * float(i), 868, 82, 64};
        const ShopProduct* const product = i < cart.size() ? Catalog::Find(cart[i]) : nullptr;
        if (!product) {
            ui::Build(places, {"FREE PLACE", ui::Picture{profile_desk::Art + "Free Place"}, at});
            continue;
        }
        sums[shop::IsPricedInGold(*product)] += product->Price();
        const auto slot = ui::Build(places, {"CART SLOT " + std::to_string(i), ui::Box{{}, ui::Touchable}, at});
        profile_desk::Dress(*slot, Plate::Card, 9);
        slot->Add<ui::Button>()->OnClick([this, id = product->id] { TakeOut(id); });
        kit::AddClickSound(*slot);
        ui::Build(slot, {"ITEM", ui::Box{engine::Clear}, ui::Centre{0, 8, 0, 0}})
            ->Add<ItemPicture>(product->id, engine::Vec2(58, 34), 2.0f, true);
        AddPrice(slot, *product, -21, 14.5f);
        const auto cross = ui::Build(slot, {"TAKE OUT", ui::Empty{}, ui::Centre{35, 26, 18, 18}});
        profile_desk::Dress(*cross, Plate::Leave, 9);
        for (const float turn : {45.0f, -45.0f})
            ui::Build(cross, {"STROKE", ui::Box{}, ui::Centre{0, 0, 10, 2}})
                ->transform.SetLocalRotation(engine::TurnZ(turn));
    }
    count->SetValue(std::to_string(cart.size()) + " / " + std::to_string(MostInCart));
    coinSum->SetValue(engine::Shortened(sums[0]));
    goldSum->SetValue(engine::Shortened(sums[1]));
}

void AccessoryShop::ShowAvatar()
{
    AvatarLayers shown = worn::Shown();
    for (const std::string& id : cart) shown = avatar_wear::Wearing(std::move(shown), id);
    if (!tried.empty()) shown = avatar_wear::Trying(std::move(shown), tried);
    avatar->Show(shown, avatar_face::Picture);
    speech->SetValue(tried.empty() ? "So what are you going to buy me? A T-shirt? Glasses? Or maybe some headwear?"
                                   : "Previewing " + avatar_wear::NameOf(tried) +
                                         ". Add it to the cart if you like how it looks.");
}

void AccessoryShop::Press(const std::string& id)
{
    const std::string name = avatar_wear::NameOf(id);
    if (Server::IsServerOwned(id)) {
        tried.clear();
        const bool isWorn = worn::Has(id);
        if (isWorn) {
            worn::TakeOff(id);
        } else if (!avatar_wear::CanWear(worn::Shown(), id)) {
            const std::string most = std::to_string(avatar_wear::MostHeadwear);
            return page.Say("HEADWEAR LIMIT: " + most + " / " + most);
        } else {
            worn::Save(avatar_wear::Wearing(worn::Shown(), id));
            if (!worn::isApart) avatar_face::ShowFigure(); // a hat needs room
            page.lastPutOn = id;
        }
        page.Say(name + (isWorn ? " removed" : " equipped"));
        return Refresh();
    }
    const ShopProduct* const product = Catalog::Find(id);
    if (!product || !product->purchasable) return page.Say("AVATAR IS NOT FOR SALE");
    if (IsInCart(id)) return TakeOut(id);
    if (cart.size() >= MostInCart) return page.Say("Shopping cart is full");
    cart.push_back(id);
    tried = id;
    page.Say("");
    Refresh();
}

void AccessoryShop::TakeOut(const std::string& id)
{
    std::erase(cart, id);
    if (tried == id) tried.clear();
    page.Say("");
    Refresh();
}

// The server takes the money and gives all of the cart, or nothing of either.
void AccessoryShop::BuyCart()
{
    if (Server::IsBuying()) return page.Say(Errands::StillAsking);
    if (cart.empty()) return page.Say("Choose an item first");
    if (!Server::HasServerInventory()) return SyncInventory([this] { page.Say("INVENTORY SYNCED - TAP BUY AGAIN"); });
    page.Say("...");
    Buy(cart, &Owner(), [this](const Sale& sale) {
        if (!sale.isDone) return page.Say(sale.refusal);
        tried.clear();
        page.Say("PURCHASE COMPLETE - CLICK OWNED ITEM TO EQUIP");
        Refresh();
    });
}

void AccessoryShop::Update()
{
    coins->SetValue(FormatWalletAmount(PoolCurrency64::GetCoins()));
    gold->SetValue(FormatWalletAmount(PoolCurrency64::GetGold()));
    AvatarTrade::Update();
    if (const float notches = ui::WheelOver(Owner()).y; notches != 0) TurnTo(sheet + (notches < 0 ? 1 : -1));
}
