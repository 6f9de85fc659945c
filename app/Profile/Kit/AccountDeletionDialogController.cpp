/*
 * Takes the player through deleting an account, with the stage kept in the device store rather
 * than in a member. The delete button stores IN_PROGRESS and runs the action given to OnOpen. That
 * action reports back through SetStatus, and OnFrame reads the stored value to choose the page and
 * the buttons. Leaving the success page, or quitting while SUCCESS is stored, wipes the device
 * store.
 */
#include "app/Profile/Kit/AccountDeletionDialogController.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/IAuthenticationService.h"
#include "common/Cloud/ICloudIOService.h"
#include "common/Loading/LoadingManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/TextField.h"

namespace Snorb {

using enum AccountDeletionDialogController::DeletionStatus;

// A stored number other than 1 or 2 reads as NONE, so 7 shows the first page instead of no page.
AccountDeletionDialogController::DeletionStatus AccountDeletionDialogController::Status() {
    const int stored = DeviceStore::GetInt(DELETE_STATUS_KEY);
    return stored == int(IN_PROGRESS) || stored == int(SUCCESS) ? DeletionStatus(stored) : NONE;
}

void AccountDeletionDialogController::SetStatus(DeletionStatus status) {
    DeviceStore::SetInt(DELETE_STATUS_KEY, int(status));
}

void AccountDeletionDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    // A deletion that an earlier run began has ended with that run.
    if (Status() != SUCCESS) SetStatus(NONE);
}

void AccountDeletionDialogController::OnOpen(Action onDeleteAction) {
    _onDeleteAction = std::move(onDeleteAction);
    _inputField->SetText("");
    OpenDialog();
    OnFrame();
}

void AccountDeletionDialogController::OnFrame() {
    const DeletionStatus status = Status();
    // The status has gone back to NONE while the waiting page is still up, which is how a failure
    // is noticed. This must be worked out before the pages are switched below.
    const bool hasFailed = status == NONE && _deletionInProgressPage->ActiveSelf();
    if (hasFailed && CloudServiceHandler::Instance() != nullptr)
        CloudServiceHandler::Instance()->AuthenticationService()->SetAuthStatus(AuthStatus::NONE);

    _accountDeletionPage->SetActive(status == NONE);
    _deletionInProgressPage->SetActive(status == IN_PROGRESS);
    _deletionSuccessPage->SetActive(status == SUCCESS);
    status == NONE ? EnableCloseButtons() : DisableCloseButtons();

    // The match is exact, so "delete" leaves the button off.
    const bool canDelete = status == NONE && _inputField->GetText() == DELETE_KEY;
    _deleteAccountButton->SetInteractable(canDelete);
    _inputFieldIcon->SetSprite(canDelete ? _canDeleteSprite : _cannotDeleteSprite);
}

void AccountDeletionDialogController::OnDeleteAccountClick() {
    SetStatus(IN_PROGRESS);
    // Raises the waiting page before the action runs. If the action fails at once, the next frame
    // still finds that page up and takes back DELETING.
    OnFrame();
    if (const CloudServiceHandler* server = CloudServiceHandler::Instance()) {
        server->AuthenticationService()->SetAuthStatus(AuthStatus::DELETING);
        server->CloudIOService()->CancelSaveTasks();
    }
    // Runs a copy, so the callable stays alive if the action leads to OnOpen replacing the member.
    if (const Action action = _onDeleteAction) action();
}

void AccountDeletionDialogController::OnExitSuccessPage(std::string sceneToLaunch) {
    Log::Warning("[AccountDeletionDialogController] Reloading game as if it was a fresh install");
    // Cleared on its own, so the status goes even where an override of ResetDeviceStore keeps some
    // keys.
    SetStatus(NONE);
    ResetDeviceStore(false);
    if (CloudServiceHandler* server = CloudServiceHandler::Instance()) server->Reset();
    LoadingManager::Instance()->LoadScene(sceneToLaunch, LoadMode::Single, sceneToLaunch, false);
}

void AccountDeletionDialogController::OnAppQuit() {
    if (Status() == SUCCESS) ResetDeviceStore(true);
}

// Everything is wiped in both cases here; the flag lets an override tell quitting from a restart.
void AccountDeletionDialogController::ResetDeviceStore(bool) {
    DeviceStore::DeleteAll();
}

DESCRIBE(AccountDeletionDialogController) {
    Field<&Self::_accountDeletionPage>();
    Field<&Self::_deletionInProgressPage>();
    Field<&Self::_deletionSuccessPage>();
    Field<&Self::_deleteAccountButton>();
    Field<&Self::_inputField>();
    Field<&Self::_inputFieldIcon>();
    Field<&Self::_canDeleteSprite>();
    Field<&Self::_cannotDeleteSprite>();
    Operation<&Self::OnDeleteAccountClick>();
    Operation<&Self::OnExitSuccessPage>();
}

}
