/*
 * Opens the dialogs about claw areas and the magnet for code elsewhere.
 */
#pragma once
#include "app/Navigation/MenuDialogs.h"

namespace Snorb {

class ClawDialogs : public DialogsOf<ClawDialogs> {
public:
    void InstantiateAreaCompleteDialog();
    void InstantiateAreaUnlockedDialog(Action onHideDialog);
    void InstantiateMagnetInfoDialog();
};

}
