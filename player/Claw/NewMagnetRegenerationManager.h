#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Event.h"
#include "engine/Time/TimeSpan.h"

namespace Snorb {

// The magnets as the manager last saw them.
struct MagnetsTimerState {
    int NumMagnets = 0, MaxMagnets = 0;
    bool Flourish = false; // a counter may celebrate them

    bool MagnetsRegenRunning() const { return NumMagnets < MaxMagnets; }
    bool operator==(const MagnetsTimerState&) const = default;
};

// Watches every frame whether the next magnet is due. It stands beside the progression handler, which keeps the magnets.
class NewMagnetRegenerationManager : public Component {
    DESCRIBED(NewMagnetRegenerationManager, Component)
public:
    static NewMagnetRegenerationManager* Instance() { return _instance.Get(); }

    const MagnetsTimerState& MagnetsState() const { return _magnetsState; }
    void UpdateNumMagnets();
    void UpdateState() { Refresh(false); }
    void UpdateState_Flourish() { Refresh(true); }
    TimeSpan GetMagnetsRegenTimeRemaining() const;
    void RegenerateMagnet();

    // Raised whenever a magnet was due.
    Event<>& OnMagnetsRegen() { return _onMagnetsRegen; }

protected:
    void OnCreated() override;
    void OnStarted() override { UpdateNumMagnets(); }
    void OnFrame() override;

private:
    void Refresh(bool flourish);

    static inline InstanceSlot<NewMagnetRegenerationManager> _instance;
    MagnetsTimerState _magnetsState;
    Event<> _onMagnetsRegen;
};

}
