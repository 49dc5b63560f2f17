#include "profile/transactions_tab.h"

#include "device/transaction_ledger.h"
#include "engine/core/time.h"
#include "engine/data/clock.h"
#include "engine/data/text.h"
#include "engine/storage/assets.h"
#include "kit/button.h"
#include "online/match/online_match.h"
#include "online/online_runtime.h"
#include "online/session/connection.h"
#include "online/session/history_sync.h"

#include <algorithm>

using engine::Anchor;
using engine::Color;
using engine::Object;
using engine::Ref;

namespace {

constexpr float RefreshEvery = 0.75f, Margin = 4, Letters = 20;
constexpr Color Loss = Color::Hex(0xe0442f), Gain = Color::Hex(0x2cac32), Grey = Color::Hex(0x9a9a9a);
const std::string Art = "vantrelglobal/Texture2D/";

std::string Signed(int64_t amount) { return (amount >= 0 ? "+" : "") + engine::Grouped(amount); }
const Color& ColorOf(int64_t amount) { return amount < 0 ? Loss : Gain; }

void Write(ui::Text& text, const std::string& value, const Color& color)
{
    text.SetValue(value);
    text.color = color;
}

} // namespace

void TransactionsTab::Awake()
{
    const Ref<Object> content(&Owner());
    for (int i = 0; i < TransactionVisibleRowsV4; ++i) lines.push_back(BuildLine(i));
    empty = ui::Build(content, {"NO TRANSACTIONS", ui::Label{"No transactions yet.", 26, ui::Bold, Grey},
                                ui::Centre{0, 120, 600, 40}});
    navigation = ui::Build(content, {"TRANSACTIONS HISTORY NAVIGATION", ui::Empty{}, ui::Centre{502, 0, 50, 300}});
    const auto key = [&](const char* name, const char* sign, float y, int by) {
        return kit::AddKey(navigation, name, sign, {0, y, 50, 62}, 24, [this, by] { MoveTransactionHistoryV4(by); })
            ->Get<ui::Button>();
    };
    up = key("TRANSACTIONS HISTORY UP", "▲", 66, -TransactionStepV4);
    down = key("TRANSACTIONS HISTORY DOWN", "▼", -66, TransactionStepV4);
    position = ui::Build(navigation, {"TRANSACTIONS HISTORY POSITION",
                                      ui::Label{"", 18, ui::Bold, Color::Hex(0xebebeb)}, ui::Centre{0, 0, 60, 30}})
                   ->Get<ui::Text>();
    ledgerChanged = TransactionLedger::Changed.Subscribe([this] { nextRefresh = 0; });
}

TransactionsTab::Line TransactionsTab::BuildLine(int index)
{
    const float height = Pose().LocalRect().h, step = (height - 2 * Margin) / TransactionVisibleRowsV4;
    const float y = height / 2 - Margin - step * (float(index) + 0.5f);
    const auto root = ui::Build(Ref<Object>(&Owner()),
                                {"TX DONOR ROW " + std::to_string(index),
                                 ui::Box{Color::Hex(index % 2 ? 0x1c1e1e : 0x121414)}, ui::Centre{-28, y, 1000, step}});
    const auto text = [&](const char* name, float x, float width, Anchor anchor) {
        return ui::Build(root,
                         {name, ui::Label{"", Letters, ui::Bold, {}, anchor, {}, 12}, ui::Centre{x, 0, width, 30}})
            ->Get<ui::Text>();
    };
    return {
        root,
        ui::Build(root, {"CURRENCY SYMBOL", ui::Picture{Art + "Coins Symbol", {}, true}, ui::Centre{-470, 0, 25, 25}})
            ->Get<ui::Image>(),
        text("AMOUNT", -360, 170, Anchor::MiddleCenter), text("MESSAGE", 20, 560, Anchor::MiddleLeft),
        text("TIME", 400, 180, Anchor::MiddleRight)};
}

void TransactionsTab::OnEnable()
{
    transactionFirstRowV4 = 0;
    nextRefresh = 0;
    const auto online = PoolOnlineRuntime::Ensure(); // purchases are written down by the server
    online->connection.Open();
    online->history.PrioritizeProfileHistory();
}

void TransactionsTab::Update()
{
    if (engine::Time::Unscaled() < nextRefresh) return;
    nextRefresh = engine::Time::Unscaled() + RefreshEvery;
    RefreshTransactions();
}

std::optional<TransactionRow> TransactionsTab::CurrentPendingMatchV3(const std::vector<TransactionRow>& rows)
{
    const PoolOnlineRuntime& online = *PoolOnlineRuntime::Ensure();
    const auto isWritten = [&](const TransactionRow& row) { return row.matchId == online.match.matchId; };
    if (!online.match.matchStarted || !online.match.HasActiveMatch() ||
        std::any_of(rows.begin(), rows.end(), isWritten))
        return {};
    TransactionRow row;
    row.currency = MatchCurrency;
    row.message = "vs " + online.match.opponent.name + "  LV " + std::to_string(online.match.matchLevel);
    return row;
}

void TransactionsTab::RefreshTransactions()
{
    std::vector<TransactionRow> rows = TransactionLedger::LoadTransactionsStatic().rows;
    const auto pending = CurrentPendingMatchV3(rows);
    if (pending) rows.insert(rows.begin(), *pending);

    transactionTotalRowsV4 = int(rows.size());
    const int last = std::max(transactionTotalRowsV4 - TransactionVisibleRowsV4, 0);
    transactionFirstRowV4 = std::clamp(transactionFirstRowV4, 0, last);
    for (int i = 0; i < TransactionVisibleRowsV4; ++i) {
        const int index = transactionFirstRowV4 + i;
        lines[size_t(i)].root->SetActive(index < transactionTotalRowsV4);
        if (index < transactionTotalRowsV4) Show(lines[size_t(i)], rows[size_t(index)], pending && index == 0);
    }
    empty->SetActive(rows.empty());
    navigation->SetActive(last > 0);
    up->interactable = transactionFirstRowV4 > 0;
    down->interactable = transactionFirstRowV4 < last;
    const auto page = [](int first) { return std::to_string((first + TransactionStepV4 - 1) / TransactionStepV4 + 1); };
    position->SetValue(page(transactionFirstRowV4) + "/" + page(last));
}

void TransactionsTab::Show(const Line& line, const TransactionRow& row, bool isPending)
{
    const bool isGold = (IsMatchRow(row) ? row.matchCurrency : row.currency) == "G";
    line.symbol->sprite = engine::Assets::Sprite(Art + (isGold ? "Gold_Symbol" : "Coins Symbol"));
    if (!IsMatchRow(row)) {
        const int64_t amount = row.amount64Recorded ? row.amount64 : row.amount;
        Write(*line.amount, Signed(amount), ColorOf(amount));
        Write(*line.message, row.message, engine::White);
    } else {
        const Color& result = isPending ? Grey : row.amount > 0 ? Gain : Loss;
        const char* beginning = isPending        ? "Playing opponent. "
                                : row.amount > 0 ? "Win over opponent. "
                                                 : "Bet lost in match against . ";
        Write(*line.amount, isPending ? "--" : Signed(row.matchNetAmount),
              isPending ? Grey : ColorOf(row.matchNetAmount));
        Write(*line.message,
              row.serverSettlementMessageV1.empty() ? beginning + ExtractTransactionOpponentNameV131(row.message)
                                                    : row.serverSettlementMessageV1,
              result);
    }
    Write(*line.time, isPending ? "IN GAME" : TimeAgo(row.utcTicks), isPending ? Grey : engine::White);
}

void TransactionsTab::MoveTransactionHistoryV4(int by)
{
    transactionFirstRowV4 += by;
    RefreshTransactions();
}

std::string TransactionsTab::ExtractTransactionOpponentNameV131(std::string text)
{
    if (const size_t level = text.rfind("  LV "); level != text.npos) text.resize(level);
    if (text.starts_with("vs ")) text.erase(0, 3);
    return engine::IsBlank(text) ? "Online Player" : std::string(engine::Trim(text));
}

std::string TransactionsTab::TimeAgo(int64_t utcTicks)
{
    const int64_t minutes = (engine::UtcTicks() - utcTicks) / engine::TicksPerSecond / 60;
    if (minutes < 1) return "just now";
    if (minutes < 60) return std::to_string(minutes) + " min ago";
    const int64_t hours = minutes / 60, days = hours / 24;
    if (days < 1) return std::to_string(hours) + (hours == 1 ? " hour ago" : " hours ago");
    return std::to_string(days) + (days == 1 ? " day ago" : " days ago");
}
