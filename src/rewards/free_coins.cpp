#include "rewards/free_coins.h"

#include "device/account_session.h"
#include "device/errands.h"
#include "engine/core/per_run.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "kit/button.h"
#include "kit/wallet_effects.h"
#include "languages/language_selector.h"
#include "rewards/daily_spin.h"
#include "rewards/reward_words.h"
#include "rewards/server_gift.h"
#include "rewards/waiting_mark.h"
#include "wire/addresses.h"
#include "wire/rewards.h"

#include <algorithm>
#include <cmath>

using engine::Color;
using engine::Time;

namespace {

constexpr float MessageSeconds = 3.5f, BubbleBelow = 42, BubbleTip = 11, BubbleHeight = 45.5f, Letters = 20;
const std::string Art = "vantrelglobal/Texture2D/VRX";

int64_t offered = 200; // until the server tells

std::optional<ServerGift::Terms> Read(const std::string& json)
{
    const auto told = engine::FromJson<FreeCoinsRecord>(json);
    if (!told || !told->ok) return {};
    if (told->amount > 0) offered = told->amount;
    return ServerGift::Terms{told->canClaim, told->serverNowUtc, told->nextClaimAtUtc};
}

ServerGift gift(address::FreeCoins, address::ClaimFreeCoins, Read);
engine::Ref<engine::Object> home; // the button on it
const engine::PerRun run(gift, offered, home);

} // namespace

void VRXFreeCoinsV1::Awake()
{
    button = ui::Build(&Owner(), {"VRX FREE COINS HOME BUTTON",
                                  ui::Press{Art + "FreeCoins Button", "",
                                            [this] { Collect([this](const std::string& words) { Flash(words); }); }},
                                  place});
    button->Get<ui::Image>()->type = ui::Image::Type::Simple;
    kit::AddClickSound(*button);
    amount = ui::Build(button, {"Amount", ui::Label{"", 30, ui::Bold, Color::Hex(0xf0dc33)}.ShrinksTo(8),
                                ui::Between{{0.25f, 0.3f}, {0.75f, 0.7f}}})
                 ->Get<ui::Text>();
    button->Add<WaitingMark>([] { return gift.CanClaim(); });
    home = button;
    button->Add<ui::CanvasGroup>();
}

void VRXFreeCoinsV1::Collect(const std::function<void(const std::string&)>& tell)
{
    if (!VantrelSocialAuthRuntime::HasAuthenticatedSession()) return tell("Log in first");
    if (!gift.IsKnown()) {
        gift.AskAgain();
        return tell("Loading...");
    }
    if (!gift.CanClaim()) return tell("Next free coins in " + gift.TimeLeft());
    if (Errands::IsUnderWay(address::ClaimFreeCoins))
        tell(Errands::StillAsking); // he wonders what became of his first tap
    Errands::Send(address::ClaimFreeCoins, "{}", home, [tell](const GameApi::Answer& answer) {
        const auto told = engine::FromJson<FreeCoinsRecord>(answer.body);
        if (!told || !told->ok) return tell(WhyNot(answer));
        VRXWalletDeltaFxV1::PlayWin(told->amount, *home);
        tell(Received(told->amount));
    });
}

void VRXFreeCoinsV1::Update()
{
    gift.Follow();
    const bool waits = gift.CanClaim();
    amount->SetValue(engine::Grouped(offered));
    const bool sleeps = gift.IsKnown() && !waits;
    if (sleeps && !pale) pale = engine::Material::Create("UI/Faded");
    button->Get<ui::Image>()->material = sleeps ? pale : nullptr;
    button->Get<ui::CanvasGroup>()->alpha = sleeps ? 0.62f : 1;
    const bool speaks = Time::Unscaled() < messageUntil;
    if (VRXDailySpinControllerV1::IsOpen()) {
        if (bubble) engine::Destroy(bubble);
        return;
    }
    if (!speaks && waits)
        ShowBubble(Errands::IsUnderWay(address::ClaimFreeCoins) ? Errands::StillAsking : "Collect Free 🪙 now!");
    else if (!speaks && bubble)
        engine::Destroy(bubble);
    if (bubble) {
        bubble->SetActive(!isQuiet);
        const float bob = speaks ? 0 : place.h * 0.03f * std::sin(3 * Time::Unscaled());
        bubble->transform.SetAnchoredPosition({bubbleX, place.y - BubbleBelow + BubbleTip + bob});
    }
}

void VRXFreeCoinsV1::BeginBubbleAt(float x)
{
    if (std::exchange(bubbleBegins, x) != x) bubbleSays.clear(); // it is fitted anew
}

void VRXFreeCoinsV1::OnApplicationFocus(bool hasFocus)
{
    if (hasFocus) gift.AskAgain(); // hours may have passed
}

void VRXFreeCoinsV1::Flash(const std::string& words)
{
    messageUntil = Time::Unscaled() + MessageSeconds;
    ShowBubble(words);
}

// It is made anew for another language, and for a screen that is unfolded.
void VRXFreeCoinsV1::ShowBubble(const std::string& words)
{
    const float screen = std::max(Pose().LocalRect().w, Owner().Parent()->transform.LocalRect().w);
    const std::string says =
        VantrelGlobalLanguageSelectorV172::CurrentLanguageCode() + std::to_string(int(screen)) + words;
    if (bubble && bubbleSays == says) return;
    bubbleSays = says;
    BuildBubble(words);
    FitBubble(screen);
}

void VRXFreeCoinsV1::BuildBubble(const std::string& words)
{
    constexpr float Tip = BubbleTip;
    if (bubble) engine::Destroy(bubble);
    bubble = ui::Build(&Owner(),
                       {"VRX FREE COINS BUBBLE",
                        ui::Empty{},
                        ui::Exactly{{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 1}, {place.x, place.y}, {0, BubbleHeight + Tip}},
                        {{"Bubble", ui::Sliced(Art + "Orig speechBubble"), ui::Fill{0, 0, 0, Tip}},
                         {"Tip", ui::Picture{Art + "Orig speechBubbleTip"},
                          ui::Exactly{{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, 1}, {1.85f * Tip, Tip + 1}}},
                         {"Words", ui::Label{words, Letters, ui::Bold, Color::Hex(0x1b2638)}.ShrinksTo(int(Letters)),
                          ui::Fill{6, 0, 6, Tip}}}});
    bubble->SetSiblingIndex(button->SiblingIndex() + 1); // below a window that is open
}

// As long as its words are in the player's language. Left of the room it leaves the room's dots free, in several lines
// where the screen is narrow; its tip stays below the button.
void VRXFreeCoinsV1::FitBubble(float screen)
{
    constexpr float Edge = 6, RoomAt = -455; // where the room begins
    constexpr float Margins = 1.4f * Letters, Line = 1.2f * Letters,
                    Half = 0.6f;          // of words that don't break evenly
    const bool isLeft = place.x < RoomAt; // not so at a desk
    const auto words = bubble->Child(2)->Get<ui::Text>();
    const float length = words->PreferredWidth(), room = RoomAt + screen / 2 - Edge;
    const bool isLong = isLeft && length + Margins > room;
    const float width = isLong ? std::min(length * Half + Margins, room) : length + Margins;
    bubble->transform.SetSizeDelta({width, BubbleHeight + BubbleTip});
    if (isLong) bubble->transform.SetSizeDelta({width, BubbleHeight + BubbleTip + words->PreferredHeight() - Line});
    const float furthest = (screen - width) / 2 - Edge;
    bubbleX = isLeft ? std::max(std::min(place.x, RoomAt - width / 2), -furthest)
                     : std::min(std::max(place.x, bubbleBegins + width / 2), furthest);
    bubble->Child(1)->transform.SetAnchoredPosition({place.x - bubbleX, 1});
}
