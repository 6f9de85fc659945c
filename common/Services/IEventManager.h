#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "common/Services/OptionalService.h"
#include "engine/Localisation/LocalisedText.h"

namespace Engine {
struct Sprite;
}

namespace Common {

// What the running level has brought for one event so far. Who leaves the level loses it.
struct LevelEventProgress {
    const Sprite* icon = nullptr;
    LocalisedText goalName; // with a place for the number: "{0} acorns"
    int collected = 0;
    int completedStep = 0;       // the goal of the event's step that this would complete; 0: of none
    EventRewardParameter reward; // of that step
};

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
    // Of all running collection events that the level counts for.
    virtual std::vector<LevelEventProgress> GetLevelProgress() { return {}; }
};

}
