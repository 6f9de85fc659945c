/*
 * Puts up the account dialogs, each from a template named by its path. The three provider methods
 * treat their dialog as the shared base class and hand it the status; OpenDialog is virtual there,
 * so a provider's own override still runs.
 */
#include "app/Account/AccountDeletion.h"
#include "app/Account/SignInStatusDialogs.h"
#include "app/Menu/PKXInstantiatedPopupDialogController.h"

namespace Snorb {

void PKXInstantiatedPopupDialogController::InstantiateSaveProgressDialog() {
    Open("Account/SaveProgress");
}

void PKXInstantiatedPopupDialogController::InstantiateSignInWithGoogleStatusDialog(LoginStatus status) {
    Dialog<SignInWithStatusDialogsController>("Account/SignInWithGoogleStatus").OpenDialog(status);
}

void PKXInstantiatedPopupDialogController::InstantiateSignInWithAppleStatusDialog(LoginStatus status) {
    Dialog<SignInWithStatusDialogsController>("Account/SignInWithAppleStatus").OpenDialog(status);
}

void PKXInstantiatedPopupDialogController::InstantiateSignInWithFacebookDialog(LoginStatus status) {
    Dialog<SignInWithStatusDialogsController>("Account/SignInWithFacebookStatus").OpenDialog(status);
}

// The action is moved into the dialog, so onDeleteAction must not be used here after this call.
void PKXInstantiatedPopupDialogController::InstantiateAccountDeletionDialog(Action onDeleteAction) {
    Dialog<DeleteUserDialogController>("Account/DeleteAccount").SetCallback(std::move(onDeleteAction));
}

}
