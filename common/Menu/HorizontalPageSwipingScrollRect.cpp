#include "common/Menu/HorizontalPageSwipingScrollRect.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Menu/BasePageController.h"
#include "common/Menu/MainMenuPageButton.h"
#include "common/Sound/SoundManager.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Input/Input.h"
#include "engine/UI/Canvas.h"

namespace Common {

using Pager = HorizontalPageSwipingScrollRect;

// Others ask for the page, and may jump, before the pager has started.
void Pager::OnCreated() {
    const auto starting = std::ranges::find(_pages, _startingPage);
    _startingPageIndex = starting != _pages.end() ? int(starting - _pages.begin()) : 0;
    _previousPage = _currentPage = _startingPageIndex;
}

void Pager::OnStarted() {
    for (const auto* animators : {&_bottomButtonAnimators, &_bottomButtonBackingAnimators}) {
        if (!animators->empty())
            (*animators)[size_t(_currentPage)]->Play(BUTTON_SELECTED_IMMEDIATELY_ANIMATION_NAME);
    }
    Place(RestOf(_currentPage));
    SetUpMainMenuButtons();
    DisableInputOnAllPages(false);
    EnableInputOnCurrentPage(false);
    RenderCurrentPage();
    ScrollView::OnStarted();
}

void Pager::SetUpMainMenuButtons() {
    for (MainMenuPageButton* button : _bottomButtons)
        button->Init(MainMenuPageButton::State::UNLOCKED, [this](int page) { GoToPage(page); }, {});
}

BasePageController& Pager::Page(int number) const {
    return *_pages[size_t(number)];
}

std::string Pager::GetCurrentPageName() const {
    return Page(_currentPage).GetPageName();
}

std::string Pager::PageNumberToString(int pageNumber) const {
    constexpr std::array Names{"Shop", "Leaderboard", "Home", "Teams", "Settings"};
    return pageNumber >= 0 && pageNumber < int(Names.size()) ? Names[size_t(pageNumber)] : "Home";
}

void Pager::OnPageSwitch(const std::string& previousPage, const std::string& currentPage) {
    AnalyticsManager::Instance()->SendMenuButtonClicked("mainGame", currentPage, {});
}

// ---- where things lie

float Pager::PageWidth() const {
    return Viewport()->GetRect()->Size().x;
}

float Pager::ContentX() const {
    return content->GetRect()->AnchoredPosition().x;
}

// A hidden button takes no room.
float Pager::PlaceOfButton(int page) const {
    int place = page;
    for (int i = 0; i < std::min(page, int(_bottomButtons.size())); i++)
        place -= !_bottomButtons[size_t(i)]->Owner().ActiveSelf();
    return float(place);
}

// The highlight lies under the button of whatever page, or part of one, is in view.
void Pager::Place(float contentX) {
    PageSlide::SetX(*content, contentX);
    if (_bottomButtonsSlider == nullptr || PageWidth() <= 0) return;
    const float stride = _bottomButtonInactiveSize + float(_bottomButtonsSpacingAmount);
    const float page = float(_startingPageIndex) - contentX / PageWidth(), whole = std::floor(page);
    PageSlide::SetX(*_bottomButtonsSlider,
                    stride * Lerp(PlaceOfButton(int(whole)), PlaceOfButton(int(whole) + 1), page - whole));
}

void Pager::OnFrame() {
    if (!_slide.IsMoving()) {
        if (!IsDragging()) Place(RestOf(_currentPage)); // the window may have another width now
        return;
    }
    EnableInputOnCurrentPage(true);
    if (_entrance.IsAwaited()) return;
    Place(_slide.Advance());
    if (_slide.IsMoving()) return;
    if (_currentPage != _previousPage) {
        OnPageSwitch(PageNumberToString(_previousPage), PageNumberToString(_currentPage));
        Page(_currentPage).OnPageSwitch();
    }
    RenderCurrentPage();
}

// ---- the finger

bool Pager::Follows(const PointerEvent& event) const {
    return _swipeEnabled && event.pointer == PageSlide::SINGLE_TOUCH_POINTER_ID;
}

// A finger that slips on a page that can't be swiped still presses its button.
void Pager::OnPotentialDrag(PointerEvent& event) {
    if (!_swipeEnabled && event.dragTarget == &Owner()) event.dragTarget = nullptr;
    ScrollView::OnPotentialDrag(event);
}

void Pager::OnBeginDrag(PointerEvent& event) {
    if (!Follows(event)) return;
    _swipeWasHorizontal = std::abs(event.delta.x) >= std::abs(event.delta.y);
    if (!_swipeWasHorizontal) return;
    DisableInputOnAllPages(true);
    RenderNeighboringPage(event.delta.x);
    ScrollView::OnBeginDrag(event);
    _slide.Stop();
}

void Pager::OnDrag(PointerEvent& event) {
    if (!Follows(event) || !_swipeWasHorizontal) return;
    _slide.NoteDrag(event.delta.x);
    ScrollView::OnDrag(event);
    Place(ContentX());
    RenderNeighboringPage(ContentX() - RestOf(_currentPage)); // the finger may have turned back
}

// Also when swiping was switched off meanwhile: the row always comes to rest on a page.
void Pager::OnEndDrag(PointerEvent& event) {
    if (event.pointer != PageSlide::SINGLE_TOUCH_POINTER_ID) return;
    if (std::exchange(_swipeWasHorizontal, false)) {
        const float dragged = ContentX() - RestOf(_currentPage);
        const int turn = _swipeEnabled ? _slide.TurnAfter(dragged, PageWidth()) : 0;
        _previousPage = _currentPage;
        if (IsPage(_currentPage + turn)) _currentPage += turn;
        _slide.Begin(ContentX(), RestOf(_currentPage));
        const bool hasLeft = dragged != 0 && IsPage(_previousPage + (dragged < 0 ? 1 : -1));
        if (_currentPage != _previousPage || hasLeft) OnPageChangeFocus();
    }
    ScrollView::OnEndDrag(event);
}

// ---- jumps

bool Pager::BeginJump(int nextPage) {
    if (nextPage == _currentPage || !IsPage(nextPage) || Input::Touches().size() > 1) return false;
    DisableInputOnAllPages(false);
    _previousPage = std::exchange(_currentPage, nextPage);
    return true;
}

// The player has no way to a page whose button is hidden, and does not see it pass.
bool Pager::PassesHiddenPage(int nextPage) const {
    const auto [first, last] = std::minmax(_currentPage, nextPage);
    for (int page = first + 1; page < std::min(last, int(_bottomButtons.size())); page++) {
        if (!_bottomButtons[size_t(page)]->Owner().ActiveSelf()) return true;
    }
    return false;
}

void Pager::GoToPage(int nextPage) {
    if (IsPage(nextPage) && PassesHiddenPage(nextPage)) {
        ScreenFader::Dissolve(0.25f);
        return GoToPageImmediate(nextPage, true);
    }
    if (!BeginJump(nextPage)) return;
    _slide.Begin(ContentX(), RestOf(nextPage));
    _entrance.Begin();
    OnPageChangeFocus();
    SoundManager::TryPlayIfSet(_bottomButtonsSFX);
    RenderTransitionPages();
}

void Pager::GoToPageImmediate(int nextPage, bool playSound) {
    if (!BeginJump(nextPage)) return;
    ScreenFader::Dissolve();
    _slide.Stop();
    OnPageChangeFocus();
    Place(RestOf(_currentPage));
    if (playSound) SoundManager::TryPlayIfSet(_bottomButtonsSFX);
    Page(_currentPage).OnPageSwitch();
    EnableInputOnCurrentPage(true);
    RenderCurrentPage();
}

void Pager::OnPageChangeFocus() {
    if (_currentPage != _previousPage) AnimateBottomButtons();
    Page(_previousPage).OnPageLoseFocus();
    Page(_currentPage).OnPageFocus();
}

void Pager::AnimateBottomButtons() {
    for (const auto* animators : {&_bottomButtonAnimators, &_bottomButtonBackingAnimators}) {
        if (animators->empty()) continue;
        // Of several jumps in one step the last one counts.
        Animator &left = *(*animators)[size_t(_previousPage)], &reached = *(*animators)[size_t(_currentPage)];
        left.ResetTrigger(BUTTON_SELECTED_ANIMATION_NAME);
        left.SetTrigger(BUTTON_DESELECTED_ANIMATION_NAME);
        reached.ResetTrigger(BUTTON_DESELECTED_ANIMATION_NAME);
        reached.SetTrigger(BUTTON_SELECTED_ANIMATION_NAME);
    }
}

// ---- what is seen and touched

void Pager::RenderCurrentPage() {
    for (BasePageController* page : _pages) page->HidePage();
    Page(_currentPage).ShowPage();
}

void Pager::RenderTransitionPages() {
    for (int page = std::min(_previousPage, _currentPage); page <= std::max(_previousPage, _currentPage);
         page++)
        Page(page).ShowPage();
}

void Pager::RenderNeighboringPage(float distanceContentTravelled) {
    const int neighbour = _currentPage + (distanceContentTravelled < 0 ? 1 : -1);
    if (distanceContentTravelled != 0 && IsPage(neighbour)) Page(neighbour).ShowPage();
}

void Pager::DisableInputOnAllPages(bool disableBottomButtons) {
    for (BasePageController* page : _pages) page->DisablePageInput();
    if (disableBottomButtons && _bottomButtonsRaycaster != nullptr)
        _bottomButtonsRaycaster->SetTouchable(false);
}

void Pager::EnableInputOnCurrentPage(bool enableBottomButtons) {
    if (Page(_currentPage).IsInputEnabled()) return;
    Page(_currentPage).EnablePageInput();
    if (enableBottomButtons && _bottomButtonsRaycaster != nullptr)
        _bottomButtonsRaycaster->SetTouchable(true);
}

void NestedScrollRect::OnPotentialDrag(PointerEvent& event) {
    if (_parentScrollRect != nullptr) _parentScrollRect->OnPotentialDrag(event);
    ScrollView::OnPotentialDrag(event);
}

void NestedScrollRect::OnBeginDrag(PointerEvent& event) {
    const bool canFollow = std::abs(event.delta.x) >= std::abs(event.delta.y) ? horizontal : vertical;
    if (canFollow || _parentScrollRect == nullptr) return ScrollView::OnBeginDrag(event);
    event.dragTarget = &_parentScrollRect->Owner();
    _parentScrollRect->OnBeginDrag(event);
}

DESCRIBE(HorizontalPageSwipingScrollRect) {
    Field<&Self::_slide>();
    Field<&Self::_pages>();
    Field<&Self::_startingPage>();
    Field<&Self::_bottomButtonAnimators>();
    Field<&Self::_bottomButtonBackingAnimators>();
    Field<&Self::_bottomButtonsSlider>();
    Field<&Self::_bottomButtonInactiveSize>();
    Field<&Self::_bottomButtonsSpacingAmount>();
    Field<&Self::_bottomButtonsSFX>();
    Field<&Self::_bottomButtonsRaycaster>();
    Field<&Self::_bottomButtons>();
    Operation<&Self::GoToPage>();
}
DESCRIBE(NestedScrollRect) {
    Field<&Self::_parentScrollRect>();
}

}
