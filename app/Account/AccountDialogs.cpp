/*
 * Opens the account dialogs by their resource path. The three status dialogs share one controller
 * type and differ only in path, so each provider has its own look for the same set of states.
 */
#include "app/Navigation/AccountDialogs.h"

#include "app/Account/AccountDeletion.h"
#include "app/Account/SignInStatusDialogs.h"

namespace Snorb {

void AccountDialogs::InstantiateSaveProgressDialog() {
    Open("Account/SaveProgress");
}

void AccountDialogs::InstantiateSignInWithGoogleStatusDialog(LoginStatus status) {
    Dialog<SignInWithStatusDialogsController>("Account/SignInWithGoogleStatus").OpenDialog(status);
}

void AccountDialogs::InstantiateSignInWithAppleStatusDialog(LoginStatus status) {
    Dialog<SignInWithStatusDialogsController>("Account/SignInWithAppleStatus").OpenDialog(status);
}

void AccountDialogs::InstantiateSignInWithFacebookDialog(LoginStatus status) {
    Dialog<SignInWithStatusDialogsController>("Account/SignInWithFacebookStatus").OpenDialog(status);
}

// The action is only stored here; the dialog runs it after the player has confirmed.
void AccountDialogs::InstantiateAccountDeletionDialog(Action onDeleteAction) {
    Dialog<DeleteUserDialogController>("Account/DeleteAccount").SetCallback(std::move(onDeleteAction));
}

}
