#pragma once
#include "common/Services/OptionalService.h"
#include "engine/Tasks/Task.h"

namespace Common {

class ICloudIOServiceSubscriber;

// The game server, as far as the kit asks something of it.
class ICloudServiceHandler : public OptionalService<ICloudServiceHandler> {
public:
    // Saves what the subscribers of these keys have to save; keys that nobody answers to are skipped.
    virtual Task<void> SaveDataBySubscriberKeysAsync(std::vector<std::string> subscriberKeys,
                                                     bool reloadIfSaveFails, bool ignoreVersions,
                                                     bool checkDiff) = 0;
    // From now on the subscriber's records are kept on the server, too.
    virtual void SubscribeToIO(ICloudIOServiceSubscriber& subscriber) = 0;
    // Ends the repeated look for a connection that this source began.
    virtual void StopConnectionCheck(std::string_view source) = 0;
};

}
