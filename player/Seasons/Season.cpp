/*
 * Decides when a season is over, guards its prize against a second claim, and turns the flat
 * SeasonConfig into text and back. Serialize and DeSerialize depend on the same five parts in the
 * same order, so a change to one needs the same change in the other.
 */
#include "player/Seasons/Season.h"

#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/Clock.h"

namespace Snorb {

// At the exact end time the season still runs, which agrees with SeasonsRemoteConfig::At, where
// the end is included.
bool Season::Ended() const {
    return EndTime() < Clock::UtcNow();
}

bool Season::ClaimPrize() {
    // The exchange sets the flag and yields its old value in one step: the first claim sees false
    // and succeeds, later ones see true and fall through to the warning.
    if (!std::exchange(Progress._prizeClaimed, true)) return true;
    Log::Warning("Season progress prize already claimed");
    return false;
}

std::string SeasonConfig::Serialize() const {
    return Format("{0}_{1}_{2}_{3}_{4}", SeasonInfoIndex, CurrencyType, Hours, CollectionTarget, CoinPrize);
}

// For example, "3_SeasonToken_48_200_500" gives index 3, season tokens, 48 hours, a target of 200
// and a prize of 500 coins. With any other number of parts nothing is read and the defaults come
// back.
SeasonConfig SeasonConfig::DeSerialize(std::string_view text) {
    SeasonConfig config;
    const std::vector<std::string> parts = TextUtility::Split(text, '_');
    if (parts.size() != 5) {
        Log::Error(Format("Serialized string '{0}' is not in the correct format", text));
        return config;
    }
    // Each part stands alone: one that can't be parsed is logged and leaves its own field at the
    // default, while the others are still read.
    const auto read = [&parts](size_t index, auto parse, auto& field, const char* failure) {
        if (const auto value = parse(parts[index])) {
            field = *value;
        } else {
            Log::Error(failure + parts[index] + "'");
        }
    };
    const auto currency = [](std::string_view part) { return ParseEnum<SeasonCurrencyType>(part); };
    read(0, ParseNumber<int>, config.SeasonInfoIndex, "Failed to parse season info index from '");
    read(1, currency, config.CurrencyType, "Failed to parse currency type from '");
    read(2, ParseNumber<int>, config.Hours, "Failed to parse season length hours from '");
    read(3, ParseNumber<int>, config.CollectionTarget, "Failed to parse season collection target from '");
    read(4, ParseNumber<int>, config.CoinPrize, "Failed to parse coin prize from '");
    return config;
}

DESCRIBE(SeasonProgress) {
    Field<&Self::_prizeClaimed>();
    Field<&Self::_introShown>();
    Field<&Self::_endReminderShown>();
}

}
