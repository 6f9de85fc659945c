#include "app/Menu/MenuPages.h"

#include "app/Boot/Signals.h"
#include "app/Widgets/TabParent.h"
#include "engine/Core/Describe.h"

namespace Snorb {

void PZQHorizontalPageSwipingScrollRect::OnStarted() {
    DisableSwipe();
    DisableSwipeToggle();
    SetHorizontal(false);
    HorizontalPageSwipingScrollRect::OnStarted();
}

void TopPostsPageController::OnPageFocus() {
    // TODO(TopPostsContainer): field topPostsContainer; RefreshPosts()
    _signalBus->TryFire(TopPostPageFocusedSignal());
}

TabParent* PKXShopPageController::ShopTabs() const {
    return _shopTabs;
}

DESCRIBE(PZQHorizontalPageSwipingScrollRect) {}
DESCRIBE(HomePageController) {}
DESCRIBE(TopPostsPageController) {
    Inject(&Self::_signalBus);
}
DESCRIBE(PKXShopPageController) {
    Field("shopTabs", &Self::_shopTabs);
}

}
