/*
 * Checks a typed user name locally, then hands it to the caller's action and turns the answer into
 * a message or a close. OnOpen keeps the buttons off; Validate trims the text, has Judge rate it
 * and turns them on for VALID. Send passes on whatever the field holds, so it relies on that
 * earlier check. The label with the current name doubles as the value that Judge compares with.
 */
#include "app/Profile/Kit/ChangeNameDialogController.h"

#include "app/Profile/Wording/ProfanityValidator.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Question.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/TextField.h"

namespace Snorb {

using enum ChangeNameDialogController::TextValidationStatus;

void ChangeNameDialogController::OnOpen(ChangeNameDialogContext dialogContext, ChangeName changeNameAction,
                                        std::string currentUsername, bool hideOnExit) {
    const bool isChange = dialogContext == ChangeNameDialogContext::CHANGE_NAME;
    for (SceneObject* part :
         {_changeNameText.Get(), &_currentUsernameText->Owner(), &_changeNameButton->Owner()})
        part->SetActive(isChange);
    for (SceneObject* part : {_createNameText.Get(), _enterNameText.Get(), &_confirmButton->Owner()})
        part->SetActive(!isChange);
    // Undoes the lock that an earlier opening during the tutorial may have left.
    EnableCloseButtons();
    if (TutorialManager::IsTutorialWithNameRunning("ProfileTutorial")) {
        DisableCloseButtons();
        // The listener can outlive the dialog, hence the check of the reference before it is used.
        TutorialManager::Instance()->AddTutorialFailedListener([self = Ref(this)] {
            if (self != nullptr) self->EnableCloseButtons();
        });
    }

    _changeNameAction = std::move(changeNameAction);
    _hideOnExit = hideOnExit;
    _currentUsernameText->SetText(std::move(currentUsername));
    _inputField->SetText("");
    ClearStatus();
    SetButtonsInteractable(false);
    OpenDialog();
}

void ChangeNameDialogController::Validate() {
    const std::string typed = _inputField->GetText();
    // Cuts blanks off the end only: "Bob  " keeps 2 + 1 = 3 characters. With nothing but blanks
    // npos + 1 wraps to 0, and Judge turns the empty name down as INVALID_DEFAULT.
    const std::string name = typed.substr(0, typed.find_last_not_of(" \t") + 1);
    if (name != typed) _inputField->SetText(name);
    SetButtonsInteractable(false);
    if (typed.empty()) return;
    const TextValidationStatus status = Judge(name);
    SetStatus(status);
    SetButtonsInteractable(status == VALID);
}

// The first rule that fails decides, so a name both too short and unchanged is TOO_SHORT. Without
// a ProfanityValidator that last check is passed over.
ChangeNameDialogController::TextValidationStatus
ChangeNameDialogController::Judge(const std::string& name) const {
    if (name.empty()) return INVALID_DEFAULT;
    if (TextUtility::CountLetters(name) < minCharacters) return TOO_SHORT;
    if (name == _currentUsernameText->GetText()) return USERNAME_SAME;
    return ProfanityValidator::Exists() && ProfanityValidator::Instance()->HasProfanity(name)
               ? INVALID_DEFAULT
               : VALID;
}

void ChangeNameDialogController::SetStatus(TextValidationStatus statusType) {
    const std::map<TextValidationStatus, LocalisedText> complaints = {
        {INVALID_DEFAULT, {"Profile", "kit_not_accepted"}},
        {TOO_SHORT, {"Profile", "kit_too_short"}},
        {USERNAME_TAKEN, {"Profile", "kit_taken"}},
        {CONNECTION_NOT_FOUND, {"Profile", "kit_no_connection"}},
        {USERNAME_SAME, _usernameIsSameString}};
    // A status without an entry, such as NONE or VALID, clears the text and restores the default
    // colour.
    const auto complaint = complaints.find(statusType);
    _statusText->SetText(complaint != complaints.end() ? complaint->second.Text() : "");
    _inputText->SetColor(complaint != complaints.end() ? _invalidTextColor : _defaultTextColor);
}

void ChangeNameDialogController::SetButtonsInteractable(bool interactable) {
    _confirmButton->SetInteractable(interactable);
    _changeNameButton->SetInteractable(interactable);
}

Routine ChangeNameDialogController::Send() {
    using Code = CloudServiceHandler::StatusCode;
    // Off while the answer is awaited, so that a second click cannot send the name again.
    SetButtonsInteractable(false);
    const Question asked(*this, Question::Leaves);
    Code answer = Code::NONE;
    if (_changeNameAction) answer = co_await _changeNameAction(_inputField->GetText());
    if (asked.IsOver()) co_return;
    // The buttons stay off until Validate accepts a text again.
    if (answer == Code::FAIL) co_return SetStatus(USERNAME_TAKEN);
    if (answer == Code::OTHER) {
        // The name itself was not refused, so the same text may be sent once more.
        SetButtonsInteractable(true);
        co_return SetStatus(CONNECTION_NOT_FOUND);
    }
    if (answer == Code::SUCCESS) OnSuccess();
    // Also reached without an action, when the answer is still NONE: the dialog closes, but
    // OnSuccess is not called.
    OnExitClick();
}

DESCRIBE(ChangeNameDialogController) {
    Field<&Self::_inputField>();
    Field<&Self::_inputText>();
    Field<&Self::_currentUsernameText>();
    Field<&Self::_statusText>();
    Field<&Self::_changeNameText>();
    Field<&Self::_createNameText>();
    Field<&Self::_enterNameText>();
    Field<&Self::_confirmButton>();
    Field<&Self::_changeNameButton>();
    Field<&Self::_usernameIsSameString>();
    Field<&Self::minCharacters>();
    Field<&Self::_defaultTextColor>();
    Field<&Self::_invalidTextColor>();
    Operation<&Self::Validate>();
    Operation<&Self::Confirm>();
    Operation<&Self::OnExitClick>();
}

}
