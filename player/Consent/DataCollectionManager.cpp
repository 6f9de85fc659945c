/*
 * Holds the answer on data collection as one status that start-up code can wait for. Initialize
 * derives it from the kept values, SetDataCollectionEnabled changes it and keeps it, and
 * WaitForConsent watches it frame by frame.
 */
#include "player/Consent/DataCollectionManager.h"

#include "common/Values/Kept.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Snorb {

using enum DataCollectionManager::DataCollectionStatus;

static const Kept<bool> IsAllowed{DataCollectionManager::DataCollectionKey, OfThisComputer};
// The player's, so that a child who comes back to this computer is still one.
static const Kept<bool> IsUnderAge{"UNDER_AGE"};

void DataCollectionManager::Initialize() {
    // Must come before the status is worked out: the player's mark overrides an earlier yes on
    // this computer.
    if (IsUnderAge.Has()) IsAllowed.Set(false);
    *_currentDataCollectionStatus = !IsAllowed.Has() ? Pending : IsAllowed.Get() ? Enabled : Disabled;
    Log::Info(Format("Initialized DataCollectionManager | Data collection status: {0}",
                     CurrentDataCollectionStatus()));
}

void DataCollectionManager::SetDataCollectionEnabled(bool isEnabled) {
    if (isEnabled && IsDataCollectionEnabled()) return Log::Info("Data collection is already enabled!");
    Log::Info(Format("Set data collection enabled: {0}", isEnabled));
    *_currentDataCollectionStatus = isEnabled ? Enabled : Disabled;
    IsAllowed.Set(isEnabled);
    // Initialize asks only whether the mark exists, not for its value, so a yes has to delete it.
    isEnabled ? IsUnderAge.Delete() : IsUnderAge.Set(true);
    DeviceStore::Commit();
}

// Takes its texts by value because the coroutine still needs them after the caller's own strings
// may be gone.
Task<bool> DataCollectionManager::WaitForConsent(std::string module, std::string service,
                                                 std::string disabledText) {
    if (CurrentDataCollectionStatus() == Pending)
        Log::Info(
            Format("{0}: Data collection status is pending! Cannot initialize {1} yet...", module, service));
    while (CurrentDataCollectionStatus() == Pending) co_await NextFrame();
    if (IsDataCollectionDisabled())
        Log::Info(Format("{0}: {1}. Skipping {2} initialization...", module, disabledText, service));
    co_return IsDataCollectionEnabled();
}

}
