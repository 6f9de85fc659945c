/*
 * Supplies what PrizeClawMachine needs for the claw paid with last chance currency: the balance
 * test, the payment and the choice of a prize. The currency and the prizes won are the
 * inventory's, and this class reads them afresh at each call. Price and test both rest on
 * PrizePerPull, so a balance of 1 allows a pull and 0 does not.
 */
#include "player/Seasons/LastChanceClawMachineService.h"

#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "player/Claw/NextPullServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

static const Kept<int> MagnetPulls{"LastChanceClawMachineMagnetSpentPullKey", MergeRule::Amount};

LastChanceClawMachineService::LastChanceClawMachineService(InventoryService& inventory,
                                                           NextLastChancePullService& nextPull,
                                                           ResourceService& resources)
    : PrizeClawMachine("LastChanceClawMachine", *_events,
                       {CharacterSource::LastChance, MagnetPulls, nextPull}),
      _inventory(inventory), _resources(resources) {
    // Has to wait for this body: only once the base is built and the references are set can a
    // virtual call reach the overrides here that use _inventory.
    Refresh();
}

bool LastChanceClawMachineService::PullAvailable() const {
    return _inventory.LastChanceCurrency() >= PrizePerPull();
}

std::vector<std::string> LastChanceClawMachineService::LastChancePrizeNames() const {
    return _inventory.GetLastChancePrizes();
}

// Searches the prizes already won in this claw. A name for which there is no character resource is
// passed over, not treated as an error.
bool LastChanceClawMachineService::IsPreRegCharacterOwned() const {
    return std::ranges::any_of(LastChancePrizeNames(), [this](const std::string& name) {
        const CharacterResource* character = _resources.GetCharacter(name);
        return character != nullptr && character->IsPreRegPrize();
    });
}

void LastChanceClawMachineService::WarnOfRefusal() const {
    Log::Warning(
        Format("Failed to pull, not enough last chance currency '{0}'", _inventory.LastChanceCurrency()));
}

int LastChanceClawMachineService::Pay() {
    _inventory.SpendLastChanceCurrency(PrizePerPull());
    return 0; // there is one pool
}

// The pool number is ignored, since Pay returns the same 0 each time. Ownership is looked up at
// the pick itself, so a prize gained since the last pull counts.
void LastChanceClawMachineService::Pick(int) {
    _inventory.PickLastChancePrize(IsPreRegCharacterOwned());
}

}
