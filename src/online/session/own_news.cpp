#include "online/session/own_news.h"

#include "avatars/avatar_packet.h"
#include "device/card_stats.h"
#include "device/facebook_link.h"
#include "device/own_profile.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/untold.h"
#include "engine/core/time.h"
#include "engine/data/json_document.h"
#include "engine/data/log.h"
#include "engine/storage/preferences.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "online/session/account_sync.h"
#include "online/session/connection.h"
#include "shop/cue_database.h"
#include "shop/cue_inventory.h"
#include "shop/print_inventory.h"
#include "wire/packet.h"

using engine::Preferences;
using engine::Time;
using Cues = VantrelGlobalCueInventory;

namespace {

constexpr double AvatarLookSeconds = 0.5;

std::string AvatarSignature()
{
    const size_t photo = VRXAvatarPlusData::LocalPhotoBase64().size(); // the account's comes from the web, later
    return std::to_string(VRXAvatarPlusData::Revision()) + "|" + std::to_string(photo) + "|" +
           PoolPlayerCardStatsV1::LiveSignature();
}

void AddOwnAvatar(PoolOnlinePacket& packet)
{
    packet.avatarType = Preferences::GetString(prefs::AvatarType, "CARTOON");
    packet.avatarBase = Preferences::GetString(prefs::AvatarBase, "avatar_darkPrince");
    packet.avatarPayload = PoolAvatarSyncBridge::BuildLocalPayload();
}

void AddOwnCue(PoolOnlinePacket& packet)
{
    packet.cueId = packet.cueResource = Cues::SelectedCue();
    const CueStats cue = VantrelGlobalCueDatabase::GetOrDefault(packet.cueId);
    packet.cuePower = cue.power;
    packet.cueSpin = cue.spin;
    packet.cueAim = cue.aim;
}

bool IsToBeTold(const char* preference) { return Untold::Has(preference) && !Untold::IsUnderWay(preference); }

} // namespace

OwnNews::OwnNews(PoolOnlineRuntime& online) : online(online)
{
    cueEquipped = Cues::Equipped.Subscribe(&online, [this](const std::string&) { TellNewCue(); });
}

// On a new device the account's own choices hold, which aren't known here yet: so only what was chosen here is told.
void OwnNews::AddTo(PoolOnlinePacket& hello)
{
    toldAvatar = AvatarSignature();
    toldRevision = VRXAvatarPlusData::Revision();
    AddOwnAvatar(hello);
    hello.profile = OwnProfile::ReadUntold();
    // In a hello a server expects a number or nothing: `TellRest` tells that there is none any more.
    if (hello.profile.facebookId == PlayerProfile::TakenBack) hello.profile.facebookId.clear();
    if (IsToBeTold(prefs::SelectedCue)) AddOwnCue(hello);
    sent.clear(); // the welcome shows what has come of it
    toldProfile = hello.profile;
    toldCue = hello.cueId;
}

void OwnNews::HearWelcome(PoolOnlinePacket& welcome, const boost::json::object& text)
{
    PlayerProfile& ofAccount = welcome.profile;
    Untold::Compare(prefs::OwnFacebookId, ofAccount.facebookId);
    Untold::Compare(prefs::SelectedCue, welcome.selectedCueId);
    Untold::Compare(prefs::SelectedPrint, welcome.selectedPrintId);
    for (const engine::Field& field : PlayerProfile::RecordFields()) {
        std::string& known = *engine::FieldNamed<std::string>(ofAccount, field.name);
        if (!text.contains(field.name))
            engine::FieldNamed<std::string>(toldProfile, field.name)->clear();
        else if (known.empty())
            known = PlayerProfile::TakenBack;
    }
    OwnProfile::NoteTold(toldProfile);
    if (toldCue == Cues::SelectedCue()) Untold::Forget(prefs::SelectedCue);
}

void OwnNews::TellRest()
{
    if (!OwnProfile::ReadUntold().facebookId.empty()) SendFacebookProfileUpdateV1();
    if (IsToBeTold(prefs::SelectedCue)) TellNewCue();
    if (IsToBeTold(prefs::SelectedPrint) && online.account.IsAccountVerified())
        Tell(prefs::SelectedPrint, {.type = "tablePrintUpdate", .tablePrintId = PrintsOnDevice::Selected()});
}

void OwnNews::Tell(const char* preference, const PoolOnlinePacket& packet)
{
    if (!online.connection.Send(packet)) return;
    Untold::NoteSent(preference);
    VRXPrefsV1::Save();
    sent.push_back({preference, Preferences::GetString(preference), online.connection.SentCount()});
}

void OwnNews::HearAnswers()
{
    for (; !sent.empty() && sent.front().number <= online.connection.ArrivedCount(); sent.pop_front()) {
        const auto& [preference, text, number] = sent.front();
        if (text != Preferences::GetString(preference)) continue; // he has chosen anew since
        Untold::Forget(preference);
        VRXPrefsV1::Save();
    }
}

void OwnNews::SendFacebookProfileUpdateV1()
{
    if (!online.account.IsAccountVerified()) return; // the next hello tells it
    PoolOnlinePacket packet;
    packet.type = "facebookProfileUpdate";
    packet.profile.facebookId = PoolFacebookProfileLinkV1::GetOwnId();
    Tell(prefs::OwnFacebookId, packet);
}

// Opponents and lists show a new picture at once. What a match changes in the player's figures is told after it.
void OwnNews::TellNewAvatar()
{
    if (Time::Real() < nextAvatarLook || !online.account.IsAccountVerified()) return;
    nextAvatarLook = Time::Real() + AvatarLookSeconds;
    const std::string signature = AvatarSignature();
    if (signature == toldAvatar || (online.match.HasActiveMatch() && VRXAvatarPlusData::Revision() == toldRevision))
        return;
    toldAvatar = signature;
    toldRevision = VRXAvatarPlusData::Revision();
    PoolOnlinePacket packet;
    packet.type = "avatarUpdate";
    AddOwnAvatar(packet);
    online.connection.Send(packet);
    engine::LogInfo("V1119 LIVE AVATAR UPDATE SENT type=" + packet.avatarType);
}

void OwnNews::TellNewCue()
{
    if (!online.account.IsAccountVerified()) return; // the next hello tells it
    PoolOnlinePacket packet;
    packet.type = "cueUpdate";
    packet.matchId = online.match.matchId;
    AddOwnCue(packet);
    Tell(prefs::SelectedCue, packet);
}
