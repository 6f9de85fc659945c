#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Goals/LevelGoal.h"

namespace Match3 {

// The displays of a level's goals. A level that nobody looks at may do without.
class LevelGoalsUI : public Component {
    DESCRIBED(LevelGoalsUI, Component)
public:
    static LevelGoalsUI* Instance() { return _instance.Get(); }
    virtual void Init(const std::vector<LevelGoal>& goals, bool animateOn) = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<LevelGoalsUI> _instance;
};

}
