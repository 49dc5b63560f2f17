#pragma once

// Where the game server lets players in, sells, pays and tells what they have: the game asks there, and the server
// answers. Phones of all versions use them, so a changed one is a lost one.
namespace address {

inline constexpr const char* SignIn = "/auth/native/google";
inline constexpr const char* RefreshSession = "/auth/native/refresh";
inline constexpr const char* SignOut = "/auth/native/logout";
inline constexpr const char* Ticket = "/api/ws-ticket"; // for the link
inline constexpr const char* TicketAtHome = "/ws-ticket";

inline constexpr const char* BuyCue = "/api/game/cues/purchase";
inline constexpr const char* SellCue = "/api/game/cues/sell";
inline constexpr const char* RechargeCue = "/api/game/cues/recharge";
inline constexpr const char* EquipCue = "/api/game/cues/equip";
inline constexpr const char* BuyPrint = "/api/game/prints/purchase";
inline constexpr const char* SellPrint = "/api/game/prints/sell";
inline constexpr const char* EquipPrint = "/api/game/prints/equip";
inline constexpr const char* OwnPrints = "/api/game/prints/inventory";
inline constexpr const char* BuyAvatars = "/api/game/avatars/purchase";
inline constexpr const char* EquipAvatar = "/api/game/avatars/equip";
inline constexpr const char* OwnAvatars = "/api/game/avatars/inventory";
inline constexpr const char* BuyCelebration = "/api/game/celebrations/purchase";
inline constexpr const char* UseCelebration = "/api/game/celebrations/use";

inline constexpr const char* FreeCoins = "/api/game/free-coins/status";
inline constexpr const char* ClaimFreeCoins = "/api/game/free-coins/claim";
inline constexpr const char* DailySpin = "/api/game/daily-spin/status";
inline constexpr const char* TurnDailySpin = "/api/game/daily-spin/spin";
inline constexpr const char* SlotRules = "/api/game/game-buttons/"; // and the machine's key
inline constexpr const char* SpinSlots = "/api/game/slotsSpinV2";
inline constexpr const char* ClaimSlotWin = "/api/game/slotsClaimV2";
inline constexpr const char* GoldenWheel = "/api/game/gwstate";
inline constexpr const char* TurnGoldenWheel = "/api/game/gwspin";
inline constexpr const char* ClaimWheelPrizes = "/api/game/gwclaim";
inline constexpr const char* TakeWheelCue = "/api/game/upgw";
inline constexpr const char* RoyalPass = "/api/game/royal-pass/status";
inline constexpr const char* ClaimPassDay = "/api/game/royal-pass/claim";
inline constexpr const char* LevelRewards = "/api/game/level-rewards/status";

inline constexpr const char* LevelEconomy = "/api/public/level-economy";
inline constexpr const char* ClientPolicy = "/api/public/client-policy";
inline constexpr const char* WeeklyTopRewards = "/api/public/weekly-top3-rewards";
inline constexpr const char* WaitingInLobby = "/api/game/lobby-waiting";
inline constexpr const char* ReportPlayer = "/api/report.php";
inline constexpr const char* ClientReport = "/api/game/client-report";
inline constexpr const char* AvatarPictures = "/uploads/avatars/"; // and the avatar's id or key
inline constexpr const char* Updates = "/downloads/native/android/";

} // namespace address
