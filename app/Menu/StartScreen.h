#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Text;
}

namespace Snorb {

// The plain first screen: what the player owns, and the way into his next level. It changes nothing by itself
// but the life that the level costs.
class StartScreen : public Component {
    DESCRIBED(StartScreen, Component)
protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void StartNextLevel();

    Ref<Text> _coins, _lives, _level;
    Ref<Button> _play;
};

}
