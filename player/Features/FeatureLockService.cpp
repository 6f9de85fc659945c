/*
 * Decides whether a feature is open from its row in the lock table, the data collection setting,
 * the connection and the completed levels. Everything is read at the time of the call, so an
 * answer can change from one call to the next.
 */
#include "player/Features/FeatureLockService.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Values/Lists.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/FeatureLockConfiguration.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

const FeatureLockConfiguration& FeatureLockService::GetFeatureLockConfigurationSafe() const {
    return FeatureLockConfiguration::Instance();
}

const FeatureLockDefinition* FeatureLockService::Require(std::string_view feature) const {
    const auto* row = FindBy(GetFeatureLockConfigurationSafe().LockDefinitions,
                             &FeatureLockDefinition::FeatureName, feature);
    if (row == nullptr) Log::Error(Format("Feature not found in FeatureLockConfiguration: {0}", feature));
    return row;
}

bool FeatureLockService::IsFeatureLocked(std::string_view feature) const {
    const FeatureLockDefinition* row = Require(feature);
    if (row == nullptr) return false;
    const bool collectsData = DataCollectionManager::IsDataCollectionEnabled();
    // With data collection on, only the connection rule counts; with it off, only the offline mode
    // rule. Both come before the build flag, which therefore lifts the level requirement alone.
    if (collectsData ? row->LockWithoutConnection && IsOffline() : row->LockInOfflineMode) return true;
    if (FeatureFlags::AllFeaturesUnlockedAtStart) return false;
    // A row with 10 is locked at 9 completed levels and open at 10.
    return PKXProgressionHandler::Instance()->Match3LevelsCompleted() < row->Match3LevelsCompleted;
}

bool FeatureLockService::IsOffline() {
    const CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    // Without a cloud handler there is no server to miss, so this is not offline.
    return cloud != nullptr && cloud->OnlineStatus() == CloudServiceHandler::OnlineState::OFFLINE;
}

// An unknown feature gives 0 without a log.
int FeatureLockService::GetFeatureUnlockLevel(std::string_view feature) const {
    const auto* row = FindBy(GetFeatureLockConfigurationSafe().LockDefinitions,
                             &FeatureLockDefinition::FeatureName, feature);
    return row != nullptr ? row->Match3LevelsCompleted : 0;
}

bool FeatureLockService::FeatureRequiresConnection(std::string_view feature) const {
    const FeatureLockDefinition* row = Require(feature);
    return row != nullptr && row->LockWithoutConnection;
}

}
