/*
 * Finds the country in the device's locale and looks up its age gate in a table.
 */
#include "player/Consent/LocaleUtility.h"

#include "engine/Core/Log.h"
#include "engine/Localisation/Localisation.h"

namespace Snorb {

namespace {

constexpr std::pair<std::string_view, int> LocaleAgeGates[] = {
    {"US", 13}, {"CA", 13}, {"BR", 18}, {"CL", 14}, {"AU", 18}, {"NZ", 13}, {"DK", 15}, {"FI", 13},
    {"NO", 13}, {"SE", 13}, {"GB", 13}, {"DE", 16}, {"FR", 15}, {"ES", 14}, {"PT", 13},
};

}

// Takes a two-character last part: "en-US" has length 5 and its dash at 2, and 5 - 2 = 3, so it
// gives "US". "en" and "es-419" give "Unknown".
std::string LocaleUtility::GetCountryCode() {
    const std::string locale = Localisation::DeviceLocale();
    const size_t dash = locale.rfind('-');
    if (dash != std::string::npos && locale.size() - dash == 3) return locale.substr(dash + 1);
    Log::Warning("Could not determine country code.");
    return "Unknown";
}

// Countries without a row, and "Unknown", get DefaultAgeGate.
int LocaleUtility::GetAgeGateForLocale(std::string_view code) {
    for (const auto& [country, age] : LocaleAgeGates) {
        if (country == code) return age;
    }
    return DefaultAgeGate;
}

}
