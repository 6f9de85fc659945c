#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class CanvasGroup;
class ScrollView;
}

namespace Snorb {

// A hint that a list goes on: seen until a row has been moved at all, or a column to its end.
class ScrollFadeIndicator : public Component {
    DESCRIBED(ScrollFadeIndicator, Component)
protected:
    void OnFrame() override;

private:
    bool ShouldBeVisible() const;

    Ref<ScrollView> _scrollRect;
    Ref<CanvasGroup> _indicatorCanvasGroup;
    float _fadeThreshold = 0.01f, _fadeSpeed = 8;
    bool _isHorizontal = false;
};

}
