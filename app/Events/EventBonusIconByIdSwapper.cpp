/*
 * Puts the goal picture of the current collection event on an Image when the component starts, and
 * again whenever UpdateIcon is called.
 */
#include "app/Events/EventBonusIconByIdSwapper.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/Showing.h"
#include "engine/Core/Describe.h"
#include "player/Events/EventHelper.h"

namespace Snorb {

void EventBonusIconByIdSwapper::OnStarted() {
    if (eventIcon == nullptr) return Log::Warning("EventBonusIconByIdSwapper: eventIcon is not set!");
    UpdateIcon();
}

void EventBonusIconByIdSwapper::UpdateIcon() {
    // Without a current collection event the Image keeps the picture it has.
    if (const auto* event = EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId()))
        Picture(eventIcon, EventGoalIconDictionaryDataAsset::PictureOf(*event));
}

DESCRIBE(EventBonusIconByIdSwapper) {
    Field<&Self::eventIcon>();
}

}
