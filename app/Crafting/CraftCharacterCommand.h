#pragma once
#include "common/Posts/PlacementType.h"
#include "player/Signals/Command.h"

namespace Snorb {

struct CharacterResource;
class CraftingService;
class DailyMissionsService;
class InventoryService;
class ResourceService;

struct CharacterCraftSettings {
    const CharacterResource* Character = nullptr;
    Common::PlacementType PlacementType = Common::PlacementType::None; // of the two copies
};

// Makes one Snorbel of the next size out of two copies. The callback, which may be empty, runs only when that was done.
class CraftCharacterCommand : public Command<CharacterCraftSettings, std::function<void()>> {
public:
    static constexpr int CopiesUsed = 2;

    CraftCharacterCommand(InventoryService& inventory, ResourceService& resources, CraftingService& crafting,
                          DailyMissionsService& missions)
        : _inventory(inventory), _resources(resources), _crafting(crafting), _missions(missions) {}

    void Execute(CharacterCraftSettings settings, std::function<void()> onDone) override;

private:
    InventoryService& _inventory;
    ResourceService& _resources;
    CraftingService& _crafting;
    DailyMissionsService& _missions;
};

}
