/*
 * Draws the streak as a row of steps and moves a marker between them, driven by the base class.
 * Prepare decides whether the level has lost a streak and switches the loss marker before the
 * first ShowStreak, which then picks the menu or the in-game drawing. In a level the drawing runs
 * before the fill with the old and the new streak, and after it with the new one twice, which
 * brings the marker to its final step.
 */
#include "common/WinStreak/WinStreakAlternateProgressBarUI.h"

#include "common/Objects/SceneObjects.h"
#include "common/Progression/WinStreakManager.h"
#include "common/WinStreak/WinStreakAlternateStepUI.h"
#include "common/WinStreak/WinStreakMultiplierUI.h"
#include "engine/Core/Describe.h"
#include "engine/UI/ViewWatcher.h"

namespace Common {

static void Show(SceneObject* object, bool shown) {
    if (object != nullptr) object->SetActive(shown);
}

void WinStreakAlternateProgressBarUI::Prepare() {
    if (!inGame || _markerBackgroundLoss == nullptr) return;
    // There must have been something to lose: 3 before and 0 now is a loss, 0 before and 0 now is
    // not.
    const bool isLost = previousStreak >= 1 && currStreak == 0;
    _markerBackgroundLoss->SetActive(isLost);
    if (!isLost || _markerBackgroundLossWatcher == nullptr) return;
    // Prepare may run again with another Init; without the removal one change would then be heard
    // twice.
    _markerBackgroundLossWatcher->Changed().Remove(this,
                                                   &WinStreakAlternateProgressBarUI::ActivateLossDisplay);
    _markerBackgroundLossWatcher->Changed().Add(this, &WinStreakAlternateProgressBarUI::ActivateLossDisplay);
}

void WinStreakAlternateProgressBarUI::ActivateLossDisplay(bool isLossMarkerInView) {
    // No markers are handed over, so the call has none to move.
    if (!isLossMarkerInView && _lossDisplay != nullptr) _lossDisplay->MarkAsCurrent_InGame(nullptr, nullptr);
}

void WinStreakAlternateProgressBarUI::ShowStreak(int from, int to) {
    if (inGame) {
        SetupInGameGraphic(from, to);
    } else {
        SetupMenuGraphic(to);
    }
}

// A streak beyond the last step stays on it.
bool WinStreakAlternateProgressBarUI::IsCurrent(int step, int streak) const {
    return step == std::min(streak, FullStreak());
}

void WinStreakAlternateProgressBarUI::ActivateNoStreakDisplays(bool active) {
    for (SceneObject* display : _noStreakDisplay) Show(display, active);
}

void WinStreakAlternateProgressBarUI::SetupMenuGraphic(int streak) {
    Show(_markerBackground, streak > 0);
    Show(_markerForeground, streak > 0);
    ActivateNoStreakDisplays(streak == 0);
    // With a streak of 3 out of 5, steps 1 and 2 hide their contents, 3 to 5 show them and the
    // marker sits on 3. A streak of 0 matches no step.
    for (int i = 1; i <= FullStreak(); i++) {
        WinStreakAlternateStepUI& step = *_steps[size_t(i - 1)];
        step.DisplayContents(i >= streak);
        if (IsCurrent(i, streak)) step.MarkAsCurrent_MainMenu(_markerBackground, _markerForeground);
    }
    if (_multiplierUI == nullptr) return;
    if (streak == FullStreak()) {
        _multiplierUI->ShowGlow();
    } else {
        _multiplierUI->SetupGlow();
    }
}

void WinStreakAlternateProgressBarUI::SetupInGameGraphic(int currentStreak, int targetStreak) {
    // Near the top a streak that did not move, such as 5 held at 5 by the clamp, has its marker
    // placed as in the menu.
    const bool isUnchanged = currStreak == previousStreak && targetStreak >= FullStreak() - 1;
    // With the intro on, 3 to 4 marks nothing before the fill and step 4 after it; with it off,
    // step 3 is marked first. A loss marks at once, since after the fill the streak is 0 and
    // matches no step.
    const bool marks =
        currentStreak == targetStreak || !_noStepsIntro || (currentStreak >= 1 && targetStreak == 0);
    // Shown while the first win fills the bar; the call after the fill passes 1 and 1 and hides
    // them.
    ActivateNoStreakDisplays(targetStreak == 1 && currentStreak == 0);
    WinStreakManager* level = WinStreakManager::Instance();
    if (currentStreak >= CelebratedStreak && level != nullptr) {
        level->CelebrateInGameStreakMax(_multiplierUI != nullptr ? &_multiplierUI->Owner() : nullptr,
                                        progressBarUpdateTime + 0.6f); // the bar stands by then
    }
    for (int i = 1; i <= FullStreak(); i++) {
        WinStreakAlternateStepUI& step = *_steps[size_t(i - 1)];
        step.DisplayContents(i >= targetStreak);
        if (!marks || !IsCurrent(i, currentStreak)) continue;
        if (isUnchanged) {
            step.MarkAsCurrent_MainMenu(_markerBackground, _markerForeground);
        } else if (targetStreak >= 1) {
            step.MarkAsCurrent_InGame(_markerBackground, _markerForeground);
        } else if (_markerBackgroundLoss != nullptr) {
            // Just x follows the step where the streak ended; y and z stay as they were.
            const Vector3 place = _markerBackgroundLoss->Position();
            _markerBackgroundLoss->SetPosition({step.Owner().Position().x, place.y, place.z});
        }
    }
    if (currentStreak == FullStreak() && _multiplierUI != nullptr) _multiplierUI->ShowGlow();
}

DESCRIBE(WinStreakAlternateProgressBarUI) {
    Field<&Self::_steps>();
    Field<&Self::_noStepsIntro>();
    Field<&Self::_markerBackground>();
    Field<&Self::_markerForeground>();
    Field<&Self::_markerBackgroundLoss>();
    Field<&Self::_markerBackgroundLossWatcher>();
    Field<&Self::_noStreakDisplay>();
    Field<&Self::_lossDisplay>();
    Field<&Self::_multiplierUI>();
}

}
