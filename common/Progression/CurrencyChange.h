#pragma once
#include <string>

namespace Common {

// One change of something that the player owns: the ProgressionHandler fills it in as it goes, and reports it.
struct CurrencyChange {
    std::string currencyName, source, subsource;
    int amount = 0;  // how much came or went, never negative but for a gift of less than nothing
    int balance = 0; // what the player has now
    std::string itemType, itemSubtype, itemName;
    int itemCount = 0;
    std::string details, transactionId;
};

}
