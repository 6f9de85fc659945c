/*
 * Hands keyed records to PKXProgressionHandler for saving and, between Initialize and Dispose,
 * writes loaded top posts to the device.
 */
#include "player/Save/SaveProgressionCommand.h"

#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void SaveProgressionCommand::Execute(std::shared_ptr<BaseProgressionSaveData> value) {
    try {
        // The ID comes from a fresh record of the same type, whatever the caller has set. Create
        // throws for a type that is not keyed, and then nothing is saved.
        value->ProgressionDataID = ProgressionFactory::Create(value->GetType())->ProgressionDataID;
    } catch (const std::invalid_argument& error) {
        return Log::Error(error.what());
    }
    PKXProgressionHandler::Instance()->Save(std::move(value));
}

void CloudProgressionService::Initialize() {
    PKXProgressionHandler::OnProgressionLoad().Add(this, &CloudProgressionService::OnCloudLoad);
}

void CloudProgressionService::Dispose() {
    PKXProgressionHandler::OnProgressionLoad().Remove(this, &CloudProgressionService::OnCloudLoad);
}

void CloudProgressionService::OnCloudLoad(const ProgressionLoadArgs& args) {
    if (const auto record = args.As<TopPostsProgression>())
        DeviceStore::SetText(CurrentTopPostKey, record->TopPosts);
}

}
