#pragma once
#include "match3/Dialogs/TryAgainDialog.h"

namespace Snorb {

// Also tells analytics what the player decided, and shows him an advert where one is due before his next try.
class PKXTryAgainDialogController : public TryAgainDialog {
    DESCRIBED(PKXTryAgainDialogController, TryAgainDialog)
protected:
    int GetCurrentLevel(const std::string& gameMode) override;
    void OnTryAgain() override;
    void OnCancel() override;
};

}
