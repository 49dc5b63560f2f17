#include "home/room_lock.h"

#include "device/account_session.h"
#include "device/level_access.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "kit/home_layout.h"
#include "kit/looks.h"
#include "kit/signs.h"

#include <algorithm>

using engine::Color;
using home::SheetPixel;
using Levels = PoolLevelAccessRequirements;

namespace {

constexpr float FlareSeconds = 0.22f, BarWidth = 292, BarHeight = 16, Inset = 2;
constexpr struct {
    const char *name, *sign, *color;
    uint32_t light, deep;
} Balances[] = {{"WINNER POINTS", "Winning symbol", "#FF9655", 0xffb27a, 0xe8541a},
                {"COINS", "Coins Symbol", "#9FD0FF", 0x7cc4fa, 0x2a66e0}};

int64_t Have(size_t balance) { return balance == 0 ? Levels::GetWinnerBalance() : Levels::GetCoinBalance(); }

// A room opens when it and all below it are met.
int64_t Needed(size_t balance, int level)
{
    int most = 0;
    for (int i = 1; i <= level; ++i)
        most = std::max(most, balance == 0 ? Levels::GetWinnerRequired(i) : Levels::GetCoinRequired(i));
    return most;
}

// From the plate's upper left corner.
constexpr ui::TopLeft On(float x, float y, float w, float h)
{
    return {x * SheetPixel, y * SheetPixel, w * SheetPixel, h * SheetPixel};
}

} // namespace

bool IsFlaring(float since) { return since < 4 * FlareSeconds && int(since / FlareSeconds) % 2 == 0; }

// Nobody is shut out before the server has told his points.
int RoomLock::FirstLocked()
{
    const bool isKnown = Levels::HasVerifiedWinnerV182() || !VantrelSocialAuthRuntime::HasAuthenticatedSession();
    return isKnown ? Levels::ResolveHighestPlayableLevel() + 1 : rules::VenueCount + 1;
}

bool RoomLock::IsShort(size_t balance, int level) { return Have(balance) < Needed(balance, level); }

void RoomLock::Build()
{
    pale = engine::Material::Create("UI/Faded");
    plate =
        ui::Build(&Owner(), {"ROOM LOCK", ui::Box{}, ui::Centre{77.9f, -156.8f, 410 * SheetPixel, 184 * SheetPixel}});
    plate->Add<ui::CanvasGroup>()->blocksTouches = false;
    kit::Look look = kit::looks::Card;
    look.colors = kit::looks::Box.colors;
    kit::Wear(*plate, look);
    for (size_t i = 0; i < rows.size(); ++i) {
        const auto& [name, sign, color, light, deep] = Balances[i];
        const float y = 74 * float(i);
        const std::string picture = std::string("vantrelglobal/Texture2D/") + sign;
        const auto made = ui::Build(
            plate,
            {{std::string("SIGN OF ") + name, ui::Fitted(picture), On(16, 29 + y, 62, 62)},
             {name, ui::Label{"", 26, ui::Bold, {}, engine::Anchor::MiddleLeft}.ShrinksTo(18), On(94, 22 + y, 304, 44)},
             {std::string("BAR OF ") + name, ui::Box{}, On(94, 70 + y, BarWidth, BarHeight)}});
        rows[i].figures = made[1]->Get<ui::Text>();
        rows[i].figures->keepsSide = true;
        kit::ShadeLetters(*made[1]);
        kit::Wear(*made[2], kit::looks::Bar);
        rows[i].filling = ui::Build(made[2], {"FILLING", ui::Box{}, ui::TopLeft{}});
    }
    ui::Build(plate, {"LOCK", kit::Lock(), On(149, -98, 112, 112)});
}

void RoomLock::Show(int wanted)
{
    level = IsLocked(wanted) ? wanted : 0;
    if (level > 0 && !plate) Build();
    if (plate) plate->SetActive(level > 0);
    if (level == 0) return;
    Write(false);
    for (size_t i = 0; i < rows.size(); ++i) {
        const float full = BarWidth - 2 * Inset, height = BarHeight - 2 * Inset;
        const float share = engine::Clamp01(float(Have(i)) / float(std::max<int64_t>(Needed(i, level), 1)));
        ui::Put(*rows[i].filling, On(Inset, Inset, std::max(share * full, height), height));
        kit::Wear(
            *rows[i].filling,
            {.radius = height / 2, .colors = {{0, Color::Hex(Balances[i].light)}, {1, Color::Hex(Balances[i].deep)}}});
    }
}

void RoomLock::Write(bool warns)
{
    for (size_t i = 0; i < rows.size(); ++i) {
        const bool isRed = warns && IsShort(i, level);
        rows[i].figures->color = isRed ? Color::Hex(0xff5a4a) : engine::White;
        const std::string have = engine::Grouped(Have(i)), needed = " / " + engine::Grouped(Needed(i, level));
        rows[i].figures->SetValue(
            isRed ? have + needed : "<color=" + std::string(Balances[i].color) + ">" + have + "</color>" + needed);
    }
}

void RoomLock::SetNear(float near)
{
    if (!plate) return;
    plate->Get<ui::CanvasGroup>()->alpha = near;
    pale->SetFloat("_Colors", engine::Lerp(1, 1 / 3.0f, near));
}

void RoomLock::Blink() { blinksSince = engine::Time::Unscaled(); }

void RoomLock::Update()
{
    const float since = engine::Time::Unscaled() - blinksSince;
    if (level > 0 && since < 5 * FlareSeconds) Write(IsFlaring(since));
}
