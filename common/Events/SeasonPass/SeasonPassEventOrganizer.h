#pragma once
#include "common/Events/SeasonPass/SeasonPassEvent.h"

namespace Common {

// Leads a season pass: pours what levels bring into its steps and then into its loop, and pays what the player claims.
// After the end, rewards wait some days to be claimed and are then paid unasked; the next pass waits for that.
class SeasonPassEventOrganizer : public EventOrganizerOf<SeasonPassEventDataAsset, SeasonPassEvent> {
    DESCRIBED(SeasonPassEventOrganizer, BaseEventOrganizer)

public:
    enum class RewardTrack { NONE, STANDARD, VIP, LOOP };

    // The first of the running ones, then of the others that are asked for; or none.
    static SeasonPassEventOrganizer* First(bool checkExpired = false, bool checkQueued = false);

    bool PassPurchasedWithExtraMoves = false;       // the premium pass is being bought within a level
    std::function<void()> OnNextAcceptEventRewards; // runs once

    const SeasonPassEventDataAsset& SeasonPassEventData() const { return EventData(); }
    SeasonPassEvent& SeasonPassEventInstance() const { return EventInstance(); }
    SeasonPassEventSaveData& Progress() const { return EventInstance().Progress(); }

    // ---- What it is like
    bool IsSeasonPass() const override { return true; }
    bool LetsOthersUpdate() const override { return true; }
    bool OpensDialogAutomaticallyAtStart() const override { return Progress().ShowStartingDialog; }
    bool ShouldShowStartingDialog() const override { return Progress().ShowStartingDialog; }
    bool IsOrganizerValid() const override { return IsRunning() || IsExpired(); }
    bool IsWaitingForExpiredSeasonPass(const List& expired, const List& running) const override;
    int ExtraMaxLives() const override { return Progress().IsVipActive ? EventData().ExtraMaxLives() : 0; }
    bool CanUnlockVIP(std::string_view productID) const override {
        return !Progress().IsVipActive && productID == EventData().VipPassProductID();
    }
    std::optional<EventGoalSubTypePair> Goal() const override {
        return EventGoalSubTypePair{EventData().EventGoal(), EventData().EventSubType()};
    }
    std::optional<EventGoalSubTypePair> GoalInLevels() const override { return Goal(); }
    bool CeaseIconCollecting() const { return IsExpired(); }
    void PopulateEvent() override;

    // ---- Progress
    int GetCurrentStepIndex() const { return Progress().LastCompletedStepIndex + 1; }
    bool IsStepCompleted(int stepIndex) const override;
    bool CanUpdateGameEventProgress(std::string_view lastGameMode) const override {
        return lastGameMode == NameOf(EventData().GameMode());
    }
    int CalcLastGameProgressForGoal(const EventLastGameProgressData& level) const;
    int MultiplierOf(const EventLastGameProgressData& level) const;
    bool UpdateEventProgress_Automatic(EventLastGameProgressData* lastGameProgressData) override;
    bool UpdateEventProgress_Manual() override;
    // Saves, and answers whether a step was filled. Without a looping track, what is left after the last step is dropped.
    bool AddProgress(int amount, bool reports = true);
    // What the step or looping step in progress still needs.
    int MissingOfCurrentStep() const;
    void CompleteFirstStep();

    // ---- Claims. No step is paid twice.
    void CollectRewardStep(RewardTrack rewardTrack, int stepIndex,
                           EventRewardPresentationType rewardPresentationType, ChestRewardType chestType);
    void CollectAllLoopRewards();
    void CollectAllRewards();
    EventRewardList GetAllLoopRewards() const;
    // What the premium pass would bring by now.
    EventRewardList GetReachedVipRewards() const;
    // Of all steps: the free total and the premium one.
    std::pair<int, int> GetRewardCount(EventRewardType rewardType) const;

    void UpdateRunningEvent() override;
    void IconUpdateDone() override;
    void AcceptEventRewards() override;
    void OnDoneWithRewardDialog(EventRewardPresentationType presentationType, const EventRewardList& rewards,
                                EventRewardDialogDoneStatus doneStatus) override;
    bool IsForSale(std::string_view productID) const override { return CanUnlockVIP(productID); }
    void OnIAPSuccess(const std::string& productID, bool onValidDialogTargetScene) override;

    // ---- The end. An ending dialog that converts something calls the last of these.
    void ExpireEvent() override;
    void DoneShowingEndingDialog();
    void ShowSeasonCollectionConversionRewardDialog(int rewardQuantity);

protected:
    EventRewardPresentationType UsualPresentation() const override {
        return EventData().RewardPresentationType();
    }
    void PresentEventRewardsInternal(const EventRewardList& rewardsToGive) override;
    bool QueuesRewardDialogs() const override { return false; } // a chest opens over the pass's own dialog

private:
    int UpdateProgressNonLoopTrack(int amount, bool reports);
    void UpdateProgressLoopTrack(int amount, bool reports);
    void GiveStep(int index, RewardTrack rewardTrack);
    void CollectAllLoopRewardsInternal();
    void CreateSeasonPassRewardDialog(const EventRewardList& rewardsToGive);
    void ShowSeasonCollectionConversionDialog();
    void CreateConversionEventRewardDialog(const EventRewardList& rewardsToGive);

    bool _showedEndingDialog = false;
};

}
