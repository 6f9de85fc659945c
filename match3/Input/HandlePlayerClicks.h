#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

class Consumable;
class Tile;

// What the player may do with the board, and when. The level tells it to pause and go on.
class HandlePlayerClicks : public Component {
    DESCRIBED(HandlePlayerClicks, Component)
public:
    static HandlePlayerClicks* Instance() { return _instance.Get(); }

    virtual void OnShuffle() = 0;
    virtual void OnEndGame() = 0;
    virtual void OnResumeGame() = 0;
    virtual void OnPauseGame() = 0;
    virtual void OnMasterUnpauseGame() = 0;
    virtual void OnMasterPauseGame() = 0;
    virtual bool IsAtRest() = 0;
    virtual bool IsPaused() = 0;
    virtual void OnConsumableClicked(Consumable& consumable) = 0;
    virtual void UseConsumable(Tile* tile) = 0;
    virtual void HandleInput() = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<HandlePlayerClicks> _instance;
};

}
