// Gifts, wheels and reels with answers that get lost: the player is paid once, pays once, and reads what he got, in the
// window or, when he has closed it, at the screen's edge. A new one gets a row in `Rewards`.
#include "engine/data/text.h"
#include "game/two_devices.h"
#include "rewards/daily_spin.h"
#include "rewards/free_coins.h"
#include "rewards/golden_wheel/wheel_page.h"
#include "rewards/reward_words.h"
#include "rewards/royal_pass/overlay.h"
#include "rewards/slots/reels.h"
#include "rewards/slots/slot_page.h"
#include "wire/addresses.h"
#include "wire/errand.h"
#include "wire/golden_wheel.h"
#include "wire/royal_pass.h"
#include "wire/slots.h"

#include <algorithm>

namespace {

// What an answer of the server is worth, and how its window tells it.
struct Outcome {
    int64_t coins = 0, gold = 0;
    std::string shown, news;
};

struct Reward {
    const char *path, *json;
    void (*open)();
    const char *window, *key, *text;
    Outcome (*read)(const std::string& answer);
    const char* refusal; // when another device was faster; none: both are done
};

template <class Record>
Record As(const std::string& answer)
{
    return engine::FromJson<Record>(answer).record.value_or(Record{});
}

Outcome OfFreeCoins(const std::string& answer)
{
    const int64_t coins = As<FreeCoinsRecord>(answer).amount;
    return {coins, 0, Received(coins), Received(coins)};
}

Outcome OfDailySpin(const std::string& answer)
{
    const SpinPrize prize = As<DailySpinRecord>(answer).reward.value_or(SpinPrize{});
    const std::string amount = engine::Grouped(prize.amount);
    if (prize.kind == "gold") return {0, prize.amount, "You won " + amount + " Gold", Received(prize.amount, GoldSign)};
    return {prize.amount, 0, "You won " + amount + " Coins", Received(prize.amount)};
}

Outcome OfWheel(const std::string& answer)
{
    const WheelPrize& prize = WheelPrizes[size_t(As<SGWWheelState>(answer).index)];
    const std::string name = prize.name, shown = engine::ToUpper(name.substr(name.find(' ') + 1));
    switch (prize.kind) {
    case WheelPrize::Coins:
        return {prize.amount, -20, shown, Received(prize.amount)};
    case WheelPrize::Gold:
        return {0, prize.amount - 20, shown, Received(prize.amount, GoldSign)};
    case WheelPrize::Gems:
        break;
    }
    return {0, -20, shown, Received(prize.amount, GemSign)};
}

Outcome OfSlots(const std::string& answer)
{
    const auto spin = As<ServerSpinAnswer>(answer);
    return {spin.payout - spin.bet, 0, engine::Grouped(spin.payout), spin.payout > 0 ? Received(spin.payout) : ""};
}

Outcome OfPass(const std::string&) { return {100, 0, "Reward for day 1 claimed", "Reward for day 1 claimed"}; }

const Reward Rewards[] = {
    {"/api/game/free-coins/claim", "{}",
     [] {
         const auto home = ui::CreateCanvas("HOME", ui::Canvas::Scaling::Pixels, {}, 1);
         ui::Build(&home->Owner(), {"STAGE", ui::Empty{}, ui::Fill{}})->Add<VRXFreeCoinsV1>(ui::Centre{0, 0, 80, 80});
     },
     "HOME", "VRX FREE COINS HOME BUTTON", "Words", OfFreeCoins, "Your next free coins are not ready yet."},
    {"/api/game/daily-spin/spin", "{}", [] { VRXDailySpinControllerV1::Open(); }, "DAILY SPIN - ORIGINAL TOUR HD",
     "Free Daily Spin", "Daily Spin server status", OfDailySpin, "You won "},
    {"/api/game/gwspin", "{}", SGWGoldenWheelPage::Open, "GOLDEN WHEEL PAGE", "Spin", "Win Amount", OfWheel, nullptr},
    {"/api/game/slotsSpinV2", R"({"bet":10,"game":"slots","requestId":"other"})",
     [] { SGWSlotPage::Open(SGWSlotVariantV1::Standard); }, "SLOTS PAGE - Standard", "Original Tour Spin",
     "Prize Value", OfSlots, nullptr},
    {"/api/game/royal-pass/claim", R"({"day":1})", [] { RoyalPassOverlay::Open(); }, "ROYAL PASS OVERLAY V1", "COLLECT",
     "TOAST", OfPass, "Reward for day 1 claimed"},
};

class RewardTrouble : public TwoDevices {
protected:
    void SetUp() override
    {
        TwoDevices::SetUp();
        server.Do("missions rich Ann");
        settled = Errands::AnySettled.Subscribe(&listener, [this](const Errands::Settled& errand) {
            if (errand.path == path) answers.push_back(errand.answer.body);
        });
    }

    bool Shows(const Reward& reward, const std::string& words)
    {
        return Until([&] { return TextOf(reward.text).find(words) != std::string::npos; });
    }
    bool CanPress(const Reward& reward)
    {
        const auto key = engine::FindObject(reward.key);
        return key && key->IsActiveInHierarchy() && key->Get<ui::Button>()->interactable;
    }
    // Until the window knows what there is, and asks the server.
    void PressKey(const Reward& reward)
    {
        path = reward.path;
        answers.clear();
        ASSERT_TRUE(Until([&] {
            if (CanPress(reward)) engine::FindObject(reward.key)->Get<ui::Button>()->Click();
            return Errands::IsUnderWay(path) || !answers.empty();
        }));
    }

    // Each in turn, with the window open. It is done once, unless another device does the same.
    void ForEach(const std::function<void(const Reward&)>& carryOut)
    {
        for (const Reward& reward : Rewards) {
            SCOPED_TRACE(reward.path);
            const auto [coins, gold] = Booked();
            reward.open();
            engine->Step(60);
            carryOut(reward);
            ASSERT_EQ(answers.size(), 1u);
            const Outcome won = reward.read(answers[0]);
            EXPECT_TRUE(Until([&] { return Booked() == Balances(coins + won.coins, gold + won.gold); }))
                << "at the server";
            EXPECT_TRUE(Until([&] { return Shown() == Booked(); })) << "on the device";
            Close(reward);
        }
    }
    void Close(const Reward& reward)
    {
        if (const auto window = engine::FindObject(reward.window)) engine::Destroy(window);
        engine->Step(2);
    }

    std::string path;
    std::vector<std::string> answers;
    engine::Managed listener;
    engine::Subscription settled;
};

} // namespace

TEST_F(RewardTrouble, ALostAnswerComesLateAndIsShown)
{
    ForEach([&](const Reward& reward) {
        server.Do("lose 3");
        PressKey(reward);
        ASSERT_TRUE(Until([&] { return !answers.empty(); }));
        EXPECT_TRUE(Shows(reward, reward.read(answers[0]).shown)) << TextOf(reward.text);
    });
}

TEST_F(RewardTrouble, ASilentServerLocksNothingAndASecondPressJoinsTheFirst)
{
    ForEach([&](const Reward& reward) {
        server.Do("lose 1000");
        PressKey(reward);
        EXPECT_TRUE(Until([&] { return CanPress(reward); }));
        engine::FindObject(reward.key)->Get<ui::Button>()->Click();
        server.Do("lose 0");
        ASSERT_TRUE(Until([&] { return !answers.empty(); }));
        EXPECT_TRUE(Shows(reward, reward.read(answers[0]).shown)) << TextOf(reward.text);
    });
}

TEST_F(RewardTrouble, WhoeverHasClosedTheWindowReadsItAtTheEdge)
{
    ForEach([&](const Reward& reward) {
        server.Do("lose 1");
        PressKey(reward);
        Close(reward);
        ASSERT_TRUE(Until([&] { return !answers.empty(); }));
        const std::string news = reward.read(answers[0]).news;
        EXPECT_TRUE(Until([&] { return News() == news || news.empty(); })) << News();
    });
}

TEST_F(RewardTrouble, TheDailyWheelStandsAtItsPrizeAlsoForWhoeverClosedItWhileItTurned)
{
    const Reward& wheel = *std::ranges::find(Rewards, std::string("/api/game/daily-spin/spin"), &Reward::path);
    wheel.open();
    PressKey(wheel);
    ASSERT_TRUE(Until([&] { return !answers.empty(); }));
    Close(wheel);
    wheel.open();
    ASSERT_TRUE(Shows(wheel, wheel.read(answers[0]).shown)) << TextOf(wheel.text);
    const auto height = [](int sector) {
        return engine::FindObject("Server reward sector " + std::to_string(sector))->transform.Position().y;
    };
    const int prize = As<DailySpinRecord>(answers[0]).reward.value_or(SpinPrize{}).index;
    for (int sector = 0; sector < 36; ++sector) EXPECT_LE(height(prize), height(sector) + 0.001f) << sector;
}

// The server would pay some time later, and say nothing.
TEST_F(RewardTrouble, WhoeverLeavesWhileTheGoldenWheelTurnsIsPaidAndToldAtOnce)
{
    const Reward& wheel = *std::ranges::find(Rewards, std::string("/api/game/gwspin"), &Reward::path);
    for (const bool leavesHome : {false, true}) {
        const auto [coins, gold] = Booked();
        wheel.open();
        engine->Step(60);
        PressKey(wheel);
        ASSERT_TRUE(Until([&] { return !answers.empty(); }));
        engine->Step(30);
        leavesHome ? Close(wheel) : engine::Input::Feed(engine::Key::Escape);
        const Outcome won = wheel.read(answers[0]);
        EXPECT_TRUE(Until([&] { return News() == won.news; })) << News();
        EXPECT_EQ(Booked(), Balances(coins + won.coins, gold + won.gold));
        EXPECT_TRUE(Until([] { return News().empty(); }));
    }
}

TEST_F(RewardTrouble, WhoeverHasLeftTheSlotsReadsWhatHisBetBrought)
{
    const Reward& slots = *std::ranges::find(Rewards, std::string("/api/game/slotsSpinV2"), &Reward::path);
    slots.open();
    const auto symbols = [reels = engine::FindFirst<SlotReels>()] {
        std::vector<engine::Ref<engine::Sprite>> all;
        for (int place = 0; place < SlotReels::Reels * SlotReels::Rows; ++place)
            all.push_back(reels->Cell(place)->sprite);
        return all;
    };
    const auto shown = symbols();
    server.Do("lose 1");
    PressKey(slots);
    EXPECT_EQ(symbols(), shown) << "they have not turned yet";
    engine::FindObject("Original Tour Back")->Get<ui::Button>()->Click();
    ASSERT_TRUE(Until([&] { return !answers.empty(); }));
    const auto spin = As<ServerSpinAnswer>(answers[0]);
    const std::string news = spin.payout > 0 ? Received(spin.payout) : LostBet(spin.bet);
    EXPECT_TRUE(Until([&] { return News() == news; })) << News();
}

// The reels have shown it already.
TEST_F(RewardTrouble, AWinThatIsPaidLateIsToldWhereverHeIs)
{
    const Reward& slots = *std::ranges::find(Rewards, std::string("/api/game/slotsSpinV2"), &Reward::path);
    slots.open();
    int64_t won = 0;
    while (won == 0) {
        PressKey(slots);
        ASSERT_TRUE(Until([&] { return !answers.empty(); }));
        won = As<ServerSpinAnswer>(answers[0]).payout;
    }
    server.Do("lose 100");
    EXPECT_TRUE(Until([] { return TextOf("Trouble") == Errands::StillAsking; })) << TextOf("Trouble");
    engine::FindObject("Original Tour Back")->Get<ui::Button>()->Click();
    server.Do("lose 0");
    EXPECT_TRUE(Until([&] { return News() == Received(won); })) << News();
}

TEST_F(RewardTrouble, AnotherDeviceMayHaveBeenFaster)
{
    for (const Reward& reward : Rewards) {
        if (!reward.refusal) continue;
        SCOPED_TRACE(reward.path);
        reward.open();
        engine->Step(60);
        other.Post(reward.path, BesideEachOther(R"({"requestId":"other"})", reward.json));
        const auto booked = Booked();
        PressKey(reward);
        EXPECT_TRUE(Shows(reward, reward.refusal)) << TextOf(reward.text);
        EXPECT_EQ(Booked(), booked);
        EXPECT_EQ(Shown(), booked);
        Close(reward);
    }
}

// She was called away, and another plays on her device before the answer comes.
TEST_F(RewardTrouble, AnotherAccountNeitherGetsNorHearsIt)
{
    for (const Reward& reward : Rewards) {
        SCOPED_TRACE(reward.path);
        reward.open();
        engine->Step(60);
        const auto before = Booked();
        server.Do("lose 100");
        PressKey(reward);
        EXPECT_TRUE(Until([&] { return Booked() != before; }));
        Close(reward);
        SignOut();
        server.Do("lose 0");
        SignInAs("Ben");
        EXPECT_EQ(Shown(), Balances(1000, 100));
        SignOut();
        player = "rich Ann";
        SignIn();
        PoolOnlineRuntime::Ensure()->account.SyncAuthenticatedAccountV74([](bool, const std::string&) {});
        ASSERT_TRUE(Until([&] { return !answers.empty(); })); // while all loads: news don't stand for long
        const std::string news = reward.read(answers[0]).news;
        EXPECT_TRUE(Until([&] { return News() == news || news.empty(); })) << News();
        Connect();
        for (const auto path : {address::ClaimWheelPrizes, address::ClaimSlotWin}) // what was won changes the balance
            EXPECT_TRUE(Until([&] { return !Errands::IsUnderWay(path); }));
    }
}

// The account's other device has spent what this one still counts on, and has taken its link.
TEST_F(RewardTrouble, WhoHasTooLittleReadsSoAndSeesWhatHeHas)
{
    SignInAs("Ben");
    SocketPlayer elsewhere(server);
    elsewhere.Enter("Ben");
    SGWSlotPage::Open(SGWSlotVariantV1::Standard);
    engine->Step(60);
    elsewhere.Post("/api/game/slotsSpinV2", engine::ToJson(SlotSpinRequest{1000, "slots", "all"}));
    engine::FindObject("Original Tour Spin")->Get<ui::Button>()->Click();
    EXPECT_TRUE(Until([] { return TextOf("Trouble") == "NOT ENOUGH COINS"; })) << TextOf("Trouble");
    EXPECT_EQ(PoolCurrency64::GetCoins(), 0);
}
