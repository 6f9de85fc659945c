#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Camera;
}

namespace Match3 {

class AnimatedCharacterUI;

// Brings the character of the level's settings onto the screen, where there is one.
class CharacterUIController : public Component {
    DESCRIBED(CharacterUIController, Component)
public:
    static CharacterUIController* Instance() { return _instance.Get(); }
    AnimatedCharacterUI* GetAnimatedCharacterUI() const;
    static AnimatedCharacterUI* Character(); // of the running level; none where nobody watches

protected:
    void OnCreated() override;

private:
    static inline InstanceSlot<CharacterUIController> _instance;
    Ref<AnimatedCharacterUI> _animatedCharacterUI;
    Ref<Camera> _characterCamera; // on only while there is somebody to see
};

}
