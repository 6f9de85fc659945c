/*
 * Fills in the icons for counted, timed, multiplier and currency rewards, makes closed chests, and
 * puts the greatest prize into its box. Where SetIcon shows an amount, it first keeps the reward
 * in _rewardParameters; the counting methods of InfiniteOrFixedEventRewardIcon read that copy, so
 * SetIcon must come before them. Chests come from the icon dictionary through
 * ChestEventRewardIcon::Create, while TopPrizeUIController asks BaseEventRewardIcon::Create.
 * Either may yield no icon.
 */
#include "common/Events/Rewards/EventRewardIcons.h"

#include "common/Events/Rewards/EventRewardIconDictionaryDataAsset.h"
#include "common/Events/Screens/Showing.h"
#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

// At most one of the two parents is shown. Without text both are hidden, and the displayed
// quantity stays what it was.
void InfiniteOrFixedEventRewardIcon::SetIcon(const EventRewardParameter& reward, bool showText) {
    _rewardParameters = reward;
    Show(_fixedRewardParent, showText && !reward.RewardTypeIsInfinite());
    Show(_infiniteRewardParent, showText && reward.RewardTypeIsInfinite());
    if (showText) SetRewardQuantityDisplay(reward.RewardQuantity);
}

void InfiniteOrFixedEventRewardIcon::SetRewardQuantityDisplay(int quantity) {
    // The cap is the stored reward's quantity: asked for 8 of a reward of 5, it shows 5. Only the
    // upper end is bounded.
    _displayedQuantity = std::min(quantity, _rewardParameters.RewardQuantity);
    if (_rewardParameters.RewardTypeIsInfinite())
        return Write(_infiniteRewardText, _suffixes.TextOf(_displayedQuantity));
    const bool isCoins = _rewardParameters.EventReward == EventRewardType::Coins;
    Write(_fixedRewardText, Format(isCoins ? "{0:N0}" : "x{0:N0}", _displayedQuantity));
}

void InfiniteOrFixedEventRewardIcon::IncrementDisplayedQuantity(int amount) {
    // With 7 of 10 shown, adding 5 gives 12, which is then cut to 10. The cut comes after the sum,
    // so a plain + could overflow before it took effect.
    SetRewardQuantityDisplay(SaturatedSum(_displayedQuantity, amount));
}

void InfiniteOrFixedEventRewardIcon::SetTextPosition(TextPosition textPosition) {
    // Any other position leaves the layout as it is.
    if (textPosition != TextPosition::CENTER && textPosition != TextPosition::TOP) return;
    const float height = textPosition == TextPosition::TOP ? 1 : 0.5f;
    for (SceneObject* parent : {_fixedRewardParent.Get(), _infiniteRewardParent.Get()}) {
        if (parent == nullptr) continue;
        UIRect& rect = *parent->GetRect();
        // Pivot and both anchors get the same height, which ties the parent to one level instead
        // of stretching it between two. The x values are kept. The offset set last is measured
        // from the anchor, so it has to change along with it.
        rect.SetPivot({rect.Pivot().x, height});
        rect.SetAnchorMin({rect.AnchorMin().x, height});
        rect.SetAnchorMax({rect.AnchorMax().x, height});
        rect.SetAnchoredPosition(
            {rect.AnchoredPosition().x, textPosition == TextPosition::TOP ? -10.f : -40.f});
    }
}

void MultiplierEventRewardIcon::SetIcon(const EventRewardParameter& reward, bool showText) {
    _rewardParameters = reward;
    Show(_infiniteRewardParent, showText);
    // The text is written even while its parent is hidden, so it is right if the parent is shown
    // later.
    Write(_infiniteRewardText, _suffixes.TextOf(reward.RewardQuantity));
}

void GreenCashEventRewardIcon::SetIcon(const EventRewardParameter& reward, bool showText) {
    _rewardParameters = reward;
    Show(_amountText, showText);
    Write(_amountText, ToText(reward.RewardQuantity, "N0"));
}

ChestEventRewardIcon* ChestEventRewardIcon::Create(ChestRewardType type, SceneObject& slot) {
    const EventRewardIconDictionaryDataAsset* icons = EventRewardIconDictionaryDataAsset::Current();
    // No dictionary, no entry, and a template of some other icon class all end as a null source,
    // so nothing has been made in the slot when null is returned.
    const ChestEventRewardIconParameter* entry =
        icons != nullptr ? icons->GetChestIconParameter(type) : nullptr;
    const auto* source =
        entry != nullptr ? As<ChestEventRewardIcon>(entry->ChestIconTemplate.Get()) : nullptr;
    if (source == nullptr) return nullptr;
    ChestEventRewardIcon* chest = Instantiate(*source, &slot);
    chest->FitInto(slot);
    return chest;
}

EventRewardIconDescription*
ChestEventRewardIcon::SetUpDescriptionPanel(const EventRewardList& rewards, Canvas* parentCanvas,
                                            EventRewardIconDescription::CornerAnchor defaultAnchor) {
    if (_descriptionTemplate == nullptr) return nullptr;
    // The panel is made on the first call and reused afterwards. The click handler is added
    // together with it, since adding it on each call could run OnToggle more than once for a tap.
    if (_eventRewardDescriptionInstance == nullptr) {
        _eventRewardDescriptionInstance = Instantiate(*_descriptionTemplate, _descriptionParent.Get());
        _showDescriptionButton->click.Add(_eventRewardDescriptionInstance.Get(),
                                          &EventRewardIconDescription::OnToggle);
    }
    // An icon with a description template needs a button as well; the image is optional.
    _showDescriptionButton->SetInteractable(true);
    if (_showDescriptionImage != nullptr) _showDescriptionImage->SetEnabled(true);
    _eventRewardDescriptionInstance->SetUp(rewards, parentCanvas, defaultAnchor);
    // Hiding after the set-up leaves the panel closed, even if it was open when new rewards came
    // in.
    _eventRewardDescriptionInstance->Hide();
    return _eventRewardDescriptionInstance;
}

void TopPrizeUIController::Init(const EventRewardParameter* reward) {
    if (reward == nullptr) return;
    const bool isSkin = reward->EventReward == EventRewardType::IdleSkin;
    Show(_skinPrizeRewardParent, isSkin);
    Show(_nonSkinPrizeRewardParent, !isSkin);
    SceneObject* slot = isSkin ? _skinPrizeRewardIconParent : _nonSkinPrizeRewardIconParent;
    if (slot == nullptr) return;
    // Clears out the icon of an earlier Init, which would otherwise stay beside the new one.
    slot->DestroyChildren();
    if (BaseEventRewardIcon* icon = BaseEventRewardIcon::Create(*reward, *slot, false))
        icon->HideIconBacking(true);
}

DESCRIBE(InfiniteOrFixedEventRewardIcon) {
    Field<&Self::_fixedRewardParent>();
    Field<&Self::_fixedRewardText>();
    Field<&Self::_infiniteRewardParent>();
    Field<&Self::_infiniteRewardText>();
}

DESCRIBE(MultiplierEventRewardIcon) {
    Field<&Self::_infiniteRewardParent>();
    Field<&Self::_infiniteRewardText>();
}

DESCRIBE(GreenCashEventRewardIcon) {
    Field<&Self::_amountText>();
}

// The panel instance is left out because SetUpDescriptionPanel makes it at run time.
DESCRIBE(ChestEventRewardIcon) {
    Field<&Self::_descriptionTemplate>();
    Field<&Self::_descriptionParent>();
}

DESCRIBE(TopPrizeUIController) {
    Field<&Self::_skinPrizeRewardParent>();
    Field<&Self::_skinPrizeRewardIconParent>();
    Field<&Self::_nonSkinPrizeRewardParent>();
    Field<&Self::_nonSkinPrizeRewardIconParent>();
}

}
