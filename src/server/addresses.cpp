#include "server/addresses.h"

#include "Online/wire/client_policy.h"
#include "Online/wire/level_economy.h"
#include "Online/wire/packet.h"

#include <algorithm>
#include <fstream>
#include <iterator>

namespace server {

namespace {

constexpr std::string_view UpdateChannel = "/downloads/native/android/";

struct ClaimBody {
    std::string requestId;
    RECORD(ClaimBody, requestId)
};

struct Refusal {
    bool ok = false;
    std::string error;
    RECORD(Refusal, ok, error)
};

Reply Refuse(int status, const char* error) { return {status, engine::ToJson(Refusal{false, error})}; }

template <class Record>
Reply Json(const Record& record)
{
    return {200, engine::ToJson(record)};
}

template <class Record>
Record Body(const Request& request)
{
    return engine::FromJson<Record>(request.body).record.value_or(Record{}); // what is missing will be refused
}

// A refusal is a record like any other, with its reason in it.
template <class Result>
Reply Settled(const Result& result)
{
    return {result.ok ? 200 : 409, engine::ToJson(result)};
}

std::string_view Operation(const Request& request)
{
    return std::string_view(request.path).substr(request.path.rfind('/') + 1);
}

} // namespace

const Addresses::Address Addresses::List[] = {
    {"POST", "/auth/native/google", false, &Addresses::Exchange},
    {"POST", "/auth/native/refresh", false, &Addresses::Refresh},
    {"POST", "/auth/native/logout", false, &Addresses::Logout},
    {"POST", "/ws-ticket", true, &Addresses::Ticket},
    {"POST", "/api/ws-ticket", true, &Addresses::Ticket},
    {"GET", "/api/public/level-economy", false, &Addresses::LevelEconomy},
    {"GET", "/api/public/client-policy", false, &Addresses::Policy},
    {"GET", "/api/game/lobby-waiting", false, &Addresses::LobbyWaiting},
    {"GET", "/api/game/free-coins/status", true, &Addresses::FreeCoins},
    {"POST", "/api/game/free-coins/claim", true, &Addresses::ClaimFreeCoins},
    {"GET", "/api/game/daily-spin/status", true, &Addresses::DailySpin},
    {"POST", "/api/game/daily-spin/spin", true, &Addresses::Spin},
    {"GET", "/api/game/game-buttons/slots", true, &Addresses::SlotRules},
    {"GET", "/api/game/game-buttons/slots_golden", true, &Addresses::SlotRules},
    {"GET", "/api/game/game-buttons/slots_super", true, &Addresses::SlotRules},
    {"POST", "/api/game/slotsSpinV2", true, &Addresses::SlotSpin},
    {"POST", "/api/game/slotsClaimV2", true, &Addresses::SlotClaim},
    {"POST", "/api/game/gwstate", true, &Addresses::WheelState},
    {"POST", "/api/game/gwspin", true, &Addresses::WheelSpin},
    {"POST", "/api/game/gwclaim", true, &Addresses::WheelClaim},
    {"POST", "/api/game/upgw", true, &Addresses::WheelCue},
    {"GET", "/api/game/royal-pass/status", true, &Addresses::PassStatus},
    {"POST", "/api/game/royal-pass/claim", true, &Addresses::PassClaim},
    {"POST", "/api/game/cues/purchase", true, &Addresses::Cue},
    {"POST", "/api/game/cues/sell", true, &Addresses::Cue},
    {"POST", "/api/game/cues/equip", true, &Addresses::Cue},
    {"GET", "/api/game/prints/inventory", true, &Addresses::Print},
    {"POST", "/api/game/prints/purchase", true, &Addresses::Print},
    {"POST", "/api/game/prints/sell", true, &Addresses::Print},
    {"POST", "/api/game/prints/equip", true, &Addresses::Print},
    {"POST", "/api/report.php", false, &Addresses::ReportPlayer},
    {"GET", "/api/game/avatars/inventory", true, &Addresses::Avatars},
    {"POST", "/api/game/avatars/purchase", true, &Addresses::Avatars},
    {"POST", "/api/game/avatars/equip", true, &Addresses::Avatars},
    {"POST", "/api/game/celebrations/purchase", true, &Addresses::Celebration},
    {"POST", "/api/game/celebrations/use", true, &Addresses::Celebration},
    {"GET", "/api/public/weekly-top3-rewards", false, &Addresses::WeeklyRewards},
    {"POST", "/api/game/client-report", false, &Addresses::ReportDevice},
    {"GET", "/", false, &Addresses::Front},
};

Reply Addresses::Answer(const Request& request)
{
    for (const Address& address : List) {
        if (request.method != address.method || request.path != address.path) continue;
        const auto identity = address.signedIn ? signIns.Check(request.idToken) : Identity{};
        if (!identity) return Refuse(401, "invalid_game_token");
        return (this->*address.call)(request, *identity);
    }
    if (request.method == "GET" && request.path.ends_with(".png")) return Picture(request.path);
    if (request.method == "GET" && request.path.starts_with(UpdateChannel)) return Update(request.path);
    return Refuse(404, "unavailable");
}

Reply Addresses::Exchange(const Request& request, const Identity&)
{
    const auto response = signIns.Exchange(Body<ExchangeBody>(request));
    return response ? Json(*response) : Refuse(401, "invalid_game_token");
}

Reply Addresses::Refresh(const Request& request, const Identity&)
{
    const auto response = signIns.Refresh(Body<RefreshBody>(request));
    return response ? Json(*response) : Refuse(401, "invalid_game_token");
}

Reply Addresses::Logout(const Request& request, const Identity&)
{
    signIns.End(Body<RefreshBody>(request));
    return {200, "{\"ok\":true}"};
}

Reply Addresses::Ticket(const Request&, const Identity& identity)
{
    return Json(WsTicketResponseV85{.ok = true, .ticket = signIns.NewTicket(identity), .expiresInMs = 30000});
}

Reply Addresses::LevelEconomy(const Request&, const Identity&) { return Json(economy.All()); }

Reply Addresses::Policy(const Request&, const Identity&)
{
    return Json(ClientPolicy{.ok = true, .enabled = !allowedBuild.empty(), .allowedBuilds = {.android = allowedBuild}});
}

Reply Addresses::LobbyWaiting(const Request&, const Identity&)
{
    std::string levels;
    for (const auto& [level, players] : queue.WaitingByLevel())
        levels += (levels.empty() ? "\"" : ",\"") + std::to_string(level) + "\":" + std::to_string(players);
    return {200, "{\"serverTime\":" + std::to_string(clock.Now()) + ",\"levels\":{" + levels + "}}"};
}

Reply Addresses::FreeCoins(const Request&, const Identity& identity) { return Json(claims.FreeCoins(identity.userId)); }

Reply Addresses::ClaimFreeCoins(const Request& request, const Identity& identity)
{
    return Json(claims.ClaimFreeCoins(identity.userId, Body<ClaimBody>(request).requestId));
}

Reply Addresses::DailySpin(const Request&, const Identity& identity) { return Json(claims.DailySpin(identity.userId)); }

Reply Addresses::Spin(const Request& request, const Identity& identity)
{
    return Json(claims.Spin(identity.userId, Body<ClaimBody>(request).requestId));
}

Reply Addresses::SlotRules(const Request& request, const Identity&) { return Json(slots.Rules(Operation(request))); }

Reply Addresses::SlotSpin(const Request& request, const Identity& identity)
{
    return Settled(slots.Spin(identity.userId, Body<SlotSpinRequest>(request)));
}

Reply Addresses::SlotClaim(const Request& request, const Identity& identity)
{
    return Settled(slots.Claim(identity.userId, Body<SlotClaimRequest>(request).spinId));
}

Reply Addresses::WheelState(const Request&, const Identity& identity) { return Json(wheel.State(identity.userId)); }

Reply Addresses::WheelSpin(const Request&, const Identity& identity) { return Settled(wheel.Spin(identity.userId)); }

Reply Addresses::WheelClaim(const Request&, const Identity& identity)
{
    wheel.Claim(identity.userId);
    return {200, "{\"ok\":true}"};
}

Reply Addresses::WheelCue(const Request&, const Identity& identity) { return Json(wheel.TakeCue(identity.userId)); }

Reply Addresses::PassStatus(const Request&, const Identity& identity) { return Json(pass.Status(identity.userId)); }

Reply Addresses::PassClaim(const Request& request, const Identity& identity)
{
    return Settled(pass.Claim(identity.userId, Body<RoyalPassClaimRequest>(request).day));
}

Reply Addresses::Cue(const Request& request, const Identity& identity)
{
    return Settled(sales.Cue(identity.userId, Operation(request), Body<CueRequest>(request).cueId));
}

Reply Addresses::Print(const Request& request, const Identity& identity)
{
    return Settled(sales.Print(identity.userId, Operation(request), Body<PrintRequest>(request).printId));
}

Reply Addresses::ReportPlayer(const Request& request, const Identity&)
{
    return playerReports.Take(Body<ReportPostDataV134>(request));
}

Reply Addresses::Avatars(const Request& request, const Identity& identity)
{
    const std::string_view operation = Operation(request);
    const auto ids = operation == "equip" ? std::vector{Body<AvatarRequest>(request).avatarId}
                                          : Body<AvatarPurchaseRequest>(request).avatarIds;
    return Settled(sales.Avatars(identity.userId, operation, ids));
}

Reply Addresses::Celebration(const Request& request, const Identity& identity)
{
    return Settled(
        sales.Celebration(identity.userId, Operation(request), Body<CelebrationRequest>(request).celebrationId));
}

Reply Addresses::WeeklyRewards(const Request&, const Identity&) { return Json(rankings.WeeklyRewards()); }

// Phones tell what went wrong on them, a line each. Anybody may write here, so there is an end to it.
Reply Addresses::ReportDevice(const Request& request, const Identity&)
{
    constexpr size_t LongestReport = 16 << 10;
    constexpr std::streamoff LongestFile = 4 << 20;
    if (request.body.size() > LongestReport) return Refuse(413, "too_long");
    std::string line = request.body;
    std::replace_if(
        line.begin(), line.end(), [](char c) { return static_cast<unsigned char>(c) < ' '; }, ' ');
    std::ofstream file(deviceReports, std::ios::app | std::ios::ate);
    if (file.tellp() < LongestFile) file << line << '\n';
    return {200, "{\"ok\":true}"};
}

Reply Addresses::Front(const Request&, const Identity&)
{
    return {200, "<!doctype html><title>Vantrel</title><p>The game server is running.</p>\n", "text/html"};
}

// The computer opponents' faces, and the pictures that players put on their cloth.
Reply Addresses::Picture(const std::string& path) const
{
    static constexpr struct {
        std::string_view before, after, folder;
    } Shelves[] = {{"/uploads/avatars/", "/main.png", "/server/faces/"}, {"/art/prints/", ".png", "/server/prints/"}};
    for (const auto& [before, after, folder] : Shelves) {
        if (!path.starts_with(before) || !path.ends_with(after) || path.size() <= before.size() + after.size())
            continue;
        const std::string id = path.substr(before.size(), path.size() - before.size() - after.size());
        for (const char c : id)
            if (!std::isalnum(static_cast<unsigned char>(c)) && c != '_') return Refuse(404, "unavailable");
        std::ifstream file(assets + std::string(folder) + id + ".png", std::ios::binary);
        if (file) return {200, std::string(std::istreambuf_iterator<char>(file), {}), "image/png", true};
    }
    return Refuse(404, "unavailable");
}

// New versions of the game's package. Whoever publishes one puts its signed manifest and its pieces into that folder.
Reply Addresses::Update(const std::string& path) const
{
    constexpr std::string_view Blobs = "blobs/", Packed = ".gz", HexDigits = "0123456789abcdef";
    constexpr size_t HashEnd = Blobs.size() + 64;
    const std::string name = path.substr(UpdateChannel.size());
    const bool isPiece = name.starts_with(Blobs) && name.find_first_not_of(HexDigits, Blobs.size()) == HashEnd &&
                         name.substr(HashEnd) == Packed;
    if (!isPiece && name != "channels/stable.json") return Refuse(404, "unavailable");
    std::ifstream file(updates + "/" + name, std::ios::binary);
    if (!file) return Refuse(404, "unavailable");
    return {200, std::string(std::istreambuf_iterator<char>(file), {}), "application/octet-stream", isPiece};
}

} // namespace server
