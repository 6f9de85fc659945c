#pragma once
#include "common/Events/EventGoals.h"
#include "engine/Assets/Asset.h"
#include "engine/Localisation/LocalisedText.h"

namespace Engine {
struct Sprite;
}

namespace Common {

class BaseEventOrganizer;

// The picture and the name of something that events have the player collect.
struct BaseEventGoalIconParameter {
    RECORD(BaseEventGoalIconParameter)
    Ref<Sprite> _goalIcon;
    LocalisedText _goalName; // with a place for the number

    const Sprite* GoalIcon() const;
    const LocalisedText& GoalName() const { return _goalName; }
};

struct DefaultEventGoalIconParameter : BaseEventGoalIconParameter {
    RECORD(DefaultEventGoalIconParameter, BaseEventGoalIconParameter)
    DefaultEventGoalTypes _goalType = DefaultEventGoalTypes::CompleteLevels;
    DefaultEventGoalSubTypes _subGoalType = DefaultEventGoalSubTypes::Event1;
};

struct Match3EventGoalIconParameter : BaseEventGoalIconParameter {
    RECORD(Match3EventGoalIconParameter, BaseEventGoalIconParameter)
    Match3EventGoalTypes _goalType = Match3EventGoalTypes::RedGems;
};

class EventGoalIconDictionaryDataAsset : public DataAsset {
    DESCRIBED(EventGoalIconDictionaryDataAsset, DataAsset)

public:
    // By the names of the types. Goals of the board have no sub-types, and an empty one matches any.
    const BaseEventGoalIconParameter* GetGoalIconParameter(std::string_view goalType,
                                                           std::string_view subType) const;

    // From the event manager's table; none where any of that is missing.
    static const BaseEventGoalIconParameter* Of(const EventGoalSubTypePair& goal);
    static const BaseEventGoalIconParameter* Of(const BaseEventOrganizer& organizer);
    static const Sprite* PictureOf(const BaseEventOrganizer& organizer);

protected:
    virtual const BaseEventGoalIconParameter* GetGoalIconParameter_Internal(std::string_view goalType) const;

private:
    std::vector<DefaultEventGoalIconParameter> _defaultGoalIconDictionary;
    std::vector<Match3EventGoalIconParameter> _match3GoalIconDictionary;
};

}
