#include "app/Menu/PKXInstantiatedPopupDialogController.h"
#include "common/Dialogs/BasePopupDialogController.h"

namespace Snorb {

void PKXInstantiatedPopupDialogController::InstantiateSeasonPassIntroDialog() {
    Report(Open("Seasons/Dialogs/Intro"));
}

void PKXInstantiatedPopupDialogController::InstantiateSeasonPassEndReminderDialog() {
    Report(Open("Seasons/Dialogs/EndReminder"));
}

void PKXInstantiatedPopupDialogController::InstantiateSeasonPassRewardDialog() {
    Report(Open("Seasons/Dialogs/Rewards"));
}

void PKXInstantiatedPopupDialogController::InstantiateSeasonPassTokenConversionDialog() {
    Report(Open("Seasons/Dialogs/TokenConversion"));
}

}
