#pragma once
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Engine {

class Graphic;

// Reports when the graphic on its object enters or leaves what the masks above it show: a row of a list that
// loads its picture only when it is scrolled into view.
class ViewWatcher : public Component {
    DESCRIBED(ViewWatcher, Component)
public:
    Event<bool>& Changed() { return _changed; }
    bool IsInView() const { return _isInView; }

protected:
    void OnLateFrame() override;

private:
    Event<bool> _changed;
    bool _isInView = false;
};

}
