#pragma once
#include "engine/Container/Container.h"
#include "player/Save/SaveRecords.h"
#include "player/Signals/Command.h"

namespace Snorb {

// How the owner of a keyed record has it kept and sent to the cloud.
class SaveProgressionCommand : public Command<std::shared_ptr<BaseProgressionSaveData>> {
public:
    void Execute(std::shared_ptr<BaseProgressionSaveData> value) override;
};

// Puts the player's top post back on the device when its record comes from the cloud.
class CloudProgressionService : public Initializable, public Disposable {
public:
    static constexpr const char* CurrentTopPostKey = "CURRENT_TOP_POST";

    void Initialize() override;
    void Dispose() override;

private:
    void OnCloudLoad(const ProgressionLoadArgs& args);
};

}
