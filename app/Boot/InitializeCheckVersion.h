#pragma once
#include "common/Loading/InitializationModule.h"
#include "engine/Scene/SceneObject.h"

namespace Snorb {

// Stops the boot before a screen that asks for an update, when the remote configuration says that this version is too
// old.
class InitializeCheckVersion : public InitializationModule {
    DESCRIBED(InitializeCheckVersion, InitializationModule)
public:
    static constexpr const char* FORCED_UPDATE_MIN_VERSION_KEY = "ForcedUpdateMinVersion";

    struct ForcedUpdateMinVersion {
        RECORD(ForcedUpdateMinVersion)
        std::string Android;
        std::string IOS; // and every other platform
    };

    // Of versions such as "1.4.2". False where either can't be read.
    static bool IsVersionLessThan(const std::string& current, const std::string& minimum);

protected:
    Task<Result> InitializeInternal() override;

private:
    Ref<SceneObject> _updateRequiredTemplate;
};

}
