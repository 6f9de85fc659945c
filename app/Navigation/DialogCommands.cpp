/*
 * Carries out the commands that open dialogs of the main menu, and the purchase of a Snorbel.
 * Instance() is null outside the menu, and then no dialog opens. A Snorbel that comes as a reward
 * and one that is bought both end in PresentSnorbel, which looks up the source and its
 * description. Buying changes the inventory and the green cash before it presents, so a purchase
 * stands even when no dialog can show.
 */
#include "app/Navigation/DialogCommands.h"

#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/EventDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Collection/ItemServices.h"
#include "player/Events/EventHelper.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Rewards/PKXReward.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Shop/LimitedTimeStoreService.h"

namespace Snorb {

namespace {

using Dialogs = CollectionDialogs;

// Takes the count from the caller, since the reward command and Buy ask the inventory in different
// ways. Without the menu it returns and onClose is never run, so callers can't count on it.
void PresentSnorbel(const CharacterResource& character, int owned, std::function<void()> onClose,
                    const ResourceService& resources, const CharacterSourceDescriptionService& descriptions) {
    if (Dialogs::Instance() == nullptr) return;
    Dialogs::Instance()->InstantiateNewSnorbDialog(
        {.character = character,
         .source = resources.GetCharacterSource(character.Name),
         .sourceDescription = descriptions.DescriptionOf(character.Name, resources),
         .owned = owned,
         .isPurchased = true},
        std::move(onClose));
}

}

void OpenNewBackgroundDialogWithIdCommand::Execute(std::string rewardId) {
    // The sprite is fetched only as a test; the dialog is given the id alone.
    if (Dialogs::Instance() == nullptr || _backgroundRegistryService.GetSprite(rewardId) == nullptr) return;
    Dialogs::Instance()->InstantiateNewBackgroundDialog(rewardId);
}

void OpenNewStickerDialogWithIdCommand::Execute(std::string rewardId) {
    if (Dialogs::Instance() == nullptr || _stickerRegistryService.GetSprite(rewardId) == nullptr) return;
    Dialogs::Instance()->InstantiateNewStickerDialog(rewardId);
}

// Tests the kinds in turn and hands onClose to the one dialog that fits. It adds nothing to the
// inventory: the amount shown is what the player owns at this moment.
void OpenNewItemDialogCommand::Execute(const EventRewardParameter& rewardParameter,
                                       std::function<void()> onClose) {
    using Is = EventRewardParameterExtensions;
    if (Dialogs::Instance() == nullptr) return;
    if (Is::IsBackgroundReward(rewardParameter)) {
        Dialogs::Instance()->InstantiateNewBackgroundDialog(rewardParameter, std::move(onClose));
    } else if (Is::IsStickerReward(rewardParameter)) {
        Dialogs::Instance()->InstantiateNewStickerDialog(rewardParameter, std::move(onClose));
    } else if (Is::IsSnorbelsReward(rewardParameter)) {
        const CharacterResource* character =
            _resourceService.GetCharacter(Is::CleanCustomId(rewardParameter));
        // An id that names no character ends here, with onClose unrun.
        if (character == nullptr) return;
        PresentSnorbel(*character, _inventoryService.GetOwnedCharacterAmount(*character), std::move(onClose),
                       _resourceService, _characterSourceDescriptionService);
    }
}

void OpenSourceCollectionDialogCommand::Execute(CharacterSource value, int seasonId) {
    if (Dialogs::Instance() == nullptr)
        return Log::Error("Could not Instantiate Snorbdex CollectionDialog because "
                          "PKXInstantiatedPopupDialogController is null.");
    Dialogs::Instance()->InstantiateSnorbdexCollectionDialog(value, seasonId);
}

void OpenLeaderboardRewardsDialogCommand::Execute(std::string value) {
    const std::string id = EventHelper::IsRepeatingEvent(value) ? EventHelper::CurrentEventId() : value;
    // Whichever way the id was chosen, an empty one is logged and opens nothing.
    if (id.empty()) return Log::Error("Failed to get current collection event ID");
    Log::Info("OpenLeaderboardRewardsDialogCommand call parameter='" + value + "' => collectionEventId='" +
              id + "'");
    if (auto* dialogs = EventDialogs::Instance()) dialogs->InstantiateOneTimeLeaderboardRewardsDialog(id);
}

// ---- buying a Snorbel

bool PurchaseCharacterCommand::Buy(const CharacterResource& character, Action onDone) {
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    // Equal is enough: with 300 green cash a price of 300 passes and 301 is refused. A refusal
    // changes nothing and leaves onDone unrun.
    if (!character.IsBuyable() || player.GetNumGreenCash() < character.SnorbBuckPrice) return false;
    const CharacterSource source = _resourceService.GetCharacterSource(character.Name);
    _inventoryService.AddPurchasedSnorb(character.Name, source, PlacementType::CharacterSmall, "", "", true,
                                        true);
    player.SpendGreenCash(character.SnorbBuckPrice,
                          AnalyticsEventUtility::GetAnalyticsCharacterSourceName(source), "", character.Name,
                          true);
    // Built() may give null, and then the purchase goes on without the claim.
    if (Container* services = Container::Built()) services->Get<LimitedTimeStoreService>().Claim(character);
    // Asked only after AddPurchasedSnorb, because NewSnorbel::owned is to include the new copy.
    PresentSnorbel(character,
                   _inventoryService.GetOwnedCharacterAmount(character.Name, PlacementType::CharacterSmall),
                   std::move(onDone), _resourceService, _characterSourceDescriptionService);
    // True means bought, whether or not the dialog could open.
    return true;
}

// A refused purchase counts for no mission. The flag picks the place: true counts it for the feed,
// false passes it to the overload below, which looks at the source.
void PurchaseCharacterCommand::Execute(const CharacterResource& character, Action onDone,
                                       bool enableForFindTask) {
    if (!Buy(character, std::move(onDone))) return;
    // onDone has already been moved into Buy, so an empty action goes along; that overload uses
    // nothing but the source.
    if (!enableForFindTask)
        return Execute(character, {}, false, _resourceService.GetCharacterSource(character.Name));
    using enum DailyMissionTaskType;
    _dailyMissionsService.IncrementDailyMission(BuyAnySnorbelsFromFeed);
    _dailyMissionsService.IncrementDailyMission(FindAndBuySpecificSnorbels, character);
    // Passes the price as the amount: a Snorbel for 250 hands over 250.
    _dailyMissionsService.IncrementDailyMission(SpendVerozAvozeInFeed, character.SnorbBuckPrice);
}

// Buys nothing. Sources other than these two are not counted, so a Snorbel from elsewhere, bought
// with the flag false, moves no mission.
void PurchaseCharacterCommand::Execute(const CharacterResource&, Action, bool, CharacterSource source) {
    if (source != CharacterSource::PermanentStore && source != CharacterSource::LtsPool) return;
    _dailyMissionsService.IncrementDailyMission(DailyMissionTaskType::BuyAnySnorbelsFromStore);
}

DESCRIBE(OpenLeaderboardRewardsDialogAction) {
    Inject(&Self::_command);
    Operation<&Self::Execute>();
}

}
