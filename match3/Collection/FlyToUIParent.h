#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

class FlyToGoalUI;

// Holds everything that flies to the goals, beside whatever content puts here for good. A level is not judged
// before the last flyer has landed.
class FlyToUIParent : public Component {
    DESCRIBED(FlyToUIParent, Component)
public:
    static FlyToUIParent* Instance() { return _instance.Get(); }

    UIRect* GetUIRect() const { return Owner().GetRect(); }
    bool HasChildren() const { return !GetFlyers().empty(); } // that fly
    // Who can't wait lets each of them Arrive.
    std::vector<FlyToGoalUI*> GetFlyers() const;
    // Purple pieces have a place of their own while a magic hat is in the level.
    SceneObject* GetMagicHatFlyToUIParent() const { return _magicHatFlyToUIParent; }
    bool HasMagicHatGems() const { return GetNumMagicHatGems() > 0; }
    int GetNumMagicHatGems() const;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<FlyToUIParent> _instance;
    Ref<SceneObject> _magicHatFlyToUIParent;
};

}
