#include "common/Menu/MainMenuInputController.h"

#include "common/Menu/HorizontalPageSwipingScrollRect.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"

namespace Common {

void MainMenuInputController::SetInput(bool enabled) {
    if (HorizontalPageSwipingScrollRect* pages = _mainMenuScrollView)
        enabled ? pages->EnableSwipe() : pages->DisableSwipe();
    for (Canvas* receiver : _mainMenuInputReceivers) {
        if (receiver != nullptr) receiver->SetTouchable(enabled);
    }
    _isInputEnabled = enabled;
}

bool MainMenuInputController::IsMainMenuOnHomePage() const {
    const HorizontalPageSwipingScrollRect* pages = _mainMenuScrollView;
    return pages != nullptr && pages->IsOnStartingPage() && pages->IsSwipeSettled();
}

void MainMenuInputController::GoToPageImmediate(int pageIndex) {
    if (HorizontalPageSwipingScrollRect* pages = _mainMenuScrollView) pages->GoToPageImmediate(pageIndex);
}

std::string MainMenuInputController::GetCurrentPageName() const {
    const HorizontalPageSwipingScrollRect* pages = _mainMenuScrollView;
    return pages != nullptr ? pages->GetCurrentPageName() : std::string();
}

DESCRIBE(MainMenuInputController) {
    Field("_mainMenuInputReceivers", &Self::_mainMenuInputReceivers);
    Field("_mainMenuScrollView", &Self::_mainMenuScrollView);
    Field("_menuBarCanvas", &Self::_menuBarCanvas);
}

}
