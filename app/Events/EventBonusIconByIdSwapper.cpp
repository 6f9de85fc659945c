#include "app/Events/EventBonusIconByIdSwapper.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/Showing.h"
#include "engine/Core/Describe.h"

namespace Snorb {

void EventBonusIconByIdSwapper::OnStarted() {
    if (eventIcon == nullptr) return Log::Warning("EventBonusIconByIdSwapper: eventIcon is not set!");
    UpdateIcon();
}

void EventBonusIconByIdSwapper::UpdateIcon() {
    for (const CollectionEventOrganizer* event :
         EventManager::Instance()->GetRunningCollectionEventOrganizers()) {
        if (event->IsRunning())
            return Picture(eventIcon, EventGoalIconDictionaryDataAsset::PictureOf(*event));
    }
}

DESCRIBE(EventBonusIconByIdSwapper) {
    Field<&Self::eventIcon>();
}

}
