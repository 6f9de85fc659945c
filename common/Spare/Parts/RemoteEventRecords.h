#pragma once
#include "common/Events/BaseEventDataAsset.h"

namespace Common {

// What the texts of remote events have in common, whatever their kind, for whoever writes or inspects one. The game
// itself reads a text straight into the definition of its kind.

struct RemoteEventStepData : BaseEventStepData {
    RECORD(RemoteEventStepData, BaseEventStepData)
    static constexpr const char* FREEPRODUCTID = "FREE";

    int _stepGoal = 0;
    std::string ProductID = FREEPRODUCTID;
    bool IsVideoAd = false;

    bool IsFreeReward() const override { return ProductID == FREEPRODUCTID; }
};

struct RemoteEventDataSerializable : ABTestCommonInfo {
    RECORD(RemoteEventDataSerializable, ABTestCommonInfo)
    std::string _eventID, _analyticsID, _eventDataType;
    bool _isDormant = false;
    int _requiredLevel = 1;
    std::string _startTimeUTC, _endTimeUTC, _repeatCooldown;
    int _repeatAmount = 0;
    std::vector<RemoteEventStepData> _eventSteps;

    static std::string GetAsJSON(bool prettyPrint) { return "Unable to print remote data for this event"; }
};

// There are none yet.
struct RemoteConfigOptions {
    RECORD(RemoteConfigOptions)
};

}
