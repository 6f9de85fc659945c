#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
}

namespace Common {

// Shows that the streak multiplies what the running collection event counts, and what that is.
class WinStreakMultiplierUI : public Component {
    DESCRIBED(WinStreakMultiplierUI, Component)
public:
    void ShowGlow() { SetGlow(true); }
    void HideGlow() { SetGlow(false); }
    void SetupGlow();
    // False while it is not known: events may begin later.
    bool SetupGoalIcon();

protected:
    void OnStarted() override;

private:
    void SetGlow(bool shown);
    Routine PollForGoalIconChanges();

    Ref<Image> _goalImage;
    Ref<SceneObject> _activeGlow;
    bool _alwaysShowGlow = false;
};

// Shows the icon of the running collection event that is played in levels, or hides the image. False where
// there is none.
bool ShowEventGoal(Image& image);

}
