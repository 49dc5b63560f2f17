#include "lobby/balance_pills.h"

#include "device/level_access.h"
#include "device/wallet.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "kit/home_layout.h"
#include "kit/wallet_effects.h"

#include <cmath>

using engine::Ref;
using engine::Sprite;

namespace {

constexpr float RightEdge = 1254, MiddleY = 55, Gap = 12, EmblemWidth = 60, Tall = 64, TextStart = 8, TextEnd = 11;
constexpr float MostWidth = 803, LookEvery = 1.5f, SwellSeconds = 0.15f;
constexpr int LargestText = 24, SmallestText = 11;
const std::string Pictures = "VRXMobileApkHomeV355046/OriginalHD/";

// The pictures are cut in three: the emblem, a strip that stretches, and the end.
Ref<Sprite> Part(const std::string& picture, float x, float width)
{
    const auto texture = engine::Assets::Texture(Pictures + picture);
    return texture ? Sprite::Create(texture, {.rect = engine::Rect{x, 0, width, 66}}) : Ref<Sprite>{};
}

} // namespace

void BalancePills::Awake()
{
    const char* pictures[] = {"buttonWon", "buttonCoins", "buttonGold"};
    const char* names[] = {"REAL APK SEAMLESS RESPONSIVE W", "REAL APK SEAMLESS RESPONSIVE C",
                           "REAL APK SEAMLESS RESPONSIVE G"};
    const Ref<engine::Object> stage(&Owner());
    for (size_t i = 0; i < pills.size(); ++i) {
        const bool hasPlus = i > 0;
        Pill& pill = pills[i];
        pill.whole = ui::Build(stage, {names[i], ui::Empty{}, ui::Centre{}});
        const auto slice = [&](const char* name, float x, float width) {
            const auto object = ui::Build(pill.whole, {std::string(name) + pictures[i], ui::Box{}, ui::Centre{}});
            object->Get<ui::Image>()->sprite = Part(pictures[i], x, width);
            return object;
        };
        pill.bar = slice("BAR ", 55, 3);
        pill.emblem = slice("EMBLEM ", 0, 59);
        pill.cap = hasPlus ? slice("CAP ", 58, 40) : slice("CAP ", 66, 14);
        pill.capWidth = hasPlus ? 42 : 15;
        if (hasPlus) {
            pill.cap->Get<ui::Image>()->isTarget = true;
            pill.cap->Add<ui::Button>()->OnClick([this, isGold = i == 2] { more(isGold); });
            kit::AddClickSound(*pill.cap);
        }
        pill.number =
            ui::Build(pill.whole, {std::string("NUMBER ") + pictures[i],
                                   ui::Label{"--", LargestText, ui::Bold, engine::White, engine::Anchor::MiddleRight},
                                   ui::Centre{}})
                ->Get<ui::Text>();
        pill.number->wraps = false;
    }
    VRXWalletDeltaFxV1::RegisterCoinsCounter(&pills[1].number->Owner());
    changed = PoolCurrency64::BalancesChanged.Subscribe(this, [this] { nextLook = 0; });
    Update(); // the first picture has the figures already
}

void BalancePills::Update()
{
    const float now = engine::Time::Unscaled();
    const int64_t onTheWay = VRXWalletDeltaFxV1::OnTheWay();
    if (onTheWay != shownOnTheWay) { // some have landed
        if (onTheWay < shownOnTheWay) swelledAt = now;
        shownOnTheWay = onTheWay;
        nextLook = 0;
    }
    const float swell = 1 + 0.08f * (1 - engine::Clamp01((now - swelledAt) / SwellSeconds));
    for (const auto& part : {pills[1].emblem, Ref<engine::Object>(&pills[1].number->Owner())})
        part->transform.SetLocalScale(swell);
    if (now < nextLook) return;
    nextLook = now + LookEvery;
    const int64_t balances[] = {PoolLevelAccessRequirements::GetWinnerBalance(), PoolCurrency64::GetCoins() - onTheWay,
                                PoolCurrency64::GetGold()};
    bool different = false;
    for (size_t i = 0; i < pills.size(); ++i) {
        const std::string text = engine::Grouped(balances[i]);
        different |= text != pills[i].number->Value();
        pills[i].number->SetValue(text);
    }
    if (different) Reflow();
}

// From the right edge to the left, in the largest letters with which all three fit.
void BalancePills::Reflow()
{
    const auto textWidth = [](const Pill& pill) {
        return std::max(25.0f, std::ceil(pill.number->PreferredWidth()) + 4);
    };
    for (int size = LargestText; size >= SmallestText; --size) {
        float all = 2 * Gap;
        for (Pill& pill : pills) {
            pill.number->fontSize = size;
            all += textWidth(pill) + EmblemWidth + TextStart + TextEnd + pill.capWidth;
        }
        if (all <= MostWidth) break;
    }
    float right = RightEdge;
    for (size_t i = pills.size(); i-- > 0;) {
        const Pill& pill = pills[i];
        const float text = textWidth(pill), width = text + EmblemWidth + TextStart + TextEnd + pill.capWidth;
        const float left = right - width, barWidth = width - EmblemWidth - pill.capWidth;
        ui::Put(*pill.whole, home::At(left + width / 2, MiddleY, width, Tall));
        const auto put = [&](engine::Object& object, float fromLeft, float w, float h) {
            ui::Put(object, ui::Centre{fromLeft + w / 2 - left - width / 2, 0, w, h});
        };
        put(*pill.emblem, left, EmblemWidth, Tall);
        put(*pill.bar, left + EmblemWidth - 0.5f, barWidth + 1, Tall); // no seam shows
        put(*pill.cap, right - pill.capWidth, pill.capWidth, Tall);
        put(pill.number->Owner(), left + EmblemWidth + TextStart, text, 42);
        right = left - Gap;
    }
}
