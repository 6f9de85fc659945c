#include "app/Claw/PluskModeService.h"
#include "app/Save/PKXProgressionHandler.h"
#include "app/Save/StatDescriptions.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Progression/StatsCache.h"

namespace Snorb {

using Stats = Snorb::StatDescriptions;

bool PKXProgressionHandler::IsBonusLevel() {
    return GameModeRuntimeManager::Instance().GameModeVariant == Stats::BONUS_LEVEL_GAME_MODE_VARIANT;
}

bool PKXProgressionHandler::WasGameWon() {
    return LevelStat(Stats::MATCH3_LEVELS_COMPLETED) > 0;
}

// Nothing of the payout waits for the server: by the time it answers, the menu may have cleared the level's stats, or
// the game may be gone.
void PKXProgressionHandler::HandleProgression() {
    const int levelsWon = LevelStat(Stats::MATCH3_LEVELS_COMPLETED);
    if (levelsWon > 0) {
        OnLevelCleared()();
    } else {
        OnLevelFailed()();
    }
    PayOutLevel(levelsWon);
    ApplyChanges();
    SaveAfterLevel(this, levelsWon > 0);
}

void PKXProgressionHandler::PayOutLevel(int levelsWon) {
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
        LevelStats()->Increment(Stats::NUM_BLUE_STARS, 1);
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
    AddCoins(TakeUnpaidCoins(), "gameplay", "level", 0, "", "");
    if (!IsBonusLevel() && !InRandomMode()) AddStars(LevelStat(Stats::NUM_STARS), "level");
    SetProfileStatValue(ProfileStatType::BEST_WIN_STREAK, GetTotalWinStreak());
}

void PKXProgressionHandler::UpdateEndOfContentMetaProgression() {
    ProgressionHandler::UpdateEndOfContentMetaProgression();
    if (InRandomMode()) PluskModeService::AddBlueStars(LevelStat(Stats::NUM_BLUE_STARS), "level");
}

// What a bonus level brings beyond its coins lies in its chest.
void PKXProgressionHandler::OnLevelCoinsPaid(int coins) {
    if (coins > 0 && !IsBonusLevel())
        DeviceStore::SetInt(Stats::PROMISED_CASH, SaturatedSum(PromisedCash(), coins));
}

int PKXProgressionHandler::PromisedCash() const {
    return DeviceStore::GetCount(Stats::PROMISED_CASH);
}

void PKXProgressionHandler::PayPromisedCash() {
    const int cash = PromisedCash();
    if (cash <= 0) return;
    DeviceStore::Delete(Stats::PROMISED_CASH);
    AddGreenCash(cash, "gameplay", "levelCompleted", false, true);
    SaveProgression(); // the record that went out with the win knew neither its coins nor this
}

}
