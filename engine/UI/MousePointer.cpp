/*
 * Remembers where the mouse points and which widget there invites a press. PointAt is the one
 * place that writes both values; the other methods only read them, so their answers are as old as
 * its last call.
 */
#include "engine/UI/MousePointer.h"

#include "engine/Core/AppStatic.h"
#include "engine/Scene/SceneObject.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/Selectable.h"
#include "engine/View/Screen.h"

namespace Engine {

namespace {

AppStatic<Ref<Selectable>> pointedAt;
AppStatic<std::optional<Vector2>> pointedTo;

// Such as the dark behind a dialog: it takes a tap, but does not ask for one.
bool FillsScreen(const SceneObject& object) {
    if (object.GetRect() == nullptr) return false;
    const Vector2 size = object.GetRect()->Size();
    // Both sides must reach the screen's size; a bar that is merely as wide still invites a press.
    return size.x >= Screen::Size().x && size.y >= Screen::Size().y;
}

}

bool MousePointer::PointAt(std::optional<Vector2> place) {
    *pointedTo = place;
    // Without a place there is no hit, which also clears the remembered widget.
    const SceneObject* hit = place ? UnderFinger::At(*place) : nullptr;
    Selectable* widget = hit != nullptr ? hit->GetComponentInParent<Selectable>() : nullptr;
    // Whatever fails one of these tests is remembered as no widget at all, so IsOver and IsWithin
    // agree with the answer given here.
    const bool invites = widget != nullptr && widget->IsActiveAndEnabled() && widget->IsInteractable() &&
                         !FillsScreen(widget->Owner());
    *pointedAt = invites ? widget : nullptr;
    return invites;
}

std::optional<Vector2> MousePointer::Place() {
    return *pointedTo;
}

bool MousePointer::IsOver(const Selectable& widget) {
    return pointedAt->Get() == &widget;
}

bool MousePointer::IsWithin(const SceneObject& object) {
    return *pointedAt != nullptr && (*pointedAt)->Owner().IsChildOf(object);
}

}
