/*
 * Runs a level from loading to leaving. Loading reads the config, dresses the scene, fills the
 * board and begins the show, which may run before, after or under the control of a tutorial. All
 * these ways meet in DoDelayTasks, which gives the boosts and hands the level to the player.
 * EndGame creates the manager of the end sequence. From there ResumeGame continues the same
 * attempt, ReloadGame begins a new one from the config already loaded, or the mode quits to the
 * menu.
 */
#include "match3/GameMode/GameModeMatch3.h"

#include "common/Dialogs/MessageDialogController.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Items/ItemShopPopup.h"
#include "common/Items/PowerupManager.h"
#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/WinStreakManager.h"
#include "common/RemoteConfig/ABTesting_LevelData.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Widgets/BackgroundImage.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/Camera.h"
#include "match3/Board/AnimateBoard.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Character/AnimatedCharacterUI.h"
#include "match3/Character/CharacterUIController.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/BoostManager.h"
#include "match3/GameMode/Match3AnalyticsManager.h"
#include "match3/GameMode/StatDescriptions.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Goals/LevelGoalsUI.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Obstacles/Spawners/GemSpawnObstacleManager.h"
#include "match3/Obstacles/Spawners/GummySpawnManager.h"
#include "match3/Obstacles/Spawners/MailboxManager.h"
#include "match3/UI/LevelBackdrop.h"
#include "match3/UI/LevelDifficultyUISwapper.h"
#include "match3/WinStreak/Match3WinStreakABTest.h"

namespace Match3 {

namespace {

void PauseInput() {
    if (HandlePlayerClicks* input = HandlePlayerClicks::Instance()) input->OnPauseGame();
}
void ResumeInput() {
    if (HandlePlayerClicks* input = HandlePlayerClicks::Instance()) input->OnResumeGame();
}
// A second pause beside the plain one. Shop and settings use it, so closing them doesn't by itself
// end a plain pause that something else has set.
void SetMasterPause(bool isPaused) {
    HandlePlayerClicks* input = HandlePlayerClicks::Instance();
    if (input == nullptr) return;
    isPaused ? input->OnMasterPauseGame() : input->OnMasterUnpauseGame();
}

}

// ---- loading

void GameModeMatch3::AwakenMode() {
    _gameSettings = GameModeSettings::GetSettings<Match3GameSettings>(GAME_MODE);
    if (_backgroundImage != nullptr) _backgroundImage->SetImage(GameSettings().BackgroundImage);
}

void GameModeMatch3::LoadLevelIndex() {
    // A custom index of 1 or more goes before the player's progress and leaves the random mode as
    // it was. Otherwise level -37 is a random one and is loaded as 37.
    const int custom = GameModeRuntimeManager::Instance().CustomLevelIndex;
    if (custom >= 1) {
        _levelIndex = custom;
    } else {
        _inRandomMode = ProgressionHandler::Instance()->IsInRandomMode(GAME_MODE);
        _levelIndex = std::abs(GetCurrentLevel(GAME_MODE)); // random ones are negative
    }
}

// Leaves _config null when there is no level or when it has a mistake. LoadAndInitialize and
// StartMode test for that.
void GameModeMatch3::LoadConfig() {
    LoadLevelIndex();
    _variant = GameModeRuntimeManager::Instance().GameModeVariant;
    _config = LoadLevelConfig::LoadLevel<LevelConfigFile>(GAME_MODE, _levelIndex, _variant);
    if (_config == nullptr) return;
    const std::string mistake = _config->FindMistake(GameSettings().MaxBoardSize);
    if (!mistake.empty()) {
        Log::Error("Level " + std::to_string(_levelIndex) + " can't be played: " + mistake);
        _config = nullptr;
        return;
    }
    // The adjusted numbers are written back into the config, so a retry, which copies from it,
    // gets the same moves as the first attempt.
    _config->TotalMoves = ABTesting_LevelData::AdjustMoveCount(_levelIndex, _variant, _config->TotalMoves);
    _config->CoinColorType =
        ABTesting_LevelData::AdjustCoinColor(_levelIndex, _variant, _config->CoinColorType);
}

Routine GameModeMatch3::LoadAndInitialize() {
    // There are two slots: this one for callers that need this class, the one in SetInstance for
    // those that know the base class alone.
    _instance.Replace(*this);
    SetInstance();
    RetryCount = IAPRetryCount = _reloadCount = 0;
    LoadConfig();
    if (_config == nullptr) {
        TellOfMissingLevel();
        // Leaves before _isLoaded is set. The mode stays unloaded, and the message leads the
        // player back to the menu.
        co_return;
    }
    DressScene();
    CreateSettingsMenu();
    CreateWinStreakManager();
    _hintSystemEnabled = GameSettings().HintSystemEnabled;
    if (TutorialManager* tutorials = TutorialManager::Instance())
        tutorials->Initialize("Match3TutorialDescriptions");
    if (AnimatedCharacterUI* character = CharacterUIController::Character())
        character->Initialize(_levelIndex, _inRandomMode, false);
    // Working copies: play changes these, and the config keeps the values that ReloadGame starts
    // from.
    _goals = _config->Goals;
    _movesRemaining = _config->TotalMoves;
    Board::Instance()->Init(_config);
    SendLevelStartAnalytics();
    if (_levelDifficultyUISwapper != nullptr && GameSettings().SkinUIForLevelDifficulty)
        _levelDifficultyUISwapper->SkinForDifficulty(GetLevelDifficulty());
    if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance()) analytics->CreateNewPayload();
    if (AnimateBoard* show = AnimateBoard::Instance()) {
        // Added here and not in BeginShow, which runs for each attempt: a second listener would
        // call OnBoardShown twice for one show.
        show->AddListener([mode = Ref(this)] {
            if (mode != nullptr) mode->OnBoardShown();
        });
    }
    BeginShow();
    _boosterAndPowerupSettings = GameModeSettings::GetBoosterAndPowerupGameModeSettings(GAME_MODE, _variant);
    SetUpPowerupBar();
    _isLoaded = true;
    co_await NextFrame();
}

void GameModeMatch3::TellOfMissingLevel() {
    Log::Error("There is no level " + std::to_string(_levelIndex) + " to play.");
    const MessageDialogController* blueprint =
        Assets::Template<MessageDialogController>("Dialogs/MissingLevelDialog");
    // Without the dialog there is nothing the player could confirm, so the mode quits at once.
    if (blueprint == nullptr) return RequestQuitToMenu();
    MessageDialogController* dialog = Instantiate(*blueprint, uiRoot.Get());
    dialog->Initialize(LocalisedText("Level", "missing").Text(), {}, {}, [mode = Ref(this)] {
        if (mode != nullptr) mode->RequestQuitToMenu();
    });
    dialog->OpenDialog();
}

void GameModeMatch3::DressScene() {
    const bool isBonus = GetLevelDifficulty() == LevelDifficulty::BONUS;
    const LevelScenery& scenery = LevelSceneries::Of(_levelIndex, isBonus);
    // A background image in the settings takes the place of the level's own scenery.
    if (_backdrop != nullptr && GameSettings().BackgroundImage == nullptr) _backdrop->Show(scenery);
    PlayMusic();
    if (LevelGoalsUI* goals = LevelGoalsUI::Instance(); goals != nullptr && isBonus)
        goals->SetText(LocalisedText("Level", "bonus_goal").Text());
    if (_levelText == nullptr) return;
    // Bonus goes before random: a bonus level in random mode is still called a bonus level.
    _levelText->SetText(LocalisedText("EndGame", isBonus         ? "bonus_level"
                                                 : _inRandomMode ? "random_level"
                                                                 : "level"));
    _levelText->SetArguments({_levelIndex});
}

void GameModeMatch3::CreateSettingsMenu() {
    // One menu is enough, so one that exists already is kept.
    if (InGameSettingsMenuController::Instance() != nullptr) return;
    const SceneObject* blueprint = GameSettings().InGameSettingsTemplate;
    if (blueprint == nullptr) return Log::Warning("The game settings have no in-level settings template.");
    if (_settingsButton == nullptr) return; // nobody could open it
    SceneObject* menu = Instantiate(*blueprint, uiRoot.Get());
    menu->SetName("InGameSettingsScreen");
    menu->GetComponent<InGameSettingsMenuController>()->Init(_inGameSettingsUICamera, 10,
                                                             &_settingsButton->Owner());
}

void GameModeMatch3::CreateWinStreakManager() {
    const Match3GameSettings& settings = GameSettings();
    // The test alone doesn't decide. Where the alternate template is missing, the normal manager
    // is used.
    const bool useAlternate =
        Match3WinStreakABTest::UseAlternateSystem() && settings.WinStreakAlternateManagerTemplate != nullptr;
    const SceneObject* blueprint =
        useAlternate ? settings.WinStreakAlternateManagerTemplate : settings.WinStreakManagerTemplate;
    // Placed beside this object, under the same parent, and not below it.
    if (blueprint != nullptr) Instantiate(*blueprint, Owner().Parent());
}

void GameModeMatch3::SetUpPowerupBar() {
    PowerupManager* bar = PowerupManager::Instance();
    if (bar == nullptr) return;
    // A reshuffle behind the shop ends a plain pause.
    const auto onOpen = [] {
        PauseInput();
        // The master pause is added because the plain one may end while the shop is open.
        SetMasterPause(true);
    };
    // What was bought is being aimed now, unless the board still moves.
    const auto onLeave = [] {
        SetMasterPause(false);
        // The master pause goes first. Then the plain one is lifted too, if it is still on, so the
        // player can aim at the board.
        if (HandlePlayerClicks::Instance()->IsPaused()) ResumeInput();
    };
    // Bonus levels and those after the last one have numbers of their own, which lock nothing again.
    const bool isAside = _inRandomMode || !_variant.empty();
    // After 120 completed levels, a random level counts as 121 here, whatever its own number is.
    const int level =
        isAside ? ProgressionHandler::Instance()->GetLevelsCompleted(GAME_MODE) + 1 : _levelIndex;
    bar->Setup(_boosterAndPowerupSettings, level, onOpen, onLeave, GameSettings().PowerupShopPopup,
               GameSettings().AddButtonGraphic, onLeave);
    // While a tutorial is due in an attempt that isn't loaded yet, new items stay as Setup left
    // them. DoDelayTasks finishes the unlocking later.
    if (!_isLoaded && ChooseFlow() != InitializationFlow::NoTutorial) return;
    bar->FinishDoUnlock(); // what is new is free in its lesson alone
    // Nothing can be selected before the level starts. DoDelayTasks switches the bar on.
    bar->ToggleAllSelectables(false, false);
}

void GameModeMatch3::StartMode() {
    // Without a level there is no board to border and nothing to start.
    if (_config == nullptr) return;
    Board::Instance()->GetBoardView().SetTileBorders();
    _onStartAction();
}

// ---- showing the board, with or without a tutorial

GameModeMatch3::InitializationFlow GameModeMatch3::ChooseFlow() const {
    const TutorialGameInfo& tutorial = _config->TutorialGameInfo;
    // The first level teaches the game itself.
    const bool areTutorialsOn =
        GameSettings().EnableTutorials || EqualsIgnoreCase(_config->LevelName, "LEVEL1");
    // One reason is enough to go without: tutorials switched off, a random level, no trigger at
    // the start, or no manager to run them.
    if (!areTutorialsOn || _inRandomMode || !tutorial.TriggerOnStart ||
        TutorialManager::Instance() == nullptr)
        return InitializationFlow::NoTutorial;
    // Stage 0 or more means that the board appears when the tutorial gets there. With -1 the board
    // is shown first and the tutorial follows.
    return tutorial.DelayStartUntilTutorialStage >= 0 ? InitializationFlow::TutorialControlsAnimate
                                                      : InitializationFlow::TutorialAfterAnimate;
}

// Of each attempt. The tutorial forgets its listeners after their call, the board's show does not.
void GameModeMatch3::BeginShow() {
    // Cleared for each attempt. If _isStarted were left true after a retry, DoDelayTasks would
    // return at once and the level would get no boosts.
    _isBoardShown = _isStarted = false;
    _flow = ChooseFlow();
    if (_flow == InitializationFlow::NoTutorial) return ShowBoard();
    TutorialManager& tutorials = *TutorialManager::Instance();
    tutorials.TutorialBeginAddListener([] {
        ResumeInput();
        PowerupManager::Toggle(false);
    });
    tutorials.TutorialEndAddListener([mode = Ref(this)] {
        if (mode != nullptr) mode->OnTutorialEnd();
    });
    if (_flow == InitializationFlow::TutorialAfterAnimate) return ShowBoard();
    // Has to be in place before StartTutorial: stage 0 could begin while the tutorial loads, and
    // the board would never be told to appear.
    tutorials.TutorialStageStartAddListener(_config->TutorialGameInfo.DelayStartUntilTutorialStage,
                                            [mode = Ref(this)] {
                                                if (mode != nullptr) mode->ShowBoard();
                                            });
    StartTutorial();
}

void GameModeMatch3::ShowBoard() {
    Board::Instance()->GetBoardView().InitialShowUI();
    AnimateBoard* show = AnimateBoard::Instance();
    // Without an animation the board counts as shown at once, so the flow goes on in the same way.
    if (show == nullptr) return OnBoardShown();
    // The first attempt plays the opening show, a retry repeats it on the refilled board.
    show->HasBoardBeenShown() ? show->Redo() : show->InitialShowBoard();
}

void GameModeMatch3::OnBoardShown() {
    // Set before the branches, because a tutorial that can't be loaded ends within StartTutorial.
    // OnTutorialEnd then sees a shown board and starts the level instead of showing the board once
    // more.
    _isBoardShown = true;
    switch (_flow) {
    case InitializationFlow::NoTutorial:
        return DoDelayTasks();
    case InitializationFlow::TutorialAfterAnimate:
        return StartTutorial();
    case InitializationFlow::TutorialControlsAnimate:
        TutorialManager& tutorials = *TutorialManager::Instance();
        // A running tutorial was waiting for the board and moves on. If it has ended or never
        // loaded, OnTutorialEnd has brought the board up, and the level starts now.
        return tutorials.IsTutorialRunning() ? tutorials.DoManualAdvance() : DoDelayTasks();
    }
}

// One that is missing must not keep the level from starting.
void GameModeMatch3::StartTutorial() {
    if (!TutorialManager::Instance()->Load(_config->TutorialGameInfo.Name, false)) OnTutorialEnd();
}

void GameModeMatch3::OnTutorialEnd() {
    // If the tutorial ends before the board appears, the board is shown first, and OnBoardShown
    // then leads to DoDelayTasks.
    _isBoardShown ? DoDelayTasks() : ShowBoard();
}

// ---- the start

// Once in each attempt: boosts must not come twice.
void GameModeMatch3::DoDelayTasks() {
    // Sets the flag and reads its old value in one step. The end of a tutorial and the end of the
    // show may both lead here, and the second call does nothing.
    if (std::exchange(_isStarted, true)) return;
    // The tutorial had opened the input for its lesson. It is closed again while the boosts are
    // placed, and GiveStartBonuses sees to opening it.
    if (_flow != InitializationFlow::NoTutorial) PauseInput();
    if (InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance()) {
        menu->SetUp([mode = Ref(this)] {
            // The question closes by itself when the level is won, also under a finger.
            if (mode == nullptr || InGameSettingsMenuController::Instance()->IsClosing()) return;
            if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance())
                analytics->SendLevelAttempt(Match3AnalyticsManager::AttemptOutcomeType::ABORT);
            mode->SendLevelQuitAnalytics();
            mode->RequestQuitToMenu();
        });
        menu->AddSettingsOpenListener([] { SetMasterPause(true); });
        menu->AddSettingsCloseListener([] { SetMasterPause(false); });
    }
    if (PowerupManager* bar = PowerupManager::Instance()) {
        bar->FinishDoUnlock();
        bar->ToggleAllSelectables(true, false);
    }
    // Must come before ResetInGameStats: the chosen boosts are counted in the same cache that the
    // reset clears.
    GiveStartBonuses();
    ResetInGameStats();
}

// The boosts that the player chose, or bought with a continue, then what his win streak earns him.
void GameModeMatch3::GiveStartBonuses() {
    InGameStats& stats = *InGameStats::Instance();
    BoostManager* boosts = BoostManager::Instance();
    // With no boost manager nothing would report that placing is done, so the input is opened
    // here.
    if (boosts == nullptr) return ResumeInput();
    // The listener is added before StartBoosts, which may finish at once when nothing was chosen.
    // Whether this is the first start is fixed now. After a continue RetryCount is at least 1, so
    // the streak bonus isn't given again.
    boosts->OnCompleteSpawnAddListener([isFirstStart = RetryCount == 0] {
        WinStreakManager* streak = WinStreakManager::Instance();
        // Where the streak bonus follows, this listener returns without opening the input or the
        // powerup bar.
        if (isFirstStart && streak != nullptr) return streak->GiveStreakBonus();
        ResumeInput();
        PowerupManager::Toggle(true);
    });
    std::vector<std::string> chosen;
    for (int number = 1; number <= StatDescriptions::NUM_TYPES_OF_BOOSTS; number++) {
        const std::string key =
            Common::StatDescriptions::Numbered(Common::StatDescriptions::NUM_BOOST, number);
        // Turns a count into repeated keys: 2 of the first boost add "NUM_BOOST1" twice, a
        // negative count adds nothing, and 250 adds 100.
        chosen.insert(chosen.end(), size_t(std::clamp(stats.StatsCache().Take(key), 0, 100)), key);
    }
    boosts->StartBoosts(std::move(chosen));
}

void GameModeMatch3::ResetInGameStats() {
    InGameStats& stats = *InGameStats::Instance();
    stats.ClearCache();
    // Mode and variant are written again because the clearing has removed them too.
    stats.StatsCache().Set(Common::StatDescriptions::GAME_TYPE, GAME_MODE);
    stats.StatsCache().Set(Common::StatDescriptions::GAME_VARIANT, _variant);
}

// ---- the end, and what may come after it

void GameModeMatch3::EndGame(bool forceWin) {
    // The end can be reached more than once, for example by a last move and a forced win. The
    // first manager stays and its outcome stands.
    if (EndGameManager::Instance() != nullptr) return;
    const SceneObject* blueprint = GameSettings().EndGameManagerTemplate;
    if (blueprint == nullptr) {
        Log::Warning("The game settings have no end-game manager template.");
        // Without an end sequence the player would be stuck on a finished board, so the mode
        // quits.
        return RequestQuitToMenu();
    }
    if (HandlePlayerClicks* input = HandlePlayerClicks::Instance()) input->OnEndGame();
    EndGameManager* manager = Instantiate(*blueprint)->GetComponent<EndGameManager>();
    // Set right after creation, before the states ask for it: WaitForRestEndGameState reads it to
    // choose between win and loss.
    manager->ForceWin = forceWin;
    manager->SetCompleteCallback([mode = Ref(this)] {
        if (mode != nullptr) mode->RequestQuitToMenu();
    });
}

void GameModeMatch3::ResumeGame(bool isCarousel) {
    // Raised before GiveStartBonuses, which takes a count of 0 for the first start and would give
    // the streak bonus again.
    RetryCount++;
    // The flag adds 1 or 0, so purchases from the offers are counted among the continues and also
    // by themselves.
    IAPRetryCount += isCarousel;
    if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance()) analytics->AddContinueUsed();
    PieceCollectionManager::Instance()->OnResumeGame();
    if (InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance())
        menu->SetAvailable(true);
    // A continue may have brought boosts. They are placed by the same path as at the start.
    GiveStartBonuses();
    if (AnimatedCharacterUI* character = CharacterUIController::Character()) {
        // Reads the moves as they are now, so those that the continue grants have to be added
        // before this call. With a limit of 5, five moves left still count as low.
        const bool isLow = _movesRemaining <= GameSettings().LowMovesValue;
        if (isLow && GetLevelDifficulty() != LevelDifficulty::BONUS) {
            character->DoLowMoves();
        } else {
            character->DoIdle();
        }
    }
    ResumeInput();
    SetMasterPause(false);
}

void GameModeMatch3::ReloadGame() {
    _reloadCount++;
    // While this is false, WaitForRestEndGameState does nothing, so the half-cleared board can't
    // decide an outcome.
    _isLoaded = _isWon = false;
    RetryCount = IAPRetryCount = 0;
    ProgressionHandler::Instance()->ResetCachedWinStreaks();
    ProgressionHandler::Instance()->ResetCachedLossStreaks();
    SetMasterPause(false);
    // Goals and moves come from the config in memory. No level is read again, so _config must not
    // be null here.
    _goals = _config->Goals;
    _movesRemaining = _config->TotalMoves;
    _movesInProgress = 0;
    SendLevelRetryAnalytics();
    if (AnimatedCharacterUI* character = CharacterUIController::Character())
        character->Initialize(_levelIndex, _inRandomMode, true);
    // Actions of the last attempt would otherwise run once more in StartMode, on a board that no
    // longer exists.
    ClearOnStartAction();
    // Also drops listeners that were still waiting for boosts to be placed, so the new start
    // doesn't call them.
    if (BoostManager* boosts = BoostManager::Instance()) boosts->Reset();
    Board::Instance()->Clear();
    GoalsManager::Instance()->Reset();
    if (LevelGoalsUI* goals = LevelGoalsUI::Instance()) goals->Clear();
    if (JellyManager* jelly = JellyManager::Instance()) jelly->Reset();
    if (GemSpawnObstacleManager* spawners = GemSpawnObstacleManager::Instance()) spawners->Reset();
    if (MailboxManager* mailboxes = MailboxManager::Instance()) mailboxes->Reset();
    if (GummySpawnManager* gummies = GummySpawnManager::Instance()) gummies->Reset();
    if (FlyToUIParent* flights = FlyToUIParent::Instance()) flights->Clear();
    // Comes after the resets above. The other way round they would wipe what the new board has
    // just set up.
    Board::Instance()->Init(_config);
    StartMode();
    if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance()) analytics->CreateNewPayload();
    SetUpPowerupBar();
    // Follows StartMode and the powerup bar, since without a tutorial or an animation it can run
    // straight through to DoDelayTasks.
    BeginShow();
    _isLoaded = true;
}

Routine GameModeMatch3::ShutdownAndUnload() {
    _isLoaded = false; // what still falls on the board decides nothing any more
    const EndGameManager* endGame = EndGameManager::Instance();
    // A level that couldn't be loaded counts as won here, so a missing level doesn't cost the
    // player his streak.
    const bool isWon = _config == nullptr || DidPlayerWin() || (endGame != nullptr && endGame->ForceWin);
    const bool isDecided = endGame != nullptr && endGame->IsDecided(); // then the end game has done so itself
    // Leaving in the middle of play ends the streak: there is no end game yet, and the goals are
    // open.
    if (!isWon && !isDecided) WinStreakManager::SetStreaks(false);
    co_await NextFrame();
}

DESCRIBE(GameModeMatch3) {
    Field<&Self::_timeBeforeLeavingScene>();
    Field<&Self::_inGameSettingsUICamera>();
    Field<&Self::_settingsButton>();
    Field<&Self::uiRoot>();
    Field<&Self::_levelDifficultyUISwapper>();
    Field<&Self::_backgroundImage>();
    Field<&Self::_backdrop>();
    Field<&Self::_levelText>();
}

}
