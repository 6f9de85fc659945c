/*
 * Takes the player from the main menu into an area's bonus level and keeps what he wins there.
 * EnterBonusLevel marks the run through GameModeVariant, and RecordWin, called by the level
 * events, goes by that mark. ResetBonusLevel removes it, so it must come after the win is recorded
 * and after the last question to ReturningFromBonusLevel.
 */
#include "app/Claw/BonusLevelService.h"

#include "app/Boot/ScenesInBuild.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/EventManager.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Loading/LoadingManager.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Progression/InGameStats.h"
#include "common/Transitions/ScreenFader.h"
#include "common/Values/Kept.h"
#include "match3/Levels/LevelConfigFile.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/StatDescriptions.h"

namespace Snorb {

namespace {

constexpr std::string_view Variant = StatDescriptions::BONUS_LEVEL_GAME_MODE_VARIANT;
// Starts at -1, since 0 already means that the first area's bonus level is done.
const Kept<int> CompletedArea{BonusLevelService::BonusLevelCompletedKey, MergeRule::Higher, -1};
// A total over all areas, so that the higher of two values is also the later one. A count that
// began again in each area would lose to the 2 of the area before.
const Kept<int> ChestsOfAllAreas{"AreaChestsOpened", MergeRule::Higher};
const Kept<CurrencyType> RewardCurrency{"BonusLevelRewardCurrency"};
const Kept<int> RewardAmount{"BonusLevelRewardAmount"};
constexpr int ChestsPerArea = 2;

// Asks for the text first, so that a missing level comes back as null and the caller can fall back
// to another.
std::unique_ptr<LevelConfigFile> LoadBonusLevel(int number) {
    const bool isThere =
        Assets::Text(LoadLevelConfig::GetLevelAddressableKey(StatDescriptions::GAME_MODE, number, Variant))
            .has_value();
    return isThere ? LoadLevelConfig::LoadLevel<LevelConfigFile>(StatDescriptions::GAME_MODE, number, Variant)
                   : nullptr;
}

void ClearLevelStats() {
    InGameStats::Instance()->StatsCache().Clear();
}

}

BonusLevelService::BonusLevelService(InventoryService& inventory) : _inventory(inventory) {
    PKXProgressionHandler::OnLevelCleared().Add(this, &BonusLevelService::RecordWin);
    PKXProgressionHandler::OnLevelPaid().Add(this, &BonusLevelService::RecordWin);
}

// Undoes both subscriptions of the constructor; otherwise the events would go on calling a service
// that is gone.
void BonusLevelService::Dispose() {
    PKXProgressionHandler::OnLevelCleared().Remove(this, &BonusLevelService::RecordWin);
    PKXProgressionHandler::OnLevelPaid().Remove(this, &BonusLevelService::RecordWin);
}

int BonusLevelService::BonusLevelCompleted() const {
    return CompletedArea.Get();
}

std::pair<CurrencyType, int> BonusLevelService::CurrentBonusLevelReward() const {
    return {RewardCurrency.Get(), RewardAmount.Get()};
}

int BonusLevelService::ChestsOpened() const {
    // With a total of 7 in area 3, 7 - 2 * 3 leaves 1 chest. A total of 4 that lags behind would
    // give -2 and counts as 0.
    return std::max(0, ChestsOfAllAreas.Get() - ChestsPerArea * _inventory.AreaIndex());
}

void BonusLevelService::SetChestsOpened(int areaIndex, int chests) {
    // Never lowers the total: one chest in area 3 stores 7, and a late call for one chest in area
    // 2 comes to 5 and changes nothing.
    ChestsOfAllAreas.Set(std::max(ChestsOfAllAreas.Get(), ChestsPerArea * areaIndex + chests));
}

bool BonusLevelService::ReturningFromBonusLevel() const {
    return GameModeRuntimeManager::Instance().GameModeVariant == Variant;
}

Task<void> BonusLevelService::EnterBonusLevel(int areaIndex) {
    if (_isEntering || !LoadingManager::IsInMainMenu()) co_return;
    // Turns away further calls while this one waits for the last level to be settled.
    _isEntering = true;
    while (LoadingManager::IsInMainMenu() && MainMenuMetaController::IsLastLevelPending())
        co_await NextFrame();
    _isEntering = false;
    if (!LoadingManager::IsInMainMenu()) co_return; // the player has begun another level
    PKXProgressionHandler::Instance()->SetLastGameMode(PKXProgressionHandler::GameMode);
    EventManager::Instance()->PrepareForInGameEvents();
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) cloud->SaveStats();

    int number = areaIndex + 1;
    std::unique_ptr<LevelConfigFile> level = LoadBonusLevel(number);
    // The assignment inside the call keeps number in step with the level found, as
    // CustomLevelIndex is set from it below. Area 4 tries level 5 and then level 1.
    if (level == nullptr) level = LoadBonusLevel(number = 1); // for areas without one of their own
    if (level == nullptr) {
        Log::Error("There is no bonus level");
        co_return;
    }
    // Set only once a level has been found, so that a failed attempt leaves no mark that would
    // turn a later ordinary win into a bonus win.
    GameModeRuntimeManager::Instance().GameModeVariant = Variant;
    GameModeRuntimeManager::Instance().CustomLevelIndex = number;
    ClearLevelStats(); // of the level before
    const std::string scene = ToText(ScenesInBuild::Match3);
    ScreenFader::Dissolve(0.25f);
    LoadingManager::Instance()->SwapScenes(scene, ToText(ScenesInBuild::MainMenuScene), scene, false);
    OnBonusLevelStateChanged()(true);
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    player.CacheWinStreaks(); // its win is added to these
    AnalyticsEventService::InitializeLevelAttempt(
        areaIndex + 1, "bonus", true, false, player.GetTotalWinStreak(), player.GetBonusWinStreak(),
        player.GetNumCoins(), level->TotalMoves, player.GetNumLives());
}

// Both level events lead here, for ordinary levels too, which the first check drops. Running twice
// for one win does no harm to the count, since values are overwritten and not added up.
void BonusLevelService::RecordWin() {
    if (!ReturningFromBonusLevel()) return;
    const auto [currency, amount] = PKXProgressionHandler::Instance()->GetLevelReward();
    CompletedArea.Set(_inventory.AreaIndex());
    RewardCurrency.Set(currency);
    RewardAmount.Set(amount);
}

void BonusLevelService::UpdateBonusLevelStatus() {
    if (!PKXProgressionHandler::Instance()->WasGameWon())
        return Log::Info("PKXProgressionHandler.Instance.WasGameWon is false");
    RecordWin();
}

// The variant stays set, so ReturningFromBonusLevel remains true until ResetBonusLevel is called.
void BonusLevelService::OnReturnFromBonusLevel() {
    OnBonusLevelStateChanged()(false);
    ClearLevelStats();
}

void BonusLevelService::ResetBonusLevel() {
    Log::Info("[Challenges] Resetting Bonus Level");
    GameModeRuntimeManager::Instance().GameModeVariant.clear();
    GameModeRuntimeManager::Instance().CustomLevelIndex = 0;
}

}
