#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

// Shows one picture after another on something that a GlobalReference names: a background to choose from.
class SwitchGlobalSprite : public Component {
    DESCRIBED(SwitchGlobalSprite, Component)
public:
    void SwitchBackground();

private:
    std::string globalReferenceName;
    std::vector<Ref<Sprite>> sprites;
    int currentIndex = 0;
};

}
