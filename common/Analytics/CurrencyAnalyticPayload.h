#pragma once
#include <string>
#include <string_view>

namespace Common {

// A number as the analysis takes it: Base times ten to the power of Exp.
struct DoubleParts {
    double Base = 0;
    int Exp = 1;

    // Counts in single precision. 0 and what is not finite give 0 and 1; a negative number stays whole.
    static DoubleParts Of(float value);
};

struct CurrencyAnalyticPayload {
    using Text = std::string_view;
    CurrencyAnalyticPayload(Text currencyName, Text source, Text subsource, Text itemType, int amount,
                            int balance, Text itemSubtype, Text itemName, int itemCount, Text details,
                            Text transactionId);

    static DoubleParts SplitFloat(float d) { return DoubleParts::Of(d); }

    double AmountBase;
    int AmountExp;
    std::string CurrencyName;
    bool Direction = false;
    std::string Source, Subsource, ItemType, ItemSubtype, ItemName;
    double CurrencyBalanceBase;
    int CurrencyBalanceExp;
    int ItemCount;
    std::string Details, TransactionId;
};

}
