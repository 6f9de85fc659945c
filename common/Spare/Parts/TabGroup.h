#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
struct Sprite;
class ToggleGroup;
}

namespace Common {

// One tab that is the toggle on its object. Subclasses say what a selected tab shows.
class TabToggle : public Component {
    DESCRIBED(TabToggle, Component)
public:
    virtual void Init(ToggleGroup* toggleGroup, int tabIndex, std::function<void(int)> onTabValueChanged);
    virtual void Select() = 0;
    virtual void Deselect() = 0;
    virtual void OnValueChanged(bool isOn);
    void AutoSelect(); // gives it the focus

private:
    Ref<Image> _backgroundImage;
    Ref<Sprite> _onSprite, _offSprite;
    int _tabIndex = 0;
    std::function<void(int)> _onTabValueChanged;
};

// A bar of such tabs, with their ToggleGroup on its object.
class TabGroup : public Component {
    DESCRIBED(TabGroup, Component)
public:
    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }
    void OnTabValueChanged(int index);

protected:
    void OnStarted() override;

private:
    std::vector<Ref<TabToggle>> _tabToggles;
};

}
