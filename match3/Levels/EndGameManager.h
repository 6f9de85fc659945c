#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

class Tile;

// The end of a level, from its last move to its dialogs. There is one only while that goes on.
class EndGameManager : public Component {
    DESCRIBED(EndGameManager, Component)
public:
    static EndGameManager* Instance() { return _instance.Get(); }

    bool DoSkip = false; // the player wants to see no more of it
    virtual void OnTileExploded(Tile& tile) = 0;
    virtual bool ShouldCountEventProgress() const = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<EndGameManager> _instance;
};

}
