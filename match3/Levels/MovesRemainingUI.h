#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Text;
}

namespace Match3 {

// Shows the moves that are left while a level runs.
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
    int _shown = -1;
};

}
