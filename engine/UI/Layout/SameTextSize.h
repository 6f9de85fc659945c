#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

// Gives the texts of a list one size, that of the longest: all below this object that stand on an object of one name.
// They may come and go.
class SameTextSize : public Component {
    DESCRIBED(SameTextSize, Component)
protected:
    void OnLateFrame() override;

private:
    std::string _on = "Label";
    float _maximumSize = 0;

    std::vector<std::pair<std::string, float>> _shown; // and the room for each
    float _size = 0;
};

}
