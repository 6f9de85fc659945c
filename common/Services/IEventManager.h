#pragma once
#include "common/Services/OptionalService.h"

namespace Engine {
struct Sprite;
}

namespace Common {

// The running live events, as far as the kit asks something of them.
class IEventManager : public OptionalService<IEventManager> {
public:
    // Lives that running events add to the player's maximum.
    virtual int GetExtraMaxLives() = 0;
    // Whether the events' win-streak multiplier applies to the current level.
    virtual bool WinStreakMultiplierActive() = 0;
    // What the first running collection event that is played in levels has the player collect; none without
    // one.
    virtual const Sprite* GetInGameCollectionEventGoalIcon(bool requireSprite) = 0;
};

}
