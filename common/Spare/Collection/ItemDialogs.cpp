/*
 * Fills the dialogs that tell where one collection item can be had. The where-to-get dialog asks
 * each section under it whether it answers for the item, then hands the item over to be shown. The
 * currency section keeps a copy of it, and a later press pays for and purchases that copy, so Show
 * has to come before any click.
 */
#include "common/Spare/Collection/ItemDialogs.h"

#include "common/Hud/CurrencyUI.h"
#include "common/Rewards/RewardsManager.h"
#include "common/Spare/Collection/CollectionManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

// The source is matched by its type name as text, so renaming that type without changing this
// string would keep the section hidden.
bool WhereToGetAlreadyOwnedSection::ShouldShow(const CollectionItem& item) const {
    return item.LegacyRewardSource()->GetSourceType() == "AlreadyOwnedRewardSource";
}

bool WhereToGetLockedSection::ShouldShow(const CollectionItem& item) const {
    return item.LegacyRewardSource()->GetSourceType() == "LevelLockedRewardSource";
}

bool WhereToGetCurrencySection::ShouldShow(const CollectionItem& item) const {
    return item.GetCurrencyRewardSource(CollectionRewardSource::SOURCE) != nullptr;
}

// Needs ShouldShow to have answered true for the same item, because the cost is used here without
// a null test.
void WhereToGetCurrencySection::Show(const CollectionItem& item) {
    // The base call stores the item that OnPurchaseClicked reads later.
    CollectionItemWhereToGetSection::Show(item);
    const auto cost = item.GetCurrencyRewardSource(CollectionRewardSource::SOURCE);
    _currencyIcon->SetSprite(cost->GetIcon());
    if (_currencies != nullptr) _currencies->Show(cost->GetCurrencyType());
    _costText->SetText(ToText(cost->Amount));
    _purchaseButton->SetInteractable(cost->CanAfford());
    // This and the text below get opposite values, so one of the two is active for any balance.
    _canAfford->SetActive(cost->CanAfford());
    _cantAffordText->Owner().SetActive(!cost->CanAfford());
    _cantAffordText->SetText(cost->GetCantAffordText());
}

void WhereToGetCurrencySection::OnPurchaseClicked() {
    // Asked anew, so that nothing is paid for what can't be had any more.
    const auto cost = _item->GetCurrencyRewardSource(CollectionRewardSource::SOURCE);
    if (cost == nullptr || !cost->CanAfford()) return;
    // Nothing is read back from Spend, so the CanAfford test above is what decides whether the
    // purchase goes on.
    cost->Spend();
    _item->Purchase("", "", CollectionRewardSource::SOURCE);
    GetComponentInParent<BasePopupDialogController>()->CloseDialog();
}

void CollectionItemWhereToGetDialog::Show(const CollectionItem& item) {
    RewardsManager::ShowIcon(item.Reward(), *_rewardIconParent);
    _titleText->SetText(item.GetDisplayName());
    // When several sections answer, the order of the search decides which one is given the item.
    CollectionItemWhereToGetSection* last = nullptr;
    for (auto* section : GetComponentsInChildren<CollectionItemWhereToGetSection>(true)) {
        const bool answers = section->ShouldShow(item);
        section->Owner().SetActive(answers);
        if (answers) last = section;
    }
    if (last == nullptr) return Log::Error("Cannot find section for: " + item.GetDisplayName());
    last->Show(item);
}

void CollectionsInstructionDialog::OpenDialog() {
    OneTimeDialog::OpenDialog();
    // Without this, each opening would add another icon beside the earlier one.
    _rewardIconParent->DestroyChildren();
    RewardsManager::ShowIcon(_rewardToDisplay, *_rewardIconParent);
}

void CollectionInfoButton::OnCreated() {
    // The manager is looked up at the click, so it needn't exist yet when the button is created.
    _button->click.Add(*this, [] { CollectionManager::Instance()->ShowInstructionsDialog(); });
}

DESCRIBE(CollectionItemInfoDialog) {}
DESCRIBE(CollectionItemWhereToGetSection) {}
DESCRIBE(WhereToGetAlreadyOwnedSection) {}
DESCRIBE(WhereToGetLockedSection) {}
DESCRIBE(WhereToGetCurrencySection) {
    Field<&Self::_cantAffordText>();
    Field<&Self::_costText>();
    Field<&Self::_canAfford>();
    Field<&Self::_currencyIcon>();
    Field<&Self::_purchaseButton>();
    Field<&Self::_currencies>();
    Operation<&Self::OnPurchaseClicked>();
}
DESCRIBE(CollectionItemWhereToGetDialog) {
    Field<&Self::_titleText>();
    Field<&Self::_rewardIconParent>();
}
DESCRIBE(CollectionsInstructionDialog) {
    Field<&Self::_rewardIconParent>();
    Field<&Self::_rewardToDisplay>();
}
DESCRIBE(CollectionInfoButton) {
    Field<&Self::_button>();
}

}
