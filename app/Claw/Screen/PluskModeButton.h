#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

class PluskModeService;

// How near the blue stars are to the next pull. It is only there after the last level.
class PluskModeButton : public Component {
    DESCRIBED(PluskModeButton, Component)
public:
    void SetProgress(int current, int total);

protected:
    void OnStarted() override;

private:
    void Refresh();

    Ref<SceneObject> _badge, _progressFillComplete, _claimButton;
    Ref<Text> _badgeNumberText, _progressText;
    Ref<Image> _progressFill;
    PluskModeService* _pluskModeService = nullptr;
};

}
