#include "GameRebuild/match/snooker.h"

#include "GameRebuild/match/free_spot.h"
#include "GameRebuild/match/game_rebuild_bootstrap.h"

#include <algorithm>

namespace {

std::string Upper(std::string text)
{
    std::transform(text.begin(), text.end(), text.begin(), [](char c) { return char(std::toupper(uint8_t(c))); });
    return text;
}

} // namespace

bool Snooker::IsSnookerLegalFirstContact(const PrototypeBall* ball, SnookerTarget target) const
{
    if (!ball || ball->IsCueBall() || target == SnookerTarget::Finished) return false;
    if (target == SnookerTarget::Red) return ball->SnookerIsRed;
    if (target == SnookerTarget::Colour) return ball->SnookerIsColour;
    return ball->SnookerValue == int(target);
}

std::string Snooker::SnookerTargetName(SnookerTarget target)
{
    static constexpr const char* Names[] = {"Red",  "Colour", "Yellow", "Green",         "Brown",
                                            "Blue", "Pink",   "Black",  "Frame Complete"};
    return Names[std::clamp(int(target), 0, 8)];
}

void Snooker::SynchronizeSnookerTargetWithTableV166()
{
    if (!match.IsSnookerMode() || snookerFrameFinished) return;
    int reds = 0, lowest = 8, counted = 0;
    for (const Ref<PrototypeBall>& ball : match.ballBodies) {
        if (!ball->IsOnTable() || ball->IsCueBall()) continue;
        ++counted;
        if (ball->SnookerIsRed)
            ++reds;
        else
            lowest = std::min(lowest, ball->SnookerValue);
    }
    if (counted == 0) return;
    snookerRedsRemaining = reds;
    if (reds > 0 || lowest > 7 || snookerTarget == SnookerTarget::Finished) return;
    const bool isLostSequenceColour = int(snookerTarget) >= 2 && int(snookerTarget) < lowest;
    if (snookerTarget == SnookerTarget::Red || isLostSequenceColour) snookerTarget = SnookerTarget(lowest);
}

void Snooker::BeginSnookerStroke()
{
    SynchronizeSnookerTargetWithTableV166();
    snookerTargetAtShotStart = snookerTarget;
    pottedThisShot.clear();
    snookerLastEvent = "SHOT";
}

void Snooker::RegisterSnookerPocketedBall(PrototypeBall& ball)
{
    pottedThisShot.push_back(&ball);
    if (ball.IsCueBall()) return;
    SideStats& stats = match.stats[match.currentTurn];
    stats.lastSnookerValue = std::clamp(ball.SnookerValue, 1, 7);
    ++stats.snookerPottedByValue[size_t(stats.lastSnookerValue)];
}

Snooker::Potted Snooker::SortPotted() const
{
    Potted potted;
    for (const Ref<PrototypeBall>& ball : pottedThisShot) {
        if (ball->SnookerIsRed) ++potted.reds;
        if (!ball->SnookerIsColour) continue;
        potted.colours.push_back(ball);
        potted.highestColour = std::max(potted.highestColour, ball->SnookerValue);
    }
    return potted;
}

bool Snooker::IsFoul(const Potted& potted) const
{
    const PrototypeBall* first = match.firstObjectContact.Get();
    if (!IsSnookerLegalFirstContact(first, snookerTargetAtShotStart) || match.cueBallPocketedThisShot) return true;
    if (snookerTargetAtShotStart == SnookerTarget::Red) return !potted.colours.empty();
    if (potted.reds > 0 || potted.colours.size() > 1) return true;
    if (potted.colours.empty()) return false;
    const PrototypeBall* colour = potted.colours.front().Get();
    return snookerTargetAtShotStart == SnookerTarget::Colour ? colour != first
                                                             : colour->SnookerValue != int(snookerTargetAtShotStart);
}

SnookerTarget Snooker::AfterColour() const
{
    return snookerRedsRemaining > 0 ? SnookerTarget::Red : SnookerTarget::Yellow;
}

void Snooker::Score(MatchTurn side, int points)
{
    match.matchScore[side] += points;
    match.PlayVantrelGlobalSfxV1041("added points snooker", 1, 0.06f);
}

void Snooker::ScorePot(MatchTurn shooter, int points)
{
    Score(shooter, points);
    snookerCurrentBreak += points;
    int& best = match.stats[shooter].snookerBestBreak;
    best = std::max(best, snookerCurrentBreak);
    match.RegisterCompletedMatchStatisticsShot(shooter, true);
}

void Snooker::GoOn(MatchTurn shooter, int points, SnookerTarget next, std::string event)
{
    snookerTarget = next; // first: trophies are judged by it
    ScorePot(shooter, points);
    snookerLastEvent = std::move(event);
    match.BeginTurn(shooter);
}

void Snooker::Pass(MatchTurn shooter, SnookerTarget next, std::string event)
{
    snookerCurrentBreak = 0;
    snookerTarget = next;
    snookerLastEvent = std::move(event);
    match.RegisterCompletedMatchStatisticsShot(shooter, false);
    match.BeginTurn(OtherSide(shooter));
}

void Snooker::ResolveCompletedSnookerShot()
{
    if (snookerFrameFinished) return;
    const MatchTurn shooter = match.currentTurn;
    const Potted potted = SortPotted();
    snookerRedsRemaining = std::max(snookerRedsRemaining - potted.reds, 0);
    if (IsFoul(potted)) {
        ResolveFoul(shooter, potted);
        return;
    }
    if (snookerTargetAtShotStart == SnookerTarget::Red) {
        if (potted.reds == 0)
            Pass(shooter, SnookerTarget::Red, "NO POT");
        else
            GoOn(shooter, potted.reds, SnookerTarget::Colour,
                 "+" + std::to_string(potted.reds) + (potted.reds > 1 ? " REDS" : " RED"));
        return;
    }
    const bool inSequence = snookerTargetAtShotStart != SnookerTarget::Colour;
    if (potted.colours.empty()) {
        Pass(shooter, inSequence ? snookerTargetAtShotStart : AfterColour(), inSequence ? "NO POT" : "NO COLOUR POT");
        return;
    }
    const Ref<PrototypeBall> colour = potted.colours.front();
    const int points = colour->SnookerValue;
    const std::string event = "+" + std::to_string(points) + " " + Upper(colour->SnookerLabel);
    if (!inSequence) {
        RespotSnookerColour(colour);
        GoOn(shooter, points, AfterColour(), event);
    } else if (snookerTargetAtShotStart != SnookerTarget::Black) {
        GoOn(shooter, points, SnookerTarget(points + 1), event);
    } else {
        ScorePot(shooter, points);
        FinishSnookerFrame();
    }
}

void Snooker::ResolveFoul(MatchTurn shooter, const Potted& potted)
{
    const MatchTurn other = OtherSide(shooter);
    match.RegisterMatchStatisticsFoul(shooter);
    const int penalty = std::clamp(potted.highestColour, 4, 7);
    match.matchScore[shooter] = std::max(match.matchScore[shooter] - penalty, 0);
    Score(other, penalty);
    snookerCurrentBreak = 0;
    snookerLastEvent =
        "FOUL +" + std::to_string(penalty) + " TO " + (shooter == MatchTurn::Opponent ? "PLAYER" : "BOT");
    for (const Ref<PrototypeBall>& colour : potted.colours) RespotSnookerColour(colour);
    if (int(snookerTargetAtShotStart) <= int(SnookerTarget::Colour)) snookerTarget = AfterColour();
    const bool inHand = match.cueBallPocketedThisShot;
    match.BeginTurn(other);
    if (inHand) match.BeginCueBallInHand(other, true);
}

void Snooker::RespotSnookerColour(const Ref<PrototypeBall>& ball)
{
    std::vector<Vec2> wanted{ball->SnookerSpot};
    for (int value = 7; value >= 2; --value) wanted.push_back(match.OpeningPlaceOf(200 + value));
    match.RestoreBallToTable(ball, FindFreeSpot(match.ballBodies, *ball, wanted, 1.025f, 0.55f, 18));
}

std::optional<MatchTurn> Snooker::WinnerByFinalBlack() const
{
    const Potted potted = SortPotted();
    if (snookerTargetAtShotStart != SnookerTarget::Black || IsFoul(potted) || potted.colours.empty())
        return std::nullopt;
    const MatchTurn shooter = match.currentTurn, other = OtherSide(shooter);
    return match.matchScore[shooter] + int(SnookerTarget::Black) >= match.matchScore[other] ? shooter : other;
}

void Snooker::FinishSnookerFrame()
{
    snookerFrameFinished = true;
    snookerTarget = SnookerTarget::Finished;
    snookerCurrentBreak = 0;
    match.shotInProgress = false;
    match.CancelPull();
    const int lead = match.matchScore.player - match.matchScore.opponent;
    // On equal scores whoever potted the last black wins.
    const MatchTurn winner = lead > 0 ? MatchTurn::Player : lead < 0 ? MatchTurn::Opponent : match.currentTurn;
    if (lead == 0 && match.LocalFriendTwoPlayerActiveV128())
        snookerLastEvent = winner == MatchTurn::Player ? "FRAME WON - LEFT" : "FRAME WON - RIGHT";
    else
        snookerLastEvent = winner == MatchTurn::Player ? "FRAME WON - PLAYER" : "FRAME WON - BOT";
    match.ShowFinalMatchSummary(winner, "");
}
