/*
 * Presents the next level and starts it. OpenDialog reads the level's config into _level and fills
 * in goals, streak bar, boosts and event bonus before it shows the dialog. TryLoadingGameMode then
 * checks that the player may enter, runs an advert break and either makes an offer or goes on to
 * Launch, which writes down the attempt, spends the boosts and changes the scene. _isLaunching
 * holds from the press until the scene changes or the offer appears, and blocks a second launch
 * and the closing of the dialog.
 */
#include "app/Menu/LevelSelect/StageSelectDialogController.h"

#include "app/Adverts/AdBreakService.h"
#include "app/Boot/LoadSceneButton.h"
#include "app/Events/EventBonusIconByIdSwapper.h"
#include "app/Menu/LevelSelect/LevelSelectGoal.h"
#include "app/Menu/LevelSelect/StageSelectButtonController.h"
#include "app/Navigation/ShopDialogs.h"
#include "app/Widgets/SceneObjectUtility.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Events/EventManager.h"
#include "common/GameModes/BoosterAndPowerupSettings.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Items/BoosterToggle.h"
#include "common/Items/ItemShopPopup.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Sound/SoundManager.h"
#include "common/Transitions/ScreenFader.h"
#include "common/TutorialKit/TutorialHook.h"
#include "common/Values/Lists.h"
#include "common/WinStreak/BaseWinStreakProgressBarUI.h"
#include "engine/App/App.h"
#include "engine/Core/Describe.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Text.h"
#include "match3/GameMode/Match3GameSettings.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/WinStreak/Match3WinStreakABTest.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Events/EventHelper.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Shop/PromoService.h"

namespace Snorb {

namespace {

const std::string Mode(PKXProgressionHandler::GameMode);

PKXProgressionHandler& Player() {
    return *PKXProgressionHandler::Instance();
}

}

// ---- what it shows

void StageSelectDialogController::SetUpInfoPanel() {
    const bool isRandom = Player().IsInRandomMode(Mode);
    // In random mode the level is the one the player has been given; otherwise 9 completed levels
    // lead to level 10.
    const int index = isRandom ? Player().GetRandomLevel() : Player().GetLevelsCompleted(Mode) + 1;
    // The same level in the same mode needs no second load, but its streak bar is set up afresh,
    // as the streak may have changed. The mode is compared too, since both modes can give the same
    // number.
    if (_level && _level->index == index && _level->isPluskMode == isRandom) return ShowStreakBar();
    const auto file = LoadLevelConfig::LoadLevel<LevelConfigFile>(Mode, index);
    // Without a config there is nothing to start. During a launch the button stays off even if the
    // config is found.
    _loadGameSceneButton->SetInteractable(file != nullptr && !_isLaunching);
    if (file == nullptr) return;
    _level = {.index = index,
              .moves = file->TotalMoves,
              .difficulty = file->LevelDifficulty,
              .isTutorial = !file->TutorialGameInfo.Name.empty() && file->TutorialGameInfo.TriggerOnStart,
              .isPluskMode = isRandom};
    SetUpLevelDifficulty(file->LevelDifficulty);
    // Goals of the level shown before must go first, or the new ones would join them in the list.
    for (LevelSelectGoal* goal : std::exchange(_goals, {})) {
        if (goal != nullptr) goal->Owner().Destroy();
    }

    const bool isBonus = file->LevelDifficulty == LevelDifficulty::BONUS;
    _normalLevelInfoParent->SetActive(!isBonus);
    _bonusLevelInfoParent->SetActive(isBonus);
    // Has to run before the goals are made: it switches the alternate goals area on or off, and an
    // area that is off gets no goals below.
    ShowStreakBar();
    const BaseWinStreakProgressBarUI* bar = StreakBar();
    _goalsParentRect->SetActive(bar == nullptr);
    // With no bar the goals go to the info panel, with the alternate bar to its own area. With the
    // other bar that area is off, so no goals are made here.
    SceneObject* const list = bar == nullptr ? _infoPanelViewParent : _winStreakAlternateGoalsArea;
    if (isBonus || list == nullptr || !list->ActiveSelf()) return;
    const auto& settings = *GameModeSettings::GetSettings<Match3GameSettings>(Mode);
    for (const LevelGoal& goal : file->Goals) {
        _goals.push_back(Instantiate(*_levelSelectGoalTemplate, list));
        _goals.back()->Init(goal, settings);
    }
}

void StageSelectDialogController::SetUpLevelDifficulty(LevelDifficulty levelDifficulty) {
    _hardLevelParent->SetActive(levelDifficulty == LevelDifficulty::MEDIUM);
    _superHardLevelParent->SetActive(levelDifficulty == LevelDifficulty::DIFFICULT);
    _levelButton->SetUpLevelDifficulty(levelDifficulty);
}

// Null while the bonus streak is locked; otherwise the test group decides between the two bars.
BaseWinStreakProgressBarUI* StageSelectDialogController::StreakBar() const {
    if (Player().IsBonusWinStreakLocked(false)) return nullptr;
    return Match3WinStreakABTest::UseAlternateSystem() ? _winStreakAlternateParent : _winStreakParent;
}

void StageSelectDialogController::ShowStreakBar() {
    BaseWinStreakProgressBarUI* bar = StreakBar();
    // On a bonus level just the alternate bar may show.
    if (_level->difficulty == LevelDifficulty::BONUS && bar != _winStreakAlternateParent) bar = nullptr;
    // Compares each bar with the chosen one, so at most one is on, and none when there is no
    // choice.
    for (const BaseWinStreakProgressBarUI* each : {_winStreakParent, _winStreakAlternateParent})
        SceneObjectUtility::SetSceneObjectActive(each, each == bar);
    SceneObjectUtility::SetSceneObjectActive(_winStreakAlternateGoalsArea,
                                             bar != nullptr && bar == _winStreakAlternateParent);
    if (bar == nullptr) return;
    bar->InitFromMainMenu(true, _levelScreenCanvasGroup, true);
    if (_levelScreenRect == nullptr) return;
    UIRect& screen = *_levelScreenRect->GetRect();
    // Moves the screen to a fixed height and keeps its place from side to side. Repeated calls
    // give the same result, as nothing is added up.
    screen.SetAnchoredPosition({screen.AnchoredPosition().x, _yOffsetWithAlternateWinStreakUI});
}

void StageSelectDialogController::SetUpBoosts() {
    const std::vector<BoosterToggle*> toggles = _boosterParent->GetComponentsInChildren<BoosterToggle>();
    // Collected anew at each opening, and before the check below, because closing, tutorial and
    // launch go through this list as well.
    _boosterToggles.assign(toggles.begin(), toggles.end());
    // Off for a bonus level, whose toggles are therefore not set up here.
    if (!_normalLevelInfoParent->ActiveSelf()) return;
    const auto& library = GameModeSettings::GetBoosterAndPowerupGameModeSettings(Mode)->BoosterLibrary;
    // Made at the first need and kept; later openings just give it the library again.
    if (_boosterShopPopup == nullptr) _boosterShopPopup = Instantiate(*_boosterShopTemplate);
    _boosterShopPopup->Init(library);
    for (BoosterToggle* toggle : toggles) {
        // Passes the level to be played, not the last one completed, and the toggle's place
        // counted from one: the first child has index 0 and passes 1.
        toggle->SetUp(Player().GetLevelsCompleted(Mode) + 1, toggle->Owner().SiblingIndex() + 1, library,
                      _levelScreenCanvasGroup, _boosterShopPopup, _boosterToggles);
    }
}

void StageSelectDialogController::ShowEventBonus() {
    if (_eventBonusIconByIdSwapper == nullptr) return;
    const int bonus = _inventoryService->EventBonus();
    // A bonus that is left over without a current event is not shown.
    const bool counts = bonus > 0 && !EventHelper::CurrentEventId().empty();
    _eventBonusIconByIdSwapper->Owner().SetActive(counts);
    if (!counts) return;
    _eventBonusIconByIdSwapper->UpdateIcon();
    _eventBonusText->SetText(Format("+{0:n0}", bonus));
}

// The order matters: the boosts look at which info panel is on, and the tutorial looks at the
// state of the toggles.
void StageSelectDialogController::OpenDialog() {
    if (IsDialogShowing()) return;
    SetUpInfoPanel();
    SetUpBoosts();
    ShowEventBonus();
    BasePopupDialogController::OpenDialog();
    StartTutorial();
}

void StageSelectDialogController::StartTutorial() {
    constexpr int WinStreakLevel = 32;
    TutorialHook* hook = _levelButton->GetComponent<TutorialHook>();
    const int next = Player().GetLevelsCompleted(Mode) + 1;
    // The streak's own level has no lesson while the streak is still locked, for then there is no
    // bar to explain.
    if (hook == nullptr || (next == WinStreakLevel && Player().IsBonusWinStreakLocked(false))) return;
    // A boost that is free for a time is on by itself, and has no lesson then.
    const auto& boosts = GameModeSettings::GetBoosterAndPowerupGameModeSettings(Mode)->BoosterLibrary;
    for (const BoosterToggle* toggle : _boosterToggles) {
        const BoosterOrPowerupInfo* boost =
            FindBy(boosts, &BoosterOrPowerupInfo::NumKey, toggle->BoosterNum());
        if (boost != nullptr && boost->Level == next &&
            toggle->GetState() == BoosterToggle::BoosterToggleState::INFINITE)
            return;
    }
    // Held as a Ref, since the lesson ends long after this method has returned. On other levels it
    // is empty and the end of the lesson opens nothing.
    const Ref<BaseWinStreakProgressBarUI> bar = next == WinStreakLevel ? StreakBar() : nullptr;
    const auto explainStreak = [bar] {
        if (bar != nullptr) bar->OnOpenDescription();
    };
    hook->StartTutorial(next, {.endEvent = explainStreak});
}

void StageSelectDialogController::CloseDialog() {
    // With the booster shop on top, closing means the shop alone, and this dialog stays.
    if (_boosterShopPopup != nullptr && _boosterShopPopup->IsDialogShowing())
        return _boosterShopPopup->OnClose();
    // Refused during a launch, which still needs the toggles and the level.
    if (!_isLaunching) BasePopupDialogController::CloseDialog();
}

void StageSelectDialogController::HideDialog() {
    // Choices don't outlast the dialog: boosts are spent in UseBoosts, so switching them off here
    // costs nothing.
    for (BoosterToggle* toggle : _boosterToggles) toggle->ToggleOff();
    BasePopupDialogController::HideDialog();
}

// ---- the launch

void StageSelectDialogController::TryLoadingGameMode() {
    // A second press during the advert break would otherwise start a second launch. The check of
    // _level also guarantees a value for InitializeLevelAttempt.
    if (_isLaunching || !_level) return;
    if (!Player().CanEnterLevel()) return OpenOutOfLives();
    SetLaunching(true);
    // The kind of break follows the losses in a row: none or one asks for LevelWon, two or more
    // for LevelFail.
    AdBreakService::ShowAdBreakDialog(Player().GetBonusLossStreak() >= 2 ? AdBreakType::LevelFail
                                                                         : AdBreakType::LevelWon,
                                      [self = Ref(this)] {
                                          // The dialog may be gone by the time the break is over.
                                          if (self != nullptr) self->OnInterstitialComplete();
                                      });
}

void StageSelectDialogController::OpenOutOfLives() {
    // This dialog makes room first, and the callback that brings it back must be in place before
    // the other one opens.
    HideDialog();
    // Only this time: the heart of the home page opens the same dialog.
    _outOfLivesDialog->SetOnOpenDialog([self = Ref(this)] {
        if (self == nullptr) return;
        self->_outOfLivesDialog->SetOnOpenDialog({});
        self->OpenDialog();
    });
    _outOfLivesDialog->OpenDialog();
}

// Flag and button change together, so the button can't be pressed while the flag would ignore it.
void StageSelectDialogController::SetLaunching(bool isLaunching) {
    _isLaunching = isLaunching;
    _loadGameSceneButton->SetInteractable(!isLaunching);
}

void StageSelectDialogController::OnInterstitialComplete() {
    // Either launches or makes the offer, not both. With a ForceShowAmount of 3, two breaks shown
    // still lead to the launch and the third to the offer; an amount of zero is treated as one.
    const PromoConfigScriptableData* offer = _promoService->GetPromoConfig(_noAdsPromoConfigId);
    // The offer follows at least one break.
    if (offer == nullptr || !offer->CanBeShown() ||
        AdBreakService::AdBreaksShown() < std::max(1, offer->ForceShowAmount))
        return void(StartRoutine(Launch()));
    AdBreakService::ResetCounters();
    // The launch is given up for the offer, so the button has to work again: the player starts the
    // level with another press.
    SetLaunching(false);
    ShopDialogs::Instance()->InstantiateNoAdsOfferDialog();
}

Routine StageSelectDialogController::Launch() {
    // The last level must be paid out and forgotten before the next one writes anything down.
    for (; MainMenuMetaController::IsLastLevelPending(); co_await NextFrame()) App::Hurry();
    if (App::IsEnding()) co_return; // no level begins in a closing game
    InitializeLevelAttempt();       // with what the player has before the level costs him anything
    // Comes after the attempt has been written down, so the record shows the player as he was
    // before paying.
    UseBoosts();
    Player().PrepareToEnterNextLevel();
    EventManager::Instance()->PrepareForInGameEvents();
    SoundManager::Instance()->SwapMusicTracks(Mode, 0);
    // The level does not wait for it.
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) cloud->SaveStats();
    // Stored before the scene changes.
    _inventoryService->WriteEventBonusCache();
    Log::Info(Format("Cached event bonus value: '{0}'", _inventoryService->EventBonus()));
    ScreenFader::Dissolve(0.25f);
    // Comes last, as everything the level relies on has to be written by now.
    _loadGameSceneButton->LoadNextScene();
}

void StageSelectDialogController::UseBoosts() {
    for (BoosterToggle* toggle : _boosterToggles) {
        toggle->SetUpUnlessChosen(); // it may have got more time in an advert break
        // Takes one of each boost that is on. A toggle that is off costs nothing.
        if (toggle->IsToggleOn()) Player().UseBoost(toggle->BoosterNum(), 1);
    }
}

void StageSelectDialogController::InitializeLevelAttempt() const {
    const bool isBonus = _level->difficulty == LevelDifficulty::BONUS;
    // The first match wins: a tutorial level that is also DIFFICULT is reported as "tutorial".
    // Whether it is a bonus level is passed separately, so that isn't lost behind the tutorial.
    const char* kind = _level->isTutorial                                 ? "tutorial"
                       : _level->difficulty == LevelDifficulty::DIFFICULT ? "superHard"
                       : _level->difficulty == LevelDifficulty::MEDIUM    ? "hard"
                       : isBonus                                          ? "bonus"
                                                                          : "normal";
    AnalyticsEventService::InitializeLevelAttempt(
        _level->index, kind, isBonus, _level->isPluskMode, Player().GetTotalWinStreak(),
        Player().GetBonusWinStreak(), Player().GetNumCoins(), _level->moves, Player().GetNumLives());
}

DESCRIBE(StageSelectDialogController) {
    // Both are used above without a null check, so they must be there before the dialog opens.
    Inject(&Self::_promoService, &Self::_inventoryService);
    Field<&Self::_loadGameSceneButton>();
    Field<&Self::_outOfLivesDialog>();
    Field<&Self::_normalLevelInfoParent>();
    Field<&Self::_bonusLevelInfoParent>();
    Field<&Self::_hardLevelParent>();
    Field<&Self::_superHardLevelParent>();
    Field<&Self::_goalsParentRect>();
    Field<&Self::_infoPanelViewParent>();
    Field<&Self::_levelSelectGoalTemplate>();
    Field<&Self::_winStreakParent>();
    Field<&Self::_winStreakAlternateParent>();
    Field<&Self::_winStreakAlternateGoalsArea>();
    Field<&Self::_levelScreenRect>();
    Field<&Self::_yOffsetWithAlternateWinStreakUI>();
    Field<&Self::_boosterParent>();
    Field<&Self::_boosterShopTemplate>();
    Field<&Self::_levelScreenCanvasGroup>();
    Field<&Self::_levelButton>();
    Field<&Self::_eventBonusIconByIdSwapper>();
    Field<&Self::_eventBonusText>();
    Field<&Self::_noAdsPromoConfigId>();
    Operation<&Self::TryLoadingGameMode>();
}

}
