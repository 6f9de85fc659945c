/*
 * Lets other features open the daily missions dialog from the main menu.
 */
#pragma once
#include "app/Navigation/MenuDialogs.h"

namespace Snorb {

class MissionDialogs : public DialogsOf<MissionDialogs> {
public:
    void InstantiateDailyMissionsDialog();
};

}
