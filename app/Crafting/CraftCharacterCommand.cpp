/*
 * Swaps two copies of a Snorbel for one of the next size, then reports the craft to the crafting
 * service and to the daily missions. Every refusal comes before the first removal, so a refused
 * craft leaves the inventory untouched and never runs the callback.
 */
#include "app/Crafting/CraftCharacterCommand.h"

#include "app/Navigation/NavigationCommands.h"
#include "common/Values/Extensions.h"
#include "player/Crafting/CraftingService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void CraftCharacterCommand::Execute(CharacterCraftSettings settings, std::function<void()> onDone) {
    if (settings.Character == nullptr) return;
    const std::string& name = settings.Character->Name;
    const PlacementType size = settings.PlacementType;
    const CharacterSource source = _resources.GetCharacterSource(name);
    // Without a definite source there is nothing to book the removal and the new copy under.
    if (source == CharacterSource::All) return;
    if (size == PlacementType::CharacterExtraLarge)
        return Log::Warning("Crafting two Extra Large Snorbels is currently not supported.");
    if (!PlacementTypeExtensions::IsCharacter(size) ||
        _inventory.GetOwnedCharacterAmount(name, size) < CopiesUsed)
        return Log::Warning(Format("Cannot craft '{0}': there are no two copies of size {1}", name, size));

    // Extra Large was turned away above, so Next is never asked for a size beyond it.
    const PlacementType newSize = Extensions::Next(size);
    for (int i = 0; i < CopiesUsed; i++) _inventory.RemoveSnorb(name, source, size);
    _inventory.AddPurchasedSnorb(name, source, newSize, "", "", true, true);
    HideCraftingCommand().Execute();
    _crafting.CraftCharacter(name);
    _missions.IncrementDailyMission(DailyMissionTaskType::CraftSnorbels);
    // This mission counts the size that was made, not the size used up.
    _missions.IncrementDailyMission(DailyMissionTaskType::CraftSpecificSize, newSize);
    GoToCraftingCommand().Execute();
    if (onDone) onDone();
}

}
