/*
 * Turns a finished level into lasting progress and answers whether the next one may be played.
 * HandleProgression reads the wins from the level's stats and takes either the ordinary or the
 * random-level path, then applies the changes.
 */
#include "app/Save/PKXProgressionHandler.h"

#include "common/GameModes/GameModeSettings.h"
#include "common/Progression/InGameStats.h"
#include "engine/Core/Describe.h"
#include "match3/GameMode/Match3GameSettings.h"

namespace Snorb {

// Without level stats there is no win, so WasGameWon is false as well.
int PKXProgressionHandler::LevelsWon() {
    InGameStats* stats = InGameStats::Instance();
    return stats != nullptr ? stats->StatsCache().Get<int>(GetProgressKey(GameMode)) : 0;
}

void PKXProgressionHandler::HandleProgression() {
    if (IsInRandomMode(GameMode)) {
        UpdateEndOfContentMetaProgression();
        // That brings no star, and none is to be shown.
        if (InGameStats* stats = InGameStats::Instance())
            stats->StatsCache().Set(StatDescriptions::NUM_STARS, 0);
    } else {
        // This can carry the player past the last level, which is why the mode is asked again
        // below instead of being remembered from above.
        SetLevelsCompleted(GameMode, GetLevelsCompleted(GameMode) + LevelsWon());
        UpdateMetaProgression();
    }
    // From the last level on, each win leads to another random one.
    if (WasGameWon() && IsInRandomMode(GameMode)) SetRandomLevel(GameMode);
    ApplyChanges();
}

bool PKXProgressionHandler::IsBonusWinStreakLocked(bool decrementLevelCheck) {
    if (!Settings().UseWinStreaks) return true;
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>(std::string(GameMode));
    // With a minimum of 10 and 9 levels completed, the streak is locked without the flag (9 < 10)
    // and open with it (10 < 10 fails). Missing settings leave it open.
    return settings != nullptr &&
           GetLevelsCompleted(GameMode) + int(decrementLevelCheck) < settings->MinWinStreakLevel;
}

bool PKXProgressionHandler::CanEnterLevel() {
    return GetNumLives() > 0 || !HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME);
}

void PKXProgressionHandler::PrepareToEnterNextLevel() {
    PrepareToEnterLevel(GameMode, IsInRandomMode(GameMode) ? "end_of_content" : "level");
    SetAndCacheWinStreaks();
}

DESCRIBE(PKXProgressionHandler) {}

}
