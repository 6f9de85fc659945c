#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Tasks/Task.h"

namespace Snorb {

// Whether the game may collect data: an account, cloud saves, analytics, tracking, push messages. It may only from
// players who are old enough to agree. Disabled is the under-age mode, in which all of that is left out.
class DataCollectionManager {
public:
    enum class DataCollectionStatus { Pending = -1, Disabled = 0, Enabled = 1 };
    static constexpr const char* DataCollectionKey = "DataCollection";

    // Reads the answer of an earlier run.
    static void Initialize();
    // The latest answer holds.
    static void SetDataCollectionEnabled(bool isEnabled);

    static DataCollectionStatus CurrentDataCollectionStatus() { return *_currentDataCollectionStatus; }
    static bool IsDataCollectionEnabled() {
        return CurrentDataCollectionStatus() == DataCollectionStatus::Enabled;
    }
    static bool IsDataCollectionDisabled() {
        return CurrentDataCollectionStatus() == DataCollectionStatus::Disabled;
    }

    // How a start-up module begins whose service collects data. It waits for the player's answer; false means that the
    // module is to skip its work. The names are for the log: "InitializeCloudServices", "cloud services".
    static Task<bool> WaitForConsent(std::string module, std::string service,
                                     std::string disabledText = "Data collection is disabled");

private:
    static inline AppStatic<DataCollectionStatus> _currentDataCollectionStatus{
        [] { return DataCollectionStatus::Pending; }};
};

}
