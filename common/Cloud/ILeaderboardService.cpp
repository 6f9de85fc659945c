/*
 * Turns the rank and score texts of a row into numbers or formatted numbers, and writes a whole
 * cohort as one line of text.
 */
#include "common/Cloud/ILeaderboardService.h"

#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"

namespace Common {

int LeaderboardInfo::GetStringAsNumber(std::string_view numberString) {
    if (const auto number = ParseNumber<int>(numberString)) return *number;
    Log::Error(Format("Error parsing string: {0}", numberString));
    return 0;
}

std::string LeaderboardInfo::GetFormattedString(std::string_view numberString) {
    // A text that is no number is formatted as 0, since the parse falls back to it.
    return Format("{0:n0}", GetStringAsNumber(numberString));
}

std::string FullLeaderboardData::ToString() const {
    std::string text = Format("CohortSize: {0}, MaxCohortSize: {1}, Entries: [", CohortSize, MaxCohortSize);
    for (const LeaderboardInfo& entry : Entries) {
        // The separator follows each entry, so the last one has it too.
        text += "{Id: " + entry.Username + ", Rank: " + entry.Rank + ", Score: " + entry.Score + "}, ";
    }
    return text + "]";
}

}
