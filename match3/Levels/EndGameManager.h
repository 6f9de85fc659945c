#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

class Tile;

// The end of a level, from its last move to its dialogs. There is one only while that goes on.
class EndGameManager : public Component {
    DESCRIBED(EndGameManager, Component)
public:
    static EndGameManager* Instance() { return _instance.Get(); }

    bool DoSkip = false;        // the player wants to see no more of it
    bool ForceWin = false;      // it counts as won, whatever the goals say
    std::string ProgressionKey; // the level's statistic that a win sets to 1
    // Called when all is over and the player goes back to the menu.
    void SetCompleteCallback(std::function<void()> callback) { _callback = std::move(callback); }
    virtual void OnTileExploded(Tile& tile) = 0;
    virtual bool ShouldCountEventProgress() const = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

    std::function<void()> _callback;

private:
    static inline InstanceSlot<EndGameManager> _instance;
};

}
