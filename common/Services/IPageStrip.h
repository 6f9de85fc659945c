#pragma once
#include <string>

namespace Common {

// The strip of pages that the main menu is: the player swipes from one to the next. Its widget is one of
// these.
class IPageStrip {
public:
    virtual ~IPageStrip() = default;

    virtual void EnableSwipe() = 0;
    virtual void DisableSwipe() = 0;
    virtual bool IsOnStartingPage() const = 0;
    virtual bool IsSwipeSettled() const = 0;
    // Without animation.
    virtual void GoToPageImmediate(int pageIndex, bool playSound = false) = 0;
    virtual std::string GetCurrentPageName() const = 0;
};

}
