/*
 * Counts what can be crafted from the inventory, steps the crafting machine through its states,
 * and records first crafts with their rewards. The machine runs from Disabled through CanCraft,
 * StartToCraft, Crafting, SizeCrafted and Done back to Disabled, and Step refuses any other order.
 * The machine's state lives in memory, whereas the names of crafted characters are kept. The steps
 * and CraftCharacter do not call each other, so the caller has to bring them together.
 */
#include "player/Crafting/CraftingService.h"

#include "common/Cloud/Receipt.h"
#include "common/Values/Kept.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Rewards/PKXGiveReward.h"

namespace Snorb {

using Machine = CraftingMachineState;

static const Kept<std::set<std::string>> Crafted{CraftingService::CraftedCharactersKey, MergeRule::Joined};

constexpr PlacementType CraftableSizes[] = {PlacementType::CharacterSmall, PlacementType::CharacterMedium,
                                            PlacementType::CharacterLarge};

bool CraftingService::IsFeatureUnlocked() const {
    return _featureLocks.IsFeatureUnlocked(Feature::Sizing);
}

// The count comes last because it goes through the inventory, which is needless while the feature
// is off or locked.
bool CraftingService::CharacterCraftingAvailable() const {
    return FeatureFlags::CraftingMode && IsFeatureUnlocked() && NewCharacterSizesToCraft() > 0;
}

// Counts pairs of name and size, not crafts: if 3 copies are needed, 7 small and 2 medium ones of
// a name add 1.
int CraftingService::NewCharacterSizesToCraft() const {
    int count = 0;
    for (const auto& [name, copies] : _inventory.GetDefaultInventoryCharacterList()) {
        for (const PlacementType size : CraftableSizes)
            count += std::ranges::count(copies, size, &InventoryCharacter::Size) >=
                     _settings.CharactersNeededToCraft();
    }
    return count;
}

// Counts how many crafts the copies suffice for, size by size: with 3 needed, 7 small and 2 medium
// ones give 7 / 3 + 2 / 3 = 2 + 0 = 2. Leftovers of different sizes are not put together.
int CraftingService::CraftableCharacterSizeAmounts(std::string_view characterName) const {
    const int needed = _settings.CharactersNeededToCraft();
    // Keeps the division below from dividing by zero.
    if (needed <= 0) return 0;
    int count = 0;
    for (const PlacementType size : CraftableSizes)
        count += _inventory.GetOwnedCharacterAmount(characterName, size) / needed;
    return count;
}

// ---- the machine

void CraftingService::SetupCharactersForCrafting(std::string characterName, PlacementType size) {
    _currentCharacterName = std::move(characterName);
    _currentSize = size;
}

// The refusal may have a place for the present state.
void CraftingService::Step(Machine from, Machine to, const char* refusal) {
    if (_state != from) return Log::Warning(Format(refusal, _state));
    // Set before the event goes out, so that listeners who ask for State get the new one. A
    // listener may even take the next step from there; its log line then precedes this one.
    _state = to;
    OnStateChanged()({from, to});
    Log::Info(Format("Crafting state changed from {0} to {1}", from, to));
}

void CraftingService::ReadyToCraft() {
    Step(Machine::Disabled, Machine::CanCraft,
         "ReadyToCraft called while not in Disabled state Current state: {0}");
}

// The one way back before crafting begins; after StartToCraft the machine can step only forwards.
void CraftingService::NotReadyToCraft() {
    Step(Machine::CanCraft, Machine::Disabled,
         "NotReadyToCraft called while not in CanCraft state. Current state: {0}");
}

void CraftingService::StartToCraft() {
    Step(Machine::CanCraft, Machine::StartToCraft, "StartToCraft called while not in CanCraft state");
}

void CraftingService::StartToCraftDone() {
    Step(Machine::StartToCraft, Machine::Crafting, "StartToCraftDone called while not in StartToCraft state");
}

void CraftingService::CraftingDone() {
    Step(Machine::Crafting, Machine::SizeCrafted, "Crafting called while not in Crafting state");
}

void CraftingService::SizeCrafted() {
    Step(Machine::SizeCrafted, Machine::Done, "SizeCrafted called while not in SizeCrafted state");
}

void CraftingService::Done() {
    Step(Machine::Done, Machine::Disabled, "Done called while not in Done state. Current state: {0}");
}

// ---- first crafts

std::set<std::string> CraftingService::CraftedCharacters() const {
    return Crafted.Get();
}

// Ignores letter case, so a name kept in another spelling still counts as crafted.
bool CraftingService::HasFirstTimeCraftRewardAvailable(std::string_view characterId) const {
    return std::ranges::none_of(CraftedCharacters(),
                                [&](const std::string& name) { return EqualsIgnoreCase(name, characterId); });
}

// The reward is the same for all characters. Null means that rewards are switched off or that this
// character was crafted before.
const EventRewardParameter* CraftingService::GetRewardForCraft(std::string_view characterId) const {
    const bool isDue = FeatureFlags::CraftingRewards && HasFirstTimeCraftRewardAvailable(characterId);
    return isDue ? &_settings.FirstTimeMediumCraftReward() : nullptr;
}

// Stops at the first name with enough copies and no craft yet. With CraftingRewards off the answer
// is null even then.
const EventRewardParameter* CraftingService::GetFirstRewardAvailable() const {
    if (!FeatureFlags::CraftingMode) return nullptr;
    for (const auto& [name, copies] : _inventory.GetFullCharacterDictionary()) {
        if (copies >= _settings.CharactersNeededToCraft() && HasFirstTimeCraftRewardAvailable(name))
            return GetRewardForCraft(name);
    }
    return nullptr;
}

// A first craft is written down even when rewards are switched off, so it earns none later.
bool CraftingService::CraftCharacter(const std::string& characterId) {
    if (!HasFirstTimeCraftRewardAvailable(characterId)) return false;
    // Lives until the method returns and so spans both the reward and the record.
    const Receipt receipt("FirstCraft_" + characterId);
    // Has to be asked before the name is stored, as GetRewardForCraft would then find the craft no
    // longer new and answer null.
    if (const EventRewardParameter* reward = GetRewardForCraft(characterId))
        PKXGiveReward::Give(*reward, "firstTimeCraftingReward", characterId, false);
    std::set<std::string> crafted = CraftedCharacters();
    crafted.insert(characterId);
    Crafted.Set(crafted);
    return true;
}

void CraftingService::ClearSave() {
    Crafted.Delete();
}

}
