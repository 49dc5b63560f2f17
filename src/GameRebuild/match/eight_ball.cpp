#include "GameRebuild/match/eight_ball.h"

#include "GameRebuild/match/game_rebuild_bootstrap.h"

#include <algorithm>
#include <random>

using enum Level12ColorGroup;

Level12ColorGroup EightBall::GetLevel12BallGroup(int number)
{
    if (number >= 1 && number <= 7) return Red;
    return number >= 9 && number <= 15 ? Yellow : Open;
}

int EightBall::CountLevel12GroupBallsOnTable(Level12ColorGroup group) const
{
    if (group == Open) return 0;
    return int(std::count_if(match.ballBodies.begin(), match.ballBodies.end(), [=](const Ref<PrototypeBall>& ball) {
        return ball->IsOnTable() && GetLevel12BallGroup(ball->BallNumber) == group;
    }));
}

bool EightBall::IsLegalFirstContact(int number, Level12ColorGroup group, int ownLeft) const
{
    if (group == Open) return GetLevel12BallGroup(number) != Open;
    return ownLeft < 1 ? number == 8 : GetLevel12BallGroup(number) == group;
}

bool EightBall::IsCurrentRuleLegalFirstContactForSide(const PrototypeBall& ball, MatchTurn side) const
{
    if (ball.IsCueBall()) return false;
    if (match.IsNineBallMode()) return ball.BallNumber == match.GetNineBallLowestNumberOnTable();
    if (match.IsSnookerMode()) return match.IsSnookerLegalFirstContact(&ball, match.snookerTarget);
    const Level12ColorGroup group = level12Group[side];
    return IsLegalFirstContact(ball.BallNumber, group, CountLevel12GroupBallsOnTable(group));
}

bool EightBall::WasFirstContactLegal(MatchTurn shooter) const
{
    const Ref<PrototypeBall>& first = match.firstObjectContact;
    return !first || IsLegalFirstContact(first->BallNumber, level12Group[shooter], ownLeftAtShotStart);
}

void EightBall::BeginLevel12Stroke()
{
    const MatchTurn shooter = match.currentTurn;
    pottedThisShot.clear();
    breakAtShotStart = level12BreakPending;
    ownLeftAtShotStart = CountLevel12GroupBallsOnTable(level12Group[shooter]);
    match.PrepareLevel12BlackPocketRuleForTurnV170(shooter);
    blackTargetAtShotStart = match.level12BlackTargetPocketV170[shooter];
    blackArmedAtShotStart = !match.UsesBlackPocketRuleV170() ||
                            (level12Group[shooter] != Open && ownLeftAtShotStart < 1 && blackTargetAtShotStart >= 0);
}

void EightBall::RegisterLevel12PocketedBall(const PrototypeBall& ball, int pocket)
{
    if (ball.IsCueBall()) return;
    pottedThisShot.push_back({ball.BallNumber, pocket});
    match.RememberLastPocketOfGroup(GetLevel12BallGroup(ball.BallNumber), pocket);
}

Level12ColorGroup EightBall::FirstPottedGroup() const
{
    for (const Potted& ball : pottedThisShot)
        if (const auto group = GetLevel12BallGroup(ball.number); group != Open) return group;
    return Open;
}

void EightBall::AssignLevel12Groups(MatchTurn shooter, Level12ColorGroup group)
{
    if (group == Open) return;
    level12Group[shooter] = group;
    level12Group[OtherSide(shooter)] = group == Red ? Yellow : Red;
    match.SortPocketedBallsByGroup();
}

// The black wins only after the last own ball, in the right pocket, by a clean shot; each ball that fell before it
// counts. None: it lies on the table.
std::optional<MatchTurn> EightBall::WinnerByBlack(MatchTurn shooter, bool groupWasOpen) const
{
    const Level12ColorGroup group = level12Group[shooter];
    int ownLeft = ownLeftAtShotStart;
    for (const Potted& ball : pottedThisShot) {
        if (ball.number != 8) {
            if (group != Open && GetLevel12BallGroup(ball.number) == group) ownLeft = std::max(ownLeft - 1, 0);
            continue;
        }
        const bool rightPocket =
            !match.UsesBlackPocketRuleV170() ||
            (blackArmedAtShotStart && blackTargetAtShotStart >= 0 && blackTargetAtShotStart == ball.pocket);
        const bool isLegal = rightPocket && !groupWasOpen && ownLeft == 0 && WasFirstContactLegal(shooter) &&
                             !match.cueBallPocketedThisShot;
        return isLegal ? shooter : OtherSide(shooter);
    }
    return std::nullopt;
}

// Whether the black has ended the match.
bool EightBall::ResolveBlack(MatchTurn shooter, bool groupWasOpen)
{
    const auto winner = WinnerByBlack(shooter, groupWasOpen);
    if (!winner) return false;
    level12BreakPending = false;
    if (*winner == shooter) {
        match.RegisterCompletedMatchStatisticsShot(shooter, true);
        ApplyLevel12LegacySourceScore(shooter, false, int(pottedThisShot.size()));
        FinishLevel12Match(shooter, "");
    } else {
        match.RegisterMatchStatisticsFoul(shooter);
        ApplyLevel12LegacySourceScore(shooter, true, 0);
        FinishLevel12Match(*winner, "BLACK FOUL");
    }
    return true;
}

void EightBall::ResolveCompletedLevel12Shot()
{
    const MatchTurn shooter = match.currentTurn, other = OtherSide(shooter);
    const bool legalFirst = WasFirstContactLegal(shooter), clean = legalFirst && !match.cueBallPocketedThisShot;
    const bool groupWasOpen = level12Group[shooter] == Open;
    // Where the black's pocket is called, a break leaves the table open whatever falls.
    const bool openBreak = breakAtShotStart && match.UsesManualBlackPocketCallV170();
    if (clean && groupWasOpen && !openBreak) AssignLevel12Groups(shooter, FirstPottedGroup());
    if (ResolveBlack(shooter, groupWasOpen)) return;

    level12BreakPending = false;
    if (match.UsesManualBlackPocketCallV170()) match.ForgetBlackPocketCall(shooter);
    if (!clean) {
        match.RegisterMatchStatisticsFoul(shooter);
        ApplyLevel12LegacySourceScore(shooter, true, 0);
        match.BeginCueBallInHand(other, match.cueBallPocketedThisShot);
        match.BeginTurn(other);
        return;
    }
    const Level12ColorGroup group = level12Group[shooter];
    const bool pottedOwn = std::any_of(pottedThisShot.begin(), pottedThisShot.end(), [=](const Potted& ball) {
        return group != Open && GetLevel12BallGroup(ball.number) == group;
    });
    const bool goesOn = pottedOwn || (groupWasOpen && group != Open) || (openBreak && FirstPottedGroup() != Open);
    match.RegisterCompletedMatchStatisticsShot(shooter, goesOn);
    ApplyLevel12LegacySourceScore(shooter, false, int(pottedThisShot.size()));
    match.BeginTurn(goesOn ? shooter : other);
}

void EightBall::ApplyLevel12LegacySourceScore(MatchTurn shooter, bool foul, int potted)
{
    static std::mt19937 random{std::random_device{}()};
    int change = -100;
    if (!foul && potted > 0) {
        std::uniform_int_distribution<int> points(1000, 2600);
        change = 0;
        for (int i = 0; i < potted; ++i) change += points(random);
        change *= std::max(match.stats[shooter].currentRun, 1);
    }
    match.matchScore[shooter] += change;
}

void EightBall::FinishLevel12Match(MatchTurn winner, const std::string& loserReason)
{
    if (level12MatchFinished) return;
    level12MatchFinished = true;
    match.EndCueBallInHand();
    match.HideLevel12BlackPocketCallVisualsV170();
    match.shotInProgress = false;
    match.CancelPull();
    match.ShowFinalMatchSummary(winner, loserReason);
}
