/*
 * Prepares the menu for the next level and starts it. OnStarted wires the buttons and shows the
 * level's difficulty and goals; the first OnFrame then plays back what the last level brought.
 * Play either swaps scenes or, when no level can be entered, opens the dialog for lives. The
 * counters may lag behind the player's true balance while rewards fly, so code here changes them
 * by differences.
 */
#include "app/Menu/StartScreen.h"

#include "app/Menu/LevelSelect/LevelSelectGoal.h"
#include "app/Menu/LevelSelect/StageSelectButtonController.h"
#include "app/Save/PKXProgressionHandler.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/GameModes/GameModeInterface.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Loading/LoadingManager.h"
#include "common/Progression/InGameStats.h"
#include "common/Rewards/RewardUIManager.h"
#include "common/UI/CounterUI.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Button.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/GameMode/Match3GameSettings.h"

namespace Snorb {

namespace {

const std::string Mode(PKXProgressionHandler::GameMode);

// Null while there is no progression handler, so callers test it before use.
PKXProgressionHandler* Player() {
    return ProgressionHandler::Exists() ? As<PKXProgressionHandler>(ProgressionHandler::Instance()) : nullptr;
}

}

void StartScreen::OnStarted() {
    _play->click.Add(this, &StartScreen::StartNextLevel);
    _settings->click.Add(*this, [this] { OpenOnce(_settingsDialog, _settingsTemplate); });
    // A press does nothing when the lives are full.
    _lives->click.Add(*this, [this] {
        if (Player() != nullptr && Player()->GetNumLives() < Player()->GetMaxLives()) OpenLives();
    });
    ShowNextLevel();
}

// Without a level config the play button is disabled, the difficulty is NONE and no goals appear;
// without settings only the goals are left out. Goals are added and earlier ones are not removed,
// which suits the single call from OnStarted.
void StartScreen::ShowNextLevel() {
    const auto config = LoadLevelConfig::LoadLevel<LevelConfigFile>(
        Mode, std::abs(GameModeInterface::GetCurrentLevel(Mode))); // random ones are negative
    _play->SetInteractable(config != nullptr);
    _difficulty->SetUpLevelDifficulty(config != nullptr ? config->LevelDifficulty : LevelDifficulty::NONE);
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>(Mode);
    if (config == nullptr || settings == nullptr) return;
    for (const LevelGoal& goal : config->Goals)
        Instantiate(*_goalTemplate, _goals.Get())->Init(goal, *settings);
}

// In the first step, when the counters show what he owns.
void StartScreen::OnFrame() {
    // The flag is set before the call, so the welcome is tried once, even if it returns early.
    if (!std::exchange(_isWelcome, true)) WelcomeBack();
}

void StartScreen::WelcomeBack() {
    PKXProgressionHandler* player = Player();
    InGameStats* stats = InGameStats::Instance();
    RewardUIManager* flights = RewardUIManager::Instance();
    if (player == nullptr || stats == nullptr) return;
    const bool hasWon = player->WasGameWon();
    const int coins = player->GetLevelReward().second;
    const int stars = stats->StatsCache().Get<int>(StatDescriptions::NUM_STARS);
    // Cleared after the stars are read but before the return for a lost level, so these stars are
    // not shown again at a later visit.
    stats->ClearCache();
    if (!hasWon || flights == nullptr) return;
    if (coins > 0) {
        // The balance already includes the reward, so the counter first steps back: with 500 coins
        // owned and 40 won it starts at 460, and 40 fly in.
        _coins->SetNumber(player->GetNumCoins() - coins, false);
        flights->ShowCoins(coins);
    }
    // With fewer stars owned than won, the counter would start below zero, so nothing flies.
    if (stars > 0 && player->GetNumStars() >= stars) {
        _stars->SetNumber(player->GetNumStars() - stars, false);
        flights->SpawnReward({}, RewardUIManager::RewardType::STAR, stars, {});
    }
}

void StartScreen::StartNextLevel() {
    LoadingManager* loading = LoadingManager::Instance();
    PKXProgressionHandler* player = Player();
    // A press during a load is ignored, so the level is not prepared a second time.
    if (loading == nullptr || loading->IsLoading() || player == nullptr) return;
    if (!player->CanEnterLevel()) return OpenLives();
    player->PrepareToEnterNextLevel();
    loading->SwapScenes(Mode, "MainMenuScene", Mode, true);
}

// Callers must have checked that Player() is not null, since the balance is read here at each
// opening.
void StartScreen::OpenLives() {
    OpenOnce(_outOfLivesDialog, _outOfLivesTemplate);
    // He may pay for lives there, while what he has won still flies to the counter.
    _outOfLivesDialog->SetOnOpenDialog([self = Ref(this), owned = Player()->GetNumCoins()] {
        // Adds the difference instead of setting the total: with 900 coins at the opening and 500
        // now, the counter changes by -400 and still leaves room for coins in flight.
        if (self != nullptr && Player() != nullptr) self->_coins->Add(Player()->GetNumCoins() - owned, false);
    });
}

void StartScreen::OpenOnce(Ref<BasePopupDialogController>& dialog,
                           const BasePopupDialogController* dialogTemplate) {
    // The dialog is passed by reference so that the new instance stays in the caller's member and
    // is reused next time.
    if (dialog == nullptr) dialog = Instantiate(*dialogTemplate);
    dialog->OpenDialog();
}

DESCRIBE(StartScreen) {
    Field("_coins", &Self::_coins);
    Field("_stars", &Self::_stars);
    Field("_goals", &Self::_goals);
    Field("_goalTemplate", &Self::_goalTemplate);
    Field("_play", &Self::_play);
    Field("_difficulty", &Self::_difficulty);
    Field("_settings", &Self::_settings);
    Field("_lives", &Self::_lives);
    Field("_settingsTemplate", &Self::_settingsTemplate);
    Field("_outOfLivesTemplate", &Self::_outOfLivesTemplate);
}

}
