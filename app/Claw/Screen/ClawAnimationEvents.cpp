/*
 * Passes the events of a claw animation on to the machine it belongs to. OtherClaw picks the
 * season or last chance machine from two content flags, and its null stands for the area claw,
 * which each handler then calls instead. The handlers also share the animator's speed: Hurry
 * raises it during a pull, and OnClawRaised puts it back.
 */
#include "app/Claw/Screen/ClawAnimationEvents.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Claw/PrizeService.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonClawMachineService.h"

namespace Snorb {

constexpr float HurriedSpeed = 4;

PrizeClawMachine* ClawAnimationEvents::OtherClaw() const {
    // The season flag wins if both are set.
    if (_useSeasonService) return _seasonClaw;
    return _useLastChanceService ? _lastChanceClaw : nullptr;
}

void ClawAnimationEvents::OnPrizePicked() {
    Log::Info("Animation event: Prize picked");
    if (_useSeasonService) {
        Log::Info(Format("Season prize picked: Pool contains VIP prize: {0} | Pool contains LB prize: {1}",
                         _prizes->IsCurrentSeasonVipPrizeOwned(),
                         _prizes->IsCurrentSeasonLeaderboardPrizeOwned()));
    }
    OtherClaw() != nullptr ? OtherClaw()->PickPrize() : _areaClaw->PickPrize();
}

void ClawAnimationEvents::OnClawRaised() {
    Log::Info("Animation event: Claw raised");
    // The animator would otherwise keep the speed that Hurry gave it, and the next pull would be
    // quick from its start.
    _animator->SetSpeed(1);
    OtherClaw() != nullptr ? OtherClaw()->ClawRaised() : _areaClaw->ClawRaised();
}

void ClawAnimationEvents::OnClawMachineActivated() {
    OtherClaw() != nullptr ? OtherClaw()->MagnetActivatedAnimationComplete()
                           : _areaClaw->MagnetActivatedAnimationComplete();
}

void ClawAnimationEvents::PlaySound(const std::string& id) {
    // Animations can run on under a root canvas that is switched off; their sounds are left out
    // then.
    if (GetComponentInParent<Canvas>()->RootCanvas().IsEnabled()) SoundManager::TryPlay(id);
}

void ClawAnimationEvents::Hurry() {
    _animator->SetSpeed(HurriedSpeed);
}

DESCRIBE(ClawAnimationEvents) {
    Inject(&Self::_areaClaw, &Self::_seasonClaw, &Self::_lastChanceClaw, &Self::_prizes);
    Field<&Self::_useSeasonService>("useSeasonService");
    Field<&Self::_useLastChanceService>("useLastChanceService");
    Field<&Self::_animator>("animator");
    Operation<&Self::OnPrizePicked>();
    Operation<&Self::OnClawRaised>();
    Operation<&Self::OnClawMachineActivated>();
    Operation<&Self::PlaySound>();
    Operation<&Self::Hurry>();
}

}
