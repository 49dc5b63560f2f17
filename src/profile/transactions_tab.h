#pragma once

#include "engine/core/event.h"
#include "engine/ui/build.h"
#include "wire/transaction.h"

#include <optional>
#include <string>
#include <vector>

// The profile's list of what came, what went and what was played, newest first, a page at a time. A match that is still
// being played stands on top.
class TransactionsTab final : public engine::Component {
public:
    static constexpr int TransactionVisibleRowsV4 = 20, TransactionStepV4 = 10;

    void Awake() override;
    void OnEnable() override;
    void Update() override;

    static std::string ExtractTransactionOpponentNameV131(std::string_view text); // "vs Ann   LV 3"
    static std::string TimeAgo(int64_t utcTicks);

private:
    struct Line {
        engine::Ref<engine::Object> root;
        engine::Ref<ui::Image> symbol;
        engine::Ref<ui::Text> amount, message, time;
    };
    static std::optional<TransactionRow> CurrentPendingMatchV3(const std::vector<TransactionRow>& rows);
    Line BuildLine(int index);
    void Show(const Line& line, const TransactionRow& row, bool isPending);
    void RefreshTransactions();
    void MoveTransactionHistoryV4(int by);

    std::vector<Line> lines;
    engine::Ref<engine::Object> board, empty, navigation;
    engine::Ref<ui::Text> position;
    engine::Ref<ui::Button> up, down;
    engine::Subscription ledgerChanged;
    int transactionFirstRowV4 = 0, transactionTotalRowsV4 = 0;
    float nextRefresh = 0; // times grow older, and matches begin and end
};
