#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Text;
}

namespace Common {

// A dialog that says something to the player, with a button to agree and one to close where they are wanted.
class MessageDialogController : public BasePopupDialogController {
    DESCRIBED(MessageDialogController, BasePopupDialogController)
public:
    using Label = std::optional<std::string>;

    // What is left out looks as the template has it. It does not open the dialog.
    void Initialize(const std::string& message, const Label& headerLabel = {}, const Label& confirmLabel = {},
                    std::function<void()> confirmAction = {}, const Label& closeLabel = {});

private:
    Ref<SceneObject> _header;
    Ref<Text> _headerLabel, _message, _confirmLabel, _closeLabel;
    Ref<Button> _confirmButton;
    bool _showHeaderByDefault = false, _showConfirmByDefault = false, _showCancelByDefault = false;
};

}
