#pragma once
#include "common/Namespaces.h"
#include "engine/Container/SignalBus.h"

namespace Snorb {

class DailyMission;
struct SnorbOffer;

// What travels on the container's SignalBus. Pointers in a signal hold for the call only.

struct DailyMissionUpdatedSignal {
    DailyMission* UpdatedMission = nullptr;
};

struct LimitedTimeStoreUpdatedSignal {
    const SnorbOffer* UpdatedOffer = nullptr; // just claimed; none when the whole store was refreshed
};

struct RewardRoadUpdatedSignal {
    int RewardID = 0; // the step just claimed
};

struct LastChanceCurrencyUpdatedSignal {
    int NewAmount = 0;
};

// The season's tokens or the premium pass have changed.
struct SeasonPassUpdatedSignal {
    bool IsSeasonPassVipActive = false;
};

enum class FlourishTargetType { None, SeasonPassEnterButton };

struct FlourishSignal {
    FlourishTargetType TargetType = FlourishTargetType::None;
};

struct SeenCharactersUpdated {
    std::string LastChangedCharacter;
};

struct TopPostPageFocusedSignal {};

inline void DeclareSignals(SignalBus& bus) {
    bus.Declare<DailyMissionUpdatedSignal>();
    bus.Declare<LimitedTimeStoreUpdatedSignal>();
    bus.Declare<RewardRoadUpdatedSignal>();
    bus.Declare<LastChanceCurrencyUpdatedSignal>();
    bus.Declare<SeasonPassUpdatedSignal>();
    bus.Declare<FlourishSignal>();
    bus.Declare<SeenCharactersUpdated>();
    bus.Declare<TopPostPageFocusedSignal>();
}

}
