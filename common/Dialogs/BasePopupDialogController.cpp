/*
 * Opens, closes and destroys a dialog by switching its canvas, and keeps the main menu and the
 * popup manager in step with it. Whether a dialog is open is read from the canvas alone. The ways
 * out all end in Hide, which reports the closing: CloseDialog goes through HideDialog and frees
 * the menu, HideDialog runs the hide action first, and DestroyDialog and HideAll skip that action.
 * OpenDialog needs a popup manager, while the main menu may be absent.
 */
#include "common/Dialogs/BasePopupDialogController.h"

#include "common/Dialogs/BaseInstantiatedPopupDialogController.h"
#include "common/Dialogs/DialogFrame.h"
#include "common/Dialogs/DialogMotion.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/Screen.h"

namespace Common {

void BasePopupDialogController::OnCreated() {
    _dialogCanvas->SetEnabled(false);
    if (const DialogFrame* frame = GetComponent<DialogFrame>()) {
        // The frame only fills gaps: a button that the dialog names itself is kept.
        if (_closeButton == nullptr) _closeButton = frame->closeButton;
        if (_backgroundCloseButton == nullptr && frame->closesOnDim) _backgroundCloseButton = frame->dim;
    }
    if (_closeButton != nullptr)
        _closeButton->unheardClick.Add(this, &BasePopupDialogController::CloseDialog);
    if (_backgroundCloseButton != nullptr)
        _backgroundCloseButton->unheardClick.Add(this, &BasePopupDialogController::OnTapBeside);
}

void BasePopupDialogController::OnTapBeside() {
    // A close button that is hidden or locked can't be pressed, so then the tap does nothing. Only
    // a dialog without one closes directly.
    _closeButton == nullptr ? CloseDialog() : void(PressClose());
}

bool BasePopupDialogController::PressClose() {
    if (_closeButton == nullptr || !_closeButton->IsActiveAndEnabled() || !_closeButton->IsInteractable())
        return false;
    _closeButton->Click();
    return true;
}

// Walks the canvases from the last drawn to the first and takes the last showing dialog in the
// first canvas that has one.
BasePopupDialogController* BasePopupDialogController::Top() {
    const std::vector<Canvas*> canvases = Canvas::InDrawOrder();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
        const auto dialogs = (*canvas)->GetComponentsInChildren<BasePopupDialogController>();
        const auto top = std::find_if(dialogs.rbegin(), dialogs.rend(),
                                      [](const auto* dialog) { return dialog->IsDialogShowing(); });
        if (top != dialogs.rend()) return *top;
        // A canvas without an open dialog still covers those below if it takes a touch at the
        // middle of the screen. An afterimage takes touches too, but belongs to a dialog that is
        // already closed, so it is passed over.
        const Vector3 middle = PointerEvents::ToWorld((*canvas)->Owner(), Screen::Size() / 2);
        if (!IsA<Afterimage>(**canvas) && (*canvas)->TouchedAt(middle) != nullptr) return nullptr;
    }
    return nullptr;
}

BasePopupDialogController::Action BasePopupDialogController::HideAll() {
    std::vector<Ref<BasePopupDialogController>> open;
    for (BasePopupDialogController* dialog : World::FindAll<BasePopupDialogController>()) {
        if (dialog->IsDialogShowing()) open.emplace_back(dialog);
    }
    // Lowest first, because ComeToFront puts each reopened dialog above the open ones of its
    // order. Any other sequence would change which one lies on top.
    std::ranges::sort(open, {}, [](const auto& dialog) { return dialog->_dialogCanvas->SortingOrder(); });
    for (BasePopupDialogController* dialog : open) dialog->Hide();
    return [open] {
        for (BasePopupDialogController* dialog : open) {
            // It may have been destroyed in the meantime.
            if (dialog != nullptr) dialog->OpenDialog();
        }
    };
}

void BasePopupDialogController::OnDestroyed() {
    if (IsDialogShowing()) Hide(); // it no longer counts as open
}

bool BasePopupDialogController::IsDialogShowing() const {
    return _dialogCanvas != nullptr && _dialogCanvas->IsEnabled();
}

void BasePopupDialogController::OpenDialog() {
    if (IsDialogShowing()) return;
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->DisableMainMenuInput();
    PopupManager::Instance()->MarkPopupOpened();
    // This must come before the canvas is switched on, or the dialog could count itself among the
    // open ones and raise itself once more.
    ComeToFront();
    _dialogCanvas->SetEnabled(true);
    if (auto* maker = GetComponentInParent<BaseInstantiatedPopupDialogController>())
        maker->OnDialogInstantiated(this);
}

// Of dialogs of one order the one that was opened last lies on top, whichever was made first.
void BasePopupDialogController::ComeToFront() {
    // Takes off the raise of the last opening, so that it does not add up. With order 10 and open
    // dialogs raised by 0 and 1, this one is raised by 2 and gets order 12. Dialogs whose own
    // order differs are left out.
    const int own = _dialogCanvas->SortingOrder() - std::exchange(_raisedBy, 0);
    for (const BasePopupDialogController* other : World::FindAll<BasePopupDialogController>()) {
        if (other->IsDialogShowing() && other->_dialogCanvas->SortingOrder() - other->_raisedBy == own)
            _raisedBy = std::max(_raisedBy, other->_raisedBy + 1);
    }
    _dialogCanvas->SetSortingOrder(own + _raisedBy);
}

void BasePopupDialogController::CloseDialog() {
    if (!IsDialogShowing()) return;
    HideDialog();
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->EnableMainMenuInput();
}

void BasePopupDialogController::HideDialog() {
    if (!IsDialogShowing()) return;
    const Ref<BasePopupDialogController> self = this;
    // The action is copied, as it may replace or clear the stored one while it runs. It may also
    // hide or destroy this dialog, hence the second look before Hide, which would otherwise report
    // the closing twice.
    if (const Action action = _onHideDialog) action();
    if (self != nullptr && IsDialogShowing()) Hide();
}

void BasePopupDialogController::Hide() {
    PopupManager::Instance()->MarkPopupClosed(Name());
    _dialogCanvas->SetEnabled(false);
}

void BasePopupDialogController::DestroyDialog(bool enableMainMenuInput) {
    if (IsDialogShowing()) Hide();
    if (DialogMotion* motion = GetComponent<DialogMotion>()) {
        // The motion must see the closed canvas now, since the object will be gone before it could
        // follow in a later frame.
        motion->Follow();
        if (motion->IsClosing()) ScreenFader::Dissolve(); // it will not be there to fold away
    }
    MainMenuInputController* menu = MainMenuInputController::Instance();
    if (enableMainMenuInput && menu != nullptr) menu->EnableMainMenuInput();
    _onOpenDialog = nullptr;
    _onHideDialog = nullptr;
    Owner().Destroy();
}

void BasePopupDialogController::ShowCloseButtons(bool shown) {
    // Only the button behind the dialog is switched off, its object stays active. The close button
    // goes with its whole object.
    if (_backgroundCloseButton != nullptr) _backgroundCloseButton->SetEnabled(shown);
    if (_closeButton != nullptr) _closeButton->Owner().SetActive(shown);
}

void BasePopupDialogController::SetCloseButtonsInteractable(bool interactable) {
    if (_backgroundCloseButton != nullptr) _backgroundCloseButton->SetInteractable(interactable);
    if (_closeButton != nullptr) _closeButton->SetInteractable(interactable);
}

DESCRIBE(BasePopupDialogController) {
    Field<&Self::_dialogCanvas>();
    Field<&Self::_backgroundCloseButton>();
    Field<&Self::_closeButton>();
    Operation<&Self::OpenDialog>();
    Operation<&Self::CloseDialog>();
    Operation<&Self::HideDialog>();
}

}
