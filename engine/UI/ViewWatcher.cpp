/*
 * Asks the object's graphic on each late frame whether it is in view, and reports only a changed
 * answer.
 */
#include "engine/UI/ViewWatcher.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Graphic.h"

namespace Engine {

void ViewWatcher::OnLateFrame() {
    const Graphic* graphic = GetComponent<Graphic>();
    const bool isInView = graphic != nullptr && graphic->IsInView();
    // Stored before the listeners run, so IsInView already agrees with what they hear.
    if (std::exchange(_isInView, isInView) != isInView) _changed(isInView);
}

DESCRIBE(ViewWatcher) {
    Field<&Self::_changed>("viewChanged");
}

}
