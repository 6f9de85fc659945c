/*
 * Checks a typed name while it is being written and sends it when the player submits. Each edit
 * goes through Ask, which locks the submit button and queries the word filter; the answer arrives
 * in CheckName, which unlocks the button if the name will do. _newName is the text last asked
 * about and _isAccepted says whether it passed, so the two must change together. Submit then saves
 * _newName, not the raw text of the field.
 */
#include "app/Profile/ChangeNameDialog.h"

#include "app/Profile/Wording/BadWordFilterService.h"
#include "common/Transitions/ScreenFader.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/TextField.h"
#include "player/Profile/ProfileService.h"

namespace Snorb {

// Runs at each showing and clears what the last one left behind. With _newName emptied, a late
// answer about an earlier name no longer matches and is dropped.
void ChangeNameDialog::OnEnabled() {
    SetCloseButtonVisible(true);
    SetSubmitButtonVisible(true);
    SetActiveMessage(MessageType::Instruction);
    _newName.clear();
    _inputField->SetInteractable(true);
    _inputField->SetText("");
    Accept(false);
    StartRoutine([this]() -> Routine {
        co_await NextFrame(); // the field is switched on after this
        _inputField->Activate();
    });
}

void ChangeNameDialog::OnValueChanged(std::string value) {
    Log::Info("Name input value changed to " + value);
    Ask(std::move(value));
}

void ChangeNameDialog::OnEndEditing(std::string value) {
    Log::Info("Name input ended editing with value " + value);
    Ask(std::move(value));
}

void ChangeNameDialog::OnFieldSelect() {
    Log::Info("Name input selected with value " + _inputField->GetText());
    // Clearing the acceptance also makes Ask query the filter again when the field is left, even
    // if the text hasn't changed.
    Accept(false);
    SetActiveMessage(MessageType::Instruction);
}

void ChangeNameDialog::OnFieldDeSelect() {
    Log::Info("Name input deselected with value " + _inputField->GetText());
    Ask(_inputField->GetText());
}

// Trims first: "  Ann " loses its tail, then its head, and becomes "Ann". In a text of blanks
// nothing is found, npos + 1 wraps to 0 and the whole text is erased.
void ChangeNameDialog::Ask(std::string name) {
    // Blanks at its ends are no part of a name.
    name.erase(name.find_last_not_of(' ') + 1).erase(0, name.find_first_not_of(' '));
    // The press that leaves the field may be the one on the submit button.
    if (_isAccepted && name == _newName) return;
    _newName = name;
    // Locks the button until the answer is in, so that the verdict on the previous text can't let
    // this one through.
    Accept(false);
    _profanityFilterService->ContainsBadWord(
        name, [self = Ref(this)](const std::string& text, bool containsBadWord) {
            // The dialog may be gone when the filter answers, hence the Ref and the null check
            // instead of a bare this.
            if (self != nullptr) self->CheckName(text, containsBadWord);
        });
}

// Answers can come late. If "Ann" has become "Anna" in the meantime, the answer for "Ann" is
// ignored and the one for "Anna" decides.
void ChangeNameDialog::CheckName(const std::string& text, bool containsBadWord) {
    if (text != _newName) return;
    const int length = TextUtility::CountLetters(text);
    Accept(!containsBadWord && length >= SnorbUser::MinDisplayNameLength &&
           length <= SnorbUser::MaxDisplayNameLength);
    // A name of the wrong length shows the instruction, not a warning; the locked button is the
    // only other sign.
    SetActiveMessage(containsBadWord ? MessageType::FilterError : MessageType::Instruction);
}

void ChangeNameDialog::Accept(bool isAccepted) {
    _isAccepted = isAccepted;
    _submitButton->SetInteractable(isAccepted);
}

// Goes by the stored verdict instead of asking the filter again. A second press while a save is
// running does nothing.
void ChangeNameDialog::OnSubmit() {
    if (!_isAccepted) return Log::Warning("New name is null or too short");
    if (!ProfileService::ValidDisplayName(_newName))
        return Log::Warning(_newName + " is already the current display name");
    if (!_submitting.IsRunning()) _submitting = StartRoutine(Submit());
}

Routine ChangeNameDialog::Submit() {
    constexpr float TimeToRead = 1.5f;
    // Keeps the name from being edited while it is being saved.
    _inputField->SetInteractable(false);
    if (co_await _profileService->SetDisplayName(_newName) != ProfileService::StatusCode::SUCCESS) {
        // The name is still accepted, so after an error the player can press submit again without
        // retyping.
        _inputField->SetInteractable(true);
        // Nobody is held in a panel that can't succeed, not even by a tutorial.
        SetCloseButtonVisible(true);
        co_return SetActiveMessage(MessageType::SaveError);
    }
    SetActiveMessage(MessageType::Success);
    // Leaves the success message up for 1.5 seconds. The routine is still running then, so another
    // press can't send the name twice.
    co_await Seconds(TimeToRead);
    CloseDialog();
}

void ChangeNameDialog::CloseDialog() {
    ScreenFader::Dissolve();
    Owner().SetActive(false);
}

// Shows the one message that fits the type and hides the other three, so two can't be seen
// together.
void ChangeNameDialog::SetActiveMessage(MessageType type) {
    _instructions->SetActive(type == MessageType::Instruction);
    _filterWarning->SetActive(type == MessageType::FilterError);
    _saveError->SetActive(type == MessageType::SaveError);
    _successMessage->SetActive(type == MessageType::Success);
}

void ChangeNameDialog::SetCloseButtonVisible(bool visible) {
    _closeButton->Owner().SetActive(visible);
}

void ChangeNameDialog::SetSubmitButtonVisible(bool visible) {
    _submitButton->Owner().SetActive(visible);
}

DESCRIBE(ChangeNameDialog) {
    Inject(&Self::_profileService, &Self::_profanityFilterService);
    Field<&Self::_inputField>();
    Field<&Self::_closeButton>();
    Field<&Self::_submitButton>();
    Field<&Self::_instructions>();
    Field<&Self::_filterWarning>();
    Field<&Self::_saveError>();
    Field<&Self::_successMessage>();
    Operation<&Self::OnValueChanged>();
    Operation<&Self::OnEndEditing>();
    Operation<&Self::OnFieldSelect>();
    Operation<&Self::OnFieldDeSelect>();
    Operation<&Self::OnSubmit>();
    Operation<&Self::CloseDialog>();
}

}
