/*
 * Drives what a collection event shows in the menu: the bar with its countdown, the score that
 * flies to it after a level, and the step rows of the dialog. After a level the flight is awaited
 * first and the base class's own progress routine runs after it, so the bar's update follows the
 * icon's arrival. Beside that, a separate routine keeps comparing the countdown's text with the
 * organizer's remaining time. A completed event's bar waits for the organizer and then for the
 * menu before it has the icons scaled.
 */
#include "app/Events/PKXEventProgressBar.h"

#include "app/Rewards/Icons/EventProgressRewardIcon.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/Showing.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Values/Sums.h"
#include "common/Widgets/TimerView.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Events/EventHelper.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

// The level's data comes by value because a coroutine keeps reference parameters as references;
// the event and the target must therefore outlive the flight.
Routine FlyLevelScoreIn(const CollectionEventOrganizer& event, EventLastGameProgressData level,
                        const SceneObject* iconTemplate, SceneObject* flyToTarget) {
    const EventDialogFactory* factory = EventDialogFactory::Instance();
    const int progress = event.CalcLastGameProgressForGoal(level),
              bonus = std::max(InventoryService::ReadEventBonusCache(), 0);
    // With nothing to show, such as a progress of 0, the routine ends at once and the caller goes
    // straight on.
    if (iconTemplate == nullptr || factory == nullptr || progress < 1) co_return;
    const bool multiplier = EventBonusHelper::IsMultiplierActive();

    const Ref<EventProgressRewardIcon> icon =
        Instantiate(*iconTemplate, factory->RewardsUIParent())->GetComponent<EventProgressRewardIcon>();
    icon->ImmediatelyHideIcon();
    const int score = SaturatedSum(progress, EventBonusHelper::BonusFor(progress));
    icon->Setup(flyToTarget, score, bonus, multiplier, &event);
    // A destroyed icon ends the wait too; otherwise the caller would hang with its bar not
    // updated.
    co_await Until([icon] { return icon == nullptr || !icon->animating; });
}

// ---- the bar

void PKXEventProgressBar::OnStarted() {
    // The timer check starts only when events are unlocked and an event ID could be settled on;
    // while they are locked, the fallback is not even tried.
    if (!EventHelper::AreEventsLocked() &&
        EventHelper::FallBackToCurrentEventId(_eventID, "event progress bar"))
        StartRoutine(CheckTimerText());
}

Routine PKXEventProgressBar::RunUpdateProgress(std::string eventID, LevelProgress lastProgressData) {
    if (lastProgressData && Collection() != nullptr)
        co_await FlyLevelScoreIn(*Collection(), *lastProgressData, eventProgressIcon, flyToTarget);
    // The data is moved away only here, after the flight has taken its copy.
    co_await EventProgressBar::RunUpdateProgress(std::move(eventID), std::move(lastProgressData));
}

Routine PKXEventProgressBar::CheckTimerText() {
    for (;;) {
        // Waiting at the head of the loop gives the timer three seconds to write its first text,
        // and keeps every "continue" below from spinning.
        co_await Seconds(3);
        if (Organizer() == nullptr || _timerView == nullptr ||
            ValidateUITextValue(Organizer()->GetRemainingTime()))
            continue;
        Log::Warning("Event HUD icon timer stopped working, setting it up again");
        _timerView->UpdateTimerText(Organizer()->GetRemainingTime());
    }
}

bool PKXEventProgressBar::ValidateUITextValue(TimeSpan remaining) const {
    // The label was written a moment before this check, so a second either way is accepted: with
    // 01:00:00 left, a label still at 01:00:01 passes.
    for (const int seconds : {0, 1, -1}) {
        const TimeSpan time = remaining + TimeSpan::FromSeconds(seconds);
        // The format is chosen after the shift, as one second can cross the one-day limit. A match
        // in either label is enough.
        const std::string expected =
            ToText(time, TimerView::GreaterThanOneDayLeft(time) ? TimerView::TIMESPAN_DAY_FORMAT
                                                                : TimerView::TIMESPAN_HOURS_FORMAT);
        for (const Text* label : {hoursTimer.Get(), minutesTimer.Get()}) {
            if (label != nullptr && label->GetText() == expected) return true;
        }
    }
    return false;
}

void CollectionEventDialogCloser::OnStarted() {
    auto* dialog = Owner().GetComponent<CollectionEventDialog>();
    if (!dialog->WasAutoStarted()) return;
    Log::Warning("Hiding automatically opened event progress dialog");
    dialog->CloseDialog();
}

void CompletedEventProgressbar::SetupEventCompleted(CollectionEventOrganizer& organizer) {
    // An expired event has no bar to wait for, so the object goes at once.
    if (organizer.CurrentState() == EventState::Expired) return Owner().Destroy();
    StartRoutine(WaitForEventUpdates(&organizer));
}

Routine CompletedEventProgressbar::WaitForEventUpdates(Ref<CollectionEventOrganizer> organizer) {
    co_await Until([organizer] {
        return organizer == nullptr || organizer->CurrentState() == EventState::Completed ||
               organizer->IsInLeaderboardMode();
    });
    // Either the menu or the running events coming to rest ends this wait. The columns are
    // measured against the bar only then.
    co_await Until([] {
        const MainMenuMetaController* menu = MainMenuMetaController::Instance();
        return menu == nullptr || !menu->IsUpdatingMainMenuMeta() ||
               !EventManager::Instance()->IsUpdatingRunningEvents();
    });
    if (EventDialogFactory* factory = EventDialogFactory::Instance())
        factory->ScaleIcons(IconLocation::PROGRESSBAR, Owner().GetRect()->Size().y);
}

// ---- a step

void PKXCollectionEvent::SetUpCollectionStepPanel(const BaseEventStepData& stepData, Place place) {
    // Must be set before the base call, which is handed this place.
    place.showTopPrize = place.step == place.lastStep;
    CollectionEventStepPanel::SetUpCollectionStepPanel(stepData, place);
    Show(currentStep, place.step == place.activeIndex);
    Show(topActiveLine, place.step < place.activeIndex);
    // With steps 0 to 3 and step 2 active, step 0 lights its top line, step 1 both, step 2 its
    // bottom line and the current mark, and step 3 nothing. The first step has no row below to
    // connect to.
    Show(bottomActiveLine, place.step <= place.activeIndex && place.step != place.firstStep);
    Write(activetepCountText, ToText(place.Number(), "N0"));
}

DESCRIBE(PKXEventProgressBar) {
    Field<&Self::hoursTimer>();
    Field<&Self::minutesTimer>();
    Field<&Self::eventProgressIcon>();
    Field<&Self::flyToTarget>();
}

DESCRIBE(CollectionEventDialogCloser) {}
DESCRIBE(CompletedEventProgressbar) {}

DESCRIBE(PKXCollectionEvent) {
    Field<&Self::topActiveLine>();
    Field<&Self::bottomActiveLine>();
    Field<&Self::currentStep>();
    Field<&Self::activetepCountText>();
}

}
