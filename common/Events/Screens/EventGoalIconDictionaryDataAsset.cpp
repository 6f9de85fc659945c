/*
 * Finds the icon entry for an event goal by comparing the names of enum values with the goal's
 * text. The static functions lead from an organizer to its goal, from there to the table held by
 * EventManager, and on to the entry or its picture. A gap anywhere on that way gives null instead
 * of an error, so callers must test for it.
 */
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"

#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"

namespace Common {

const Sprite* BaseEventGoalIconParameter::GoalIcon() const {
    return _goalIcon;
}

const BaseEventGoalIconParameter*
EventGoalIconDictionaryDataAsset::GetGoalIconParameter_Internal(std::string_view goalType) const {
    // The first match wins, and the pointer leads into the table itself, so it must not outlive
    // it.
    for (const Match3EventGoalIconParameter& entry : _match3GoalIconDictionary) {
        if (NameOf(entry._goalType) == goalType) return &entry;
    }
    return nullptr;
}

const BaseEventGoalIconParameter*
EventGoalIconDictionaryDataAsset::GetGoalIconParameter(std::string_view goalType,
                                                       std::string_view subType) const {
    // Match-3 entries come first and ignore subType altogether.
    if (const BaseEventGoalIconParameter* entry = GetGoalIconParameter_Internal(goalType)) return entry;
    for (const DefaultEventGoalIconParameter& entry : _defaultGoalIconDictionary) {
        // An empty subType takes the first entry of the goal type. A given one must match as well:
        // with entries A/X and A/Y, asking for A/Y finds the second and A/Z finds nothing.
        if (NameOf(entry._goalType) == goalType && (subType.empty() || NameOf(entry._subGoalType) == subType))
            return &entry;
    }
    return nullptr;
}

const BaseEventGoalIconParameter* EventGoalIconDictionaryDataAsset::Of(const EventGoalSubTypePair& goal) {
    // The table may be absent, but EventManager itself must exist.
    const Self* table = EventManager::Instance()->GoalIconDictionary();
    return table != nullptr ? table->GetGoalIconParameter(goal.EventGoal, goal.SubType) : nullptr;
}

const BaseEventGoalIconParameter* EventGoalIconDictionaryDataAsset::Of(const BaseEventOrganizer& organizer) {
    const std::optional<EventGoalSubTypePair> goal = organizer.Goal();
    return goal ? Of(*goal) : nullptr;
}

const Sprite* EventGoalIconDictionaryDataAsset::PictureOf(const BaseEventOrganizer& organizer) {
    const BaseEventGoalIconParameter* goal = Of(organizer);
    return goal != nullptr ? goal->GoalIcon() : nullptr;
}

DESCRIBE(BaseEventGoalIconParameter) {
    Field<&Self::_goalIcon>();
    Field<&Self::_goalName>();
}

// Lists only what this kind adds; the picture and name are described with the base.
DESCRIBE(DefaultEventGoalIconParameter) {
    Field<&Self::_goalType>();
    Field<&Self::_subGoalType>();
}

DESCRIBE(Match3EventGoalIconParameter) {
    Field<&Self::_goalType>();
}

DESCRIBE(EventGoalIconDictionaryDataAsset) {
    Field<&Self::_defaultGoalIconDictionary>();
    Field<&Self::_match3GoalIconDictionary>();
}

}
