/*
 * Runs a season pass from the points of a level to the payout and the closing dialogs. AddProgress
 * pours points into the normal steps and, once these are full, round and round into the looping
 * steps. Claims go through GiveStep, which pays at once and notes the rewards, so the dialogs that
 * follow only show what was already given. The saved record from Progress() holds fill levels,
 * claim marks and loop counters, while _currentState decides what UpdateRunningEvent does and when
 * an expired pass may finish. Code that changes the record has to save it afterwards.
 */
#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/Receipt.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/EventRewardDialog.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/Screens/BaseEventDialog.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPManager.h"
#include "common/Rewards/MergedRewards.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"

namespace Common {

using Presentation = EventRewardPresentationType;

constexpr std::string_view Speaker = "SeasonPassEventOrganizer";

SeasonPassEventOrganizer* SeasonPassEventOrganizer::First(bool checkExpired, bool checkQueued) {
    const std::vector<BaseEventOrganizer*> passes =
        EventManager::Instance()->GetSeasonPassOrganizers(checkExpired, checkQueued);
    return passes.empty() ? nullptr : dynamic_cast<SeasonPassEventOrganizer*>(passes.front());
}

// A season pass in either list is enough, whether expired or still running.
bool SeasonPassEventOrganizer::IsWaitingForExpiredSeasonPass(const List& expired, const List& running) const {
    return std::ranges::any_of(expired, &BaseEventOrganizer::IsSeasonPass) ||
           std::ranges::any_of(running, &BaseEventOrganizer::IsSeasonPass);
}

void SeasonPassEventOrganizer::PopulateEvent() {
    BaseEventOrganizer::PopulateEvent();
    // Comes after the base call and prepares the offer that the pass dialog's activate button
    // looks up later.
    EventDialogFactory::CreatePremiumPassUnlockDialog(EventData().PremiumPassUnlockDialogKey(), *this);
}

// ---- progress

bool SeasonPassEventOrganizer::IsStepCompleted(int stepIndex) const {
    return stepIndex >= 0 && stepIndex <= GetFinalEventStepIndex() &&
           Progress().EventGoalProgress[size_t(stepIndex)].StepGoal >=
               EventData().SeasonPassEventSteps()[size_t(stepIndex)].Goal();
}

int SeasonPassEventOrganizer::MultiplierOf(const EventLastGameProgressData& level) const {
    return EventData().UseGlobalEventMultipliers() && level.GetIs2XMultiplierActive(*Goal()) ? 2 : 1;
}

// Goal count times difficulty modifier times event multiplier. Five goals with a modifier of 3 and
// an active doubling give 5 * 3 * 2 = 30. A level without a difficulty key, or with one the asset
// does not list, counts with a modifier of 1. Negative counts become 0, and the products saturate
// instead of overflowing.
int SeasonPassEventOrganizer::CalcLastGameProgressForGoal(const EventLastGameProgressData& level) const {
    const std::string difficulty = level.GetBaseModifierKeyString(*Goal());
    const auto& modifiers = EventData().BaseRewardModifiers();
    const auto found = std::ranges::find_if(
        modifiers, [&](const auto& entry) { return EqualsIgnoreCase(entry.ModifierKey, difficulty); });
    const int modifier = difficulty.empty() || found == modifiers.end() ? 1 : found->ModifierValue;
    return SaturatedProduct(SaturatedProduct(std::max(level.GetLastGameGoalCount(*Goal()), 0), modifier),
                            MultiplierOf(level));
}

bool SeasonPassEventOrganizer::UpdateEventProgress_Automatic(EventLastGameProgressData* level) {
    Note(Speaker, "Update Progress Running Event");
    // A missing level adds 0 but still goes through AddProgress. That saves, and it completes a
    // step whose stored points already reach its goal.
    return AddProgress(level != nullptr ? std::max(CalcLastGameProgressForGoal(*level), 0) : 0);
}

bool SeasonPassEventOrganizer::UpdateEventProgress_Manual() {
    Note(Speaker, "Update Progress (Manual) Running Event");
    return true;
}

// Answers whether a step or a looping reward was filled, by comparing their sum before and after.
// Filling step 3 and one looping reward raises it by 2; points that only add to a step leave it
// equal. With reports off no analytics are sent.
bool SeasonPassEventOrganizer::AddProgress(int amount, bool reports) {
    const auto filled = [this] { return GetCurrentStepIndex() + Progress().LoopRewardsToClaim; };
    const int before = filled();
    if (amount > 0) _hasProgressToUpdate = true;
    const int rest = Progress().IsInLoopingRewards ? amount : UpdateProgressNonLoopTrack(amount, reports);
    // The flag is read again because the call above may just have set it; the rest then flows on
    // into the loop. Without looping steps the rest is dropped.
    if (Progress().IsInLoopingRewards && !EventData().LoopingEventSteps().empty())
        UpdateProgressLoopTrack(rest, reports);
    EventInstance().Save();
    return filled() > before;
}

// Answers what is left.
int SeasonPassEventOrganizer::UpdateProgressNonLoopTrack(int amount, bool reports) {
    AnalyticsManager* analytics = reports ? AnalyticsManager::Instance() : nullptr;
    SeasonPassEventSaveData& record = Progress();
    for (int step = GetCurrentStepIndex(); step <= GetFinalEventStepIndex(); step++) {
        // Takes no more than the step lacks. With goals 5 and 10, 3 points already in the first
        // and 9 new ones, the first step takes 2 and the second 7.
        const int poured = std::min(amount, MissingOfCurrentStep());
        record.EventGoalProgress[size_t(step)].StepGoal += poured;
        amount -= poured;
        // An unfinished step has taken the whole amount, so nothing is left to hand on.
        if (!IsStepCompleted(step)) return 0;
        // Has to be set before the next round, because MissingOfCurrentStep measures the step that
        // GetCurrentStepIndex names.
        record.LastCompletedStepIndex = step;
        if (analytics == nullptr) continue;
        if (step == GetFinalEventStepIndex())
            analytics->SendEventSeasonPassComplete(EventData().AnalyticsID(), record.IsVipActive);
        analytics->SendEventSeasonMilestoneComplete(EventData().AnalyticsID(), step + 1, record.IsVipActive);
    }
    // Reached only when the last step is full. It is set even if the asset has no looping steps;
    // MissingOfCurrentStep then answers 0.
    record.IsInLoopingRewards = true;
    return amount;
}

// With looping goals 10 and 20, 45 points on an empty loop fill 10, 20 and, after the wrap, 10
// again. That leaves three rewards to claim and 5 points in the second step. The caller must make
// sure that looping steps exist, since LoopIndex is used unchecked.
void SeasonPassEventOrganizer::UpdateProgressLoopTrack(int amount, bool reports) {
    AnalyticsManager* analytics = reports ? AnalyticsManager::Instance() : nullptr;
    SeasonPassEventSaveData& record = Progress();
    record.TotalLoopProgress = SaturatedSum(record.TotalLoopProgress, amount);
    while (amount > 0) {
        const int poured = std::min(amount, MissingOfCurrentStep());
        record.LoopingGoalProgress[size_t(record.LoopIndex)].StepGoal += poured;
        amount -= poured;
        if (MissingOfCurrentStep() > 0) return;
        record.LoopRewardsToClaim = SaturatedSum(record.LoopRewardsToClaim, 1);
        if (analytics != nullptr)
            analytics->SendEventSeasonLoopingMilestoneComplete(EventData().AnalyticsID(),
                                                               record.LoopIndex + 1);
        if (++record.LoopIndex < int(record.LoopingGoalProgress.size())) continue;
        record.LoopIndex = 0;
        // Without this a new round would find its steps full: nothing more could be poured and the
        // loop would not end.
        for (SeasonPassEventStepSaveData& step : record.LoopingGoalProgress) step.StepGoal = 0;
    }
}

// Serves both tracks, chosen by IsInLoopingRewards. Past the last step it answers 0, and also when
// the stored points exceed the goal.
int SeasonPassEventOrganizer::MissingOfCurrentStep() const {
    const bool loops = Progress().IsInLoopingRewards;
    const auto& steps = loops ? EventData().LoopingEventSteps() : EventData().SeasonPassEventSteps();
    const size_t index = size_t(loops ? Progress().LoopIndex : GetCurrentStepIndex());
    if (index >= steps.size()) return 0;
    return std::max(
        SaturatedDifference(
            steps[index].Goal(),
            (loops ? Progress().LoopingGoalProgress : Progress().EventGoalProgress)[index].StepGoal),
        0);
}

// Pours exactly what is missing, so nothing flows on to the second step. Once the first step is
// done, a repeated call changes nothing.
void SeasonPassEventOrganizer::CompleteFirstStep() {
    if (GetCurrentStepIndex() > 0) return;
    UpdateProgressNonLoopTrack(MissingOfCurrentStep(), true);
    EventInstance().Save();
}

// ---- claims

void SeasonPassEventOrganizer::GiveStep(int index, RewardTrack rewardTrack) {
    const auto& steps = rewardTrack == RewardTrack::LOOP ? EventData().LoopingEventSteps()
                                                         : EventData().SeasonPassEventSteps();
    if (rewardTrack == RewardTrack::NONE || index < 0 || index >= int(steps.size())) return;
    if (rewardTrack != RewardTrack::LOOP) {
        SeasonPassEventStepSaveData& step = Progress().EventGoalProgress[size_t(index)];
        // The mark is set before anything is paid, so a second claim of the same step and track
        // ends here. Looping steps carry no such mark; their counters guard them.
        if (std::exchange(rewardTrack == RewardTrack::VIP ? step.VipStepRewardGiven : step.StepRewardGiven,
                          true))
            return;
    }
    // Names one payout. The start time keeps the months of a repeating pass apart, and the looping
    // track adds a running number because its indices recur.
    std::string gift =
        Format("EventPass_{0}_{1}_{2}_{3}", EventID(), Record().StartTimeUTC, rewardTrack, index);
    if (rewardTrack == RewardTrack::LOOP)
        gift += Format("_{0}", Progress().LoopRewardsClaimed++); // it comes again
    if (IsPastEndTime() && Receipt::IsKnown(gift)) return;       // another computer has closed the month
    // A named local, so it lives until the method returns and spans the payments and the save.
    const Receipt receipt(std::move(gift));
    const EventRewardList& rewards = rewardTrack == RewardTrack::VIP ? steps[size_t(index)].VipStepRewards
                                                                     : steps[size_t(index)].StepRewards;
    for (const EventRewardParameter& reward : rewards)
        GiveReward::Give(reward, "seasonPassReward", EventData().AnalyticsID(), "");
    AddRewardsForPresentation(rewards);
    SaveAfterPayout(rewards);
}

void SeasonPassEventOrganizer::CollectAllLoopRewardsInternal() {
    SeasonPassEventSaveData& record = Progress();
    const auto& steps = EventData().LoopingEventSteps();
    // Looping rewards are for premium owners only; for others the count stays as it is. The index
    // wraps: with three steps, a last claim of 2 is followed by 0. The counters move before
    // GiveStep, so what it saves already counts this reward as taken.
    while (record.IsVipActive && record.LoopRewardsToClaim > 0) {
        const int index = record.LastLoopRewardClaimedIndex =
            (record.LastLoopRewardClaimedIndex + 1) % int(steps.size());
        record.LoopRewardsToClaim--;
        record.TotalLoopProgress -= steps[size_t(index)].Goal();
        GiveStep(index, RewardTrack::LOOP);
    }
}

// For the looping track stepIndex is ignored and all waiting rewards are paid together. Both
// presentation settings are stored first, because the presentation at the end reads them.
void SeasonPassEventOrganizer::CollectRewardStep(RewardTrack rewardTrack, int stepIndex,
                                                 Presentation rewardPresentationType,
                                                 ChestRewardType chestType) {
    RewardPresentationType = rewardPresentationType;
    RewardChestType = chestType;
    rewardTrack == RewardTrack::LOOP ? CollectAllLoopRewardsInternal() : GiveStep(stepIndex, rewardTrack);
    if (IsOrganizerValid()) BeginPresentingRewards();
}

void SeasonPassEventOrganizer::CollectAllLoopRewards() {
    CollectRewardStep(RewardTrack::LOOP, 0, RewardPresentationType, RewardChestType);
}

void SeasonPassEventOrganizer::CollectAllRewards() {
    RewardPresentationType = Presentation::DIALOG_AUTO;
    // Completed steps lie below the current index. Those already claimed drop out inside GiveStep,
    // so the loop need not look for them, and one presentation covers the rest.
    for (int step = 0; step < GetCurrentStepIndex(); step++) {
        GiveStep(step, RewardTrack::STANDARD);
        if (Progress().IsVipActive) GiveStep(step, RewardTrack::VIP);
    }
    CollectAllLoopRewardsInternal();
    if (IsOrganizerValid()) BeginPresentingRewards();
}

// Lists what CollectAllLoopRewardsInternal would pay, in the same order but without touching the
// record. With three steps, a last claim of 1 and two rewards waiting, it reads steps 2 and 0.
// Counting from 1 also turns a last index of -1 into step 0.
EventRewardList SeasonPassEventOrganizer::GetAllLoopRewards() const {
    const auto& steps = EventData().LoopingEventSteps();
    EventRewardList rewards;
    for (int i = 1; i <= Progress().LoopRewardsToClaim; i++) {
        const EventRewardList& next =
            steps[size_t(Progress().LastLoopRewardClaimedIndex + i) % steps.size()].StepRewards;
        rewards.insert(rewards.end(), next.begin(), next.end());
    }
    return MergedRewards(rewards);
}

// Goes by the steps reached and does not ask whether premium is active, since ExpireEvent needs
// the list for a purchase that is yet to be approved.
EventRewardList SeasonPassEventOrganizer::GetReachedVipRewards() const {
    EventRewardList rewards = GetAllLoopRewards();
    for (int step = 0; step < GetCurrentStepIndex(); step++)
        std::ranges::copy(EventData().SeasonPassEventSteps()[size_t(step)].VipStepRewards,
                          std::back_inserter(rewards));
    return rewards;
}

// The first number is the free track, the second the premium one. Looping steps are left out
// because they have no fixed number of rounds.
std::pair<int, int> SeasonPassEventOrganizer::GetRewardCount(EventRewardType rewardType) const {
    const auto add = [rewardType](int& total, const EventRewardList& rewards) {
        for (const EventRewardParameter& reward : rewards)
            total += reward.EventReward == rewardType ? reward.RewardQuantity : 0;
    };
    std::pair<int, int> totals;
    for (const SeasonPassEventStepData& step : EventData().SeasonPassEventSteps()) {
        add(totals.first, step.StepRewards);
        add(totals.second, step.VipStepRewards);
    }
    return totals;
}

// ---- showing what was paid

void SeasonPassEventOrganizer::UpdateRunningEvent() {
    if (_currentState == EventState::Running) return UpdateRunningEventIcons();
    if (_currentState != EventState::PresentingRewards) return;
    if (IsExpired() && !TutorialManager::IsRunning() && EventInstance().HasRewardsToClaim()) {
        // The state stays PresentingRewards while the player may still claim by hand. After the
        // deadline everything is collected for him. The asset's default of "5.00:00:00" gives five
        // days.
        if (EventTime::Now() < EventInstance().GetAutoExpireTime()) return;
        CollectAllRewards();
    }
    PresentEventRewards();
}

// Premium and looping rewards keep an expired pass waiting, too.
void SeasonPassEventOrganizer::IconUpdateDone() {
    // Only the expiring case differs from the base. PresentingRewards is the state in which
    // UpdateRunningEvent waits for the deadline.
    if (_currentState != EventState::ExpiringIcons) return BaseEventOrganizer::IconUpdateDone();
    _currentState =
        EventInstance().HasRewardsToClaim() ? EventState::PresentingRewards : EventState::DoneUpdating;
}

void SeasonPassEventOrganizer::PresentEventRewardsInternal(const EventRewardList& rewardsToGive) {
    if (RewardPresentationType != Presentation::DIALOG_AUTO || EventDialogFactory::Instance() == nullptr) {
        BaseEventOrganizer::PresentEventRewardsInternal(rewardsToGive);
        return OnUpdateComplete(); // the others need not wait until its dialog closes
    }
    PopupManager& popups = *PopupManager::Instance();
    const std::string& key = EventData().RewardClaimDialogKey();
    popups.AddRewardPopupToQueue(
        key, [self = Ref(this)] { return self != nullptr; },
        [this](const EventRewardList& rewards) { CreateSeasonPassRewardDialog(rewards); }, rewardsToGive,
        false);
    // If the queue did not take the popup, the dialog is created directly; otherwise the rewards
    // would never be shown.
    if (!popups.HasQueuedPopup(key)) CreateSeasonPassRewardDialog(rewardsToGive);
}

void SeasonPassEventOrganizer::CreateSeasonPassRewardDialog(const EventRewardList& rewardsToGive) {
    if (IsExpired() && _icon != nullptr) _icon->DisableButton();
    EventDialogFactory::Instance()->CreateSeasonPassEventRewardDialog(
        WhenRewardDialogIsDone(), EventData().RewardClaimDialogKey(), rewardsToGive,
        EventData().EventTitleText(), true, "default");
}

void SeasonPassEventOrganizer::OnDoneWithRewardDialog(Presentation presentationType,
                                                      const EventRewardList& rewards,
                                                      EventRewardDialogDoneStatus doneStatus) {
    BaseEventOrganizer::OnDoneWithRewardDialog(IsExpired() ? Presentation::SLOTTED : presentationType,
                                               rewards, doneStatus);
}

void SeasonPassEventOrganizer::AcceptEventRewards() {
    if (_currentState != EventState::AcceptingRewards) return;
    BaseEventOrganizer::AcceptEventRewards();
    // Comes after the base call, which may change the state itself. Going back to Expired keeps a
    // pass with open rewards from finishing.
    if (IsExpired() && EventInstance().HasRewardsToClaim()) _currentState = EventState::Expired;
    // The callback is emptied before it runs, so it runs once and may itself set the next one.
    if (const auto action = std::exchange(OnNextAcceptEventRewards, {})) action();
}

// ---- the premium pass

void SeasonPassEventOrganizer::OnIAPSuccess(const std::string& productID, bool onValidDialogTargetScene) {
    // Set before the base call, so whatever reacts to the purchase already sees a premium pass;
    // the save follows both.
    Progress().IsVipActive = true;
    BaseEventOrganizer::OnIAPSuccess(productID, onValidDialogTargetScene);
    EventInstance().Save();
    ProgressionHandler::Instance()->RefillLives_Free("seasonPass", PassPurchasedWithExtraMoves);
    if (MainMenuMetaController* menu = MainMenuMetaController::Instance()) menu->OnIAPUpdateUI();
    if (_icon != nullptr) _icon->UpdateNotifiers();
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO())
        cloud->SaveDataBySubscriberKeysAsync({"STATS", EventManager::SUBSCRIBER_KEY}, true, false, true);
}

// ---- the end

void SeasonPassEventOrganizer::ExpireEvent() {
    _currentState = EventState::Expired;
    // A premium pass that is approved later pays what he has reached by now.
    IAPManager::RaiseOrder(EventData().VipPassProductID(), GetReachedVipRewards());
    if (_icon != nullptr) _icon->UpdateNotifiers();
    const std::string& key = EventData().SeasonCollectionConversionDialogKey();
    // A pass that was never started, has shown its ending or has no dialog key simply stays
    // Expired.
    if (!IsStarted() || _showedEndingDialog || key.empty()) return;
    QueuePopup(key, [this] { ShowSeasonCollectionConversionDialog(); }, true);
    // The queue does not know every key.
    if (PopupManager::Instance()->HasQueuedPopup(key)) _currentState = EventState::ShowingPopupDialog;
}

void SeasonPassEventOrganizer::ShowSeasonCollectionConversionDialog() {
    // Set before the dialog is created, so ExpireEvent will not queue it again even if none can be
    // made.
    _showedEndingDialog = true;
    EventDialogFactory* factory = EventDialogFactory::Instance();
    BaseEventDialog* dialog =
        factory != nullptr ? factory->CreateEventDialog(EventData().SeasonCollectionConversionDialogKey(),
                                                        EventID(), _icon, false)
                           : nullptr;
    if (dialog == nullptr) return DoneShowingEndingDialog();
    dialog->SetOnHideDialog([self = Ref(this)] {
        if (self != nullptr) self->DoneShowingEndingDialog();
    });
}

void SeasonPassEventOrganizer::DoneShowingEndingDialog() {
    // More than one dialog can end here. The test keeps a late call from throwing a pass that has
    // moved on back to Expired.
    if (_currentState == EventState::ShowingPopupDialog) _currentState = EventState::Expired;
}

void SeasonPassEventOrganizer::ShowSeasonCollectionConversionRewardDialog(int rewardQuantity) {
    const EventDialogFactory* factory = EventDialogFactory::Instance();
    if (factory == nullptr) return DoneShowingEndingDialog();
    const EventRewardList cash{EventRewardParameter::Of(EventRewardType::GreenCash, rewardQuantity)};
    // The cash is paid before any dialog is queued, so it does not depend on the dialog being
    // shown.
    GiveReward::Give(cash.front(), "seasonPassReward", EventData().AnalyticsID(), "");
    PopupManager& popups = *PopupManager::Instance();
    const std::string key = popups.KeyOf(factory->RewardDialogTemplate(Presentation::DIALOG_AUTO));
    // The queue holds one popup of a key; that may be another event's.
    if (key.empty() || popups.HasQueuedPopup(key)) return CreateConversionEventRewardDialog(cash);
    popups.AddRewardPopupToQueue(
        key, [self = Ref(this)] { return self != nullptr && self->IsOrganizerValid(); },
        [this](const EventRewardList& rewards) { CreateConversionEventRewardDialog(rewards); }, cash, true);
}

void SeasonPassEventOrganizer::CreateConversionEventRewardDialog(const EventRewardList& rewardsToGive) {
    // Takes whatever arguments the dialog passes and ignores them. It stands in place of
    // WhenRewardDialogIsDone, so closing this dialog only ends the closing sequence.
    const auto done = [self = Ref(this)](auto&&...) {
        if (self != nullptr) self->DoneShowingEndingDialog();
    };
    EventDialogFactory::Instance()->CreateEventRewardDialog(done, rewardsToGive, EventData().EventTitleText(),
                                                            false, "default");
}

// For testers: fills the step that is in progress, without a report.
class SeasonPassEventDebugger : public Component {
    DESCRIBED(SeasonPassEventDebugger, Component)

public:
    // Works on the looping track too, because MissingOfCurrentStep follows the active one. An id
    // that belongs to no season pass does nothing.
    void CompleteStep() {
        if (auto* pass = dynamic_cast<SeasonPassEventOrganizer*>(EventManager::FindOrganizer(_eventID)))
            pass->AddProgress(pass->MissingOfCurrentStep(), false);
    }

private:
    std::string _eventID;
};

DESCRIBE(SeasonPassEventOrganizer) {}
DESCRIBE(SeasonPassEventDebugger) {
    Field<&Self::_eventID>();
    Operation<&Self::CompleteStep>();
}

}
