#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Canvas;
class CanvasGroup;
}

namespace Common {

// A part of a dialog that fades away while another one is open over it: its panel, or its veil. To the game its dialog
// stays open.
class StackedPanel : public Component {
    DESCRIBED(StackedPanel, Component)
protected:
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override { SetOpen(false); }

private:
    void SetOpen(bool isOpen);
    bool IsCovered() const;

    Ref<CanvasGroup> _group;

    Ref<Canvas> _canvas;
    bool _isOpen = false;
    float _faded = 0;
};

}
