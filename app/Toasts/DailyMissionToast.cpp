/*
 * Fills mission toasts with their progress, reward and timer, and keeps a list of them up to date.
 * A DailyMissionToast copies the mission's state into its widgets once and holds only a weak link
 * to it, so later progress needs a new toast. DailyMissionsList therefore marks itself stale when
 * it is enabled or a DailyMissionUpdatedSignal arrives, and builds its rows anew in the next
 * frame.
 */
#include "app/Toasts/DailyMissionToast.h"

#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "app/Widgets/TimerText.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Slider.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

void DailyMissionProgressBar::Setup(int value, int maximum) {
    // The range goes before the value, which could otherwise be held within the old range.
    _slider->SetRange(0, float(maximum));
    _slider->SetValue(float(value));
    // Reaching the maximum is enough: 5 of 5 shows the complete sprite, and so does 6 of 5.
    _progressBarFill->SetSprite(
        (value >= maximum ? _progressBarCompleteSprite : _progressBarInProgressSprite).Get());
}

// The setup for a mission ends in this one, so Begin() runs once for either kind.
void DailyMissionToast::Setup(const std::string& message, Action callback) {
    Begin(std::move(callback));
    _description->SetText(message);
}

void DailyMissionToast::Setup(const DailyMission& data, Action callback) {
    // The link works only for a mission owned by a shared_ptr. Otherwise it stays empty, and
    // Mission() returns null from the start.
    _mission = data.weak_from_this();
    const DailyMissionTaskData& task = data.TaskData();
    // A missing icon is logged and the rest of the toast is still filled.
    if (_rewardIconRegistryService->Create(task.reward, *_rewardParent) == nullptr)
        Log::Error(Format("Reward icon with type {0} is missing", task.reward.RewardType));
    _progressbar->Setup(data.CurrentStepCount(), task.stepCount);
    _progressText->SetText(Format("{0}/{1}", data.CurrentStepCount(), task.stepCount));
    _badge->SetSprite(task.badge.Get());
    _badgeNumber->SetText(std::to_string(task.badgeNumber));
    // A number of 0 or less is hidden, though its text was set.
    _badgeNumber->Owner().SetActive(task.badgeNumber > 0);

    const int reset = _dailyMissionsService->AllTasksResetTimestamp();
    // A timestamp of 0 means no countdown: the container is hidden and its TimerText is left
    // alone.
    _timerContainer->SetActive(reset > 0);
    if (reset > 0) _timerContainer->GetComponentInChildren<TimerText>(true)->Init("", reset);
    Setup(data.TaskDescription(), std::move(callback));
}

void DailyMissionsList::OnStarted() {
    _signalBus->On<DailyMissionUpdatedSignal>().Add(this, &Self::OnMissionUpdated);
}

void DailyMissionsList::OnFrame() {
    // Clearing the mark while reading it makes one rebuild out of several signals in the same
    // frame.
    if (!std::exchange(_isStale, false)) return;
    DailyMissionsService::Missions missions = _dailyMissionsService->GetCurrentMissionList();
    // False sorts before true, so the pairs run (false, false) for claimable, (false, true) for
    // still in progress, then the completed ones. The stable sort keeps the service's order among
    // equals.
    std::ranges::stable_sort(missions, {}, [](const auto& mission) {
        return std::pair(mission->Completed(), !mission->Claimable());
    });
    _dailyMissionsParent->DestroyChildren();
    for (const auto& mission : missions) {
        // Rows get an empty callback, as no queue waits for them to be dismissed.
        if (Contains(_dailyMissionTaskTypesToShow, mission->TaskType()))
            Instantiate(*_dailyMissionToastTemplate, _dailyMissionsParent.Get())->Setup(*mission, {});
    }
}

DESCRIBE(DailyMissionProgressBar) {
    Field<&Self::_progressBarFill>("progressBarFill");
    Field<&Self::_progressBarCompleteSprite>("progressBarCompleteSprite");
    Field<&Self::_progressBarInProgressSprite>("progressBarInProgressSprite");
    Field<&Self::_slider>();
}
DESCRIBE(DailyMissionToast) {
    Field<&Self::_progressbar>("progressbar");
    Field<&Self::_progressText>("progressText");
    Field<&Self::_badge>("badge");
    Field<&Self::_badgeNumber>("badgeNumber");
    Field<&Self::_description>("description");
    Field<&Self::_rewardParent>("rewardParent");
    Field<&Self::_timerContainer>("timerContainer");
    Inject(&Self::_rewardIconRegistryService, &Self::_dailyMissionsService);
}
DESCRIBE(DailyMissionsList) {
    Field<&Self::_dailyMissionToastTemplate>();
    Field<&Self::_dailyMissionTaskTypesToShow>();
    Field<&Self::_dailyMissionsParent>("dailyMissionsParent");
    Inject(&Self::_dailyMissionsService, &Self::_signalBus);
}

}
