#include "rewards/free_coins.h"

#include "Online/wire/rewards.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "home/home_layout.h"
#include "rewards/server_gift.h"

#include <algorithm>
#include <cmath>

using engine::Color;
using engine::Time;

namespace {

constexpr float MessageSeconds = 3.5f;
const std::string Art = "vantrelglobal/Texture2D/VRX";

class FreeCoinsGift final : public ServerGift {
public:
    FreeCoinsGift() : ServerGift("/api/game/free-coins", "/claim", "VRX_FREE_COINS_PENDING_V1_") {}
    int64_t amount = 200; // until the server tells
    bool hasWon = false;
    std::string trouble;

private:
    Terms Read(const std::string& json) override
    {
        const auto told = engine::FromJson<FreeCoinsRecord>(json);
        if (!told) return {};
        if (told->amount > 0) amount = told->amount;
        return {true,
                told->ok,
                told->canClaim,
                told->message.empty() ? told->error : told->message,
                told->serverNowUtc,
                told->nextClaimAtUtc,
                told->coinsAfter,
                told->goldAfter,
                told->lastRequestId,
                told->error == "FREE_COINS_COOLDOWN"};
    }
    void Won() override { hasWon = true; }
    void Failed(const std::string& why) override { trouble = why; }
};

FreeCoinsGift& Gift()
{
    static FreeCoinsGift gift;
    return gift;
}

} // namespace

void VRXFreeCoinsV1::Awake()
{
    button = ui::Build(&Owner(), {"VRX FREE COINS HOME BUTTON",
                                  ui::Press{Art + "FreeCoins Button", "", [this] { OnPressed(); }}, place});
    button->Get<ui::Image>()->type = ui::Image::Type::Simple;
    home::AddClickSound(*button);
    amount = ui::Build(button, {"Amount",
                                ui::Label{"", 30, ui::Bold, Color::Hex(0xf0dc33), engine::Anchor::MiddleCenter, {}, 8},
                                ui::Between{{0.25f, 0.3f}, {0.75f, 0.7f}}})
                 ->Get<ui::Text>();
    badge = ui::Build(button, {"Ready badge", ui::Picture{Art + "Orig exclamationMark", {}, true},
                               ui::Between{{0.66f, 0.66f}, {1.1f, 1.1f}}});
}

void VRXFreeCoinsV1::OnPressed()
{
    if (Gift().IsBusy()) return;
    if (!Gift().IsKnown()) {
        Gift().AskAgain();
        return Flash("Loading...");
    }
    if (Gift().CanClaim())
        Gift().Claim();
    else
        Flash("Next free coins in " + Gift().TimeLeft());
}

void VRXFreeCoinsV1::Update()
{
    Gift().Follow();
    if (std::exchange(Gift().hasWon, false))
        Flash("You just <color=#3B9B1B>received</color>", true, engine::Grouped(Gift().amount) + ".");
    if (const std::string why = std::exchange(Gift().trouble, {}); !why.empty()) Flash(why);

    const bool waits = Gift().CanClaim();
    badge->SetActive(waits);
    amount->SetValue(engine::Grouped(Gift().amount));
    button->transform.SetLocalScale(waits ? 1 + 0.05f * std::sin(5 * Time::Unscaled()) : 1);
    const bool speaks = Time::Unscaled() < messageUntil;
    if (!speaks && waits && !Gift().IsBusy())
        ShowBubble("Collect Free", true, "now!");
    else if (!speaks && bubble)
        engine::Destroy(bubble);
    if (bubble) {
        const float bob = speaks ? 0 : place.h * 0.03f * std::sin(3 * Time::Unscaled());
        bubble->transform.SetAnchoredPosition({place.x, place.y - place.h * 0.44f + bob});
    }
}

void VRXFreeCoinsV1::Flash(const std::string& left, bool coin, const std::string& right)
{
    messageUntil = Time::Unscaled() + MessageSeconds;
    ShowBubble(left, coin, right);
}

void VRXFreeCoinsV1::ShowBubble(const std::string& left, bool coin, const std::string& right)
{
    if (bubble && bubbleSays == left + right) return;
    bubbleSays = left + right;
    if (bubble) engine::Destroy(bubble);
    const float letters = 17, gap = 0.3f * letters, coinSize = 1.25f * letters, height = 2.1f * letters,
                tip = 0.55f * letters;
    const ui::Label words{"", letters, ui::Bold, Color::Hex(0x262626)};
    const auto made = ui::Build(
        &Owner(), {"VRX FREE COINS BUBBLE",
                   ui::Empty{},
                   ui::Exactly{{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 1}, {place.x, place.y}, {0, height + tip}},
                   {{"Bubble", ui::Picture{Art + "Orig speechBubble", {}, false, false, ui::Image::Type::Sliced},
                     ui::Fill{0, 0, 0, tip}},
                    {"Tip", ui::Picture{Art + "Orig speechBubbleTip"},
                     ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 1}, {1.85f * tip, tip + 1}}},
                    {"Left", words, ui::Centre{}},
                    {"Coin", ui::Picture{Art + "Orig text_cSymbol", {}, true}, ui::Centre{}},
                    {"Right", words, ui::Centre{}}}});
    bubble = made;
    // Text, coin and text stand in the middle together; the bubble is as long as they need.
    struct Part {
        engine::Ref<engine::Object> object;
        float width;
    };
    const auto write = [&](int child, const std::string& text) {
        const auto label = made->Child(child)->Get<ui::Text>();
        label->wraps = false;
        label->SetValue(text);
        return Part{made->Child(child), text.empty() ? 0 : label->PreferredWidth()};
    };
    const Part parts[] = {write(2, left), {made->Child(3), coin ? coinSize : 0}, write(4, right)};
    float all = -gap;
    for (const Part& part : parts) all += part.width > 0 ? part.width + gap : 0;
    made->transform.SetSizeDelta({all + 1.4f * letters, height + tip});
    float x = -all / 2;
    for (const Part& part : parts) {
        part.object->SetActive(part.width > 0);
        ui::Put(*part.object, ui::Centre{x + part.width / 2, -tip / 2,
                                         part.width + (part.object == made->Child(3) ? 0.0f : 4.0f), height});
        if (part.width > 0) x += part.width + gap;
    }
}
