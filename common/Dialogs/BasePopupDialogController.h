#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Canvas;
}

namespace Common {

// Base of every dialog. It shows and hides the dialog's canvas, keeps the main menu's input locked while the
// dialog is open, and tells the popup queue. How the dialog comes and goes for the eye is the business of its
// DialogMotion.
//
// A dialog starts hidden, and may be opened again after it was hidden. Most are built on the template
// Dialogs/Dialog.
class BasePopupDialogController : public Component {
    DESCRIBED(BasePopupDialogController, Component)
public:
    using Action = std::function<void()>;

    // The open one that lies on top; none where something else covers it.
    static BasePopupDialogController* Top();
    // All that are open step aside. The answer opens them again.
    static Action HideAll();

    bool IsDialogShowing() const;
    virtual void OpenDialog();
    // Hides it and gives the main menu back to the player.
    virtual void CloseDialog();
    // Steps aside for another dialog: the main menu stays locked.
    virtual void HideDialog();
    void DestroyDialog(bool enableMainMenuInput);
    // Presses its close button. False where there is none to press: it wants an answer.
    bool PressClose();

    // Where the dialog leads: subclasses call it as they close. The second one is called by HideDialog.
    const Action& OnOpenDialog() const { return _onOpenDialog; }
    void SetOnOpenDialog(Action action) { _onOpenDialog = std::move(action); }
    const Action& OnHideDialog() const { return _onHideDialog; }
    void SetOnHideDialog(Action action) { _onHideDialog = std::move(action); }

protected:
    // Close buttons that are not named are those of the DialogFrame. As long as nobody listens to them, the close
    // button closes the dialog, and a tap beside the dialog does what a tap on the close button would do.
    void OnCreated() override;
    void OnDestroyed() override;

    void EnableCloseButtons() { ShowCloseButtons(true); }
    void DisableCloseButtons() { ShowCloseButtons(false); }
    void SetCloseButtonsInteractable(bool interactable);

    Ref<Canvas> _dialogCanvas;
    Ref<Button> _backgroundCloseButton; // the whole screen behind the dialog
    Ref<Button> _closeButton;

private:
    void OnTapBeside();
    void ShowCloseButtons(bool shown);
    void ComeToFront();
    void Hide();

    Action _onOpenDialog, _onHideDialog;
    int _raisedBy = 0; // over the order that its content gives it
};

}
