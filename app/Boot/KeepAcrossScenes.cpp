#include "common/Namespaces.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Lets its object outlive the scene that it came with. Only content names it.
class KeepAcrossScenes : public Component {
    DESCRIBED(KeepAcrossScenes, Component)
protected:
    void OnCreated() override { Owner().KeepAcrossScenes(); }
};

DESCRIBE(KeepAcrossScenes) {}

}
