/*
 * Declares the last chance claw as a PrizeClawMachine whose overrides set the price, test the
 * balance, take payment and pick the prize. Its events are static, so listeners can subscribe
 * without holding the service.
 */
#pragma once
#include "engine/Core/AppStatic.h"
#include "player/Claw/PrizeClawMachine.h"

namespace Snorb {

class InventoryService;
class NextLastChancePullService;
class ResourceService;

using LastChanceClawMachineState = PrizeClawState;
using LastChanceStateChangeArgs = PrizeClawStateChangeArgs;
using LastChanceClawMachineStateExtensions = PrizeClawStateExtensions;

// The claw that knows no season. A pull costs one ticket. The welcome gift's Snorbel lies in it only once the player
// owns it.
class LastChanceClawMachineService : public PrizeClawMachine {
public:
    // The services are kept by reference and not owned, so they must outlive the claw.
    LastChanceClawMachineService(InventoryService& inventory, NextLastChancePullService& nextPull,
                                 ResourceService& resources);

    static Event<const LastChanceStateChangeArgs&>& OnStateChanged() { return _events->stateChanged; }
    static MagnetizedPullsEvent& OnMagnetizedPullsChanged() { return _events->magnetizedPullsChanged; }
    static Event<>& OnMagnetActivatedComplete() { return _events->magnetActivatedComplete; }

    // A fixed price, unlike the season claw's, so no count of earlier pulls is needed here.
    int PrizePerPull() const override { return 1; }
    bool PullAvailable() const override;
    std::vector<std::string> LastChancePrizeNames() const;
    bool IsPreRegCharacterOwned() const;

private:
    void WarnOfRefusal() const override;
    int Pay() override;
    void Pick(int) override;

    // This claw's own set of events, which the constructor hands to the base; listeners here hear
    // nothing of the season claw.
    static inline AppStatic<Events> _events;
    InventoryService& _inventory;
    ResourceService& _resources;
};

}
