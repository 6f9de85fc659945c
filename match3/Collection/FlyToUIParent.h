#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

// Holds everything that flies to the goals' displays. A level is not judged while something is still under
// way.
class FlyToUIParent : public Component {
    DESCRIBED(FlyToUIParent, Component)
public:
    static FlyToUIParent* Instance() { return _instance.Get(); }

    bool HasChildren() const { return Owner().ChildCount() > _numPermanentChildren || HasMagicHatGems(); }
    bool HasMagicHatGems() const { return GetNumMagicHatGems() > 0; }
    int GetNumMagicHatGems() const {
        return _magicHatFlyToUIParent != nullptr ? _magicHatFlyToUIParent->ChildCount() : 0;
    }
    SceneObject* GetMagicHatFlyToUIParent() const { return _magicHatFlyToUIParent; }

protected:
    void OnCreated() override {
        _instance.Replace(*this);
        _numPermanentChildren = Owner().ChildCount();
    }

private:
    static inline InstanceSlot<FlyToUIParent> _instance;
    Ref<SceneObject> _magicHatFlyToUIParent; // for what a magic hat conjures up
    int _numPermanentChildren = 0;
};

}
