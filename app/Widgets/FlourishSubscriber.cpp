/*
 * Listens on the signal bus while enabled and plays the flourish when a signal carries its own
 * target type.
 */
#include "app/Widgets/FlourishSubscriber.h"

#include "common/Flourishes/UIFlourish.h"
#include "engine/Core/Describe.h"

namespace Snorb {

void FlourishSubscriber::OnEnabled() {
    _signalBus->On<FlourishSignal>().Add(this, &Self::OnSignal);
}

// Must mirror OnEnabled, so that a disabled component hears nothing and enabling it again does not
// subscribe it twice.
void FlourishSubscriber::OnDisabled() {
    _signalBus->On<FlourishSignal>().Remove(this, &Self::OnSignal);
}

void FlourishSubscriber::OnSignal(const FlourishSignal& signal) {
    if (signal.TargetType == _flourishTargetType) _uiFlourish->Play(true, true);
}

DESCRIBE(FlourishSubscriber) {
    Field<&Self::_flourishTargetType>();
    Field<&Self::_uiFlourish>("uiFlourish");
    Inject(&Self::_signalBus);
}

}
