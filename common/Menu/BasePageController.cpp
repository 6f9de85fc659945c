#include "common/Menu/BasePageController.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"

namespace Common {

void BasePageController::OnCreated() {
    if (_pageCanvas == nullptr) _pageCanvas = GetComponent<Canvas>();
    if (_pageCanvasGroup == nullptr) _pageCanvasGroup = GetComponent<CanvasGroup>();
}

void BasePageController::ShowPage() {
    _pageCanvas->SetEnabled(true);
}
void BasePageController::HidePage() {
    _pageCanvas->SetEnabled(false);
}
void BasePageController::EnablePageInput() {
    _pageCanvasGroup->SetBlocksTouches(true);
}
void BasePageController::DisablePageInput() {
    _pageCanvasGroup->SetBlocksTouches(false);
}
bool BasePageController::IsInputEnabled() const {
    return _pageCanvasGroup->BlocksTouches();
}

void MultiTabPageController::OnCreated() {
    BasePageController::OnCreated();
    for (int i = 0; i < int(_tabPagesCanvasGroups.size()); i++) HideTabPage(i);
    _activeTabIndex = _firstActiveTabIndex;
    ShowTabPage(_activeTabIndex);
}

void MultiTabPageController::SwitchTabs(int nextTabIndex) {
    if (nextTabIndex == _activeTabIndex) return;
    HideTabPage(_activeTabIndex);
    _activeTabIndex = nextTabIndex;
    ShowTabPage(_activeTabIndex);
    SwitchTabsInternal(nextTabIndex);
}

void MultiTabPageController::ShowTabPage(int tabIndex) {
    SetTab(tabIndex, true);
}
void MultiTabPageController::HideTabPage(int tabIndex) {
    SetTab(tabIndex, false);
}

void MultiTabPageController::SetTab(int tabIndex, bool shown) {
    if (tabIndex < 0 || tabIndex >= int(_tabPagesCanvasGroups.size())) return;
    if (CanvasGroup* tab = _tabPagesCanvasGroups[size_t(tabIndex)]) tab->SetShown(shown);
}

DESCRIBE(BasePageController) {
    Field<&Self::_pageCanvas>();
    Field<&Self::_pageCanvasGroup>();
    Field<&Self::_pageName>();
}
DESCRIBE(MultiTabPageController) {
    Field<&Self::_firstActiveTabIndex>();
    Field<&Self::_tabPagesCanvasGroups>();
    Operation<&Self::SwitchTabs>();
}

}
