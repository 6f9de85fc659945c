/*
 * Runs a chain of offers in which one saved index, LastCompletedStepIndex, is the whole progress.
 * A purchase and a claimed gift both end in CompleteStep, which moves the index on by one, gives
 * the rewards and begins presenting them. When the event expires, gifts directly behind the last
 * completed step are added through TakeWaitingGifts.
 */
#include "common/Events/Offers/IAPTreasureEvent.h"

#include "common/Events/Offers/EventPurchases.h"
#include "engine/Core/Describe.h"

namespace Common {

IAPTreasureEventDataAsset::IAPTreasureEventDataAsset() {
    _iconLocation = IconLocation::RIGHT;
    _preferredIconSlot = 1;
}

std::shared_ptr<BaseEventOrganizer> IAPTreasureEventDataAsset::NewOrganizer() const {
    return std::make_shared<IAPTreasureEventOrganizer>();
}

bool IAPTreasureEventOrganizer::UpdateEventProgress_Manual() {
    Note("IAPTreasureEventOrganizer", "Update Progress (Manual) Running Event");
    // A claim brings no scene with it, so the flag is set here; otherwise the value from the last
    // purchase would decide whether counters are refreshed.
    _iapReturnedOnValidDialogTargetScene = true;
    CompleteStep();
    return true;
}

bool IAPTreasureEventOrganizer::IsForSale(std::string_view productID) const {
    return !IsFinalStepCompleted() &&
           EventData().IAPEventSteps()[size_t(GetCurrentEventStepIndex())].ProductID == productID;
}

void IAPTreasureEventOrganizer::OnIAPSuccess(const std::string& productID, bool onValidDialogTargetScene) {
    _iapReturnedOnValidDialogTargetScene = onValidDialogTargetScene;
    BaseEventOrganizer::OnIAPSuccess(productID, onValidDialogTargetScene);
    CompleteStep();
}

void IAPTreasureEventOrganizer::CompleteStep() {
    int& reached = EventInstance().Progress().LastCompletedStepIndex;
    // A reference into the record, so this saves the progress itself: from -1, nothing taken, the
    // first step makes it 0.
    reached = std::clamp(reached, -1, GetFinalEventStepIndex()) + 1;
    const std::string& product =
        EventData().IAPEventSteps()[size_t(GetLastCompletedEventStepIndex())].ProductID;
    // Must come after the product is looked up: taking gifts moves the index, and the lookup would
    // then find a gift instead of the step just completed.
    if (IsPastEndTime()) TakeWaitingGifts();
    GiveRewards(false, product);
    if (IsStarted()) BeginPresentingRewards();
}

void IAPTreasureEventOrganizer::UpdateRunningEvent() {
    if (_currentState == EventState::Running) _currentState = EventState::DoneUpdating;
    if (!EventPurchases::IsShowingIAPDialog()) PresentEventRewards();
}

// Whoever has taken a step owns the gifts behind it, up to the next offer or advert: at the end they come by themselves.
void IAPTreasureEventOrganizer::IconUpdateDone() {
    // TakeWaitingGifts changes the record, so it stands last and runs only for a started event
    // whose icons are expiring. Once the gifts are taken it returns false, and a later call goes
    // on to the base.
    if (_currentState != EventState::ExpiringIcons || !IsStarted() || !TakeWaitingGifts())
        return BaseEventOrganizer::IconUpdateDone();
    GiveRewards(false);
    RewardPresentationType = EventRewardPresentationType::DIALOG_AUTO;
    BeginPresentingRewards();
}

bool IAPTreasureEventOrganizer::TakeWaitingGifts() {
    const int before = GetLastCompletedEventStepIndex();
    int reached = before;
    // With step 1 completed, gifts at 2 and 3 and an offer at 4, the index ends at 3. At -1
    // nothing is taken, since the player has not begun.
    while (reached >= 0 && reached < GetFinalEventStepIndex() &&
           EventData().IAPEventSteps()[size_t(reached) + 1].IsGift())
        reached++;
    EventInstance().Progress().LastCompletedStepIndex = reached;
    return reached > before;
}

void IAPTreasureEventOrganizer::PresentEventRewardsInternal(const EventRewardList& rewardsToGive) {
    if (RewardPresentationType != UsualPresentation())
        return BaseEventOrganizer::PresentEventRewardsInternal(rewardsToGive);
    if (_iapReturnedOnValidDialogTargetScene) RefreshCounters(rewardsToGive); // another scene has none
    AcceptEventRewards();
    if (_currentState == EventState::DoneUpdating) OnUpdateComplete(); // its dialog stays open
}

DESCRIBE(IAPTreasureEventDataAsset) {}

DESCRIBE(IAPTreasureEventSaveData) {
    Field<&Self::LastCompletedStepIndex>();
    Field<&Self::EventGoalProgress>();
}

DESCRIBE(IAPTreasureEventOrganizer) {}

}
