#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// One step of the streak, with what it earns. The game's own one moves the markers with an animation.
class WinStreakAlternateStepUI : public Component {
    DESCRIBED(WinStreakAlternateStepUI, Component)
public:
    void DisplayContents(bool display);
    // Brings the markers here at once. Either may be none.
    void MarkAsCurrent(SceneObject* markerBackground, SceneObject* markerForeground);
    virtual void MarkAsCurrent_InGame(SceneObject* markerBackground, SceneObject* markerForeground) {
        MarkAsCurrent(markerBackground, markerForeground);
    }
    virtual void MarkAsCurrent_MainMenu(SceneObject* markerBackground, SceneObject* markerForeground) {
        MarkAsCurrent(markerBackground, markerForeground);
    }

protected:
    Ref<SceneObject> MarkerBackgroundParent, MarkerForegroundParent, Contents;
};

}
