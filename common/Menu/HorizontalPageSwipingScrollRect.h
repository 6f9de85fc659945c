#pragma once
#include "common/Namespaces.h"
#include "common/Transitions/Entrance.h"
#include "common/Transitions/PageSlide.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Engine {
class Animator;
class Canvas;
}

namespace Common {

class BasePageController;
class MainMenuPageButton;

// The main menu's row of pages. The player swipes from one to the next or taps the bar below, under whose
// buttons a highlight slides along. At rest only one page is shown and takes touches. The content lies at 0
// when the starting page fills the viewport.
class HorizontalPageSwipingScrollRect : public ScrollView {
    DESCRIBED(HorizontalPageSwipingScrollRect, ScrollView)
public:
    static constexpr std::string_view BUTTON_SELECTED_ANIMATION_NAME = "Selected";
    static constexpr std::string_view BUTTON_SELECTED_IMMEDIATELY_ANIMATION_NAME = "SelectedImmediately";
    static constexpr std::string_view BUTTON_DESELECTED_ANIMATION_NAME = "Deselected";

    const std::vector<Ref<BasePageController>>& Pages() const { return _pages; }
    int CurrentPage() const { return _currentPage; }
    bool IsOnStartingPage() const { return _currentPage == _startingPageIndex; }
    bool IsSwipeSettled() const { return !_slide.IsMoving(); }
    std::string GetCurrentPageName() const;

    // Obeyed only while the toggle is enabled.
    void EnableSwipe() { _swipeEnabled = _swipeEnabled || _canToggleSwipe; }
    void DisableSwipe() { _swipeEnabled = _swipeEnabled && !_canToggleSwipe; }
    void EnableSwipeToggle() { _canToggleSwipe = true; }
    void DisableSwipeToggle() { _canToggleSwipe = false; }

    // Both are ignored for the current page, and while two fingers touch.
    void GoToPage(int nextPage);
    void GoToPageImmediate(int nextPage, bool playSound = false);

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override {}

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override {} // it never glides

    // As analytics calls the page.
    virtual std::string PageNumberToString(int pageNumber) const;
    virtual void OnPageSwitch(const std::string& previousPage, const std::string& currentPage);
    virtual void SetUpMainMenuButtons();

private:
    BasePageController& Page(int number) const;
    bool IsPage(int number) const { return number >= 0 && number < int(_pages.size()); }
    bool Follows(const PointerEvent& event) const;
    float PageWidth() const;
    float ContentX() const;
    float RestOf(int page) const { return PageWidth() * float(_startingPageIndex - page); }
    float PlaceOfButton(int page) const;
    void Place(float contentX);
    bool PassesHiddenPage(int nextPage) const;
    bool BeginJump(int nextPage);
    void OnPageChangeFocus();
    void AnimateBottomButtons();

    void RenderCurrentPage();
    void RenderTransitionPages();
    void RenderNeighboringPage(float distanceContentTravelled);
    void DisableInputOnAllPages(bool disableBottomButtons);
    void EnableInputOnCurrentPage(bool enableBottomButtons);

    PageSlide _slide;
    Entrance _entrance;                          // of a page that was not there when the slide began
    std::vector<Ref<BasePageController>> _pages; // from the left
    Ref<BasePageController> _startingPage;
    std::vector<Ref<Animator>> _bottomButtonAnimators, _bottomButtonBackingAnimators; // one for each page
    Ref<SceneObject> _bottomButtonsSlider;
    float _bottomButtonInactiveSize = 197;
    int _bottomButtonsSpacingAmount = 3;
    std::string _bottomButtonsSFX = "button_click";
    Ref<Canvas> _bottomButtonsRaycaster;
    std::vector<Ref<MainMenuPageButton>> _bottomButtons;

    bool _swipeEnabled = true, _canToggleSwipe = true, _swipeWasHorizontal = false;
    int _startingPageIndex = 2, _previousPage = 2, _currentPage = 2;
};

// A scroll view on a page that hands the drags that it can't follow to the one that it names.
class NestedScrollRect : public ScrollView {
    DESCRIBED(NestedScrollRect, ScrollView)
public:
    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;

private:
    Ref<ScrollView> _parentScrollRect; // none: the one around it
};

}
