/*
 * Turns currency amounts into a base and a power of ten and copies the texts into a payload;
 * amount and balance both pass through SplitFloat, which hands them to DoubleParts::Of.
 */
#include "common/Analytics/CurrencyAnalyticPayload.h"

namespace Common {

DoubleParts DoubleParts::Of(float value) {
    if (value == 0 || !std::isfinite(value)) return {};
    // 1500 has a logarithm of about 3.18, so it gives 1.5 and 3; -1500 has none and keeps exponent
    // 0.
    const int exponent = value > 0 ? int(std::floor(std::log10(value))) : 0;
    return {value / std::pow(10.0f, float(exponent)), exponent};
}

CurrencyAnalyticPayload::CurrencyAnalyticPayload(Text currencyName, Text source, Text subsource,
                                                 Text itemType, int amount, int balance, Text itemSubtype,
                                                 Text itemName, int itemCount, Text details,
                                                 Text transactionId)
    : AmountBase(SplitFloat(float(amount)).Base), AmountExp(SplitFloat(float(amount)).Exp),
      CurrencyName(currencyName), Source(source), Subsource(subsource), ItemType(itemType),
      ItemSubtype(itemSubtype), ItemName(itemName), CurrencyBalanceBase(SplitFloat(float(balance)).Base),
      CurrencyBalanceExp(SplitFloat(float(balance)).Exp), ItemCount(itemCount), Details(details),
      TransactionId(transactionId) {}

}
