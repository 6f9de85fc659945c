/*
 * Shows the page of one tab, hides the others, and restyles the text and image of each tab to
 * match. A press from content comes in through OnTabPressed, code calls ChangeTab directly, and
 * OnStarted calls it for the initial tab without sound. Each call sets _hasChanged, which is how
 * OnStarted knows to keep a choice made earlier.
 */
#include "app/Widgets/TabParent.h"

#include "app/Widgets/SceneObjectUtility.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Snorb {

// Whoever switches a screen on may choose its tab before this runs.
void TabParent::OnStarted() {
    if (!_hasChanged) ChangeTab(_initialTab, false);
}

void TabParent::ChangeTab(int tabIndex, bool playSound) {
    _hasChanged = true;
    if (playSound) SoundManager::TryPlayIfSet(_soundId);
    // An id that no tab has leaves the whole row in its inactive look; tabs that share an id are
    // chosen together.
    for (const TabContainer& tab : _tabs) {
        const bool isChosen = tab.id == tabIndex;
        SceneObjectUtility::SetSceneObjectActive(tab.tab, isChosen);
        if (tab.tabText != nullptr)
            tab.tabText->SetColor(isChosen ? tab.activeTextColor : tab.inactiveTextColor);
        // Page and text are done by now, so a tab without an image misses just the sprite and the
        // tint.
        if (tab.tabImage == nullptr) continue;
        // With no sprite set for a state the image keeps the one it has, so tabs can differ by
        // tint alone.
        if (const Sprite* look = isChosen ? tab.activeTabSprite : tab.inactiveTabSprite)
            tab.tabImage->SetSprite(look);
        if (_tintTabs) tab.tabImage->SetColor(isChosen ? tab.activeTabTint : tab.inactiveTabTint);
    }
}

DESCRIBE(TabParent::TabContainer) {
    Field<&Self::id>();
    Field<&Self::tab>();
    Field<&Self::tabImage>();
    Field<&Self::activeTabSprite>();
    Field<&Self::inactiveTabSprite>();
    Field<&Self::tabText>();
    Field<&Self::activeTextColor>();
    Field<&Self::inactiveTextColor>();
    Field<&Self::activeTabTint>();
    Field<&Self::inactiveTabTint>();
}
DESCRIBE(TabParent) {
    Field<&Self::_initialTab>("initialTab");
    Field<&Self::_tintTabs>("tintTabs");
    Field<&Self::_tabs>("tabs");
    Field<&Self::_soundId>("soundId");
    Operation<&Self::OnTabPressed>("ChangeTab");
}

}
