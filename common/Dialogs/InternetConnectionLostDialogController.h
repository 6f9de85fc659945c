#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Common {

// Waits with the player for the connection, and closes when it is back. Closing it ends the look for a connection that its
// source began.
class InternetConnectionLostDialogController : public BasePopupDialogController {
    DESCRIBED(InternetConnectionLostDialogController, BasePopupDialogController)
public:
    using BasePopupDialogController::OpenDialog;
    // The source is who reported the lost connection.
    void OpenDialog(const void* source);
    void CloseDialog() override;

private:
    static constexpr float SecondsBetweenTries = 3;

    Routine WaitForConnection();

    const void* _source = nullptr;
    RoutineHandle _search;
};

}
