/*
 * Leads the player to a store page, preferring the remote link over the one in the settings. The
 * remote link is looked up again at the press, so the page opened can differ from the one known
 * when the dialog came up.
 */
#include "app/Boot/UpdateRequiredDialog.h"

#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/App/Device.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"

namespace Snorb {

static const RemoteRecord<UpdateRequiredDialog::StorePaths> storePaths{UpdateRequiredDialog::STORE_PATHS_KEY};

// A link that cannot be opened is treated like a missing one, so callers need to test only for
// empty.
std::string UpdateRequiredDialog::RemoteLink() {
    const StorePaths paths = storePaths.Get();
    const std::string& link = Device::Platform() == "Android" ? paths.StorePathAndroid : paths.StorePathIOS;
    return Links::CanOpen(link) ? link : "";
}

void UpdateRequiredDialog::OnCreated() {
    // Decided once: a link that arrives later does not bring the button back.
    _updateButton->SetActive(!RemoteLink().empty() || Links::CanOpen(linkSettings->store));
}

void UpdateRequiredDialog::OnUpdateButtonPressed() {
    const std::string link = RemoteLink();
    if (link.empty()) return OpenBackupLink();
    Log::Info("Opening store path: " + link);
    Links::Open(link);
}

void UpdateRequiredDialog::OpenBackupLink() {
    Log::Info("Opening backup link: " + linkSettings->store);
    Links::Open(linkSettings->store);
}

DESCRIBE(UpdateRequiredDialog::StorePaths) {
    Field<&Self::StorePathAndroid>();
    Field<&Self::StorePathIOS>();
}
DESCRIBE(UpdateRequiredDialog) {
    Field<&Self::_updateButton>();
    Operation<&Self::OnUpdateButtonPressed>();
}

}
