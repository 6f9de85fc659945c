#pragma once
#include "common/Namespaces.h"
#include "engine/UI/ViewWatcher.h"

namespace Common {

// Tells once that the graphic on its object was scrolled into view, and once that it has left.
class MaskableGraphicOffscreenCallbackHandler : public ViewWatcher {
    DESCRIBED(MaskableGraphicOffscreenCallbackHandler, ViewWatcher)
public:
    void SetOnVisibleCallback(std::function<void()> onVisible) { _onVisibleCallback = std::move(onVisible); }
    void SetOnInvisibleCallback(std::function<void()> onInvisible) {
        _onInvisibleCallback = std::move(onInvisible);
    }

protected:
    void OnCreated() override { Changed().Add(this, &Self::OnViewChanged); }

private:
    void OnViewChanged(bool isInView);

    std::function<void()> _onVisibleCallback, _onInvisibleCallback;
};

}
