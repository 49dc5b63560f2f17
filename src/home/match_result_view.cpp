/*
 * Shows the outcome of the last match over the home. ShowPending adds the component only when
 * LastMatch hands over a snapshot; Awake builds both cards, the rewards and the buttons from it.
 * Update then derives all movement from the time since shownAt: the rewards fly to the winner's
 * card and the levels grow. Leaving goes through onReturn, and OnDestroy takes away what was
 * built.
 */
#include "home/match_result_view.h"

#include "avatars/avatar_view.h"
#include "device/account_level.h"
#include "device/doors.h"
#include "device/flags.h"
#include "device/level_access.h"
#include "device/player_identity.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/platform/services.h"
#include "home/rematch.h"
#include "kit/button.h"
#include "kit/home_layout.h"
#include "kit/rays.h"
#include "kit/wallet_effects.h"
#include "kit/window.h"
#include "languages/text_tracker.h"
#include "match/replay/player.h"
#include "shop/shop_window.h"

#include <algorithm>

using engine::Color;
using engine::Object;
using engine::Ref;
using engine::SmoothStep;
using engine::Vec2;
using home::At;
using AccountLevel = PoolAccountLevelProgression;
using Progress = PoolMatchResultProgressV1;

namespace {

constexpr float BadgeY = 222, StartY = 400, RowStep = 46;
constexpr PhoneOrDesk<float> CoinsY{534, 550};         // a desk's room reaches lower
constexpr float RewardScale = 1.35f, UsualAmount = 72; // as wide as stands in the middle below a card
constexpr Color Gold = Color::Hex(0xffd24a), BadgeInk{0.16f, 0.13f, 0.42f};
constexpr PhoneOrDesk<engine::Rect> ChosenCard{{435.5f, 381.5f, 470, 470}, {440, 318, 612, 406}}; // of the home
const std::string Art = "RariviZavevivarav/", Plates = "VRXMobileApkTour16V355052/";

// Takes the same home coordinates as the At calls that built the object. The size is zero because
// only the middle is used.
void MoveTo(Object& object, float x, float y)
{
    const auto place = At(x, y, 0, 0);
    object.transform.SetAnchoredPosition({place.x, place.y});
}

} // namespace

Progress Progress::Sample(int64_t before, int64_t after, int initialRank, float progress)
{
    before = std::max<int64_t>(before, 0);
    after = std::max(after, before);
    // At full progress the exact end value is taken, not one that went through a double and was
    // cut off.
    const int64_t value = progress >= 1 ? after : before + int64_t(double(after - before) * std::max(progress, 0.0f));
    int rank = std::clamp(initialRank, 1, AccountLevel::MaxAccountLevel);
    // Climbs as many levels as the points allow but never falls below initialRank. The first test
    // keeps the next level's requirement from being asked for beyond the highest level.
    while (rank < AccountLevel::MaxAccountLevel && value >= AccountLevel::GetWinnerRequiredForAccountLevel(rank + 1))
        ++rank;
    return {rank, AccountLevel::GetWinnerProgressToNextAccountLevel01(rank, value)};
}

Ref<NormalMatchResultV181> NormalMatchResultV181::ShowPending(Object& home, std::function<void()> onReturn)
{
    // Without a finished match to show, the caller gets an empty Ref. KeepForNextHome can hand the
    // snapshot back to LastMatch.
    auto match = LastMatch::Take();
    return match ? home.Add<NormalMatchResultV181>(std::move(*match), std::move(onReturn))
                 : Ref<NormalMatchResultV181>{};
}

void NormalMatchResultV181::Awake()
{
    shownAt = engine::Time::Unscaled();
    // Comes before the coins start to fly. PlayWin follows in Update when they have reached the
    // card.
    if (match.localWon && match.showRewards) VRXWalletDeltaFxV1::Announce(match.coinPayout, 3);
    root = ui::Build(Ref<Object>(&Owner()), {"Normal match result in existing Home V181", ui::Empty{}, ui::Fill{}});
    const engine::Rect& card = ChosenCard.Here();
    if (IsPhone()) // what waits to be collected beside the room is what a player wants now
        ui::Build(root, {"Nothing below can be touched", ui::Box{engine::Clear, ui::Touchable},
                         At(card.x, card.y, card.w, card.h)});
    else
        kit::Shield(root, "Nothing below can be touched", engine::Clear);
    const auto room = ui::Build(root, {"Room", ui::Empty{}, At(card.x, card.y, card.w, card.h)});
    // Cuts the rays off at the edge of the card. Both player cards and the texts hang on root
    // instead, so they are not clipped.
    room->Add<ui::RectMask>();
    const float winnerX = match.localWon ? MatchCard::OwnX : MatchCard::OtherX;
    // Relative to the middle of the room. The y difference is turned round because home
    // coordinates run down and Centre runs up.
    rays = ui::Build(room, {"Actual winner rays", ui::Empty{}, ui::Centre{winnerX - card.x, card.y - MatchCard::Y}});
    // Without a winner the rays are hidden but still exist, because Update turns them in each
    // frame.
    rays->SetActive(match.hasWinner);
    const auto beams = rays->Add<ui::Shape>();
    beams->isTarget = false;
    kit::AddRays(*beams, 260, Gold);

    own = BuildMatchCard(root, "local", MatchCard::OwnX);
    FillWithLocalPlayer(own);
    other = BuildMatchCard(root, "opponent", MatchCard::OtherX);
    // The avatar named in the snapshot is tried first, and the general opponent picture is used
    // when that does not attach.
    if (match.isSamePlayer)
        PoolAvatarHudView::TryAttach(other.portrait);
    else if (!PoolAvatarHudView::TryAttachTopAvatarV1225659(other.portrait, match.opponentAvatar))
        PoolAvatarHudView::TryAttachOpponent(other.portrait);
    other.name->SetValue(match.opponentName);
    ZQOriginalFlags::Show(*other.flag, match.opponentCountry);
    if (match.hasWinner) BuildWinnerBadge();
    BuildRewards();
    BuildButtons();
    BuildReplayIcon();
    engine::Input::OpenScreen(this);
}

// Called only with hasWinner set: localWon alone cannot tell a loss from a match without a winner.
void NormalMatchResultV181::BuildWinnerBadge()
{
    const float x = match.localWon ? MatchCard::OwnX : MatchCard::OtherX;
    const auto badge = ui::Build(
        root, {"Actual WINNER", ui::Label{"WINNER", 42, ui::Bold, Gold}.ShrinksTo(22), At(x, BadgeY, 230, 52)});
    const auto outline = badge->Add<ui::Shadow>();
    outline->outline = true;
    outline->color = BadgeInk;
    outline->offset = {2.5f, -2.5f};
}

void NormalMatchResultV181::BuildRewards()
{
    // Here coins and winners stay empty, so Update has to return before it moves them.
    if (!match.showRewards) {
        const char* words = match.friendly     ? "Friendly match\nNo Coins or Winner rewards"
                            : !match.hasWinner ? "The match ended before it began. No entry fee was taken."
                                               : "Match finished";
        ui::Build(root, {"No friendly rewards", ui::Label{words, 26, ui::Bold}.ShrinksTo(16),
                         At(MatchCard::MiddleX, CoinsY.Here() + 12, 420, 68)});
        return;
    }
    const auto block = [this](const char* name, const std::string& picture, int64_t amount) {
        const auto made = BuildAmount(root, name, picture, amount, MatchCard::MiddleX, StartY);
        made->transform.SetLocalScale(RewardScale);
        made->SetActive(amount > 0);
        // Half of the extra width, scaled, is how far the block must move left to look centred. A
        // number 92 wide is 20 over the usual 72, which gives 13.5 units.
        const float wider = made->Child(1)->Get<ui::Text>()->PreferredWidth() - UsualAmount;
        // The larger shift serves both rows, so their icons stay in one column. The field starts
        // at -100 so that a negative shift from short numbers can still count.
        rewardsAside = std::max(rewardsAside, RewardScale * wider / 2);
        return made;
    };
    coins = block("Actual Coin payout", Art + "WeeklyCoin", match.coinPayout);
    winners = block("Actual Winner payout", "vantrelglobal/Texture2D/Winning symbol", match.winnerPayout);
}

void NormalMatchResultV181::BuildButtons()
{
    kit::AddFrame(root, At(1080, 406, 364, 396));
    kit::AddButton(root, "Return", "Return", Plates + "buttonLevelPlayWin", At(1078, 292, 349, 150),
                   [this] { Leave(); });
    const auto share = kit::AddButton(root, "Share result", "Share", Plates + "buttonLevelPlayWithFriend",
                                      At(1078, 431, 349, 103), [this] { Share(); });
    shareCaption = share->FindBelow("Share result LABEL")->Get<ui::Text>();
    kit::AddButton(root, "Result shop", "Go To Shop", Plates + "buttonPracticeSingleplayer", At(1078, 546, 349, 103),
                   [] { VRXMobileTourShopV3550::OpenForMobile("cues"); });
    // Without a rematch on offer the two refs below stay empty, which Update checks.
    if (!match.canRematch) return;
    const auto again = kit::AddButton(
        root, "Free friendly rematch", "", Plates + "buttonLevelPlayWithFriend", At(MatchCard::MiddleX, 676, 380, 92),
        [id = match.matchId] { FriendlyRematch::Ensure()->Invite(id); }, 28);
    rematch = again->Get<ui::Button>();
    rematchCaption = again->FindBelow("Free friendly rematch LABEL")->Get<ui::Text>();
}

// The invitation is withdrawn first, while this object still exists. onReturn is copied because
// the member dies with the object while the function is still running.
void NormalMatchResultV181::Leave()
{
    FriendlyRematch::Ensure()->Withdraw();
    const auto back = onReturn; // it ends this object
    back();
}

void NormalMatchResultV181::BuildReplayIcon()
{
    if (!match.replay) return;
    const auto clapper = ui::Build(
        root, {"Replay TV clapper V30",
               ui::Press{"ReplayTv/V30/ReplayClapper", "", [this] { VRXReplayTvPlayerV30::Open(match.replay); }},
               At(435, 190, 70, 70)});
    kit::AddClickSound(*clapper);
}

// The winner comes first: "A won against B." Without a winner localWon is false, so the opponent's
// name leads and the word "won" is left out.
void NormalMatchResultV181::Share()
{
    const std::string me = PlayerIdentity::Name();
    engine::platform::SetClipboard(ToCopyInPlayersLanguage(
        "VANTREL GLOBAL — " + (match.localWon ? me : match.opponentName) +
        (match.hasWinner ? " won against " : " against ") + (match.localWon ? match.opponentName : me) +
        (match.friendly ? " in a friendly match." : ".")));
    shareCaption->SetValue("COPIED");
}

void NormalMatchResultV181::Update()
{
    if (engine::Input::TakeBack(this)) return Leave();
    // Asked again in each frame, because the state of an invitation changes outside this view.
    if (rematch) {
        rematchCaption->SetValue(FriendlyRematch::Ensure()->Caption());
        rematch->interactable = FriendlyRematch::Ensure()->MayInvite();
    }
    const float elapsed = engine::Time::Unscaled() - shownAt;
    // Nine degrees a second, so a full turn takes 40 seconds.
    rays->transform.SetLocalRotation(engine::TurnZ(-9 * elapsed));

    // Runs from 1.1 to 2.7 seconds after opening, so the levels begin to grow while the rewards
    // are still landing.
    const float grown = SmoothStep(0, 1, (elapsed - 1.1f) / 1.6f);
    // The opponent gains points only when the local player did not win. Sample replays the climb
    // from the totals before the match, so the level can rise on screen.
    const int64_t before = match.opponentWinnerBefore, gained = match.localWon ? 0 : match.winnerPayout;
    const Progress opponent = Progress::Sample(before, before + gained, match.opponentRankBefore, grown);
    other.ShowLevel(opponent.rank, opponent.fill);
    const int level = AccountLevel::ResolveAccountLevel();
    const float now = AccountLevel::GetWinnerProgressToNextAccountLevel01();
    // The local level shown is already the new one, and only its bar grows. The start is limited
    // to the present value so that the bar cannot shrink; from 0.2 to 0.5 it stands at 0.35
    // halfway.
    const float then =
        std::min(AccountLevel::GetWinnerProgressToNextAccountLevel01(level, match.localWinnerBefore), now);
    own.ShowLevel(level, engine::Lerp(then, now, grown));

    if (!match.showRewards) return;
    // From 0.35 to 1.55 seconds the rewards move from the middle to the winner's card.
    const float flown = SmoothStep(0, 1, (elapsed - 0.35f) / 1.2f);
    const float card = match.localWon ? MatchCard::OwnX : MatchCard::OtherX,
                x = engine::Lerp(MatchCard::MiddleX, card, flown) - rewardsAside;
    MoveTo(*coins, x, engine::Lerp(StartY, CoinsY.Here(), flown));
    MoveTo(*winners, x, engine::Lerp(StartY, CoinsY.Here(), flown) + RowStep);
    // The order matters: the flag is set only once the flight is over, and then for either winner,
    // so the effect plays at most once and only for a local win.
    if (flown >= 1 && !std::exchange(coinsFlew, true) && match.localWon)
        VRXWalletDeltaFxV1::PlayWin(match.coinPayout, *coins->Child(0));
}

void NormalMatchResultV181::OnDestroy()
{
    engine::Input::CloseScreen(this);
    // The tree hangs on the home object, which outlives this component, so it would stay on screen
    // otherwise.
    if (root) engine::Destroy(root);
}
