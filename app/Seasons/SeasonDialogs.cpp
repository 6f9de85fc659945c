/*
 * Opens the season's four dialogs, each by the path of its template; nothing is handed to them and
 * nothing comes back to the caller.
 */
#include "app/Navigation/SeasonDialogs.h"

namespace Snorb {

void SeasonDialogs::InstantiateSeasonPassIntroDialog() {
    Open("Seasons/Dialogs/Intro");
}

void SeasonDialogs::InstantiateSeasonPassEndReminderDialog() {
    Open("Seasons/Dialogs/EndReminder");
}

void SeasonDialogs::InstantiateSeasonPassRewardDialog() {
    Open("Seasons/Dialogs/Rewards");
}

void SeasonDialogs::InstantiateSeasonPassTokenConversionDialog() {
    Open("Seasons/Dialogs/TokenConversion");
}

}
