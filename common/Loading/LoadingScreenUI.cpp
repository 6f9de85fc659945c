/*
 * Shows loading as a bar with a step text, or a download meter in its place. Callers merely raise
 * *_targetLoadingAmount and queue steps; OnFrame catches up with them, ShowNextStep changing the
 * text at a limited pace and MoveBar drawing _currentLoadingAmount towards the target. Once
 * LoadingComplete has been told of the last scene, the bar is filled to the goal, but not before
 * it has reached the target and the queue is empty.
 */
#include "common/Loading/LoadingScreenUI.h"

#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/View/Screen.h"

namespace Common {

void LoadingScreenUI::OnCreated() {
    // The newest screen wins: the one before is destroyed, and this one goes on from the amount
    // and text already recorded instead of from zero.
    if (LoadingScreenUI* before = Instance()) before->Destroy();
    _instance.Replace(*this);
    _canvas->SetEnabled(true);
    _currentLoadingAmount = *_targetLoadingAmount;
    if (!_lastText->IsEmpty()) _loadingText->SetText(*_lastText);
    UpdateLoadingProgress();
}

void LoadingScreenUI::OnStarted() {
    if (!_adaptLoadingParentPosByAspect) return;
    const Vector2 screen = Screen::Size();
    // Tall means a width of at most 9.1/16 of the height: 1080x1920 gives 17280 <= 17472 and is
    // tall, 1200x1920 gives 19200 and is not.
    const bool isTall = screen.x * 16 <= screen.y * 9.1f;
    UIRect& rect = *_loadingParent->GetRect();
    rect.SetAnchoredPosition(
        {rect.AnchoredPosition().x, isTall ? _tallAspectLoadingYPos : _wideAspectLoadingYPos});
}

// ---- what is told

void LoadingScreenUI::StartLoadingStep(int step, bool parallel) {
    if (step >= 0 && step < int(_loadingSteps.size())) {
        ShowLoadingProgress(_loadingSteps[size_t(step)], parallel);
    } else if (!parallel) {
        // An unknown step still moves the bar by one. A parallel one gets that in
        // FinishParallelLoadingStep instead.
        RaiseTarget(1);
    }
}

void LoadingScreenUI::FinishParallelLoadingStep(int step) {
    const bool isKnown = step >= 0 && step < int(_loadingSteps.size());
    RaiseTarget(isKnown ? _loadingSteps[size_t(step)].progress : 1);
}

void LoadingScreenUI::ShowLoadingProgress(LoadingStep step, bool parallel) {
    step.parallel = parallel;
    // A parallel step adds its progress when it finishes, so that the bar does not run ahead of
    // the work.
    if (!parallel) RaiseTarget(step.progress);
    *_lastText = step.text;
    // Moved last, after the text has been copied from it.
    _loadingStepQueue.push_back(std::move(step));
}

void LoadingScreenUI::RaiseTarget(int amount) {
    *_targetLoadingAmount = std::min(*_targetLoadingAmount + amount, _loadingProgressGoal);
}

void LoadingScreenUI::LoadingComplete(std::string_view sceneName) {
    // Only a flag: OnFrame completes the bar later. An empty name counts as the last scene.
    if (sceneName.empty() || sceneName == _lastSceneName) _targetIsLast = true;
}

void LoadingScreenUI::ShowComplete() {
    ShowMeter(false);
    _currentLoadingAmount = *_targetLoadingAmount = _loadingProgressGoal;
    UpdateLoadingProgress();
}

void LoadingScreenUI::ShowDownloadProgress(float currentMB, float totalMB) {
    ShowMeter(true);
    // A total of zero would divide by zero, so the bar stays empty.
    _downloadProgressFill->SetFillAmount(totalMB > 0 ? currentMB / totalMB : 0);
    _downloadProgressText->SetText(Format("{0:0.##}/{1:0.00}MB", currentMB, totalMB));
}

void LoadingScreenUI::DownloadComplete(bool immediate) {
    if (immediate) {
        ShowMeter(false);
    } else {
        // The meter stays up while OnFrame counts this down.
        _downloadFinishedDelayRemaining = _downloadFinishedDelay;
    }
}

void LoadingScreenUI::ShowMeter(bool isDownload) {
    _downloadParent->SetActive(isDownload);
    _loadingParent->SetActive(!isDownload);
}

// ---- what is shown

void LoadingScreenUI::OnFrame() {
    ShowNextStep();
    MoveBar();
    const int target = *_targetLoadingAmount;
    // Completing lifts the target to the goal, so this holds once and not in every later frame.
    if (_targetIsLast && _currentLoadingAmount == target && target < _loadingProgressGoal &&
        _loadingStepQueue.empty()) {
        ShowComplete();
    }
    if (_downloadFinishedDelayRemaining <= 0) return;
    _downloadFinishedDelayRemaining -= float(Clock::StepSeconds());
    if (_downloadFinishedDelayRemaining <= 0) ShowMeter(false);
}

// Each step holds the text for at least _loadingStepMinDuration. One with an empty text takes its
// time too, but leaves the former text standing.
void LoadingScreenUI::ShowNextStep() {
    if (_loadingStepQueue.empty() || Clock::GameSeconds() < _nextLoadingChangeTime) return;
    _nextLoadingChangeTime = Clock::GameSeconds() + _loadingStepMinDuration;
    const LoadingStep step = std::move(_loadingStepQueue.front());
    _loadingStepQueue.pop_front();
    if (!step.text.IsEmpty()) _loadingText->SetText(step.text);
}

void LoadingScreenUI::MoveBar() {
    const int target = *_targetLoadingAmount;
    if (_currentLoadingAmount >= target) return;
    // After a long frame it does not jump.
    _loadingProgressRemainder += std::min(_loadingProgressRate * float(Clock::StepSeconds()), 5.0f);
    // Whole units move the bar, the fraction is carried over: at 30 a second and frames of 0.02 s,
    // 0.6 gives no unit, then 1.2 gives one and leaves 0.2.
    const float whole = std::floor(_loadingProgressRemainder);
    _loadingProgressRemainder -= whole;
    _currentLoadingAmount += int(whole);
    if (_currentLoadingAmount >= target) {
        _currentLoadingAmount = target;
        // A leftover fraction would draw the bar beyond the target.
        _loadingProgressRemainder = 0;
    }
    UpdateLoadingProgress();
}

void LoadingScreenUI::UpdateLoadingProgress() {
    int& target = *_targetLoadingAmount;
    // Keeps the target between what is shown and the goal: with 40 shown and a goal of 100, 130
    // becomes 100 and 30 becomes 40.
    target = std::max(_currentLoadingAmount, std::min(target, _loadingProgressGoal));
    _loadingProgressText->SetText(Format("{0}/{1}", _currentLoadingAmount, _loadingProgressGoal));
    // The fraction is included, so the bar glides while the number moves in whole units. The goal
    // is the divisor and must be above zero.
    _loadingProgressFill->SetFillAmount((_loadingProgressRemainder + float(_currentLoadingAmount)) /
                                        float(_loadingProgressGoal));
}

DESCRIBE(LoadingScreenUI::LoadingStep) {
    Field<&Self::progress>();
    Field<&Self::text>();
    Field<&Self::parallel>();
}

DESCRIBE(LoadingScreenUI) {
    Field<&Self::_canvas>();
    Field<&Self::_loadingParent>();
    Field<&Self::_loadingText>();
    Field<&Self::_loadingProgressFill>();
    Field<&Self::_loadingProgressText>();
    Field<&Self::_loadingProgressGoal>();
    Field<&Self::_loadingProgressRate>();
    Field<&Self::_loadingStepMinDuration>();
    Field<&Self::_loadingSteps>();
    Field<&Self::_adaptLoadingParentPosByAspect>();
    Field<&Self::_wideAspectLoadingYPos>();
    Field<&Self::_tallAspectLoadingYPos>();
    Field<&Self::_lastSceneName>();
    Field<&Self::_downloadParent>();
    Field<&Self::_downloadProgressFill>();
    Field<&Self::_downloadProgressText>();
    Field<&Self::_downloadFinishedDelay>();
}

}
