/*
 * Tells where a tutorial's targets are, whether they can be seen and pressed, and how a pointer is
 * turned towards them. A target is measured by its graphic if it has one, but shown or hidden by
 * its own object. A button adds the state of its control and a callback for one press.
 */
#include "app/Tutorials/TutorialTargets.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/Screen.h"

namespace Snorb {

// The sign works together with GetRotation: Left and Right both have 0 degrees and differ only in
// this factor.
int TutorialPointerDirectionHelper::GetScaleMultiplier(TutorialPointerDirection direction) {
    using enum TutorialPointerDirection;
    return direction == Right || direction == Up || direction == UpRight || direction == DownRight ? -1 : 1;
}

int TutorialPointerDirectionHelper::GetRotation(TutorialPointerDirection direction) {
    // Stands in the order of the enum, whose value is the index: UpLeft is 4 and so gives -70. A
    // change to the enum must be made here too.
    constexpr int Degrees[] = {0, 0, 95, 55, -70, 70, 20, -20};
    return Degrees[int(direction)];
}

SceneObject& TutorialHighlightTarget::Framed() const {
    return Graphic != nullptr ? Graphic->Owner() : Owner();
}

Rect TutorialHighlightTarget::OnScreen() const {
    return PointerEvents::ScreenRect(Framed());
}

bool TutorialHighlightTarget::IsOnScreen() const {
    return Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(OnScreen().Center());
}

bool TutorialHighlightTarget::IsShown() const {
    // Goes up to the root, since an inactive parent or a disabled canvas at any height hides the
    // target.
    for (const SceneObject* object = &Owner(); object != nullptr; object = object->Parent()) {
        const Canvas* canvas = object->GetComponent<Canvas>();
        if (!object->ActiveSelf() || (canvas != nullptr && !canvas->IsEnabled())) return false;
    }
    return true;
}

Engine::Button* TutorialButton::GetButton() const {
    return Button != nullptr ? Button.Get() : GetComponent<Engine::Button>();
}

// The button may sit on another object than this one, so its own activity is asked for besides
// IsShown.
bool TutorialButton::IsReady() const {
    return IsShown() && GetButton() != nullptr && GetButton()->Owner().IsActive() &&
           GetButton()->IsInteractable();
}

// Needs a button, which IsReady checks. What lies foremost at the middle must belong to the
// button's object, or something covers it.
bool TutorialButton::IsInReach() const {
    const SceneObject* foremost = UnderFinger::At(OnScreen().Center());
    return IsOnScreen() && foremost != nullptr && foremost->IsChildOf(GetButton()->Owner());
}

void TutorialButton::AddCallback(std::function<void()> callback) {
    // Subscribes only if no callback was waiting. A second call before the press replaces the
    // first callback and leaves the one subscription.
    if (!std::exchange(_callback, std::move(callback))) GetButton()->click.Add(this, &Self::OnCallback);
}

void TutorialButton::OnCallback() {
    GetButton()->click.Remove(this, &Self::OnCallback);
    // The callback is taken out before it runs, so it may itself call AddCallback for the next
    // press without losing that one.
    std::exchange(_callback, {})();
}

DESCRIBE(TutorialHighlightTarget) {
    Field<&Self::TutorialId>();
    Field<&Self::Graphic>();
}
DESCRIBE(TutorialButton) {
    Field<&Self::Button>();
    Field<&Self::PointerOffset>();
    Field<&Self::PointerDirection>();
    Field<&Self::ShouldUseMasking>();
    Field<&Self::ShouldUseShine>();
    Field<&Self::TutorialArguments>();
}

}
