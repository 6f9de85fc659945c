/*
 * Gives the menu's pages their own behaviour: no swiping, a count of spent coins when the home
 * page gains focus, and access to the shop's tabs.
 */
#include "app/Navigation/MenuPages.h"

#include "app/Widgets/TabParent.h"
#include "engine/Core/Describe.h"
#include "player/Missions/DailyMissionsService.h"

namespace Snorb {

void PZQHorizontalPageSwipingScrollRect::OnStarted() {
    // Swiping is switched off before the base class starts.
    DisableSwipe();
    DisableSwipeToggle();
    SetHorizontal(false);
    HorizontalPageSwipingScrollRect::OnStarted();
}

void HomePageController::OnPageFocus() {
    _dailyMissionsService->CountSpentCoins();
}

TabParent* PKXShopPageController::ShopTabs() const {
    return _shopTabs;
}

DESCRIBE(PZQHorizontalPageSwipingScrollRect) {}
DESCRIBE(HomePageController) {
    Inject(&Self::_dailyMissionsService);
}
DESCRIBE(PKXShopPageController) {
    Field<&Self::_shopTabs>("shopTabs");
}

}
