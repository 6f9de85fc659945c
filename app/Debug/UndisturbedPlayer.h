#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Keeps the popups that come by themselves away from a made-up player: it switches them off in every menu that comes
// up. It stands in the first scene, and goes by a mark in the profile, so that it holds over restarts and kills.
class UndisturbedPlayer : public Component {
    DESCRIBED(UndisturbedPlayer, Component)
public:
    static void Set(bool isUndisturbed); // from the next menu on

protected:
    void OnCreated() override;
};

}
