/*
 * Runs the debug components from the engine's callbacks and describes their fields and operations
 * to it.
 */
#include "common/Debug/DebugComponents.h"

#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Text.h"

namespace Common {

void DebugRunnable::OnFrame() {
    // The flag is cleared before the action runs, so a request made within Run holds for the next
    // frame.
    if (std::exchange(_run, false)) Run();
}

void DebugText::OnCreated() {
    _instance.Replace(*this);
    Hide();
}

void DebugText::OnFrame() {
    // The time runs down only while the text is active.
    if (!_text->IsActiveAndEnabled()) return;
    _showTimeRemaining -= float(Clock::StepSeconds());
    if (_showTimeRemaining <= 0) Hide();
}

void DebugText::Hide() {
    _text->Owner().SetActive(false);
}

void DebugButton::OnFrame() {
    if (_button != nullptr) _button->SetActive(IsVisible());
}

void DebugButtonsManager::OnCreated() {
    // Only the instance that gets the slot is kept across scenes.
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

DESCRIBE(DebugRunnable) {
    Field<&Self::_run>();
    Operation<&Self::RequestRun>();
}

DESCRIBE(DebugText) {
    Field<&Self::_text>();
}

DESCRIBE(DebugButton) {
    Field<&Self::_button>();
}

DESCRIBE(DebugButtonsManager) {
    Field<&Self::ShowButtons>();
}

}
