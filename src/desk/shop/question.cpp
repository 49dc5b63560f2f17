#include "desk/shop/question.h"

#include "desk/shop/sections.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/ui/appear.h"
#include "engine/ui/spends.h"
#include "kit/window.h"
#include "shop/product_texts.h"
#include "shop/video_link.h"

using engine::Color;

namespace classic {

namespace {

constexpr Color Veil{0, 0.012f, 0.03f, 0.66f}, Warning = Color::Hex(0xffd640);

class Turning final : public engine::Component {
public:
    void Update() override
    {
        constexpr float DegreesPerSecond = 300;
        Owner().transform.SetLocalRotation(engine::TurnZ(-DegreesPerSecond * engine::Time::Unscaled()));
    }
};

std::string Highlighted(const ShopProduct& product) { return "<color=#FFE04A>" + NameOf(product) + "</color>"; }

// With the coin in the middle of the sentence.
std::string SentenceOf(const Question& asked)
{
    const ShopProduct& product = asked.product;
    const std::string kind = product.IsTablePrint() ? " table print" : product.IsCue() ? " cue" : " item";
    if (asked.sell)
        return "You are going to sell the " + Highlighted(product) + kind + " for 🪙 " +
               engine::Grouped(product.SellPrice()) + ".";
    const std::string coin = shop::IsPricedInGold(product) ? " 🏅 " : " 🪙 ";
    if (product.IsTablePrint())
        return "You are going to buy the " + Highlighted(product) + kind + " for" + coin +
               engine::Grouped(product.Price()) + ".";
    return "Buy the " + Highlighted(product) + kind + " for " + engine::Shortened(product.Price()) + coin + "?";
}

Ref<Object> AskAboutPrint(Ref<Object> cover, const Question& asked)
{
    const auto page =
        ui::Build(cover, {"CONFIRM PAGE", ui::Picture{.path = Art + "VRXBlue Print Page", .isTarget = true},
                          ui::Centre{0, -10, 1040, 820}});
    ui::Build(page, {{PageTitle, Words(asked.sell ? "Selling table print" : "Buying table print", 33),
                      ui::Centre{0, 375, 880, 50}},
                     {"TITLE SEPARATOR", ui::Box{Color(1, 1, 1, 0.22f)}, ui::Centre{0, 336, 966, 1.6f}},
                     {PageCross, Close(asked.close), ui::Centre{480, 378, 44, 44}}});
    AddTable(page, asked.product.id, {0, 55, 824, 482});
    ui::Build(page,
              {{"CONFIRM QUESTION V2", Words(SentenceOf(asked), 27, engine::White, engine::Anchor::MiddleCenter, 16),
                ui::Centre{0, -243, 960, 40}},
               {"CONFIRM TRANSACTION V2", Key(Plate::Go, "Confirm", 28, asked.confirm), ui::Centre{0, -330, 262, 64}}});
    return page;
}

// What it shows comes later, in a window of its own: here stands what it is.
Ref<Object> AskAboutFilm(Ref<Object> cover, const Question& asked)
{
    const auto page =
        ui::Build(cover, {"CONFIRM PAGE", ui::Picture{.path = Art + "VRXBlue Print Page", .isTarget = true},
                          ui::Centre{0, 0, 900, 620}});
    const auto line = [&](const char* name, const std::string& text, float letters, const ui::Centre& place) {
        ui::Build(page, {name, Words(text, letters, engine::White, engine::Anchor::MiddleCenter, 14), place});
    };
    line(PageTitle, "VIP Video Print", 38, {0, 248, 740, 56});
    line("TERMS",
         "Buy once. Change your video link without limits.\n"
         "Silent, 40% opacity and visible only to you during your turn.",
         27, {0, 116, 800, 110});
    line("VIDEO FORMATS", "Direct video links or a video from your PC.", 24, {0, -10, 800, 60});
    line("PRICE", engine::Grouped(asked.product.Price()) + " Gold — one-time purchase", 31, {0, -120, 800, 56});
    ui::Build(page,
              {{PageCross, Close(asked.close), ui::Centre{410, 260, 44, 44}},
               {"CONFIRM TRANSACTION V2", Key(Plate::Go, "Buy", 28, asked.confirm), ui::Centre{0, -230, 300, 64}}});
    return page;
}

Ref<Object> AskAboutOther(Ref<Object> cover, const Question& asked)
{
    const ShopProduct& product = asked.product;
    const char* kind = product.IsCue() ? "cue" : "item";
    const auto page = AddPage(cover, (asked.sell ? "Selling " : "Buying the ") + std::string(kind), asked.close);
    if (product.IsCue())
        AddLyingCue(page, product.id, asked.sell ? 22 : 30);
    else
        ui::Build(page, {"CONFIRM ITEM PREVIEW", ui::Fitted("VRXProgrammedCelebrationsV1/" + product.id),
                         ui::Centre{0, 48, 230, 125}});
    if (asked.sell && !product.purchasable)
        ui::Build(page,
                  {{"SELL WARNING ICON V1", ui::Fitted(Art + "VRXBlue Warning"), ui::Centre{-272, 92, 46, 42}},
                   {"SELL WARNING TEXT V1",
                    Words(std::string("This ") + kind +
                              " is no longer available for purchase.\nYou won't be able to buy it again in the future.",
                          19, Warning, engine::Anchor::MiddleLeft, 12),
                    ui::Centre{34, 92, 540, 52}}});
    ui::Build(page,
              {{"CONFIRM QUESTION V2", Words(SentenceOf(asked), 22, engine::White, engine::Anchor::MiddleCenter, 12),
                ui::Centre{0, -50, 700, 36}},
               {"CONFIRM TRANSACTION V2", Key(Plate::Go, asked.sell ? "Confirm" : "Buy", 26, asked.confirm),
                ui::Centre{0, -118, asked.sell ? 218.0f : 196.0f, 53}}});
    return page;
}

} // namespace

Ref<Object> AddPage(Ref<Object> cover, const std::string& title, std::function<void()> close)
{
    const auto page =
        ui::Build(cover, {"CONFIRM PAGE", ui::Picture{.path = Art + "VRXBlue Confirm Page", .isTarget = true},
                          ui::Centre{0, 0, 771, 353}});
    ui::Build(page, {{PageTitle, Words(title, 27, engine::White, engine::Anchor::MiddleCenter, 14),
                      ui::Centre{0, 148, 650, 44}},
                     {PageCross, Close(std::move(close)), ui::Centre{356, 150, 36, 36}}});
    return page;
}

Ref<Object> AddLyingCue(Ref<Object> page, const std::string& cueId, float y)
{
    constexpr float Length = 660, Thicker = 1.3f;
    const auto cue = AddCue(page, "CONFIRM CUE PREVIEW V206", cueId, {-Length / 2, y}, Length);
    cue->transform.SetLocalRotation(engine::TurnZ(-90));
    cue->transform.SetLocalScale({Thicker, 1, 1});
    return cue;
}

Ref<Object> Ask(Ref<Object> screen, const Question& question)
{
    const auto cover = ui::Build(screen, {"BUY SELL CONFIRMATION", ui::Empty{}, ui::Fill{}});
    const auto veil = kit::Shield(cover, "VEIL", Veil);
    const bool isFilm = question.product.id == VRXVipVideoPrintSettings::ProductId;
    const auto ask = isFilm ? AskAboutFilm : question.product.IsTablePrint() ? AskAboutPrint : AskAboutOther;
    const auto page = ask(cover, question);
    if (!question.sell) page->Find("CONFIRM TRANSACTION V2")->Add<ui::Spends>();
    ui::Appear(*veil, *page);
    return cover;
}

void ShowWaiting(const Object& question)
{
    const auto page = question.Find("CONFIRM PAGE");
    for (const auto& child : page->Children())
        child->SetActive(child->Name() == PageTitle || child->Name() == PageCross);
    ui::Build(page, {"SELL LOADING SPINNER V1", ui::Fitted(Art + "VRXBlue Waiting"), ui::Centre{0, -10, 52, 52}})
        ->Add<Turning>();
}

} // namespace classic
