#pragma once
#include "common/Namespaces.h"

#include <string_view>

namespace Snorb {

class FeatureLockConfiguration;
struct FeatureLockDefinition;

// The features that code asks for; content/tables/FeatureLockConfiguration.json says when each opens.
struct Feature {
    static constexpr const char* Events = "EVENTS";
    static constexpr const char* Missions = "MISSIONS";
    static constexpr const char* SeasonPass = "SEASON_PASS";
    static constexpr const char* PlayerFeed = "PLAYER_FEED";
    static constexpr const char* LimitedTimeStore = "LIMITED_TIME_STORE";
    static constexpr const char* TimeOfDayPromo = "TIME_OF_DAY_PROMO";
    static constexpr const char* GoldenClaw = "GOLDEN_CLAW";
    static constexpr const char* EventProgressAds = "EVENT_PROGRESS_ADS";
    static constexpr const char* Sizing = "SIZING";
};

// Whether a feature is open to the player now. It holds nothing, so whoever was given none may make one. A feature
// that the table does not know is logged and never locked.
class FeatureLockService {
public:
    static bool IsOffline(); // there is a server, but it can't be reached
    bool IsFeatureLocked(std::string_view feature) const;
    bool IsFeatureUnlocked(std::string_view feature) const { return !IsFeatureLocked(feature); }
    // How many levels must be completed.
    int GetFeatureUnlockLevel(std::string_view feature) const;
    bool FeatureRequiresConnection(std::string_view feature) const;
    const FeatureLockConfiguration& GetFeatureLockConfigurationSafe() const;

private:
    const FeatureLockDefinition* Require(std::string_view feature) const;
};

}
