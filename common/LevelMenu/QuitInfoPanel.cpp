#include "common/LevelMenu/QuitInfoPanel.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

void LivesQuitInfoPanel::Show() {
    QuitInfoPanel::Show();
    const bool isLimited =
        !ProgressionHandler::Exists() ||
        ProgressionHandler::Instance()->HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME);
    if (_limitedLifePanel != nullptr) _limitedLifePanel->SetActive(isLimited);
    if (_infiniteLifePanel != nullptr) _infiniteLifePanel->SetActive(!isLimited);
}

bool WinStreakQuitInfoPanel::DoDisplay() {
    if (!ProgressionHandler::Exists() || ProgressionHandler::Instance()->IsBonusWinStreakLocked(false))
        return false;
    _currWinStreak = ProgressionHandler::Instance()->GetTempCachedBonusWinStreak();
    return _currWinStreak > 0;
}

void WinStreakQuitInfoPanel::Show() {
    QuitInfoPanel::Show();
    const int steps = _winStreakGraphicTransform->ChildCount();
    for (int i = 0; i < steps; i++) {
        _winStreakGraphicTransform->Child(i)->SetActive(i == std::min(_currWinStreak, steps) - 1);
    }
}

DESCRIBE(QuitInfoPanel) {}
DESCRIBE(LivesQuitInfoPanel) {
    Field("_infiniteLifePanel", &Self::_infiniteLifePanel);
    Field("_limitedLifePanel", &Self::_limitedLifePanel);
}
DESCRIBE(WinStreakQuitInfoPanel) {
    Field("_winStreakGraphicTransform", &Self::_winStreakGraphicTransform);
}

}
