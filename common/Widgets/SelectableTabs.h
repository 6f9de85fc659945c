#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Image;
struct Sprite;
}

namespace Common {

class SelectableTab;

// A row of tabs of which one is selected. The tabs are all those on its object and below that are active when
// it is created.
class SelectableTabs : public Component {
    DESCRIBED(SelectableTabs, Component)
public:
    const std::vector<Ref<SelectableTab>>& Tabs() const { return _tabs; }

    // The player's choice: the callback hears of it.
    void Select(SelectableTab& tab);
    // Shows the tab at that place as selected and tells nobody.
    void Select(int index);
    void SetCallback(std::function<void(SelectableTab&)> callback) { _callback = std::move(callback); }

protected:
    void OnCreated() override;

private:
    std::vector<Ref<SelectableTab>> _tabs;
    std::function<void(SelectableTab&)> _callback;
};

// One tab: its button selects it in the group that it stands in. Subclasses say how a selected tab looks.
class SelectableTab : public Component {
    DESCRIBED(SelectableTab, Component)
public:
    virtual void ShowSelected(bool selected) = 0;

protected:
    void OnCreated() override;

private:
    Ref<Button> _button; // that of its own object unless another is named
    Ref<SelectableTabs> _group;
};

// A tab with one picture for each state.
class ImageSwapSelectableTab : public SelectableTab {
    DESCRIBED(ImageSwapSelectableTab, SelectableTab)
public:
    void ShowSelected(bool selected) override;

private:
    Ref<Image> _image;
    Ref<Sprite> _selectedSprite, _notSelectedSprite;
};

}
