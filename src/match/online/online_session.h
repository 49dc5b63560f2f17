#pragma once

#include "match/core/match_types.h"
#include "online/match/online_table.h"
#include "wire/bot_strength.h"
#include "wire/messages.h"

#include <memory>
#include <optional>
#include <utility>
#include <vector>

class OnlineMatch;
class RemoteMotion;
class TableGlide;
struct PocketVisual;
struct PoolOnlineTableState;

// What an online match waits for at this table. Whose turn it is, the match itself says.
//
//   Played ─ the opponent's balls rest ─> HandOff ─ his word, or the server's ─> Played
//   Played ─ this side names the winner, or gives up ─> Verdict ─ the server's word ─> the result, or Played
enum class OnlineTurn {
    Played,  // for nothing: whoever's turn it is aims and strikes
    HandOff, // the shooter, or the server, tells how his stroke ended, and who goes on
    Verdict, // the server has the last word on the result
};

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
    bool IsLinkLost() const;
    // His first of the match has yet to come, or what follows from his last stroke.
    bool IsAimUnknown() const { return IsRemoteTurn() && (!hasRemoteAimed || turn == OnlineTurn::HandOff); }
    bool OnlineLocalGameplayInputAllowedV1() const;
    bool HasTurn() const; // the server, too, waits for this side's stroke
    // The match has not begun, the link is lost while this device plays for the computer, or a word is awaited that
    // says how the last stroke ended.
    bool AwaitsServer() const;
    // He has let his time run out, or doesn't tell how his stroke ended: his phone may be gone.
    bool IsOpponentSilent() const;
    // The opponent has left, which ends the match with this player's turn.
    bool IsOnLastTurn() const;
    BotStrength StrengthOfComputer() const;
    // It tells the strokes of its own computer, which aims and strikes here.
    bool IsComputerPlayedByServer() const;
    const PoolOnlinePacket* StrokeOfComputer() const { return computersStroke.get(); } // none: it has yet to come
    void StrikeForComputer();
    void AskHowItStands();                         // the server, which may wait for something else than this table
    const std::string& OpponentCue() const;        // its id
    std::vector<std::string> OpponentCues() const; // all that he owns

    // The opponent's balls go where his device has them; nothing is simulated here.
    bool OnlineRemoteMotionActiveV124() const;
    bool ShowsRemoteMotion() const;                     // his cue has struck
    const PocketVisual* RemoteDropOf(int number) const; // a ball in a pocket there; none: it drops by itself

    void BindOnlineMatch(); // when the table stands
    void UpdateOnlineSession();
    PoolOnlinePacket Aim() const; // as the server hears of it
    void PublishStroke();
    void NoteTurn(MatchTurn next);
    void PublishWhatChanged(); // at the end of the frame, when all rules have spoken

    // The stroke is over when the other player, too, has seen the last ball fall.
    bool OnlineWaitForLocalPocketTailV186();

    // The server ends online matches. True: this side has told it, and waits.
    bool LeavesResultToServer(MatchTurn winner, const std::string& loserReason);
    bool AwaitsVerdict() const { return turn == OnlineTurn::Verdict; }
    void EndRemoteStroke();                                           // the opponent's balls have come to rest here
    bool SurrenderOnline(const std::string& reason = reason::GaveUp); // false: not online
    // Somebody went before both were at the table. A cup's bracket names a winner all the same.
    bool EndedBeforeItBegan() const;

    std::string Describe() override;
    bool AreBallsRolling() override;
    bool GlideTo(const std::string& table) override;
    void ApplyRemoteAim(const PoolOnlinePacket& packet) override;
    void ApplyRemoteShot(const PoolOnlinePacket& packet) override;
    void ApplyRemoteMotion(const std::string& table) override;
    bool FinishRemoteMotion(const std::string& table, double secondsAgo) override;
    void ApplyTurn(int seat, double secondsAgo, const std::string& table) override;
    void RebaseClock(double secondsAgo) override;
    void ApplyResult(int winnerSeat, const std::string& reason, const std::string& table) override;

private:
    // As long as one lives, what happens at the table was told by the server, and isn't told back.
    class Told {
    public:
        explicit Told(OnlineSession& session) : flag(session.isToldByServer), was(std::exchange(flag, true)) {}
        ~Told() { flag = was; }

    private:
        bool& flag;
        const bool was;
    };
    struct Verdict {
        int winnerSeat;
        std::string reason, table;
        float heldSince;
    };
    OnlineMatch& Online() const;
    MatchTurn SideOf(int seat) const;
    int SeatOf(MatchTurn side) const;
    std::string TableFor(int turnSeat); // as the other side gets it
    void StampMotion(PoolOnlineTableState& state);
    void PublishMotion();
    void TellOwnTurn(); // by its sound
    void StrikeFor(const PoolOnlinePacket& shot, MatchTurn side);
    void FollowOpponent();         // his cue's worth, his aim, and the cue ball in his hand
    bool IsOfRemoteStroke() const; // what the server tells now
    bool IsOfKnockoutCup() const;
    bool GoesOnWithoutAnswer() const; // to a result that was told
    void WatchOpponent();
    bool EndsAtOnce(const Verdict& result) const;
    bool LetsFinishTurn(const Verdict& result) const;
    bool MustHold(const Verdict& result);
    void Show(const Verdict& result);

    GameRebuildBootstrap& match;
    std::unique_ptr<TableGlide> glide;
    std::unique_ptr<RemoteMotion> motion;
    std::string ownShot; // whose pictures are sent; empty: none
    int ownSequence = 0;
    float ownShotAt = 0, nextPictureAt = 0;
    std::optional<float> fallingSince;
    OnlineTurn turn = OnlineTurn::Played;
    bool isToldByServer = false; // what happens in this moment
    bool hasRemoteAimed = false;
    bool knowsTable = false; // a turn has begun since this game was opened
    std::optional<MatchTurn> turnBegun;
    std::optional<float> silentSince;             // the opponent, who ought to say something
    std::optional<Verdict> verdict;               // held until the table may show it
    std::optional<Vec2> remoteAim, remoteCueBall; // where they are going
    std::shared_ptr<const PoolOnlinePacket> computersStroke;
};
