#pragma once
#include "common/Posts/PlacementType.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "player/Crafting/CraftingSettings.h"

namespace Snorb {

class FeatureLockService;
class InventoryService;

enum class CraftingMachineState { Disabled, CanCraft, StartToCraft, Crafting, SizeCrafted, Done };

struct CraftingStateChangeArgs {
    CraftingMachineState PreviousState, NewState;
};

// The crafting machine's steps, what lies on it, what could be crafted, and which Snorbels have been crafted before. The
// craft itself is CraftCharacterCommand.
class CraftingService {
public:
    static constexpr const char* CraftedCharactersKey = "CraftedCharacters";

    CraftingService(const CraftingSettings& settings, InventoryService& inventory,
                    FeatureLockService& featureLocks)
        : _settings(settings), _inventory(inventory), _featureLocks(featureLocks) {}

    static Event<const CraftingStateChangeArgs&>& OnStateChanged() { return *_stateChanged; }

    const CraftingSettings& GetCraftingSettings() const { return _settings; }
    bool IsFeatureUnlocked() const;
    bool CharacterCraftingAvailable() const;
    // Of how many names and sizes there are enough copies. The largest size counts for nothing: there is none beyond it.
    int NewCharacterSizesToCraft() const;
    int CraftableCharacterSizeAmounts(std::string_view characterName) const;

    // ---- The machine. A step out of turn only warns.

    CraftingMachineState State() const { return _state; }
    const std::string& CurrentCharacterName() const { return _currentCharacterName; }
    PlacementType CurrentSize() const { return _currentSize; }
    void SetupCharactersForCrafting(std::string characterName, PlacementType size);
    void ReadyToCraft();
    void NotReadyToCraft();
    void StartToCraft();
    void StartToCraftDone();
    void CraftingDone();
    void SizeCrafted();
    void Done();
    // Back to Disabled without telling anybody.
    void Refresh() { _state = CraftingMachineState::Disabled; }

    // ---- The first craft of each Snorbel

    std::set<std::string> CraftedCharacters() const;
    bool HasFirstTimeCraftRewardAvailable(std::string_view characterId) const;
    const EventRewardParameter* GetRewardForCraft(std::string_view characterId) const;
    const EventRewardParameter* GetFirstRewardAvailable() const;
    // Writes it down and pays its reward; false when it was not the first.
    bool CraftCharacter(const std::string& characterId);
    void ClearSave();

private:
    void Step(CraftingMachineState from, CraftingMachineState to, const char* refusal);

    static inline AppStatic<Event<const CraftingStateChangeArgs&>> _stateChanged;
    const CraftingSettings& _settings;
    InventoryService& _inventory;
    FeatureLockService& _featureLocks;
    CraftingMachineState _state = CraftingMachineState::Disabled;
    std::string _currentCharacterName;
    PlacementType _currentSize = PlacementType::None;
};

}
