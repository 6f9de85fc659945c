#include "common/Cloud/CloudServiceHandler.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Progression/StatsCache.h"
#include "common/Values/Kept.h"
#include "player/Claw/PluskModeService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/StatDescriptions.h"

namespace Snorb {

using Stats = Snorb::StatDescriptions;

bool PKXProgressionHandler::IsBonusLevel() {
    return GameModeRuntimeManager::Instance().GameModeVariant == Stats::BONUS_LEVEL_GAME_MODE_VARIANT;
}

bool PKXProgressionHandler::WasGameWon() {
    return LevelStat(Stats::MATCH3_LEVELS_COMPLETED) > 0;
}

// Nothing of the payout waits for the server.
void PKXProgressionHandler::HandleProgression() {
    const int levelsWon = LevelStat(Stats::MATCH3_LEVELS_COMPLETED);
    levelsWon > 0 ? OnLevelCleared()() : OnLevelFailed()();
    PayOutLevel(levelsWon);
    if (levelsWon > 0 && !IsBonusLevel()) PromiseSuperDiscoBallWin();
    ApplyChanges();
    SaveAfterLevel(this, levelsWon > 0);
}

void PKXProgressionHandler::PayOutLevel(int levelsWon) {
    SetProfileStatValue(ProfileStatType::BEST_WIN_STREAK, GetTotalWinStreak()); // also of endless levels
    if (InRandomMode()) {
        SetRandomModeLevelsCompleted(RandomModeLevelsCompleted() + levelsWon);
    } else {
        // First, since figures that are made only now start from the completed levels.
        AddProfileStatValue(ProfileStatType::LEVELS_WON, levelsWon);
        if (!IsBonusLevel()) SetMatch3LevelsCompleted(Match3LevelsCompleted() + levelsWon);
        UpdateMetaProgression();
        if (!InRandomMode()) return; // else this was the last level, and counts as the first random one too
    }
    if (levelsWon > 0) {
        SetRandomLevel(GameMode);
        LevelStats().Increment(Stats::NUM_BLUE_STARS, 1);
    }
    UpdateEndOfContentMetaProgression();
}

Task<void> PKXProgressionHandler::SaveAfterLevel(Ref<PKXProgressionHandler> self, bool checkConnection) {
    if (CloudServiceHandler* cloud = CloudServiceHandler::Instance(); cloud != nullptr && checkConnection)
        co_await AnyTask(cloud->RunConnectionCheckAsync(false, self.Get(), {}, {}, {}, true));
    if (self) co_await self->SaveProgression();
}

void PKXProgressionHandler::UpdateMetaProgression() {
    PayLevelLives("level", "gameplay");
    UpdateCoinMeta();
    if (!IsBonusLevel() && !InRandomMode()) AddStars(LevelStat(Stats::NUM_STARS), "level");
}

void PKXProgressionHandler::UpdateEndOfContentMetaProgression() {
    ProgressionHandler::UpdateEndOfContentMetaProgression();
    if (InRandomMode()) PluskModeService::AddBlueStars(LevelStat(Stats::NUM_BLUE_STARS), "level");
}

// As much as it has brought coins. What a bonus level brings beyond these lies in its chest.
int PKXProgressionHandler::GetLevelCash() {
    return IsBonusLevel() ? 0 : LevelStat(Stats::NUM_COINS);
}

void PKXProgressionHandler::OnLevelCoinsPaid(int coins) {
    if (!IsBonusLevel()) AddGreenCash(coins, "gameplay", "levelCompleted", false, true);
    OnLevelPaid()();
}

}
