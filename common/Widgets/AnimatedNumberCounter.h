#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Text;
}

namespace Common {

// Counts a label from one number to another in even steps, with a tick for each.
class AnimatedNumberCounter : public Component {
    DESCRIBED(AnimatedNumberCounter, Component)
public:
    // For the caller to run. The number takes the place "{0}" of the pattern.
    Routine CountText(Ref<Text> textObject, int previousValue, int newValue,
                      std::string formattedResult) const;

private:
    int _countFPS = 30; // steps in a second
    float _duration = 0.5f;
    std::string _numberFormat, _countSfx;
};

}
