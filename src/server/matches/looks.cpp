// What players show of themselves: kept with the account, and told to whoever sits opposite.
#include "server/matches/matches.h"

#include "engine/data/pieces.h"
#include "wire/facebook_id.h"
#include "wire/packet.h"

#include <algorithm>

namespace server {

// Whoever moves a slider tells many pictures, and a changed phone could let the other one's table flicker. The first
// change is shown at once, and each second the last that came.
void Matches::ShowOpponent(const std::string& userId, PoolOnlinePacket packet)
{
    const Live* of = LiveOf(userId);
    if (!of) return;
    const std::pair which(userId, packet.type);
    const auto [next, isFirst] = nextLooks.try_emplace(which);
    if (!isFirst) {
        next->second = std::make_shared<const PoolOnlinePacket>(std::move(packet));
        return;
    }
    clock.In(1, [this, which] {
        const auto told = nextLooks.extract(which);
        if (!told.empty() && told.mapped()) ShowOpponent(which.first, *told.mapped());
    });
    packet.matchId = packet.match_id = of->match.id;
    packet.fromSeat = of->match.SeatOf(userId);
    sessions.Send(of->match.seats[size_t(1 - packet.fromSeat)].userId, std::move(packet));
}

void Matches::ChangeCue(const std::string& userId, const PoolOnlinePacket& packet)
{
    const Product* cue = catalog.Find(packet.cueId);
    bool owned = false;
    accounts.Change(userId, [&](Account& account) {
        owned = cue && Owns(account.ownedCues, packet.cueId);
        if (!owned) return;
        account.selectedCue = packet.cueId;
        account.cueResource = OneLine(packet.cueResource);
    });
    if (!owned) return;
    PoolOnlinePacket change;
    change.type = message::OpponentsCue;
    change.productID = change.cueId = packet.cueId;
    change.cueResource = OneLine(packet.cueResource);
    change.cuePower = cue->power;
    change.cueSpin = cue->spin;
    change.cueAim = cue->aim;
    ShowOpponent(userId, std::move(change));
}

void Matches::ShowCues(const std::string& userId)
{
    const auto account = IsPlaying(userId) ? accounts.Find(userId) : std::nullopt;
    if (!account) return;
    PoolOnlinePacket change;
    change.type = message::OpponentsOwnedCues;
    change.opponentCueIdsCsv = engine::Join(account->ownedCues, ',');
    ShowOpponent(userId, std::move(change));
}

void Matches::ChangePrint(const std::string& userId, const PoolOnlinePacket& packet)
{
    bool owned = packet.tablePrintId.empty();
    accounts.Change(userId, [&](Account& account) {
        owned = owned || Owns(account.ownedPrints, packet.tablePrintId);
        if (owned) account.selectedPrint = packet.tablePrintId;
    });
    if (!owned) return;
    PoolOnlinePacket change;
    change.type = message::OpponentsPrint;
    change.tablePrintId = packet.tablePrintId;
    ShowOpponent(userId, std::move(change));
}

void Matches::ChangeAvatar(const std::string& userId, const PoolOnlinePacket& packet)
{
    std::optional<std::string> avatar;
    const Account account = accounts.Change(userId, [&](Account& a) {
        avatar = accounts.KeepAvatar(userId, packet.avatarPayload);
        if (!avatar) return;
        a.avatarType = OneLine(packet.avatarType);
        a.avatarBase = OneLine(packet.avatarBase);
    });
    if (!avatar) return;
    PoolOnlinePacket change;
    change.type = message::OpponentsAvatar;
    change.opponentAvatarType = account.avatarType;
    change.opponentAvatarBase = account.avatarBase;
    change.opponentAvatarPayload = *avatar;
    ShowOpponent(userId, std::move(change));
}

void Matches::ChangeFacebookId(const std::string& userId, const PoolOnlinePacket& packet)
{
    const std::string& id = packet.profile.facebookId; // empty clears it
    if (!id.empty() && !IsFacebookId(id)) return;
    const Account account = accounts.Change(userId, [&](Account& a) { a.profile.facebookId = id; });
    PoolOnlinePacket change;
    change.type = message::OpponentsProfile;
    change.opponent = account.profile;
    ShowOpponent(userId, std::move(change));
}

} // namespace server
