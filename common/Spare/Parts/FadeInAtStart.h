#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// Shows the app again when its scene starts.
class FadeInAtStart : public Component {
    DESCRIBED(FadeInAtStart, Component)
protected:
    void OnStarted() override;

private:
    float FadeInTimeInSeconds = 0.5f;
};

}
