/*
 * Shows one child picture for the streak, so 6 pictures stand for 0 to 5 wins and a full streak of
 * 5.
 */
#include "common/WinStreak/WinStreakProgressBarUI.h"

#include "engine/Core/Describe.h"

namespace Common {

int WinStreakProgressBarUI::FullStreak() const {
    return std::max(_giftGraphicsParent->ChildCount() - 1, 0);
}

// Goes by the first number, so the old gift stays until the base class calls again after the fill.
void WinStreakProgressBarUI::ShowStreak(int from, int) {
    for (int i = 0; i < _giftGraphicsParent->ChildCount(); i++)
        _giftGraphicsParent->Child(i)->SetActive(i == from);
}

DESCRIBE(WinStreakProgressBarUI) {
    Field<&Self::_giftGraphicsParent>();
}

}
