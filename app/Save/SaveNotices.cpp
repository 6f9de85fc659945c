/*
 * Follows two separate paths. At the start, a new mishap is combined with one still unread from
 * before and shown in a dialog; its name stays stored until that dialog is hidden. On each frame,
 * the current write failure is read afresh and the strip is switched on or off to match.
 */
#include "app/Save/SaveNotices.h"

#include "common/Dialogs/MessageDialogController.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Text.h"

namespace Snorb {

using namespace Common;

// The notice comes at every start until the player has closed it.
static const Kept<std::string> Unread{"UNREAD_SAVE_NOTICE"};

void SaveNotices::OnCreated() {
    Owner().KeepAcrossScenes();
}

void SaveNotices::OnStarted() {
    using Mishap = DeviceStore::Mishap;
    // A missing or unknown name counts as no mishap.
    const Mishap unread = ParseEnum<Mishap>(Unread.Get()).value_or(Mishap::None);
    // The larger value wins, so the order of the Mishap values matters: None has to be the
    // smallest, or it could hide an unread notice.
    Tell(std::max(DeviceStore::TakeMishap(), unread));
}

void SaveNotices::Tell(DeviceStore::Mishap mishap) {
    if (mishap == DeviceStore::Mishap::None) return;
    // Stored before the dialog opens, so quitting with it still on screen keeps the notice for the
    // next start.
    Unread.Set(NameOf(mishap));
    const bool isLost = mishap == DeviceStore::Mishap::Lost;
    MessageDialogController* dialog = Instantiate(isLost ? *_lostTemplate : *_restoredTemplate, &Owner());
    dialog->Initialize(LocalisedText("Save", isLost ? "lost" : "restored").Text(), {}, {},
                       [dialog] { dialog->CloseDialog(); });
    dialog->SetOnHideDialog([] { Unread.Delete(); });
    dialog->OpenDialog();
}

void SaveNotices::OnFrame() {
    const std::optional<DeviceStore::Failure>& failure = DeviceStore::CurrentFailure();
    _strip->SetActive(failure.has_value());
    if (!failure) return;
    _reason->SetText(LocalisedText("Save", failure->isDiskFull ? "disk_full" : "not_written"));
    _reason->SetArguments({failure->reason});
}

DESCRIBE(SaveNotices) {
    Field<&Self::_restoredTemplate>();
    Field<&Self::_lostTemplate>();
    Field<&Self::_strip>();
    Field<&Self::_reason>();
}

}
