/*
 * Runs sales whose steps are store products or gifts, and the initial offer, a sale with a time
 * window of its own. A sale opens its dialog when a popup interval has come due, and both
 * purchases and gifts go through GiveRewards, which pays the matching steps and completes the
 * event when enough are paid. The organizer's state then leads through PresentingRewards or
 * ShowingPopupDialog. The initial offer changes only how the start and end times in the record are
 * set.
 */
#include "common/Events/Offers/IAPSaleEvent.h"

#include "common/Events/EventLog.h"
#include "common/Events/EventManager.h"
#include "common/Events/Offers/EventPurchases.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Time/Waits.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Common {

using enum EventState;

namespace {
constexpr std::string_view Speaker = "IAPSaleEventOrganizer";
}

// ---- the sale

IAPSaleEventDataAsset::IAPSaleEventDataAsset() {
    _iconLocation = IconLocation::LEFT;
    _preferredIconSlot = 1;
}

std::shared_ptr<BaseEventOrganizer> IAPSaleEventDataAsset::NewOrganizer() const {
    return std::make_shared<IAPSaleEventOrganizer>();
}

std::string IAPSaleEventDataAsset::ValidateChildItems() {
    std::string text;
    // The span is checked first, even when it isn't in use, so that it is repaired either way; the
    // message appears only if the setting matters.
    if (!KeepValidSpan(_activeDuration, _lastActiveDuration) && _useSeparateActiveDuration)
        text = "The active duration was invalid and has been reset to a previous value.";
    for (size_t i = 0; i < _popupIntervals.size(); i++) {
        // A fresh copy for each interval, so that the check can't change the shared default.
        std::string fallback = _defaultPopupInterval;
        if (KeepValidSpan(_popupIntervals[i], fallback)) continue;
        text += Format(
            "{0}The popup interval at Element {1} was invalid and has been reset to the default value.",
            text.empty() ? "" : "\n", i);
    }
    return text;
}

void IAPSaleEvent::OnRecordRead(const BaseEventDataAsset&) {
    const std::string never = EventTime::ToRecord(DateTime::MinValue());
    // A popup date that can't be read becomes the earliest possible time, which stands for a popup
    // that was never shown.
    RepairTime("FirstPopupDate", _eventProgress.FirstPopupDate, never);
    RepairTime("LastPopupDate", _eventProgress.LastPopupDate, never);
}

DateTime IAPSaleEventOrganizer::GetIconActiveEndTime() const {
    if (!EventData().UseSeparateActiveDuration()) return EndTime();
    // Counted from the last popup but never past the event's end: a popup at 12:00 with a duration
    // of two hours in an event that ends at 13:00 gives 13:00.
    return std::min(EventInstance().Progress().GetLastPopupDate() + EventData().GetActiveDurationFormatted(),
                    EndTime());
}

bool IAPSaleEventOrganizer::ShouldShowPopup() const {
    const IAPSaleEventSaveData& record = EventInstance().Progress();
    for (int i = 0; i < EventData().NumPopupIntervals(); i++) {
        const DateTime due = record.GetFirstPopupDate() + EventData().GetPopupIntervalFormatted(i);
        // An interval is due if its time has come and no popup was shown since. With intervals of
        // 24 and 48 hours and a last popup at hour 0, a visit at hour 50 gives one popup, not two:
        // the last date becomes 50, which is past both. A popup at exactly the due time counts as
        // shown.
        if (record.GetLastPopupDate() < due && due <= EventTime::Now()) return true;
    }
    return false;
}

void IAPSaleEventOrganizer::PopulateEvent() {
    // With a separate duration the icon is made only while that time lasts; the event itself may
    // go on without it.
    if (!EventData().UseSeparateActiveDuration() || GetIconActiveEndTime() >= EventTime::Now())
        BaseEventOrganizer::PopulateEvent();
}

bool IAPSaleEventOrganizer::UpdateEventProgress_Automatic(EventLastGameProgressData*) {
    Note(Speaker, "Update Progress (Automatic) Running Event");
    if (_hasProgressToUpdate || !ShouldShowPopup()) return false; // rewards that wait come first
    // Recorded and saved before the dialog appears, so that a restart in between doesn't bring the
    // same popup again.
    EventInstance().Progress().SetLastPopupDate(EventTime::Now());
    EventInstance().Save();
    _currentState = ShowingPopupDialog;
    _hasProgressToUpdate = true;
    return true;
}

bool IAPSaleEventOrganizer::UpdateEventProgress_Manual() {
    Note(Speaker, "Update Progress (Manual) Running Event");
    // Pays only the steps whose product is the free one; bought steps are paid by OnIAPSuccess.
    GiveRewards(false, IAPEventStepData::FREEPRODUCTID);
    BeginPresentingRewards();
    return true;
}

bool IAPSaleEventOrganizer::IsForSale(std::string_view productID) const {
    const std::vector<IAPEventStepData>& steps = EventData().IAPEventSteps();
    for (int step = 0; step < int(steps.size()); step++) {
        // Several steps may share a product. It stays on sale as long as one of them is unpaid.
        if (steps[size_t(step)].ProductID == productID && !IsStepPaid(step)) return true;
    }
    return false;
}

void IAPSaleEventOrganizer::OnIAPSuccess(const std::string& productID, bool onValidDialogTargetScene) {
    BaseEventOrganizer::OnIAPSuccess(productID, onValidDialogTargetScene);
    GiveRewards(false, productID);
    // The rewards are given in any case; only their presentation depends on the event having
    // started.
    if (IsStarted()) BeginPresentingRewards();
}

void IAPSaleEventOrganizer::UpdateRunningEvent() {
    if (_currentState == PresentingRewards) {
        // While a purchase dialog is open the state is left as it is, so a later update presents
        // the rewards.
        if (!EventPurchases::IsShowingIAPDialog()) PresentEventRewards();
        return;
    }
    if (_currentState == ShowingPopupDialog)
        QueuePopup(EventData().EventDialogKey(), [this] { AutoShowEventDialog(); }, false);
    if (_currentState == ShowingPopupDialog || _currentState == Running) _currentState = DoneUpdating;
}

void IAPSaleEventOrganizer::GiveRewards(bool, const std::string& productID, const std::string& sourceOverride,
                                        const std::string& subsourceOverride) {
    const std::vector<IAPEventStepData>& steps = EventData().IAPEventSteps();
    EventRewardList paid;
    int paidSteps = 0;
    for (int step = 0; step < int(steps.size()); step++) {
        if (steps[size_t(step)].ProductID == productID)
            GiveRewardsForStep(step, productID, sourceOverride, subsourceOverride, paid);
        // Counted after the payout above, so that a step paid in this pass is included. With two
        // steps needed and one paid earlier, this purchase makes 2 and completes the event.
        paidSteps += IsStepPaid(step);
    }
    // Completion is set before SaveAfterPayout, so that it is already in place when the payout is
    // saved.
    if (paidSteps >= EventData().NumStepsForCompletion()) SetCompleted();
    SaveAfterPayout(std::move(paid));
}

void IAPSaleEventOrganizer::GiveRewardsForStepIdle(const EventRewardParameter& reward,
                                                   const std::string& analyticsSource,
                                                   const std::string& analyticsSubsource) {
    CustomRewardsHandler::SaveIdlePayout(EventID(), reward, analyticsSource, analyticsSubsource);
}

void IAPSaleEventOrganizer::PresentEventRewardsInternal(const EventRewardList& rewardsToGive) {
    // The base class presents the rewards only if they can't be shown as a purchase.
    if (!PresentAsPurchase(rewardsToGive)) BaseEventOrganizer::PresentEventRewardsInternal(rewardsToGive);
}

void IAPSaleEventOrganizer::CheckIdleRewardsGiven() {
    CustomRewardsHandler* handler = EventManager::RewardsHandler();
    int given = 0;
    for (const IAPEventStepData& step : EventData().IAPEventSteps()) {
        for (const EventRewardParameter& reward : step.StepRewards)
            given +=
                reward.EventReward == EventRewardType::IdleSkin && handler->HasIdleRewardBeenGiven(reward);
    }
    // The test for 0 keeps an event that needs no steps from completing before any skin was given.
    if (given == 0 || given < EventData().NumStepsForCompletion()) return;
    SetCompleted();
    EventInstance().Save();
}

// ---- the initial offer

std::shared_ptr<BaseEventOrganizer> IAPInitialOfferEventDataAsset::NewOrganizer() const {
    return std::make_shared<IAPInitialOfferEventOrganizer>();
}

std::string IAPInitialOfferEventDataAsset::ValidateChildItems() {
    if (KeepValidSpan(_eventDuration, _lastEventDuration)) return {};
    return "The event duration was invalid and has been reset to a previous value.";
}

void IAPInitialOfferEvent::UpdateStartAndEndTime(const BaseEventDataAsset& eventData) {
    const DateTime start = eventData.GetCurrentStartTime();
    _eventProgress.StartTimeUTC = EventTime::ToRecord(start);
    // The cast relies on this record being used only with an initial offer's definition. A start
    // at 10:00 and a duration of 48 hours end at 10:00 two days later.
    _eventProgress.EndTimeUTC = EventTime::ToRecord(
        start + static_cast<const IAPInitialOfferEventDataAsset&>(eventData).GetDurationFormatted());
}

// Until it starts it may do so at any time. Once it has run, it has no time at all.
void IAPInitialOfferEvent::OnRecordCreated(const BaseEventDataAsset& eventData) {
    // The base class goes first, because the lines below replace times in the record.
    IAPSaleEvent::OnRecordCreated(eventData);
    const bool hasRun = EventManager::Instance()->EventRunCount().GetRunCount(_eventID) > 0;
    if (hasRun) _eventProgress.StartTimeUTC = EventTime::ToRecord(DateTime::MinValue());
    _eventProgress.EndTimeUTC = EventTime::ToRecord(hasRun ? DateTime::MinValue() : DateTime::MaxValue());
}

void IAPInitialOfferEvent::OnRecordRead(const BaseEventDataAsset& eventData) {
    // A start that is missing or still ahead of now is replaced by the definition's current one,
    // and the end moves with it. The result is saved at once, so that the next read finds the same
    // window.
    if (!EventTime::IsRecorded(_eventProgress.StartTimeUTC) ||
        Waits::IsAhead(_eventProgress.GetStartTime(), EventTime::Now())) {
        UpdateStartAndEndTime(eventData);
        TraceEvents(_eventID, "Updated StartTimeUTC: " + _eventProgress.StartTimeUTC);
        TraceEvents(_eventID, "Updated EndTimeUTC: " + _eventProgress.EndTimeUTC);
        Save();
    }
    IAPSaleEvent::OnRecordRead(eventData);
}

void IAPInitialOfferEventOrganizer::UpdateQueuedEvent() {
    IAPSaleEventOrganizer::UpdateQueuedEvent();
    // Each update of the queued event sets the window anew from the definition's current start
    // time, so waiting in the queue doesn't use up the offer's duration.
    static_cast<IAPInitialOfferEvent&>(EventInstance()).UpdateStartAndEndTime(EventData());
}

DESCRIBE(IAPSaleEventDataAsset) {
    Field<&Self::_useSeparateActiveDuration>();
    Field<&Self::_activeDuration>();
    Field<&Self::_popupIntervals>();
    Field<&Self::_numStepsForCompletion>();
    Field<&Self::_lastActiveDuration>();
    Field<&Self::_defaultPopupInterval>();
}

DESCRIBE(IAPSaleEventSaveData) {
    Field<&Self::FirstPopupDate>();
    Field<&Self::LastPopupDate>();
    Field<&Self::EventGoalProgress>();
}

DESCRIBE(IAPSaleEventOrganizer) {}

DESCRIBE(IAPInitialOfferEventDataAsset) {
    Field<&Self::_eventDuration>();
    Field<&Self::_lastEventDuration>();
}

DESCRIBE(IAPInitialOfferEventOrganizer) {}

}
