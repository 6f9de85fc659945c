#include "common/Menu/MainMenuInputController.h"

#include "common/Menu/HorizontalPageSwipingScrollRect.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Screen.h"

namespace Common {

void MainMenuInputController::SetInput(bool enabled) {
    if (HorizontalPageSwipingScrollRect* pages = _mainMenuScrollView)
        enabled ? pages->EnableSwipe() : pages->DisableSwipe();
    for (Canvas* receiver : _mainMenuInputReceivers) {
        if (receiver != nullptr) receiver->SetTouchable(enabled);
    }
    _isInputEnabled = enabled;
    _lockedSeconds = 0;
}

void MainMenuInputController::OnFrame() {
    if (_isInputEnabled || (_lockedSeconds += float(Clock::StepSeconds())) < LongestLock) return;
    _lockedSeconds = 0;
    if (!IsMainMenuOnTop()) return;
    Log::Error("The main menu was locked and never unlocked.");
    EnableMainMenuInput();
}

bool MainMenuInputController::IsMainMenuOnHomePage() const {
    const HorizontalPageSwipingScrollRect* pages = _mainMenuScrollView;
    return pages != nullptr && pages->IsOnStartingPage() && pages->IsSwipeSettled();
}

bool MainMenuInputController::IsMainMenuOnTop() const {
    const SceneObject* foremost = UnderFinger::At(Screen::Size() / 2); // none while the menu is locked
    return foremost == nullptr ||
           (_mainMenuScrollView != nullptr && foremost->IsChildOf(_mainMenuScrollView->Owner()));
}

void MainMenuInputController::GoToPageImmediate(int pageIndex) {
    if (HorizontalPageSwipingScrollRect* pages = _mainMenuScrollView) pages->GoToPageImmediate(pageIndex);
}

int MainMenuInputController::CurrentPage() const {
    const HorizontalPageSwipingScrollRect* pages = _mainMenuScrollView;
    return pages != nullptr ? pages->CurrentPage() : HomePageIndex;
}

std::string MainMenuInputController::GetCurrentPageName() const {
    const HorizontalPageSwipingScrollRect* pages = _mainMenuScrollView;
    return pages != nullptr ? pages->GetCurrentPageName() : std::string();
}

DESCRIBE(MainMenuInputController) {
    Field<&Self::_mainMenuInputReceivers>();
    Field<&Self::_mainMenuScrollView>();
    Field<&Self::_menuBarCanvas>();
}

}
