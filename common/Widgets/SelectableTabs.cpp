/*
 * Keeps a group of tabs in step with one selection. Each tab finds its group when created and
 * reports clicks on its button to it; the group then tells its tabs how to look and calls the
 * callback last.
 */
#include "common/Widgets/SelectableTabs.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

void SelectableTabs::OnCreated() {
    const std::vector<SelectableTab*> tabs = GetComponentsInChildren<SelectableTab>();
    _tabs.assign(tabs.begin(), tabs.end());
}

void SelectableTabs::Select(SelectableTab& selected) {
    // ShowSelected is open to subclasses, so the tab is held by a reference that can be asked
    // again before the callback, and the loop runs over a copy of the list.
    const Ref<SelectableTab> reference = &selected;
    for (SelectableTab* tab : std::vector(_tabs)) {
        if (tab != nullptr) tab->ShowSelected(tab == reference);
    }
    // Called through a copy, so the callback may set another one while it runs.
    if (const auto callback = _callback; callback && reference != nullptr) callback(*reference);
}

void SelectableTabs::Select(int index) {
    for (int i = 0; i < int(_tabs.size()); i++) {
        // An index outside the row, such as -1, shows no tab as selected.
        if (SelectableTab* tab = _tabs[size_t(i)]) tab->ShowSelected(i == index);
    }
}

void SelectableTab::OnCreated() {
    _group = GetComponentInParent<SelectableTabs>();
    if (_button == nullptr) _button = GetComponent<Button>();
    // A tab without a button can still be selected through its group.
    if (_button == nullptr) return;
    _button->click.Add(*this, [this] {
        if (_group != nullptr) _group->Select(*this);
    });
}

void ImageSwapSelectableTab::ShowSelected(bool selected) {
    if (_image != nullptr) _image->SetSprite(selected ? _selectedSprite : _notSelectedSprite);
}

DESCRIBE(SelectableTabs) {}
DESCRIBE(SelectableTab) {
    Field<&Self::_button>();
}
DESCRIBE(ImageSwapSelectableTab) {
    Field<&Self::_image>();
    Field<&Self::_selectedSprite>();
    Field<&Self::_notSelectedSprite>();
}

}
