/*
 * Gives other code the dialogs for saving progress, signing in and deleting an account. The
 * sign-in openers take a LoginStatus, deletion the caller's action.
 */
#pragma once
#include "app/Navigation/MenuDialogs.h"

namespace Snorb {

enum class LoginStatus;

class AccountDialogs : public DialogsOf<AccountDialogs> {
public:
    void InstantiateSaveProgressDialog();
    void InstantiateSignInWithAppleStatusDialog(LoginStatus status);
    void InstantiateSignInWithFacebookDialog(LoginStatus status);
    void InstantiateSignInWithGoogleStatusDialog(LoginStatus status);
    void InstantiateAccountDeletionDialog(Action onDeleteAction);
};

}
