/*
 * Offers rewards for inviting a friend. The dialog lists the rewards of every step, and its share
 * button copies the invitation and has the organizer write down the time. That saved time is all
 * the progress kept here: IsStepCompleted compares it with the local clock and ignores which step
 * is asked about.
 */
#include "common/Events/ReferAFriend/ReferAFriendEvent.h"

#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Screens/Showing.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/App/Clipboard.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"

namespace Common {

std::shared_ptr<BaseEventOrganizer> ReferAFriendDataAsset::NewOrganizer() const {
    return std::make_shared<ReferAFriendEventOrganizer>();
}

bool ReferAFriendEventOrganizer::IsStepCompleted(int) const {
    return (Clock::LocalNow() - ProgressionHandler::Instance()->GetReferAFriendTime()).TotalDays() >= 1;
}

bool ReferAFriendEventOrganizer::UpdateEventProgress_Manual() {
    // Each press writes over the last time, so sharing again starts the day's wait from the
    // beginning.
    ProgressionHandler::Instance()->SetReferAFriendTime(Clock::LocalNow());
    return true;
}

void ReferAFriendEventDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    BaseEventDialog::SetUpDialog(eventID, originIcon);
    if (Organizer() == nullptr) return;
    // Slots are squares as high as the row: a row 120 high gets slots of 120 by 120.
    const float side = _rewardRow->GetRect()->Size().y;
    for (const BaseEventStepData* step : Organizer()->BaseEventData().BaseEventSteps()) {
        for (const EventRewardParameter& reward : step->StepRewards)
            BaseEventRewardIcon::CreateInRow(reward, *_rewardRow, {side, side});
    }
}

void ReferAFriendEventDialog::OnShareButtonPress() {
    Clipboard::SetText(_invitationString.Text(linkSettings->store));
    Write(_message, _copiedString);
    if (BaseEventOrganizer* organizer = Organizer()) organizer->UpdateEventProgress_Manual();
}

DESCRIBE(ReferAFriendDataAsset) {
    Field<&Self::_eventGoal>();
}

DESCRIBE(ReferAFriendEventOrganizer) {}

DESCRIBE(ReferAFriendEventDialog) {
    Field<&Self::_rewardRow>();
    Field<&Self::_message>();
    Field<&Self::_invitationString>();
    Field<&Self::_copiedString>();
    Operation<&Self::OnShareButtonPress>();
}

}
