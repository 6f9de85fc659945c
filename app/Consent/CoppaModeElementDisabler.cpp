#include "engine/Core/Describe.h"
#include "engine/Scene/Component.h"
#include "player/Consent/DataCollectionManager.h"

namespace Snorb {

// Stands on what only players who have consented are to see.
class CoppaModeElementDisabler : public Component {
    DESCRIBED(CoppaModeElementDisabler, Component)
protected:
    void OnStarted() override {
        if (!DataCollectionManager::IsDataCollectionEnabled()) Owner().SetActive(false);
    }
};

DESCRIBE(CoppaModeElementDisabler) {}

}
