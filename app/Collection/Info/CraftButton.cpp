/*
 * Tells, outside the crafting screen, whether something can be crafted, as a badge with a number
 * or as a button with a reward bubble. The base class calls the virtual Refresh on creation, after
 * Setup and whenever a collection event of the inventory fires. An empty character name means all
 * characters; a set name narrows the counts, the badge and the reward to that one. The button
 * hands its name on to the notification nested in it.
 */
#include "app/Collection/Info/CraftButton.h"

#include "app/Navigation/NavigationCommands.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Crafting/CraftingService.h"
#include "player/Features/FeatureFlags.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

void ShowCraftReward(const EventRewardParameter* reward, SceneObject* bubble, SceneObject* iconParent) {
    if (bubble == nullptr || iconParent == nullptr) return;
    // Refresh calls this again and again; without clearing, each new icon would be added beside
    // the old one.
    iconParent->DestroyChildren();
    // The order of the tests matters: the icon is created only when the flag is on and the reward
    // is not null, as it is dereferenced there. If no icon can be made, the bubble stays hidden.
    bubble->SetActive(FeatureFlags::CraftingRewards && reward != nullptr &&
                      BaseEventRewardIcon::Create(*reward, *iconParent) != nullptr);
}

void CraftingSign::OnCreated() {
    // With the mode off the sign hides itself before it registers for any event, so inventory
    // changes do not reach it.
    if (!FeatureFlags::CraftingMode) return Owner().SetActive(false);
    for (auto* changed : InventoryService::CollectionEvents()) changed->Add(this, &Self::OnInventoryChanged);
    Refresh();
}

void CraftingSign::Setup(std::string characterName) {
    _characterName = std::move(characterName);
    Refresh();
}

bool CraftingSign::IsAnythingCraftable() const {
    // A locked feature answers false whatever the inventory holds, so callers may take true to
    // mean unlocked as well.
    if (!_craftingService->IsFeatureUnlocked()) return false;
    return _characterName.empty() ? _craftingService->CharacterCraftingAvailable()
                                  : _craftingService->CraftableCharacterSizeAmounts(_characterName) > 0;
}

void CraftingNotification::Refresh() {
    // With no name the number counts new sizes, while the badge below asks whether any crafting is
    // available.
    _craftableAmount->SetText(ToText(_characterName.empty()
                                         ? _craftingService->NewCharacterSizesToCraft()
                                         : _craftingService->CraftableCharacterSizeAmounts(_characterName)));
    _craftBadge->SetActive(IsAnythingCraftable());
}

void CraftButton::Refresh() {
    const bool isUnlocked = _craftingService->IsFeatureUnlocked(), isAvailable = IsAnythingCraftable();
    // The badge and the nested notification are optional on this button; its image and label are
    // not checked and must be set.
    if (_craftBadge != nullptr) _craftBadge->SetActive(isAvailable);
    if (_craftingNotification != nullptr) _craftingNotification->Setup(_characterName);
    // Three states, tested from the best down. Available implies unlocked, so the locked sprite is
    // reached only when both are false.
    _buttonImage->SetSprite(isAvailable  ? _craftableCharactersAvailableSprite.Get()
                            : isUnlocked ? _noCraftableCharactersSprite.Get()
                                         : _disabledSprite.Get());
    GetComponent<Button>()->SetInteractable(isUnlocked); // which greys all of it
    if (isUnlocked) _label->SetOutlineColor(isAvailable ? _craftableOutline : _noCraftableOutline);
    // The reward may be null, which hides the bubble.
    ShowCraftReward(_characterName.empty() ? _craftingService->GetFirstRewardAvailable()
                                           : _craftingService->GetRewardForCraft(_characterName),
                    _craftRewardBubble, _rewardParent);
}

void CraftButton::OpenFilteredCraftingPage(std::string_view characterName) {
    OpenCraftingCommand().Execute(characterName);
}

DESCRIBE(CraftingSign) {
    Inject(&Self::_craftingService);
    Field<&Self::_craftBadge>();
    Field<&Self::_characterName>();
}
DESCRIBE(CraftingNotification) {
    Field<&Self::_craftableAmount>();
}
DESCRIBE(CraftButton) {
    Field<&Self::_rewardParent>();
    Field<&Self::_craftRewardBubble>();
    Field<&Self::_buttonImage>();
    Field<&Self::_craftableCharactersAvailableSprite>();
    Field<&Self::_noCraftableCharactersSprite>();
    Field<&Self::_disabledSprite>();
    Field<&Self::_label>();
    Field<&Self::_craftableOutline>();
    Field<&Self::_noCraftableOutline>();
    Field<&Self::_craftingNotification>();
    Operation<&Self::OpenCraftingPage>();
}

}
