/*
 * Puts single items on screen: their icon in a grid, what can be done with them, their sources,
 * and a tooltip. CreateAll makes the icons, and each passes its item to a state view, which works
 * the state out anew on every OnFrame and again on a click. Drawing and pressing therefore follow
 * the same rule, GetItemState. Icons, state views and the tooltip keep what Show or Init gave
 * them, so these must run before a click is handled.
 */
#include "common/Spare/Collection/ItemViews.h"

#include "common/Spare/Collection/CollectionManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

using ItemState = CollectionItemStateView::ItemState;

void PurchaseButton::Show(const CurrencyRewardSource& cost) {
    _viewParent->SetActive(true);
    // Hide turns off just _viewParent, but the button's own object is switched on too, in case it
    // was left inactive.
    _button->Owner().SetActive(true);
    _amountText->SetText(ToText(cost.Amount));
    _currencyIcon->SetSprite(cost.GetIcon());
    _button->SetInteractable(cost.CanAfford());
}

void PurchaseButton::AddClickListener(std::function<void()> callback) {
    _button->click.Add(std::move(callback));
}

// ---- an item's state

void CollectionItemStateView::OnCreated() {
    // One handler serves all the buttons under this object. It chooses by the item's state, not by
    // which button was pressed.
    for (Button* button : GetComponentsInChildren<Button>(true)) button->click.Add(this, &Self::HandleClick);
}

void CollectionItemStateView::Show(const CollectionItem& item, std::string_view) {
    _item = item;
    // Draws at once, so the old item's state isn't left on screen until the next OnFrame.
    OnFrame();
}

// The first test that fits decides, so the order matters. An uncollected item whose priced source
// has purchases left is PURCHASEABLE, and the same item once collected is UPGRADEABLE. With no
// priced source those two become LOCKED and NOT_UPGRADEABLE.
ItemState CollectionItemStateView::GetItemState() const {
    if (!_item) return ItemState::NONE;
    const Reward& reward = *_item->Reward();
    if (reward.IsFulyUpgraded()) return ItemState::FULLY_UPGRADED;
    const auto source = _item->GetPurchaseableSource();
    if (source == nullptr || source->GetCurrencyReward() == nullptr)
        return reward.IsCollected() ? ItemState::NOT_UPGRADEABLE : ItemState::LOCKED;
    // A used-up source ends here whether or not the item is collected, so the two answers below
    // both mean that a purchase is left.
    if (_item->WasPurchasedMaxTimes(source->GetSourceType())) return ItemState::NOT_UPGRADEABLE;
    return reward.IsCollected() ? ItemState::UPGRADEABLE : ItemState::PURCHASEABLE;
}

void CollectionItemStateView::OnFrame() {
    const ItemState state = GetItemState();
    // Before the first Show there is no item, and the views stay as they were.
    if (state == ItemState::NONE) return;
    if (state == ItemState::PURCHASEABLE) {
        // PURCHASEABLE is returned only after the source and its currency reward were both found,
        // which is why neither is tested here.
        _purchaseButton->Show(*_item->GetPurchaseableSource()->GetCurrencyReward());
    } else {
        _purchaseButton->Hide();
    }
    _upgradeable->SetActive(state == ItemState::UPGRADEABLE);
    _locked->SetActive(state == ItemState::LOCKED);
    _notUpgradeable->SetActive(state == ItemState::NOT_UPGRADEABLE);
    _fullyUpgraded->SetActive(state == ItemState::FULLY_UPGRADED);
}

// An item that belongs to no collection opens no dialog.
static void ShowInfo(const CollectionItem& item, std::string_view source) {
    if (const Collection* collection = item.GetCollection())
        CollectionManager::Instance()->ShowCollectionItemInfoDialog(
            item, collection->GetPurchaseCurrencies(source), {});
}

void CollectionItemStateView::HandleClick() {
    const ItemState state = GetItemState();
    if (state == ItemState::NONE) return;
    // An UPGRADEABLE item has a price too, but it leads to the information like the rest. Only the
    // first purchase is paid from here.
    if (state != ItemState::PURCHASEABLE) return ShowInfo(*_item, {});
    const auto source = _item->GetPurchaseableSource();
    const auto cost = source->GetCurrencyReward();
    // The state says nothing about the balance: an item that is too dear is still PURCHASEABLE, so
    // this must be asked before Spend.
    if (!cost->CanAfford()) return;
    cost->Spend();
    _item->Purchase("", "", source->GetSourceType());
}

// ---- its icon

void CollectionItemIcon::OnCreated() {
    _mainButton->click.Add(this, &Self::OnInfoClicked);
}

// Has to run before Item() or a click, as both dereference _item. The source is copied into a
// string, so the view passed in may end after the call.
void CollectionItemIcon::Init(const CollectionItem& item, std::string_view source) {
    _stateView->Show(item, source);
    _item = item;
    _source = source;
}

void CollectionItemIcon::OnInfoClicked() {
    ShowInfo(*_item, _source);
}

void CollectionItemIcon::CreateAll(const Collection& collection, std::string_view rewardSource,
                                   SceneObject& parent) {
    // Calling this again for the same parent replaces the grid instead of adding to it.
    parent.DestroyChildren();
    for (const CollectionItem& item : collection.GetItems()) {
        // An item without a matching icon is logged and skipped, so 8 items with one unmatched
        // give 7 icons.
        if (const CollectionItemIcon* source = CollectionManager::Instance()->GetIcon(item.Config())) {
            Instantiate(*source, &parent)->Init(item, rewardSource);
        } else {
            Log::Error("There is no collection icon for a " + item.Reward()->GetRewardType());
        }
    }
}

// ---- its sources

void RewardSourceView::Show(RewardSourcePtr source) {
    _source = std::move(source);
    const bool isLocked = CollectionManager::Instance()->ShouldUseTooltip(_source.get()) ||
                          As<LevelLockedRewardSource>(_source.get()) != nullptr;
    // A lock wins over a price: the cost stays null for a locked source even if it has one. So
    // exactly one of the three views below is on. An unlocked source with a cost shows the
    // purchase button, and one without shows the view button.
    const CurrencyRewardSource* cost = isLocked ? nullptr : As<CurrencyRewardSource>(_source.get());
    _purchaseButton->Owner().SetActive(cost != nullptr);
    _viewButton->Owner().SetActive(cost == nullptr && !isLocked);
    _locked->SetActive(isLocked);
    if (cost == nullptr) return;
    _amountText->SetText(ToText(cost->Amount));
    _currencyIcon->SetSprite(cost->GetIcon());
    _purchaseButton->SetInteractable(cost->CanAfford());
}

void RewardSourceView::OnPurchaseClicked() {
    const CurrencyRewardSource* cost = As<CurrencyRewardSource>(_source.get());
    // Spending is left to the callback. It is copied before the call, so it may set another
    // callback on this view without destroying itself while it runs.
    if (const auto callback = _purchaseCallback; callback && cost != nullptr && cost->CanAfford()) callback();
}

void CollectionItemTooltip::OnCreated() {
    // An object that SetInstance turns down gets no listener and isn't hidden here.
    if (!SetInstance()) return;
    _goButton->click.Add(this, &Self::OnGoClicked);
    Hide();
}

void CollectionItemTooltip::Show(const CollectionItemIcon& icon) {
    _source = icon.Item().LegacyRewardSource();
    _parent->SetPosition(icon.Owner().Position());
    _parent->SetActive(true);
    const bool leadsThere = _source->CanGoToUI();
    _goButton->Owner().SetActive(leadsThere);
    _text->Owner().SetActive(leadsThere);
    _noButtonText->Owner().SetActive(!leadsThere);
    (leadsThere ? _text : _noButtonText)->SetText(_source->GetTooltip());
    // Ends the timer of an earlier Show. With one at 0 and another at 1.5 seconds, the first timer
    // would hide the tooltip at 2 instead of 3.5.
    StopAllRoutines();
    StartRoutine(HideLater());
}

Routine CollectionItemTooltip::HideLater() {
    co_await Seconds(TIME_TO_HIDE);
    Hide();
}

void CollectionItemTooltip::Hide() {
    // Leaves _source alone, which OnGoClicked still needs after hiding. A timer still running will
    // merely switch the parent off again.
    _parent->SetActive(false);
}

void CollectionItemTooltip::OnGoClicked() {
    Hide();
    // The local pointer keeps the source alive during GoToUI, even if _source is replaced
    // meanwhile.
    if (const RewardSourcePtr source = _source) source->GoToUI();
}

void WhereToFindUI::Show(const CollectionItem& item) {
    Owner().SetActive(true);
    // The second number is the item's own maximum and the same on each line: with a maximum of 3,
    // sources offering 1 and 2 read "1 / 3" and "2 / 3".
    _lines.Fill(*_textTemplate, *_textParent, item.GetRewardSources(),
                [&](Text& line, const RewardSourcePtr& source) {
                    line.SetText(Format("{0} / {1} from {2}", source->CountAvailable,
                                        item.Reward()->GetMaxUpgradeCount(), source->GetName()));
                });
}

DESCRIBE(PurchaseButton) {
    Field<&Self::_button>();
    Field<&Self::_currencyIcon>();
    Field<&Self::_amountText>();
    Field<&Self::_viewParent>();
}
DESCRIBE(CollectionItemStateView) {
    Field<&Self::_purchaseButton>();
    Field<&Self::_upgradeable>();
    Field<&Self::_locked>();
    Field<&Self::_notUpgradeable>();
    Field<&Self::_fullyUpgraded>();
}
DESCRIBE(CollectionItemIcon) {
    Field<&Self::_stateView>();
    Field<&Self::_mainButton>();
}
DESCRIBE(CollectionItemIcons) {
    Field<&Self::Icons>();
}
DESCRIBE(RewardSourceView) {
    Field<&Self::_purchaseButton>();
    Field<&Self::_viewButton>();
    Field<&Self::_currencyIcon>();
    Field<&Self::_locked>();
    Field<&Self::_amountText>();
    Operation<&Self::OnPurchaseClicked>();
}
DESCRIBE(CollectionItemTooltip) {
    Field<&Self::_text>();
    Field<&Self::_noButtonText>();
    Field<&Self::_goButton>();
    Field<&Self::_parent>();
}
DESCRIBE(CollectionItemTooltipOption) {}

DESCRIBE(WhereToFindUI) {
    Field<&Self::_textTemplate>();
    Field<&Self::_textParent>();
}

}
