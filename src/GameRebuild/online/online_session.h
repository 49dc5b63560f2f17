#pragma once

#include "GameRebuild/match/match_types.h"
#include "Online/match/online_table.h"
#include "Online/wire/bot_strength.h"

#include <memory>
#include <optional>
#include <vector>

class OnlineMatch;
class RemoteMotion;
class TableGlide;
struct PocketVisual;
struct PoolOnlineTableState;

// The match controller's side of an online match. A match on one device has none of it.
class OnlineSession : public OnlineTable {
public:
    explicit OnlineSession(GameRebuildBootstrap& match);
    ~OnlineSession() override;

    bool OnlineGameplaySessionActiveV1() const;
    bool IsOnMiniSnookerTable() const; // as the cup wants it
    std::string OnlineMatchId() const; // empty without one
    bool IsAgainstRemotePerson() const;
    bool IsRemoteTurn() const; // a person elsewhere plays
    // His first of the match has yet to come, or what follows from his last stroke.
    bool IsAimUnknown() const { return IsRemoteTurn() && (!hasRemoteAimed || awaitsTurn); }
    bool OnlineLocalGameplayInputAllowedV1() const;
    // The match has not begun, the link is lost while this device plays for the computer, or the shooter hasn't told
    // yet how his stroke ended.
    bool AwaitsServer() const;
    BotStrength StrengthOfComputer() const;
    const std::string& OpponentCue() const;        // its id
    std::vector<std::string> OpponentCues() const; // all that he owns

    // The opponent's balls go where his device has them; nothing is simulated here.
    bool OnlineRemoteMotionActiveV124() const;
    bool ShowsRemoteMotion() const;                     // his cue has struck
    const PocketVisual* RemoteDropOf(int number) const; // a ball in a pocket there; none: it drops by itself

    void BindOnlineMatch(); // when the table stands
    void UpdateOnlineSession();
    void PublishStroke();
    void NoteTurn(MatchTurn turn) { turnBegun = !applying ? std::optional(turn) : std::nullopt; }
    void PublishWhatChanged(); // at the end of the frame, when all rules have spoken

    // The stroke is over when the other player, too, has seen the last ball fall.
    bool OnlineWaitForLocalPocketTailV186();

    // The server ends online matches. True: this side has told it, and waits.
    bool LeavesResultToServer(MatchTurn winner, const std::string& loserReason);
    bool AwaitsVerdict() const { return awaitsVerdict; }
    void EndRemoteStroke(); // the opponent's balls have come to rest here
    bool SurrenderOnline(); // false: not online

    bool AreBallsRolling() override;
    bool GlideTo(const std::string& table) override;
    void ApplyRemoteAim(const PoolOnlinePacket& packet) override;
    void ApplyRemoteShot(const PoolOnlinePacket& packet) override;
    void ApplyRemoteMotion(const std::string& table) override;
    bool FinishRemoteMotion(const std::string& table, double secondsAgo) override;
    void ApplyTurn(int seat, double secondsAgo, const std::string& table) override;
    void ApplyResult(int winnerSeat, const std::string& reason, const std::string& table) override;

private:
    struct Verdict {
        int winnerSeat;
        std::string reason, table;
        float heldSince;
    };
    OnlineMatch& Online() const;
    MatchTurn SideOf(int seat) const;
    int SeatOf(MatchTurn side) const;
    PoolOnlinePacket Aim() const;
    std::string TableFor(int turnSeat); // as the other side gets it
    void StampMotion(PoolOnlineTableState& state);
    void PublishMotion();
    void TellOwnTurn(); // by its sound
    void StrikeFor(const PoolOnlinePacket& shot);
    void FollowOpponent();         // his cue's worth, his aim, and the cue ball in his hand
    bool IsOfRemoteStroke() const; // what the server tells now
    bool IsOfKnockoutCup() const;
    bool GoesOnWithoutAnswer() const; // to a result that was told
    bool MustHold(const Verdict& result);
    void Show(const Verdict& result);

    GameRebuildBootstrap& match;
    std::unique_ptr<TableGlide> glide;
    std::unique_ptr<RemoteMotion> motion;
    std::string ownShot; // whose pictures are sent; empty: none
    int ownSequence = 0;
    float ownShotAt = 0, nextPictureAt = 0;
    std::optional<float> fallingSince;
    bool applying = false, awaitsVerdict = false; // the server's word is being carried out
    bool hasRemoteAimed = false, awaitsTurn = false;
    std::optional<MatchTurn> turnBegun;
    std::optional<Verdict> verdict;
    std::optional<Vec2> remoteAim, remoteCueBall; // where they are going
};
