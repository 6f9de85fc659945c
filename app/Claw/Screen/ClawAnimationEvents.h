#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
}

namespace Snorb {

class ClawMachineService;
class LastChanceClawMachineService;
class PrizeClawMachine;
class PrizeService;
class SeasonClawMachineService;

// The parameters of the animator of Claw/Machine.
struct ClawParameter {
    static constexpr std::string_view ReadyClaw = "ReadyClaw", Claim = "Claim", AreaComplete = "AreaComplete",
                                      WaitForNewAreaInput = "WaitForNewAreaInput",
                                      NewAreaEntry = "NewAreaEntry", MagnetActivated = "MagnetActivated";
    static constexpr std::string_view MagnetizedPullSuccess = "MagnetSuccess",
                                      MagnetActive = "MagnetActive"; // flags, to be set before Claim
};

// Lets the animation of Claw/Machine step the service of one of the three machines: the area claw's, unless content
// chooses another.
class ClawAnimationEvents : public Component {
    DESCRIBED(ClawAnimationEvents, Component)
public:
    void OnPrizePicked();
    void OnClawRaised();
    void OnClawMachineActivated();
    void PlaySound(const std::string& id);
    // The rest of this pull goes by quickly.
    void Hurry();

private:
    PrizeClawMachine* OtherClaw() const;

    bool _useSeasonService = false, _useLastChanceService = false;
    Ref<Animator> _animator;
    ClawMachineService* _areaClaw = nullptr;
    SeasonClawMachineService* _seasonClaw = nullptr;
    LastChanceClawMachineService* _lastChanceClaw = nullptr;
    PrizeService* _prizes = nullptr;
};

}
