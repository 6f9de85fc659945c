/*
 * Declares the component that ties one flourish to one target type on the signal bus.
 */
#pragma once
#include "engine/Scene/Component.h"
#include "player/Signals/Signals.h"

namespace Common {
class UIFlourish;
}

namespace Snorb {

// Plays a flourish when a signal names its widget.
class FlourishSubscriber : public Component {
    DESCRIBED(FlourishSubscriber, Component)
protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnSignal(const FlourishSignal& signal);

    // Compared for equality with the signal's type, so content has to set it to the widget meant.
    FlourishTargetType _flourishTargetType = FlourishTargetType::None;
    Ref<UIFlourish> _uiFlourish;
    SignalBus* _signalBus = nullptr;
};

}
