#include "wire/transaction.h"

#include "engine/data/digest.h"
#include "engine/data/text.h"

#include <algorithm>
#include <limits>

TransactionRow MoneyRow(std::string_view currency, int64_t amount, std::string_view message, int64_t utcTicks)
{
    TransactionRow row;
    row.historyId = engine::NewGuid();
    row.currency = currency;
    row.amount = CutToInt(amount);
    row.amount64Recorded = true;
    row.amount64 = amount;
    row.message = engine::CutUtf16(message, LongestTransactionText);
    row.utcTicks = utcTicks;
    return row;
}

int CutToInt(int64_t amount)
{
    return int(std::clamp<int64_t>(amount, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}
