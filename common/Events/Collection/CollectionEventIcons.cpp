/*
 * Shows a collection event's progress in the menu, as a bar or as a ring, and animates what a won
 * level added. The bar remembers the step and the number it displays, and its update routine runs
 * these towards the organizer's values: first the items fly in, then the meter fills, then the
 * next step's reward takes its place, until the organizer's state is reached. The ring shows the
 * current step alone and leaves the flight and the filling to its base class. The routines suspend
 * for many frames, so organizer and icons may vanish meanwhile and are looked up or checked again.
 */
#include "common/Events/Collection/CollectionEventIcons.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/FlyingItems.h"
#include "common/Events/Screens/Showing.h"
#include "common/Flourishes/UIFlourish.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Common {

// ---- the bar

CollectionEventOrganizer* EventProgressBar::Collection() const {
    // Null when there is no organizer or it leads another kind of event. It is asked for anew at
    // each use, so no pointer has to outlive a co_await.
    return As<CollectionEventOrganizer>(Organizer());
}

void EventProgressBar::SetUpIconInternal() {
    const CollectionEventOrganizer* event = Collection();
    if (event == nullptr) return;
    // Step and progress are stored as the starting point from which RunUpdateProgress animates
    // later.
    _currentStepIndex = event->GetCurrentEventStepIndex();
    _currentlyDisplayedProgress = event->StepProgress(_currentStepIndex);
    _eventStepProgress.Show(_currentlyDisplayedProgress, event->Step(_currentStepIndex).StepGoal);
    Picture(_currentCollectionGoalImage, EventGoalIconDictionaryDataAsset::PictureOf(*event));
    _currentRewardIcon = ShowReward(_currentStepIndex, _rewardIconParent);
    ShowReward(event->GetFinalEventStepIndex(), _grandPrizeRewardIconParent);
    if (event->IsFinalStepCompleted()) ShowCompletedState();
}

// Clears the slot before filling it, so a second call replaces the icon instead of adding one.
// Callers must have made sure that Collection() is not null; a null slot is allowed and gives
// null.
BaseEventRewardIcon* EventProgressBar::ShowReward(int stepIndex, SceneObject* slot) const {
    if (slot == nullptr) return nullptr;
    slot->DestroyChildren();
    return Collection()->Step(stepIndex).ShowIn(*slot);
}

void EventProgressBar::OnCollect() {
    if (!_flyingItemCollectSfx.empty()) SoundManager::TryPlaySingle(_flyingItemCollectSfx);
    if (_goalFlourishController != nullptr) _goalFlourishController->Play(false, true);
}

// Each round handles one step. If the bar shows 3 of 10 on step 1 and the event has moved on to 4
// of 20 on step 2, it fills to 10, turns to step 2, fills from 0 to 4 and stops there, because 4
// is below the goal.
Routine EventProgressBar::RunUpdateProgress(std::string, LevelProgress lastProgressData) {
    if (lastProgressData) co_await FlyLevelIn(*lastProgressData);
    while (Collection() != nullptr && _currentStepIndex <= Collection()->GetCurrentEventStepIndex()) {
        const int target = Collection()->StepProgress(_currentStepIndex),
                  goal = Collection()->Step(_currentStepIndex).StepGoal;
        // Read before FillTo suspends, like the target and the goal: the organizer may be gone
        // afterwards, and the rest of the round doesn't need it.
        const bool isFinal = _currentStepIndex == Collection()->GetFinalEventStepIndex();
        if (target != _currentlyDisplayedProgress) co_await FillTo(target, goal);
        if (target < goal) co_return;
        SoundManager::TryPlayIfSet(_eventStepCompleteSFX);
        if (isFinal) co_return ShowCompletedState();
        co_await TurnToNextStep();
    }
}

// Shows the level's items flying to the goal image and returns when the flight is over. It is left
// out when there is no template, no event or nothing collected.
Routine EventProgressBar::FlyLevelIn(EventLastGameProgressData level) {
    const CollectionEventOrganizer* event = Collection();
    if (_flyingItemSystemTemplate == nullptr || event == nullptr || event->CountWithModifier(level) < 1)
        co_return;
    const EventDialogFactory* factory = EventDialogFactory::Instance();
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->DisableMainMenuInput();

    const Ref<FullScreenCollectionEventFlyingItemSystem> system =
        Instantiate(*_flyingItemSystemTemplate, factory != nullptr ? factory->RewardsUIParent() : nullptr);
    system->Setup(Owner(), Owner().Parent(), &_currentCollectionGoalImage->Owner());
    // Count and multiplier are passed separately: 6 items at a multiplier of 2 spawn 6, not 12.
    // The advert's bonus is not part of this number; the bar takes its target from the organizer,
    // not from the flight.
    system->Run(_eventID, {.numSpawn = event->CountWithModifier(level),
                           .multiplier = event->MultiplierOf(level),
                           .spawnSfx = _flyingItemSpawnSfx,
                           .onCollect = [self = Ref(this)] {
                               if (self != nullptr) self->OnCollect();
                           }});
    // Also ends if the system is destroyed from elsewhere, which would otherwise leave the routine
    // waiting for ever.
    co_await Until([system] { return system == nullptr || !system->IsRunning(); });
    if (system != nullptr) system->Owner().Destroy();
}

// Takes the same time for any distance. The number is rounded up while the meter gets the
// fraction: halfway from 3 to 10 the text shows 7 and the meter stands at 6.5.
Routine EventProgressBar::FillTo(int target, int goal) {
    const int from = _currentlyDisplayedProgress;
    co_await Tween(_progressBarUpdateMultiplier, Easing::Linear, [&](float t) {
        const float progress = Lerp(float(from), float(target), t);
        const int shown = int(std::ceil(progress));
        // The exchange stores the number and tells whether it changed, so the sound plays once for
        // each new number and not on each frame.
        if (std::exchange(_currentlyDisplayedProgress, shown) != shown)
            SoundManager::TryPlayIfSet(_eventUpdateSFX);
        _eventStepProgress.Show(shown, goal);
        _eventStepProgress.Fill(progress, goal);
    });
}

Routine EventProgressBar::TurnToNextStep() {
    if (_currentRewardIcon != nullptr) {
        _currentRewardIcon->SetParticleParent(_rewardIconParticleParent);
        _currentRewardIcon->HideIcon(true);
        _currentRewardIcon->HideAndDestroy();
        // The old icon must be gone before ShowReward runs, since that destroys the slot's
        // children and would cut the hiding short.
        co_await Until([this] { return _currentRewardIcon == nullptr; });
    }
    if (Collection() == nullptr || _currentStepIndex >= Collection()->GetFinalEventStepIndex()) co_return;
    _currentStepIndex++;
    // The next fill starts from this value, so without the reset the new step would begin at the
    // old step's count.
    _currentlyDisplayedProgress = 0;
    _eventStepProgress.Show(0, Collection()->Step(_currentStepIndex).StepGoal);
    _currentRewardIcon = ShowReward(_currentStepIndex, _rewardIconParent);
    // The step has already advanced here, so a missing icon costs just the fade and the pause.
    if (_currentRewardIcon == nullptr) co_return;
    _currentRewardIcon->ShowIcon(false);
    co_await Seconds(0.35f);
}

// ---- rings

void StepGoalRadialEventIcon::SetUpIconInternal() {
    StepGoalEventOrganizer* event = GetEventOrganizer();
    if (event == nullptr) return;
    // Set on the organizer at set-up only. An event that was finished before gets no more flights,
    // while one that finishes its last step afterwards can still play its animation.
    if (event->IsFinalStepCompleted()) event->CeaseIconCollecting = true;
    _flyingItemActiveLimit = event->StepGoalData().FlyingItemActiveLimit();
    SetUpRing(event->BaseEventData().GetIconLocation(), event->GetCurrentEventStepIndex(),
              event->GetFinalEventStepIndex());
}

void StepGoalRadialEventIcon::UpdateRadialProgressTracker(bool setImmediate) {
    const StepGoalEventOrganizer* event = GetEventOrganizer();
    if (event == nullptr) return;
    const int step = event->GetCurrentEventStepIndex();
    _radialProgressTracker->SetProgressMeter(event->StepProgress(step), event->Step(step).StepGoal, step,
                                             setImmediate);
}

// Flight and ring are skipped once collecting has ceased, but the notifiers are updated in any
// case.
Routine CollectionEventRadialEventIcon::RunUpdateProgress(std::string, LevelProgress lastProgressData) {
    const auto* event = As<CollectionEventOrganizer>(Organizer());
    if (event != nullptr && !event->CeaseIconCollecting) {
        const int amount = lastProgressData ? event->CalcLastGameProgressForGoal(*lastProgressData) : 0;
        if (amount > 0) {
            const int factor = event->MultiplierOf(*lastProgressData);
            // The amount already contains the factor, so it is divided out for the number of
            // items: 12 at factor 2 makes 6 items worth 2 each. MultiplierOf gives 1 or 2, so this
            // never divides by zero.
            co_await FlyItems(amount / factor, factor);
        }
        co_await FillRing();
    }
    UpdateNotifiers();
}

// The current reward icon, the step and the displayed progress are not listed; SetUpIconInternal
// works them out from the organizer.
DESCRIBE(EventProgressBar) {
    Field<&Self::_eventStepProgress>();
    Field<&Self::_currentCollectionGoalImage>();
    Field<&Self::_rewardIconParent>();
    Field<&Self::_rewardIconParticleParent>();
    Field<&Self::_grandPrizeRewardIconParent>();
    Field<&Self::_goalFlourishController>();
    Field<&Self::_flyingItemSystemTemplate>();
    Field<&Self::_flyingItemSpawnSfx>();
    Field<&Self::_flyingItemCollectSfx>();
    Field<&Self::_progressBarUpdateMultiplier>();
}

DESCRIBE(StepGoalRadialEventIcon) {}
DESCRIBE(CollectionEventRadialEventIcon) {}

}
