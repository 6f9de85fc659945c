/*
 * Declares a dialog whose caller supplies the action that sends the name, while the dialog checks
 * the text and shows the outcome. OnOpen must come before Validate and Confirm, because it
 * supplies the action and the current name that they use.
 */
#pragma once
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Localisation/LocalisedText.h"

namespace Engine {
class Text;
class TextField;
}

namespace Snorb {

// Asks for a user name that must be unique, and says what the server makes of it. Whoever opens it does the changing.
// Template: Profile/Kit/Name.
class ChangeNameDialogController : public BasePopupDialogController {
    DESCRIBED(ChangeNameDialogController, BasePopupDialogController)
public:
    enum class ChangeNameDialogContext { SET_NAME = 0, CHANGE_NAME = 1 };
    enum class TextValidationStatus {
        NONE,
        VALID,
        INVALID_DEFAULT,
        INVALID_CHARACTER,
        TOO_SHORT,
        USERNAME_TAKEN,
        USERNAME_SAME,
        CONNECTION_NOT_FOUND
    };
    using ChangeName = std::function<Task<CloudServiceHandler::StatusCode>(std::string)>;

    virtual void OnOpen(ChangeNameDialogContext dialogContext, ChangeName changeNameAction,
                        std::string currentUsername, bool hideOnExit);
    virtual void Validate();
    // Relies on Validate having turned the buttons on; the text is not checked again.
    void Confirm() { StartRoutine(Send()); }
    // Which way it closes was settled by the last OnOpen.
    void OnExitClick() { _hideOnExit ? HideDialog() : CloseDialog(); }
    void SetStatus(TextValidationStatus statusType);
    void ClearStatus() { SetStatus(TextValidationStatus::NONE); }

protected:
    // Runs after a SUCCESS answer and before the dialog closes, so an override still finds the
    // typed name in the field.
    virtual void OnSuccess() {}

private:
    TextValidationStatus Judge(const std::string& name) const;
    void SetButtonsInteractable(bool interactable);
    Routine Send();

    Ref<TextField> _inputField;
    Ref<Text> _inputText, _currentUsernameText, _statusText;
    Ref<SceneObject> _changeNameText, _createNameText, _enterNameText;
    Ref<Button> _confirmButton, _changeNameButton;
    LocalisedText _usernameIsSameString;
    // Compared with TextUtility::CountLetters, not with the size of the string.
    int minCharacters = 1;
    Color _defaultTextColor, _invalidTextColor;

    ChangeName _changeNameAction;
    bool _hideOnExit = false;
};

}
