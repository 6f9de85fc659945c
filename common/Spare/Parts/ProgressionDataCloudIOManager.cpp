/*
 * Keeps the instance that gets the slot alive across scenes, and subscribes to the cloud service
 * on first enabling; the flag makes later enablings do nothing.
 */
#include "common/Spare/Parts/ProgressionDataCloudIOManager.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

void ProgressionDataCloudIOManager::OnCreated() {
    if (_instance.Take(*this)) Owner().KeepAcrossScenes();
}

void ProgressionDataCloudIOManager::OnEnabled() {
    if (std::exchange(_hasSubscribed, true)) return;
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) cloud->SubscribeToIO(*this);
}

DESCRIBE(ProgressionDataCloudIOManager) {}

}
