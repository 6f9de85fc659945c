/*
 * Lets the player watch adverts for an event and shows what they bring. The dialog checks the
 * cooldown on every frame and either counts down or offers the next advert; a press shows it, and
 * its callback closes the dialog and reports the progress to the organizer. The icon then plays
 * the gain as an animation of its own.
 */
#include "common/Events/WatchAds/WatchAdsEventScreens.h"

#include "common/Events/EventManager.h"
#include "common/Events/Offers/EventPurchases.h"
#include "common/Events/Screens/Showing.h"
#include "common/Events/WatchAds/WatchAdsEvent.h"
#include "common/Time/Waits.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

std::string WatchAdsEventDialog::CooldownText(TimeSpan left) {
    // Both comparisons are strict, so exactly one hour reads "60m 0s" and exactly one minute
    // "60s".
    if (left > TimeSpan::FromHours(1))
        return Format("{0}h {1}m {2}s", int(left.TotalHours()), left.Minutes(), left.Seconds());
    if (left > TimeSpan::FromMinutes(1)) return Format("{0}m {1}s", int(left.TotalMinutes()), left.Seconds());
    return Format("{0}s", int(left.TotalSeconds()));
}

void WatchAdsEventDialog::OnFrame() {
    StepMeterDialog::OnFrame();
    UpdateWatchAdButtonState();
}

void WatchAdsEventDialog::UpdateWatchAdButtonState() {
    const auto* organizer = As<WatchAdsEventOrganizer>(Organizer());
    if (organizer == nullptr) return;
    // The time is read once, so that the test and the text agree.
    const DateTime end = organizer->EventInstance().GetAdCooldownEndTime(), now = EventTime::Now();
    const bool mustWait = Waits::GoesOnUntil(end, organizer->EventData().GetAdWatchCooldownFormatted(), now);
    Write(_watchAdButtonText,
          mustWait ? _nextAdInButtonString.Text() + CooldownText(end - now) : _watchAdButtonString.Text());
    // The button is also locked while the meter moves, even if the wait is over.
    _playButton->SetInteractable(!mustWait && !IsMeterMoving());
}

void WatchAdsEventDialog::OnWatchAdsButtonPressed() {
    // The step is worked out before the advert starts, because afterwards the organizer may be
    // gone; then a step that this advert completes is paid directly, and otherwise nothing is.
    const auto* event = As<WatchAdsEventOrganizer>(Organizer());
    if (event == nullptr) return CloseDialog();
    // What was watched counts, whatever has become of the dialog and its event. It counts once the dialog has closed: the
    // icon tells of it as the film lands.
    EventPurchases::ShowRewardedAd("incrementalRewardAd", _playButton->Owner(),
                                   [self = Ref(this), eventID = _eventID, step = event->StepAfterOneMore()] {
                                       // The dialog may have been destroyed during the advert, so
                                       // the callback holds its own copy of the event ID and does
                                       // not read it from the dialog.
                                       if (self != nullptr) self->CloseDialog();
                                       if (BaseEventOrganizer* organizer =
                                               EventManager::FindOrganizer(eventID))
                                           organizer->UpdateEventProgress_Manual();
                                       else if (step)
                                           EventPurchases::PayWithoutEvent(*step, "");
                                   });
}

void WatchAdsEventDialog::OnClickAcceptRewards() {
    if (auto* organizer = As<WatchAdsEventOrganizer>(Organizer())) organizer->CollectRewards();
    CloseDialog();
}

Routine WatchAdsEventRadialEventIcon::RunUpdateProgress(std::string, LevelProgress) {
    // Started as a separate routine, so this one ends at once and whoever awaits it is not held up
    // by the animation.
    StartRoutine(ShowAdvert());
    co_return;
}

Routine WatchAdsEventRadialEventIcon::ShowAdvert() {
    // The button stays off until the item has landed and the ring is filled; each step waits for
    // the one before, and the notifiers change only after both.
    DisableButton();
    co_await FlyItems(1, 1);
    co_await FillRing();
    UpdateNotifiers();
    EnableButton();
}

DESCRIBE(WatchAdsEventDialog) {
    Field<&Self::_watchAdButtonText>();
    Field<&Self::_watchAdButtonString>();
    Field<&Self::_nextAdInButtonString>();
    Operation<&Self::OnWatchAdsButtonPressed>();
}

DESCRIBE(WatchAdsEventRadialEventIcon) {}

}
