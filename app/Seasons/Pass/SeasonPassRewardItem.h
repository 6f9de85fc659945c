#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
struct Sprite;
class Text;
}

namespace Snorb {

// One reward in a list of them. Template: Seasons/Pass/Item.
class SeasonPassRewardItem : public Component {
    DESCRIBED(SeasonPassRewardItem, Component)
public:
    void Initialize(const Sprite* icon, std::string label, bool isEndless);

private:
    Ref<Image> _rewardIcon;
    Ref<Text> _amountText;
    Ref<SceneObject> _endlessIcon;
};

}
