#include "common/Menu/MainMenuMetaController.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/SuperDiscoBallEventIcon.h"
#include "common/Flourishes/UIFlourish.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Menu/MainMenuMetaControllerException.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/WinStreak/WinStreakCTAButton.h"
#include "engine/Core/Describe.h"

namespace Common {

namespace {

using State = MainMenuMetaController::UIUpdateState;

ProgressionHandler& Player() {
    return *ProgressionHandler::Instance();
}

void RefreshLives() {
    NewLivesTimerManager::Instance()->UpdateState();
}

void SetMenuInput(bool enabled) {
    MainMenuInputController* menu = MainMenuInputController::Instance();
    if (menu != nullptr) enabled ? menu->EnableMainMenuInput() : menu->DisableMainMenuInput();
}

}

void MainMenuMetaController::OnStarted() {
    _updateState = State::NONE;
    SetupForTutorials();
    EventManager::Instance()->SetUpRunningEvents();
    StartRoutine(OnSceneLoadUpdateUI());
}

void MainMenuMetaController::OnDestroyed() {
    if (Instance() != this) return;
    EventManager::Instance()->PauseEventUpdates(false);
}

// ---- the sequence

Routine MainMenuMetaController::OnSceneLoadUpdateUI() {
    while (_updateState != State::DONE) {
        Log::Info(Format("[MetaController] Update state is {0}", _updateState));
        co_await RunStep();
        _updateState = State(int(_updateState) + 1);
        co_await NextFrame();
    }
    _updateState = State::NONE;
}

Routine MainMenuMetaController::RunStep() {
    switch (_updateState) {
    case State::NONE:
        RefreshLives();
        co_await Update1_HUDValues();
        co_await Update2_HandleRandomMode();
        break;
    case State::COINS:
        co_await Update3_GiveLevelRewards();
        break;
    case State::OTHER_REWARDS:
        co_await Update4_GiveOtherRewards();
        break;
    case State::TUTORIAL:
        co_await Update5_ShowTutorial();
        break;
    case State::EVENTS:
        co_await Update6_Events();
        break;
    case State::EVENTS2:
        co_await Update7_Events2();
        break;
    case State::PLAYERSURVEY:
        QueuePlayerSurvey();
        CheckLogInReminder();
        break;
    case State::SHOWPOPUPS:
        PopupManager::Instance()->ShowQueuedPopups();
        break;
    case State::CLEANUP:
        co_await Update10_Cleanup();
        _isLevelForgotten = true;
        break;
    case State::STARS: // they fly with the coins
    case State::DONE:
        break;
    }
}

int MainMenuMetaController::LevelStat(std::string_view key) {
    return InGameStats::Instance()->StatsCache().Get<int>(key);
}

bool MainMenuMetaController::HasRewardsToGive() {
    return RewardUIManager::Instance() != nullptr && Player().WasGameWon();
}

Routine MainMenuMetaController::Update1_HUDValues() {
    HasRewardsToGive() ? UpdateHUDValuesToPreRewards() : UpdateHUDValuesToTotal();
    if (_winStreakCTAButton != nullptr) _winStreakCTAButton->Init(HasRewardsToGive(), {});
    if (_superDiscoBallEventIcon != nullptr) _superDiscoBallEventIcon->UpdateEventStatus();
    co_await NextFrame();
}

void MainMenuMetaController::UpdateHUDValuesToTotal() {
    UpdateCoinsText();
    if (_starsHUDView != nullptr) _starsHUDView->SetStarsText();
}

void MainMenuMetaController::UpdateHUDValuesToPreRewards() {
    _levelReward = Cargo(EventRewardType::Coins, LevelStat(StatDescriptions::NUM_COINS));
    UpdateCoinsText();
    if (_starsHUDView != nullptr)
        _starsHUDView->SetStarsText(StarsBeforeLevel(Player().GetNumStars()), false);
}

int MainMenuMetaController::StarsBeforeLevel(int total) {
    const bool isEndless = Player().GetStartedRandomMode(Player().GetLastGameMode());
    return isEndless ? total : total - LevelStat(StatDescriptions::NUM_STARS);
}

Routine MainMenuMetaController::Update2_HandleRandomMode() {
    const std::string mode = Player().GetLastGameMode();
    if (!Player().IsInRandomMode(mode) || Player().GetStartedRandomMode(mode)) co_return;
    SetMenuInput(false);
    co_await NextFrame();
}

Routine MainMenuMetaController::Update3_GiveLevelRewards() {
    if (!HasRewardsToGive()) co_return;
    co_await Update3a_GiveStars();
    co_await Update3b_GiveCoins();
}

Routine MainMenuMetaController::Update3a_GiveStars() {
    return FlyStars(std::string(StatDescriptions::DEFAULT_REWARDS_KEY),
                    LevelStat(StatDescriptions::NUM_STARS));
}

Routine MainMenuMetaController::FlyStars(std::string key, int amount) {
    const auto hasArrived = std::make_shared<bool>(false);
    const RewardItemUI* star = RewardUIManager::Instance()->SpawnReward(
        key, RewardUIManager::RewardType::STAR, amount, {.onComplete = [hasArrived] { *hasArrived = true; }});
    if (_starsHUDView != nullptr) _starsHUDView->SlideIn();
    if (star != nullptr) co_await Until([hasArrived] { return *hasArrived; });
    if (_winStreakCTAButton != nullptr) _winStreakCTAButton->Animate();
}

Routine MainMenuMetaController::Update3b_GiveCoins() {
    const auto haveArrived = std::make_shared<bool>(false);
    RewardUIManager::CoinFlight flight{.onComplete = [haveArrived] { *haveArrived = true; },
                                       .showText = true};
    flight.onCoinCollect = [self = Ref(this)](int value) {
        if (self != nullptr) self->AddToCoinText(value, true);
    };
    ToggleCoinsHudViewCanvas(true);
    const CoinRewardUIManager* coins = RewardUIManager::Instance()->SpawnCoinReward(
        StatDescriptions::DEFAULT_REWARDS_KEY, LevelStat(StatDescriptions::NUM_COINS), std::move(flight));
    _levelReward.Land();
    if (coins != nullptr) co_await Until([haveArrived] { return *haveArrived; });
    ToggleCoinsHudViewCanvas(false);
    CoinsCompleted();
}

Routine MainMenuMetaController::Update4_GiveOtherRewards() {
    co_await NextFrame();
}

Routine MainMenuMetaController::Update5_ShowTutorial() {
    if (_tutorialToRun.empty()) co_return;
    SetMenuInput(true);
    SetupTutorialListeners();
    if (TutorialManager* tutorials = TutorialManager::Instance()) tutorials->Load(_tutorialToRun, true);
    _tutorialToRun.clear();
    co_await Until([this] { return !TutorialManager::IsRunning() && !_uiIsAnimatingIn; });
}

bool MainMenuMetaController::ReportMissingManagers() {
    if (RewardUIManager::Instance() != nullptr) return false;
    const MainMenuMetaControllerException report(Format("{0},{1}\n{2}", Player().GetLevelsCompleted("Match3"),
                                                        Player().WasGameWon(),
                                                        PopupManager::Instance()->GetStatus()));
    Log::Exception(report.what());
    SetMenuInput(true);
    return true;
}

Routine MainMenuMetaController::Update6_Events() {
    if (ReportMissingManagers()) {
        co_await NextFrame();
        co_return;
    }
    EventManager::Instance()->RunEventUpdates();
}

Routine MainMenuMetaController::Update7_Events2() {
    if (!AreEvents2Initialized()) co_return;
    StartEvents2();
    co_await Until([this] { return !AreEvents2Running(); });
}

void MainMenuMetaController::QueuePlayerSurvey() {
    if (!ShouldShowPlayerSurvey()) return;
    const Ref<MainMenuMetaController> self = this;
    PopupManager::Instance()->AddPopupToQueue(
        GetPlayerSurveyDialog(), [self] { return self != nullptr && self->ShouldShowPlayerSurvey(); },
        [self] { self->TryShowPlayerSurvey(); }, false, false);
}

Routine MainMenuMetaController::Update10_Cleanup() {
    // The player's next level does not wait for the server.
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) cloud->SaveStats();
    InGameStats::Instance()->ClearCache();
    co_return;
}

// ---- the counters

void MainMenuMetaController::OnIAPUpdateUI() {
    RefreshLives();
    UpdateHUDValuesToTotal();
}

void MainMenuMetaController::ShowCoins(bool animate) {
    _coinsHUDView->SetCoinsText(animate);
    if (_shopCoinsHUDView != nullptr) _shopCoinsHUDView->SetCoinsText();
}

void MainMenuMetaController::AddToStarText(int value, bool animate) {
    if (_starsHUDView != nullptr)
        _starsHUDView->SetStarsText(SaturatedSum(_starsHUDView->GetNumStarsShown(), value), animate);
}

void MainMenuMetaController::SpendStars(int cost) {
    if (_starsHUDView != nullptr) _starsHUDView->SpendStar(cost);
}

void MainMenuMetaController::ToggleCoinsHudViewCanvas(bool on) {
    _coinsHUDView->ToggleCanvasSortingOverride(on);
}

void MainMenuMetaController::UpdateProfileHUDView() {
    if (_profileHUDView != nullptr) _profileHUDView->SetProfileIcon();
}

void MainMenuMetaController::FlourishLevelButton() {
    if (_levelButtonFlourish != nullptr) _levelButtonFlourish->Play(true, true);
}

void MainMenuMetaController::FlourishIdleButton() {
    if (_idleButtonFlourish != nullptr) _idleButtonFlourish->Play(true, true);
}

DESCRIBE(MainMenuMetaController) {
    Field<&Self::_profileHUDView>();
    Field<&Self::_coinsHUDView>();
    Field<&Self::_starsHUDView>();
    Field<&Self::_shopCoinsHUDView>();
    Field<&Self::_superDiscoBallEventIcon>();
    Field<&Self::_winStreakCTAButton>();
    Field<&Self::_levelButtonFlourish>();
    Field<&Self::_idleButtonFlourish>();
    Operation<&Self::EnableUIIsAnimatingIn>();
    Operation<&Self::DisableUIIsAnimatingIn>();
}

}
