#pragma once
#include "common/Menu/BasePageController.h"
#include "common/Menu/HorizontalPageSwipingScrollRect.h"
#include "common/Singletons/SceneSingleton.h"

namespace Snorb {

class DailyMissionsService;
class TabParent;

// The places of the main menu's pages, from the left.
struct MenuPage {
    static constexpr int Shop = 0, Crafting = 1, Home = 2, TopPosts = 3, Collection = 4;
};

// The game's row of pages: only its buttons turn them, since much on them is dragged.
class PZQHorizontalPageSwipingScrollRect : public HorizontalPageSwipingScrollRect {
    DESCRIBED(PZQHorizontalPageSwipingScrollRect, HorizontalPageSwipingScrollRect)
protected:
    void OnStarted() override;
};

class HomePageController : public BasePageController {
    DESCRIBED(HomePageController, BasePageController)
public:
    void OnPageFocus() override;

private:
    DailyMissionsService* _dailyMissionsService = nullptr;
};

// Lets others choose the tab of the shop page.
class PKXShopPageController : public SceneSingleton<PKXShopPageController> {
    DESCRIBED(PKXShopPageController, SceneSingleton<PKXShopPageController>)
public:
    TabParent* ShopTabs() const;

protected:
    bool KeepAcrossScenes() const override { return false; }

private:
    Ref<TabParent> _shopTabs;
};

}
