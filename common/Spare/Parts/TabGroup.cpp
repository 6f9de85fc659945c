/*
 * Runs a bar of tabs on top of a ToggleGroup. When it starts, the group hands each tab its index
 * and a callback. A toggle that changes then updates its own tab and reports its index, and the
 * group brings all tabs in line with that index.
 */
#include "common/Spare/Parts/TabGroup.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Widgets/Toggle.h"
#include "engine/UI/Widgets/ToggleGroup.h"

namespace Common {

void TabToggle::Init(ToggleGroup* toggleGroup, int tabIndex, std::function<void(int)> onTabValueChanged) {
    _tabIndex = tabIndex;
    _onTabValueChanged = std::move(onTabValueChanged);
    Toggle& toggle = *GetComponent<Toggle>();
    toggle.SetGroup(toggleGroup);
    toggle.changed.Add(this, &TabToggle::OnValueChanged);
}

// Runs for the tab that goes off as well as for the one that comes on. Going from tab 0 to tab 2,
// tab 0 is deselected and reports 0, which selects it again for a moment; then tab 2 reports 2 and
// the group settles on it. Select and Deselect must therefore bear being called repeatedly.
void TabToggle::OnValueChanged(bool isOn) {
    if (_backgroundImage != nullptr) _backgroundImage->SetSprite(isOn ? _onSprite : _offSprite);
    isOn ? Select() : Deselect();
    if (_onTabValueChanged) _onTabValueChanged(_tabIndex);
}

void TabToggle::AutoSelect() {
    PointerEvents::Select(&Owner());
}

void TabGroup::OnStarted() {
    for (int i = 0; i < int(_tabToggles.size()); i++) {
        // The callback holds a Ref and checks it, so a toggle that changes after the group is gone
        // does nothing.
        _tabToggles[size_t(i)]->Init(GetComponent<ToggleGroup>(), i, [self = Ref(this)](int index) {
            if (self != nullptr) self->OnTabValueChanged(index);
        });
    }
    // This waits until the loop is done, so that every toggle is in its group and listening when
    // the first gets the focus.
    if (!_tabToggles.empty()) _tabToggles.front()->AutoSelect();
}

// The tab that goes off reports too, but the one that comes on reports last.
void TabGroup::OnTabValueChanged(int index) {
    for (int i = 0; i < int(_tabToggles.size()); i++)
        i == index ? _tabToggles[size_t(i)]->Select() : _tabToggles[size_t(i)]->Deselect();
}

DESCRIBE(TabToggle) {
    Field<&Self::_backgroundImage>();
    Field<&Self::_onSprite>();
    Field<&Self::_offSprite>();
}
DESCRIBE(TabGroup) {
    Field<&Self::_tabToggles>();
}

}
