/*
 * Opens the claw's three dialogs, one with an action for its hiding.
 */
#pragma once
#include "app/Menu/MenuDialogs.h"

namespace Snorb {

class ClawDialogs : public DialogsOf<ClawDialogs> {
public:
    void InstantiateAreaCompleteDialog();
    void InstantiateAreaUnlockedDialog(Action onHideDialog);
    void InstantiateMagnetInfoDialog();
};

}
