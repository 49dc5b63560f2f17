#include "rewards/royal_pass/overlay.h"

#include "device/game_api.h"
#include "device/prefs.h"
#include "device/wallet.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "engine/ui/appear.h"
#include "kit/back_key.h"
#include "kit/button.h"
#include "rewards/royal_pass/pass_parts.h"

#include <algorithm>

using engine::Object;
using engine::Ref;
using pass::Gold;
using ui::TopLeft;

namespace {

constexpr const char* StatusAddress = "/api/game/royal-pass/status";
constexpr float PanelWidth = 1700, PanelHeight = 1000;

// What the player looked at last stays chosen.
bool showsMissions = false;
int chosenDay = 1;

int FirstClaimableDay(const RoyalPassStatus& status) // 0: none
{
    for (const RoyalPassDay& day : status.days)
        if (day.canClaim) return day.day;
    return 0;
}

// Why there is no good answer, for the player.
std::string TroubleOf(const GameApi::Answer& answer)
{
    if (!answer.error.empty()) return answer.error;
    const auto told = engine::FromJson<RoyalPassClaim>(answer.body);
    return told && !engine::IsBlank(told->message) ? told->message : "Server error";
}

} // namespace

Ref<Object> RoyalPassOverlay::Open()
{
    const auto canvas = ui::CreateCanvas("ROYAL PASS OVERLAY V1", ui::Canvas::Scaling::Expand, {1920, 1080}, 32300);
    canvas->Owner().Add<RoyalPassOverlay>();
    return &canvas->Owner();
}

void RoyalPassOverlay::AskForReward(std::function<void(bool waits)> done)
{
    GameApi::Ask("GET", StatusAddress, "", [done](const GameApi::Answer& answer) {
        const auto told = engine::FromJson<RoyalPassStatus>(answer.body);
        done(told && FirstClaimableDay(*told) > 0);
    });
}

void RoyalPassOverlay::Awake()
{
    const Ref<Object> canvas(&Owner());
    kit::OnBack(*canvas, [this] { Close(); });
    const auto dim = ui::Build(canvas, {"DIM", ui::Press{"", "", [this] { Close(); }}, ui::Fill{}});
    dim->Get<ui::Image>()->color = {0, 0, 0, 0.78f};
    dim->Get<ui::Button>()->transition = ui::Button::Transition::None;
    const auto rim = pass::AddPlate(canvas, "PANEL RIM", Gold, {}, 16);
    ui::Put(*rim, ui::Centre{0, 0, PanelWidth + 6, PanelHeight + 6});
    panel = pass::AddPlate(rim, "PANEL", pass::Panel, {}, 14);
    ui::Put(*panel, ui::Centre{0, 0, PanelWidth, PanelHeight});
    panel->Get<ui::Image>()->isTarget = true;
    panel->Add<ui::ShapeMask>();
    BuildHeader();
    Refresh();
    ui::Appear(*dim, *rim);
}

void RoyalPassOverlay::BuildHeader()
{
    ui::Build(panel,
              {{"ART", ui::Picture{"RoyalPass/rp_art_4_bg_clean"}, ui::Fill{}},
               {"ART SHADE", ui::Box{{0, 0, 0, 0.3f}}, ui::Fill{}},
               {"ART SHADE BOTTOM", ui::Box{{0, 0, 0, 0.5f}}, TopLeft{0, 150, PanelWidth, PanelHeight - 150}},
               {"BANNER LINE", ui::Box{Gold}, TopLeft{0, 150, PanelWidth, 4}},
               {"TITLE IMG", ui::Picture{"RoyalPass/rp_title_223", {}, true}, TopLeft{-33, 8, 640, 98}},
               {"LOGO IMG", ui::Picture{"RoyalPass/rp_art_6_logo_vantrel", {}, true}, TopLeft{1290, 34, 300, 82}}});
    subtitle = pass::AddWords(panel, "SUBTITLE", "", 24, engine::White, {44, 108, 750, 32}, engine::Anchor::MiddleLeft);
    progress = pass::AddWords(panel, "PROGRESS", "", 22, engine::White, {860, 40, 398, 30}, engine::Anchor::MiddleLeft);
    for (size_t i = 0; i < steps.size(); ++i)
        steps[i] = pass::AddPlate(panel, "SEG", engine::White, {860 + 58 * float(i), 80, 50, 14}, 7)->Get<ui::Image>();
    const auto close =
        ui::Build(panel, {"CLOSE", ui::Press{"SlotsGoldenWheel/goldenWheel/gw_close", "", [this] { Close(); }},
                          TopLeft{1610, 43, 64, 64}});
    kit::AddClickSound(*close);

    for (const bool missions : {false, true}) {
        const float x = missions ? 310 : 40;
        const auto show = [this, missions] {
            showsMissions = missions;
            toast->SetValue("");
            Rebuild();
        };
        tabs[missions] = pass::AddButton(panel, missions ? "TAB MISSIONS" : "TAB REWARD",
                                         missions ? "Missions" : "Rewards", 24, pass::Cell, {x, 166, 260, 54}, show)
                             ->Owner()
                             .Get<ui::Image>();
        underlines[missions] =
            ui::Build(panel, {"TAB LINE", ui::Box{Gold}, TopLeft{x + 8, 216, 244, 4}})->Get<ui::Image>();
    }
    toast = pass::AddWords(panel, "TOAST", "", 22, Gold, {40, 884, 980, 60}, engine::Anchor::MiddleLeft);
}

void RoyalPassOverlay::Close() { ui::Vanish(&Owner()); }

void RoyalPassOverlay::Refresh()
{
    loading = true;
    Rebuild();
    GameApi::Ask("GET", StatusAddress, "", [self = Ref<RoyalPassOverlay>(this)](const auto& answer) {
        if (!self) return;
        auto told = engine::FromJson<RoyalPassStatus>(answer.body);
        self->loading = self->claiming = false;
        self->known = answer.isSuccess && told;
        self->status = self->known ? std::move(*told) : RoyalPassStatus{};
        if (!self->known) self->toast->SetValue(answer.isSuccess ? "Server response is invalid" : TroubleOf(answer));
        self->Rebuild();
    });
}

// The balances follow also when the page is closed meanwhile.
void RoyalPassOverlay::Claim(int day)
{
    if (claiming) return;
    claiming = true;
    toast->SetValue("Claiming...");
    GameApi::Ask("POST", "/api/game/royal-pass/claim", engine::ToJson(RoyalPassClaimRequest{day}),
                 [self = Ref<RoyalPassOverlay>(this), day](const GameApi::Answer& answer) {
                     const auto claim = engine::FromJson<RoyalPassClaim>(answer.body);
                     const bool isPaid = answer.isSuccess && claim && claim->ok;
                     if (isPaid && claim->coinsAfter >= 0) PoolCurrency64::SetCoins(claim->coinsAfter, false);
                     if (isPaid && claim->goldAfter >= 0) PoolCurrency64::SetGold(claim->goldAfter, false);
                     if (isPaid) VRXPrefsV1::Save();
                     if (!self) return;
                     self->claiming = answer.isSuccess; // until the days are known anew
                     self->toast->SetValue(isPaid ? "Reward for day " + std::to_string(day) + " claimed"
                                                  : TroubleOf(answer));
                     if (answer.isSuccess) self->Refresh();
                 });
}

std::string RoyalPassOverlay::Subtitle() const
{
    if (!known) return loading ? "Loading..." : "Could not load the pass - close and reopen";
    if (!status.hasPass) return "No active pass - choose one below";
    if (status.today == 0) return "This pass week has ended";
    return "Day " + std::to_string(status.today) + " of 7   |   " + (status.tier == "premium" ? "Premium" : "Basic") +
           " pass";
}

void RoyalPassOverlay::Rebuild()
{
    const auto claimed = size_t(
        std::count_if(status.days.begin(), status.days.end(), [](const RoyalPassDay& day) { return day.claimed; }));
    subtitle->SetValue(Subtitle());
    progress->SetValue(std::to_string(claimed) + "/7 rewards claimed");
    for (size_t i = 0; i < steps.size(); ++i) steps[i]->color = i < claimed ? Gold : engine::Color(0.2f, 0.2f, 0.2f);
    for (const bool missions : {false, true}) {
        tabs[missions]->color = missions == showsMissions ? pass::Header : pass::Cell;
        underlines[missions]->color = missions == showsMissions ? Gold : engine::Clear;
    }
    if (body) engine::Destroy(body);
    if (footer) engine::Destroy(footer);
    body = ui::Build(panel, {"BODY", ui::Empty{}, TopLeft{40, 236, 1620, 614}});
    if (showsMissions)
        pass::BuildMissions(
            body, status, chosenDay,
            [this](int day) {
                chosenDay = day;
                Rebuild();
            },
            [this] { Close(); });
    else
        pass::BuildRewards(body, status, [this](int day) { Claim(day); });

    const int day = FirstClaimableDay(status);
    const auto collect = pass::AddButton(panel, "COLLECT", day ? "Collect reward" : "Nothing to collect yet", 32,
                                         day ? Gold : pass::Off, {1070, 876, 590, 76}, [this, day] { Claim(day); });
    collect->interactable = day > 0;
    collect->tints.disabled = engine::White;
    footer = &collect->Owner();
}
