/*
 * Fills the win streak dialog when it opens, and shows the bonus streak elsewhere as one of a row
 * of pictures. Both read their numbers from ProgressionHandler at that one moment and do not
 * follow later changes, so the handler must exist by then.
 */
#include "common/Spare/Parts/WinStreakOverviewDialogController.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/WinStreak/WinStreakAlternateProgressBarUI.h"
#include "common/WinStreak/WinStreakCTAButton.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Common {

void WinStreakOverviewDialogController::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    _progressBar->InitFromMainMenu(true, nullptr, true);
    _winStreakButton->Init(false, {});
    ProgressionHandler& player = *ProgressionHandler::Instance();
    _currentStreakText->SetText(std::to_string(player.GetTotalWinStreak()));
    _allTimeStreakText->SetText(std::to_string(player.GetProfileStatValue(ProfileStatType::BEST_WIN_STREAK)));
}

void WinStreakOverviewDialogController::OnPlayButtonPress() {
    const Action action = OnOpenDialog();
    if (!action) return CloseDialog(); // nobody would give the menu back
    // The dialog is hidden before the action runs, so what the action opens does not come up
    // behind it.
    HideDialog();
    action();
}

void WinStreakProgressDisplayUI::OnCreated() {
    if (_displays.empty()) return;
    const int last = int(_displays.size()) - 1;
    const int streak = ProgressionHandler::Instance()->GetBonusWinStreak();
    // A streak beyond the last picture stays on it. With 4 pictures, a streak of 1 shows the
    // second one, the text 1 and a countdown of 2; a streak of 6 shows the fourth, the text 3 and
    // a countdown of 0.
    const int step = std::clamp(streak, 0, last);
    if (_streakText != nullptr) _streakText->SetText(std::to_string(step));
    if (_countDownText != nullptr) _countDownText->SetText(std::to_string(last - step));
    for (SceneObject* display : _displays) {
        // Compares the objects and not their indices, so one object listed for several steps stays
        // on if any of them is the current one.
        if (display != nullptr) display->SetActive(display == _displays[size_t(step)]);
    }
}

DESCRIBE(WinStreakOverviewDialogController) {
    Field<&Self::_progressBar>();
    Field<&Self::_winStreakButton>();
    Field<&Self::_currentStreakText>();
    Field<&Self::_allTimeStreakText>();
    Operation<&Self::OnPlayButtonPress>();
}

DESCRIBE(WinStreakProgressDisplayUI) {
    Field<&Self::_displays>();
    Field<&Self::_streakText>();
    Field<&Self::_countDownText>();
}

}
