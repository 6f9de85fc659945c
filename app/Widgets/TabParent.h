#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
struct Sprite;
class Text;
}

namespace Snorb {

// Tabs and what stands on each: it shows one, and gives its button the look of the chosen one.
class TabParent : public Component {
    DESCRIBED(TabParent, Component)
public:
    struct TabContainer {
        RECORD(TabContainer)
        int id = 0;
        Ref<SceneObject> tab; // what it shows
        Ref<Image> tabImage;
        Ref<Sprite> activeTabSprite, inactiveTabSprite;
        Ref<Text> tabText;
        Color activeTextColor{0, 0, 0}, inactiveTextColor{0, 0, 0};
        Color activeTabTint, inactiveTabTint{0.5f, 0.5f, 0.5f};
    };

    void ChangeTab(int tabIndex, bool playSound = true);

protected:
    void OnStarted() override;

private:
    void OnTabPressed(int tabIndex) { ChangeTab(tabIndex); }

    int _initialTab = 0;
    bool _tintTabs = false, _hasChanged = false;
    std::vector<TabContainer> _tabs;
    std::string _soundId = "button_click";
};

}
