/*
 * Fills a message dialog with texts and decides which of its parts are seen. Only the message text
 * is required of the template: the other parts may be missing and are then skipped.
 */
#include "common/Dialogs/MessageDialogController.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

// An empty text is still a label: it replaces the template's text, and a header given that way is
// shown. Only a label left out changes nothing.
static void SetLabel(Text* text, const MessageDialogController::Label& label) {
    if (text != nullptr && label) text->SetText(*label);
}

void MessageDialogController::Initialize(const std::string& message, const Label& headerLabel,
                                         const Label& confirmLabel, std::function<void()> confirmAction,
                                         const Label& closeLabel) {
    _message->SetText(message);
    SetLabel(_headerLabel, headerLabel);
    SetLabel(_confirmLabel, confirmLabel);
    SetLabel(_closeLabel, closeLabel);
    if (_header != nullptr) _header->SetActive(headerLabel || _showHeaderByDefault);
    if (_confirmButton != nullptr) {
        // The action is tested before it is moved into the click event, because it can't be relied
        // on afterwards. A confirm label alone does not bring up the button.
        _confirmButton->Owner().SetActive(confirmAction || _showConfirmByDefault);
        if (confirmAction) _confirmButton->click.Add(*this, std::move(confirmAction));
    }
    if (_closeButton != nullptr) _closeButton->Owner().SetActive(closeLabel || _showCancelByDefault);
}

DESCRIBE(MessageDialogController) {
    Field<&Self::_header>();
    Field<&Self::_headerLabel>();
    Field<&Self::_message>();
    Field<&Self::_confirmLabel>();
    Field<&Self::_closeLabel>();
    Field<&Self::_confirmButton>();
    Field<&Self::_showHeaderByDefault>();
    Field<&Self::_showConfirmByDefault>();
    Field<&Self::_showCancelByDefault>();
}

}
