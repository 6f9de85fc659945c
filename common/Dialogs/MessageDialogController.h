#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Canvas;
class Text;
}

namespace Common {

// A dialog that says something to the player, with a button to agree and one to close where they are wanted. Hidden until
// it is opened.
class MessageDialogController : public Component {
    DESCRIBED(MessageDialogController, Component)
public:
    using Label = std::optional<std::string>;

    // What is left out looks as the template has it.
    void Initialize(const std::string& message, const Label& headerLabel = {}, const Label& confirmLabel = {},
                    std::function<void()> confirmAction = {}, const Label& closeLabel = {});
    bool IsDialogShowing() const;
    void OpenDialog();
    void CloseDialog() { HideDialog(); }
    void HideDialog();
    void DestroyDialog(bool enableMainMenuInput);

protected:
    void OnCreated() override;

private:
    Ref<Canvas> _dialogCanvas;
    Ref<SceneObject> _header;
    Ref<Text> _headerLabel, _message, _confirmLabel, _closeLabel;
    Ref<Button> _confirmButton, _closeButton;
    bool _showHeaderByDefault = false, _showConfirmByDefault = false, _showCancelByDefault = false;
};

}
