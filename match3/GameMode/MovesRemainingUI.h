#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Animator;
class Text;
}

namespace Match3 {

// Shows how many moves are left, once the level is loaded. Bonus powerups start from here.
class MovesRemainingUI : public Component {
    DESCRIBED(MovesRemainingUI, Component)
public:
    static MovesRemainingUI* Instance() { return _instance.Get(); }
    Vector3 GetPosition() const;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    static inline InstanceSlot<MovesRemainingUI> _instance;
    Ref<Text> _text;
    Ref<Animator> _animator; // beats while few are left for the goals, and with each that goes
    int _shown = -1;
};

}
