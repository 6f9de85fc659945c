/*
 * Gives the menu's pages their work on start and on focus: swiping is locked, coins are counted
 * for the daily missions, and the top posts are refreshed.
 */
#include "app/Menu/MenuPages.h"

#include "app/Feed/TopPosts/TopPostsContainer.h"
#include "app/Widgets/TabParent.h"
#include "engine/Core/Describe.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

void PZQHorizontalPageSwipingScrollRect::OnStarted() {
    // Horizontal scrolling is already off when the base class starts.
    DisableSwipe();
    DisableSwipeToggle();
    SetHorizontal(false);
    HorizontalPageSwipingScrollRect::OnStarted();
}

void HomePageController::OnPageFocus() {
    _dailyMissionsService->BeginCountingCoins();
}

void TopPostsPageController::OnPageFocus() {
    topPostsContainer->RefreshPosts();
    // Fired after the refresh is asked for, so listeners run behind it.
    _signalBus->TryFire(TopPostPageFocusedSignal());
}

TabParent* PKXShopPageController::ShopTabs() const {
    return _shopTabs;
}

DESCRIBE(PZQHorizontalPageSwipingScrollRect) {}
DESCRIBE(HomePageController) {
    Inject(&Self::_dailyMissionsService);
}
DESCRIBE(TopPostsPageController) {
    Inject(&Self::_signalBus);
    Field<&Self::topPostsContainer>();
}
DESCRIBE(PKXShopPageController) {
    Field<&Self::_shopTabs>("shopTabs");
}

}
