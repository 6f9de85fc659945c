/*
 * Checks every frame whether the keyboard reaches above the watched rectangle's first corner, and
 * lifts the movable one if so. The lift stays until the keyboard hides, even once the corner is
 * clear. In the main menu, notifiers swap the watched rectangle through the shared instance.
 */
#include "common/ScreenFit/MoveUIForKeyboard.h"

#include "engine/Core/Describe.h"
#include "engine/Input/ScreenKeyboard.h"
#include "engine/UI/PointerEvents.h"
#include "engine/View/Screen.h"

namespace Common {

void MoveUIForKeyboard::OnCreated() {
    _rectToMoveDefaultPosition = _rectToMove->GetRect()->AnchoredPosition();
}

void MoveUIForKeyboard::OnFrame() {
    UIRect& moved = *_rectToMove->GetRect();
    if (!ScreenKeyboard::IsVisible()) {
        // Puts it back once per lift, so the position is not overwritten on every frame without a
        // keyboard.
        if (std::exchange(_isShifted, false)) moved.SetAnchoredPosition(_rectToMoveDefaultPosition);
        return;
    }
    if (_rectToCheck == nullptr) return;
    const Vector2 corner = PointerEvents::ToScreen(*_rectToCheck, _rectToCheck->GetRect()->WorldCorners()[0]);
    if (corner.y >= ScreenKeyboard::Height()) return;
    _isShifted = true;
    // Turns screen pixels into the rectangle's units: a keyboard of 900 on a 2400 screen lifts a
    // 2000 high rectangle to 750.
    moved.SetAnchoredPosition(
        {moved.AnchoredPosition().x, ScreenKeyboard::Height() * moved.Size().y / Screen::Size().y});
}

void MoveMainMenuForKeyboard::OnCreated() {
    _instance.Take(*this);
    // Records the resting position that hiding the keyboard returns to.
    MoveUIForKeyboard::OnCreated();
}

void MoveMainMenuForKeyboardNotifier::NotifySelected() {
    if (auto* menu = MoveMainMenuForKeyboard::Instance()) menu->SetIntersectingRect(&Owner());
}

DESCRIBE(MoveUIForKeyboard) {
    Field<&Self::_rectToMove>();
    Field<&Self::_rectToCheck>();
}
DESCRIBE(MoveMainMenuForKeyboard) {}
DESCRIBE(MoveMainMenuForKeyboardNotifier) {
    Operation<&Self::NotifySelected>();
}

}
