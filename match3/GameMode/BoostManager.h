#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Event.h"

namespace Match3 {

// Places the boosts that the player took into the level, and spends them. There is one in each level.
class BoostManager : public Component {
    DESCRIBED(BoostManager, Component)
public:
    static BoostManager* Instance() { return _instance.Get(); }

    // Keys as the level's statistics have them, "NUM_BOOST1", in the order in which they are placed.
    virtual void StartBoosts(std::vector<std::string> allBoosts) = 0;
    // After each move: boosts that had no place may have one now.
    virtual void DoDelayedBoosts() = 0;
    virtual void UseBoost(int boostNum, int numToUse) = 0;
    // The level begins anew: what still waits for a place is lost.
    virtual void Reset();
    // Called once, when the boosts of this start are placed.
    void OnCompleteSpawnAddListener(std::function<void()> callback) {
        _onSpawnComplete.Add(std::move(callback));
    }

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }
    virtual void OnCompleteSpawn();

    std::vector<std::string> _allBoosts; // yet to be placed

private:
    static inline InstanceSlot<BoostManager> _instance;
    Event<> _onSpawnComplete;
};

}
