/*
 * Shows an event's progress as a ring around its icon, with a picture for the step, badges for
 * waiting rewards and things that fly in. SetUpRing puts everything at the present state without
 * animation. Afterwards FlyItems and FillRing can be awaited to play what was gained, and each
 * ring that fills calls back into OnStepComplete, which updates picture and badges. Derived kinds
 * report the event's standing through UpdateRadialProgressTracker.
 */
#include "common/Events/Screens/RadialEventIcon.h"

#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/Screens/FlyingItems.h"
#include "common/Events/Screens/Showing.h"
#include "common/Flourishes/UIFlourish.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Common {

// ---- the ring

void RadialProgressTracker::Setup(int finalStepIndex, std::function<void(int)> onMeterFilledEvent) {
    _finalStepIndex = finalStepIndex;
    _onMeterFilledEvent = std::move(onMeterFilledEvent);
}

// The two limits let a ring be drawn with a gap. With limits 0.1 and 0.9, 1 of 4 gives 0.3. A goal
// of zero counts as full.
float RadialProgressTracker::CalcFillAmount(int currentProgress, int goalAmount) const {
    return Lerp(_minFillPercent, _maxFillPercent,
                goalAmount > 0 ? float(currentProgress) / float(goalAmount) : 1);
}

void RadialProgressTracker::SetProgressMeter(int step, int totalSteps, int currStepIndex, bool setImmediate) {
    const float fill = CalcFillAmount(step, totalSteps);
    if (setImmediate) {
        _radialFillImage->SetFillAmount(fill);
        // The index is set directly, so steps that are skipped this way do not reach the callback.
        _currStepIndex = currStepIndex;
    } else if (IsDone()) {
        _filling = StartRoutine(Fill(currStepIndex - _currStepIndex, fill));
    }
}

void RadialProgressTracker::SetExpired() {
    _radialFillImage->SetFillAmount(_minFillPercent);
}

// Runs one pass for each completed step and a last one to finalFill. Going from step 1 to step 3
// with a final fill of 0.4 fills the ring twice, then stops at 0.4. A step index that goes
// backwards gives just the last pass.
Routine RadialProgressTracker::Fill(int fullRings, float finalFill) {
    for (int left = std::max(fullRings, 0); left >= 0; left--) {
        const float start = _radialFillImage->FillAmount(), target = left > 0 ? _maxFillPercent : finalFill;
        co_await Tween(_fillTime, Easing::Linear,
                       [&](float t) { _radialFillImage->SetFillAmount(Lerp(start, target, t)); });
        // A last pass that ends at the maximum goes on below, as it completes a step too.
        if (target < _maxFillPercent) co_return;
        // With a final step of 4, completing it makes the index 5, so the ring is not emptied. The
        // callback still hears 5.
        if (++_currStepIndex <= _finalStepIndex) _radialFillImage->SetFillAmount(_minFillPercent);
        if (_onMeterFilledEvent) _onMeterFilledEvent(_currStepIndex);
    }
}

// ---- the icon

void RadialEventIcon::SetUpRing(IconLocation location, int currentStepIndex, int finalStepIndex) {
    if (_flyingItemSystem != nullptr) _flyingItemSystem->SetUp(location, nullptr);
    // The immediate update of the tracker makes no callback, so the picture has to be set here.
    SetIcon(currentStepIndex);
    if (_radialProgressTracker != nullptr) {
        _radialProgressTracker->Setup(finalStepIndex, [this](int index) { OnStepComplete(index); });
        UpdateRadialProgressTracker(true);
    }
    UpdateNotifiers();
}

Routine RadialEventIcon::FlyItems(int count, int multiplier, const Sprite* picture) {
    if (_flyingItemSystem == nullptr) co_return;
    const CollectionEventFlyingItemSystem::Flight flight{.activeLimit = _flyingItemActiveLimit,
                                                         .numSpawn = count,
                                                         .multiplier = multiplier,
                                                         .spawnSfx = _flyingItemSpawnSfx,
                                                         .onCollect = [this] { OnCollect(); }};
    picture != nullptr ? _flyingItemSystem->Run(picture, flight) : _flyingItemSystem->Run(_eventID, flight);
    // If the system was already busy, the new flight is ignored and this waits for the earlier
    // one. If nothing could start, it ends at once.
    co_await Until([this] { return !_flyingItemSystem->IsRunning(); });
}

Routine RadialEventIcon::FillRing() {
    if (_radialProgressTracker == nullptr) co_return;
    UpdateRadialProgressTracker(false);
    co_await Until([this] { return _radialProgressTracker->IsDone(); });
}

void RadialEventIcon::SetIcon(int index) {
    if (_setStepIconWithAnimation) return _animator->SetInteger(STEP_INDEX_ANIMATION_INT, index);
    // After the final step the index is one past the last picture: with four pictures, index 4
    // keeps picture 3.
    const int shown = std::min(index, int(_iconLibrary.size()) - 1);
    for (size_t i = 0; i < _iconLibrary.size(); i++) Show(_iconLibrary[i], int(i) == shown);
}

void RadialEventIcon::OnStepComplete(int index) {
    SetIcon(index);
    UpdateNotifiers();
    SoundManager::TryPlayIfSet(_eventStepCompleteSFX);
    if (_animator != nullptr) _animator->SetTrigger(STEP_COMPLETE_ANIMATION_TRIGGER);
}

void RadialEventIcon::OnCollect() {
    if (!_flyingItemCollectSfx.empty()) SoundManager::TryPlayRestart(_flyingItemCollectSfx);
    if (_flourishController != nullptr) _flourishController->Play(true, true);
    if (_animator != nullptr) _animator->SetTrigger(COLLECT_ANIMATION_TRIGGER);
}

int RadialEventIcon::RewardsWaiting() const {
    const BaseEventOrganizer* organizer = Organizer();
    if (organizer == nullptr) return 0;
    const EventState state = organizer->CurrentState();
    // While rewards are being presented or accepted, they no longer count as waiting.
    return state == EventState::PresentingRewards || state == EventState::AcceptingRewards
               ? 0
               : organizer->CountUnpaidSteps();
}

void RadialEventIcon::UpdateNotifiers() {
    const int count = RewardsWaiting();
    for (const EventIconNotifierInfo& badge : _notifierInfos) {
        Show(badge.NotifierParentObject,
             count > 0 && badge.IconLocation == Organizer()->BaseEventData().GetIconLocation());
        Write(badge.NotifierText, ToText(count));
    }
    Show(_readyTextObject, count > 0);
    // The timer gives way only on icons that have a ready text to take its place; on others it is
    // left as it is.
    if (_readyTextObject != nullptr) Show(_timerText, count == 0);
    // Takes back the text that ShowExpiredState put up; the ring is not refilled here.
    Show(_expiredTextObject, false);
    for (const ProgressBarEventSwappableVisual& visual : _swappableVisuals)
        Picture(visual.Image, count > 0 ? visual.ReadySprite : visual.InProgressSprite);
}

void RadialEventIcon::ShowExpiredState() {
    // Timer and ready text are hidden only if there is an expired text to replace them.
    if (_expiredTextObject != nullptr) {
        Show(_expiredTextObject, true);
        Show(_timerText, false);
        Show(_readyTextObject, false);
    }
    if (_radialProgressTracker != nullptr) _radialProgressTracker->SetExpired();
    for (const ProgressBarEventSwappableVisual& visual : _swappableVisuals)
        Picture(visual.Image, visual.ExpiredSprite);
}

// The step indices and the callback are not listed, since Setup and SetProgressMeter supply them
// at run time.
DESCRIBE(RadialProgressTracker) {
    Field<&Self::_radialFillImage>();
    Field<&Self::_minFillPercent>();
    Field<&Self::_maxFillPercent>();
    Field<&Self::_fillTime>();
}

DESCRIBE(ProgressBarEventSwappableVisual) {
    Field<&Self::Image>();
    Field<&Self::InProgressSprite>();
    Field<&Self::ReadySprite>();
    Field<&Self::ExpiredSprite>();
}

DESCRIBE(RadialEventIcon) {
    Field<&Self::_radialProgressTracker>();
    Field<&Self::_iconLibrary>();
    Field<&Self::_flyingItemSystem>();
    Field<&Self::_flyingItemSpawnSfx>();
    Field<&Self::_flyingItemCollectSfx>();
    Field<&Self::_flourishController>();
    Field<&Self::_animator>();
    Field<&Self::_setStepIconWithAnimation>();
    Field<&Self::_swappableVisuals>();
    Field<&Self::_readyTextObject>();
    Field<&Self::_expiredTextObject>();
}

}
