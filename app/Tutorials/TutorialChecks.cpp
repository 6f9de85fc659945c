/*
 * Answers yes or no to whether a tutorial may start, with one command for each condition. Each
 * command gets its services by injection and its settings as described fields, and Execute weighs
 * them against the player's current state. They change nothing in that state, but the one that
 * returns to the main menu also closes the open popups when its condition holds.
 */
#include "app/Menu/AndroidBackButtonController.h"
#include "app/Tutorials/TutorialService.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "player/Collection/CharacterResource.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Signals/Command.h"

// What a tutorial may require. Only tables name these: content/tables/Tutorials/Checks.

namespace Snorb {

// An unknown character name gives false. Having exactly the price is enough: 50 in cash passes for
// a price of 50.
class CanAffordCharacterRequirementCheckCommand : public CommandWithBooleanResult {
    DESCRIBED(CanAffordCharacterRequirementCheckCommand, CommandWithBooleanResult)
    bool Execute() override {
        const CharacterResource* character = _resources->GetCharacter(characterToFind);
        return character != nullptr &&
               PKXProgressionHandler::Instance()->GetNumGreenCash() >= character->SnorbBuckPrice;
    }

    std::string characterToFind = "Pim";
    ResourceService* _resources = nullptr;
};

// A season runs. It also clears the menu for the tutorial.
class ReturnToMainMenuBeforeTutorialStartCommand : public CommandWithBooleanResult {
    DESCRIBED(ReturnToMainMenuBeforeTutorialStartCommand, CommandWithBooleanResult)
    bool Execute() override {
        // The season is checked first, so a refusal leaves the player's popups open.
        if (_seasons->Current() == nullptr) return false;
        AndroidBackButtonController::CloseAllOpenPopups();
        return true;
    }

    SeasonProgressService* _seasons = nullptr;
};

// Three conditions must hold together: entry 0 of the road is claimable, the area matches exactly,
// and the prizes reach at least the required number. With the defaults, area 1 with three prizes
// passes, while area 2 fails however many it has.
class RewardRoadRequirementCheckCommand : public CommandWithBooleanResult {
    DESCRIBED(RewardRoadRequirementCheckCommand, CommandWithBooleanResult)
    bool Execute() override {
        return _road->GetStatus(0) == RewardRoadStatus::Claimable &&
               _inventory->AreaIndex() == areaIndexRequirement &&
               _inventory->AreaPrizes() >= areaPrizeRequirement;
    }

    int areaIndexRequirement = 1, areaPrizeRequirement = 1;
    RewardRoadService* _road = nullptr;
    InventoryService* _inventory = nullptr;
};

// A player without the premium pass stands exactly at one of these steps.
class SeasonPassReminderRequirementCheckCommand : public CommandWithBooleanResult {
    DESCRIBED(SeasonPassReminderRequirementCheckCommand, CommandWithBooleanResult)
    bool Execute() override {
        const auto season = _seasons->Current();
        // The lambda below uses the season unchecked, so this test has to come first.
        if (season == nullptr || _inventory->IsSeasonPassVipActive()) return false;
        // Stops at the first step that matches, so later indices are neither tested nor logged. An
        // empty list gives false.
        return std::ranges::any_of(PrizeIndices, [&](int prizeId) {
            Log::Info(Format("prizeId {0} and seasonId: {1}", prizeId, season->Index()));
            return _pass->IsExactlyAtMilestoneRewardThreshold(season->Index(), prizeId);
        });
    }

    std::vector<int> PrizeIndices;
    SeasonProgressService* _seasons = nullptr;
    InventoryService* _inventory = nullptr;
    SeasonPassProgressService* _pass = nullptr;
};

// It has not been crafted yet.
class SizeUpTutorialRequirementCheckCommand : public CommandWithBooleanResult {
    DESCRIBED(SizeUpTutorialRequirementCheckCommand, CommandWithBooleanResult)
    bool Execute() override {
        // Name and size must match in the same entry, so owning the character in another size does
        // not stop the tutorial. An empty inventory passes.
        return std::ranges::none_of(_inventory->AllCharacters(), [this](const InventoryCharacter& owned) {
            return owned.CharacterName == tutorialSnorbelsName &&
                   owned.Size == PlacementType::CharacterMedium;
        });
    }

    std::string tutorialSnorbelsName = "Pim";
    InventoryService* _inventory = nullptr;
};

// Lets one tutorial depend on another being complete. It asks through a static function and so
// needs no injected service.
class TutorialCompleteRequirementCheckCommand : public CommandWithBooleanResult {
    DESCRIBED(TutorialCompleteRequirementCheckCommand, CommandWithBooleanResult)
    bool Execute() override { return TutorialService::IsTutorialComplete(tutorialId); }

    std::string tutorialId;
};

// Injected services start as null and the commands use them unchecked, so Execute may run only
// after injection. A new service pointer needs its place in Inject, just as a new setting needs a
// Field.
DESCRIBE(CanAffordCharacterRequirementCheckCommand) {
    Inject(&Self::_resources);
    Field<&Self::characterToFind>();
}
DESCRIBE(ReturnToMainMenuBeforeTutorialStartCommand) {
    Inject(&Self::_seasons);
}
DESCRIBE(RewardRoadRequirementCheckCommand) {
    Inject(&Self::_road, &Self::_inventory);
    Field<&Self::areaIndexRequirement>();
    Field<&Self::areaPrizeRequirement>();
}
DESCRIBE(SeasonPassReminderRequirementCheckCommand) {
    Inject(&Self::_seasons, &Self::_inventory, &Self::_pass);
    Field<&Self::PrizeIndices>();
}
DESCRIBE(SizeUpTutorialRequirementCheckCommand) {
    Inject(&Self::_inventory);
    Field<&Self::tutorialSnorbelsName>();
}
DESCRIBE(TutorialCompleteRequirementCheckCommand) {
    Field<&Self::tutorialId>();
}

}
