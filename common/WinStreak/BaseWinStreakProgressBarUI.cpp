/*
 * Fills a slider from the streak before a level to the one after it, and tells the subclass which
 * streak to draw. Init works out both ends of the fill and draws the first; UpdateProgressBar
 * starts the clock, and OnFrame moves the slider and draws the final streak once the clock is
 * through. The description dialog is made on first opening, hidden on closing, and swaps
 * visibility with the two canvas groups.
 */
#include "common/WinStreak/BaseWinStreakProgressBarUI.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "common/WinStreak/WinStreakDescriptionDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Slider.h"

namespace Common {

void BaseWinStreakProgressBarUI::OnCreated() {
    if (_descriptionButton != nullptr)
        _descriptionButton->click.Add(this, &BaseWinStreakProgressBarUI::OnOpenDescription);
}

void BaseWinStreakProgressBarUI::Init(bool fromInGame, bool didWin, bool showDescriptionButton,
                                      CanvasGroup* priorDialogGroup, bool updateProgressImmediate) {
    if (ProgressionHandler::Instance()->IsBonusWinStreakLocked(false)) return;
    const WinStreakManager* level = fromInGame ? WinStreakManager::Instance() : nullptr;
    const int full = FullStreak();
    inGame = fromInGame;
    // More wins than there are steps count as full: with 5 steps a streak of 8 is held as 5.
    currStreak = std::clamp(ProgressionHandler::Instance()->GetBonusWinStreak(), 0, full);
    if (fromInGame)
        previousStreak = std::clamp(level != nullptr ? level->PreviousStreak() : previousStreak, 0, full);
    Prepare();
    ShowStreak(fromInGame ? previousStreak : currStreak, currStreak);

    // Won with 3 before and 4 now, the fill runs from 3 to 4; lost with 3 before, from 3 to 0. In
    // the menu both ends are the current streak, so nothing moves.
    _start = level != nullptr ? previousStreak : currStreak;
    _target = level != nullptr && !didWin ? 0 : currStreak;
    // With no steps at all the range is still 0 to 1, not empty.
    _progressSlider->SetRange(0, float(std::max(full, 1)));
    _progressSlider->SetValue(float(_start));
    // A fill left from an earlier Init would pull the slider away from the new start.
    _fill.Stop();
    ShowText(_start);
    if (updateProgressImmediate) UpdateProgressBar();

    if (_descriptionButton != nullptr) _descriptionButton->Owner().SetActive(showDescriptionButton);
    _priorDialogGroup = priorDialogGroup;
}

void BaseWinStreakProgressBarUI::ShowText(int streak) {
    if (_progressText != nullptr) _progressText->SetText(Format("{0}/{1}", streak, FullStreak()));
}

void BaseWinStreakProgressBarUI::UpdateProgressBar() {
    _progressSlider->SetValue(float(_start));
    // With equal ends OnFrame has nothing to finish: Init has already drawn that streak.
    if (_start != _target) _fill.Start(progressBarUpdateTime);
}

void BaseWinStreakProgressBarUI::OnFrame() {
    if (!_fill.IsRunning()) return;
    const float share = _fill.Step();
    _progressSlider->SetValue(Lerp(float(_start), float(_target), share));
    if (share < 1) return;
    ShowText(currStreak);
    ShowStreak(currStreak, currStreak);
}

// ---- the description

void BaseWinStreakProgressBarUI::OnOpenDescription() {
    if (_descriptionDialog == nullptr) {
        if (_descriptionDialogTemplate == nullptr) return;
        _descriptionDialog = Instantiate(*_descriptionDialogTemplate, &Owner().Root());
        // The dialog hangs under the root, not under this bar, and may outlive it, so the callback
        // checks the reference first.
        _descriptionDialog->Init(DescribedStreak(), [self = Ref(this)] {
            if (self != nullptr) self->OnCloseDescription();
        });
    }
    _descriptionDialog->Owner().SetActive(true);
    SetDialogBelow(false);
}

void BaseWinStreakProgressBarUI::OnCloseDescription() {
    if (_descriptionDialog != nullptr) _descriptionDialog->Owner().SetActive(false);
    SetDialogBelow(true);
}

void BaseWinStreakProgressBarUI::SetDialogBelow(bool shown) {
    for (CanvasGroup* group : {_priorDialogGroup.Get(), _selfGroup.Get()}) {
        if (group != nullptr) group->SetShown(shown);
    }
}

DESCRIBE(BaseWinStreakProgressBarUI) {
    Field<&Self::_progressSlider>();
    Field<&Self::_progressText>();
    Field<&Self::progressBarUpdateTime>("_progressBarUpdateTime");
    Field<&Self::_descriptionButton>();
    Field<&Self::_descriptionDialogTemplate>();
    Field<&Self::_selfGroup>();
    Operation<&Self::OnOpenDescription>();
    Operation<&Self::OnCloseDescription>();
}

}
