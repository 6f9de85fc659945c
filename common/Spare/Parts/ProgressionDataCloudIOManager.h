#pragma once
#include "common/Cloud/ICloudIOServiceSubscriber.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

// Base for a component that keeps the player's stats on the game server. It subscribes itself when it is first enabled
// and lives across scenes. What is saved, and how, is its subclass's matter.
class ProgressionDataCloudIOManager : public Component, public ICloudIOServiceSubscriber {
    DESCRIBED(ProgressionDataCloudIOManager, Component)
public:
    static constexpr const char* SUBSCRIBER_KEY = "STATS";

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    static inline InstanceSlot<ProgressionDataCloudIOManager> _instance;
    bool _hasSubscribed = false;
};

}
