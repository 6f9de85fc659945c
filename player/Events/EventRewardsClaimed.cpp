/*
 * Keeps a stored list of the collection events that have been paid and answers by searching it.
 * Nothing is cached between calls: each question loads the whole collection, and a new claim is
 * added to a loaded copy that is then written back whole.
 */
#include "player/Events/EventRewardsClaimed.h"

#include "common/Time/TimeUtility.h"
#include "common/Values/Kept.h"
#include "common/Values/Lists.h"

namespace Snorb {

static const Kept<EventRewardClaimCollection> Claims{EventRewardClaimCollection::Key, MergeRule::Joined};

EventRewardClaimCollection EventRewardsClaimed::Load() {
    return Claims.Get();
}

void EventRewardsClaimed::Save(const EventRewardClaimCollection& collection) {
    Claims.Set(collection);
}

// Also false without a collection event id, so false alone does not prove that the event is
// unpaid.
bool EventRewardsClaimed::IsClaimed(const EventId& eventId) {
    if (!eventId.CollectionEventId) {
        Log::Error("EventId does not have a collection event ID, cannot check if claimed");
        return false;
    }
    // Held in a local because FindBy answers with a pointer into it.
    const EventRewardClaimCollection claims = Load();
    return FindBy(claims.eventClaimData, &EventRewardClaimData::collectionEventId,
                  *eventId.CollectionEventId) != nullptr;
}

// A repeated claim changes nothing, so the first claimedAt stays.
void EventRewardsClaimed::MarkAsClaimed(const EventId& eventId) {
    if (!eventId.CollectionEventId)
        return Log::Error("EventId does not have a collection event ID, failed to mark as claimed");
    if (IsClaimed(eventId))
        return Log::Warning(
            Format("Tried to claim reward from collectionEventId='{0}' again", *eventId.CollectionEventId));
    EventRewardClaimCollection claims = Load();
    EventRewardClaimData& claim = claims.eventClaimData.emplace_back();
    claim.collectionEventId = *eventId.CollectionEventId;
    claim.claimedAt = TimeUtility::TimestampNow();
    Save(claims);
}

DESCRIBE(EventRewardClaimData) {
    Field<&Self::collectionEventId>();
    Field<&Self::claimedAt>();
}

DESCRIBE(EventRewardClaimCollection) {
    Field<&Self::eventClaimData>();
}

}
