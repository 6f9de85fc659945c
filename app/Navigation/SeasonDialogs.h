/*
 * Declares the openers of the season pass dialogs; none takes arguments or returns a result.
 */
#pragma once
#include "app/Navigation/MenuDialogs.h"

namespace Snorb {

class SeasonDialogs : public DialogsOf<SeasonDialogs> {
public:
    void InstantiateSeasonPassIntroDialog();
    void InstantiateSeasonPassEndReminderDialog();
    void InstantiateSeasonPassRewardDialog();
    void InstantiateSeasonPassTokenConversionDialog();
};

}
