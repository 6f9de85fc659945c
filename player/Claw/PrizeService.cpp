/*
 * Turns the prize names that the inventory and the claws hold into character resources for
 * display. It keeps no state of its own, so each answer follows the inventory, the claws' stored
 * names and the cached season index at the time of the call. A null pointer stands for no prize,
 * and callers must expect it.
 */
#include "player/Claw/PrizeService.h"

#include "player/Claw/NextPullServices.h"
#include "player/Claw/PluskModeService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

PrizeService::PrizeService(InventoryService& inventory, ResourceService& resources,
                           NextSeasonPullService& seasonClaw, NextLastChancePullService& lastChanceClaw)
    : _inventory(inventory), _resources(resources), _seasonClaw(seasonClaw), _lastChanceClaw(lastChanceClaw) {
}

const CharacterResource* PrizeService::GetByAreaPrizeIndex(int areaPrizeIndex) const {
    const Names names = _inventory.CurrentAreaPrizeCharacters();
    // A negative index counts as 0, which LatestPrize relies on: with no prize won it passes -1
    // and gets the area's first character.
    const size_t index = size_t(std::max(0, areaPrizeIndex));
    return index < names.size() ? _resources.GetCharacter(names[index]) : nullptr;
}

// Pulls for blue stars are not counted in any area.
const CharacterResource* PrizeService::LatestPrize() const {
    // In the endless mode the area's count stays at 0, so the latest name comes from the whole
    // inventory instead.
    if (_inventory.AreaPrizes() == 0 && PluskModeService::IsPluskModeActive() && _inventory.TotalPrizes() > 0)
        return _resources.GetCharacter(_inventory.LatestPrizeName());
    // With 3 prizes won in the area, the latest one is at index 2.
    return GetByAreaPrizeIndex(_inventory.AreaPrizes() - 1);
}

const CharacterResource* PrizeService::InTheClaw(const NextPullService& claw, const Names& prizes) const {
    // The stored name goes first, because the last entry of the list need not come from this
    // claw's latest pull. While the name is empty, from a pull to its pick, the list's last entry
    // is shown.
    if (const std::string brought = claw.Brought(); !brought.empty()) return _resources.GetCharacter(brought);
    return prizes.empty() ? nullptr : _resources.GetCharacter(prizes.back());
}

const CharacterResource* PrizeService::NextSeasonPrize() const {
    return InTheClaw(_seasonClaw, CurrentSeasonPrizeNames());
}

const CharacterResource* PrizeService::NextLastChancePrize() const {
    return InTheClaw(_lastChanceClaw, _inventory.GetLastChancePrizes());
}

PrizeService::Names PrizeService::CurrentSeasonPrizeNames() const {
    return _inventory.GetSeasonPrizeNames(SeasonProgressService::SeasonIndexCache());
}

PrizeService::Names PrizeService::CurrentUniqueSeasonPrizeNames() const {
    return _inventory.GetUniqueSeasonPrizeNames(SeasonProgressService::SeasonIndexCache());
}

bool PrizeService::IsCurrentSeasonPrizeOwned(std::string_view source) const {
    return std::ranges::any_of(CurrentSeasonPrizeNames(), [&](const std::string& name) {
        // A name without a resource is passed over and doesn't count as owned.
        const CharacterResource* character = _resources.GetCharacter(name);
        return character != nullptr && character->Source == source;
    });
}

}
