#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// The screen before which a game that is too old stops. Its button leads to the store's page: that of the remote
// configuration, else that of the settings. Where neither names one there is no button.
class UpdateRequiredDialog : public Component {
    DESCRIBED(UpdateRequiredDialog, Component)
public:
    static constexpr const char* STORE_PATHS_KEY = "StorePaths";

    struct StorePaths {
        RECORD(StorePaths)
        std::string StorePathAndroid;
        std::string StorePathIOS; // and every other platform
    };

    void OnUpdateButtonPressed();
    void OpenBackupLink();

protected:
    void OnCreated() override;

private:
    static std::string RemoteLink(); // empty where there is none

    Ref<SceneObject> _updateButton;
};

}
