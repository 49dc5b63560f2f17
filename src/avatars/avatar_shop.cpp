#include "avatars/avatar_shop.h"

#include "avatars/avatar_inventory.h"
#include "avatars/avatar_layers.h"
#include "avatars/item_picture.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/input/input.h"
#include "engine/storage/assets.h"
#include "engine/ui/appear.h"
#include "kit/button.h"
#include "shop/shop_catalog.h"

#include <algorithm>

using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;
using Catalog = VantrelGlobalShopCatalog;
using Server = PoolAvatarShopServerBridgeV1;
using Shop = VRXAvatarPlusShop;

namespace {

constexpr int OverTheProfile = 32150, PerPage = 8, Columns = 4;
constexpr float ToastSeconds = 2.5f;
constexpr Color Shade{0.12f, 0.12f, 0.12f, 0.9f}, PlateGrey = Color::Hex(0x595959);
const std::string Art = "vantrelglobal/Texture2D/";

Ref<Object> AddKey(Ref<Object> parent, const std::string& name, const std::string& picture, const ui::Centre& place,
                   std::function<void()> click)
{
    const auto key = ui::Build(parent, {name, ui::Press{Art + picture, "", std::move(click)}, place});
    kit::AddClickSound(*key);
    return key;
}

ui::Piece Words(std::string name, std::string text, float size, const ui::Centre& place,
                Anchor alignment = Anchor::MiddleCenter, const Color& color = engine::White)
{
    return {std::move(name), ui::Label{std::move(text), size, ui::Bold, color, alignment, {}, int(size) / 2}, place};
}

// As short as it can be without becoming another price: 1.25K.
std::string PriceOf(const ShopProduct& item)
{
    return engine::Shortened(item.Price(), [](double value, int) { return engine::UpToDecimals(value, 2); });
}

} // namespace

void Shop::Open()
{
    ui::CreateCanvas("VANTREL AVATAR PLUS SHOP", ui::Canvas::Scaling::MatchHeight, {1250, 1080}, OverTheProfile)
        ->Owner()
        .Add<Shop>();
}

void Shop::Awake()
{
    const Ref<Object> screen(&Owner());
    const auto dim = ui::Build(screen, {"DIM", ui::Box{Shade, true}, ui::Fill{}});
    root = ui::Build(screen,
                     {"SHOP PAGE ROOT", ui::Picture{Art + "Shop Page", {}, false, true}, ui::Centre{0, 0, 1171, 928}});
    const auto category = ui::Build(
        root, {{"CATEGORY", ui::Picture{Art + "Cues_Purchased Button_Pressed"}, ui::Centre{428, 360, 220, 52}},
               Words("TITLE", "Shop", 36, {-420, 433, 300, 60}, Anchor::MiddleLeft)})[0];
    ui::Build(category, Words("LABEL", "Avatars", 26, {0, 0, 200, 52}));
    AddKey(root, "EXIT", "Exit  Page button", {549, 433, 50, 47}, [this] { Close(); });
    const auto addTab = [&](Tab which, const char* caption, float x) {
        const auto key =
            AddKey(root, std::string("TAB ") + caption, "Cues_Purchased Button", {x, 360, 200, 52}, [this, which] {
                if (tab != which) Show(which, 0);
            });
        ui::Build(key, Words("LABEL", caption, 26, {0, 0, 184, 52}));
        tabs[size_t(which)] = key->Get<ui::Image>();
    };
    addTab(Tab::Recommended, "Recommended", -462);
    addTab(Tab::Purchased, "Purchased", -250);
    toast = ui::Build(root, Words("TOAST", "", 26, {0, -440, 900, 44}, Anchor::MiddleCenter, Color::Hex(0xffd23c)))
                ->Get<ui::Text>();
    items = ui::Build(root, {"ITEMS", ui::Empty{}, ui::Centre{0, -52, 1140, 740}});
    const auto back =
        AddKey(root, "SCROLL BACK", "Scroll  level", {-624, -52, 71, 69}, [this] { Show(tab, page - 1); });
    back->transform.SetLocalScale({-1, 1, 1});
    AddKey(root, "SCROLL NEXT", "Scroll  level", {624, -52, 71, 69}, [this] { Show(tab, page + 1); });
    engine::Input::OpenScreen(this);
    AskForInventory();
    Show(tab, 0);
    ui::Appear(*dim, *root);
}

void Shop::Close() { ui::Vanish(&Owner()); }

std::vector<const ShopProduct*> Shop::CurrentList() const
{
    auto list = Goods();
    if (tab == Tab::Purchased)
        std::erase_if(list, [](const ShopProduct* item) { return !Server::IsServerOwned(item->id); });
    return list;
}

void Shop::Show(Tab nextTab, int nextPage)
{
    tab = nextTab;
    for (size_t i = 0; i < tabs.size(); ++i)
        tabs[i]->sprite =
            engine::Assets::Sprite(Art + (tab == Tab(i) ? "Cues_Purchased Button_Pressed" : "Cues_Purchased Button"));
    for (const auto& card : items->Children()) engine::Destroy(card);

    const auto list = CurrentList();
    page = std::clamp(nextPage, 0, std::max(int(list.size()) - 1, 0) / PerPage);
    for (int slot = 0; slot < PerPage; ++slot)
        if (const size_t i = size_t(page * PerPage + slot); i < list.size()) AddCard(*list[i], slot);
    if (list.empty() && tab == Tab::Purchased)
        ShowToast(Server::HasServerInventory() ? "No purchased avatars yet" : "Loading...");
}

void Shop::AddCard(const ShopProduct& item, int slot)
{
    const ui::Centre place{-427.5f + 285 * float(slot % Columns), 175 - 350 * float(slot / Columns), 262, 322};
    const auto card = ui::Build(items, {"CARD " + item.id, ui::Empty{}, place});
    const auto pieces = ui::Build(card, {{"SQUARE", ui::Picture{Art + "Square", PlateGrey}, ui::Fill{2, 2, 2, 2}},
                                         {"ITEM", ui::Box{engine::Clear}, ui::Centre{0, 16, 0, 0}},
                                         {"FRAME", ui::Picture{Art + "modelViewInfoCue_T_B"}, ui::Fill{}},
                                         Words("TITLE", NameOf(item), 26, {0, 134, 240, 40})});
    pieces[1]->Add<ItemPicture>(item.id, engine::Vec2(224, 182), 1.4f);
    constexpr ui::Centre KeyPlace{0, -124, 214, 50};
    if (Server::IsServerOwned(item.id)) return AddOwnedKey(card, item.id);
    const auto buy = AddKey(card, "BUY " + item.id, "buying button_21", KeyPlace, [this, id = item.id] {
        if (const ShopProduct* product = Catalog::Find(id)) OpenModal(*product);
    });
    ui::Build(buy, {{"COIN", ui::Picture{CoinOf(item), {}, true}, ui::Centre{-32, 0, 32, 32}},
                    Words("PRICE", PriceOf(item), 27, {50, 0, 120, 46}, Anchor::MiddleLeft)});
}

void Shop::AddOwnedKey(Ref<Object> card, const std::string& id)
{
    const bool isWorn = VRXAvatarPlusData::LocalHasLayer(id);
    const auto key = AddKey(card, "OWNED " + id, isWorn ? "Cues_Purchased Button" : "Selling button_2",
                            {0, -124, 214, 46}, [id] { VRXAvatarPlusData::ToggleLocalItem(id); });
    ui::Build(key, Words("TOGGLE", isWorn ? "Remove" : "Add", 26, {0, 0, 196, 42}));
}

void Shop::ShowToast(const std::string& text)
{
    toast->SetValue(text);
    toastUntil = engine::Time::Unscaled() + ToastSeconds;
}

void Shop::OpenModal(const ShopProduct& item)
{
    modal = ui::Build(&Owner(), {"BUY CONFIRMATION", ui::Box{Shade, true}, ui::Fill{}});
    const auto box = ui::Build(modal, {"PAGE", ui::Picture{Art + "Buying & Selling confirmation page", {}, false, true},
                                       ui::Centre{0, 40, 771, 353}});
    const auto pieces =
        ui::Build(box, {Words("TITLE", NameOf(item), 32, {0, 150, 600, 46}),
                        {"PREVIEW", ui::Box{engine::Clear}, ui::Centre{0, 66, 0, 0}},
                        Words("FOR", "Buy " + NameOf(item) + " avatar for", 30, {0, -22, 700, 46}),
                        {"COIN", ui::Picture{CoinOf(item), {}, true}, ui::Centre{-34, -68, 40, 40}},
                        Words("PRICE", PriceOf(item), 32, {50, -68, 120, 46}, Anchor::MiddleLeft),
                        Words("STATUS", "", 24, {0, -205, 760, 40}, Anchor::MiddleCenter, Color::Hex(0xff7878))});
    pieces[1]->Add<ItemPicture>(item.id, engine::Vec2(640, 104), 1.6f);
    modalStatus = pieces[5]->Get<ui::Text>();
    AddKey(box, "EXIT", "Exit  Page button", {352, 148, 42, 40}, [this] { ui::Vanish(modal); });
    const auto confirm =
        AddKey(box, "CONFIRM", "buying button_21", {0, -132, 254, 56}, [this, id = item.id] { ConfirmBuy(id); });
    confirmLabel = ui::Build(confirm, Words("CONFIRM LABEL", "Confirm", 28, {0, 0, 230, 50}))->Get<ui::Text>();
    ui::Appear(*modal, *box);
}

// The answer belongs to the dialog that asked, which may be closed by then.
void Shop::ConfirmBuy(const std::string& id)
{
    if (IsBuying()) return;
    confirmLabel->SetValue("...");
    Buy({id}, [this, asked = modal, id](const Sale& sale) {
        if (asked && !sale.refusal.empty()) {
            confirmLabel->SetValue("Confirm");
            modalStatus->SetValue(sale.refusal);
        } else if (asked) {
            ui::Vanish(asked);
        }
        if (const ShopProduct* bought = Catalog::Find(id); bought && sale.isDone)
            ShowToast(NameOf(*bought) + " purchased");
    });
}

void Shop::Update()
{
    if (engine::Input::TakeBack(this)) return modal ? ui::Vanish(modal) : Close();
    AvatarTrade::Update();
    if (toastUntil > 0 && engine::Time::Unscaled() >= toastUntil) {
        toast->SetValue("");
        toastUntil = 0;
    }
}

void Shop::OnDestroy() { engine::Input::CloseScreen(this); }
