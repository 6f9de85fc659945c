#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Match3 {

class Tile;

// A powerup that the player brings into the level and aims at a tile: a hammer, a sweep, a shuffle. Content
// holds one template of each; the input makes a copy for each use, which works on the board and destroys
// itself.
class Consumable : public Component {
    DESCRIBED(Consumable, Component)
public:
    enum class ConsumableType { NONE, HAMMER, SWEEP_HORIZONTAL, SWEEP_VERTICAL, SHUFFLE };

    virtual void Use(Tile* target) = 0; // none for a shuffle
    static bool IsValidTarget(const Tile* tile);

    int NumKey() const { return _numKey; } // under which the player owns it
    ConsumableType GetConsumableType() const { return _consumableType; }
    bool IsComplete() const { return _isComplete; }

protected:
    // Takes one from the player, and tells analytics.
    void Spend() const;
    // Tells the tutorial, which goes on when the work is done.
    void ReportUse();
    void Complete();

    int _numKey = 0;
    ConsumableType _consumableType = ConsumableType::NONE;
    bool _isComplete = false;
};

}
