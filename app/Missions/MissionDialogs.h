/*
 * Lets other code open the daily missions dialog through the inherited Instance().
 */
#pragma once
#include "app/Menu/MenuDialogs.h"

namespace Snorb {

class MissionDialogs : public DialogsOf<MissionDialogs> {
public:
    void InstantiateDailyMissionsDialog();
};

}
