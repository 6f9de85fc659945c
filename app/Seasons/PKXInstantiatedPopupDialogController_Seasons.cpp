/*
 * Opens the four season pass dialogs by handing a fixed path under Seasons/Dialogs to Open; the
 * methods do nothing else, so what a dialog shows is decided in its own class.
 */
#include "app/Menu/PKXInstantiatedPopupDialogController.h"
#include "common/Dialogs/BasePopupDialogController.h"

namespace Snorb {

void PKXInstantiatedPopupDialogController::InstantiateSeasonPassIntroDialog() {
    Open("Seasons/Dialogs/Intro");
}

void PKXInstantiatedPopupDialogController::InstantiateSeasonPassEndReminderDialog() {
    Open("Seasons/Dialogs/EndReminder");
}

void PKXInstantiatedPopupDialogController::InstantiateSeasonPassRewardDialog() {
    Open("Seasons/Dialogs/Rewards");
}

void PKXInstantiatedPopupDialogController::InstantiateSeasonPassTokenConversionDialog() {
    Open("Seasons/Dialogs/TokenConversion");
}

}
