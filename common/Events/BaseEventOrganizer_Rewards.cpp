/*
 * Takes an event's rewards from payout to acceptance. GiveRewards marks completed steps as paid,
 * grants what they hold and gathers it in _unseenRewards. PresentEventRewards then moves that list
 * to _shownRewards and shows it by a dialog, by a purchase flight or by a plain refresh of the
 * counters, and AcceptEventRewards closes the round. The two calls are tied together by the state:
 * presenting needs PresentingRewards and sets AcceptingRewards, without which accepting does
 * nothing. Paying comes before showing, so a closed menu can repeat the show without paying again.
 */
#include "common/Events/BaseEventOrganizer.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/Receipt.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Rewards/EventRewardDialog.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPManager.h"
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"
#include "engine/Text/Format.h"

namespace Common {

using enum EventState;
using Presentation = EventRewardPresentationType;

namespace {

constexpr std::string_view SourceKey = "default";

// Null for a type that analytics excludes, so callers test the result and send nothing.
AnalyticsManager* AnalyticsFor(const BaseEventDataAsset& eventData) {
    AnalyticsManager* analytics = AnalyticsManager::Instance();
    return !analytics->ExcludesType(eventData.AnalyticsID()) ? analytics : nullptr;
}

// The list is taken by value because the coroutine outlives the caller's copy while it waits. The
// rewards go up before the event records that mark them as paid, and the records are saved even
// where there is no cloud service.
Task<void> SavePayoutToCloud(EventRewardList paid) {
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO())
        co_await cloud->SaveDataByRewardType(std::move(paid), true, false, true);
    co_await EventManager::SaveEventsToCloud();
}

}

// ---- paying

void BaseEventOrganizer::BeginPresentingRewards() {
    _currentState = PresentingRewards;
    // Without this flag the per-frame update would not run, and the new state would never be acted
    // on.
    _hasProgressToUpdate = true;
}

void BaseEventOrganizer::GiveRewards(bool excludeCurrentIndex, const std::string& productID,
                                     const std::string& sourceOverride,
                                     const std::string& subsourceOverride) {
    // With steps 0 to 2 completed, upTo is 3, or 2 when the current one is left out. With none
    // completed the last index is -1, so upTo is 0 or -1 and the loop does not run.
    const int upTo = GetLastCompletedEventStepIndex() + (excludeCurrentIndex ? 0 : 1);
    EventRewardList paid;
    for (int step = 0; step < upTo; step++)
        GiveRewardsForStep(step, productID, sourceOverride, subsourceOverride, paid);

    const int last = GetFinalEventStepIndex();
    // Asks whether the final step is paid, not merely completed: leaving out the current step can
    // leave it unpaid, and the event then stays open.
    if (last >= 0 && IsStepPaid(last)) {
        SetCompleted();
        if (AnalyticsManager* analytics = AnalyticsFor(*_eventData))
            analytics->SendEventEventComplete(_eventData->AnalyticsID());
    }
    SaveAfterPayout(std::move(paid));
}

void BaseEventOrganizer::SaveAfterPayout(EventRewardList paid) {
    // The device's record is written before the cloud task starts, so the paid flags do not depend
    // on a connection.
    if (IsRunning() || IsExpired()) _eventInstance->Save();
    SavePayoutToCloud(std::move(paid));
}

void BaseEventOrganizer::GiveRewardsForStep(int eventStepIndex, const std::string& productID,
                                            const std::string& sourceOverride,
                                            const std::string& subsourceOverride,
                                            EventRewardList& allRewards) {
    // The flag is set before anything is paid, so a second call for the same step leaves here and
    // pays nothing.
    if (std::exchange(_eventInstance->BaseEventGoalProgress(eventStepIndex).StepRewardGiven, true)) return;

    const BaseEventStepData& step = *_eventData->BaseEventSteps()[size_t(eventStepIndex)];
    // The start time is part of the key, so a later run of the same event has receipts of its own.
    const std::string gift = Format("Event_{0}_{1}_{2}", EventID(), Record().StartTimeUTC, eventStepIndex);
    // The record may have lost its flag while the receipt remains. The step then counts as paid,
    // but nothing is given or shown.
    if (step.IsFreeReward() && Receipt::IsKnown(gift)) return;
    // A bought step pays what the order for the product holds, and falls back on the step's own
    // rewards when there is no order.
    const EventRewardList rewards =
        step.IsFreeReward() ? step.StepRewards : IAPManager::TakeOrder(productID).value_or(step.StepRewards);
    AddRewardsForPresentation(rewards);
    // Several steps can be paid before one presentation; the highest chest type among them wins.
    _unseenChest = std::max(_unseenChest, step.ChestType);
    std::string source = step.IsFreeReward() ? "event" : "store";
    std::string subsource = step.IsFreeReward()
                                ? Format("event{0}_step{1}", _eventData->AnalyticsID(), eventStepIndex)
                                : productID;
    if (!sourceOverride.empty()) source = sourceOverride;
    if (!subsourceOverride.empty()) subsource = subsourceOverride;

    // What is bought is paid each time.
    std::optional<Receipt> receipt;
    // Made before the first reward is given, and in scope until the step is done.
    if (step.IsFreeReward()) receipt.emplace(gift);
    for (const EventRewardParameter& reward : rewards) {
        allRewards.push_back(reward);
        // Idle skins keep the source "eventReward" even when the caller overrides the source; the
        // subsource override does apply to them.
        GiveReward::Give(reward, reward.EventReward == EventRewardType::IdleSkin ? "eventReward" : source,
                         subsource, "");
    }
    // Steps count from 0 in the code and from 1 in analytics: step 0 is sent as 1.
    if (AnalyticsManager* analytics = AnalyticsFor(*_eventData))
        analytics->SendEventEventMilestoneComplete(eventStepIndex + 1, _eventData->AnalyticsID());
}

void BaseEventOrganizer::GiveRewardsForStepIdle(const EventRewardParameter& reward,
                                                const std::string& analyticsSource,
                                                const std::string& analyticsSubsource) {
    // Queued with the rewards handler instead of being given here.
    EventManager::RewardsHandler()->QueueIdleEventReward(reward, analyticsSource, analyticsSubsource);
}

// ---- showing

void BaseEventOrganizer::AddRewardsForPresentation(const EventRewardList& paid) {
    // Appended, so that steps paid one after another share one presentation.
    _unseenRewards.insert(_unseenRewards.end(), paid.begin(), paid.end());
    _cargo.Add(paid);
}

EventRewardList BaseEventOrganizer::GetRewardsForPresentation() {
    // Taken whatever the presentation type is, so a chest from these steps can't carry over to a
    // later round. Just DIALOG_AUTO turns into a chest dialog; a type that was chosen explicitly
    // stays.
    const ChestRewardType chest = std::exchange(_unseenChest, ChestRewardType::None);
    if (RewardPresentationType == Presentation::DIALOG_AUTO) {
        RewardChestType = std::max(RewardChestType, chest);
        if (RewardChestType != ChestRewardType::None) RewardPresentationType = Presentation::DIALOG_CHEST;
    }
    // A copy is kept until acceptance, which lets PresentRewardsAgain restore what was on the
    // screen.
    _shownRewards.insert(_shownRewards.end(), _unseenRewards.begin(), _unseenRewards.end());
    return std::exchange(_unseenRewards, {});
}

// The menu has closed before they were accepted.
void BaseEventOrganizer::PresentRewardsAgain() {
    if (_currentState != AcceptingRewards) return;
    _currentState = PresentingRewards;
    // What was shown goes in front, keeping the order of payment: shown A and unseen B become A,
    // B. The cargo is then rebuilt from the joined list.
    _unseenRewards.insert(_unseenRewards.begin(), _shownRewards.begin(), _shownRewards.end());
    _shownRewards.clear();
    _cargo = Cargo(_unseenRewards);
}

void BaseEventOrganizer::PresentEventRewards() {
    if (_currentState != PresentingRewards) return;
    Note("BaseEventOrganizer", "Presenting Rewards for Event");
    // Set before anything is shown, since some paths below accept at once and AcceptEventRewards
    // ignores any other state.
    _currentState = AcceptingRewards;
    if (_icon != nullptr) _icon->UpdateNotifiers();
    const EventRewardList rewards = GetRewardsForPresentation();
    // An idle skin may be owed although the list is empty, and must still reach the presentation.
    if (rewards.empty() && !CheckHasIdleRewardsToGive()) {
        AcceptEventRewards();
    } else {
        PresentEventRewardsInternal(rewards);
    }
    // Reset last, because the presentation above reads the type. A special type therefore serves
    // one round.
    RewardPresentationType = UsualPresentation();
}

void BaseEventOrganizer::PresentEventRewardsInternal(const EventRewardList& rewardsToGive) {
    const Presentation type = RewardPresentationType;
    const bool isDialog = type == Presentation::DIALOG_AUTO || type == Presentation::DIALOG_INTERACTIVE ||
                          type == Presentation::DIALOG_CHEST;
    // A dialog type with an empty list, as when just an idle skin is owed, falls through to plain
    // acceptance.
    if (isDialog && !rewardsToGive.empty())
        return ShowRewardDialog(type, rewardsToGive, QueuesRewardDialogs());
    if (type == Presentation::SLOTTED && PresentAsPurchase(rewardsToGive)) return;
    RefreshCounters(rewardsToGive);
    AcceptEventRewards();
}

// Where their dialog can't open, they count as seen.
void BaseEventOrganizer::ShowRewardDialog(Presentation type, const EventRewardList& rewards, bool queued) {
    const auto skip = [this, rewards] {
        RefreshCounters(rewards);
        AcceptEventRewards();
    };
    const EventDialogFactory* factory = EventDialogFactory::Instance();
    const IEventRewardDialog* dialog = factory != nullptr ? factory->RewardDialogTemplate(type) : nullptr;
    if (dialog == nullptr) return skip();

    // Calls through these pointers are still virtual, so a derived kind's own
    // CreateEventRewardDialog is reached.
    const OpenRewardDialog open = type == Presentation::DIALOG_CHEST ? &Self::CreateChestEventRewardDialog
                                  : type == Presentation::DIALOG_INTERACTIVE
                                      ? &Self::CreateInteractableEventRewardDialog
                                      : &Self::CreateEventRewardDialog;
    PopupManager& popups = *PopupManager::Instance();
    const std::string key = queued ? popups.KeyOf(dialog) : "";
    // The queue holds one popup of a key; that may be another event's.
    if (key.empty() || popups.HasQueuedPopup(key)) return (this->*open)(rewards);

    // The Ref is tested before skip runs, as skip uses the plain this pointer. An organizer that
    // is no longer valid accepts without a dialog, or it would stay in AcceptingRewards.
    const auto canOpen = [self = Ref(this), skip] {
        if (self == nullptr) return false;
        if (self->IsOrganizerValid()) return true;
        skip();
        return false;
    };
    popups.AddRewardPopupToQueue(
        key, canOpen, [this, open](const EventRewardList& shown) { (this->*open)(shown); }, rewards, false);
}

EventRewardDialogDone BaseEventOrganizer::WhenRewardDialogIsDone() {
    // The dialog shows the rewards from now on, so the cargo is released before the callback is
    // handed over.
    _cargo.Land();
    return [self = Ref(this)](Presentation type, const EventRewardList& rewards,
                              EventRewardDialogDoneStatus status) {
        if (self != nullptr) self->OnDoneWithRewardDialog(type, rewards, status);
    };
}

void BaseEventOrganizer::CreateEventRewardDialog(const EventRewardList& rewardsToGive) {
    if (EventDialogFactory* factory = EventDialogFactory::Instance())
        factory->CreateEventRewardDialog(WhenRewardDialogIsDone(), rewardsToGive,
                                         _eventData->EventTitleText(), false, SourceKey);
}

void BaseEventOrganizer::CreateChestEventRewardDialog(const EventRewardList& rewardsToGive) {
    // Cleared on use; otherwise the next DIALOG_AUTO round would find the old chest and become a
    // chest dialog too.
    const ChestRewardType chest = std::exchange(RewardChestType, ChestRewardType::None);
    if (EventDialogFactory* factory = EventDialogFactory::Instance())
        factory->CreateChestEventRewardDialog(WhenRewardDialogIsDone(), rewardsToGive,
                                              _eventData->EventTitleText(), false, "CHEST", chest, SourceKey);
}

void BaseEventOrganizer::CreateInteractableEventRewardDialog(const EventRewardList& rewardsToGive) {
    if (EventDialogFactory* factory = EventDialogFactory::Instance())
        factory->CreateInteractableEventRewardDialog(WhenRewardDialogIsDone(), rewardsToGive,
                                                     _eventData->EventTitleText(), false,
                                                     GetLastCompletedEventStepIndex(), SourceKey);
}

void BaseEventOrganizer::OnDoneWithRewardDialog(Presentation presentationType, const EventRewardList& rewards,
                                                EventRewardDialogDoneStatus doneStatus) {
    if (presentationType == Presentation::SLOTTED) {
        // On success the flight's end accepts the rewards, so accepting here as well would be too
        // early.
        if (PresentAsPurchase(rewards)) return;
        RefreshCounters(rewards);
    }
    if (presentationType == Presentation::DIALOG_AUTO) {
        if (doneStatus == EventRewardDialogDoneStatus::NEW_POPUP)
            return ShowRewardDialog(presentationType, rewards, true);
        // The qualified name bypasses overrides and the queue: the basic dialog is made directly.
        // NEW_POPUP goes through ShowRewardDialog again. In both cases the state stays
        // AcceptingRewards.
        if (doneStatus == EventRewardDialogDoneStatus::REMAKE)
            return BaseEventOrganizer::CreateEventRewardDialog(rewards);
    }
    AcceptEventRewards();
}

bool BaseEventOrganizer::PresentAsPurchase(const EventRewardList& rewards) {
    auto* flights = IAPPurchaseRewardAnimationManager::Instance();
    const bool owesSkin = CheckHasIdleRewardsToGive();
    if (flights == nullptr || (rewards.empty() && !owesSkin)) return false;
    if (owesSkin) flights->SetIdlePayoutEventID(EventID());
    for (const EventRewardParameter& reward : rewards) {
        if (reward.EventReward == EventRewardType::IdleSkin) continue; // it does not fly
        flights->AddRewardParameter(reward);
    }
    _cargo.Land();
    // An action that is already set is kept and runs first. Ours is in place before
    // DistributeRewards, so even a flight that ends immediately finds it.
    flights->OnCompleteAction = [earlier = std::move(flights->OnCompleteAction), self = Ref(this)] {
        if (earlier) earlier();
        if (self != nullptr) self->AcceptEventRewards();
    };
    flights->DistributeRewards();
    return true;
}

void BaseEventOrganizer::RefreshCounters(const EventRewardList& rewards) {
    _cargo.Land();
    for (const EventRewardParameter& reward : rewards) {
        switch (reward.EventReward) {
        case EventRewardType::Coins:
            if (MainMenuMetaController* menu = MainMenuMetaController::Instance()) menu->UpdateCoinsText();
            break;
        case EventRewardType::Lives:
        case EventRewardType::InfiniteLives:
            NewLivesTimerManager::Instance()->UpdateState();
            break;
        default:
            break;
        }
    }
}

void BaseEventOrganizer::AcceptEventRewards() {
    // Makes a late or repeated callback harmless: the first acceptance changes the state, and
    // later ones stop here.
    if (_currentState != AcceptingRewards) return;
    _shownRewards.clear();
    // Rewards paid while others were on the screen are still unseen, and their cargo must wait for
    // the next presentation.
    if (_unseenRewards.empty()) _cargo.Land();
    _currentState = Record().Completed ? SetToComplete : DoneUpdating;
}

void BaseEventOrganizer::SetCompleted() {
    // The exchange lets the profile count a record once, however often GiveRewards finds the final
    // step paid.
    if (!std::exchange(Record().Completed, true))
        ProgressionHandler::Instance()->AddProfileStatValue(ProfileStatType::EVENTS_COMPLETED, 1);
}

}
