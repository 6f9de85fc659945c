#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Text;
}

namespace Common {
class BasePopupDialogController;
}

namespace Snorb {

// The plain first screen: the way into the player's next level. It changes nothing by itself but the life
// that the level costs.
class StartScreen : public Component {
    DESCRIBED(StartScreen, Component)
protected:
    void OnStarted() override;

private:
    void StartNextLevel();

    Ref<Text> _level;
    Ref<Button> _play;
    Ref<BasePopupDialogController> _outOfLives;
};

}
