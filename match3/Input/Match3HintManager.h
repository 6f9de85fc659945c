#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

// Shows a player who waits what he could do. The automatcher lets it go on while nothing else happens.
class Match3HintManager : public Component {
    DESCRIBED(Match3HintManager, Component)
public:
    static Match3HintManager* Instance() { return _instance.Get(); }
    virtual void RunHints() = 0;
    virtual void Reset() = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<Match3HintManager> _instance;
};

}
