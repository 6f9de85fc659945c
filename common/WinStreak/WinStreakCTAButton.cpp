/*
 * Shows the number of wins in a row one too low after a win, until an animation lets it catch up.
 * Init writes the old number and, after a win, listens for the animation's end; Animate fires the
 * trigger, OnValueChange puts in the real number, and OnAnimationComplete hides the fading copy.
 * Until the number has changed, ShownStep leaves out the last win too.
 */
#include "common/WinStreak/WinStreakCTAButton.h"

#include "common/Events/Screens/X2MultiplierTimer.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Sound/SoundManager.h"
#include "common/WinStreak/WinStreakMultiplierUI.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

int WinStreakCTAButton::TotalWinStreak() {
    return ProgressionHandler::Instance()->GetTotalWinStreak();
}

void WinStreakCTAButton::Init(bool didWin, std::function<void()> onOpenDialogAction) {
    _onOpenDialogAction = std::move(onOpenDialogAction);
    _isBehind = didWin;
    _didAnimate = false;
    _fadingScoreText->Owner().SetActive(didWin);
    // An earlier Init may have added it.
    _animatorStateHandler->RemoveListener(0, this, &WinStreakCTAButton::OnAnimationComplete);
    if (didWin) {
        _animatorStateHandler->AddListener(0, this, &WinStreakCTAButton::OnAnimationComplete);
    } else if (_scoreNotifier != nullptr) {
        _scoreNotifier->SetActive(false);
    }
    // A total of 8 after a win is written as 7 in both texts; the fading one keeps the 7 when the
    // other turns to 8.
    const std::string shown = Format("{0:n0}", didWin ? std::max(TotalWinStreak() - 1, 0) : TotalWinStreak());
    _scoreText->SetText(shown);
    _fadingScoreText->SetText(shown);
}

int WinStreakCTAButton::ShownStep() const {
    return std::max(ProgressionHandler::Instance()->GetBonusWinStreak() - int(_isBehind), 0);
}

// Events end while it is seen. What only the last win has brought is not there yet.
void WinStreakCTAButton::OnFrame() {
    if (_multiplierTag == nullptr) return;
    // With a bonus streak of 5 and the count behind, ShownStep is 4 and the tag waits. With 6 it
    // is 5, so the tag need not wait for the count.
    const bool isReached = !_isBehind || ShownStep() >= TopStep;
    const bool isActive = isReached && X2MultiplierTimer::DoesStreakMultiply();
    _multiplierTag->SetActive(isActive);
    if (isActive && _goalImage != nullptr) ShowEventGoal(*_goalImage);
}

void WinStreakCTAButton::Animate() {
    // _didAnimate is set just when the count is behind, so a call without a win does not use up
    // the run.
    if (!_isBehind || std::exchange(_didAnimate, true)) return;
    _animator->SetTrigger(ANIMATION_START_TRIGGER_NAME);
}

void WinStreakCTAButton::OnValueChange() {
    _isBehind = false;
    SoundManager::TryPlayIfSet(_updateSfx);
    _scoreText->SetText(Format("{0:n0}", TotalWinStreak()));
}

void WinStreakCTAButton::OnAnimationComplete() {
    _fadingScoreText->Owner().SetActive(false);
    if (_scoreNotifier != nullptr) _scoreNotifier->SetActive(false);
}

void WinStreakCTAButton::OnOpenDialog() {
    // A copy is called, as the action may lead to another Init, which would replace the stored
    // function while it runs.
    if (const auto action = _onOpenDialogAction) action();
}

DESCRIBE(WinStreakCTAButton) {
    Field<&Self::_scoreText>();
    Field<&Self::_fadingScoreText>();
    Field<&Self::_scoreNotifier>();
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
    Field<&Self::_updateSfx>();
    Field<&Self::_multiplierTag>();
    Field<&Self::_goalImage>();
    Operation<&Self::OnOpenDialog>();
    Operation<&Self::OnValueChange>();
    Operation<&Self::OnAnimationComplete>();
}

}
