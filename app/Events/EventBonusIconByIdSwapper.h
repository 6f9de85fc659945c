/*
 * Declares a component whose Image is set in its described fields and refreshed at start or
 * through UpdateIcon.
 */
#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
}

namespace Snorb {

// Shows what the current event collects.
class EventBonusIconByIdSwapper : public Component {
    DESCRIBED(EventBonusIconByIdSwapper, Component)

public:
    void UpdateIcon();

protected:
    void OnStarted() override;

private:
    Ref<Image> eventIcon;
};

}
