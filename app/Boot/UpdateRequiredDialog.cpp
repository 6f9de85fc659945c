#include "app/Boot/UpdateRequiredDialog.h"

#include "common/Json/SerializeJSON.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/App/Device.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"

namespace Snorb {

std::string UpdateRequiredDialog::RemoteLink(std::string& mistake) {
    const std::string json = RemoteConfigStrings::GetString(STORE_PATHS_KEY);
    const auto paths = json.empty() ? std::nullopt : SerializeJSON::TryFromJson<StorePaths>(json);
    mistake = json.empty() ? "UpdateRequiredDialog: No store paths found in remote config."
              : !paths     ? "UpdateRequiredDialog: Failed to deserialize store paths from remote config."
                           : "UpdateRequiredDialog: No store path found in remote config.";
    if (!paths) return {};
    const std::string& link = Device::Platform() == "Android" ? paths->StorePathAndroid : paths->StorePathIOS;
    return Links::CanOpen(link) ? link : "";
}

void UpdateRequiredDialog::OnCreated() {
    std::string mistake;
    _updateButton->SetActive(!RemoteLink(mistake).empty() || Links::CanOpen(linkSettings->store));
}

void UpdateRequiredDialog::OnUpdateButtonPressed() {
    std::string mistake;
    const std::string link = RemoteLink(mistake);
    if (link.empty()) {
        Log::Error(mistake);
        return OpenBackupLink();
    }
    Log::Info("Opening store path: " + link);
    Links::Open(link);
}

void UpdateRequiredDialog::OpenBackupLink() {
    Log::Info("Opening backup link: " + linkSettings->store);
    Links::Open(linkSettings->store);
}

static const RemoteRecord<UpdateRequiredDialog::StorePaths> record{UpdateRequiredDialog::STORE_PATHS_KEY};

DESCRIBE(UpdateRequiredDialog::StorePaths) {
    Field<&Self::StorePathAndroid>();
    Field<&Self::StorePathIOS>();
}
DESCRIBE(UpdateRequiredDialog) {
    Field<&Self::_updateButton>();
    Operation<&Self::OnUpdateButtonPressed>();
}

}
