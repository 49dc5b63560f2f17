#include "rewards/slots/slot_spins.h"

#include "device/account_session.h"
#include "device/game_api.h"
#include "device/pref_keys.h"
#include "device/prefs.h"
#include "device/transaction_ledger.h"
#include "device/wallet.h"
#include "engine/core/per_run.h"
#include "engine/core/routine.h"
#include "engine/data/digest.h"
#include "engine/data/log.h"
#include "engine/data/pieces.h"
#include "engine/storage/preferences.h"
#include "rewards/reward_codec.h"

#include <memory>
#include <set>

namespace {

constexpr int ClaimAttempts = 3;
std::set<std::string> underWay; // what this run of the game sees to
int claiming = 0;               // of them, those that nobody has seen turn
const engine::PerRun run(underWay, claiming);

// Spins of this account that are not settled, one after the other with a blank behind each.
std::string OpenKey() { return prefs::OpenSlotSpins + VantrelSocialAuthRuntime::Current().userId; }

void Remember(const std::string& id)
{
    VRXPrefsV1::SetString(OpenKey(), engine::Preferences::GetString(OpenKey()) + id + " ");
    VRXPrefsV1::Flush();
}

void Forget(const std::string& id)
{
    std::string open = engine::Preferences::GetString(OpenKey());
    if (const size_t at = open.find(id + " "); at != open.npos) open.erase(at, id.size() + 1);
    if (open.empty())
        VRXPrefsV1::DeleteKey(OpenKey());
    else
        VRXPrefsV1::SetString(OpenKey(), open);
    VRXPrefsV1::Save();
}

void SetBalance(const std::string& currency, int64_t balance)
{
    (currency == "GOLD" ? PoolCurrency64::SetGold : PoolCurrency64::SetCoins)(balance, true);
}

// One line among the player's transactions.
void WriteDown(const char* what, const std::string& game, int64_t amount)
{
    struct Name {
        const char *key, *name;
        bool isGold;
    };
    constexpr Name Names[] = {
        {"slots", "Slots", false}, {"slots_golden", "Golden Slots", true}, {"slots_super", "Super Slots", false}};
    for (const Name& known : Names)
        if (game == known.key && amount != 0)
            TransactionLedger::RecordTransaction(known.isGold ? GoldCurrency : CoinCurrency, amount,
                                                 std::string(what) + known.name);
}

// What the server said to a claim; none while nothing has come, or nothing that can be read.
struct ClaimReply {
    bool isHere = false;
    std::optional<ServerClaimAnswer> answer;
};

std::shared_ptr<ClaimReply> AskForWin(const std::string& spinId)
{
    auto reply = std::make_shared<ClaimReply>();
    GameApi::Ask(
        "POST", "/api/game/slotsClaimV2", engine::ToJson(SlotClaimRequest{spinId}),
        [reply](const GameApi::Answer& answer) {
            *reply = {true, engine::FromJson<ServerClaimAnswer>(answer.body).record};
        },
        [reply] { reply->isHere = true; });
    return reply;
}

engine::Routine ClaimWin(ServerSpinAnswer spin, std::function<void(const ServerClaimAnswer*)> done)
{
    const engine::OnExit over([id = spin.spinId] { underWay.erase(id); });
    for (int attempt = 0; attempt < ClaimAttempts; ++attempt) {
        co_await engine::Seconds(float(attempt));
        const auto reply = AskForWin(spin.spinId);
        co_await engine::Until([&] { return reply->isHere; });
        const auto& claim = reply->answer;
        if (!claim || !claim->ok || claim->spinId != spin.spinId || claim->payout != spin.payout || claim->balance < 0)
            continue;
        SetBalance(spin.currency, claim->balance);
        WriteDown("Win in ", spin.game, claim->payout);
        Forget(spin.spinId);
        if (done) done(&*claim);
        co_return;
    }
    engine::LogWarning("SGW SLOTS: prize awaiting server synchronization");
    if (done) done(nullptr);
}

engine::Routine ClaimUnseen(std::string id)
{
    ++claiming;
    const engine::OnExit over([id] {
        underWay.erase(id);
        --claiming;
    });
    const std::string account = OpenKey();
    const auto reply = AskForWin(id);
    co_await engine::Until([&] { return reply->isHere; });
    if (!reply->answer || OpenKey() != account) co_return; // later, then
    if (reply->answer->ok && reply->answer->balance >= 0) {
        SetBalance(reply->answer->currency, reply->answer->balance);
        WriteDown("Win in ", reply->answer->game, reply->answer->payout);
    }
    Forget(id); // also when the server knows nothing of it: then it took no bet either
}

std::vector<std::string> Forgotten()
{
    std::vector<std::string> ids = engine::Split(engine::Preferences::GetString(OpenKey()), ' ');
    std::erase_if(ids, [](const std::string& id) { return id.empty() || underWay.contains(id); });
    return ids;
}

void Send(const SlotSpinRequest& request, const std::function<void(const ServerSpinAnswer*)>& done)
{
    const std::string& id = request.requestId;
    Remember(id);
    underWay.insert(id);
    GameApi::Ask(
        "POST", "/api/game/slotsSpinV2", engine::ToJson(request),
        [request, id, done](const GameApi::Answer& reply) {
            const auto answer = engine::FromJson<ServerSpinAnswer>(reply.body);
            if (answer && answer->Answers(request)) {
                SetBalance(answer->currency, answer->balance);
                WriteDown("Bet in ", answer->game, -answer->bet);
                return done(&*answer);
            }
            underWay.erase(id);
            if (answer && !answer->ok) Forget(id); // refused: no bet was taken
            done(nullptr);
        },
        [id, done] {
            underWay.erase(id);
            done(nullptr);
        });
}

// One whose answer got lost may have taken its bet, and won: that comes first, or the balance would be a riddle.
engine::Routine SendWhenSettled(SlotSpinRequest request, std::function<void(const ServerSpinAnswer*)> done)
{
    SlotSpins::ClaimForgotten();
    co_await engine::Until([] { return claiming == 0; });
    if (Forgotten().empty())
        Send(request, done);
    else
        done(nullptr);
}

} // namespace

void SlotSpins::FetchRules(const SlotGame& game, std::function<void(std::optional<RemoteSlotsConfig>)> done)
{
    GameApi::Ask(
        "GET", std::string("/api/game/game-buttons/") + game.key, "",
        [done](const GameApi::Answer& answer) {
            const auto told = engine::FromJson<RemoteSlotsAnswer>(SGWCodec::DecodeOrRaw(answer.body).value_or(""));
            if (!told && answer.isSuccess)
                engine::LogWarning("SGW SLOTS: bad dashboard settings: " + told.error.message);
            const bool isSound = told && told->config && told->config->IsSound();
            if (!isSound) engine::LogWarning("SGW SLOTS: dashboard settings not loaded, using the last known ones");
            done(isSound ? told->config : std::nullopt);
        },
        [done] { done({}); });
}

void SlotSpins::Spin(const SlotGame& game, int64_t bet, std::function<void(const ServerSpinAnswer*)> done)
{
    const SlotSpinRequest request{bet, game.key, engine::NewGuid()};
    if (Forgotten().empty())
        Send(request, done);
    else
        engine::Routines::Start(SendWhenSettled(request, std::move(done)));
}

bool SlotSpins::IsAnyUnsettled() { return !Forgotten().empty(); }

void SlotSpins::Claim(const ServerSpinAnswer& spin, std::function<void(const ServerClaimAnswer*)> done)
{
    engine::Routines::Start(ClaimWin(spin, std::move(done)));
}

void SlotSpins::ClaimForgotten()
{
    for (const std::string& id : Forgotten()) {
        underWay.insert(id);
        engine::Routines::Start(ClaimUnseen(id));
    }
}
