/*
 * Shows the chain as a row of at most MAX_PANELS panels, of which only the front one can be
 * pressed. A panel does not act on its own success: OnFrame sees that the organizer has completed
 * the step, by whatever route, and starts AnimateProductPurchase. That routine calls back into the
 * dialog, which drops the panel from the row, moves the others up and adds a new one at the end.
 * The shrink animation then unlocks the next button and destroys the old panel.
 */
#include "common/Events/Offers/IAPTreasureEventDialog.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/Events/EventManager.h"
#include "common/Events/Offers/EventPurchases.h"
#include "common/Events/Offers/IAPTreasureEvent.h"
#include "common/Events/Screens/EventDingDongs.h"
#include "common/Events/Screens/Showing.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

// ---- one offer

void IAPTreasureEventItemPanel::SetUpEventItemPanel(const IAPTreasureEventOrganizer& organizer, int step,
                                                    int activeIndex, Action onStepSuccess,
                                                    Action onStepComplete) {
    _eventID = organizer.EventID();
    _stepIndex = step;
    _step = organizer.EventData().IAPEventSteps()[size_t(step)];
    _analyticsSubsource = organizer.EventData().AnalyticsSubsource();
    // Chest rewards go first because ShowRewards gives the chest the first container and
    // AnimateProductPurchase walks rewards and containers in the same order. Coins, then two chest
    // rewards, become the two chest rewards, then coins. Only the panel's own copy of the step is
    // reordered.
    std::ranges::stable_partition(_step.StepRewards, &EventRewardParameter::IsInChest);
    ShowRewards();

    // With adverts disabled or no image set, the price text shows instead. ClaimReward asks about
    // adverts again on the press, as the answer may have changed.
    const bool needsAdvert = _step.IsVideoAd && AdsProviderBase::AdsAreEnabled() && _videoAdImage != nullptr;
    Show(_videoAdImage, needsAdvert);
    Show(_priceText, !needsAdvert);
    _step.IsFreeReward() ? Write(_priceText, _freeText)
                         : EventPurchases::ShowPrice(*_priceText, _step.ProductID);
    _purchaseButton->click.Add(this, _step.IsFreeReward() ? &Self::ClaimReward : &Self::PurchaseProduct);
    AllowButtonInteractivity(activeIndex == 0);

    _activeIndex = activeIndex;
    UpdateActiveState();
    _onStepSuccess = std::move(onStepSuccess);
    _animatorHandler->AddListener(SHRINK_ANIMATOR_STATE, std::move(onStepComplete));
    // The panel destroys itself on leaving the shrink state; by then the dialog has already
    // dropped it from its row.
    _animatorHandler->AddListenerExit(SHRINK_ANIMATOR_STATE, [this] { Owner().Destroy(); });
}

// All that lies in the chest shares its icon and its container.
void IAPTreasureEventItemPanel::ShowRewards() {
    for (const DingDongContainer_UI* container : _dingDongContainers) Show(container, false);
    size_t used = 0;
    const auto takeSlot = [&](int spaces) -> SceneObject& {
        Show(_dingDongContainers[used], true);
        _dingDongContainers[used++]->SetActiveSpaces(spaces);
        SceneObject* slot = SceneObject::Create("Reward", _rewardParent);
        slot->MakeRect().SetSizeDelta(_rewardSize);
        return *slot;
    };
    const auto inChest =
        std::ranges::count_if(_step.StepRewards, [&](const auto& reward) { return _step.IsInChest(reward); });
    // One container with a space for each chest reward, so three of them take one icon and three
    // spaces. It is taken before the loop, which keeps it at index 0.
    if (inChest > 0) ChestEventRewardIcon::Create(_step.ChestType, takeSlot(int(inChest)));
    for (const EventRewardParameter& reward : _step.StepRewards) {
        // Rewards left over when the containers run out get no icon, but stay in _step and are
        // still announced.
        if (!_step.IsInChest(reward) && used < _dingDongContainers.size())
            BaseEventRewardIcon::Create(reward, takeSlot(1));
    }
}

void IAPTreasureEventItemPanel::UpdateActiveState() {
    constexpr std::string_view Places[] = {"Active", "OneStepAway", "TwoStepsAway", "HidePanel"};
    // Counts down after each use: a panel set up at 2 shows TwoStepsAway, then OneStepAway, then
    // Active on later calls. It then stands at -1, so the front panel ignores further calls.
    // Places from 3 upwards are hidden.
    if (_activeIndex >= 0) _itemPanelAnimator->SetTrigger(Places[std::min(_activeIndex--, 3)]);
}

void IAPTreasureEventItemPanel::AllowButtonInteractivity(bool allowed) {
    _purchaseButton->SetInteractable(allowed);
}

void IAPTreasureEventItemPanel::ScaleInPanel() {
    _itemPanelAnimator->SetTrigger("ScaleInPanel");
}

void IAPTreasureEventItemPanel::ScaleOutPanel() {
    _itemPanelAnimator->SetTrigger("ScaleOutPanel");
    SoundManager::TryPlayIfSet(_panelCloseSFX);
}

// False when the event is over, or the chain is past this step.
static bool Take(const std::string& eventID, int step) {
    BaseEventOrganizer* organizer = EventManager::FindOrganizer(eventID);
    // The step is checked before the claim because UpdateEventProgress_Manual takes no index and
    // moves the chain on by one. A late call for step 2 would otherwise take step 3.
    return organizer != nullptr && !organizer->IsStepCompleted(step) &&
           organizer->UpdateEventProgress_Manual();
}

void IAPTreasureEventItemPanel::ClaimReward() {
    if (!_step.IsVideoAd || !AdsProviderBase::AdsAreEnabled()) return void(Take(_eventID, _stepIndex));
    // What was watched counts, whatever has become of the dialog and its event.
    EventPurchases::ShowRewardedAd("freemiumRewardAd", _purchaseButton->Owner(),
                                   [eventID = _eventID, index = _stepIndex, step = _step] {
                                       if (!Take(eventID, index))
                                           EventPurchases::PayWithoutEvent(step, step.ProductID);
                                   });
}

void IAPTreasureEventItemPanel::PurchaseProduct() {
    AllowButtonInteractivity(false);
    // No success callback is given, since OnFrame notices the completed step. The other one checks
    // _isTaken so that it does not enable a button whose step was settled in the meantime.
    EventPurchases::Buy(_step, _analyticsSubsource, *this, {},
                        [this] { AllowButtonInteractivity(!_isTaken); });
}

// The panel goes once its step is settled, by whatever purchase.
void IAPTreasureEventItemPanel::OnFrame() {
    const BaseEventOrganizer* organizer = EventManager::FindOrganizer(_eventID);
    if (_isTaken || organizer == nullptr || !organizer->IsStepCompleted(_stepIndex)) return;
    // Set before the routine starts, so that later frames return early and the panel is animated
    // and dropped from the row just once.
    _isTaken = true;
    AllowButtonInteractivity(false);
    StartRoutine(AnimateProductPurchase());
}

Routine IAPTreasureEventItemPanel::AnimateProductPurchase() {
    // Waits until the purchase dialog has gone, so that the animation does not play behind it.
    co_await Until([] { return !EventPurchases::IsShowingIAPDialog(); });
    _itemPanelAnimator->SetTrigger("ClaimPrizes");
    // Takes this panel out of the dialog's row, but the object lives on, so the routine can go on
    // using its members.
    _onStepSuccess();

    const EventDingDongFactory* notices = EventDingDongFactory::Instance();
    // With no notice to show, nothing would call ScaleOutPanel later, so the panel leaves at once.
    if (notices == nullptr || _step.StepRewards.empty()) co_return ScaleOutPanel();
    size_t container = 0;
    for (size_t i = 0; i < _step.StepRewards.size(); i++) {
        const bool hasNext = container + 1 < _dingDongContainers.size() &&
                             _dingDongContainers[container + 1]->Owner().ActiveSelf();
        // Moves on when the container is full and the next one is in use. After two chest rewards
        // in container 0, a loose reward goes to container 1. Without a next one, the remaining
        // notices stay in the last container.
        if (!_dingDongContainers[container]->IsSpotAvailable() && hasNext) {
            co_await Seconds(0.1f);
            container++;
        }
        const bool isLast = i + 1 == _step.StepRewards.size();
        // Only the last notice carries the callback, so the panel starts to leave once and not
        // before all rewards have been announced.
        notices->CreateRewardDingDong(_step.StepRewards[i],
                                      _dingDongContainers[container]->GetAvailableSpace(),
                                      isLast ? Action([this] { ScaleOutPanel(); }) : Action());
        SoundManager::TryPlayIfSet(_dingDongSFX);
        co_await Seconds(0.2f);
    }
}

// ---- the chain

void IAPTreasureEventDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    BaseEventDialog::SetUpDialog(eventID, originIcon);
    CreateEventPanels();
    if (_itemPanels.size() == MAX_PANELS) _itemPanels.back()->ScaleInPanel();
}

void IAPTreasureEventDialog::CreateEventPanels() {
    const auto* organizer = As<IAPTreasureEventOrganizer>(Organizer());
    if (organizer == nullptr || organizer->IsFinalStepCompleted()) return;
    int step = organizer->GetCurrentEventStepIndex();
    // Panels of steps that were taken may still be on their way out.
    if (!_itemPanels.empty()) step = std::max(step, _itemPanels.back()->StepIndex() + 1);
    // The row's size before the push is the new panel's place: 0 makes it active at once. With
    // steps 3 and 4 in the row, step 5 comes next at place 2, if MAX_PANELS allows.
    for (; step <= organizer->GetFinalEventStepIndex() && _itemPanels.size() < MAX_PANELS; step++) {
        IAPTreasureEventItemPanel* panel = Instantiate(*_IAPTreasureItemPanel, _offerContentParent.Get());
        panel->Owner().SetName("Step" + std::to_string(step));
        panel->SetUpEventItemPanel(
            *organizer, step, int(_itemPanels.size()), [this] { UpdateActivePanels(); },
            [this] { OnStepComplete(); });
        _itemPanels.push_back(panel);
    }
}

void IAPTreasureEventDialog::UpdateActivePanels() {
    // The present panels move up before the new one is created. The new panel sets its own place
    // in SetUpEventItemPanel, and this loop would move it one too far.
    for (IAPTreasureEventItemPanel* panel : _itemPanels) panel->UpdateActiveState();
    _itemPanels.erase(_itemPanels.begin());
    CreateEventPanels();
}

void IAPTreasureEventDialog::OnStepComplete() {
    // An empty row means that the last step has shrunk away, as CreateEventPanels adds nothing
    // once the chain is complete. Otherwise the front panel is already the successor, and its
    // button was locked until now.
    if (_itemPanels.empty()) return CloseDialog();
    _itemPanels.front()->AllowButtonInteractivity(true);
    if (_itemPanels.size() == MAX_PANELS) _itemPanels.back()->ScaleInPanel();
}

DESCRIBE(IAPTreasureEventItemPanel) {
    Field<&Self::_itemPanelAnimator>();
    Field<&Self::_animatorHandler>();
    Field<&Self::_rewardParent>();
    Field<&Self::_rewardSize>();
    Field<&Self::_dingDongContainers>();
    Field<&Self::_dingDongSFX>();
    Field<&Self::_panelCloseSFX>();
    Field<&Self::_purchaseButton>();
    Field<&Self::_priceText>();
    Field<&Self::_freeText>();
    Field<&Self::_videoAdImage>();
}

// The row of panels is not listed, as CreateEventPanels builds it at run time from the organizer's
// progress.
DESCRIBE(IAPTreasureEventDialog) {
    Field<&Self::_offerContentParent>();
    Field<&Self::_IAPTreasureItemPanel>();
}

}
