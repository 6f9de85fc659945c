#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Text;
}

namespace Snorb {

// Base of the bars that read "3/20". The fill is stretched over a track of the bar's width, and its right edge drawn in.
class CountBar : public Component {
    DESCRIBED(CountBar, Component)
public:
    void UpdateBar(int current, int max);

protected:
    // With a least width, a bar that has begun is never narrower.
    explicit CountBar(float barWidth = 0, float minBarWidth = 0)
        : _barWidth(barWidth), _minBarWidth(minBarWidth) {}

private:
    float _barWidth, _minBarWidth;
    Ref<Text> _barText;
    Ref<SceneObject> _barFill;
};

}
