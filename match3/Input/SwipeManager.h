#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Input/Match3Swiping.h"

namespace Match3 {

// Holds the way in which swipes are told. The ways stand as components on its object or below.
class SwipeManager : public Component {
    DESCRIBED(SwipeManager, Component)
public:
    static SwipeManager* Instance() { return _instance.Get(); }

    Match3Swiping* GetSwipeMode() const { return CurrentSwipeMode; }
    template <class T>
    void SetSwipeMode() {
        SetSwipeMode(GetComponentInChildren<T>(true), T::StaticType.Name());
    }

    void StartSwiping();
    Directions CheckForSwipe();
    void StopSwiping();

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    void SetSwipeMode(Match3Swiping* mode, std::string_view name);
    Match3Swiping* Mode() const; // a missing one is logged

    static inline InstanceSlot<SwipeManager> _instance;
    Ref<Match3Swiping> CurrentSwipeMode;
};

}
