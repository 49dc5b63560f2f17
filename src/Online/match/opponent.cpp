#include "Online/match/opponent.h"

#include "app/pref_keys.h"
#include "app/prefs.h"
#include "avatars/avatar_packet.h"
#include "engine/data/text.h"
#include "profile/facebook_dialog.h"
#include "shop/shop_catalog.h"

#include <algorithm>
#include <sstream>

OnlineOpponent OnlineOpponent::From(const PoolOnlinePacket& found)
{
    OnlineOpponent opponent;
    opponent.isBot = found.isBot == 1;
    opponent.skillPercent = found.hasBotSkillPctV1 ? std::clamp(found.botSkillPctV1, 0, 100) : -1;
    opponent.level = std::clamp(found.opponentAccountLevel, 1, 100);
    opponent.name = engine::IsBlank(found.opponentName) ? "Online Player" : found.opponentName;
    opponent.tablePrintId = found.tablePrintId;
    opponent.id = found.opponentId;
    opponent.country = found.opponentCountry;
    opponent.facebookId = PoolFacebookProfileLinkV1::Valid(found.opponentFacebookId).value_or("");
    opponent.winnerPoints = found.opponentWinner;
    opponent.matchesWon = found.opponentMatchesWon;
    opponent.matchesLost = found.opponentMatchesLost;
    opponent.bestScore = found.opponentBestScore;
    opponent.TakeCue(found);
    return opponent;
}

void OnlineOpponent::TakeCue(const PoolOnlinePacket& packet)
{
    cueId = VantrelGlobalShopCatalog::ResolveCueId(packet.cueId);
    if (cueId.empty()) cueId = VantrelGlobalCueDatabase::StarterCue;
    if (!packet.opponentCueIdsCsv.empty()) ownedCues.clear();
    std::istringstream sent(packet.opponentCueIdsCsv);
    const auto add = [this](const std::string& id) {
        if (VantrelGlobalShopCatalog::FindCue(id) && std::ranges::find(ownedCues, id) == ownedCues.end())
            ownedCues.push_back(id);
    };
    for (std::string id; std::getline(sent, id, ',');) add(VantrelGlobalShopCatalog::ResolveCueId(id));
    add(cueId);
    const CueStats known = VantrelGlobalCueDatabase::GetOrDefault(cueId);
    const auto rating = [](int sent, int otherwise) { return sent < 0 ? otherwise : std::min(sent, 8); };
    cue = {rating(packet.cuePower, known.power), rating(packet.cueSpin, known.spin), rating(packet.cueAim, known.aim)};
}

void OnlineOpponent::Remember() const
{
    VRXPrefsV1::SetString(prefs::OpponentName, name);
    VRXPrefsV1::SetInt(prefs::OpponentLevel, level);
    VRXPrefsV1::SetString(prefs::OnlineOpponentId, id);
    VRXPrefsV1::SetString(prefs::OnlineOpponentCountry, country);
}

bool OnlineOpponent::Hear(const PoolOnlinePacket& packet)
{
    if (packet.type == "changeStick")
        TakeCue(packet);
    else if (packet.type == "tablePrintChanged")
        tablePrintId = packet.tablePrintId;
    else if (packet.type == "opponentAvatar")
        PoolAvatarSyncBridge::SetOpponentPayload(packet.opponentAvatarPayload);
    else if (packet.type == "opponentFacebookProfileUpdate")
        facebookId = PoolFacebookProfileLinkV1::Valid(packet.opponentFacebookId).value_or("");
    else
        return false;
    return true;
}
