#pragma once
#include "common/Time/Waits.h"
#include "engine/Core/Object.h"
#include "player/Seasons/SeasonType.h"

namespace Snorb {

// What is built into the game of one theme.
struct SeasonData {
    std::string SeasonPoolName;
    SeasonCurrencyType CurrencyType = SeasonCurrencyType::SeasonToken;
    int CollectionTarget = 14; // until SeasonProgressService has counted the season's collectibles
    int CoinPrize = 100;
};

// One run of a theme, as the schedule lists it.
struct SeasonRemoteConfig {
    RECORD(SeasonRemoteConfig)
    static constexpr const char* DateTimeFormat = "dd.MM.yyyy HH:mm:ss";

    SeasonRemoteConfig() = default;
    SeasonRemoteConfig(SeasonType type, DateTime start, DateTime end);

    std::string id; // of the run; its saved progress is kept under it
    std::string seasonType;
    std::string startTime, endTime; // UTC; both belong to the run

    SeasonType GetSeasonType() const;
    int LegacyType() const { return int(GetSeasonType()); }
    DateTime StartTime() const;
    DateTime EndTime() const;
    TimeSpan Duration() const { return EndTime() - StartTime(); }
    double Hours() const { return Duration().TotalHours(); }
    int FullHours() const { return int(std::floor(Hours())); }
    int Seconds() const { return int(Duration().TotalSeconds()); }
};

// The schedule. Its order decides between runs that overlap.
struct SeasonsRemoteConfig {
    RECORD(SeasonsRemoteConfig)
    static constexpr const char* RemoteConfigKey = "Snorb-Seasons";

    std::vector<SeasonRemoteConfig> seasons;

    // The run that the device's clock stands in.
    const SeasonRemoteConfig* Current() const;
    const SeasonRemoteConfig* At(DateTime time) const;
    const SeasonRemoteConfig* Find(std::string_view currentSeasonRunId) const;
};

// The built-in table of themes, and the schedule that the remote configuration brings.
class SeasonConfigs {
public:
    static constexpr TimeSpan RemoteConfigFetchInterval{0, 30, 0};

    static std::map<SeasonType, SeasonData>& Data();
    static SeasonData* GetSeasonData(SeasonType type);
    // Nobody is in a season that has yet to begin.
    static bool IsToCome(int seasonStart) { return Waits::IsAhead(DateTime::FromUnixSeconds(seasonStart)); }

    // Read anew when it is stale.
    static std::shared_ptr<const SeasonsRemoteConfig> GetRemoteConfigs();
    // The run that begins then, in Unix time.
    static std::optional<SeasonRemoteConfig> RunFrom(int seasonStart);
    // Whether the player's season is over, by its start. Also before SeasonProgressService is initialized.
    static bool HasEnded(int seasonStart);
    static bool HasRemoteConfigs();
    static bool IsRemoteConfigStale();
};

}
