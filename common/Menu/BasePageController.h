#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Canvas;
class CanvasGroup;
}

namespace Common {

// One page of the main menu. The page strip shows and hides it and tells it when the player comes and goes.
class BasePageController : public Component {
    DESCRIBED(BasePageController, Component)
public:
    virtual void ShowPage();
    virtual void HidePage();
    virtual void OnPageFocus() {}     // the player has arrived
    virtual void OnPageLoseFocus() {} // he has left
    virtual void OnPageSwitch() {}    // the menu has changed pages
    virtual void DebugUpdatePage() {} // a tester has changed what it shows

    void EnablePageInput();
    void DisablePageInput();
    bool IsInputEnabled() const;
    const std::string& GetPageName() const { return _pageName; }

protected:
    void OnCreated() override;

private:
    Ref<Canvas> _pageCanvas; // these two are those of its own object unless others are named
    Ref<CanvasGroup> _pageCanvasGroup;
    std::string _pageName;
};

// A page with tabs that lie over one another, of which one is seen.
class MultiTabPageController : public BasePageController {
    DESCRIBED(MultiTabPageController, BasePageController)
public:
    void SwitchTabs(int nextTabIndex);
    virtual void ShowTabPage(int tabIndex);
    virtual void HideTabPage(int tabIndex);

protected:
    void OnCreated() override;
    virtual void SwitchTabsInternal(int nextTabIndex) {}

private:
    void SetTab(int tabIndex, bool shown);

    int _firstActiveTabIndex = 0;
    std::vector<Ref<CanvasGroup>> _tabPagesCanvasGroups;
    int _activeTabIndex = 0;
};

}
