/*
 * Keeps the player's answer on data collection, in memory and in the device store, and lets
 * services wait for it. Initialize reads the stored answer, SetDataCollectionEnabled changes both,
 * and WaitForConsent holds its caller back while the answer is pending.
 */
#include "app/Boot/Consent/DataCollectionManager.h"

#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Snorb {

using enum DataCollectionManager::DataCollectionStatus;

// A missing key means that no answer was given yet. A stored 1 is a yes, any other number a no.
void DataCollectionManager::Initialize() {
    *_currentDataCollectionStatus = !DeviceStore::Has(DataCollectionKey)          ? Pending
                                    : DeviceStore::GetInt(DataCollectionKey) == 1 ? Enabled
                                                                                  : Disabled;
    Log::Info(Format("Initialized DataCollectionManager | Data collection status: {0}",
                     CurrentDataCollectionStatus()));
}

void DataCollectionManager::SetDataCollectionEnabled(bool isEnabled) {
    // Only a repeated yes is skipped; a no is written each time.
    if (isEnabled && IsDataCollectionEnabled()) return Log::Info("Data collection is already enabled!");
    Log::Info(Format("Set data collection enabled: {0}", isEnabled));
    *_currentDataCollectionStatus = isEnabled ? Enabled : Disabled;
    DeviceStore::SetInt(DataCollectionKey, isEnabled);
    DeviceStore::Commit();
}

// The texts are taken by value because the coroutine may wait for many frames, by which time the
// caller's own could be gone. The wait has no time limit.
Task<bool> DataCollectionManager::WaitForConsent(std::string module, std::string service) {
    if (CurrentDataCollectionStatus() == Pending)
        Log::Info(
            Format("{0}: Data collection status is pending! Cannot initialize {1} yet...", module, service));
    while (CurrentDataCollectionStatus() == Pending) co_await NextFrame();
    if (IsDataCollectionDisabled())
        Log::Info(
            Format("{0}: Data collection is disabled. Skipping {1} initialization...", module, service));
    co_return IsDataCollectionEnabled();
}

}
