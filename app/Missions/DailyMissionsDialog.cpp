/*
 * Runs the daily missions dialog, its rows, the button that opens it and the countdown. The enter
 * button brings the service up to the day, then the dialog is filled by Setup and opened. Rows
 * hold their missions by shared pointer and read them again at each UpdateState, so they keep no
 * copy of the progress. A claim changes the mission, and the update signal makes the open dialog
 * sort and redraw its rows and check whether all are done. When the service changes the whole set,
 * the open dialog builds its rows anew.
 */
#include "app/Missions/DailyMissionsDialog.h"

#include "app/Navigation/MissionDialogs.h"
#include "app/Navigation/NavigationCommands.h"
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "app/Toasts/DailyMissionToast.h"
#include "app/Widgets/TimerText.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/Layout.h"
#include "engine/UI/Text.h"
#include "player/Features/FeatureLockService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Signals/Signals.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

// The tests for posting come before the switch and win over it: a task that needs a post, or posts
// of others, goes there whatever its type. The other tasks are sent on by type.
static void GoToWhereItIsDone(const DailyMission& mission) {
    using enum DailyMissionTaskType;
    constexpr std::string_view Source = "goal";
    const DailyMissionTaskData& task = mission.TaskData();
    if (task.NeedsPosting()) return GoToPostEditorCommand().Execute(Source, mission.TaskDescription());
    if (task.NeedsPostsOfOthers()) return GoToPlayerFeedCommand().Execute(Source);
    switch (task.taskType) {
    case BeatLevels:
    case BeatLevels10:
    case SpendCoins:
    case EarnSquadPoints:
    case Match3UseAnyBoosts:
    case Match3UseSpecificBoosts:
    case Match3UseAnyPowerups:
    case Match3UseSpecificPowerups:
    case BeatLevelsInRow:
        return OpenLevelMenuCommand().Execute(Source);
    case CraftSnorbels:
    case CraftSpecificSize:
    case CraftNewSize:
        return GoToCraftingCommand().Execute();
    case SpendVerozAvoze:
        return GoToPlayerFeedCommand().Execute(Source);
    default:
        Log::Warning(Format("Daily mission go button not implemented yet: {0}", task.taskType));
    }
}

// ---- a row

void DailyMissionsTaskButton::Setup(std::shared_ptr<DailyMission> mission,
                                    std::function<void()> goToCallback) {
    _mission = std::move(mission);
    _goToCallback = std::move(goToCallback);
    Owner().SetName(std::string(NameOf(_mission->TaskType())));
    const PKXReward& reward = _mission->TaskData().reward;
    // Takes away an earlier icon, so Setup can be called again on the same row without showing
    // two.
    _rewardParent->DestroyChildren();
    // A missing icon is logged, and the row still works without it.
    if (_rewardIconRegistryService->Create(reward, *_rewardParent) == nullptr)
        Log::Error(Format("Reward icon with type {0} is missing", reward.RewardType));
    UpdateState();
}

void DailyMissionsTaskButton::UpdateState() {
    const DailyMissionTaskData& task = _mission->TaskData();
    // A row is locked, open or completed. Only an open one shows its reward and one of the two
    // buttons: claim if it is claimable, view if not. Claimable is not yet completed: it becomes
    // so by the claim.
    const bool isCompleted = _mission->Completed(), isOpen = _mission->Unlocked() && !isCompleted;
    _badgeNumberText->SetText(ToText(task.badgeNumber));
    // A badge number below 1 means that none is shown.
    _badgeNumberText->Owner().SetActive(task.badgeNumber >= 1 && !isCompleted);
    _badgeImage->SetSprite(task.badge);
    _badgeImage->Owner().SetActive(!isCompleted);
    _taskDescription->SetText(_mission->TaskDescription());
    _taskDescription->Owner().SetActive(!isCompleted);
    _taskCompleteDescription->SetText(_mission->TaskDescription());
    _taskCompleteDescription->Owner().SetActive(isCompleted);
    _progressText->SetText(Format("{0}/{1}", _mission->CurrentStepCount(), task.stepCount));
    _progressBar->Setup(_mission->CurrentStepCount(), task.stepCount);
    _progressBar->Owner().SetActive(!isCompleted);
    _lockedText->SetArguments({task.LevelRequirementDisplayNumber()});
    _lockedContainer->SetActive(!_mission->Unlocked());
    _rewardParent->SetActive(isOpen);
    _claimButton->SetActive(isOpen && _mission->Claimable());
    _viewButton->SetActive(isOpen && !_mission->Claimable());
    _checkMark->SetActive(isCompleted);
}

void DailyMissionsTaskButton::MoveTo(int place) {
    Owner().SetSiblingIndex(place);
    // The first placing does not count as a move, since the empty _place falls back to the new
    // place. Nor does staying put; going from place 2 to 0 does, and notes the step.
    if (std::exchange(_place, place).value_or(place) != place) _movedAt = World::StepNumber();
}

uint64_t DailyMissionsTaskButton::TakesFingersFrom() const {
    constexpr uint64_t ToNotice = 30; // steps
    // A claimable row takes fingers at once, even just after a move. Another that moved at step
    // 600 takes them from step 630.
    return _mission->Claimable() ? 0 : _movedAt + ToNotice;
}

// The dialog hears of it, and may give this row another mission.
void DailyMissionsTaskButton::Claim() {
    // Both locals are taken before the claim. The shared pointer keeps the claimed mission at hand
    // if _mission is replaced, and the position is where the reward stood before the rows were
    // sorted again. If Claim() answers false, nothing flies.
    const std::shared_ptr<DailyMission> mission = _mission;
    const Vector3 picture = _rewardParent->Position();
    if (mission->Claim())
        PKXRewardSpawnManager::Instance()->SpawnReward(mission->TaskData().reward, false, {}, picture);
}

// The dialog, which unlocks the menu, closes first.
void DailyMissionsTaskButton::ButtonAction() {
    if (_goToCallback) _goToCallback();
    GoToWhereItIsDone(*_mission);
}

// ---- the dialog

void DailyMissionsDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    // Subscribed once at creation and not at each opening, so the handlers can also run while the
    // dialog is closed; they test for that themselves.
    _signalBus->On<DailyMissionUpdatedSignal>().Add(this, &Self::OnMissionUpdated);
    _dailyMissionsService->DailyTasksChanged.Add(this, &Self::OnDailyTasksChanged);
}

// Makes one row for each current mission and replaces the icon of the common reward. It does not
// open the dialog, so it serves both a first opening and a change while it is open.
void DailyMissionsDialogController::Setup() {
    _currentDailyMissionButtons.Clear();
    for (const auto& mission : _dailyMissionsService->GetCurrentMissionList())
        _currentDailyMissionButtons.Add(*_taskButtonTemplate, *_taskButtonParent).Setup(mission, [this] {
            // Handed to the row as its callback, so the dialog closes before the go button leads
            // on.
            CloseDialog();
        });
    _allCompleteRewardParent->DestroyChildren();
    _rewardIconRegistryService->Create(_dailyMissionsService->GetAllDailyMissionsClearedReward(),
                                       *_allCompleteRewardParent);
    // The flag is read before it is cleared, so the indicator shows in this view; the next mission
    // update passes false and hides it.
    UpdateDialogView(DailyMissionsService::AreNewMissionsAvailable());
    DailyMissionsService::ClearNewMissionsFlag();
}

// What can be claimed comes first, what was claimed last.
void DailyMissionsDialogController::UpdateDialogView(bool newMissions) {
    // Only this copy of the pointers is sorted. The list keeps the service's order, which the
    // stable sort falls back on for equal rows, so they do not change places between updates.
    std::vector<DailyMissionsTaskButton*> rows(_currentDailyMissionButtons.begin(),
                                               _currentDailyMissionButtons.end());
    std::ranges::stable_sort(rows, {}, [](const DailyMissionsTaskButton* row) {
        const DailyMission& mission = row->Mission();
        // False sorts before true. A claimable mission of level 5 gives (false, false, 5) and
        // comes before an unfinished one of level 1 with (false, true, 1); a completed one starts
        // with true and goes to the end.
        return std::tuple(mission.Completed(), !mission.Claimable(), mission.TaskData().levelRequirement);
    });
    for (int place = 0; const auto row : rows) {
        row->MoveTo(place++);
        row->UpdateState();
    }
    const int completed = _dailyMissionsService->TotalCompletedTasks();
    const int total = _dailyMissionsService->TotalTasks();
    _progressText->SetText(Format("{0}/{1}", completed, total));
    _progressBarSlider->Setup(completed, total);
    // At 2 of 5 the bar shows, and the timer too if a reset time is set. At 5 of 5 both give way
    // to the container for completed tasks.
    _progressBarSlider->Owner().SetActive(completed < total);
    _timerContainer->SetActive(completed < total && _dailyMissionsService->AllTasksResetTimestamp() > 0);
    _tasksCompleteContainer->SetActive(completed >= total);
    _newMissionsIndicator->SetActive(newMissions);
}

void DailyMissionsDialogController::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    // During this tutorial the close buttons are off until all rewards are claimed. Other openings
    // switch them on explicitly, as an earlier one may have left them off.
    _waitingForRewardClaims =
        EqualsIgnoreCase(_tutorials->CurrentTutorialId(), TutorialIDs::FirstMissionsCompleteTutorialId);
    _waitingForRewardClaims ? DisableCloseButtons() : EnableCloseButtons();
    _dailyMissionsService->CheckForTotalDailyCompletion(); // without the feed, its own count no more
}

void DailyMissionsDialogController::OnMissionUpdated(const DailyMissionUpdatedSignal&) {
    if (!IsDialogShowing()) return;
    UpdateDialogView(false);
    // The check stands first because it must run at each update, tutorial or not. Only when it
    // answers true is the waiting flag taken down, and the close buttons come back just if it was
    // up.
    if (_dailyMissionsService->CheckForTotalDailyCompletion(_allCompleteRewardParent) &&
        std::exchange(_waitingForRewardClaims, false))
        EnableCloseButtons();
}

void DailyMissionsDialogController::OnDailyTasksChanged() {
    // A closed dialog can skip this, as it is set up again before it is next opened.
    if (!IsDialogShowing()) return;
    ScreenFader::Dissolve();
    Setup();
    Layout::Rebuild(Owner()); // the dialog is as large as its missions need
}

// Setup goes first, so the dialog opens with current rows; the signal handlers would not refresh
// it while it is closed.
void MissionDialogs::InstantiateDailyMissionsDialog() {
    auto& dialog = Dialog<DailyMissionsDialogController>("Missions/Dialog");
    dialog.Setup();
    dialog.OpenDialog();
}

// ---- the way in

void DailyMissionsEnterButton::OnStarted() {
    // While the feature is locked the button hides itself and subscribes to nothing, so no later
    // update runs through it.
    if (_featureLockService->IsFeatureLocked(_featureId)) return Owner().SetActive(false);
    _signalBus->On<DailyMissionUpdatedSignal>().Add(*this, [this](const auto&) { UpdateBadge(); });
    _dailyMissionsService->DailyTasksChanged.Add(this, &Self::UpdateBadge);
    UpdateBadge();
}

void DailyMissionsEnterButton::UpdateBadge() {
    const int claimable = _dailyMissionsService->TotalClaimableTasks();
    // Without a reset time the name stands where the timer would be.
    const bool isTimed = _dailyMissionsService->AllTasksResetTimestamp() > 0;
    _badge->SetActive(claimable > 0);
    _badgeText->SetText(ToText(claimable));
    _claimButtonImage->SetActive(claimable > 0);
    _timerContainer->SetActive(isTimed);
    _nameText->SetActive(!isTimed);
}

void DailyMissionsEnterButton::OpenDailyMissions() {
    // Runs before the dialog reads the mission list, so whatever it changes is already in the
    // rows.
    _dailyMissionsService->KeepUpWithDay();
    if (auto* dialogs = MissionDialogs::Instance()) dialogs->InstantiateDailyMissionsDialog();
}

void AllDailyMissionTasksTimer::OnStarted() {
    // A new set of missions can bring a new reset time, so the countdown starts again from the
    // service's current value.
    _dailyMissionsService->DailyTasksChanged.Add(this, &Self::Restart);
    Restart();
}

void AllDailyMissionTasksTimer::Restart() {
    // Needs a TimerText on the same object.
    GetComponent<TimerText>()->Init("", _dailyMissionsService->AllTasksResetTimestamp());
}

DESCRIBE(DailyMissionsTaskButton) {
    Field<&Self::_progressBar>("progressBar");
    Field<&Self::_taskDescription>("taskDescription");
    Field<&Self::_taskCompleteDescription>("taskCompleteDescription");
    Field<&Self::_progressText>("progressText");
    Field<&Self::_badgeNumberText>("badgeNumberText");
    Field<&Self::_badgeImage>("badgeImage");
    Field<&Self::_checkMark>("checkMark");
    Field<&Self::_claimButton>("claimButton");
    Field<&Self::_viewButton>("viewButton");
    Field<&Self::_lockedContainer>("lockedContainer");
    Field<&Self::_lockedText>("lockedText");
    Field<&Self::_rewardParent>("rewardParent");
    // Setup relies on this registry for the reward icon, so it must be injected before a row is
    // set up.
    Inject(&Self::_rewardIconRegistryService);
    Operation<&Self::Claim>();
    Operation<&Self::ButtonAction>();
}

DESCRIBE(DailyMissionsDialogController) {
    Inject(&Self::_tutorials);
    Field<&Self::_taskButtonTemplate>("taskButtonTemplate");
    Field<&Self::_taskButtonParent>("taskButtonParent");
    Field<&Self::_allCompleteRewardParent>("allCompleteRewardParent");
    Field<&Self::_progressBarSlider>("progressBarSlider");
    Field<&Self::_tasksCompleteContainer>("tasksCompleteContainer");
    Field<&Self::_progressText>("progressText");
    Field<&Self::_timerContainer>("timerContainer");
    Field<&Self::_newMissionsIndicator>("newMissionsIndicator");
    Inject(&Self::_dailyMissionsService, &Self::_rewardIconRegistryService, &Self::_signalBus);
}

DESCRIBE(DailyMissionsEnterButton) {
    Field<&Self::_featureId>("featureId");
    Field<&Self::_badge>("badge");
    Field<&Self::_badgeText>("badgeText");
    Field<&Self::_claimButtonImage>("claimButtonImage");
    Field<&Self::_timerContainer>("timerContainer");
    Field<&Self::_nameText>("nameText");
    Inject(&Self::_dailyMissionsService, &Self::_signalBus, &Self::_featureLockService);
    Operation<&Self::OpenDailyMissions>();
}

DESCRIBE(AllDailyMissionTasksTimer) {
    Inject(&Self::_dailyMissionsService);
}

}
