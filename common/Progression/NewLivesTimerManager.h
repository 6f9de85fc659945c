#pragma once
#include "common/Singletons/LastingSlot.h"
#include "engine/Core/Event.h"
#include "engine/Time/TimeSpan.h"

namespace Common {

// What the lives counter shows. It keeps a copy and redraws when that differs.
struct LivesTimerState {
    int NumLives = 0;
    int MaxLives = 0;
    bool InfiniteLivesRunning = false;
    bool Flourish = false; // lives have just arrived: the counter celebrates

    bool LivesRegenRunning() const { return NumLives < MaxLives; }
    bool operator==(const LivesTimerState&) const = default;
};

// Watches every frame whether the next life is due or infinite lives have ended. It looks at the store only
// then and when somebody who changed lives calls UpdateState.
class NewLivesTimerManager : public Component {
    DESCRIBED(NewLivesTimerManager, Component)
public:
    static NewLivesTimerManager* Instance() { return _instance.Get(); }

    const LivesTimerState& LivesState() const { return _livesState; }
    void UpdateState() { Refresh(false); }
    void UpdateState_Flourish() { Refresh(true); }

    TimeSpan GetLivesRegenTimeRemaining() const;
    TimeSpan GetInfiniteLivesTimeRemaining() const;

    // Raised whenever a life was due. Listeners are removed by naming them again, or go with their owner.
    Event<>& OnLivesRegen() { return _onLivesRegen; }

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void Refresh(bool flourish);
    void UpdateNumLives();

    static inline LastingSlot<NewLivesTimerManager> _instance{"Boot/Progress"};
    LivesTimerState _livesState;
    Event<> _onLivesRegen;
};

}
