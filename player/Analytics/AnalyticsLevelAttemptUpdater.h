#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Tells the running attempt's record how many moves are left. It stands on what appears when a level ends.
class AnalyticsLevelAttemptUpdater : public Component {
    DESCRIBED(AnalyticsLevelAttemptUpdater, Component)
public:
    void UpdateLevelAttempt();

protected:
    void OnCreated() override;

private:
    bool _updateOnAwake = true;
};

}
