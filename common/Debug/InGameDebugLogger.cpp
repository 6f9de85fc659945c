/*
 * Adds numbered messages to a list on the screen and drops old ones, and switches the canvas of a
 * second dialog. Each message becomes a copy of the line template under the scroll view's content.
 * The number comes from a counter that all loggers share, so a new logger goes on counting where
 * the last one stopped.
 */
#include "common/Debug/InGameDebugLogger.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

void InGameDebugLogger::PostMessage(std::string_view message) {
    SceneObject& content = *_loggerScrollRect->Content();
    SceneObject* line = Instantiate(*_lineTemplate, {.parent = &content});
    line->GetComponentInChildren<Text>(true)->SetText(Format("({0}) {1}", (*_numerification)++, message));
    // One line goes for each that comes: the 31st message makes 31 lines, so the first is
    // destroyed.
    const auto lines = content.Children();
    if (lines.size() > MessageLimit) lines.front()->Destroy();
}

void VandroDebugPrintDialog::Show() {
    _canvas->SetEnabled(true);
}

void VandroDebugPrintDialog::Hide() {
    _canvas->SetEnabled(false);
}

void VandroDebugPrintDialog::Toggle() {
    _canvas->SetEnabled(!_canvas->IsEnabled());
}

void VandroDebugPrintDialog::Clear() {
    for (SceneObject* line : _contentTrans->Children()) line->Destroy();
}

DESCRIBE(InGameDebugLogger) {
    Field<&Self::_loggerScrollRect>();
    Field<&Self::_lineTemplate>();
}

DESCRIBE(VandroDebugPrintDialog) {
    Field<&Self::_canvas>();
    Field<&Self::_contentTrans>();
}

}
