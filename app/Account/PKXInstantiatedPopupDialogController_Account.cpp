#include "app/Account/AccountDeletion.h"
#include "app/Account/SignInStatusDialogs.h"
#include "app/Menu/PKXInstantiatedPopupDialogController.h"

namespace Snorb {

void PKXInstantiatedPopupDialogController::InstantiateSaveProgressDialog() {
    Open("Account/SaveProgress");
}

void PKXInstantiatedPopupDialogController::InstantiateSignInWithGoogleStatusDialog(LoginStatus status) {
    Dialog<SignInWithStatusDialogsController>("Account/SignInStatus").OpenDialog(status);
}

void PKXInstantiatedPopupDialogController::InstantiateSignInWithAppleStatusDialog(LoginStatus status) {
    Dialog<SignInWithStatusDialogsController>("Account/SignInWithAppleStatus").OpenDialog(status);
}

void PKXInstantiatedPopupDialogController::InstantiateAccountDeletionDialog(Action onDeleteAction) {
    Dialog<DeleteUserDialogController>("Account/DeleteAccount").SetCallback(std::move(onDeleteAction));
}

}
