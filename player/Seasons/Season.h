#pragma once
#include "player/Seasons/SeasonConfigs.h"

namespace Snorb {

// What is saved of one run of a season.
struct SeasonProgress {
    RECORD(SeasonProgress)
    bool _prizeClaimed = false, _introShown = false, _endReminderShown = false;
};

// One season as the game uses it: a run of the schedule, with its theme's row and the player's progress.
// SeasonProgressService hands them out and saves them.
struct Season {
    Snorb::SeasonType SeasonType;
    Snorb::SeasonData* SeasonData; // the row of SeasonConfigs itself; never none
    SeasonProgress Progress;
    Snorb::SeasonRemoteConfig SeasonRemoteConfig;

    int Index() const { return SeasonTypeExtensions::ToLegacyType(SeasonType); }
    int Target() const { return SeasonData->CollectionTarget; }
    void SetTarget(int target) { SeasonData->CollectionTarget = target; }
    int CoinPrize() const { return SeasonData->CoinPrize; }
    DateTime StartTime() const { return SeasonRemoteConfig.StartTime(); }
    DateTime EndTime() const { return SeasonRemoteConfig.EndTime(); }
    int StartTimestamp() const { return StartTime().UnixSeconds(); }
    int EndTimestamp() const { return EndTime().UnixSeconds(); }
    bool Ended() const;
    // False, with a warning, when it was claimed before.
    bool ClaimPrize();
};

// The flat description of a season from before there was a schedule, with its text form.
struct SeasonConfig {
    int SeasonInfoIndex = 0;
    std::string SeasonPoolName; // no part of the text
    SeasonCurrencyType CurrencyType = SeasonCurrencyType::SeasonToken;
    int Hours = 0, CollectionTarget = 0, CoinPrize = 0;

    std::string Serialize() const;
    // What can't be read is logged and keeps its default.
    static SeasonConfig DeSerialize(std::string_view text);
};

enum class SeasonProgressServiceState { UnInitialized, NoOngoingSeason, SeasonFound };

struct SeasonChangedArgs {
    std::shared_ptr<const Season> Previous, Next; // there may have been none before
};

struct SeasonRemoteConfigReadArgs {
    int SeasonId = -1;
    Snorb::SeasonProgressServiceState SeasonProgressServiceState =
        Snorb::SeasonProgressServiceState::UnInitialized;

    bool ValidId() const { return SeasonId >= 0; }
};

struct SeasonPassCurrencyChangedArgs {
    int SeasonPassCurrency = 0; // the new amount
    int SeasonId = -1;
};

}
