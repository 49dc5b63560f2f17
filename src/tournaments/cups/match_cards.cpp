#include "tournaments/cups/match_cards.h"

#include "device/account_level.h"
#include "device/flags.h"
#include "engine/core/time.h"
#include "engine/platform/services.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "lobby/match_card.h"
#include "lobby/match_start.h"
#include "online/cups/service.h"
#include "online/match/online_match.h"
#include "online/match/tournament_match.h"
#include "online/online_runtime.h"
#include "shop/shop_window.h"
#include "tournaments/cups/carom_summary.h"
#include "tournaments/cups/kinds.h"
#include "tournaments/cups/kit.h"

#include <algorithm>
#include <cmath>

using namespace cups;
using engine::Vec2;
using ui::TopLeft;

namespace {

constexpr Vec2 Stage{1250, 1080};
constexpr float LeftX = 194, RightX = 742, CardsY = 165, CardScale = 1.1627907f, IntroductionSeconds = 2.2f;

PoolOnlineRuntime& Online() { return *PoolOnlineRuntime::Ensure(); }

void AddPlayer(Ref<Object> frame, const LegendTournamentPlayer* player, const std::string& name, float x)
{
    MatchCard card = BuildMatchCard(frame, name.c_str(), 0);
    ui::Put(*card.root, TopLeft{x, CardsY, MatchCard::Width, MatchCard::Height});
    card.root->transform.SetLocalScale(CardScale);
    if (player && player->uid == Service().LocalUid()) return FillWithLocalPlayer(card);
    card.portrait->Get<ui::Image>()->sprite = engine::Assets::Sprite(Art + "AvatarDefault");
    ShowFace(card.portrait, player);
    card.name->SetValue(player ? player->name : name);
    ZQOriginalFlags::Show(*card.flag, player ? player->country : "");
    const int level = player ? std::max(player->rank, 1) : 1;
    const int64_t points = Online().match.HasActiveMatch() ? Online().match.opponent.winnerPoints : 0;
    card.ShowLevel(level, PoolAccountLevelProgression::GetWinnerProgressToNextAccountLevel01(level, points));
}

void AddEmblem(Ref<Object> frame, const std::string& definition)
{
    ui::Build(frame, {"Actual tournament emblem", ui::Picture{Art + KindOf(definition).emblem, {}, true},
                      TopLeft{522, 330, 192, 190}});
}

const LegendTournamentPlayer* Other(const LegendTournamentCup& cup, const LegendTournamentMatch& match,
                                    const std::string& uid)
{
    for (const std::string& id : match.ids)
        if (id != uid) return cup.FindPlayer(id);
    return nullptr;
}

// Light that fans out behind the winner's name.
void AddRays(Ref<Object> frame, const TopLeft& place)
{
    constexpr int Rays = 22;
    const auto rays = ui::Build(frame, {"Winner rays", ui::Empty{}, place})->Add<ui::Shape>();
    rays->isTarget = false;
    const Vec2 half(place.w / 2, place.h / 2), middle(place.w / 2, -place.h / 2);
    const auto at = [&](float angle, float length) {
        return middle + Vec2(std::cos(angle), std::sin(angle)) * half * length;
    };
    for (int i = 0; i < Rays; ++i) {
        const float angle = 2 * engine::Pi * float(i) / Rays, spread = 0.36f * engine::Pi / Rays;
        const ui::Shape::Vertex corners[] = {{at(angle - spread, 0.045f), engine::White.WithAlpha(0.72f)},
                                             {at(angle + spread, 0.045f), engine::White.WithAlpha(0.72f)},
                                             {at(angle - spread, 1), engine::White.WithAlpha(0)},
                                             {at(angle + spread, 1), engine::White.WithAlpha(0)}};
        for (const int corner : {0, 1, 2, 2, 1, 3}) rays->triangles.push_back(corners[corner]);
    }
}

} // namespace

void StartingMatchCard::Build()
{
    since = engine::Time::Unscaled();
    const auto frame = AddFrame("Reference starting match layout", Stage, 1);
    const LegendTournamentCup* cup = Service().Current();
    const LegendTournamentMatch* match = cup ? cup->FindMatch(Online().match.matchId) : nullptr;
    const std::string me = Service().LocalUid();
    AddPlayer(frame, cup ? cup->FindPlayer(me) : nullptr, "You", LeftX);
    AddPlayer(frame, match ? Other(*cup, *match, me) : nullptr, Online().match.opponent.name, RightX);
    AddEmblem(frame, Online().match.LegendTournamentDefinition);
    ui::Build(frame, Words("Starting match status", "Starting match...", {115, 800, 1020, 60}, 38));
}

void StartingMatchCard::Follow()
{
    if (!opens && !Online().match.HasActiveMatch()) { // the other one is gone, and there is no result to look at
        LegendTournamentUI::ReturnFromMatch();
        return Online().cupMatch.ContinuePendingLegendTournamentMatchV160();
    }
    if (!opens && engine::Time::Unscaled() - since >= IntroductionSeconds) {
        opens = true;
        EnterMatchWithoutFee(level);
    }
    if (!opens) return;
    // The table has been drawn once when it is uncovered.
    const bool isThere = bool(engine::FindObject("Original Level 1 Table"));
    framesWithTable = isThere ? framesWithTable + 1 : 0;
    if (framesWithTable > 2) LegendTournamentUI::CloseShared();
}

void MatchResultCard::AddSide(Ref<Object> frame, const std::string& uid, float x)
{
    const LegendTournamentPlayer* player = cup.FindPlayer(uid);
    AddPlayer(frame, player, player ? player->name : "Player", x);
    if (match.winner != uid) return;
    AddRays(frame, {x - 18, 40, 336, 150});
    const auto word = ui::Build(frame, Words("Actual match winner " + uid, "WINNER", {x - 20, 79, 340, 72}, 59));
    const auto rim = word->Add<ui::Shadow>();
    rim->color = Color::Hex(0x292169);
    rim->offset = {3, -3};
    rim->outline = true;
}

void MatchResultCard::Build()
{
    const auto frame = AddFrame("Reference match result layout", Stage, 1);
    const std::string me = Service().LocalUid();
    const bool isMine = std::find(match.ids.begin(), match.ids.end(), me) != match.ids.end();
    const std::string left = isMine ? me : match.ids.empty() ? "" : match.ids[0];
    const LegendTournamentPlayer* other = Other(cup, match, left);
    AddSide(frame, left, LeftX);
    AddSide(frame, other ? other->uid : "", RightX);
    AddEmblem(frame, cup.DefinitionId());

    const auto button = [&](const char* name, const char* art, const engine::Rect& crop, const char* caption, float x,
                            std::function<void()> click) {
        const auto object =
            ui::Build(frame, {name, ui::Press{"", caption, std::move(click), 32}, TopLeft{x, 800, 260, 88}});
        ShowPlate(*object->Get<ui::Image>(), Art + "MatchResult/" + art, crop, 25);
        kit::AddClickSound(*object);
        return object;
    };
    button("Return to bracket", "Return", {5, 8, 327, 108}, "Return", LeftX, [this] { Back(); });
    button("Go to tournament shop", "Go To Shop", {3, 2, 409, 127}, "Go To Shop", 488,
           [] { VRXMobileTourShopV3550::OpenForMobile("cues"); });
    const auto share = button("Share match result", "Share", {11, 0, 330, 114}, "Share", 782, [] {});
    share->Get<ui::Button>()->OnClick([this, caption = share->Child(0)->Get<ui::Text>()] { Share(*caption); });
}

void MatchResultCard::Share(ui::Text& caption)
{
    const LegendTournamentPlayer *winner = cup.FindPlayer(match.winner), *loser = Other(cup, match, match.winner);
    if (!winner || !loser) return;
    engine::platform::SetClipboard("VANTREL GLOBAL — " + winner->name + " won against " + loser->name + " in the " +
                                   TitleOf(cup) + " Cup.");
    caption.SetValue("Copied!");
}

void MatchResultCard::Back()
{
    if (cup.IsCarom() && match.stats.size() == 2 && match.scores.size() == 2) {
        const LegendTournamentCup played = cup; // this card goes
        const LegendTournamentMatch its = match;
        return LegendTournamentUI::OpenDialog<CaromSummaryCard>(played, its);
    }
    LegendTournamentUI::CloseDialog();
    Online().cupMatch.ContinuePendingLegendTournamentMatchV160();
}
