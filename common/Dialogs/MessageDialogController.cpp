#include "common/Dialogs/MessageDialogController.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Button.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"

namespace Common {

namespace {

void SetLabel(Text* text, const MessageDialogController::Label& label) {
    if (text != nullptr && label) text->SetText(*label);
}

}

void MessageDialogController::OnCreated() {
    _dialogCanvas->SetEnabled(false);
    if (_closeButton) _closeButton->click.Add(this, &MessageDialogController::CloseDialog);
}

void MessageDialogController::Initialize(const std::string& message, const Label& headerLabel, const Label& confirmLabel,
                                         std::function<void()> confirmAction, const Label& closeLabel) {
    _message->SetText(message);
    SetLabel(_headerLabel, headerLabel);
    SetLabel(_confirmLabel, confirmLabel);
    SetLabel(_closeLabel, closeLabel);
    if (_header) _header->SetActive(headerLabel || _showHeaderByDefault);
    if (_confirmButton) {
        _confirmButton->Owner().SetActive(confirmAction || _showConfirmByDefault);
        if (confirmAction) _confirmButton->click.Add(*this, std::move(confirmAction));
    }
    if (_closeButton) _closeButton->Owner().SetActive(closeLabel || _showCancelByDefault);
}

bool MessageDialogController::IsDialogShowing() const { return _dialogCanvas->IsEnabled(); }
void MessageDialogController::OpenDialog() { _dialogCanvas->SetEnabled(true); }
void MessageDialogController::HideDialog() { _dialogCanvas->SetEnabled(false); }
void MessageDialogController::DestroyDialog(bool) { Owner().Destroy(); }

DESCRIBE(MessageDialogController) {
    Field("_dialogCanvas", &Self::_dialogCanvas);
    Field("_header", &Self::_header);
    Field("_headerLabel", &Self::_headerLabel);
    Field("_message", &Self::_message);
    Field("_confirmLabel", &Self::_confirmLabel);
    Field("_closeLabel", &Self::_closeLabel);
    Field("_confirmButton", &Self::_confirmButton);
    Field("_closeButton", &Self::_closeButton);
    Field("_showHeaderByDefault", &Self::_showHeaderByDefault);
    Field("_showConfirmByDefault", &Self::_showConfirmByDefault);
    Field("_showCancelByDefault", &Self::_showCancelByDefault);
}

}
