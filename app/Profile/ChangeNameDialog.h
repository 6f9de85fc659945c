#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class TextField;
}

namespace Snorb {

class IProfanityFilterService;
class ProfileService;

// The panel where the player types a new name. Only a text that the filter has passed can be sent. It is shown by
// activating its object. Template: Profile/ChangeName.
class ChangeNameDialog : public Component {
    DESCRIBED(ChangeNameDialog, Component)
public:
    enum class MessageType { Instruction = 0, FilterError = 1, SaveError = 2, Success = 3 };

    void OnValueChanged(std::string value);
    void OnEndEditing(std::string value);
    void OnFieldSelect();
    void OnFieldDeSelect();
    void CheckName(const std::string& text, bool containsBadWord);
    void OnSubmit();
    void SetActiveMessage(MessageType type);
    void SetCloseButtonVisible(bool visible);
    void SetSubmitButtonVisible(bool visible);
    void CloseDialog();

protected:
    void OnEnabled() override;

private:
    void Ask(std::string name);
    void Accept(bool isAccepted);
    Routine Submit();

    Ref<TextField> _inputField;
    Ref<Button> _closeButton, _submitButton;
    Ref<SceneObject> _instructions, _filterWarning, _saveError, _successMessage;
    ProfileService* _profileService = nullptr;
    IProfanityFilterService* _profanityFilterService = nullptr;

    std::string _newName;
    bool _isAccepted = false;
    RoutineHandle _submitting;
};

}
