#pragma once
#include "common/Namespaces.h"

#include <string>

namespace Snorb {

// The player's country, and the age from which a player there may agree to the collection of data.
class LocaleUtility {
public:
    static constexpr int DefaultAgeGate = 13;

    // Two capital letters, or "Unknown".
    static std::string GetCountryCode();
    static int GetAgeGateForLocale(std::string_view code);
    static int GetAgeGateForCurrentLocale() { return GetAgeGateForLocale(GetCountryCode()); }
};

}
