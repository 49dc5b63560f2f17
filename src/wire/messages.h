#pragma once

#include <string_view>

// What phone and server say to each other over the link, in the order in which a player gets there. Phones of all
// versions use these texts, so a changed one is a lost one.

// The types of a `PoolOnlinePacket`: who says it, and which of its fields count. What concerns a match names it in
// `matchId` and `match_id`. Where it tells the table, that is a `PoolOnlineTableState` in `stateJson`.
namespace message {

// The link, and whose it is.
inline constexpr const char* Auth = "auth";                   // phone, first of all: `ticket`
inline constexpr const char* Authenticated = "authenticated"; // server: it was a good one
inline constexpr const char* Hello = "hello";                 // phone: `authToken`, `deviceId`, `rulesNumber`, ...
inline constexpr const char* Welcome = "helloAck";            // server: all that the account has, and `catalogJson`
inline constexpr const char* Error = "error";                 // server refuses: `reason` is a code of `Refusals`
inline constexpr const char* Touch = "touch";                 // phone: somebody plays here, and doesn't only look
inline constexpr const char* Pong = "pong";                   // server, to each `HeartbeatText`: `serverTime`

// The account.
inline constexpr const char* Ping = "ping";                        // phone: `playerId`. What does the account have?
inline constexpr const char* Account = "accountLiveUpdate";        // server, also unasked: all that it has
inline constexpr const char* OwnHistory = "profileHistorySync";    // phone: `historyRows`; it has others up to `val`
inline constexpr const char* History = "profileHistoryState";      // server: those after it, until `historyDone`
inline constexpr const char* HistoryError = "profileHistoryError"; // never from this server
inline constexpr const char* OwnTrophies = "trophySync";           // phone: a `CloudStateV1` in `stateJson`
inline constexpr const char* Trophies = "trophyState";             // server: likewise, with those of other devices
inline constexpr const char* TrophyError = "trophySyncError";      // server: it takes none of these

// The search.
inline constexpr const char* Search = "joinMatch";         // phone: `level`, `profile.country`
inline constexpr const char* QuickMatch = "quickMatch";    // phone, while it waits: any level will do
inline constexpr const char* PlayBot = "playBot";          // phone, when nobody comes: so will the computer
inline constexpr const char* CancelSearch = "cancelMatch"; // phone; ends a match, too, that was found just then
inline constexpr const char* QueueStatus = "queueStatus";  // server: `status`
inline constexpr const char* BotStatus = "botStatus";      // server: the computer doesn't come. `status`, `reason`

// The match. `Start` and `Resumed` tell whose turn it is, `turnSeat`, and since when, `serverTime`.
inline constexpr const char* MatchStatus = "statusMatch"; // server: it is found, taken up again or over, by `status`
inline constexpr const char* Ready = "ready";             // phone, again and again until it begins: its table stands
inline constexpr const char* Start = "startMatch";        // server: it begins; or `reason::TrueTable`
inline constexpr const char* Resume = "resumeMatch";      // phone: how does it stand?
inline constexpr const char* Chat = "msg";                // either phone: `val`, and the same in `message`

// The stroke. The phone of `fromSeat` tells it, and the server passes it on. The computer's `Shot` is the server's own.
inline constexpr const char* Aim = "movestick";        // many a second: `aimX` to `blackPocket`
inline constexpr const char* Shot = "shot";            // once: `aimX` to `shotCuePowerStatV18`, and `idshoot`, its id
inline constexpr const char* ShotState = "shotState";  // many a second: `seq`, and a `PoolOnlineLiveTableState`
inline constexpr const char* HandOff = "switchPlayer"; // the balls of `idshoot` rest, or time is up: `turnSeat` is next
inline constexpr const char* BotsHandOff = "botTurn";  // likewise, after the computer's stroke: for the server only

// The end.
inline constexpr const char* Result = "gameWin";           // phone: `winnerSeat` has won by `idshoot`; or `giveup`
inline constexpr const char* NobodyWon = "resultConflict"; // server, instead of a verdict: `reason`
inline constexpr const char* Receipt = "walletSettled";    // server, until heard: `result`, and all that he has

// News of what a player shows. His phone tells it, and the server tells whoever sits opposite.
inline constexpr const char* Cue = "cueUpdate";                                  // `cueId`, `cueResource`
inline constexpr const char* OpponentsCue = "changeStick";                       // likewise, and `cuePower` to `cueAim`
inline constexpr const char* OpponentsOwnedCues = "opponentCueInventoryUpdate";  // `opponentCueIdsCsv`
inline constexpr const char* Print = "tablePrintUpdate";                         // `tablePrintId`
inline constexpr const char* OpponentsPrint = "tablePrintChanged";               // likewise
inline constexpr const char* Avatar = "avatarUpdate";                            // `avatarType`, `avatarPayload`, ...
inline constexpr const char* OpponentsAvatar = "opponentAvatar";                 // `opponentAvatarType`, ...
inline constexpr const char* FacebookId = "facebookProfileUpdate";               // `profile.facebookId`
inline constexpr const char* OpponentsProfile = "opponentFacebookProfileUpdate"; // `opponent`
inline constexpr const char* TellAgain = "tellAgain"; // server, to him: his message of the type `status` is not kept

// News for everybody.
inline constexpr const char* LobbyWaiting = "lobbyWaiting"; // server: levels where somebody waits, in `val`
inline constexpr const char* LevelEconomy = "levelEconomy"; // server: `val`, as `address::LevelEconomy` answers
inline constexpr const char* Catalog = "catalogLiveUpdate"; // never from this server: `catalogJson`

// The best players.
inline constexpr const char* AskForBest = "leaderboardRequest";      // phone: `status` is one of `period`
inline constexpr const char* Best = "leaderboardData";               // server: a `LeaderboardPayloadV86` in `stateJson`
inline constexpr const char* AskForBestAvatars = "topAvatarRequest"; // phone: a `TopAvatarRequestV1225659` there
inline constexpr const char* BestAvatars = "topAvatarData";          // server: a `TopAvatarResponseV1225659` there

} // namespace message

// The heartbeat is told from a whole `Ping` by this exact text.
inline constexpr std::string_view HeartbeatText = R"({"type":"ping"})";

// What such a packet says in `status`.
namespace status {

// Of `MatchStatus`. A match that is `Found` waits since `serverTime`.
inline constexpr const char* Found = "getInfo";                  // `level`, `seat`, and all of who sits opposite
inline constexpr const char* Resumed = message::Resume;          // as `Start`, if `started`; `idshoot`: still rolls
inline constexpr const char* Verdict = "endMatch";               // `winnerSeat`, `reason`
inline constexpr const char* CupCanceled = "tournamentCanceled"; // never from this server: `tournamentID`

// Of `QueueStatus`.
inline constexpr const char* Waiting = "waiting";
inline constexpr const char* Canceled = "cancelled";

// Of `BotStatus`.
inline constexpr const char* Unavailable = "unavailable";

// Of a `RematchAnswer`. It may be `Waiting`, too.
inline constexpr const char* Accepted = "accepted";
inline constexpr const char* Declined = "declined";
inline constexpr const char* Expired = "expired";

} // namespace status

// And in `reason`, unless it is one of `Refusals`.
namespace reason {

// Of `Start`, in the middle of a match: this is the true table, whatever the phone has.
inline constexpr const char* TrueTable = "TIMEOUT";

// Of a `Result` and a `Verdict`, beside the `loserReason` of a `Ruling`. Whether the loser has left, `IsQuitReasonV18`
// finds in these words.
inline constexpr const char* Finished = "FINISHED";
inline constexpr const char* GaveUp = "GIVE UP";
inline constexpr const char* Disconnected = "DISCONNECT";
inline constexpr const char* NeverBegan = "MATCH FOUND CANCEL";

// Of `BotStatus`.
inline constexpr const char* NotWaiting = "not_waiting";
inline constexpr const char* InMatch = "match_active";
inline constexpr const char* NoBots = "disabled";
inline constexpr const char* WithFriend = "friend_mode"; // never from this server

} // namespace reason

// What the phone asks for cups, the league and rematches, in a `TournamentEnvelope`: which fields of its
// `TournamentRequest` count, and the record that it gets.
namespace request {

inline constexpr const char* Cups = "getTournaments";             // gets a `LegendTournamentCatalog`
inline constexpr const char* JoinCup = "joinTournament";          // `cup`; gets a `LegendTournamentCup`
inline constexpr const char* LeaveCup = "leaveTournament";        // `tournamentID`
inline constexpr const char* Watch = "watchTournamentMatch";      // `matchID`, or none any more; gets a `WatchedMatch`
inline constexpr const char* SitDown = "tournamentCaromReady";    // at his carom table
inline constexpr const char* CaromStroke = "tournamentCaromShot"; // `angle` to `sequence`

inline constexpr const char* League = "getWeeklyLeague";              // `sequence`; gets a `WeeklyLeague`
inline constexpr const char* JoinLeague = "joinWeeklyLeague";         // gets a `WeeklyLeague`
inline constexpr const char* LeaveLeague = "leaveWeeklyLeague";       // before somebody is found: the fee comes back
inline constexpr const char* EnterDeviceLeague = "enterDeviceLeague"; // the one that the phone runs by itself

inline constexpr const char* Rematch = "requestFriendlyRematch";        // `sourceMatchId`; gets a `RematchAnswer`
inline constexpr const char* AnswerRematch = "respondFriendlyRematch";  // `id`, `accept`
inline constexpr const char* WithdrawRematch = "cancelFriendlyRematch"; // `id`

inline constexpr const char* Answer = "ack"; // server, to any of them: its `id`, and the record or an `error`

} // namespace request

// What the server tells in such an envelope unasked, and the record that comes with it.
namespace news {

inline constexpr const char* CupChanged = "tournamentUpdate";              // `LegendTournamentCup`
inline constexpr const char* CaromTable = "tournamentCarom";               // likewise: his carom table awaits him
inline constexpr const char* CaromStroke = request::CaromStroke;           // `LegendTournamentCaromShot`
inline constexpr const char* WatchedStroke = "tournamentWatchShot";        // `WatchedShot`
inline constexpr const char* LeagueChanged = "weeklyLeagueChanged";        // none: whoever looks asks
inline constexpr const char* RematchOffered = "friendlyRematchInvitation"; // `RematchInvitation`
inline constexpr const char* RematchAnswered = "friendlyRematchStatus";    // `RematchAnswer`, to both
inline constexpr const char* TakenOver = "sessionReplaced";                // none: another device has the account now
inline constexpr const char* Banned = "accountBanned";                     // none

} // namespace news
