/*
 * Connects the close action to the buttons of the description dialogs and, for the gifts, switches
 * on the banner that fits the streak. Init should run once for a dialog, since each call adds the
 * actions again.
 */
#include "common/WinStreak/WinStreakDescriptionDialogs.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

void BaseWinStreakDescriptionDialog::Init(int, std::function<void()> onCloseAction) {
    for (Button* button : _closeButtons) {
        if (button != nullptr) button->click.Add(*this, onCloseAction);
    }
}

void WinStreakDescriptionDialog::Init(int currStreak, std::function<void()> onCloseAction) {
    // With 5 banners a streak of 7 gives index 4, the last one; a streak of 0 gives -1 and no
    // banner.
    const int shown = std::min(currStreak, int(_activeBanners.size())) - 1;
    for (int i = 0; i < int(_activeBanners.size()); i++) {
        if (SceneObject* banner = _activeBanners[size_t(i)]) banner->SetActive(i == shown);
    }
    if (_playButton != nullptr) _playButton->click.Add(*this, onCloseAction);
    BaseWinStreakDescriptionDialog::Init(currStreak, std::move(onCloseAction));
}

DESCRIBE(BaseWinStreakDescriptionDialog) {
    Field<&Self::_closeButtons>();
}
DESCRIBE(WinStreakDescriptionDialog) {
    Field<&Self::_activeBanners>();
    Field<&Self::_playButton>();
}
DESCRIBE(WinStreakAlternateDescriptionDialog) {}

}
