#include "GameRebuild/online/online_session.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"
#include "GameRebuild/online/table_snapshot.h"
#include "Online/online_runtime.h"
#include "app/level_scenes.h"
#include "engine/core/time.h"
#include "engine/data/text.h"
#include "engine/storage/preferences.h"

#include <algorithm>
#include <cmath>

using engine::Time;

namespace {

constexpr float LongestHold = 20, LongestHoldAfterQuit = 120;
constexpr float FollowPerSecond = 28; // aims come twenty times a second, and are seen to move in between

// Whoever wins because the other one left may finish his own turn.
bool IsQuitReasonV18(const std::string& reason)
{
    const std::string upper = engine::ToUpper(reason);
    for (const char* word : {"GIVE", "LEAVE", "LEFT", "DISCONN", "FORFEIT", "QUIT", "ABANDON", "SURRENDER"})
        if (upper.find(word) != std::string::npos) return true;
    return false;
}

} // namespace

OnlineSession::OnlineSession(GameRebuildBootstrap& match) : match(match), glide(match) {}

OnlineSession::~OnlineSession()
{
    if (const auto online = engine::FindFirst<PoolOnlineRuntime>()) online->BindTable(nullptr);
}

PoolOnlineRuntime& OnlineSession::Online() const { return *PoolOnlineRuntime::Ensure(); }

bool OnlineSession::OnlineGameplaySessionActiveV1() const { return Online().HasActiveMatch(); }
bool OnlineSession::IsOnMiniSnookerTable() const { return Online().LegendTournamentDefinition == "master8"; }
std::string OnlineSession::OnlineMatchId() const { return Online().matchId; }
MatchTurn OnlineSession::SideOf(int seat) const
{
    return seat == Online().localSeat ? MatchTurn::Player : MatchTurn::Opponent;
}
int OnlineSession::SeatOf(MatchTurn side) const
{
    return side == MatchTurn::Player ? Online().localSeat : 1 - Online().localSeat;
}

bool OnlineSession::IsAgainstRemotePerson() const
{
    return OnlineGameplaySessionActiveV1() && !Online().opponent.isBot;
}

bool OnlineSession::IsRemoteTurn() const { return match.currentTurn == MatchTurn::Opponent && IsAgainstRemotePerson(); }

bool OnlineSession::OnlineLocalGameplayInputAllowedV1() const
{
    if (applying || !OnlineGameplaySessionActiveV1()) return true;
    return Online().matchStarted && !Online().IsLinkLost() && !Online().IsCatchingUp() && !awaitsVerdict &&
           SideOf(Online().currentTurnSeat) == match.currentTurn && !IsRemoteTurn();
}

bool OnlineSession::AwaitsServer() const
{
    if (!OnlineGameplaySessionActiveV1()) return false;
    return !Online().matchStarted || (Online().opponent.isBot && Online().IsLinkLost());
}

BotStrength OnlineSession::StrengthOfComputer() const
{
    BotStrength strength = BotStrengthOn(match.currentGameLevel);
    const OnlineOpponent& opponent = Online().opponent;
    if (opponent.isBot && opponent.skillPercent >= 0)
        strength = {opponent.level, opponent.skillPercent, opponent.cue.power, opponent.cue.spin, opponent.cue.aim};
    return strength;
}

const std::string& OnlineSession::OpponentCue() const { return Online().opponent.cueId; }

void OnlineSession::BindOnlineMatch()
{
    turnBegun.reset();
    if (engine::Preferences::GetInt(LaunchKeys::OnlineMode) != 1) return;
    if (!OnlineGameplaySessionActiveV1()) return match.ExitFinishedMatchToHome(); // it ended on the way here
    applying = true;
    match.BeginTurn(MatchTurn::Opponent); // until the server begins
    applying = false;
    Online().BindTable(this);
}

bool OnlineSession::AreBallsRolling() { return match.AreBallsMoving(); }

PoolOnlinePacket OnlineSession::Aim() const
{
    PoolOnlinePacket aim;
    const Vec2 cue = match.cueBallBody->Position();
    aim.aimX = match.aimDirection.x;
    aim.aimY = match.aimDirection.y;
    aim.power = match.shotPower;
    aim.spinX = match.spinValue.x;
    aim.spinY = match.spinValue.y;
    aim.cueX = cue.x;
    aim.cueY = cue.y;
    aim.blackPocket = match.level12BlackTargetPocketV170[match.currentTurn];
    aim.cueBallPlacementV1165 = match.IsCueBallInHand();
    aim.cueBallPlacementConfirmedV1165 = match.IsCueBallInHand() && !match.IsPlacementUnfinished();
    return aim;
}

void OnlineSession::PublishStroke()
{
    if (applying || !IsAgainstRemotePerson()) return;
    PoolOnlinePacket shot = Aim();
    shot.shotCuePowerStatV18 = match.CueInPlay().power;
    Online().PublishShot(shot, OnlineBuildTableStateV1(match, Online().localSeat, Online().currentTurnSeat));
}

void OnlineSession::PublishWhatChanged()
{
    const auto begun = std::exchange(turnBegun, std::nullopt);
    if (!OnlineGameplaySessionActiveV1() || awaitsVerdict) return;
    if (begun) {
        const int next = SeatOf(*begun);
        Online().PublishTurn(next, OnlineBuildTableStateV1(match, Online().localSeat, next));
    } else if (match.LocalHumanControlledTurnV128() && !match.shotInProgress) {
        Online().PublishAim(Aim());
    }
}

void OnlineSession::ApplyRemoteAim(const PoolOnlinePacket& packet)
{
    if (match.shotInProgress || !IsRemoteTurn()) return;
    remoteCueBall = std::nullopt;
    if (packet.cueBallPlacementV1165 && std::isfinite(packet.cueX) && std::isfinite(packet.cueY)) {
        const Vec2 place = match.ClampCueBallPoint({packet.cueX, packet.cueY});
        if (!packet.cueBallPlacementConfirmedV1165) {
            remoteCueBall = place;
            return;
        }
        match.cueBallBody->PutOnTable(place);
    }
    match.EndCueBallInHand();
    const Vec2 aim(packet.aimX, packet.aimY);
    if (glm::dot(aim, aim) > 1e-6f) remoteAim = glm::normalize(aim);
    match.shotPower = std::clamp(packet.power, 0.0f, match.OnlineShotPowerLimitV151());
    match.spinValue = glm::clamp(Vec2(packet.spinX, packet.spinY), Vec2(-1, -1), Vec2(1, 1));
    match.SetLevel12BlackTargetPocketV170(MatchTurn::Opponent, std::clamp(packet.blackPocket, -1, 5));
}

void OnlineSession::FollowOpponent()
{
    if (IsAgainstRemotePerson()) match.cueStats.opponent = Online().opponent.cue; // he may take another one
    if (!IsRemoteTurn() || match.shotInProgress) return;
    const float share = 1 - std::exp(-FollowPerSecond * Time::UnscaledDelta());
    if (remoteCueBall)
        match.cueBallBody->PutOnTable(engine::Lerp(match.cueBallBody->Position(), *remoteCueBall, share));
    if (!remoteAim) return;
    const Vec2 from = match.aimDirection, to = *remoteAim;
    const float turn = std::atan2(from.x * to.y - from.y * to.x, glm::dot(from, to)) * share;
    match.aimDirection = {from.x * std::cos(turn) - from.y * std::sin(turn),
                          from.x * std::sin(turn) + from.y * std::cos(turn)};
}

// The same stroke on the same table with the same physics: the balls go where the shooter sees them go.
void OnlineSession::ApplyRemoteShot(const PoolOnlinePacket& packet)
{
    if (!IsRemoteTurn()) return;
    applying = true;
    const engine::OnExit done([this] { applying = false; });
    OnlineApplyTableStateV1(match, Online().localSeat, packet.stateJson);
    if (std::isfinite(packet.cueX) && std::isfinite(packet.cueY))
        match.cueBallBody->PutOnTable({packet.cueX, packet.cueY});
    if (packet.shotCuePowerStatV18 >= 0) match.cueStats.opponent.power = std::min(packet.shotCuePowerStatV18, 8);
    match.SetLevel12BlackTargetPocketV170(MatchTurn::Opponent, std::clamp(packet.blackPocket, -1, 5));
    match.aimDirection = {packet.aimX, packet.aimY};
    match.shotPower = std::clamp(packet.power, 0.0f, 1.2f);
    match.spinValue = glm::clamp(Vec2(packet.spinX, packet.spinY), Vec2(-1, -1), Vec2(1, 1));
    match.ShootCueBall();
    match.shotPower = 0;
}

void OnlineSession::ApplyTurn(int seat, double secondsAgo, const std::string& table)
{
    applying = true;
    const engine::OnExit done([this] { applying = false; });
    const bool endsRemoteStroke = match.shotInProgress && IsRemoteTurn();
    remoteAim = remoteCueBall = std::nullopt;
    awaitsVerdict = match.level12MatchFinished = match.nineBallMatchFinished = false; // the server knows of no end
    match.BeginTurn(SideOf(seat));
    OnlineApplyTableStateV1(match, Online().localSeat, table);
    if (endsRemoteStroke) match.VRXTrophyShotEndV12(MatchTurn::Opponent, SideOf(seat) == MatchTurn::Opponent);
    match.RebaseTurnClock(secondsAgo);
    if (seat == Online().localSeat) match.PlayVantrelGlobalSfxV1041("PlayerTurnToPlay", 1, 0.35f);
    if (table.empty() && match.IsSnookerMode() && match.snookerOpeningBreakPendingV114)
        match.BeginCueBallInHand(SideOf(seat), true);
}

void OnlineSession::ApplyResult(int winnerSeat, const std::string& reason, const std::string& table)
{
    if (!verdict && !match.IsMatchFinished()) verdict = {winnerSeat, reason, table, Time::Unscaled()};
    UpdateOnlineSession();
}

bool OnlineSession::MustHold(const Verdict& result)
{
    const float held = Time::Unscaled() - result.heldSince;
    if (match.AreBallsMoving() && held < LongestHold) return true;
    const bool otherLeft = SideOf(result.winnerSeat) == MatchTurn::Player && IsQuitReasonV18(result.reason);
    return otherLeft && !awaitsVerdict && match.currentTurn == MatchTurn::Player && held < LongestHoldAfterQuit;
}

void OnlineSession::UpdateOnlineSession()
{
    FollowOpponent();
    if (!verdict || MustHold(*verdict)) return;
    const Verdict result = *std::exchange(verdict, std::nullopt);
    Show(result);
}

void OnlineSession::Show(const Verdict& result)
{
    applying = true;
    const engine::OnExit done([this] { applying = false; });
    if (!IsQuitReasonV18(result.reason)) OnlineApplyTableStateV1(match, Online().localSeat, result.table);
    if (match.shotInProgress && IsRemoteTurn())
        match.VRXTrophyShotEndV12(MatchTurn::Opponent, SideOf(result.winnerSeat) == MatchTurn::Opponent);
    match.shotInProgress = awaitsVerdict = false;
    match.CancelPull();
    match.ShowFinalMatchSummary(SideOf(result.winnerSeat), result.reason == "FINISHED" ? "" : result.reason);
}

bool OnlineSession::LeavesResultToServer(MatchTurn winner, const std::string& loserReason)
{
    if (applying || !OnlineGameplaySessionActiveV1()) return false;
    awaitsVerdict = true;
    match.shotInProgress = false;
    const int seat = SeatOf(winner);
    Online().ReportResult(seat, loserReason, OnlineBuildTableStateV1(match, Online().localSeat, seat));
    return true;
}

void OnlineSession::ConfirmRemoteEnd()
{
    if (!Online().IsLegendTournamentMatch() || Online().HasReportedResult()) return;
    const MatchTurn shooter = match.currentTurn;
    const auto winner = match.IsSnookerMode() ? match.WinnerByFinalBlack()
                        : match.UsesEightBallGroupRules()
                            ? match.WinnerByBlack(shooter, match.level12Group[shooter] == Level12ColorGroup::Open)
                            : std::nullopt;
    if (winner)
        Online().ReportResult(SeatOf(*winner), *winner == shooter ? "FINISHED" : "BLACK FOUL",
                              OnlineBuildTableStateV1(match, Online().localSeat, SeatOf(*winner)));
}

// The loss shows at once; the server counts it.
bool OnlineSession::SurrenderOnline()
{
    if (!OnlineGameplaySessionActiveV1() || match.IsMatchFinished()) return false;
    Online().GiveUp("GIVE UP");
    Show({1 - Online().localSeat, "GIVE UP", "", 0});
    return true;
}
